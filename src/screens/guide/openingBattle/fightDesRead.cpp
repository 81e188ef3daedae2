#include "screens/guide/openingBattle/fightDesRead.h"

#include "base/constants/cityBuildConstDef.h"
#include "engine/store/table.h"

using namespace cityBuildConstDef;

static const engine::Table<FightUnit> units("fight");

const std::vector<FightUnit>& fightDesRead::fightData() { return units.rows(); }

/// What could not be played is named in the log and left out.
void FightUnit::read(const engine::Cells& cells) {
    const auto time = [&](std::string_view column, std::optional<float>& field) {
        float seconds = -1;
        cells(column, seconds);
        if (seconds >= 0) field = seconds;
    };
    cells(NAMED(stateType, image, imageType, mirrored, scale, zOrder, eType, isShow, moveType, moveSpeed, attackOffset));
    cells(NAMED(direction, soldierType, subType));
    cells("posx", pos.x), cells("posy", pos.y);
    time("delay", delay), time("move", move), time("attack", attack), time("dead", dead);

    const bool acts = stateType == stateType_Dynamic;
    const bool isSoldier = acts || stateType == stateType_Static;
    if (!isSoldier && stateType != stateType_Build && stateType != stateType_Effect) cells.fault("no such kind of unit: " + stateType);
    if (isSoldier && (soldierType < soldierType_BuBing || soldierType > soldierType_Lord))
        cells.fault("no such soldier"), soldierType = soldierType_BuBing;
    static constexpr std::string_view directions[] = {"n", "s", "w", "wn", "ws"};
    if (isSoldier && !std::ranges::count(directions, direction)) cells.fault("nobody looks that way: " + direction), direction = "wn";
    if (acts && move && movePoints(moveType).empty()) cells.fault("no way leads there"), move.reset();
    if (acts && move && moveSpeed <= 0) moveSpeed = cityBuildConstDef::moveSpeed;
    if (acts && attack && soldierType != soldierType_Lord && (attackOffset < attackOffset_Type1 || attackOffset > attackOffset_Type8))
        cells.fault("nowhere to shoot"), attack.reset();
    if (stateType == stateType_Effect && (eType < effect_Type1 || eType > effect_Type3))
        cells.fault("no such effect"), eType = effect_Type1;
}
