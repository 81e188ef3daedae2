// What the simulated members do for the alliance's beast. Officers leave the player time to decide by himself.
#include "base/constants/allianceDef.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/beast/beasts.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/science/sciences.h"
#include "state/alliance/territory/buildings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gAlliancePetState;

namespace {
const Beast& beastOf(const Realm& realm, Uid lord) { return realm.read<Beast>(allianceIdOf(realm, lord)); }

void feed(Realm& realm, Uid lord) {
    if (beastOf(realm, lord).state != DONATE) return;
    // Tries the highest tier first and stops at the first gift accepted, so a turn gives one at
    // most. Refused attempts cost nothing.
    for (int tier = gAScienceDonateType::Senior; tier >= gAScienceDonateType::Junior; --tier)
        if (!donateToBeast(realm, lord, tier)) return;
}

/// The dear steps are left to the player.
void shortenWait(Realm& realm, Uid lord) {
    constexpr int64_t mostGold = 100;
    const Beast& beast = beastOf(realm, lord);
    const auto* next = alliancePetRead::getReduction(std::ssize(beast.cuts) + 1);
    // Hands back the cost just read, which is the price cutBeastWait compares. Whether any wait is
    // left is checked there.
    if (beast.state == CALL && next && next->Cost <= mostGold) cutBeastWait(realm, lord, next->Cost);
}

/// The last in the list that comes for free.
void summon(Realm& realm, int64_t aid, Uid officer) {
    // Stays 0 if no type is free yet, and then nobody is summoned.
    int64_t best = 0;
    for (const auto& [type] : alliancePetRead::getPetInfoList())
        if (totalScienceLevelOf(realm, aid) >= alliancePetRead::getCallFreeCond(type)) best = type;
    // Not for gold, which agrees with the condition above. summonBeast would refuse any other
    // pairing.
    if (best) summonBeast(realm, officer, best, false);
}

// Summons once the wait has been over for two hours, and begins the trial when the beast is full
// or less than eight hours of its stay remain. Of the usual 72 hours that is after 64, before the
// timed event would send the beast away untried.
void decide(Realm& realm, Uid ally) {
    constexpr int64_t patience = 2 * 3600, lastHours = 8 * 3600;
    const int64_t aid = allianceIdOf(realm, ally);
    const Beast& beast = realm.read<Beast>(aid);
    const bool isGrown = beast.state == DONATE && !alliancePetRead::getNeedPoint(beast.type, beast.level);
    if (beast.state == CALL && realm.now() > beast.ends + patience)
        summon(realm, aid, simulatedHolderOf(realm, aid, gAPermission::ALLIANCE_PET_CALL));
    else if (isGrown || (beast.state == DONATE && beast.left(realm.now()) < lastHours))
        beginBeastTrial(realm, simulatedHolderOf(realm, aid, gAPermission::ALLIANCE_PET_TRIAL));
}

/// Those who may call a rally, were seen today, and lead none yet.
std::vector<Uid> callersAmong(const Realm& realm, std::vector<Uid> allies) {
    // Erases whoever fails one of the three conditions. The list is a copy, so the caller's isn't
    // touched.
    std::erase_if(allies, [&](Uid ally) {
        return !hasPermission(realm, ally, gAPermission::LAUNCH_WAR) || awayFor(realm, ally) > span::day || leadsAnyRally(realm, ally);
    });
    return allies;
}

/// They muster long enough for the player to join: who hasn't struck the beast gets none of its gifts.
void rally(Realm& realm, Uid ally) {
    constexpr int comrades = 4, minutes = 30;
    const int64_t aid = allianceIdOf(realm, ally);
    const LandBuilding* altar = landBuildingOf(realm, aid, gAllianceBuilding::ALTAR);
    if (!altar || realm.read<Beast>(aid).state != TRIAL) return;
    const std::vector<Uid> callers = callersAmong(realm, Circle::Allies(realm));
    if (callers.empty()) return;
    // Any of the callers may lead. The ally whose turn it is only serves to find the alliance.
    const Uid lord = realm.dice().pick(callers);
    int64_t id = 0;
    sendBestTroops(realm, lord, {.purpose = worldMapDefine::worldMapTipButtonType_jijie, .goal = altar->id, .terms = {.minutes = minutes}},
                   1, &id);
    // The id stays 0 when no march has set out, and then there is nothing to call the others to.
    if (id) callAlliesTo(realm, existing(findMarch(realm, id)), comrades);
}

const Habit feeding("feedBeast", {.who = Circle::Allies, .every = 8min}, feed);
const Habit cutting("shortenBeastWait", {.who = Circle::Allies, .every = 3h}, shortenWait);
const Habit deciding("leadBeast", {.who = Circle::Allies, .every = 20min}, decide);
const Habit striking("strikeBeast", {.who = Circle::Allies, .every = 6min}, rally);
}  // namespace
