#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/playerCard.h"
#include "base/records/tile.h"
#include "engine/object/value.h"

// The seasonal war between kingdoms, and the remains war as its spectators see it.

struct Kingdom {
    int64_t kid = 0;
    std::string kingdomName;
    int64_t flag = 1;
    KEPT(kid, kingdomName, flag)
};

/// A member of the player's camp.
struct CampPlayer {
    Uid uid = 0;
    std::string nickName;
    int64_t headid = 1;
    std::string avatar;
    int memberClass = 0;          // gAtlantisRankType
    int64_t online = 0;           // s since he was last seen, 0: he is here
    int64_t totalFc = 0;
    int cityLevel = 0, starLv = 0;
    int x = 0, y = 0;             // his city
    int64_t time = 0;             // when he was put on the level-0 list
};

/// Who leads the kingdom's team; the managers by their places 1 to 6.
struct WarManagers { int64_t flag = 1; PlayerCard adminInfo; std::map<int, CampPlayer> managers; };

/// A kingdom or a player in a ranking of the season.
struct SeasonRank {
    int rank = 0;                 // 0: not ranked
    int64_t score = 0;
    Kingdom kingdom;
    Uid uid = 0;
    int64_t headid = 1;
    std::string avatar, nickName, allianceAbbr;
};
struct SeasonRanking {
    int idx = 0, nTotal = 0;      // the last row sent, of so many
    std::vector<SeasonRank> rankingList;
    std::optional<SeasonRank> selfKingdomInfo, selfInfo;
};

/// A season that is over.
struct WarSeason {
    struct Place { int rank = 0; Kingdom kingdom; std::vector<SeasonRank> top3UserInfo; };

    int season = 0;
    int64_t kid = 0, activeTime = 0, finishTime = 0;
    std::vector<Place> rankData;
};

/// A kingdom or a player in the ranking of a battle.
struct PointRank {
    std::optional<int> rank;      // absent: the place in the list; 0: not ranked
    Kingdom kingdom;
    int peopleNum = 0;            // of a kingdom
    Uid uid = 0;
    int64_t headid = 1;
    std::string avatar, abbr, nickName;
    int64_t killPlayerScore = 0, killBossScore = 0, occupyScore = 0;
    std::optional<int64_t> totalScore;
    std::optional<int64_t> score;  // of a title: the only one that is shown
    KEPT(rank, kingdom, peopleNum, uid, headid, avatar, abbr, nickName, killPlayerScore, killBossScore, occupyScore, totalScore, score)
};
/// What a page of players was asked for by. The answer brings it back, so that each list takes only its own.
struct PointRankQuery {
    int titleType = 0;             // gAtlantisTitleType; 0: all points
    int64_t index = 1;             // the first row wanted
    std::optional<int64_t> kid;    // -1 or none: of all kingdoms
    bool operator==(const PointRankQuery&) const = default;
};
struct PointRanking { std::vector<PointRank> rankList; std::optional<PointRank> myInfo; };

/// A camp's points by where they come from, and when each last grew.
struct WarCamp {
    int camp = 0;
    int64_t kid = 0;
    int64_t killBossWlynScore = 0, killBossSdScore = 0, killPlayerScore = 0, occupyScore = 0;
    int64_t killBossWlynFcTime = 0, killBossSdFcTime = 0, killPlayerScoreTime = 0, occupyScoreTime = 0;
};

/// How a camp fared against one boss: the Wlyn or Sd numbers, as the boss's kind is.
struct BossCampResult {
    int camp = 0;
    Kingdom kingdom;
    bool isWinCamp = false;
    std::optional<PlayerCard> topPlayer;    // of the camp that won
    int64_t killBossCount = 0, killBossFc = 0, killBossFcTime = 0, killBossScore = 0;
};
/// By the bosses' build ids, then by camps.
using BossFightResult = std::map<int64_t, std::map<int, BossCampResult>>;

/// How a battle ended, for the three pop-ups that tell it.
struct BattleResult {
    std::vector<PointRank> campRank;
    std::optional<PointRank> topScorePlayer;
    std::map<int, PointRank> titles;        // by gAtlantisTitleType; each has its `score`
    std::optional<PointRank> personalData;  // the player's own
    KEPT(campRank, topScorePlayer, titles, personalData)
};

