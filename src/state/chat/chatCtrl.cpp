#include "state/chat/chatCtrl.h"

#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/records/chat.h"
#include "app/records/serverTime.h"
#include "state/alliance/allianceMgr.h"
#include "state/chat/chatMessages.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/player/lord.h"

using engine::Value;

namespace {
struct ChatShields : LordList {
    static constexpr std::string_view name = "chatShields";
};

/// Keeps what the player says, and hands it to all.
ErrCode say(Realm& realm, int channel, int chatType, int kind, const Value& content) {
    if (realm.player<ChatReading>().mutedUntil > realm.now()) return gErrDef::Err_SERVICE_EXCEPTION;
    MESSAGE_CHAT_SERVER_NEW_MESSAGE news;
    news.chatChannel = channel;
    news.data = {addMessage(realm, channel, realm.uid(), chatType, kind, content)};
    realm.post(std::move(news));
    return gErrDef::Err_None;
}

/// What was said in his alliance stays behind with it.
const MembershipListener endAllianceTalk([](Realm& realm, const MembershipListener::Change& change) {
    if (change.lord == realm.uid() && !change.joined) realm.kingdom<ChatMessages>().lists.erase(gChatChannel::ALLIANCE);
});

constexpr ItemId horn = 502001;
/// Payment only for what was said.
ErrCode proclaim(Realm& realm, const std::string& text, int chatType, const ItemStack& price) {
    if (countOf(realm, realm.uid(), price.id) < price.count)
        return price.id == horn ? gErrDef::Err_ITEM_IS_NOT_ENOUGH : gErrDef::Err_GOLD_NOT_REACH;
    const ErrCode err = say(realm, gChatChannel::KINGDOM, chatType, gChatTypeDef::chat_content_text, text);
    if (err == gErrDef::Err_None) spend(realm, realm.uid(), {price});
    return err;
}
}  // namespace

bool chatCtrl::canChat() const { return player<ChatReading>().mutedUntil <= serverTime(); }
void chatCtrl::sendKingDomMessage(const Value& content, int kind) {
    request("sendKingDomMessage", {kind},
            [=](Realm& realm) { return say(realm, gChatChannel::KINGDOM, gChatTypeDef::chat_kingDom_message, kind, content); });
}
void chatCtrl::sendAllianceMessage(const Value& content, int kind) {
    request("sendAllianceMessage", {kind}, [=](Realm& realm) -> ErrCode {
        if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
        return say(realm, gChatChannel::ALLIANCE, gChatTypeDef::chat_alliance_message, kind, content);
    });
}
void chatCtrl::sendServiceMessageByProp(const std::string& text) {
    request("sendServiceMessageByProp", {}, [=](Realm& realm) {
        return proclaim(realm, text, gChatTypeDef::chat_send_message_prop, {horn, 1});
    });
}
void chatCtrl::sendServiceMessageByGold(const std::string& text) {
    request("sendServiceMessageByGold", {}, [=](Realm& realm) -> ErrCode {
        const auto good = shopltCtrl::getShopItemByItemID(horn);
        if (!good) return gErrDef::ERR_ITEM_INVALID;
        return proclaim(realm, text, gChatTypeDef::chat_send_message_gold, {gIDDef::GOLD, shopltCtrl::getPrice(good->shopItemID)});
    });
}
void chatCtrl::share(int chatChannel, int shareType, const Value& data) {
    const int64_t kind = shareType == gChatShareType::VOICE_CHAT_ROOM ? gChatSysMsgType::share_voice_room : shareType;
    const Value card{{"chatSysMsgType", kind}, {"values", data}};
    if (chatChannel == gChatChannel::ALLIANCE) sendAllianceMessage(card);
    else sendKingDomMessage(card);
}
void chatCtrl::reportAllianceChatMsgStatus(const Value& serverMsg, int status) {
    const int64_t id = serverMsg.value("msgID", int64_t{0});
    request("reportAllianceChatMsgStatus", {id, status}, [=](Realm& realm) -> ErrCode {
        for (Value& message : realm.kingdom<ChatMessages>().lists[gChatChannel::ALLIANCE])
            if (message.value("msgID", int64_t{0}) == id) message.set("status", status);
        return gErrDef::Err_None;
    });
}
const std::vector<Value>& chatCtrl::getMessages(int chatChannel) const {
    static const std::vector<Value> none;
    const auto& lists = kingdom<ChatMessages>().lists;
    const auto found = lists.find(chatChannel);
    return found == lists.end() ? none : found->second;
}
int chatCtrl::getChatChannel() const { return player<ChatReading>().channel; }
void chatCtrl::setChatChannel(int chatChannel) {
    request("setChatChannel", {chatChannel}, [=](Realm& realm) -> ErrCode {
        realm.player<ChatReading>().channel = chatChannel;
        return gErrDef::Err_None;
    });
}

std::vector<Uid> chatCtrl::getShieldList() const { return player<ChatShields>().uids; }

void chatCtrl::shieldUser(Uid uid) {
    request("shieldUser", {uid}, [=](Realm& realm) -> ErrCode {
        if (const ErrCode err = realm.player<ChatShields>().add(realm, uid)) return err;
        realm.post(MESSAGE_CHAT_SHIELD_USER{cardOf(realm, uid).nickName});
        return gErrDef::Err_None;
    });
}

void chatCtrl::unShieldUser(Uid uid) {
    request("unShieldUser", {uid}, [=](Realm& realm) -> ErrCode {
        if (!std::erase(realm.player<ChatShields>().uids, uid)) return gErrDef::Err_UID_NOT_LEGAL;
        realm.post(MESSAGE_CHAT_UNSHIELD_USER{cardOf(realm, uid).nickName});
        return gErrDef::Err_None;
    });
}
