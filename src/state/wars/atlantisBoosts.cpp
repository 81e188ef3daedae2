#include "state/wars/atlantisBoosts.h"

#include "app/common/text/i18n.h"
#include "app/constdef/atlantisWarDef.h"
#include "app/constdef/buffDef.h"
#include "app/constdef/mapDef.h"
#include "app/records/seasonalWar.h"
#include "engine/store/table.h"
#include "state/activities/activityAnswers.h"
#include "state/kingdom/cheats.h"
#include "state/kingdom/effects.h"
#include "state/texts/buffDesRead.h"
#include "state/texts/cityEffectInfoRead.h"
#include "state/worldmap/mapMode.h"

namespace {
struct AtlantisBoosts {
    static constexpr std::string_view name = "atlantisBoosts";
    std::vector<UsedAtlantisSkill> skills;
    std::map<int64_t, int64_t> ofMap;  // the strongest of each effect, per mille
    std::vector<AtlantisBoost> own, ofTeam;
    KEPT(skills, ofMap, own, ofTeam)
};

const engine::Table<AtlantisSkill>& skills() {
    static const engine::Table<AtlantisSkill> table("atlantiswar_skill_display");
    return table;
}

constexpr std::pair<int, int64_t> attributes[] = {
    {ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_ATTACK_BOOST, gBuffEffect::TROOP_ATTACK_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_DEFENSE_BOOST, gBuffEffect::TROOP_DEFENSE_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_HP_BOOST, gBuffEffect::TROOP_HP_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_TROOP_DAMAGE_BOOST, gBuffEffect::DAMAGE_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_MARCH_SPEED_BOOST, gBuffEffect::MARCH_SPEED_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_CURE_SOLDIER_SPEED_BOOST, gBuffEffect::CURE_SOLDIER_SPEED_BOOST},
    {ATLANTIS_WAR_SKILL_TYPE::AREA_HALLOFWAR_ARMY_UP, gBuffEffect::HALLOFWAR_ARMY_UP_PERCENT}};

/// Of the map's boost and a skill that does the same, the stronger counts.
const EffectSource onItsMap([](const Realm& realm, Uid lord, EffectSum& sum) {
    if (realm.read<MapMode>(lord).ground != gPlayerBattleGround::ATLANTIS) return;
    const auto& boosts = realm.read<AtlantisBoosts>(lord);
    std::map<int64_t, int64_t> strongest = boosts.ofMap;
    for (const UsedAtlantisSkill& used : boosts.skills) {
        const AtlantisSkill* skill = skills().find(used.skillId);
        const auto attribute = skill ? atlantisActivityCtrl::skillTypeToAttr(skill->type) : std::nullopt;
        if (!attribute || used.time + skill->time <= realm.now()) continue;
        int64_t& value = strongest[*attribute];
        value = std::max(value, skill->value * 10);
    }
    for (const auto& [effect, value] : strongest) sum.add(gBuffSource::ACTIVITY, effect, value);
    for (const auto* won : {&boosts.own, &boosts.ofTeam})
        for (const AtlantisBoost& boost : *won)
            if (boost.endTime > realm.now()) sum.add(gBuffSource::ACTIVITY, boost.effect, boost.value);
});

const Cheat useSkill("atlantisSkill", "SKILL", "as if he had just used that skill of the Atlantis war",
                     [](Realm& realm, int64_t id) -> ErrCode {
                         if (!skills().find(id)) return Cheat::misused;
                         auto& used = realm.player<AtlantisBoosts>().skills;
                         auto skill = std::ranges::find(used, id, &UsedAtlantisSkill::skillId);
                         if (skill == used.end()) skill = used.insert(used.end(), {.skillId = id});
                         skill->time = realm.now();
                         ++skill->useCount;
                         realm.post(MESSAGE_ATLANTISWAR_SKILL_NOTIFY{});
                         return Cheat::done;
                     });

const Cheat boostMap("atlantisMap", "EFFECT VALUE", "his team has that boost (per mille) on the map of Atlantis; 0 takes it away",
                     [](Realm& realm, int64_t effect, int64_t value) -> ErrCode {
                         if (!atlantisActivityCtrl::attrToSkillType(effect) || value < 0) return Cheat::misused;
                         auto& boosts = realm.player<AtlantisBoosts>().ofMap;
                         if (value) boosts[effect] = value;
                         else boosts.erase(effect);
                         realm.post(MESSAGE_ATLANTISWAR_BUFF_NOTIFY{});
                         return Cheat::done;
                     });

const Cheat boostInBattle(
    "atlantisBoost", "me|team EFFECT VALUE SECONDS [COUNT]", "a boost (per mille) won on the battlefield of Atlantis",
    [](Realm& realm, std::string whose, int64_t effect, int64_t value, int64_t seconds, std::optional<int> count) -> ErrCode {
        if ((whose != "me" && whose != "team") || seconds <= 0) return Cheat::misused;
        auto& boosts = realm.player<AtlantisBoosts>();
        (whose == "me" ? boosts.own : boosts.ofTeam).push_back({effect, value, realm.now(), realm.now() + seconds, count});
        realm.post(MESSAGE_ATLANTISWAR_BUFF_NOTIFY{});
        return Cheat::done;
    });
}  // namespace

