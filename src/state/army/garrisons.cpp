#include "state/army/garrisons.h"

#include <algorithm>

#include "base/constants/buildDef.h"
#include "base/constants/heroDef.h"
#include "base/constants/wholeDefine.h"
#include "state/army/militaryFortressRead.h"
#include "state/battle/fights.h"
#include "state/city/city.h"
#include "state/commonCheck.h"
#include "state/developer/cheats.h"
#include "state/heroes/heroes.h"
#include "state/heroes/heroltCtrl.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"

using namespace gMilitaryCampType;

namespace {
int warHallStarsOf(const Realm& realm, Uid lord) {
    if (isSimulated(lord)) return cardOf(realm, lord).starLv;
    const BuildCell* hall = realm.read<City>(lord).highest(BUILDID::HALL_OF_WAR);
    return hall ? hall->starLv : 0;
}

bool isPlace(const FortressPlace& place) {
    return 0 < place.pos && place.pos <= std::ssize(militaryFortressRead::getBuffConfig(place.campType, place.fortessType));
}

bool isSamePlace(const FortressPlace& one, const FortressPlace& other) {
    return one.fortessType == other.fortessType && one.campType == other.campType && one.pos == other.pos;
}

/// The strongest of each class, in turn to the order camp and the charge camp.
std::vector<FortressPlace> usualGarrison(const Realm& realm, Uid lord) {
    std::vector<FortressPlace> garrison;
    std::map<int, int> placed;
    for (const Hero& hero : heroesOf(realm, lord)) {
        const int armyClass = existing(heroltCtrl::getHeroInfo(hero.id)).armyClass, before = placed[armyClass]++;
        const FortressPlace place{armyClass, before % 2 ? CHARGE_CAMP : ORDER_CAMP, before / 2 + 1, hero.id};
        if (isPlace(place)) garrison.push_back(place);
    }
    return garrison;
}

const Cheat garrisonCheat("garrison", "usual|none", "fills his fortress as other lords fill theirs, or empties it",
                          [](Realm& realm, std::string word) -> ErrCode {
                              if (word != "usual" && word != "none") return Cheat::misused;
                              realm.player<Garrison>().places =
                                  word == "none" ? std::vector<FortressPlace>() : usualGarrison(realm, realm.uid());
                              realm.post(MESSAGE_MILITARY_FORTRESS_REFRESH{});
                              return Cheat::done;
                          });

const FightBonus fortressesInRallies([](const Realm& realm, Occasion occasion, battle::Battle& battle) {
    if (!occasion.isRally) return;
    const Uid leader = battle.attackers.front().owner;
    std::map<Uid, FortressBuffs> buffs;
    for (const battle::Force& force : battle.attackers) buffs[force.owner] = rallyBuffsOf(realm, force.owner, force.owner == leader);
    FortressBuffs all = membersBuffs(buffs, leader);
    for (const auto& [buff, value] : buffs[leader]) all[buff] += value;
    for (battle::Force& force : battle.attackers)
        for (const auto& [buff, value] : all) force.effects[militaryFortressRead::getBuffEffect(buff)] += value;
});
}  // namespace

bool hasFortress(const Realm& realm, Uid lord) {
    constexpr int starsNeeded = 17;
    return warHallStarsOf(realm, lord) >= starsNeeded && commonCheck::isOn("MILITARYFORTRESS");
}

std::vector<FortressPlace> garrisonOf(const Realm& realm, Uid lord) {
    if (!hasFortress(realm, lord)) return {};
    return isSimulated(lord) ? usualGarrison(realm, lord) : realm.read<Garrison>(lord).places;
}

int64_t buffOfHero(const Realm& realm, Uid lord, const FortressPlace& place) {
    using namespace militaryFortressRead;
    const auto hero = heroOf(realm, lord, place.heroID);
    if (!hero || !isPlace(place)) return 0;
    const int rarity = heroltCtrl::getRarity(hero->id), camp = place.campType;
    const int factor =
        getRarityModulus(camp, rarity) + getLvModulus(camp, rarity, hero->level) + getPowerModulus(camp, rarity, hero->power);
    return std::llround(double(getBuffBase(getBuffConfig(camp, place.fortessType)[size_t(place.pos - 1)]) * factor) / 1000);
}

FortressBuffs campBuffsOf(const Realm& realm, Uid lord, int campType, std::optional<int> fortessType) {
    FortressBuffs buffs;
    for (const FortressPlace& place : garrisonOf(realm, lord)) {
        if (place.campType != campType || place.fortessType != fortessType.value_or(place.fortessType)) continue;
        if (const int64_t value = buffOfHero(realm, lord, place))
            buffs[militaryFortressRead::getBuffConfig(campType, place.fortessType)[size_t(place.pos - 1)]] += value;
    }
    return buffs;
}

bool canServe(int heroState) { return heroState == gHeroState::HERO_STATE_NORMAL || heroState == gHeroState::HERO_STATE_GARRISON; }

ErrCode placeHero(Realm& realm, Uid lord, const FortressPlace& place) {
    const auto hero = heroOf(realm, lord, place.heroID);
    if (!hasFortress(realm, lord)) return gErrDef::Err_PRECOND_NOT_REACH;
    if (!hero || !isPlace(place)) return gErrDef::Err_ILLEGAL_PARAMS;
    const bool hasTheClass = existing(heroltCtrl::getHeroInfo(hero->id)).armyClass == militaryFortressRead::getArmyClass(place.fortessType);
    if (!hasTheClass || !canServe(hero->state)) return gErrDef::Err_ILLEGAL_PARAMS;
    auto& places = realm.of<Garrison>(lord).places;
    std::erase_if(places, [&](const FortressPlace& taken) { return isSamePlace(taken, place) || taken.heroID == place.heroID; });
    places.push_back(place);
    return gErrDef::Err_None;
}

ErrCode removeHero(Realm& realm, Uid lord, const FortressPlace& place) {
    const auto isMeant = [&](const FortressPlace& taken) { return isSamePlace(taken, place) && taken.heroID == place.heroID; };
    if (std::ranges::none_of(realm.read<Garrison>(lord).places, isMeant)) return gErrDef::Err_ILLEGAL_PARAMS;
    std::erase_if(realm.of<Garrison>(lord).places, isMeant);
    return gErrDef::Err_None;
}

FortressBuffs rallyBuffsOf(const Realm& realm, Uid lord, bool leads) { return campBuffsOf(realm, lord, leads ? ORDER_CAMP : CHARGE_CAMP); }

FortressBuffs membersBuffs(const std::map<Uid, FortressBuffs>& buffsByLord, Uid leader) {
    FortressBuffs total;
    for (const auto& [lord, buffs] : buffsByLord)
        for (const auto& [buff, value] : buffs) {
            if (lord == leader) continue;
            const auto [sum, isFirst] = total.try_emplace(buff, value);
            const int64_t limit = militaryFortressRead::getBuffLimit(buff);
            if (isFirst) continue;
            sum->second += value;
            if (limit > 0) sum->second = std::min(sum->second, limit);
        }
    return total;
}
