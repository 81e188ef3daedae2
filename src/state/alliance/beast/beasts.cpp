/*
 * Moves an alliance's beast through four states, CALL, DONATE, TRIAL and BLESS, kept in one Beast
 * record per alliance. Changes of state go through turnBeast, which sets the deadline, clears what
 * belonged to the old state, and arms or cancels the timed event. That event leads only back to
 * CALL, so the steps forward come from summonBeast, beginBeastTrial and a rally that wins. Marches
 * reach the beast through the errand on the altar. The blessing isn't stored but follows from the
 * state whenever effects are summed.
 */
#include "state/alliance/beast/beasts.h"

#include "base/constants/allianceDef.h"
#include "base/constants/constValue.h"
#include "base/records/allianceEvents.h"
#include "state/alliance/beast/alliancePetRead.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/founders.h"
#include "state/alliance/rules/mapChronicle.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/price.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/science/donors.h"
#include "state/alliance/science/sciences.h"
#include "state/alliance/territory/buildings.h"
#include "state/battle/fights.h"
#include "state/chat/rules/happenings.h"
#include "state/developer/cheats.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/allianceEffects.h"
#include "state/realm/existing.h"
#include "state/realm/passingNews.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gAlliancePetState;

namespace {
// Fires when DONATE, TRIAL or BLESS runs out, so a beast that wasn't tried or beaten in time is
// gone without reward. The state is read before turnBeast overwrites it, because only the end of a
// blessing is told to the players.
const Event beastTurns("allianceBeastTurns", [](Realm& realm, int64_t aid) {
    const bool hasBlessed = realm.read<Beast>(aid).state == BLESS;
    for (const Uid lord : realm.players())
        if (hasBlessed && allianceIdOf(realm, lord) == aid)
            tellInPassing(realm, lord, "realm_text_over", {{"names", keptText(i18n, "alliance_beast_text_20", {})}});
    turnBeast(realm, aid, CALL);
});

/// The finished altar; null while there is none.
const LandBuilding* altarOf(const Realm& realm, int64_t aid) {
    const LandBuilding* altar = landBuildingOf(realm, aid, gAllianceBuilding::ALTAR);
    return altar && !altar->isUnderConstruction() ? altar : nullptr;
}

/// In its trial the beast stands on the altar, where everybody sees it.
void showAtAltar(Realm& realm, int64_t aid) {
    const Beast& beast = realm.read<Beast>(aid);
    const LandBuilding* altar = landBuildingOf(realm, aid, gAllianceBuilding::ALTAR);
    auto object = altar ? findObject(realm, altar->id) : std::nullopt;
    // The map object's iid holds the type during the trial and 0 otherwise, so one call both shows
    // the beast and takes it away.
    const int64_t type = beast.state == TRIAL ? beast.type : 0;
    // Most turns don't change what stands there: from CALL to DONATE it stays 0, and no map update
    // goes out.
    if (!object || object->iid == type) return;
    object->iid = type;
    updateObject(realm, *object);
}

// Turns points into levels, several at once if they suffice. If this level needs 100 and the next
// one 150, then 270 points give two levels and leave 20 towards the third.
void addPoints(Realm& realm, int64_t aid, int64_t points) {
    Beast& beast = realm.of<Beast>(aid);
    const int before = beast.level;
    beast.points += points;
    // The need is asked again after each step because it depends on the level just reached. Null
    // means there is no further level.
    for (auto need = alliancePetRead::getNeedPoint(beast.type, beast.level); need && beast.points >= *need;
         need = alliancePetRead::getNeedPoint(beast.type, beast.level)) {
        beast.points -= *need;
        ++beast.level;
    }
    // At the last level the surplus is dropped, so a full beast stands at 0 points.
    if (!alliancePetRead::getNeedPoint(beast.type, beast.level)) beast.points = 0;
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_PET_UPDATE_INFO{.lvChange = beast.level != before, .pointChange = true});
}

// With `lost` left at 0 this is the unhurt beast, whose life is the total that damage is measured
// against.
battle::Monster monsterOf(const Beast& beast, int64_t lost = 0) {
    const auto [troop, soldiers] = alliancePetRead::getStrength(beast.type, beast.level);
    return battle::monsterLike(troop, soldiers, lost);
}

// --- The trial

