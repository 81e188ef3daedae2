#include "state/descriptions/buffDesRead.h"

#include <algorithm>

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/buffDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"

using namespace gBuffEffect;

namespace {
/// Their values are numbers: soldiers, marches.
bool isPlainNumber(int64_t effect) {
    constexpr int64_t moreMarches = 5101;
    constexpr int64_t plain[] = {gAllianceEffect::MEMBER_LIMIT, MARCH_TROOP_TOTAL_BOOST, CLUMP_NUM_BOOST,
                                 ELITE_POWER_MAX_ADD,           MARCH_VALUE_LIMIT_BOOST, moreMarches};
    return std::ranges::count(plain, effect);
}

/// Their values are seconds that a work's end is free.
bool isTime(int64_t effect) { return effect == INSTANT_BUILD_SPEED_BOOST || effect == INSTANT_RESEARCH_SPEED_BOOST; }

/// Their values are positive, but tell by how much less there is.
bool lowers(int64_t effect) {
    constexpr int64_t lowering[] = {TROOP_ATTACK_REDUCE, TROOP_DEFENSE_REDUCE,    MARCH_SPEED_REDUCE,  RESOURCE_OUTPUT_REDUCE,
                                    TRAIN_SPEED_REDUCE,  RESOURCE_PROTECT_REDUCE, STUDY_SPEED_REDUCE,  FOOD_CONSUME_REDUCE,
                                    FOOD_OUTPUT_REDUCE,  STUDY_RESOURCE_REDUCE,   SKILL_CDTIME_REDUCE, ARMY_DEFENCE_REDUCE};
    return std::ranges::count(lowering, effect);
}
}  // namespace

std::optional<std::string> buffDesRead::getTitleBase(int64_t effect) {
    const std::string key = "buff_name_" + std::to_string(effect);
    return hasText(key) ? std::optional(i18n(key)) : std::nullopt;
}

std::string buffDesRead::getIcon(int64_t effect) { return "icon_mastery_" + std::to_string(effect) + ".png"; }

std::string buffDesRead::getTitleValueWithValue(int64_t effect, int64_t value) {
    if (lowers(effect)) value = -value;
    const std::string sign = value < 0 ? "" : "+";
    if (isTime(effect)) return i18n("time_short_s", {{"count", sign + formatnumberthousands(value)}});
    return isPlainNumber(effect) ? sign + formatnumberthousands(value) : sign + numberText(double(value) / 10) + "%";
}

std::string buffDesRead::checkColon(std::string_view name) {
    return name.ends_with(':') || name.ends_with("：") ? std::string(name) : std::string(name) + ":";
}

const std::vector<buffDesRead::NewPlayerBuff>& buffDesRead::getNewPlayerBuff() {
    static const std::vector<NewPlayerBuff> buffs{{5060}, {5061}, {5062}};
    return buffs;
}
