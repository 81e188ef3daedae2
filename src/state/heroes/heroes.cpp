#include "state/heroes/heroes.h"

#include <algorithm>
#include <set>

#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/heroDef.h"
#include "base/lists.h"
#include "state/army/army.h"
#include "state/army/garrisons.h"
#include "state/city/cityltCtrl.h"
#include "state/developer/cheats.h"
#include "state/heroes/heroltCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/worldMap/marches/marches.h"

using heroltCtrl::HeroInfo;

namespace {
constexpr int slotCastles[gHeroDispatchSite] = {gHeroSysUnlockLevel, 12, 16, 22, 30};  // at which each slot opens
constexpr int levelsAQuality = 12;
constexpr int64_t powerALevel = 150;  // for each step of rarity

/// What doesn't follow from castle, marches and wall: only cheats bring it about.
struct Heroes {
    static constexpr std::string_view name = "heroes";
    std::map<int64_t, int> fates;   // the gHeroState of who is dead or a prisoner
    std::map<int64_t, int> levels;  // 0: he is gone
    KEPT(fates, levels)
};

bool isSummoned(const Realm& realm, Uid lord, const HeroInfo& hero) {
    return hero.token && !isSimulated(lord) && realm.now() >= realm.founded() + hero.fromDay * span::day &&
           realm.read<Bag>(lord).count(hero.token) > 0;
}

int hallLevelsOf(const Realm& realm, Uid lord) {
    const auto* hall = cityltCtrl::level(BUILDID::HERO_TRAIN_GROUND, buildingLevelOf(realm, lord, BUILDID::HERO_TRAIN_GROUND));
    return hall ? int(hall->gain(gBuildGain::HERO_LEVELS)) : 0;
}

/// 0: he isn't his. A hero gains two levels with each of the castle's, and more as the Hall of Heroes rises.
int levelOf(const Realm& realm, Uid lord, int castle, const HeroInfo& hero) {
    const auto& levels = realm.read<Heroes>(lord).levels;
    if (const auto set = levels.find(hero.id); set != levels.end()) return set->second;
    if (castle < hero.castle) return isSummoned(realm, lord, hero) ? 1 : 0;
    return std::min(1 + 2 * (castle - hero.castle) + hallLevelsOf(realm, lord), int(gHeroMaxLevel));
}

bool holds(const std::vector<int64_t>& ids, int64_t id) { return std::ranges::count(ids, id) > 0; }

const DefencePreset& activeDefenceOf(const Realm& realm, Uid lord) {
    static const DefencePreset nobody;
    if (isSimulated(lord)) return nobody;
    const Army& army = realm.read<Army>(lord);
    return valueIn(army.defences, army.activeDefence);
}

/// A lieutenant defends beside his hero only.
bool hasPostOnWall(const Realm& realm, Uid lord, int64_t id) {
    const DefencePreset& wall = activeDefenceOf(realm, lord);
    return holds(wall.armsID, id) || std::ranges::any_of(wall.heroList, [&](const TroopHero& hero) {
               return hero.heroID == id ||
                      (hero.lieutenantID == id && heroStateOf(realm, lord, hero.heroID) == gHeroState::HERO_STATE_DEFEND);
           });
}

/// Who serves in a fortress stays there.
bool isInCastle(int state) {
    using namespace gHeroState;
    return state == HERO_STATE_NORMAL || state == HERO_STATE_DEFEND || state == HERO_STATE_GARRISON;
}

/// Those of his lieutenants or artifacts who can march. The last is the best: who stands on the wall comes before all others.
std::vector<int64_t> freeForMarch(const Realm& realm, Uid lord, std::vector<int64_t> ids) {
    std::erase_if(ids, [&](int64_t id) { return !isAtHome(realm, lord, id); });
    std::ranges::stable_partition(ids, [&](int64_t id) { return heroStateOf(realm, lord, id) == gHeroState::HERO_STATE_DEFEND; });
    return ids;
}

std::optional<Hero> heroAt(const Realm& realm, Uid lord, int castle, const HeroInfo& info) {
    const int level = levelOf(realm, lord, castle, info);
    if (level == 0) return {};
    return Hero{.id = info.id,
                .state = heroStateOf(realm, lord, info.id),
                .level = level,
                .quality = std::min(gHeroQuality::WHITE + level / levelsAQuality, gHeroQuality::MAXRANK),
                .power = powerALevel * level * (1 + info.rarity)};
}

/// Whoever serves needs no second call, and one that lies in the bag will do for whoever comes later.
const NeededRule heroIsCalledOnce(
    [](const Realm& realm, Uid lord, ItemId id) -> std::optional<int64_t> {
        const auto* called = findIn(heroltCtrl::heroes(), id, &HeroInfo::token);
        if (!id || !called) return {};
        return heroOf(realm, lord, called->id) || countOf(realm, lord, id) > 0 ? 0 : 1;
    },
    itemErrors::heroServes);

/// Whoever wants a second one may buy it: he is asked then.
const IdleRule artifactIsHeld([](const Realm& realm, Uid lord, ItemId id) -> ErrCode {
    const bool isHeld = std::ranges::any_of(backpackltCtrl::getResult(id), [&](const ItemStack& given) {
        return std::ranges::count(heroltCtrl::artifacts(), given.id, &heroltCtrl::Aid::id) && countOf(realm, lord, given.id) > 0;
    });
    return isHeld ? itemErrors::artifactHeld : gErrDef::Err_None;
});

ErrCode setLevels(Realm& realm, const std::vector<HeroInfo>& heroes, int level) {
    if (level < 0 || level > gHeroAwakeMaxLevel) return Cheat::misused;
    for (const HeroInfo& hero : heroes) realm.of<Heroes>(realm.uid()).levels[hero.id] = level;
    realm.post(MESSAGE_SERVER_HERO_NOTICEDEFEND{});
    return Cheat::done;
}

const Cheat allHeroes("heroes", "LEVEL", "gives every hero at that level, at which he stays; 0 takes them away",
                      [](Realm& realm, int level) { return setLevels(realm, heroltCtrl::heroes(), level); });
const Cheat oneHero("hero", "ID LEVEL", "gives one hero (1701 to 1724) at that level; 0 takes him away",
                    [](Realm& realm, int64_t id, int level) -> ErrCode {
                        const HeroInfo* hero = heroltCtrl::getHeroInfo(id);
                        return hero ? setLevels(realm, {*hero}, level) : Cheat::misused;
                    });
const Cheat heroStateCheat("heroState", "ID STATE", "a hero is in that gHeroState: 1 free, 2 dead, 3 captured, 4 on the march, 6 escaped",
                           [](Realm& realm, int64_t id, int state) -> ErrCode {
                               if (!heroltCtrl::getHeroInfo(id) || state < gHeroState::HERO_STATE_NORMAL) return Cheat::misused;
                               if (state == gHeroState::HERO_STATE_NORMAL) realm.player<Heroes>().fates.erase(id);
                               else realm.player<Heroes>().fates[id] = state;
                               realm.post(MESSAGE_SERVER_HERO_NOTICEDEFEND{});
                               return Cheat::done;
                           });

const MarchListener tellWhoLeavesOrIsBack([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
    if (change != MarchListener::Change::Changed) realm.postTo(march.lord, MESSAGE_SERVER_HERO_NOTICEDEFEND{});
});
}  // namespace