ErrCode checkTrial(const Realm& realm, Uid lord, const MapObject& altar) {
    // The state below is that of the altar's owner, so marches of other alliances are turned away
    // first.
    if (altar.aid != allianceIdOf(realm, lord)) return marchErrors::notAllied;
    return realm.read<Beast>(altar.aid).state == TRIAL ? gErrDef::Err_None : marchErrors::goalGone;
}

// Needs whoStruckIt, so it must run before turnBeast empties it. Simulated lords get nothing, as
// only players are gone through.
void reward(Realm& realm, int64_t aid) {
    const Beast& beast = realm.read<Beast>(aid);
    const auto& rewards = alliancePetRead::getRewardStacks(beast.type, beast.level);
    for (const Uid lord : realm.players())
        if (beast.whoStruckIt.contains(lord)) awardPrizes(realm, lord, "alliance_beast_text_prize", rewards);
}

// Takes off what earlier rallies did, so their damage adds up over the whole trial.
battle::Monster beastAt(const Realm& realm, const Marches&, const MapObject& altar) {
    const Beast& beast = realm.read<Beast>(altar.aid);
    return monsterOf(beast, beast.lost);
}

void strikeBeast(Realm& realm, const Party& party, MapObject altar) {
    const battle::Result result = fightAt(realm, party, altar, {"allianceBeast", altar.aid});
    Beast& beast = realm.of<Beast>(altar.aid);
    // Set anew rather than added to: the fight began with the life beastAt gave, so what is left
    // already reflects earlier rallies. Of 1000 with 400 left, 600 are lost in all.
    beast.lost = monsterOf(beast).life - result.monsterLife;
    // Noted before the result is looked at, so lords whose rally failed share the rewards once a
    // later one wins.
    for (const MarchRecord* march : party) beast.whoStruckIt.insert(march->lord);
    postToAlliance(realm, altar.aid, MESSAGE_ALLIACNE_PET_UPDATE_INFO{.lifeChange = true});
    if (!result.attackersWon) return;
    // The rewards come before the turn to BLESS, which clears the list of those who struck.
    reward(realm, altar.aid);
    logBeast(realm, altar, {gALogType::ALLIANCE_KILL_BEAST, party.front()->lord, beast.type, beast.level});
    turnBeast(realm, altar.aid, BLESS);
}

// Ties rallies on altars to the trial: checkTrial admits them, `ends` gives the trial's deadline,
// beastAt supplies the defender and strikeBeast settles the fight.
const Errand trialRally(worldMapDefine::worldMapTipButtonType_jijie, {gMapObjTypeDef::mapObjTypeAllianceBuild},
                        {.queueType = gMapMoveLineServerType::moveLineTypeMassABeast,
                         .subType = gAllianceBuilding::ALTAR,
                         .callers = gAPermission::LAUNCH_WAR,
                         .check = checkTrial,
                         .ends = [](const Realm& realm, const MapObject& altar) { return realm.read<Beast>(altar.aid).ends; },
                         .arrive = strikeBeast,
                         .monster = beastAt});

// Adds the wish for the beast's type and level only while the state is BLESS, so leaving that
// state ends the effect with nothing to take back.
const AllianceEffectSource blessing([](const Realm& realm, int64_t aid, EffectSum& sum) {
    const Beast& beast = realm.read<Beast>(aid);
    if (beast.state != BLESS) return;
    const auto [effect, value] = alliancePetRead::getWish(beast.type, beast.level);
    sum.add(gBuffSource::ABEAST_BLESSING, effect, value);
});

const Cheat setBeast("beast", "call|donate|trial|bless [LEVEL] [SECONDS] [TYPE]",
                     "brings his alliance's beast into that state, for so long; of call they are the wait",
                     [](Realm& realm, std::string word, std::optional<int> level, std::optional<int64_t> seconds,
                        std::optional<int64_t> type) -> ErrCode {
                         const std::map<std::string, int> states{{"call", CALL}, {"donate", DONATE}, {"trial", TRIAL}, {"bless", BLESS}};
                         const int64_t aid = allianceIdOf(realm, realm.uid()), chosen = type.value_or(1);
                         // A missing LEVEL counts as 1, and the upper bound is that of the chosen
                         // type.
                         const bool isLevel = 1 <= level.value_or(1) && level.value_or(1) <= alliancePetRead::getMaxLevel(chosen);
                         if (!aid || !states.contains(word) || !alliancePetRead::isKnown(chosen) || !isLevel || seconds.value_or(0) < 0)
                             return Cheat::misused;
                         Beast& beast = realm.of<Beast>(aid);
                         // Must precede turnBeast, which shows the type on the altar when the word
                         // is trial.
                         beast.type = chosen, beast.level = level.value_or(1), beast.points = 0;
                         turnBeast(realm, aid, states.at(word), seconds);
                         return Cheat::done;
                     });
