/*
 * Fills one tile from a WheelEntry: icon, quality badge and the marks for worn, timed and new
 * looks. initData() sets everything at once, while updateRedPoint() can be called later by itself.
 * The badge has to be settled before the red point, whose place depends on it.
 */
#include "screens/wardrobe/castleWheelNode.h"

#include "engine/texture/texture.h"
#include "state/wardrobe/castleSkinRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/viewClass.h"

REGISTER_VIEW(castleWheelNode)

castleWheelNode::castleWheelNode(engine::Body body) : baseView(furnished(std::move(body), "castleWheelNode")) {}

void castleWheelNode::initData(const WheelEntry& data) {
    showIcon(data);
    const auto* badge = castleSkinRead::getSkinQualityCfg(castleSkinRead::getSkinQualityBySubType(data.subType));
    badge_.setVisible(badge);
    if (badge) badge_.setFrame(VeskDFIsRA() ? badge->ar : badge->en);
    const bool isBag = data.selType == WheelEntry::bag, isWorn = isBag && data.isActive();
    worn_.setVisible(isWorn);
    // Worn wins over timed, so the two marks don't show together; the time is read from the first
    // variant alone.
    timed_.setVisible(isBag && !isWorn && !data.data.empty() && data.data.front().remainTime.value_or(0) > 0);
    updateRedPoint(data.isNew);
}

/// Nameplates are wide and keep their size.
void castleWheelNode::showIcon(const WheelEntry& data) {
    constexpr int nameplate = 2;
    constexpr float box = 120;
    const bool isPlate = castleSkinRead::getDressTypeBySubType(data.subType) == nameplate;
    const std::string icon = castleSkinRead::getIconBySubType(data.subType);
    const engine::Size whole = engine::frameSize(icon);
    // A frame of 240 by 200 gives 120 / 240 = 0.5. The 1 in the maximum prevents a division by
    // zero for a frame without size.
    worldMapDefine::showOncePainted(iconItem, icon, isPlate ? 1 : box / std::max({1.f, whole.w, whole.h}));
    iconItem.setScale(isPlate ? 0.7f : 0.9f);
    iconItem.setColour({255, 255, 255});  // the collection darkens it
}

void castleWheelNode::updateRedPoint(bool isNew) {
    red_.setVisible(isNew);
    // With a badge showing, the point moves further out to clear it.
    red_.setPosition(VeskDFPoint(badge_.visible() ? engine::Vec2(116, 139) : engine::Vec2(106, 119), nodeWidth));
}

void castleWheelNode::setContentOffset(std::optional<float> x, std::optional<float> y) {
    const engine::Vec2 at = content_.position();
    // Offsets count from the tile's centre, so x = 10 puts the content at 69 + 10 = 79; an axis
    // left out keeps its present position.
    content_.setPosition({x ? nodeWidth / 2 + *x : at.x, y ? nodeHeight / 2 + *y : at.y});
}