void AtlantisSkill::read(const engine::Cells& cells) {
    cells("skillID", skillID), cells("name", name), cells("describe", describe), cells("img", img), cells("quality", quality);
    cells("sort", sort), cells("type", type), cells("value", value), cells("time", time), cells("count", count);
}

const std::vector<UsedAtlantisSkill>& atlantisActivityCtrl::getUsedSkills() const { return player<AtlantisBoosts>().skills; }
const AtlantisSkill* atlantisActivityCtrl::getSkillConfig(int64_t skillId) { return skills().find(skillId); }

std::optional<int64_t> atlantisActivityCtrl::skillTypeToAttr(int type) {
    for (const auto& [skillType, attribute] : attributes)
        if (skillType == type) return attribute;
    return {};
}
int atlantisActivityCtrl::attrToSkillType(int64_t attribute) {
    for (const auto& [skillType, each] : attributes)
        if (each == attribute) return skillType;
    return 0;
}
int atlantisActivityCtrl::getMapBufValueType(int64_t attribute) { return attrToSkillType(attribute) ? 1 : 0; }

/// Without one of that very value, the first of the type.
int64_t atlantisActivityCtrl::getSkillIdByTypeAndValue(int type, int64_t value) {
    int64_t best = 0;
    for (const AtlantisSkill& skill : skills().rows())
        if (skill.type == type && (!best || skill.value == value)) best = skill.skillID;
    return best;
}

std::string atlantisActivityCtrl::getMapBuffDescribe(int64_t attribute, int64_t plus) {
    return buffDesRead::checkColon(buffDesRead::getTitleBase(attribute).value_or("")) + " " +
           buffDesRead::getTitleValueWithValue(attribute, plus);
}

atlantisActivityCtrl::BuffConfig atlantisActivityCtrl::getBuffConfig(int64_t effect, int) {
    return {cityEffectInfoRead::getIcon(effect), "buff_name_" + std::to_string(effect), "atlantiswar_text_boost", "atlantiswar_text_boosts",
            2};
}

std::vector<int64_t> mapBuffCtrl::getMapBuff(int64_t) const {
    std::vector<int64_t> effects;
    for (const auto& [effect, value] : player<AtlantisBoosts>().ofMap) effects.push_back(effect);
    return effects;
}
std::optional<mapBuffCtrl::MaxBuff> mapBuffCtrl::getMaxBuff(int64_t, int64_t buffId) const {
    const auto& boosts = player<AtlantisBoosts>().ofMap;
    const auto found = boosts.find(buffId);
    return found == boosts.end() ? std::nullopt : std::optional(MaxBuff{found->second});
}

const std::vector<AtlantisBoost>& atlantisWarCtrl::getPlayerBuffList() const { return player<AtlantisBoosts>().own; }
const std::vector<AtlantisBoost>& atlantisWarCtrl::getAtlentisWarData() const { return player<AtlantisBoosts>().ofTeam; }
int atlantisWarCtrl::getOccupyQueueArmyMinLv() const { return int(activityAnswers::number("atlantisWarCtrl.getOccupyQueueArmyMinLv")); }
