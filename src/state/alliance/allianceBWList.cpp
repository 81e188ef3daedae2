#include "state/alliance/allianceBWList.h"

#include "state/alliance/rules/answer.h"
#include "state/alliance/rules/diplomacy.h"

BlackWhiteLists allianceBWList::bwDetailList() const {
    BlackWhiteLists lists;
    for (const auto& [aid, listType] : read<AllianceLists>(allianceIdOf(realm(), realm().uid())).listed)
        if (const AllianceRecord* other = findAlliance(realm(), aid))
            (listType == gAllianceBWListType::BLACK ? lists.blackList : lists.whiteList)
                .push_back({aid, other->abbr, other->fullName, other->flag});
    return lists;
}

std::optional<int> allianceBWList::isInBWList(int64_t aid) const {
    const auto& listed = read<AllianceLists>(allianceIdOf(realm(), realm().uid())).listed;
    return listed.contains(aid) ? std::optional(listed.at(aid)) : std::nullopt;
}

int64_t allianceBWList::getScoreCost(int listType) const { return listingPrice(listType); }

void allianceBWList::getAllianceBWDetailList() {
    request("getAllianceBWDetailList", {}, answerMember<MESSAGE_ALLIACNE_GET_BWLIST_SUCCESS>);
}
void allianceBWList::addAllianceBWList(int64_t aid, int listType) {
    request("addAllianceBWList", {aid, listType}, [=](Realm& realm) { return listAlliance(realm, realm.uid(), aid, listType); });
}
void allianceBWList::delAllianceBWList(int64_t aid, int listType) {
    request("delAllianceBWList", {aid, listType}, [=](Realm& realm) { return unlistAlliance(realm, realm.uid(), aid, listType); });
}
