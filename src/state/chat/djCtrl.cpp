#include "state/chat/djCtrl.h"

#include "app/constdef/gameIDDef.h"
#include "state/activities/features.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/chatReading.h"
#include "state/chat/rules/talks.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/texts/shieldedWordsltCtrl.h"

using engine::Value;

static Value lineOf(const Realm& realm, const ChatWords& words) {
    const ChatSpeaker speaker = speakerOf(realm, realm.uid());
    Value line{{"uid", speaker.uid},          {"nickName", speaker.nickName},    {"allianceAbbr", speaker.allianceAbbr},
               {"kid", speaker.kid},          {"castlelv", speaker.castleLevel}, {"messageType", words.kind},
               {"chatIndex", words.chatIndex}};
    if (words.kind == gChatTypeDef::chat_content_dj_text) {
        line.set("text", shieldedWordsltCtrl::replaceShieldedWords(words.text));
    } else {
        line.set("itemID", words.itemID);
        line.set("shopItemID", words.shopItemID);
        line.set("count", words.count);
    }
    return line;
}

static ErrCode speakInLiveRoom(Realm& realm, const ChatWords& words) {
    if (!realm.player<Features>().of("djCtrl").value("isChatDJChannelOpen", false)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (words.kind == gChatTypeDef::chat_content_dj_text) {
        if (realm.player<ChatReading>().mutedUntil > realm.now()) return chatErrors::muted;
        if (words.text.empty()) return chatErrors::noWords;
    } else {
        if (words.count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
        const bool isOwned = countOf(realm, realm.uid(), words.itemID) >= words.count;
        const int64_t unitPrice = words.shopItemID ? shopltCtrl::getPrice(words.shopItemID) : 0;
        if (!isOwned && unitPrice <= 0) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        const ItemStack price = isOwned ? ItemStack{words.itemID, words.count} : ItemStack{gIDDef::GOLD, unitPrice * words.count};
        if (countOf(realm, realm.uid(), price.id) < price.count) return gErrDef::Err_GOLD_NOT_REACH;
        spend(realm, realm.uid(), {price});
    }
    MESSAGE_CHAT_SERVER_NEW_MESSAGE news;
    news.chatChannel = gChatChannel::DJ;
    news.key = std::to_string(gChatDjMTypeToKey(words.kind));
    news.data = {lineOf(realm, words)};
    realm.post(std::move(news));
    return gErrDef::Err_None;
}

static const Value& liveRoom() { return Realm::seen().player<Features>().of("djCtrl"); }
bool djCtrl::isChatDJChannelOpen() const { return liveRoom().value("isChatDJChannelOpen", false); }
bool djCtrl::isBroadcastDJ() const { return liveRoom().value("isBroadcastDJ", false); }
Uid djCtrl::curDJ() const { return liveRoom().value("curDJ", Uid{0}); }
bool djCtrl::checkIsDjChannel(const std::string& channel) const {
    return !channel.empty() && liveRoom().value("uniqueChannel", "") == channel;
}
int64_t djCtrl::getGiftPrize(int64_t shopItemID) const { return shopltCtrl::getPrice(shopItemID); }

void djCtrl::sendMessage(const ChatWords& words) {
    request("sendMessage", {words.chatIndex}, [=](Realm& realm) { return speakInLiveRoom(realm, words); });
}

void djCtrl::checkAndSendPrivilegeDebut() {
    if (!liveRoom().value("hasPrivilegeDebut", false)) return;
    request("checkAndSendPrivilegeDebut", {}, [](Realm& realm) -> ErrCode {
        realm.player<Features>().set("djCtrl", "hasPrivilegeDebut", false);
        realm.post(MESSAGE_CHAT_DJ_SHOW_EFFECT{});
        return gErrDef::Err_None;
    });
}
