#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/constants/pyramidWarDef.h"
#include "base/records/itemStack.h"
#include "base/records/playerCard.h"

// The pyramid league. The earlier screens see one alliance where the others see its legions.

/// An alliance in the league.
struct LeagueAlliance {
    int64_t aid = 0, kid = 0;
    std::string abbr, name, kname;                // kname: of its kingdom
    int64_t flag = 0;
    int rank = 0;                                 // 0 or less: none
    int64_t honor = 0;
    double winrate = 0;                           // 0 to 1
    std::string leadername;
    int64_t apower = 0;
    int curmem = 0, limitCount = 50;
    KEPT(aid, kid, abbr, name, kname, flag, rank, honor, winrate, leadername, apower, curmem, limitCount)
};

/// One side of a battle, and the battle.
struct LeagueSide {
    std::string legionName, abbr, name;
    int64_t kid = 0, flag = 0;
    int rank = 0;
    double winrate = 0;
    int64_t ascore = 0;
    int memberNum = 0;
    bool iswin = false;
    int seasonType = 0, group = 0;                // gSeasonType, gPinnacleGroupDef
};
struct LeagueBattle { int64_t time = 0; int matchType = 0; LeagueSide selfinfo, otherinfo; };

/// One of the four teams that an alliance may have.
struct Legion {
    struct Span {
        int64_t starttime = 0, totaltime = 0;
        KEPT(starttime, totaltime)
        int64_t ends() const { return starttime + totaltime; }
    };

    int64_t legionId = 0;
    int legionIndex = 0;                          // 1 to 4
    std::string legionName;
    int64_t aid = 0;
    std::string abbr;
    int64_t kid = 0, flag = 0;
    int number = 0;                               // time of its battles, 0: none
    std::set<Uid> memberList, lastRoundMember;    // now; who belonged to it in its last battle
    Uid captainID = 0;                            // 0: none
    int64_t battleFighting = 0;                   // its members' power
    int camp = 0;                                 // gAllianceWarCampType of its battle, or of its last one; 0: it had none
    int battleSeasonType = 0;                     // gSeasonType
    int regularSeasonAllianceState = 0, pinnacleSeasonAllianceState = 0;
    std::map<int, Span> queue;                    // when it is in which state
    std::vector<LeagueBattle> regularSeasonRecord;
    int pinnacleArea = 0, pinnacleBreakoutGroup = 0, pinnacleCompetitionGroup = 0, pinnacleCompetitionIndex = 0;  // 0: none yet
};

/// The legion that one of the alliance's legions fights.
struct LegionOpponent {
    int camp = 0;                                 // gAllianceWarCampType: 1 south, 2 north
    std::string abbr, legionName;
    int64_t flag = 0, kid = 0;
    int curmem = 0, totalmem = 0;
    int style = 0;                                // gSeasonType
};

/// A legion and a player in the hall of honour.
struct GloryFighter : PlayerCard { int rank = 0; };  // 1 to 3 in his legion
struct GloryLegion : Legion {
    std::string kingname;
    int64_t power = 0;
    int joinRank = 0, pinnacleRank = 0, editNum = 0;
    std::vector<GloryFighter> top3Member;
};
struct GloryPlayer {
    Uid uid = 0;
    std::string nickName, abbr;
    int64_t kid = 0;
    std::string legionName;
    int64_t legionId = 0, totalFc = 0, iconID = 1;
    std::string avatar;
    int64_t praiseNum = 0;
    int seasonNum = 0, editNum = 0;
};

/// Who stands at the first places of the bracket, by its slots 1 to 16.
struct BracketEntry {
    int64_t legionId = 0;
    int index = 0;
    KEPT(legionId, index)
};
/// By round (1 to 5; the fifth holds the champion alone), match (1 to 8) and side (1 or 2).
using BracketResult = std::map<int, std::map<int, std::map<int, BracketEntry>>>;
/// One side of a match of the playoffs; aid 0: still empty.
struct PlayoffEntrant { int64_t aid = 0, kid = 0; };

