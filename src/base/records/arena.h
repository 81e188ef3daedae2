#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/troops.h"

/// Somebody who fights in the arena, with his team.
struct ArenaPlayer {
    Uid uid = 0;
    int64_t kid = 0;
    std::string nickName, abbr;
    int64_t iconID = 1;
    std::string avatar;
    bool robotFlag = false;
    int64_t fightCapacity = 0;
    std::optional<int> castleLv;
    int rank = 0;  // 1 is the first
    std::vector<TroopCount> armyInfo;
    HeroList heroInfo;
    ArmsInfo armsInfo;
    KEPT(uid, kid, nickName, abbr, iconID, avatar, robotFlag, fightCapacity, castleLv, rank, armyInfo, heroInfo, armsInfo)
};

/// The player's own place in an arena. It also serves as his own ArenaPlayer.
struct ArenaInfo : ArenaPlayer {
    struct Buff {
        int64_t effectType = 0, value = 0;  // tenths of a per cent
        KEPT(effectType, value)
    };
    struct PendingReward {
        int rank = 0;
        std::optional<int64_t> time;
        KEPT(rank, time)
    };

    int myRank = 0;                   // 0: none
    int remainTimes = 0, buyTimes = 0;  // challenges left, bought today
    int arenaGroup = 0;               // grading of his section
    int arenaStatus = 0;              // gActivityState, of the global arena
    bool serverUnlock = false;        // his kingdom takes part in it
    std::vector<int64_t> arenaBuff;   // gSoldierType of the troops that the arena favours
    std::vector<Buff> personalBuff;   // blessings drawn
    int refreshBuffTimes = 0;
    std::vector<PendingReward> rewards;
};

/// A fight that the player had.
struct ArenaRecord {
    int index = 0;
    int oldRank = 0, newRank = 0;
    bool bAtker = false, bWin = false;  // he attacked; the attacker won
    ArenaPlayer atkInfo, defInfo;
    int64_t time = 0;
};

/// The course of a fight, for the battle report.
struct FightReport {
    struct Side {
        ArenaPlayer player;  // with the troops that he sent
        std::vector<TroopCount> lost;
        int64_t lostFc = 0;
        KEPT(player, lost, lostFc)
    };

    Side atk, def;
    bool atkWin = false;
    int64_t time = 0;
    KEPT(atk, def, atkWin, time)
};
/// The same as the mail's report screen shows it.
struct MailFightReport {
    int reportType = 0;  // gMailReportType
    std::string atkName, defName;
    FightReport fight;
};

/// Whom the player challenges, and with which team.
struct ArenaChallenge {
    Uid uid = 0;
    int rank = 0;  // as the screen shows them
    std::string nickName;
    int battleType = 0, blockID = 0;
    std::vector<TroopCount> dispatchArmyList;
    HeroList heroMergeList;
    ArmsInfo armsInfo;
};

// --- Answers ---

/// Opponents and the leader of the section; new opponents.
struct MESSAGE_SERVER_ARENA_BATTLEINFO { int battleType = 0; std::vector<ArenaPlayer> enemyInfo; std::optional<ArenaPlayer> topInfo; };
struct MESSAGE_SERVER_ARENA_REFRESHENEMY { int battleType = 0; std::optional<std::vector<ArenaPlayer>> enemyInfo; };
/// The leader of each section, by its grading; the ranking of one.
struct MESSAGE_SERVER_ARENA_BATTLEGROUNDS { int battleType = 0; std::map<int, ArenaPlayer> rankList; };
struct MESSAGE_SERVER_ARENA_GROUPRANK { int groupID = 0, battleType = 0; std::vector<ArenaPlayer> rankList; };
/// Somebody's team, for the screen that asked.
struct MESSAGE_SERVER_ARENA_SEEARMYINFO { std::string fromPanel; ArenaPlayer lordInfo; std::vector<TroopCount> armyInfo; };
/// Bonuses of the player's own team by kind of troops, in tenths of a per cent.
struct MESSAGE_SERVER_ARENA_ATTRIBUTE { std::map<std::string, int64_t> akPlus, dfPlus, hpPlus; };
/// The player's fights, and the course of one.
struct MESSAGE_SERVER_ARENA_RECORDLIST { std::vector<ArenaRecord> recordList; };
struct MESSAGE_SERVER_ARENA_DETAILREPORT { std::optional<FightReport> detailReport; };
/// A challenge is decided: of the three awards the first is won, the others could have been. Or it was refused.
struct MESSAGE_SERVER_ARENA_RESULTBACK {
    bool bWin = false, isRankUp = false;
    int rank = 0;
    std::vector<ItemStack> randFlipAward;
    FightReport report;
};
struct MESSAGE_SERVER_ARENA_FIGHTERR { ErrCode err = 0; };
/// A challenge was bought; the defending team was stored; new blessings were drawn.
struct MESSAGE_SERVER_ARENA_BUYSUCCESS {};
struct MESSAGE_SERVER_ARENA_SETARMYLIST {};
struct MESSAGE_SERVER_ARENA_REFRESH_BUFF {};
/// The rewards of the ranks were claimed.
struct ArenaGain { ItemId id = 0; int64_t count = 0; int quality = 0, rate = 0; };
struct MESSAGE_SERVER_ARENA_GAINREWARD { std::optional<std::vector<ArenaGain>> gainItems; };
/// A request ended without its answer.
struct MESSAGE_SERVER_ARENA_CLOSELOADING {};

// --- What changed by itself ---

/// The phase of the global arena; the player's own record; his section; its leader; notices; when rewards are given.
struct MESSAGE_SERVER_ARENA_GLOBALCHANGE {};
struct MESSAGE_SERVER_ARENA_MYINFOCHANGE {};
struct MESSAGE_SERVER_ARENA_GROUPCHANGE {};
struct MESSAGE_SERVER_ARENA_REFRESHTOPRANK { int battleType = 0; std::optional<ArenaPlayer> rankinfo; };
struct MESSAGE_SERVER_ARENA_TIPCHANGE {};
struct MESSAGE_SERVER_ARENA_REWARDTIME {};
/// The drill ground looks whether its guide is due.
struct MESSAGE_SERVER_ARENA_BUILDGUIDE {};
