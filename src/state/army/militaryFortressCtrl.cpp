/*
 * Answers questions about the heroes who serve in the player's military fortress and sends the
 * requests that change them. The questions read the Garrison record directly and leave the sums of
 * buffs to campBuffsOf and buffOfHero, so the numbers follow the same rules as elsewhere. The
 * requests run inside a callback on the realm, call placeHero or removeHero there, and post the
 * refresh message only after these report no error. A listener should therefore ask again after
 * that message rather than right after the request.
 */
#include "state/army/militaryFortressCtrl.h"

#include <algorithm>

#include "base/constants/errDef.h"
#include "base/lists.h"
#include "state/army/garrisons.h"
#include "state/army/militaryFortressRead.h"
#include "state/heroes/heroes.h"
#include "state/heroes/heroltCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/realm/existing.h"
#include "state/worldMap/marches/marches.h"

// The third field stays empty here, as a sum of a whole camp has nothing to be compared with.
static militaryFortressCtrl::Buffs listed(const FortressBuffs& buffs) {
    militaryFortressCtrl::Buffs list;
    for (const auto& [id, value] : buffs) list.push_back({id, value, {}});
    return list;
}

bool militaryFortressCtrl::isOpen() const { return hasFortress(realm(), realm().uid()); }

// Places nobody serves in are simply absent from the map, so a caller must look a position up and
// not count on a run of keys.
std::map<int, int64_t> militaryFortressCtrl::getHeroList(int fortessType, int campType) const {
    std::map<int, int64_t> heroes;
    for (const FortressPlace& place : player<Garrison>().places)
        if (place.fortessType == fortessType && place.campType == campType) heroes[place.pos] = place.heroID;
    return heroes;
}

// Empty when the place has no entry in the garrison.
std::optional<int64_t> militaryFortressCtrl::getHeroID(int fortessType, int campType, int pos) const {
    const auto heroes = getHeroList(fortessType, campType);
    const auto found = heroes.find(pos);
    return found == heroes.end() ? std::nullopt : std::optional(found->second);
}

std::optional<FortressPlace> militaryFortressCtrl::getChoosedHeroInfo(int64_t heroID) const {
    const auto& places = player<Garrison>().places;
    const auto* found = findIn(places, heroID, &FortressPlace::heroID);
    return found ? std::optional(*found) : std::nullopt;
}

// Camp and place don't matter, because the class depends on the fortress alone.
militaryFortressCtrl::Ids militaryFortressCtrl::getChooseHeroList(int fortessType, int /*campType*/, int /*pos*/) const {
    std::vector<Hero> heroes = heroesOf(realm(), realm().uid());
    std::erase_if(heroes, [&](const Hero& hero) {
        return existing(heroltCtrl::getHeroInfo(hero.id)).armyClass != militaryFortressRead::getArmyClass(fortessType);
    });
    // The sort must be stable: it moves heroes between three groups and leaves the order that
    // heroesOf gave within them. A hero who can't serve ranks 2 even if he stands in a garrison.
    std::ranges::stable_sort(heroes, {}, [&](const Hero& hero) { return !canServe(hero.state) ? 2 : isHeroInGarrison(hero.id) ? 1 : 0; });
    Ids ids;
    for (const Hero& hero : heroes) ids.push_back(hero.id);
    return ids;
}

militaryFortressCtrl::Buffs militaryFortressCtrl::getBuffList(int fortessType, int campType) const {
    return listed(campBuffsOf(realm(), realm().uid(), campType, fortessType));
}

militaryFortressCtrl::Buffs militaryFortressCtrl::getCampBuffList(int campType) const {
    return listed(campBuffsOf(realm(), realm().uid(), campType));
}

militaryFortressCtrl::Buffs militaryFortressCtrl::getBuffByHeroPos(const FortressPlace& place, int64_t oldHeroID) const {
    const auto& buffs = militaryFortressRead::getBuffConfig(place.campType, place.fortessType);
    // Places count from 1 and the buffs from 0, so a camp with three buffs accepts 1 to 3.
    // Whatever lies outside gives an empty list instead of a read past the end.
    if (!place.heroID || place.pos < 1 || place.pos > std::ssize(buffs)) return {};
    // The value is worked out for a place that need not exist in the garrison, so a choice can be
    // shown before it is made.
    const auto valueOf = [&](int64_t hero) {
        return buffOfHero(realm(), realm().uid(), {place.fortessType, place.campType, place.pos, hero});
    };
    FortressBuff given{buffs[size_t(place.pos - 1)], valueOf(place.heroID), {}};
    // Without an old hero the value is compared with itself, which leaves isUp unset. It is also
    // unset when both heroes give the same, so unset means no change to show.
    const int64_t before = oldHeroID ? valueOf(oldHeroID) : given.attrValue;
    if (given.attrValue != before) given.isUp = given.attrValue > before;
    return {given};
}

void militaryFortressCtrl::reqMilitaryFortessInit() {
    request("reqMilitaryFortessInit", {}, [](Realm& realm) -> ErrCode {
        realm.post(MESSAGE_MILITARY_FORTRESS_REFRESH{});
        return gErrDef::Err_None;
    });
}

// The lambda holds a copy of the place, so the caller's object may be gone when it runs.
void militaryFortressCtrl::reqMilitaryFortessSetHero(const FortressPlace& place) {
    request("reqMilitaryFortessSetHero", {place.heroID, place.fortessType, place.campType, place.pos}, [=](Realm& realm) {
        const ErrCode err = placeHero(realm, realm.uid(), place);
        if (!err) realm.post(MESSAGE_MILITARY_FORTRESS_REFRESH{});
        return err;
    });
}

void militaryFortressCtrl::reqMilitaryFortessCancelHero(const FortressPlace& place) {
    request("reqMilitaryFortessCancelHero", {place.heroID, place.fortessType, place.campType, place.pos}, [=](Realm& realm) {
        const ErrCode err = removeHero(realm, realm.uid(), place);
        if (!err) realm.post(MESSAGE_MILITARY_FORTRESS_REFRESH{});
        return err;
    });
}

void militaryFortressCtrl::reqMilitaryFortessQueueBuffList(int64_t queueID) {
    request("reqMilitaryFortessQueueBuffList", {queueID}, [=](Realm& realm) -> ErrCode {
        const MarchRecord* leader = findMarch(realm, queueID);
        // The march may have ended since the list was shown, so it is looked up anew. This test
        // comes first because the next one reads the leader's lord.
        if (!leader || !leadsRally(*leader)) return marchErrors::rallyGone;
        if (leader->lord != realm.uid() && !areAllies(realm, leader->lord, realm.uid())) return marchErrors::notAllied;
        // The flag is true for the leader and false for the members. The map is by lord, so a lord
        // has one entry however many marches he has in the rally.
        std::map<Uid, FortressBuffs> buffs{{leader->lord, rallyBuffsOf(realm, leader->lord, true)}};
        for (const MarchRecord* member : membersOfRally(realm, queueID)) buffs[member->lord] = rallyBuffsOf(realm, member->lord, false);
        realm.post(MESSAGE_MILITARY_FORTRESS_REFRESH{queueID, std::move(buffs)});
        return gErrDef::Err_None;
    });
}