std::vector<Hero> heroesOf(const Realm& realm, Uid lord) {
    const int castle = castleLevelOf(realm, lord);
    std::vector<Hero> heroes;
    for (const HeroInfo& info : heroltCtrl::heroes())
        if (const auto hero = heroAt(realm, lord, castle, info)) heroes.push_back(*hero);
    std::ranges::stable_sort(heroes, std::greater{}, &Hero::power);
    return heroes;
}

std::optional<Hero> heroOf(const Realm& realm, Uid lord, int64_t id) {
    const HeroInfo* info = heroltCtrl::getHeroInfo(id);
    return info ? heroAt(realm, lord, castleLevelOf(realm, lord), *info) : std::nullopt;
}

int64_t huntingRateOf(const Realm& realm, Uid lord, int64_t hero) {
    const auto known = heroOf(realm, lord, hero);
    return known ? 1000 + existing(heroltCtrl::getHeroInfo(hero)).hunting * known->level : 1000;
}

std::vector<int64_t> lieutenantsOf(const Realm& realm, Uid lord) {
    const int castle = castleLevelOf(realm, lord);
    std::vector<int64_t> ids;
    for (const auto& lieutenant : heroltCtrl::lieutenants())
        if (castle >= lieutenant.castle) ids.push_back(lieutenant.id);
    return ids;
}

/// One that an item unlocks stands among a player's holdings.
std::vector<int64_t> artifactsOf(const Realm& realm, Uid lord) {
    const int castle = castleLevelOf(realm, lord);
    std::vector<int64_t> ids;
    for (const auto& artifact : heroltCtrl::artifacts())
        if (artifact.castle ? castle >= artifact.castle : !isSimulated(lord) && realm.read<Holdings>(lord).count(artifact.id) > 0)
            ids.push_back(artifact.id);
    return ids;
}

int heroSlotsOf(const Realm& realm, Uid lord) {
    return std::max(1, int(std::ranges::upper_bound(slotCastles, castleLevelOf(realm, lord)) - slotCastles));
}

