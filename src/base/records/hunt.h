#pragma once
#include <cstdint>
#include <vector>

#include "base/records/playerCard.h"

// The alliance's hunt.

/// An animal that will cross the field in one battle.
struct HuntSpawn {
    struct Prey {
        int64_t preyID = 0;  // its kind
        int hp = 1;
        int64_t killPoint = 0;
        int arrowNum = 0;  // given back for the kill
        KEPT(preyID, hp, killPoint, arrowNum)
    };
    int beginTime = 0;      // in hundredths of a second
    int roadIndex = 1;      // 1 to 4, from the lowest
    int generateIndex = 0;  // its number, from 1
    Prey preyInfo;
    KEPT(beginTime, roadIndex, generateIndex, preyInfo)
};

struct HuntData {
    int challengeTimes = 0;  // used today
    int64_t todayHuntingPoint = 0;
    int64_t challengePoint = 0;           // the score to beat in the running battle,
    std::vector<HuntSpawn> generateSet;  // and its prey, the earliest first
};

/// What a bolt hit: hitType is a HUNTING_HIT_TYPE, index 0 a miss.
struct HuntHit {
    int hitType = 1, index = 0, strafeStatus = 0;  // 1: fired in strafe mode
};

/// One whom the player may challenge: a member of his alliance, or a robot, whose uid is 0.
struct HuntRival {
    Uid uid = 0;
    int rank = 0;
    int64_t score = 0;  // to beat
    PlayerCard uinfo;
};
struct HuntRanking {
    int myRank = 0;  // 0: he has none
    std::vector<HuntRival> rankInfo;
};
