#include "state/alliance/allianceMsg.h"

#include "state/alliance/rules/answer.h"
#include "state/alliance/rules/boardShields.h"
#include "state/alliance/rules/permissions.h"
#include "state/chat/rules/chatErrors.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/speaking.h"
#include "state/kingdom/lords.h"

namespace {
ErrCode postPageOfBoard(Realm& realm, int64_t aid, std::optional<int64_t> nextIndex) {
    constexpr size_t pageLength = 20;
    if (!findAlliance(realm, aid)) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
    const auto& lines = realm.read<Talk>(talkIn(gChatChannel::ALLIANCEMSG, aid)).lines;
    auto end = nextIndex ? std::ranges::lower_bound(lines, *nextIndex + 1) : lines.end();
    AllianceMsgPage page;
    for (; end != lines.begin() && page.msglist.size() < pageLength; --end) {
        const ChatLine& line = realm.read<ChatLine>(*(end - 1));
        if (!isHiddenFromPlayer(realm, line)) page.msglist.push_back(boardMessage(*(end - 1), line, aid));
    }
    if (end != lines.begin()) page.nextindex = *(end - 1);
    realm.post(MESSAGE_ALLIANCE_HISTORY_ALLIANCE_MSG{std::move(page)});
    return gErrDef::Err_None;
}

ErrCode writeOnBoard(Realm& realm, Uid lord, int64_t aid, const ChatWords& words) {
    if (!findAlliance(realm, aid)) return gErrDef::Err_ALLIANCE_NOT_FOUND_ALLIANCE;
    if (isSilencedOnBoard(realm, aid, lord)) return chatErrors::silencedByAlliance;
    if (const ErrCode err = checkWords(realm, lord, gChatChannel::ALLIANCEMSG, words)) return err;
    postToChat(realm, {gChatChannel::ALLIANCEMSG, aid, lord, words.kind, contentOf(words)});
    return gErrDef::Err_None;
}

/// From the own board, by whoever holds the right; everybody may take his own words back.
ErrCode deleteFromBoard(Realm& realm, Uid lord, int64_t id) {
    const ChatLine* line = realm.find<ChatLine>(id);
    const int64_t board = talkIn(gChatChannel::ALLIANCEMSG, allianceIdOf(realm, lord));
    if (!line) return chatErrors::lineGone;
    if (line->speaker.uid != lord && line->talk != board) return gErrDef::ERR_NO_PERMISSION;
    if (line->speaker.uid != lord)
        if (const ErrCode err = checkPermission(realm, lord, gAPermission::ALLIANCE_DEL_MSG)) return err;
    std::erase(realm.of<Talk>(line->talk).lines, id);
    realm.drop<ChatLine>(id);
    realm.post(MESSAGE_ALLIANCE_DEL_ALLIANCE_MSG{id});
    return gErrDef::Err_None;
}

const BoardShields& shieldsOfPlayer() { return Realm::seen().read<BoardShields>(allianceIdOf(Realm::seen(), Realm::seen().uid())); }
}  // namespace

void allianceMsg::reqAllianceMsgList(int64_t aid, std::optional<int64_t> nextIndex) {
    request("reqAllianceMsgList", {aid}, [=](Realm& realm) { return postPageOfBoard(realm, aid, nextIndex); });
}
void allianceMsg::reqSendAllianceMsg(int64_t aid, const ChatWords& words) {
    request("reqSendAllianceMsg", {aid}, [=](Realm& realm) { return writeOnBoard(realm, realm.uid(), aid, words); });
}
void allianceMsg::reqDeleteAllianceMsg(int64_t msgID) {
    request("reqDeleteAllianceMsg", {msgID}, [=](Realm& realm) { return deleteFromBoard(realm, realm.uid(), msgID); });
}
void allianceMsg::reqAllianceMessageShieldList() {
    request("reqAllianceMessageShieldList", {}, answerMember<MESSAGE_ALLIACNE_GET_SHIELD_LIST_SUCCESS>);
}
void allianceMsg::reqOperateShieldList(gAShieldListOperate operation, const ShieldTarget& target) {
    request("reqOperateShieldList", {int(operation), target.uid, target.aid},
            [=](Realm& realm) { return operateShieldList(realm, realm.uid(), operation, target); });
}

std::vector<BlockEntry> allianceMsg::shieldlord() const {
    std::vector<BlockEntry> list;
    for (const Uid uid : shieldsOfPlayer().lords) {
        const PlayerCard card = cardOf(realm(), uid);
        list.push_back({.uid = uid, .nickName = card.nickName, .abbr = card.allianceAbbr, .iconID = card.iconID, .avatar = card.avatar});
    }
    return list;
}
std::vector<BlockEntry> allianceMsg::shieldalliance() const {
    std::vector<BlockEntry> list;
    for (const int64_t aid : shieldsOfPlayer().alliances)
        if (const AllianceRecord* alliance = findAlliance(realm(), aid))
            list.push_back({.aid = aid, .abbr = alliance->abbr, .aname = alliance->fullName, .flag = alliance->flag});
    return list;
}
bool allianceMsg::isLordInShieldList(Uid uid) const { return std::ranges::count(shieldsOfPlayer().lords, uid) > 0; }
bool allianceMsg::isAllianceInShieldList(int64_t aid) const { return std::ranges::count(shieldsOfPlayer().alliances, aid) > 0; }
