#pragma once
#include "base/records/league.h"
#include "state/kingdom/alliances.h"

// An alliance's teams in the league: up to four, of up to 30 members each. A legion's id says whose it is, and its place.

struct LegionRecord {
    static constexpr std::string_view name = "legion";
    static constexpr size_t foughtKept = 10;

    /// A battle that it fought, with what it was worth then.
    struct Fought {
        int64_t time = 0, foe = 0;  // 0: nobody
        int season = 0, matchType = 0, group = 0;
        int64_t score = 0, foeScore = 0;
        int members = 0, foeMembers = 0, rank = 0, foeRank = 0;
        bool won = false;
        KEPT(time, foe, season, matchType, group, score, foeScore, members, foeMembers, rank, foeRank, won)
    };

    std::string title;
    Uid captain = 0;
    std::set<Uid> members, lastRound;  // now; when its last battle began
    int64_t power = 0;                 // of its members, when it was last summed up
    int season = 0;                    // gSeasonType in which it fights
    int regularState = 0, pinnacleState = 0;
    std::map<int, Legion::Span> queue;
    int number = 0;     // of its battle's time
    int64_t foe = 0;    // of its next battle
    int camp = 0;       // gAllianceWarCampType
    int64_t mapId = 0;  // on which it fights that battle, or did
    int64_t honor = 0;  // what its battles earned
    int battles = 0, victories = 0, seasons = 0;
    std::vector<Fought> fought;  // the newest last
    int area = 0, breakoutGroup = 0, competitionGroup = 0, competitionIndex = 0;
    int64_t pinnaclePoints = 0;
    int64_t leftOut = 0;       // when it last found no opponent
    bool isQualified = false;  // for the pinnacle season, whatever it has earned
    int verdict = 0;           // 1: it wins its next battle, -1: it loses it, whatever happens there
    KEPT(title, captain, members, lastRound, power, season, regularState, pinnacleState, queue, number, foe, camp, mapId, honor, battles,
         victories, seasons, fought, area, breakoutGroup, competitionGroup, competitionIndex, pinnaclePoints, leftOut, isQualified, verdict)

    /// Its gRegularSeasonAllianceState or gPinnacleSeasonAllianceState, by the season in which it fights.
    int state() const;
    double winrate() const { return battles ? double(victories) / battles : 0; }
};

inline constexpr int legionPlaces = 4;
inline constexpr int64_t legionIdAt(int64_t aid, int place) { return aid * 10 + place; }
inline constexpr int64_t allianceOfLegion(int64_t legion) { return legion / 10; }
inline constexpr int placeOfLegion(int64_t legion) { return int(legion % 10); }

std::vector<int64_t> legionsOf(const Realm& realm, int64_t aid);  // by place, without a gap
std::vector<int64_t> allLegions(const Realm& realm);
int64_t legionOf(const Realm& realm, Uid lord);  // 0: none
Legion describeLegion(const Realm& realm, int64_t legion);

/// What opens a place: an alliance's science and its level; the first is open.
struct LegionLock {
    int64_t science = 0;
    int level = 0;
};
LegionLock legionLockOf(int place);
bool isLegionPlaceOpen(const Realm& realm, int64_t aid, int place);
/// gLegionRights; without a legion the best that he has for any.
int legionRightsOf(const Realm& realm, Uid lord, int64_t legion = 0);
/// A player is its captain, or leads its alliance: he is given time to decide for it.
bool isLedByPlayer(const Realm& realm, int64_t legion);

// --- Every answer that isn't Err_None has changed nothing.

ErrCode checkLegionName(const Realm& realm, std::string_view name, int64_t legion = 0);  // 0: for a new one
ErrCode foundLegion(Realm& realm, Uid lord, const std::string& name);
ErrCode renameLegion(Realm& realm, Uid lord, int64_t legion, const std::string& name);
ErrCode joinLegion(Realm& realm, Uid officer, int64_t legion, Uid member);
ErrCode leaveLegion(Realm& realm, Uid officer, int64_t legion, Uid member);
ErrCode setLegionCaptain(Realm& realm, Uid lord, int64_t legion, Uid member);  // 0: none any more

// The same without asking who does it.
LegionRecord& addLegion(Realm& realm, int64_t aid, std::string name);  // at its next place
ErrCode admitToLegion(Realm& realm, int64_t legion, Uid member);
ErrCode removeFromLegion(Realm& realm, int64_t legion, Uid member);

/// By the rules of the league alone: his castle, his time in the alliance.
bool mayFightInLeague(const Realm& realm, Uid lord);
/// One of its legions has signed up, or fights.
bool hasSignedUpForLeague(const Realm& realm, int64_t aid);
int64_t powerOfLegion(const Realm& realm, int64_t legion);  // what its members have together now
void sumUpLegion(Realm& realm, int64_t legion);             // for the rankings, which keep it for a while
/// MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE, once for all that changes together, if it is the player's alliance.
void tellOfLegions(Realm& realm, int64_t aid);
