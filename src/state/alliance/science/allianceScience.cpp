#include "state/alliance/science/allianceScience.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/lists.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/science/donors.h"
#include "state/alliance/science/sciences.h"
#include "state/kingdom/alliances.h"

int64_t allianceScience::ownAid() { return allianceIdOf(realm(), realm().uid()); }

Science allianceScience::getScienceData(int64_t id) const { return describeScience(realm(), ownAid(), id); }

bool allianceScience::takesDonations(int64_t id) const { return ::takesDonations(realm(), ownAid(), id); }

std::vector<Science> allianceScience::getRecommendList() const {
    std::vector<Science> list;
    for (const int64_t id : read<AllianceSciences>(ownAid()).recommended) list.push_back(getScienceData(id));
    return list;
}

std::map<int, std::vector<Science>> allianceScience::getScienceGroup() const {
    std::map<int, std::vector<Science>> groups;
    for (const allianceltCtrl::ScienceRow& science : allianceltCtrl::sciences())
        if (ownAid() && isScienceOpen(realm(), ownAid(), science.id)) groups[science.group].push_back(getScienceData(science.id));
    return groups;
}

allianceScience::NextGroup allianceScience::getNextGroupSciIDList() const {
    NextGroup next;
    for (int group = 0; const allianceltCtrl::ScienceRow& science : allianceltCtrl::sciences()) {
        if (!ownAid() || isScienceOpen(realm(), ownAid(), science.id) || (group && group != science.group)) continue;
        group = science.group;
        next.ids.push_back(science.id);
        next.needLv = allianceltCtrl::levelsToOpen(group);
    }
    return next;
}

int64_t allianceScience::getCurSciTotalLv() const { return totalScienceLevelOf(realm(), ownAid()); }

allianceScience::TechTime allianceScience::getScienceTechTime(int64_t id) const {
    const ResearchTime time = researchTimeOf(realm(), realm().uid(), id);
    return {time.usual, time.now};
}

int64_t allianceScience::getScienceAddValue(int type) const {
    int64_t sum = 0;
    for (const allianceltCtrl::ScienceRow& science : allianceltCtrl::sciences())
        if (science.effect == type) sum += science.step * researchedLevelOf(realm(), ownAid(), science.id);
    return sum;
}

std::optional<Queue> allianceScience::queryQueue(int type) const {
    if (type == SCIENCE_RESEARCH_QUEUE) {
        const AllianceSciences::Research& research = read<AllianceSciences>(ownAid()).research;
        if (!ownAid() || !research.science) return {};
        return Queue{.qtype = type, .totaltime = research.seconds, .endTime = research.ends, .data = {.technologyID = research.science}};
    }
    const DonationWait& wait = player<Donor>().science;
    if (!wait.left(realm().now())) return {};
    return Queue{.qtype = type, .totaltime = wait.left(realm().now()), .endTime = wait.ends};
}

double allianceScience::getDonateHonorAdd() const { return honorBonusOf(realm(), realm().uid()); }
double allianceScience::getDonateScoreAdd() const { return scoreBonusOf(realm(), realm().uid()); }

void allianceScience::reqResearchSci(int64_t id) {
    request("reqResearchSci", {id}, [=](Realm& realm) { return researchScience(realm, realm.uid(), id); });
}
void allianceScience::reqDonateSci(int64_t id, int tier) {
    request("reqDonateSci", {id, tier}, [=](Realm& realm) { return donateToScience(realm, realm.uid(), id, tier); });
}
void allianceScience::reqCleanDonateSciCD() {
    request("reqCleanDonateSciCD", {}, [](Realm& realm) {
        const ErrCode err = payOffWait(realm, realm.uid(), &Donor::science);
        if (!err) realm.post(MESSAGE_ALLIACNE_DONATE_CD_CLEAN_SUCCESS{});
        return err;
    });
}
void allianceScience::reqAddRecommendSci(int64_t id) {
    request("reqAddRecommendSci", {id}, [=](Realm& realm) { return recommendScience(realm, realm.uid(), id, true); });
}
void allianceScience::reqRemoveRecommendSci(int64_t id) {
    request("reqRemoveRecommendSci", {id}, [=](Realm& realm) { return recommendScience(realm, realm.uid(), id, false); });
}

bool allianceScience::isProsperityUnlock() const { return isProsperityOpen(realm(), ownAid()); }
int64_t allianceScience::getProsperity() const { return read<AllianceProsperity>(ownAid()).prosperity; }
int64_t allianceScience::getPopularity() const { return read<AllianceProsperity>(ownAid()).popularity; }
int64_t allianceScience::getProsperityRewardsCount() const { return prosperityGiftsFor(realm(), realm().uid()); }
int64_t allianceScience::getProsperityRemainCount() const { return popularityGiftsLeft(realm(), realm().uid()); }
std::vector<ProsperityBonus> allianceScience::getPropertyList() const { return prosperityBonusesOf(realm(), ownAid()); }

std::optional<allianceScience::NextLevel> allianceScience::getProsperityNextProperty(int64_t prosperity) const {
    const auto& levels = allianceltCtrl::prosperityLevels();
    const auto* next = findIf(levels, [=](const auto& level) { return level.from > prosperity; });
    if (!next) return {};
    const auto first = [](const auto& effects, bool isTheAlliances) {
        return effects.empty() ? std::nullopt : std::optional(Property{effects.front().first, effects.front().second, isTheAlliances});
    };
    return NextLevel{next->from, first(next->member, false), first(next->alliance, true)};
}

bool allianceScience::isDonatePopularityLock() const { return player<Donor>().popularity.blocks(realm().now()); }
int64_t allianceScience::getDonatePopularityRemainTime() const { return player<Donor>().popularity.left(realm().now()); }

void allianceScience::reqDonatePopularity(int tier) {
    request("reqDonatePopularity", {tier}, [=](Realm& realm) { return donateForPopularity(realm, realm.uid(), tier); });
}
void allianceScience::reqCleanDonatePopularityCD() {
    request("reqCleanDonatePopularityCD", {}, [](Realm& realm) {
        const ErrCode err = payOffWait(realm, realm.uid(), &Donor::popularity);
        if (!err) realm.post(MESSAGE_ALLIANCE_PROSPERITY_CLEAN_CD{});
        return err;
    });
}
void allianceScience::reqReceiveProsperityReward() {
    request("reqReceiveProsperityReward", {}, [](Realm& realm) { return claimProsperityGifts(realm, realm.uid()); });
}
