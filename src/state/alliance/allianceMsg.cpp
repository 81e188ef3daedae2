#include "state/alliance/allianceMsg.h"

#include "state/alliance/rules/answer.h"
#include "state/alliance/rules/board.h"
#include "state/alliance/rules/boardShields.h"
#include "state/kingdom/lords.h"

static const BoardShields& shieldsOfPlayer() { return Realm::seen().read<BoardShields>(allianceIdOf(Realm::seen(), Realm::seen().uid())); }

void allianceMsg::reqAllianceMsgList(int64_t aid, int64_t nextIndex) {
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
bool allianceMsg::mayShieldLord(Uid uid) const { return maySilence(realm(), realm().uid(), uid); }
