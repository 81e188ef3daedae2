#include "state/heroes/heroltCtrl.h"

#include <algorithm>

#include "base/constants/buffDef.h"
#include "base/constants/heroDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/periods.h"
#include "state/realm/realm.h"

namespace heroltCtrl {
namespace {
const engine::Table<HeroInfo> heroTable("heroes");
/// A look that is no figure: a film, or nothing as long as it has no name.
struct Film {
    std::string film;
    COLUMNS(film)
};
const engine::Table<Film> filmTable("heroLooks");
const engine::Table<Aid> lieutenantTable("lieutenants"), artifactTable("artifacts"), equipmentTable("equipment");

const HeroInfo& infoOf(int64_t id) {
    static const HeroInfo none;
    return id ? heroTable.at(id) : none;  // 0 is an empty place
}

int64_t festiveDress(int64_t hero) { return hero * 100 + 1; }
int64_t dressTroopsOf(const TroopHero& hero) { return hero.quality >= gHeroQuality::MAXRANK ? infoOf(hero.heroID).dressTroops : 0; }

void add(Effects& sum, const EffectList& effects, int times = 1) {
    for (const auto& [effect, value] : effects) sum[effect] += value * times;
}
}  // namespace

void HeroInfo::read(const engine::Cells& cells) {
    cells(NAMED(id, armyClass, rarity, castle, troops, skills, hunting, dressTroops, fragment, token, fromDay));
    herName = getHeroName(id);
    herIcon = getHeroIcon(id);
}

const std::vector<HeroInfo>& heroes() { return heroTable.rows(); }
const HeroInfo* getHeroInfo(int64_t id) { return heroTable.find(id); }
const std::vector<Aid>& lieutenants() { return lieutenantTable.rows(); }
const std::vector<Aid>& artifacts() { return artifactTable.rows(); }
const std::vector<Aid>& equipment() { return equipmentTable.rows(); }

// --- Looks

std::string getHeroName(int64_t id) { return "hero_name_" + std::to_string(id); }
std::string getHeroIcon(int64_t id) { return "hero_head_" + std::to_string(id); }
std::string getBg(int quality) { return publicRead::getBgByQuality(quality - gHeroQuality::WHITE); }
int getRarity(int64_t id) { return infoOf(id).rarity; }

std::string getCardRareImg(int64_t id) {
    static constexpr std::string_view grades[] = {"B", "A", "S", "SS", "SSS"};
    return "icon_hero_" + std::string(grades[std::clamp(getRarity(id), gHeroRarity::WHITE, gHeroRarity::ORANGE) - 1]);
}

ClassInfo getHeroClassTypeInfo(int64_t id) { return {infoOf(id).armyClass, "hero_class_" + std::to_string(infoOf(id).armyClass)}; }

std::string getHeroQuality2Word(int quality) {
    return i18n("hero_quality_" + std::to_string(std::clamp(quality, gHeroQuality::WHITE, gHeroQuality::MAXRANK)));
}

std::vector<Dress> getAllHeroAndDressID() {
    std::vector<Dress> dresses;
    for (const HeroInfo& hero : heroes()) {
        dresses.push_back({hero.id, hero.id});
        if (hero.dressTroops) dresses.push_back({hero.id, festiveDress(hero.id)});
    }
    return dresses;
}

std::optional<SpineCfg> getHeroSpineCfg(int64_t dressID) {
    if (!std::ranges::count(getAllHeroAndDressID(), dressID, &Dress::dressID)) return {};
    if (const Film* look = filmTable.find(dressID))
        return look->film.empty() ? std::nullopt : std::optional(SpineCfg{.isUsm = true, .path = look->film + ".usm"});
    return SpineCfg{.path = "spine/hero_" + std::to_string(dressID) + ".skel"};
}

// --- Fragments

std::optional<int64_t> getHeroIDByItemID(ItemId fragment) {
    const auto* hero = findIn(heroes(), fragment, &HeroInfo::fragment);
    return fragment && hero ? std::optional(hero->id) : std::nullopt;
}

std::optional<Fragments> judgeUpgradeItem(int64_t id) {
    const auto& parts = backpackltCtrl::getMaterialOfMergeItem(infoOf(id).token);
    if (parts.empty()) return {};
    return Fragments{ownCount(parts.front().id), parts.front().count, parts.front().id};
}

std::optional<int64_t> getUpgradeActiveTime(int64_t id) {
    const int days = infoOf(id).fromDay;
    return days ? std::optional(Realm::running().founded() + days * span::day) : std::nullopt;
}

// --- What they give

Effects skillsOf(const HeroList& heroes, const ArmsInfo& arms) {
    Effects sum;
    for (const TroopHero& hero : heroes) {
        add(sum, infoOf(hero.heroID).skills, hero.level);
        if (const Aid* lieutenant = lieutenantTable.find(hero.lieutenantID)) add(sum, lieutenant->effects);
    }
    for (const int64_t id : arms)
        if (const Aid* artifact = artifactTable.find(id)) add(sum, artifact->effects);
    return sum;
}

int64_t capacityOf(const HeroList& heroes, const ArmsInfo& arms) {
    int64_t soldiers = skillsOf(heroes, arms)[gBuffEffect::MARCH_VALUE_LIMIT_BOOST];
    for (const TroopHero& hero : heroes) soldiers += infoOf(hero.heroID).troops * hero.level + dressTroopsOf(hero);
    return soldiers;
}
}  // namespace heroltCtrl
