#include "state/chat/chatCtrl.h"

#include "base/constants/chatLineDef.h"
#include "base/constants/errDef.h"
#include "base/records/serverTime.h"
#include "state/chat/rules/chatReading.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/speaking.h"
#include "state/constantRead.h"
#include "state/kingdom/alliances.h"

using engine::Value;

namespace {
ErrCode shareCard(Realm& realm, Uid lord, int chatChannel, int64_t kind, const Value& data) {
    using namespace gChatChannel;
    static constexpr int heardByAll[] = {KINGDOM, ALLIANCE, TEAM, CAMP};
    const ChatKind* card = findChatKind(kind);
    if (!std::ranges::count(heardByAll, chatChannel) || !card || card->isNotice) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkVoice(realm, lord, chatChannel)) return err;
    const int64_t group = chatChannel == ALLIANCE ? allianceIdOf(realm, lord) : 0;
    const bool isReport = kind == gChatSysMsgType::share_mail;
    postToChat(realm, {.chatChannel = chatChannel,
                       .group = group,
                       .from = lord,
                       .contentType = isReport ? gChatTypeDef::chat_content_fightReport : gChatTypeDef::chat_content_text,
                       .content = isReport ? data : noticeOf(kind, data)});
    return gErrDef::Err_None;
}

/// Who complained of whom: this realm has nobody who would look into it.
struct ChatComplaints : LordList {
    static constexpr std::string_view name = "chatComplaints";
};

/// What was said in his alliance stays behind with it; with the last member it is gone.
const MembershipListener endAllianceTalk([](Realm& realm, const MembershipListener::Change& change) {
    if (!findAlliance(realm, change.aid))
        for (const int channel : {gChatChannel::ALLIANCE, gChatChannel::ALLIANCEMSG}) forgetTalk(realm, talkIn(channel, change.aid));
});
}  // namespace

bool chatCtrl::canChat() const { return player<ChatReading>().mutedUntil <= serverTime(); }

void chatCtrl::say(std::string_view name, int chatChannel, const ChatWords& words) {
    request(name, {words.chatIndex}, [=](Realm& realm) { return speak(realm, realm.uid(), chatChannel, words); });
}
void chatCtrl::sendServiceMessageByProp(const std::string& text) {
    request("sendServiceMessageByProp", {}, [=](Realm& realm) { return proclaim(realm, realm.uid(), text, true); });
}
void chatCtrl::sendServiceMessageByGold(const std::string& text) {
    request("sendServiceMessageByGold", {}, [=](Realm& realm) { return proclaim(realm, realm.uid(), text, false); });
}
void chatCtrl::share(int chatChannel, int64_t shareType, const Value& data) {
    const int64_t kind = shareType == gChatShareType::VOICE_CHAT_ROOM ? gChatSysMsgType::share_voice_room : shareType;
    request("share", {chatChannel, kind}, [=](Realm& realm) { return shareCard(realm, realm.uid(), chatChannel, kind, data); });
}
void chatCtrl::reportAllianceChatMsgStatus(const Value& serverMsg, int) {
    const int64_t id = serverMsg.value("msgID", int64_t{0});
    Realm::running().perform("reportAllianceChatMsgStatus", [=](Realm& realm) { return hearClip(realm, realm.uid(), id); });
}
void chatCtrl::reqTeamMsgList(int64_t startId, int pageSize, int64_t, int64_t teamId) {
    request("reqTeamMsgList", {startId, teamId}, [=](Realm& realm) -> ErrCode {
        MESSAGE_CHAT_SERVER_LOAD_SUCCESS answer;
        answer.chatChannel = gChatChannel::TEAMMSG;
        answer.key = std::to_string(teamId);
        answer.target = teamId;
        const LinePage page = pageOf(realm, realm.read<Talk>(talkIn(gChatChannel::TEAMMSG, teamId)).lines, startId, pageSize);
        answer.more = page.more;
        for (const int64_t id : page.ids) answer.data.push_back(teamMessage(id, realm.read<ChatLine>(id), teamId));
        realm.post(std::move(answer));
        return gErrDef::Err_None;
    });
}

int chatCtrl::getChatChannel() const { return player<ChatReading>().channel; }
void chatCtrl::setChatChannel(int chatChannel) {
    Realm::running().perform("setChatChannel", [=](Realm& realm) -> ErrCode {
        realm.player<ChatReading>().channel = chatChannel;
        return gErrDef::Err_None;
    });
}

std::vector<Uid> chatCtrl::getShieldList() const { return player<ChatShields>().uids; }
bool chatCtrl::isShielded(Uid uid) const { return player<ChatShields>().has(uid); }

void chatCtrl::shieldUser(Uid uid) {
    request("shieldUser", {uid}, [=](Realm& realm) -> ErrCode {
        auto& shields = realm.player<ChatShields>();
        if (const ErrCode err = shields.add(realm, uid)) return err;
        if (std::ssize(shields.uids) > constantRead::getConstValue("BLACKLIST_LIMIT_MAX_MEMBER_NUM"))
            hearAgain(realm, shields.uids.front());
        realm.post(MESSAGE_CHAT_SHIELD_USER{cardOf(realm, uid).nickName});
        return gErrDef::Err_None;
    });
}
void chatCtrl::unShieldUser(Uid uid) {
    request("unShieldUser", {uid}, [=](Realm& realm) { return hearAgain(realm, uid) ? gErrDef::Err_None : gErrDef::Err_UID_NOT_LEGAL; });
}
void chatCtrl::chatReportUser(Uid uid) {
    request("chatReportUser", {uid}, [=](Realm& realm) { return realm.player<ChatComplaints>().add(realm, uid); });
}
