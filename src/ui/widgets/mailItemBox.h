#pragma once
#include "ui/widgets/commonItems.h"

/// An item as gifts in mails and reward flights show it: it can fade.
class mailItemBox : public commonItems {
public:
    struct Gift {
        ItemId id = 0;
        std::optional<int64_t> count;
    };
    explicit mailItemBox(engine::Body body = "commonItems") : commonItems(std::move(body)) {}
    void initWithData(const Gift& gift) { initData({gift.id, gift.count}); }
    float getItemWidth() const { return node().size().w; }
    float getItemHeight() const { return node().size().h; }
    void setNodeOpacity(float opacity) { node().setOpacity(opacity); }
    void runAnimFadeIn(float seconds);
    void runAnimFadeOut(float seconds);
};