/// A command post: each camp's points there, and who holds it.
struct CommandPost {
    struct CampScore { int camp = 0; Kingdom kingdom; int64_t score = 0, t = 0; };

    std::vector<CampScore> campScore;
    std::optional<Kingdom> cmdPostOwner;
};

// --- The season ---

/// A skill that the player keeps for the season's battles.
struct SkillSlot {
    int64_t skillId = 0, lastUseTime = 0;
    KEPT(skillId, lastUseTime)
};

/// What a page of a season's ranking was asked for by. The answer brings it back, so that each list takes only its own.
struct SeasonRankQuery {
    enum class List { Kingdoms, Players, Titles };
    List list = List::Kingdoms;
    int64_t index = 1;                // the first row wanted
    int rankType = 0, titleType = 0;  // whom it counts, gAtlantisTitleType
    bool operator==(const SeasonRankQuery&) const = default;
};

/// What an answer of the season is about.
enum class SeasonAnswer { reqStateDataRsp, reqMatchResultRsp, reqGetManagerInfoRsp, reqRankRsp, reqHistoryRsp, errResetAnimation };
/// With the opponents, the managers, a ranking or the seasons, as the key says; without them the request failed.
struct MESSAGE_ATLANTISWAR_REFRESH {
    SeasonAnswer key = SeasonAnswer::reqStateDataRsp;
    ErrCode err = 0;
    std::variant<std::monostate, std::vector<Kingdom>, WarManagers, SeasonRanking, std::vector<WarSeason>> rspdata;
    std::optional<SeasonRankQuery> query;  // of a ranking, also when it failed
    bool isChange = false;                 // of the managers: the player's own change was made or refused
};
/// The list of players who may not fight changed, or was refused.
struct MESSAGE_ATLANTISWAR_LV0_REFRESH { ErrCode err = 0; };
/// Skills of a slot: one was drawn, taken; the pack that opens all slots was bought; one in use changed.
struct MESSAGE_ATLANTISWAR_SKILL_LOTTERY { int index = 0; };
struct MESSAGE_ATLANTISWAR_SKILL_REPLACE { int index = 0; };
struct MESSAGE_ATLANTISWAR_BUYGIFT_SUCCESS {};
struct MESSAGE_ATLANTISWAR_SKILL_NOTIFY {};
/// A skill may be used again: its button lights up.
struct MESSAGE_ATLANTISWAR_SKILL_BTNEFFECT {};

// --- The battle ---

/// Points of the kingdoms are known, or a page of those of players, with the question for it.
enum class PointAnswer { reqWarPeopleNumRsp, reqRankDataRsp };
struct MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK {
    PointAnswer key = PointAnswer::reqWarPeopleNumRsp;
    ErrCode err = 0;
    std::optional<PointRanking> rspdata;
    PointRankQuery query;
};
/// The battle is known to those outside.
struct MESSAGE_ATLANTISWAR_REFRESH_WARDATA {};
/// The command posts, by building.
struct MESSAGE_ATLANTISWAR_FORTCMDPOSTDATA { std::map<int64_t, CommandPost> rspdata; };
/// The camp's players are known, and whose camp it is; one of them got another class, or did not.
struct MESSAGE_ATLANTISWAR_CAMPPLAYERLIST { std::optional<Kingdom> kingdomInfo; };
struct MESSAGE_ATLANTISWAR_MEMBERCLASS { Uid uid = 0; ErrCode err = 0; };
/// A member's city came to the battlefield, or left it.
enum class PlayerCityChange { addPlayerCity, removePlayerCity };
struct MESSAGE_ATLANTISWAR_NOTIFYPLAYERCITY { PlayerCityChange notifyType = PlayerCityChange::addPlayerCity; Tile notifyData; };
/// A building of that class changed its state or owner.
struct MESSAGE_ATLANTISWAR_BUILD_UPDATE { int64_t siteClassID = 0; };
struct MESSAGE_ATLANTISWAR_BUFF_NOTIFY {};
/// The battle's next stage began; points or command posts changed.
struct MESSAGE_ATLANTISWAR_STAGE { int stage = 0; };
struct MESSAGE_ATLANTISWAR_POINTS {};
/// The player's city has come to the battlefield; his battle has ended, and its result waits to be shown.
struct MESSAGE_ATLANTISWAR_ENTERED {};
struct MESSAGE_ATLANTISWAR_RESULT {};
/// Someone calls his camp to a tile of the battlefield.
struct MESSAGE_ATLANTISWAR_FOCUS_POS { Uid uid = 0; Tile tile; int64_t mapId = 0; };

