#include "base/constants/chatClientDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/SDKDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/util_utf8.h"
#include "engine/action/action.h"
#include "screens/chat/chatView.h"
#include "screens/chat/input/chatGates.h"
#include "state/chat/chatDesRead.h"
#include "state/chat/djCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/costs.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"

// What the player says, from the chat window to the server.

using namespace gChatChannel;
using namespace gChatTypeDef;

static chatSendMgr& sender() { return gChatMgrs().getMgr<chatSendMgr>(); }

/// 0 where emoticons may follow each other at once.
static int emoticonPause(int chatChannel) {
    using namespace gChatSendIntervalType;
    switch (chatChannel) {
        case KINGDOM:
            return kingdomEmotion;
        case ALLIANCE:
            return allianceEmotion;
        case TEAM:
            return teamEmotion;
        case MAIL:
            return mailPrivateMsg;
        case CHATROOM:
            return chatRoomMsg;
        default:
            return 0;
    }
}

static bool mayFollow(int chatChannel, const ChatWords& emoticon) {
    const int pause = emoticonPause(chatChannel);
    if (!pause) return true;
    if (!sender().checkIntervalTime(pause)) return false;
    userSDKManager::logEvent(gSDKDef::TDonEvent::click_emoticon_single,
                             {{"grupid", chatDesRead::getPackageIdByName(emoticon.packetId)}, {"id", emoticon.text}});
    return true;
}

bool chatView::chatSendOneMessage(ChatWords words) {
    if (curChannel_ == DJ) return sendToLiveRoom(std::move(words));
    ChatChannelInfo where{{curChannel_}};
    if (curChannel_ == MAIL || curChannel_ == CHATROOM) where = *curChatInfo_;
    if (curChannel_ != CAMP && !maySpeakIn(where)) return false;
    if (words.kind == chat_content_expression && !mayFollow(curChannel_, words)) return false;
    if (words.kind == chat_content_text) words.text = std::string(withoutLeadingBlanks(words.text));
    if (words.text.empty()) return true;
    sender().send(where, words);
    if (chat_content_devil_valley_battle == words.kind) VeskDSendMessage(MESSAGE_CHAT_SCROLL_JUMPTO_BOTTOM{curChannel_});
    return true;
}

// --- The live room, where gifts are sent too

bool chatView::sendToLiveRoom(ChatWords words) {
    const bool isGift = words.kind == chat_content_dj_gift;
    if (!isGift && !maySpeakIn({{DJ}})) return false;
    if (isGift && !sender().checkIntervalTime(gChatSendIntervalType::djGiftMsg)) return false;
    if (!isGift) {
        words.text = std::string(withoutLeadingBlanks(words.text));
        std::ranges::replace(words.text, '\n', ' ');
        if (words.text.empty()) return true;
    }
    const int64_t price = words.shopItemID ? VeskDGetCtrl<djCtrl>().getGiftPrize(words.shopItemID) * words.count : 0;
    if (price <= 0) {
        deliverToLiveRoom(words);
        return true;
    }
    if (GLOBAL_SEND_GIFT_NOTICE) {
        confirmFirstGift(price, words);
        return true;
    }
    if (!canSendDjGift(price, words)) {
        VeskDShowMsgTip(i18n("Anchor_text_27"));
        return false;
    }
    deliverToLiveRoom(words);
    return true;
}

void chatView::deliverToLiveRoom(const ChatWords& words) {
    sender().send({{DJ, gChatSet::TOTAL, std::to_string(gChatDjMTypeToKey(words.kind))}}, words);
    runSendDJGiftAnimation(words.itemID);
}

/// Asked until the player has agreed once.
void chatView::confirmFirstGift(int64_t price, const ChatWords& words) {
    VeskDShowBuyBox({.msg = i18n("common_text_4574", {{"gift", itemDesRead::getName(words.itemID)}, {"gold", price}}),
                     .gold = price,
                     .title = i18n("common_text_204"),
                     .parameter = BuyBoxData::Parameter{.isNeedJudge = false}},
                    [window = engine::WeakRef(this), price, words](int answer, bool) {
                        if (answer != MSGBOX_CALLBACK_YES || !window.get()) return;
                        if (window.get()->canSendDjGift(price, words)) {
                            window.get()->deliverToLiveRoom(words);
                            GLOBAL_SEND_GIFT_NOTICE = false;
                            return;
                        }
                        paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD09);
                        VeskDOpenPanel("rechargeView");
                    })
        .onlyWhile([] { return VeskDGetCtrl<djCtrl>().isBroadcast(); }, "Anchor_text_26");
}

bool chatView::canSendDjGift(int64_t goldCount, const ChatWords& gift) const {
    return VeskDGetCtrl<backpackCtrl>().getItemCount(gift.itemID) > 0 || VeskDEnoughGold(goldCount, true);
}

void chatView::hideGifts() {
    for (const auto& [item, each] : gifts_)
        if (each) each->stopActions(), each->setVisible(false);
}

/// Over the whole window, one at a time.
void chatView::runSendDJGiftAnimation(ItemId itemID) {
    constexpr float aboveAll = 10, below = 350, seconds = 3.02f;
    if (!itemID) return;
    const std::string name = "animationDJ_" + std::to_string(itemID);
    engine::Ref<engine::Node>& shown = gifts_[itemID];
    if (!shown) {
        shown = VeskDCreatAnimationEx(name, {.loop = false});
        if (!shown) return;
        node().add(shown, aboveAll);
        if (const engine::Node* glows = shown->find("Node_Effect_ltjm01_006"))
            for (const auto& glow : glows->children())
                if (glow->name.starts_with("G_")) VeskDMixtureGLONE(*glow);
    }
    hideGifts();
    shown->setPosition({engine::screenSize().w / 2, engine::screenSize().h - below});
    shown->setVisible(true);
    VeskDCreatAnimationEx(name, *shown, {.loop = false});
    shown->run(engine::sequence({engine::delay(seconds), engine::hide()}));
}
