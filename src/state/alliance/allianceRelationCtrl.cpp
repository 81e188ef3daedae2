#include "state/alliance/allianceRelationCtrl.h"

#include "state/alliance/rules/answer.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/alliance/rules/standing.h"

namespace {
ErrCode withRelationRefusal(Realm& realm, int64_t aid, ErrCode err) {
    if (err) realm.post(MESSAGE_ALLIANCE_RELATION_DATA_CHANGE{.err = err, .aid = aid});
    return err;
}
}  // namespace

AllianceRelations allianceRelationCtrl::getAR() const {
    const AllianceRecord* own = findAlliance(realm(), allianceIdOf(realm(), realm().uid()));
    if (!own) return {};
    AllianceRelations relations{.alterCount = relationChangesToday(realm(), own->aid)};
    for (const auto& [aid, type] : own->relations)
        if (const auto other = describeAlliance(realm(), aid)) relations.relationMap[aid] = {type, *other};
    for (const auto& [from, to, time] : allyInvitations(realm())) {
        if (from != own->aid && to != own->aid) continue;
        auto& group = from == own->aid ? relations.inviteMap.send : relations.inviteMap.recv;
        if (const auto other = describeAlliance(realm(), from == own->aid ? to : from)) group[other->aid] = {time, *other};
    }
    return relations;
}

std::optional<int> allianceRelationCtrl::getRelationTypeWith(int64_t aid) const {
    const AllianceRecord* own = findAlliance(realm(), allianceIdOf(realm(), realm().uid()));
    return own && own->relations.contains(aid) ? std::optional(own->relations.at(aid)) : std::nullopt;
}

int allianceRelationCtrl::getAllyInviteNum() const { return allyInvitationsTo(realm(), allianceIdOf(realm(), realm().uid())); }

void allianceRelationCtrl::reqGetRelations() { request("reqGetRelations", {}, answerMember<MESSAGE_ALLIANCE_RELATION_GET_SUCCESS>); }
void allianceRelationCtrl::reqGetRelationInvites() {
    request("reqGetRelationInvites", {}, answerMember<MESSAGE_ALLIANCE_RELATION_INVITES_GET_SUCCESS>);
}

void allianceRelationCtrl::reqInviteAllyAlliance(int64_t aid) {
    request("reqInviteAllyAlliance", {aid},
            [=](Realm& realm) { return withRelationRefusal(realm, aid, inviteAlly(realm, realm.uid(), aid)); });
}
void allianceRelationCtrl::reqAddFriendlyAlliance(int64_t aid) {
    request("reqAddFriendlyAlliance", {aid}, [=](Realm& realm) {
        return withRelationRefusal(realm, aid, declareRelation(realm, realm.uid(), aid, gAllianceRelationType::FRIENDLY));
    });
}
void allianceRelationCtrl::reqAddEnemyAlliance(int64_t aid) {
    request("reqAddEnemyAlliance", {aid}, [=](Realm& realm) {
        return withRelationRefusal(realm, aid, declareRelation(realm, realm.uid(), aid, gAllianceRelationType::ENEMY));
    });
}
void allianceRelationCtrl::reqDelRelation(int64_t aid) {
    request("reqDelRelation", {aid}, [=](Realm& realm) { return withRelationRefusal(realm, aid, endRelation(realm, realm.uid(), aid)); });
}
void allianceRelationCtrl::reqCancelInviteAllyAlliance(int64_t aid) {
    request("reqCancelInviteAllyAlliance", {aid},
            [=](Realm& realm) { return withRelationRefusal(realm, aid, withdrawAllyInvitation(realm, realm.uid(), aid)); });
}
void allianceRelationCtrl::reqAcceptAllyAllianceInvite(int64_t aid) {
    request("reqAcceptAllyAllianceInvite", {aid},
            [=](Realm& realm) { return withRelationRefusal(realm, aid, acceptAlly(realm, realm.uid(), aid)); });
}
void allianceRelationCtrl::reqRejectAllyAllianceInvite() {
    request("reqRejectAllyAllianceInvite", {},
            [](Realm& realm) { return withRelationRefusal(realm, 0, rejectAllyInvitations(realm, realm.uid())); });
}