const Cheat hurtBeast("beastLife", "PERCENT", "what his alliance's beast has left of its life in the trial",
                      [](Realm& realm, int percent) -> ErrCode {
                          const int64_t aid = allianceIdOf(realm, realm.uid());
                          // 0 is refused because a death is settled only in strikeBeast, which
                          // also hands out the rewards and starts the blessing.
                          if (!aid || percent < 1 || percent > 100) return Cheat::misused;
                          Beast& beast = realm.of<Beast>(aid);
                          // PERCENT is what remains: 25 of a life of 1000 makes 750 lost, and 100
                          // heals it fully.
                          beast.lost = monsterOf(beast).life * (100 - percent) / 100;
                          realm.post(MESSAGE_ALLIACNE_PET_UPDATE_INFO{.lifeChange = true});
                          return Cheat::done;
                      });
}  // namespace

/// The last one left on the day before, and some members can't wait for the next.
void Beast::found(const Realm& realm, int64_t aid) {
    // Alliances founded later keep the defaults, whose `ends` of 0 means there is no wait.
    if (!allianceAtFounding(realm, aid)) return;
    Dice dice(realm.seed(), "allianceBeast", aid);
    type = 1;
    ends = realm.founded() + dice.roll(3, 8) * 3600;
    const std::vector<Uid> members = membersAtFounding(realm, aid);
    // Starts ten hours before the founding and moves on by one to three hours a cut, so the three
    // cuts are in order and the last is at least an hour old.
    for (int64_t number = 1, time = realm.founded() - 10 * 3600; number <= 3; ++number) {
        const int64_t seconds = existing(alliancePetRead::getReduction(number)).Reduce;
        // Recorded only: `ends` isn't lowered by them, but the next member pays for step 4.
        cuts.push_back({dice.pick(members), seconds, time += dice.roll(1, 3) * 3600});
    }
}

int beastLifeOf(const Beast& beast) {
    const int64_t full = monsterOf(beast).life;
    // Rounds down, yet never to 0 while it lives: with 995 of 1000 lost, half a per cent becomes
    // 1.
    return beast.lost >= full ? 0 : int(std::max<int64_t>(1, (full - beast.lost) * 100 / full));
}

// Uses the same asking as the sciences, with a constant in the place of a science's number.
std::optional<ItemId> beastGiftAskedOf(const Realm& realm, Uid lord, int tier) {
    constexpr int64_t notAScience = 99;
    return resourceAskedOf(realm, lord, notAScience, tier);
}

// The type, level, points and gifts are left alone here. They outlast the trial and blessing, and
// summonBeast resets them.
void turnBeast(Realm& realm, int64_t aid, int state, std::optional<int64_t> seconds) {
    const std::map<int, int64_t> usual{{CALL, beastWait}, {DONATE, beastStays}, {TRIAL, beastTrial}, {BLESS, beastBlessing}};
    Beast& beast = realm.of<Beast>(aid);
    beast.state = state;
    beast.ends = realm.now() + seconds.value_or(usual.at(state));
    // The number of cuts decides the next step and its price, so each wait has to begin with none.
    beast.cuts.clear();
    beast.lost = 0;
    beast.whoStruckIt.clear();
    // A wait that is over changes nothing by itself, it only allows a summons. A leftover event
    // would turn the beast to CALL again and start the wait anew.
    if (state == CALL) beastTurns.cancel(realm, aid);
    else beastTurns.at(realm, beast.ends, aid);
    // Reads the state, so it has to follow the assignment above.
    showAtAltar(realm, aid);
    postToAlliance(realm, aid, MESSAGE_ALLIACNE_PET_UPDATE_INFO{.statusChange = true});
}

