#pragma once
#include <array>
#include <map>
#include <vector>

#include "base/constants/atlantisWarDef.h"
#include "base/constants/mapDef.h"
#include "base/records/tile.h"
#include "state/realm/realm.h"
#include "state/seasonalWar/season.h"

// The battle of the player's kingdom against five others, on a map of its own: its stages, who fights, what he may do there.

inline constexpr int64_t seasonalBattleMap = GAME_KINGDOM_ID_ASSIGN::ATLANTIS.START;

/// One of the kinds of points that a camp earns, each with the time at which it last did.
enum class WarSource { Dragon, Crab, Soldiers, Places };

/// The last battle, which stays to be read until the next one opens.
struct SeasonalBattle {
    static constexpr std::string_view name = "seasonalBattle";

    struct Boost {
        int64_t effect = 0, value = 0;  // gBuffEffect, per mille
        int64_t beginTime = 0, endTime = 0;
        KEPT(effect, value, beginTime, endTime)
    };
    struct Camp {
        int64_t kid = 0;
        std::map<int, int> kills;             // bosses, by gBossType
        std::map<WarSource, int64_t> scored;  // when
        std::vector<Boost> boosts;            // that one of them has given to all
        KEPT(kid, kills, scored, boosts)
    };
    struct Post {
        struct Score {
            int64_t points = 0, time = 0;
            KEPT(points, time)
        };
        std::map<int, Score> scores;  // by camp, in the running marshal time
        int owner = 0;                // the camp that won the last one; 0: none has
        KEPT(scores, owner)
    };

    struct Taking {
        int64_t siteClassID = 0, time = 0;
        Uid lord = 0;
        KEPT(siteClassID, time, lord)
    };

    int season = 0, round = 0;
    int64_t begins = 0;
    int stage = 0;  // gAtlantisWarStageType; 0: none runs
    int64_t stageEnds = 0;
    int64_t marshalEnds = 0;            // 0: the war area is closed
    int64_t countedUntil = 0;           // battle seconds, for which places and bosses were settled
    std::array<Camp, campCount> camps;  // the first of them is camp 1
    std::map<int64_t, Post> posts;      // by forts
    std::map<Uid, int64_t> out;         // who is held back, from which second of the battle on; what he earned before counts
    std::vector<Taking> takings;        // of buildings, the latest last
    KEPT(season, round, begins, stage, stageEnds, marshalEnds, countedUntil, camps, posts, out, takings)

    bool isRunning() const { return stage != 0; }
    /// Its points stand, and nobody attacks any more.
    bool isFoughtOut() const { return stage == gAtlantisWarStageType::battleEnd; }
    int campOfKingdom(int64_t kid) const;  // 0: it fights elsewhere
};
inline const SeasonalBattle& seasonalBattle(const Realm& realm) { return realm.kingdom<SeasonalBattle>(); }

/// s of a stage, and from the battle's beginning to it.
int64_t lengthOfStage(int stage);
int64_t beginningOfStage(int stage);
/// How far the battle has come, in s; the whole of it when it is over.
int64_t battleSeconds(const SeasonalBattle& battle, int64_t now);
/// Its last fight ends a while before its field closes.
int64_t endOfFighting(const SeasonalBattle& battle);  // 0: none runs
int64_t endOfBattle(const SeasonalBattle& battle);
/// Ends the running stage, and with the last one the battle.
void endStage(Realm& realm);

/// His camp in the running battle; 0 for who doesn't fight there.
int battleCampOf(const Realm& realm, Uid lord);
bool isOnBattlefield(const Realm& realm, Uid lord);
ErrCode checkBattleEntry(const Realm& realm, Uid lord);
ErrCode enterSeasonalBattle(Realm& realm, Uid lord);
ErrCode quitSeasonalBattle(Realm& realm, Uid lord);
/// When who has left it may come back.
int64_t returnToSeasonalBattle(const Realm& realm, Uid lord);

/// Who leads the team calls his camp to a tile of the battlefield, and again only after a pause. MESSAGE_ATLANTISWAR_FOCUS_POS for who is
/// there.
inline constexpr int64_t focusCallPause = 30;
ErrCode callCamp(Realm& realm, Uid lord, Tile tile, int64_t mapId);

/// Whether that building may be attacked now: a battery while its boss is fought, the others in the war area's stage.
bool isPlaceOpen(const SeasonalBattle& battle, int64_t siteClassID);
