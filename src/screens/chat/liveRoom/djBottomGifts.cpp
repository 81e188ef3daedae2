#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/chat/liveRoom/djBottomView.h"
#include "screens/chat/liveRoom/djDelegate.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/timers.h"

// The gifts under the live room's bar.

using engine::part;
using engine::Text;

static constexpr int64_t likeCounts[] = {9, 66, 99};

void djBottomView::onPrize() {
    constexpr float drawerGone = 0.3f;
    VeskDPlaySound();
    if (!chatDelegate_) return;
    if (prizeData_.empty()) initPrize();
    isPrizeShow_ = !isPrizeShow_;
    if (isPrizeShow_) {
        hideKeyPad();
        return chatDelegate_->openPrizeUI();
    }
    if (listenerRow_.visible())
        VeskDCreateDelayTimer(
            id(),
            [this] {
                if (!isPrizeShow_) showKeyPad();
            },
            drawerGone);
    chatDelegate_->hidePrizeUI();
}

void djBottomView::initPrize() {
    constexpr float pitch = 210, least = 640, height = 255;
    for (const DJPrize& prize : liveRoom().getPrizeList()) {
        engine::Node& cell = prizes_.content().add(shownCopy(pattern_));
        prizeData_.push_back({prize, &cell});
    }
    const float width = std::max(least, pitch * float(prizeData_.size()));
    prizes_.setContentSize({width, height});
    for (size_t i = 0; i < prizeData_.size(); ++i) {
        prizeData_[i].node->setPosition({VeskDFPosX(width - pitch * (float(i) + 0.5f), width), height / 2});
        fillCell(prizeData_[i]);
        engine::Node& touchArea = part(*prizeData_[i].node, "Image_prizeBg");
        engine::onTap(touchArea, [this, i](engine::Touch&) { selectPrize(i); });
        engine::setTouch(touchArea, engine::Touch::Pass);
    }
    prizes_.scrollTo(VeskDFIsRA() ? engine::ScrollView::Edge::Right : engine::ScrollView::Edge::Left);
    showGold();
}

/// Likes come first, and in heaps.
void djBottomView::fillCell(Cell& cell) {
    engine::Node& node = *cell.node;
    const bool isLike = !cell.prize.shopItemID;
    part<engine::Sprite>(node, "Image_icon").setFrame(itemDesRead::getIcon(cell.prize.itemId));
    part<Text>(node, "Text_name").setText(itemDesRead::getName(cell.prize.itemId));
    part(node, "Node_zan").setVisible(isLike);
    part(node, "Image_light").setVisible(isLike);
    if (isLike) {
        part<engine::Button>(node, "Button_minus").onClick([this] { changeLikes(-1); });
        part<engine::Button>(node, "Button_add").onClick([this] { changeLikes(1); });
    }
    showCost(cell);
}

void djBottomView::showCost(const Cell& cell) {
    const DJPrize& prize = cell.prize;
    const bool isLike = !prize.shopItemID;
    const int64_t owned = VeskDGetCtrl<backpackCtrl>().getItemCount(prize.itemId);
    const std::string cost = isLike      ? formatnumberthousands(likeCounts[likes_])
                             : owned > 0 ? i18n("common_text_1377", {{"count", owned}})
                                         : i18n("item_name_02", {{"num", prize.price}});
    part<Text>(*cell.node, "Text_cost").setText(cost);
    part<Text>(*cell.node, "Text_point").setText(i18n("Anchor_text_61", {{"num", prize.point * (isLike ? likeCounts[likes_] : 1)}}));
}
void djBottomView::showCosts() {
    for (const Cell& cell : prizeData_) showCost(cell);
}

/// Whoever counts likes means to give them, not what he chose before.
void djBottomView::changeLikes(int by) {
    selectPrize(0);
    likes_ = size_t(std::clamp<ptrdiff_t>(ptrdiff_t(likes_) + by, 0, std::ssize(likeCounts) - 1));
    showCost(prizeData_.front());
}

void djBottomView::selectPrize(size_t index) {
    VeskDPlaySound();
    part(*prizeData_[prizeIndex_].node, "Image_light").setVisible(false);
    prizeIndex_ = index;
    part(*prizeData_[prizeIndex_].node, "Image_light").setVisible(true);
}

void djBottomView::showGold() {
    const int64_t gold = VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().gold;
    totalGold_.setMarkup(i18n_html("Anchor_text_67", {{"gold", gold, {.colour = engine::Colour{255, 213, 106}}}}));
}

void djBottomView::onGiving() {
    VeskDPlaySound();
    const auto& room = liveRoom();
    if (room.isBroadcastDJ()) return VeskDShowMsgTip(i18n("Anchor_text_55"));
    if (prizeData_.empty() || !chatDelegate_) return;
    const DJPrize& prize = prizeData_[prizeIndex_].prize;
    const bool isLike = !prize.shopItemID;
    const int64_t owned = VeskDGetCtrl<backpackCtrl>().getItemCount(prize.itemId), count = isLike ? likeCounts[likes_] : 1;
    if (isLike && owned < count)
        return VeskDShowMsgTip(i18n(room.checkReceiveFreeProp() ? "Anchor_text_likesToday" : "Anchor_text_likesTomorrow",
                                    {{"count", room.getReceiveFreeProp().front().count}}));
    chatDelegate_->chatSendOneMessage({.kind = gChatTypeDef::chat_content_dj_gift,
                                       .itemID = prize.itemId,
                                       .shopItemID = owned > 0 ? 0 : prize.shopItemID,
                                       .count = count});
}