/// A member who may be sent into the battle.
struct Appointment {
    Uid uid = 0;
    int64_t iconID = 1;
    std::string avatar, nickName;
    int rank = 0;
    int64_t power = 0;
    double joinRate = 0;
    int state = 1;                                // gMemberState
};

/// A player's points in the running battle.
struct FieldPoints {
    Uid uid = 0;
    std::string abbr, nickName;
    int64_t fc = 0, points = 0;
    int camp = 0;                                 // gAllianceWarCampType
    int occupyCount = 0;
    int64_t killFc = 0;
};

/// How a battle ended for the player.
struct LeagueResult {
    struct Fighter {
        std::string nickName;
        int64_t point = 0, iconID = 1;
        std::string avatar;
        KEPT(nickName, point, iconID, avatar)
    };
    struct Camp {
        int64_t kid = 0, aid = 0;                 // aid 0: nobody stood there
        std::string allianceAbbr, allianceName;
        int64_t point = 0;
        std::vector<Fighter> topInfo;             // the best first
        KEPT(kid, aid, allianceAbbr, allianceName, point, topInfo)
    };
    Camp attacker, defender;
    bool isWin = false;                           // the player's camp
    int64_t points = 0;                           // his own
    std::vector<ItemStack> rewards;
    int style = 0;                                // gSeasonType
    KEPT(attacker, defender, isWin, points, rewards, style)
};

// --- The league as a whole ---

/// Season or state changed; the player's alliance changed its legions; it left the league.
struct MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE {};
struct MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE {};
struct MESSAGE_SERVER_PYRAMIDBATTLE_ALLIANCEQUIT {};
/// The mark of the player's legion is known.
struct MESSAGE_SERVER_PYRAMIDBATTLE_IMPRINT_BACK {};

// --- Signing up and opponents ---

/// How many signed up for which time.
struct SignUpCounts { std::map<int, int> retdata; };
struct MESSAGE_SERVER_PYRAMIDBATTLE_APPLYTIMEBACK { SignUpCounts info; };
/// A legion signed up for the regular season; for the pinnacle season.
struct MESSAGE_SERVER_PYRAMIDBATTLE_APPLY_BACK {};
struct MESSAGE_SERVER_PYRAMIDBATTLE_PBL_APPLY_BACK {};
/// The alliance signed up, or could not.
struct MESSAGE_SERVER_PYRAMIDBATTLE_SIGNUPSUCCESS {};
struct MESSAGE_SERVER_PYRAMIDBATTLE_SIGNUPFAIL {};
/// Whom the legions fight, by their ids, and whom the alliance as a whole; all other pairs.
struct MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK { std::map<int64_t, LegionOpponent> info; std::optional<LeagueAlliance> alliance; };
struct MESSAGE_SERVER_PYRAMIDBATTLE_OTHEROPPOINFOBACK { std::vector<std::array<LeagueAlliance, 2>> info; };
/// Who may fight; one of them was appointed or dismissed, or could not be.
struct MESSAGE_SERVER_PYRAMIDBATTLE_APPOINTINFOBACK { std::vector<Appointment> info; };
struct MESSAGE_SERVER_PYRAMIDBATTLE_MANAGERCALLBACK { Uid uid = 0; int state = 0; };
struct MESSAGE_SERVER_PYRAMIDBATTLE_MANAGERCALLBACKERR {};
/// The player could not enter the battle.
struct MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL {};

// --- Rankings and records ---

