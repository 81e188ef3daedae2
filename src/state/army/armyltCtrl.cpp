/*
 * Two static tables, one of soldiers and traps and one of skills, answer questions about an id.
 * Attribute, power and skill questions first pass through atAnyStep, which turns the id of a
 * soldier at a level step into that of his table row. Type and level come from the last three
 * digits of the id and the ranges in ID_TROOP, without a look at the tables. Numbers fall back to
 * 0 for an id that is unknown.
 */
#include "state/army/armyltCtrl.h"

#include "base/constants/armyDef.h"
#include "engine/store/table.h"
#include "state/army/troopIds.h"

static const engine::Table<armyltCtrl::Troop> table("armies");
static const engine::Table<armyltCtrl::Skill> skills("soldierSkills");

void armyltCtrl::Troop::read(const engine::Cells& cells) {
    cells(NAMED(armyID, armyType, barrackID, barrackLevel, starlv, starchange, trainingTime, costRes, attack, defense, life));
    cells(NAMED(atkDistance, speed, freeWeight, costFood, speciality, armorType, tip));
    // These columns are not named like their fields, so each name is spelled out. The power is
    // kept in tenths, as an integer.
    cells("UseElitePoint", useElitePoint), cells("GetElitePoint", getElitePoint), cells("power", tenthsOfPower);
}

const std::vector<armyltCtrl::Troop>& armyltCtrl::troops() { return table.rows(); }
const armyltCtrl::Troop* armyltCtrl::troop(ItemId id) { return table.find(id); }
const armyltCtrl::Skill* armyltCtrl::skill(int64_t id) { return skills.find(id); }

/// A soldier keeps what he is at every level step: 10002405 is 405 at the third. Traps have none.
static const armyltCtrl::Troop* atAnyStep(ItemId id) {
    const bool isStep = idTypeOf(id) == gIDType::TROOP && !serviceFunctions::isTrapID(id % 1000);
    return armyltCtrl::troop(isStep ? id % 1000 : id);
}
bool armyltCtrl::isArmyID(ItemId id) { return atAnyStep(id); }

double armyltCtrl::armyAttr(ItemId id, std::string_view column) {
    const Troop* row = atAnyStep(id);
    if (!row) return 0;
    // Attributes are found by name among these pairs. The id, the costs, the skills and the tip
    // are not offered, so asking for them gives 0, as does a missing row.
    const std::pair<std::string_view, double> columns[] = {
        {ARMY_ATTR::ARMY_TYPE, row->armyType},
        {ARMY_ATTR::BARRACK_ID, double(row->barrackID)},
        {ARMY_ATTR::BARRACK_LEVEL, row->barrackLevel},
        {ARMY_ATTR::STAR_LEVEL, row->starlv},
        {ARMY_ATTR::STAR_CHANGE, row->starchange},
        {ARMY_ATTR::TRAINING_TIME, row->trainingTime},
        {ARMY_ATTR::COST_ELITE_POINT, double(row->useElitePoint)},
        {ARMY_ATTR::GET_ELITE_POINT, double(row->getElitePoint)},
        {ARMY_ATTR::ATTACK, double(row->attack)},
        {ARMY_ATTR::DEFENSE, double(row->defense)},
        {ARMY_ATTR::LIFE, double(row->life)},
        {ARMY_ATTR::ATK_DISTANCE, double(row->atkDistance)},
        {ARMY_ATTR::SPEED, double(row->speed)},
        {ARMY_ATTR::FREE_WEIGHT, double(row->freeWeight)},
        {ARMY_ATTR::COSTFOOD, row->costFood},
        {ARMY_ATTR::POWER, double(row->tenthsOfPower) / 10},
        {ARMY_ATTR::ARMORTYPE, row->armorType},
    };
    for (const auto& [name, value] : columns)
        if (name == column) return value;
    return 0;
}

double armyltCtrl::powerOf(const std::map<ItemId, int64_t>& troops) {
    // The sum stays in whole tenths and is divided once at the end, so that no rounding piles up:
    // 3 soldiers of 15 tenths make 45, which is 4.5.
    int64_t tenths = 0;
    for (const auto& [id, count] : troops)
        if (const Troop* row = atAnyStep(id)) tenths += row->tenthsOfPower * count;
    return double(tenths) / 10;
}

// Each skill is reckoned from the plain attribute and rounded by itself: an attack of 150 with two
// skills of 50 per mille gives 7.5 twice, so 8 + 8 = 16 and not 15. The keys are views of strings
// in the static skill table.
std::map<std::string_view, int64_t> armyltCtrl::getSpecialityAddition(ItemId id) {
    std::map<std::string_view, int64_t> added;
    if (const Troop* row = atAnyStep(id))
        for (const int64_t known : row->speciality)
            if (const Skill* found = skill(known); found && !found->attribute.empty())
                added[found->attribute] += std::llround(armyAttr(id, found->attribute) * found->value / 1000);
    std::erase_if(added, [](const auto& each) { return each.second == 0; });
    return added;
}

/// Battles ask this for thousands of armies, so it looks at one attribute only.
double armyltCtrl::withSkills(ItemId id, std::string_view column) {
    const double plain = armyAttr(id, column);
    // Skills do not build on each other: each takes its share of the plain value and is rounded
    // alone, as in getSpecialityAddition. Keep the two in step, or the shown bonus will differ
    // from the total.
    double all = plain;
    if (const Troop* row = atAnyStep(id))
        for (const int64_t known : row->speciality)
            if (const Skill* found = skill(known); found && found->attribute == column)
                all += double(std::llround(plain * found->value / 1000));
    return all;
}

double armyltCtrl::getMostAttrByBid(int64_t bid, std::string_view column) {
    double most = 0;
    for (const Troop& troop : troops())
        if (troop.barrackID == bid) most = std::max(most, armyAttr(troop.armyID, column));
    return most;
}

int armyltCtrl::getSoldierType(ItemId id) {
    // Counting begins at 1 because 0 is the answer for an id in none of the ranges.
    for (int type = 1; type < int(std::size(ID_TROOP)); ++type)
        if (ID_TROOP[type].START <= id % 1000 && id % 1000 <= ID_TROOP[type].ENDID) return type;
    return 0;
}

armyltCtrl::TypeAndLevel armyltCtrl::getArmyTypeAndLv(ItemId id) {
    const int type = getSoldierType(id);
    // The level is the place within the range of the type, from 1: were START 401, then 405 would
    // give 405 - 401 + 1 = 5.
    return {type, type ? int(id % 1000) - ID_TROOP[type].START + 1 : 0};
}

bool armyltCtrl::isWarframeArmyID(ItemId id) { return getArmyTypeAndLv(id).level == 13; }
