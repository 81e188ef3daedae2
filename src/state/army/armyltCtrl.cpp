#include "state/army/armyltCtrl.h"

#include "app/constdef/armyDef.h"
#include "engine/store/table.h"
#include "state/army/troopIds.h"

static const engine::Table<armyltCtrl::Troop> table("armies");

void armyltCtrl::Troop::read(const engine::Cells& cells) {
    std::vector<std::pair<int64_t, int64_t>> costs;
    cells("armyID", armyID);
    cells("armyType", armyType);
    cells("barrackID", barrackID);
    cells("barrackLevel", barrackLevel);
    cells("starlv", starlv);
    cells("trainingTime", trainingTime);
    cells("costRes", costs);
    cells("UseElitePoint", useElitePoint);
    cells("GetElitePoint", getElitePoint);
    cells("attack", attack);
    cells("defense", defense);
    cells("life", life);
    cells("speed", speed);
    cells("freeWeight", freeWeight);
    cells("power", power);
    cells("costFood", costFood);
    cells("speciality", speciality);
    cells("armorType", armorType);
    for (const auto& [id, count] : costs) costRes.push_back({id, count});
}

const std::vector<armyltCtrl::Troop>& armyltCtrl::troops() { return table.rows(); }
const armyltCtrl::Troop* armyltCtrl::troop(ItemId id) { return table.find(id); }

/// A soldier keeps what he is at every level step: 10002405 is 405 at the third. Traps have none.
static const armyltCtrl::Troop* atAnyStep(ItemId id) {
    const bool isStep = idTypeOf(id) == gIDType::TROOP && !serviceFunctions::isTrapID(id % 1000);
    return armyltCtrl::troop(isStep ? id % 1000 : id);
}
bool armyltCtrl::isArmyID(ItemId id) { return atAnyStep(id); }

double armyltCtrl::armyAttr(ItemId id, std::string_view column) {
    const Troop* row = atAnyStep(id);
    if (!row) return 0;
    const std::pair<std::string_view, double> columns[] = {
        {ARMY_ATTR::ARMY_TYPE, row->armyType},
        {ARMY_ATTR::BARRACK_ID, double(row->barrackID)},
        {ARMY_ATTR::BARRACK_LEVEL, row->barrackLevel},
        {ARMY_ATTR::STAR_LEVEL, row->starlv},
        {ARMY_ATTR::TRAINING_TIME, row->trainingTime},
        {ARMY_ATTR::COST_ELITE_POINT, double(row->useElitePoint)},
        {ARMY_ATTR::GET_ELITE_POINT, double(row->getElitePoint)},
        {ARMY_ATTR::ATTACK, double(row->attack)},
        {ARMY_ATTR::DEFENSE, double(row->defense)},
        {ARMY_ATTR::LIFE, double(row->life)},
        {ARMY_ATTR::SPEED, double(row->speed)},
        {ARMY_ATTR::FREE_WEIGHT, double(row->freeWeight)},
        {ARMY_ATTR::COSTFOOD, row->costFood},
        {ARMY_ATTR::POWER, double(row->power)},
        {ARMY_ATTR::ARMORTYPE, row->armorType},
    };
    for (const auto& [name, value] : columns)
        if (name == column) return value;
    return 0;
}

double armyltCtrl::getMostAttrByBid(int64_t bid, std::string_view column) {
    double most = 0;
    for (const Troop& troop : troops())
        if (troop.barrackID == bid) most = std::max(most, armyAttr(troop.armyID, column));
    return most;
}

int armyltCtrl::getSoldierType(ItemId id) {
    for (int type = 1; type < int(std::size(ID_TROOP)); ++type)
        if (ID_TROOP[type].START <= id % 1000 && id % 1000 <= ID_TROOP[type].ENDID) return type;
    return 0;
}

armyltCtrl::TypeAndLevel armyltCtrl::getArmyTypeAndLv(ItemId id) {
    const int type = getSoldierType(id);
    return {type, type ? int(id % 1000) - ID_TROOP[type].START + 1 : 0};
}

bool armyltCtrl::isWarframeArmyID(ItemId id) { return id > 10'000'000 && troop(id); }
