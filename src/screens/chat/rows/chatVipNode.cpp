/*
 * Draws the VIP badge of one level and tells the name row how wide a level's badge is. The first
 * init with a level above 0 draws the picture and its effect; later ones leave them as they are,
 * so a drawn badge may only be reused for its own level.
 */
#include "screens/chat/rows/chatVipNode.h"

#include "screens/chat/rows/chatNodeFactory.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/ornaments.h"

static const chatNodeClass vip = chatNodeClass::of<chatVipNode>({gChatNodeType::vip});

chatVipNode::chatVipNode() : badge_(VeskDSetVipImage(1)) {
    badge_->setAnchor({0, 0.5f});
    add(badge_);
}

float chatVipNode::widthOf(int vipLv) {
    static std::map<int, float>& widths = *new std::map<int, float>;
    const auto [known, isNew] = widths.try_emplace(vipLv);
    // A badge is built just to be measured, once for each level asked for.
    if (isNew) known->second = VeskDSetVipImage(vipLv)->size().w;
    return known->second;
}

void chatVipNode::init(const ChatRecordRef& data) {
    if (vipLv_ > 0 || !data->isVip || data->vipLv <= 0) return outline(*data);
    vipLv_ = data->vipLv;
    VeskDSetVipImage(vipLv_, badge_);
    VeskDGetVIPEffectByLv(*badge_, vipLv_);
    setSize(badge_->size());
    badge_->setPosition({0, size().h / 2});
    outline(*data);
}
