#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <vector>

#include "base/records/itemStack.h"
#include "base/records/tile.h"
#include "engine/store/kept.h"

/// What the leader of a rally has laid down.
struct RallyTerms {
    static constexpr int minuteChoices[] = {5, 10, 30, 60};
    int minutes = minuteChoices[0];  // that it gathers
    std::set<int> barredClasses;     // gArmyClass
    double lowestLevel = 0;          // x.5: the glory tier of level x
    bool forbidsSpeedUps = false;
    KEPT(minutes, barredClasses, lowestLevel, forbidsSpeedUps)
};

/// Where a march is to go and why, as the dispatch screen takes it.
struct DispatchOrder {
    struct Extra {
        int64_t massId = 0, endTime = 0;  // the rally that it joins, and when that leaves
        std::set<int> massSlaveForbidArmyClass;
        double massSlaveArmyMinLv = 0;
        int mainInstanceType = 0;  // of that rally's goal
        ItemId resourceType = 0;   // of an alliance's resource building
        std::vector<ItemStack> resourceList;
    };
    Tile toPoint;
    int dispatchType = 0;    // worldMapDefine::worldMapTipButtonType_...
    int64_t instanceID = 0;  // MapObject::id; what is none stands for whatever is on the tile
    int instanceType = 0;    // gMapObjTypeDef
    bool isJoinMass = false;
    std::optional<int64_t> maxCount;  // room at the goal
    Extra otherData;
    RallyTerms terms;                // of the rally that it opens
    std::map<int64_t, double> attr;  // of the one that it joins: gAttributeEnum
};

/// How a march's errand went. Wounded: the monster lives on. Held and Fell tell of another's march against the player, those from Received on of one that did him no harm.
enum class MarchEnding {
    None, Victory, Defeat, Gathered, Explored, Delivered, GoalGone, GoalTaken, Shielded, Late, SentHome, Held, Fell, Built, Taken,
    Received, Shunned, Hidden, Scouted, Allied, SoulsBeaten, SoulsWon, Ours, Over, Wounded
};

/// What a battle cost.
struct Losses {
    int64_t wounded = 0, dead = 0, traps = 0;
    KEPT(wounded, dead, traps)
};

/// What came of an attack on the player's city.
struct CityRaid {
    int64_t lord = 0;  // who came, or led the rally; 0: the wall fell after that, and the city had to move
    bool fell = false;
    Losses losses;
    std::vector<ItemStack> plunder;
    int64_t points = 0;  // that its defence earned in the seasonal war's battle
    KEPT(lord, fell, losses, plunder, points)
};
/// There is one of which he has not read.
struct MESSAGE_WORLD_MAP_CITY_RAIDED {};

/// Any march set out, changed its stage or its pace, or is home.
struct MESSAGE_WORLD_MAP_MARCH_CHANGED { int64_t id = 0; };
/// The march that the player ordered is on its way.
struct MESSAGE_WORLD_MAP_MARCH_SENT { int64_t id = 0; };
/// An item was used on a march.
struct MESSAGE_WORLD_MAP_MARCH_ITEM_USED { int64_t id = 0; };
/// Where a march went, as that place was before it: the fields of a MapObject by which it is named.
struct BattlePlace {
    int type = 0, subType = 0, level = 0, x = 0, y = 0;
    int64_t classId = 0, holder = 0, aid = 0;
    KEPT(type, subType, level, x, y, classId, holder, aid)
};
/// What happened to the player's troops. At home: what they have brought.
struct MESSAGE_WORLD_MAP_MARCH_REPORT {
    MarchEnding ending = MarchEnding::None;
    Losses losses;
    bool isHome = false;
    std::vector<ItemStack> goods;
    int64_t other = 0;  // the lord with whom they had to do
    BattlePlace place;
    bool hasNotLeft = false;    // a rally that was still gathering
    int lifeTaken = 0;          // by the whole party, per mille of an unhurt one's
    KEPT(ending, losses, isHome, goods, other, place, hasNotLeft, lifeTaken)
};