int heroStateOf(const Realm& realm, Uid lord, int64_t id) {
    using namespace gHeroState;
    const auto& fates = realm.read<Heroes>(lord).fates;
    if (const auto found = fates.find(id); found != fates.end()) return found->second;
    if (!id) return HERO_STATE_NORMAL;
    if (isOnMarch(realm, lord, id)) return HERO_STATE_BATTLE;
    if (hasPostOnWall(realm, lord, id)) return HERO_STATE_DEFEND;
    const bool serves = std::ranges::count(realm.read<Garrison>(lord).places, id, &FortressPlace::heroID);
    return serves ? HERO_STATE_GARRISON : HERO_STATE_NORMAL;
}

bool isAtHome(const Realm& realm, Uid lord, int64_t id) { return isInCastle(heroStateOf(realm, lord, id)); }

ErrCode checkLineUp(const Realm& realm, Uid lord, const HeroList& heroes, const ArmsInfo& arms) {
    if (std::ssize(heroes) > heroSlotsOf(realm, lord) || arms.size() > 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!arms.empty() && !holds(artifactsOf(realm, lord), arms.front())) return gErrDef::Err_ILLEGAL_PARAMS;
    const std::vector<int64_t> lieutenants = lieutenantsOf(realm, lord);
    std::set<int64_t> named;
    for (const TroopHero& hero : heroes) {
        if (!heroOf(realm, lord, hero.heroID) || !named.insert(hero.heroID).second) return gErrDef::Err_ILLEGAL_PARAMS;
        if (!hero.lieutenantID) continue;
        if (!holds(lieutenants, hero.lieutenantID) || !named.insert(hero.lieutenantID).second) return gErrDef::Err_ILLEGAL_PARAMS;
    }
    return gErrDef::Err_None;
}

ErrCode checkMarchLineUp(const Realm& realm, Uid lord, const HeroList& heroes, const ArmsInfo& arms) {
    for (const TroopHero& hero : heroes)
        if (!isAtHome(realm, lord, hero.heroID) || !isAtHome(realm, lord, hero.lieutenantID)) return gErrDef::Err_ILLEGAL_PARAMS;
    for (const int64_t artifact : arms)
        if (!isAtHome(realm, lord, artifact)) return gErrDef::Err_ILLEGAL_PARAMS;
    return checkLineUp(realm, lord, heroes, arms);
}

HeroList withLevels(const Realm& realm, Uid lord, const HeroList& heroes) {
    HeroList own;
    for (const TroopHero& named : heroes)
        if (const auto hero = heroOf(realm, lord, named.heroID)) own.push_back({hero->id, named.lieutenantID, hero->level, hero->quality});
    return own;
}

HeroList bestHeroesOf(const Realm& realm, Uid lord, bool forMarch) {
    constexpr double nearly = 0.8;
    std::vector<Hero> heroes = heroesOf(realm, lord);
    std::vector<int64_t> lieutenants = lieutenantsOf(realm, lord);
    if (forMarch) {
        std::erase_if(heroes, [](const Hero& hero) { return !isInCastle(hero.state); });
        std::ranges::stable_sort(heroes, std::greater(), [](const Hero& hero) {
            return double(hero.power) * (hero.state == gHeroState::HERO_STATE_DEFEND ? nearly : 1);
        });
        lieutenants = freeForMarch(realm, lord, std::move(lieutenants));
    }
    heroes.resize(std::min(heroes.size(), size_t(heroSlotsOf(realm, lord))));
    HeroList best;
    for (const Hero& hero : heroes) {
        const int64_t lieutenant = best.size() < lieutenants.size() ? lieutenants.rbegin()[std::ssize(best)] : 0;
        best.push_back({hero.id, lieutenant, hero.level, hero.quality});
    }
    return best;
}

ArmsInfo bestArmsOf(const Realm& realm, Uid lord, bool forMarch) {
    std::vector<int64_t> artifacts = artifactsOf(realm, lord);
    if (forMarch) artifacts = freeForMarch(realm, lord, std::move(artifacts));
    return artifacts.empty() ? ArmsInfo{} : ArmsInfo{artifacts.back()};
}

DefencePreset defendersOf(const Realm& realm, Uid lord) {
    if (isSimulated(lord)) return {bestHeroesOf(realm, lord), bestArmsOf(realm, lord)};
    DefencePreset defenders = activeDefenceOf(realm, lord);
    const auto isMissing = [&](int64_t id) { return heroStateOf(realm, lord, id) != gHeroState::HERO_STATE_DEFEND; };
    std::erase_if(defenders.heroList, [&](const TroopHero& hero) { return isMissing(hero.heroID); });
    for (TroopHero& hero : defenders.heroList)
        if (isMissing(hero.lieutenantID)) hero.lieutenantID = 0;
    std::erase_if(defenders.armsID, isMissing);
    defenders.heroList = withLevels(realm, lord, defenders.heroList);
    return defenders;
}
