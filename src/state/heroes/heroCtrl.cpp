#include "state/heroes/heroCtrl.h"

#include <algorithm>

#include "base/constants/heroDef.h"
#include "state/heroes/heroes.h"
#include "state/heroes/heroltCtrl.h"
#include "state/realm/existing.h"

std::vector<Hero> heroCtrl::getHeroList() const { return heroesOf(realm(), realm().uid()); }
std::optional<Hero> heroCtrl::getHeroInfoByID(int64_t id) const { return heroOf(realm(), realm().uid(), id); }
int64_t heroCtrl::getHeroPower(int64_t id) const { return getHeroInfoByID(id).value_or(Hero{}).power; }

double heroCtrl::getHeroHuntingRate(int64_t id) const { return double(huntingRateOf(realm(), realm().uid(), id)) / 1000; }

heroCtrl::Ids heroCtrl::getNoHaveHerosListByRule() const {
    Ids ids;
    for (const auto& hero : heroltCtrl::heroes())
        if (!getHeroInfoByID(hero.id)) ids.push_back(hero.id);
    std::ranges::stable_sort(ids, {}, [](int64_t id) { return existing(heroltCtrl::getHeroInfo(id)).castle; });
    return ids;
}

heroCtrl::Split heroCtrl::getHeroAndLieutenant(const HeroList& heroList) const {
    Split split;
    for (const TroopHero& hero : heroList) {
        split.heroes.push_back(hero.heroID);
        split.lieutenants.push_back(hero.lieutenantID);
    }
    return split;
}

bool heroCtrl::isDefendEmptySite() const {
    return std::ssize(defendersOf(realm(), realm().uid()).heroList) < heroSlotsOf(realm(), realm().uid());
}

heroCtrl::Ids heroCtrl::getHeroInCastleNotDefend() const {
    Ids ids;
    for (const Hero& hero : getHeroList())
        if (isAtHome(hero.id) && hero.state != gHeroState::HERO_STATE_DEFEND) ids.push_back(hero.id);
    return ids;
}

heroCtrl::Ids heroCtrl::getLieutenants() const { return lieutenantsOf(realm(), realm().uid()); }
heroCtrl::Ids heroCtrl::getArtifacts() const { return artifactsOf(realm(), realm().uid()); }
int heroCtrl::getSlotCount() const { return heroSlotsOf(realm(), realm().uid()); }
HeroList heroCtrl::getBestHeroes(bool forMarch) const { return bestHeroesOf(realm(), realm().uid(), forMarch); }
ArmsInfo heroCtrl::getBestArms(bool forMarch) const { return bestArmsOf(realm(), realm().uid(), forMarch); }
int heroCtrl::getState(int64_t id) const { return heroStateOf(realm(), realm().uid(), id); }
bool heroCtrl::isAtHome(int64_t id) const { return ::isAtHome(realm(), realm().uid(), id); }
