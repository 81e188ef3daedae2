#pragma once
#include "engine/widget/widgets.h"
#include "screens/chat/rows/chatBaseNode.h"

/// The VIP badge in a sender's name. It keeps the level that it was first drawn for, light and all, and moves between the names of
/// players who have it.
class chatVipNode : public chatBaseNode {
public:
    chatVipNode();
    void init(const ChatRecordRef& data) override;
    bool isRetainOnCache() const override { return true; }
    static engine::Size measureSize(const ChatRecordRef&) { return {}; }  // its name measures it
    static float widthOf(int vipLv);

private:
    engine::Ref<engine::Image> badge_;
    int vipLv_ = 0;
};
