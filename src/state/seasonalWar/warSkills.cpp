#include "state/seasonalWar/warSkills.h"

#include <algorithm>

#include "base/constants/atlantisWarDef.h"
#include "base/constants/buffDef.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "state/constantRead.h"
#include "state/items/possessions.h"
#include "state/kingdom/effectsInForce.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/seasonalBattle/skillEffects.h"
#include "state/seasonalWar/season.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/warTeam.h"

namespace {
const engine::Table<AtlantisSkill> skillTable("atlantiswar_skill_display");

constexpr std::pair<int, int64_t> boosts[] = {
    {ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_ATTACK_BOOST, gBuffEffect::TROOP_ATTACK_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_DEFENSE_BOOST, gBuffEffect::TROOP_DEFENSE_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_HP_BOOST, gBuffEffect::TROOP_HP_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_DAMAGE_BOOST, gBuffEffect::DAMAGE_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_MARCH_SPEED_BOOST, gBuffEffect::MARCH_SPEED_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_CURE_SOLDIER_SPEED_BOOST, gBuffEffect::CURE_SOLDIER_SPEED_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_HALLOFWAR_ARMY_UP, gBuffEffect::HALLOFWAR_ARMY_UP_PERCENT}};

bool isOpen(const WarSkills& skills, int slot) { return 1 <= slot && slot <= (skills.hasGift ? skillSlots : freeSkillSlots); }

/// Whoever has a slot to fill may draw until the season's last fight.
ErrCode checkSlot(const Realm& realm, Uid lord, int slot) {
    if (slot < 1 || slot > skillSlots) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isWarrior(realm, lord)) return seasonalErrors::castleTooLow;
    if (!areSkillsOfUse(realm)) return seasonalErrors::notNow;
    return isOpen(warSkillsOf(realm, lord), slot) ? gErrDef::Err_None : seasonalErrors::slotLocked;
}

const UselessRule cardsAreForWarriors([](const Realm& realm, Uid lord, ItemId id) -> ErrCode {
    return id == ATLANTIS_WAR_SKILL_CAR && !isWarrior(realm, lord) ? seasonalErrors::castleTooLow : gErrDef::Err_None;
});

/// Better ones come more seldom, and none that he has already or could have accepted.
int64_t drawnFrom(Realm& realm, const WarSkills& skills, int slot) {
    constexpr int weights[] = {60, 30, 10};  // by quality
    const auto isHeld = [&](int64_t id) {
        return std::ranges::any_of(skills.slots, [=](const auto& held) { return held.second.skillId == id; }) ||
               std::ranges::any_of(skills.candidates, [=](const auto& drawn) { return drawn.first != slot && drawn.second == id; });
    };
    std::vector<int64_t> lots;
    for (const AtlantisSkill& skill : atlantisSkills())
        if (!isHeld(skill.skillID)) lots.insert(lots.end(), size_t(weights[std::clamp(skill.quality, 1, 3) - 1]), skill.skillID);
    return lots.empty() ? 0 : realm.dice().pick(lots);
}
}  // namespace

const std::vector<AtlantisSkill>& atlantisSkills() { return skillTable.rows(); }
const AtlantisSkill* findAtlantisSkill(int64_t skillId) { return skillTable.find(skillId); }

std::optional<int64_t> boostOfSkillType(int type) {
    for (const auto& [skillType, effect] : boosts)
        if (skillType == type) return effect;
    return {};
}
int skillTypeOfBoost(int64_t effect) {
    for (const auto& [skillType, each] : boosts)
        if (each == effect) return skillType;
    return 0;
}

const WarSkills& warSkillsOf(const Realm& realm, Uid lord) {
    static const WarSkills none;
    const WarSkills& skills = realm.read<WarSkills>(lord);
    return skills.season == seasonStanding(realm).season ? skills : none;
}
WarSkills& changeWarSkills(Realm& realm, Uid lord) {
    const int season = seasonStanding(realm).season;
    WarSkills& skills = realm.of<WarSkills>(lord);
    if (skills.season != season) skills = {.season = season};
    return skills;
}

