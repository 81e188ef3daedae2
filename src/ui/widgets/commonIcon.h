#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// An item's picture. Held for a moment, it has the main scene show the item's name.
class commonIcon : public baseView {
public:
    explicit commonIcon(engine::Body body = "commonIcon");
    void initData(ItemId id, int64_t num = 0);  // 0: no count
    void setTouch(bool on);
    ItemStack getIconInfo() const { return item_; }

private:
    void showTip();

    ItemStack item_;
    // Any of them may be missing in a screen's own layout.
    engine::Ref<engine::Image> tile_ = node().find<engine::Image>("Image_quality"), picture_ = node().find<engine::Image>("Image_icon"),
                               badge_ = node().find<engine::Image>("Image_sheer");
    engine::Ref<engine::Text> count_ = node().find<engine::Text>("Text_num"), figure_ = node().find<engine::Text>("Text_labNum");
    engine::Ref<engine::Node> touchArea_ = node().find("Button_item");
};