ErrCode summonBeast(Realm& realm, Uid officer, int64_t type, bool forGold) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::ALLIANCE_PET_CALL)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    const LandBuilding* altar = altarOf(realm, aid);
    if (!altar) return beastErrors::noAltar;
    if (realm.read<Beast>(aid).state != CALL) return beastErrors::isHere;
    if (realm.read<Beast>(aid).left(realm.now())) return beastErrors::waits;
    const bool isFree = totalScienceLevelOf(realm, aid) >= alliancePetRead::getCallFreeCond(type);
    // The equality refuses both mismatches: paying gold when the call is free, and asking for a
    // free one when the sciences are too low.
    if (!alliancePetRead::isKnown(type) || isFree == forGold) return gErrDef::Err_ILLEGAL_PARAMS;
    // The fee is the last thing that can fail, so gold is taken only for a summons that takes
    // place.
    if (const ErrCode err = takeAllianceFee(realm, officer, forGold ? alliancePetRead::getCallGoldCond(type) : 0)) return err;
    Beast& beast = realm.of<Beast>(aid);
    beast.type = type, beast.level = 1, beast.points = 0, beast.gave.clear();
    const MapObject place = objectOfBuilding(*altar);
    logBeast(realm, place, {gALogType::ALLIANCE_BEAST_CALL, officer, type, beast.level});
    tellOfBeast(realm, place, type, false);
    turnBeast(realm, aid, DONATE);
    return gErrDef::Err_None;
}

ErrCode cutBeastWait(Realm& realm, Uid lord, int64_t price) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return allianceErrors::notMember;
    const Beast& waiting = realm.read<Beast>(aid);
    if (waiting.state != CALL) return beastErrors::isHere;
    // Steps count from 1: after two cuts the third is next, and null means that none are left.
    const auto* next = alliancePetRead::getReduction(std::ssize(waiting.cuts) + 1);
    if (!next || !waiting.left(realm.now())) return beastErrors::cutsUsedUp;
    // The price is the one the member agreed to. If somebody else has cut in the meantime, the
    // step and its cost may differ, and he is refused instead of charged.
    if (next->Cost != price) return beastErrors::cutPriceChanged;
    if (const ErrCode err = takeAllianceFee(realm, lord, price)) return err;
    Beast& beast = realm.of<Beast>(aid);
    // May fall before the present moment, which left() reports as 0. No event has to be moved,
    // since CALL has none.
    beast.ends -= next->Reduce;
    beast.cuts.push_back({lord, next->Reduce, realm.now()});
    return gErrDef::Err_None;
}

ErrCode donateToBeast(Realm& realm, Uid lord, int tier) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return allianceErrors::notMember;
    const Beast& beast = realm.read<Beast>(aid);
    if (beast.state != DONATE) return beastErrors::notFed;
    if (!alliancePetRead::getNeedPoint(beast.type, beast.level)) return beastErrors::full;
    const auto resource = beastGiftAskedOf(realm, lord, tier);
    if (!resource) return allianceErrors::notAsked;
    const alliancePetRead::DonateData gift = alliancePetRead::getDonateDataByKey(beast.type, tier);
    const ItemStack price{*resource, alliancePetRead::getDonateCost(beast.type, tier, *resource)};
    if (const ErrCode err = checkGift(realm, lord, realm.read<Donor>(lord).beast, price)) return err;

    // Changes begin only here. A refusal above leaves the realm as it was, which feed() relies on
    // when it tries one tier after another.
    realm.of<Donor>(lord).beast.grow(realm.now(), gConstValue::ALLIANCE_DONATE_CD_TIME_EVERYTIME);
    giveToAlliance(realm, lord, {price, gift.GetHonor, gift.GetPoint});
    // He is credited with the full points, even if addPoints drops some of them at the last level.
    realm.of<Beast>(aid).gave[lord] += gift.GetPoint;
    addPoints(realm, aid, gift.GetPoint);
    return gErrDef::Err_None;
}

ErrCode beginBeastTrial(Realm& realm, Uid officer) {
    if (const ErrCode err = checkPermission(realm, officer, gAPermission::ALLIANCE_PET_TRIAL)) return err;
    const int64_t aid = allianceIdOf(realm, officer);
    const LandBuilding* altar = altarOf(realm, aid);
    if (!altar) return beastErrors::noAltar;
    const Beast& beast = realm.read<Beast>(aid);
    if (beast.state != DONATE) return beastErrors::notFed;
    if (beast.level < alliancePetRead::getMinTrailLevel(beast.type)) return beastErrors::tooYoung;
    const MapObject place = objectOfBuilding(*altar);
    logBeast(realm, place, {gALogType::ALLIANCE_TRIAL_BEAST, officer, beast.type, beast.level});
    tellOfBeast(realm, place, beast.type, true);
    // Gives up whatever time was left for donations: the trial's own time starts now, with the
    // beast at full life and nobody noted as having struck it.
    turnBeast(realm, aid, TRIAL);
    return gErrDef::Err_None;
}