std::map<int64_t, int64_t> workingSkills(const Realm& realm, Uid lord) {
    constexpr int64_t perMille = 10;
    std::map<int64_t, int64_t> strongest;
    for (const UsedAtlantisSkill& used : warSkillsOf(realm, lord).used) {
        const AtlantisSkill* skill = findAtlantisSkill(used.skillId);
        const auto effect = skill ? boostOfSkillType(skill->type) : std::nullopt;
        if (!effect || used.time + skill->time <= realm.now()) continue;
        strongest[*effect] = std::max(strongest[*effect], skill->value * perMille);
    }
    return strongest;
}

bool areSkillsOfUse(const Realm& realm) {
    const SeasonStanding now = seasonStanding(realm);
    const bool isRound = now.state != ATLANTIS_WAR_STATE::NONE && now.state != ATLANTIS_WAR_STATE::FINISH;
    return isRound && !(now.round == seasonRounds && seasonalBattle(realm).isFoughtOut());
}

ErrCode drawSkill(Realm& realm, Uid lord, int slot) {
    if (const ErrCode err = checkSlot(realm, lord, slot)) return err;
    const WarSkills& before = warSkillsOf(realm, lord);
    if (before.draws >= MAX_SKILL_LOTTERY_TIMES) return seasonalErrors::noDrawsLeft;
    if (countOf(realm, lord, ATLANTIS_WAR_SKILL_CAR) < 1) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    const int64_t drawn = drawnFrom(realm, before, slot);
    if (!drawn) return seasonalErrors::noDrawsLeft;
    WarSkills& skills = changeWarSkills(realm, lord);
    ++skills.draws;
    if (skills.slots.contains(slot)) skills.candidates[slot] = drawn;
    else skills.slots[slot] = {drawn, 0};
    spend(realm, lord, {{ATLANTIS_WAR_SKILL_CAR, 1}});
    return gErrDef::Err_None;
}

/// The slot goes on recovering: a fresh skill is no way around it.
ErrCode acceptSkill(Realm& realm, Uid lord, int slot) {
    if (const ErrCode err = checkSlot(realm, lord, slot)) return err;
    if (!warSkillsOf(realm, lord).candidates.contains(slot)) return seasonalErrors::noCandidate;
    WarSkills& skills = changeWarSkills(realm, lord);
    skills.slots[slot].skillId = skills.candidates.extract(slot).mapped();
    return gErrDef::Err_None;
}

int64_t skillRecovery() { return constantRead::getConstValue("ATLANTIS_WAR_SKILL_CD"); }

ErrCode useWarSkill(Realm& realm, Uid lord, int slot) {
    const WarSkills& before = warSkillsOf(realm, lord);
    const auto held = before.slots.find(slot);
    if (held == before.slots.end() || !isOpen(before, slot)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isOnBattlefield(realm, lord)) return seasonalErrors::notOnBattlefield;
    if (held->second.lastUseTime + skillRecovery() > realm.now()) return seasonalErrors::recovering;
    const int64_t id = held->second.skillId;
    const auto* used = findIn(before.used, id, &UsedAtlantisSkill::skillId);
    const AtlantisSkill* skill = findAtlantisSkill(id);
    if (!skill || (used && used->useCount >= skill->count)) return seasonalErrors::usedUp;
    if (const ErrCode err = applyWarSkill(realm, lord, *skill)) return err;
    WarSkills& skills = changeWarSkills(realm, lord);
    skills.slots[slot].lastUseTime = realm.now();
    noteSkillUse(realm, lord, id);
    return gErrDef::Err_None;
}

void noteSkillUse(Realm& realm, Uid lord, int64_t skillId) {
    auto& used = changeWarSkills(realm, lord).used;
    auto skill = std::ranges::find(used, skillId, &UsedAtlantisSkill::skillId);
    if (skill == used.end()) skill = used.insert(used.end(), {.skillId = skillId});
    skill->time = realm.now();
    ++skill->useCount;
    if (const AtlantisSkill* row = findAtlantisSkill(skillId)) effectsEndAt(realm, realm.now() + row->time);
    realm.postTo(lord, MESSAGE_ATLANTISWAR_SKILL_NOTIFY{});
}
