#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// What the tables say of soldiers and traps.
namespace armyltCtrl {
struct Troop {
    ItemId armyID = 0;
    int armyType = 0;                  // gArmyType
    int64_t barrackID = 0;             // that trains it,
    int barrackLevel = 1, starlv = 0;  // and its levels then
    int starchange = 0;                // stars of the camp at which he shines too
    double trainingTime = 0;           // s for one
    std::vector<ItemStack> costRes;    // of one
    int64_t useElitePoint = 0, getElitePoint = 0;
    int64_t attack = 0, defense = 0, life = 0, atkDistance = 0, speed = 0, freeWeight = 0;
    int64_t tenthsOfPower = 0;        // the table counts so; armyAttr and powerOf give the true power
    double costFood = 0;              // an hour
    std::vector<int64_t> speciality;  // his skills, at most four
    int armorType = 0;                // gArmorClass of the warframe that he can put on, or wears
    int tip = 0;                      // what is told of him

    void read(const engine::Cells& cells);
};
/// What soldiers can do. Some of it raises an attribute, the rest shows in battle.
struct Skill {
    int64_t skillID = 0;
    int speciality = 0, lv = 1;  // gArmySpeciality
    std::string attribute;       // ARMY_ATTR that it raises; empty: none
    int value = 0;               // per mille

    COLUMNS(skillID, speciality, lv, attribute, value)
};
const std::vector<Troop>& troops();
const Troop* troop(ItemId id);  // null for what is none
const Skill* skill(int64_t id);

double armyAttr(ItemId id, std::string_view column);  // ARMY_ATTR
/// Of all of them, to the tenth.
double powerOf(const std::map<ItemId, int64_t>& troops);
/// What his skills add, by the attribute that they raise.
std::map<std::string_view, int64_t> getSpecialityAddition(ItemId id);
double withSkills(ItemId id, std::string_view column);
double getMostAttrByBid(int64_t bid, std::string_view column);  // the highest that a building trains
int getSoldierType(ItemId id);                                  // gSoldierType, 0 for what is none
struct TypeAndLevel {
    int type = 0, level = 0;
};
TypeAndLevel getArmyTypeAndLv(ItemId id);
bool isArmyID(ItemId id);          // also of a soldier at a level step, who is no row of his own
bool isWarframeArmyID(ItemId id);  // who wears one: the star soldier of his class
}  // namespace armyltCtrl
