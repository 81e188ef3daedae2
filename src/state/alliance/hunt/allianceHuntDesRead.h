#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/object/types.h"

/// What the tables say of the alliance's hunt: its prey, what hunting points buy, and what each rank brings.
namespace allianceHuntDesRead {
/// What stands before what on the battle's screen. Prey lie between 0 and the screen's height.
namespace zOrder {
inline constexpr float z_bottomNode = 5, z_centerNode = 6, z_topNode = 7, z_bullsEye = 8, z_arrow = 9, z_shot_effect = 10,
                       z_hurt_effect = 3000, z_hurt_text = 3001;
}

/// Frames that are shown in turn: `imgformat` takes their numbers.
struct FrameRun {
    std::string imgformat;
    int astart = 1, aend = 1;
};
struct PreyCfg {
    enum Place { Body, Head };
    int64_t preyID = 0;
    std::string defaultImg;
    engine::Rect hitRect[2];  // around the middle of its picture
    FrameRun walkImgCfg, attackImgCfg, deadImgCfg;
    int speed = 100;  // per cent
    int hp = 1;       // hits at the body that it takes
    int64_t killPoint = 0;
    int arrowNum = 0;
    int64_t weight = 1;          // how often it comes
    std::vector<int64_t> roads;  // on which it walks
};
const std::vector<PreyCfg>& prey();
const PreyCfg& getPreyCfg(int64_t preyID);
inline int getPrySpeed(int64_t preyID) { return getPreyCfg(preyID).speed; }

/// All robots look and shoot the same.
struct Robot {
    const char *Name, *Head;
    int64_t score;
};
inline constexpr Robot robotConfig[] = {{"alliance_hunt_robot", "icon_hunt_robot", 350}};

struct Exchange {
    int shopIndex = 0;
    ItemStack itemID;      // what one purchase brings
    ItemStack changeID;    // what it costs
    int64_t limitNum = 0;  // purchases a week
};
const std::vector<Exchange>& getExchangeList();

/// Hunting points of a rank: paid for holding it, and for beating who holds it.
int64_t getChanllengePointByRank(int rank);
}  // namespace allianceHuntDesRead