/// Which part of it is asked for.
struct LeagueRankQuery {
    int startrank = 0, endrank = 0;               // both included
    std::string keyname;
};
/// A part of the ranking of alliances; `addData` names the screen that asked.
struct LeagueRanking {
    int myRank = 0, totalRank = 0;
    std::vector<LeagueAlliance> rankData;
    std::optional<LeagueAlliance> myInfo;
};
struct MESSAGE_SERVER_PYRAMIDBATTLE_RANKINFOBACK { LeagueRanking info; std::string addData; };
struct MESSAGE_SERVER_PYRAMIDBATTLE_SEARCHINFOBACK { LeagueRanking info; };
struct MESSAGE_SERVER_PYRAMIDBATTLE_MYKINGDOMRANKINFOBACK { LeagueRanking info; };
struct MESSAGE_SERVER_PYRAMIDBATTLE_SEARCHINFOERR {};
/// A ranking of legions: `ranking` is the value shown, `league` the own place, 0: none.
struct LegionRank { std::string allianceAbbr, legionName; int64_t flag = 0, ranking = 0, kid = 0; int rank = 0; };
struct LegionRanking {
    std::vector<LegionRank> data;
    int league = 0;
    int64_t ranking = 0;
    std::optional<LegionRank> userInfoData;       // the own legion
    bool hasMore = false;
};
/// Either a page of the ranking of all kingdoms, or the places of the legions that were asked for.
struct MESSAGE_SERVER_PYRAMIDBATTLE_TOTTAL_RANK_BACK { std::optional<LegionRanking> retdata; std::map<int64_t, int> places; };
/// A ranking of that kind (lordRankingsDef).
struct MESSAGE_RANKINGS_SUCCESS { int kind = 0; LegionRanking rank; };
/// The alliance's battles, and the share that it won.
struct MESSAGE_SERVER_PYRAMIDBATTLE_HISTORYLISTBACK { std::vector<LeagueBattle> log; double gailv = 0; };

// --- Pinnacle season ---

/// The legions drawn into an area, by group.
struct DrawnLegion { int64_t legionId = 0; std::string legionName, abbr; int64_t kid = 0, flag = 0, power = 0; };
struct AreaDraw { int aid = 0; std::map<int, std::vector<DrawnLegion>> data; };
struct MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_DRAW_BACK { AreaDraw data; };
/// The hall of honour: a ranking is known; the members of a legion; a declaration was written, or refused.
struct MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK {};
struct MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_MEMBER_BACK {};
struct MESSAGE_SERVER_PYRAMIDBATTLE_PBL_HONOR_EDIT_BACK { ErrCode err = 0; };
/// Battles that may be watched: of whom, where, from when to when.
struct WatchedAlliance {
    int64_t aid = 0, kid = 1, starttime = 0, endtime = 0;
    int status = 0;                               // gPostSeasonWatchState
    bool isOn(int64_t now) const { return status == gPostSeasonWatchState::OPEN && starttime <= now && now <= endtime; }
};
struct WatchEntry { WatchedAlliance aInfo1; };
struct MESSAGE_SERVER_PYRAMIDPOSTSEASON_WATCHLIST { std::vector<WatchEntry> redata; };
/// Who won the seasons.
struct SeasonHonour { int season = 0; int64_t time = 0; LeagueAlliance aInfo; };
struct MESSAGE_SERVER_PYRAMIDPOSTSEASON_HONOURHISTORY { std::vector<SeasonHonour> redata; };
/// The best alliance's gifts were handed out.
struct MESSAGE_SERVER_PYRAMIDPOSTSEASON_POSTSEASONGIFT {};

// --- Battlefield and shop ---

/// Points of those who fight, best first; they can't be had.
struct MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL {
    std::vector<FieldPoints> retdate;
    int camp = 0;                                 // gAllianceWarCampType that was asked for, 0: both
};
struct MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL_ERR {};
/// The player stands on the battlefield; his battle is over, and he is home again: pyramidWarCtrl::getWarResult().
struct MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLE {};
struct MESSAGE_SERVER_PYRAMIDBATTLE_RESULT {};
/// The player asked to leave the battle.
struct MESSAGE_UI_PYRAMID_REQ_EXIT_RSP {};
/// How long the hospital there can't heal at once changed.
struct MESSAGE_SERVER_PYRAMIDBATTLE_HOSPITALCDCHANGE {};
/// The shop changed; something was bought; a notice was switched.
struct MESSAGE_PYRAMID_SHOP_COMMON_REFRESH {};
struct MESSAGE_PYRAMID_SHOP_EXCHANGE_REFRESH {};
struct MESSAGE_PYRAMID_SHOP_NOTICE_REFRESH {};