// --- Remains war ---

/// What a page of battles was asked for by: the beginning of a player's name, or a division. The answer brings it back.
struct AnchorRoomQuery {
    int idx = 1, count = 10;                // the first one wanted, and how many
    std::optional<std::string> nickname;
    std::optional<int> segment;             // RUINS_WAR_SEGMENT
    bool operator==(const AnchorRoomQuery&) const = default;
};

/// A battle that may be watched. Camps: south 1, north 2.
struct AnchorRoom {
    struct Camp { int camp = 0; int64_t teamId = 0; PlayerCard leader; };

    int64_t mapId = 0;                // 0: not to be watched
    bool isAccurateSearch = false;    // the name that was looked for is exactly there
    int warStatus = 0;                // gKingdomWarStatusType
    int64_t warStartTime = 0, warTotalTime = 0;
    std::map<int, int64_t> pointsData;
    std::map<int, Camp> warCampData;
};

/// A player of a watched battle.
struct RemainsPlayer {
    Uid uid = 0;
    int64_t fromKid = 0, headid = 1;
    std::string avatar, nickName, allianceAbb;
    int segment = 0;
    int64_t point = 0;
    bool isIn = false;                // on the battlefield
    int64_t killArmyFc = 0;
    int killRedNpcNum = 0, killBlueNpcNum = 0, killMyBossNum = 0, killZjssgBossNum = 0, atkCityWinNum = 0;
    int beAttackStatus = 0;           // gQueueTargetStatusType
    int64_t moveCityCDEndTime = 0;
    int x = 0, y = 0;
};

/// A page of battles, of so many; the state of one; its players by camp.
struct MESSAGE_SERVER_REMAINS_ANCHOR_ROOMS { ErrCode err = 0; int count = 0; std::vector<AnchorRoom> roomList; AnchorRoomQuery query; };
struct MESSAGE_SERVER_REMAINS_ANCHOR_SELECT_MAP { std::optional<int> warStatus; int64_t mapId = 0; };
struct MESSAGE_SERVER_REMAINS_WAR_TEAM_INFO_POINT_DATA { std::map<int, std::vector<RemainsPlayer>> playerPointsList; int64_t mapId = 0; };
/// The realm shows him that battle now, or refused it.
struct MESSAGE_SERVER_REMAINS_WATCHED { int64_t mapId = 0; ErrCode err = 0; };
/// In the watched battle: who attacks what changed; who killed a boss, and when it comes again; an attack; the end.
struct MESSAGE_SERVER_REMAINS_WAR_BUILD_STATUS {};
struct MESSAGE_SERVER_REMAINS_WAR_BOSS_REFRESH_TIME {};
struct RemainsAttack { std::string attacker, target; int status = 0; };  // names as they are shown; gQueueTargetStatusType
struct MESSAGE_SERVER_REMAINS_WAR_ATTACK_INFO { RemainsAttack data; };
struct MESSAGE_SERVER_REMAINS_WAR_BATTLE_END { engine::Value resultInfo; };
/// Buffs: the countdown of one ended; those of the player, of his team changed.
struct MESSAGE_SERVER_REMAINS_WAR_BUFF_REFRESH {};
struct MESSAGE_SERVER_REMAINS_WAR_PLAYER_BUFF_LIST {};
struct MESSAGE_SERVER_REMAINS_WAR_TEAM_BUFF_LIST {};

// --- Other wars ---

/// The warning in the radiance war was switched on or off.
struct MESSAGE_SERVER_RADIANCE_WAR_WARNING {};
struct MESSAGE_SERVER_LEGENDLORD_WAR_END {};
