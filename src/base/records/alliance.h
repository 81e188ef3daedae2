#pragma once
#include <algorithm>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/playerCard.h"
#include "base/records/tile.h"

/// What everybody may know of an alliance; of his own the player also knows the notice, the points and the titles.
struct Alliance {
    int64_t aid = 0;
    std::string abbr, name;
    int64_t flag = 0, language = 0;
    int64_t sourceKid = 0;                    // home kingdom
    Uid leader = 0;
    std::string leaderName;
    int64_t totalBattle = 0, terrScore = 0;   // power, territory
    int64_t bonus = 0;                        // points to spend
    int memberCount = 0, limitCount = 0;
    std::string manifesto, notice;            // for everybody, for members
    std::string recruitType;                  // gARecruit
    int joinLevel = 0;                        // castle level and power that joining needs, 0: none
    int64_t joinPower = 0;
    bool isMigration = false;                 // it moves to another kingdom
    std::optional<int> territoryColorId;      // absent before the first choice
    std::map<int, std::string> rankNames;     // own titles, by rank 1 to 6; a rank without one is absent
    std::vector<Uid> invited;

    struct Title { int64_t endTime = 0; };
    std::optional<Title> bestAlliance, mobiBestAlliance;  // absent while it isn't held
    int playoffPlace = 0;                     // 1 to 3 in the league's last playoffs, else 0

    int getMemberCount() const { return memberCount; }
    bool isTerritoryColorSet() const { return territoryColorId.has_value(); }
    bool hasInvitation(Uid uid) const { return std::ranges::count(invited, uid) != 0; }
    bool isInBestAllianceTime() const { return bestAlliance.has_value(); }
    bool isMobiBestAlliance() const { return mobiBestAlliance.has_value(); }
    Title getBestAllianceInfo() const { return bestAlliance.value_or(Title()); }
    Title getMobiBestAllianceInfo() const { return mobiBestAlliance.value_or(Title()); }
};

/// A member, with his donations of today, this week and ever. Applicants have rank 0.
struct AllianceMember {
    struct Donation { int64_t sciPoint = 0, honor = 0; };
    struct Purchase { int64_t count = 0, time = 0; };  // bought on the day of `time`

    PlayerCard card;
    int rank = 0;                             // gAllianceRank; 6 for who holds a post
    int official = 0;                         // gAllianceOfficial
    int64_t online = 0;                       // s since he was last seen, 0: he is here
    std::optional<int64_t> mapId;             // the war map that he is on
    int64_t joinTime = 0, playerHonor = 0;
    std::optional<int64_t> curApplyAid;       // the alliance that he asked to join
    bool isfirstjoin = true;                  // he never was in one
    bool donateLock = false;
    int64_t lastReturnGoodsTime = 0;
    std::map<ItemId, Purchase> aStoreBuyInfo;
    Donation day, week, total;
};
/// By gAllianceRank; a rank that nobody holds is absent.
using MemberLists = std::map<int, std::vector<AllianceMember>>;

/// What the player may do with a member: gAPermission ids by slot, 1 to 4.
struct MemberMenu { std::map<int, int> left, right; };

/// Who holds a permission. The columns are the ranks 1 to 6.
struct PermissionRow {
    struct Cell { bool status = false, set = false; };  // granted; the leader may change it
    int key = 0;                              // gAPermission
    std::map<int, Cell> data;
};
/// By gAPermission, then by rank: granted or not.
using PermissionChanges = std::map<int, std::map<int, bool>>;

/// Another alliance in the lists of friends and enemies.
struct AllianceRelation {
    int type = 0;                             // gAllianceRelationType
    Alliance aInfo;
};
struct AllianceInvitation { int64_t t = 0; Alliance aInfo; };

/// An alliance's relations and its open invitations to become allies, all by the other's aid.
struct AllianceRelations {
    struct Invitations { std::map<int64_t, AllianceInvitation> send, recv; };
    std::map<int64_t, AllianceRelation> relationMap;
    Invitations inviteMap;
    int alterCount = 0;

    int getSendInviteNum() const { return int(inviteMap.send.size()); }
    int getRecvInviteNum() const { return int(inviteMap.recv.size()); }
    bool getSendInvite(int64_t aid) const { return inviteMap.send.contains(aid); }
    int getRelationNum(int kind) const {
        return int(std::ranges::count(relationMap, kind, [](const auto& each) { return each.second.type; }));
    }
    int getAlterCount() const { return alterCount; }  // friends and enemies named today
};

/// An alliance on the black or the white list.
struct ListedAlliance { int64_t aid = 0; std::string abbr, name; int64_t flag = 0; };
struct BlackWhiteLists { std::vector<ListedAlliance> blackList, whiteList; };

/// Something that happened in the alliance. Each kind fills its own fields.
struct AllianceLog {
    int64_t time = 0;
    int tp = 0;                               // gALogType
    std::string user, cuser, uuser;           // who; by whom; whom
    Uid cid = 0, uid = 0;
    std::optional<Tile> pos;
    std::string abbr, atk, aname, content;
    int64_t tech = 0, bid = 0, objId = 0, score = 0;
    std::optional<int64_t> point;             // what a building adds to the territory; a resource building has none
    int bwtype = 1;
    std::string defAbbr, atkAbbr, atkUser;
    bool isAtkWin = true;
    std::string aAbbr, aName, bAbbr, bName;   // a gift from one to the other
    int64_t type = 0;
    int64_t beastType = 0, beastLv = 0;
};
using AllianceLogRef = std::shared_ptr<const AllianceLog>;  // never null; screens and state have the same one
/// The entries of one day, newest first.
struct AllianceLogDay { std::string key; std::vector<AllianceLogRef> data; };

/// Somebody whose work may be helped along.
struct HelpRequest {
    Uid uid = 0;
    std::string nickName;
    int64_t iconID = 1;
    std::string avatar;
    int64_t helpTp = 0, queueTp = 0;          // kind of help, the queue
    int64_t bid = 0, techid = 0, equipid = 0; // what is being worked on, by kind
    int blv = 0, starLv = 0;
    int64_t curHp = 0, totalHp = 0;           // helped, to be helped
    int64_t reduceTime = 0;                   // s, each time
    bool isDone() const { return curHp >= totalHp; }
};

/// One side of an old battle, and the battle.
struct WarSide {
    int64_t aid = 0, teamId = 0;
    Uid uid = 0;
    std::optional<int64_t> objId, flag;
    std::string nname, abbr;
    int64_t iconID = 1;
    std::string avatar;
    int64_t sourcekid = 0;
};
struct WarRecord { WarSide atk, def; Uid winner = 0; int64_t time = 0; };

/// Who may not write on the alliance's board: a player or an alliance.
struct BlockEntry {
    Uid uid = 0;
    int64_t aid = 0;
    std::string nickName, abbr, aname;
    int64_t iconID = 1, flag = 0;
    std::string avatar;
};

// --- Coming and going ---

/// An alliance, or a legion of it, was founded or renamed; or the name was refused.
struct MESSAGE_ALLIACNE_CREATE_SUCCESS { std::string name; };
struct MESSAGE_ALLIANCE_CREATE_ERR_BACK { ErrCode err = 0; };
/// The player asked to join; took that back; was refused.
struct MESSAGE_ALLIACNE_APPLY_JOIN { int64_t aid = 0; };
struct MESSAGE_ALLIACNE_CANCEL_APPLY_JOIN { int64_t aid = 0; };
struct MESSAGE_ALLIANCE_APPLY_REJECT {};
/// The player left; his alliance is dissolved; he was expelled. The last one again, when the chat has forgotten the alliance.
struct MESSAGE_ALLIANCE_QUIT_SUCCESS {};
struct MESSAGE_ALLIANCE_DISMISS_SUCCESS {};
struct MESSAGE_ALLIACNE_BE_KICKED {};
struct MESSAGE_ALLIACNE_BE_KICKED_UI {};
/// His letter to all members is on its way.
struct MESSAGE_ALLIANCE_MAIL_ALL_SENT {};
/// The call to join was published.
struct MESSAGE_ALLIANCE_NOTICE_INVITE_SUCCESS {};

// --- Members and posts ---

/// Members changed, the player among them. `reload`: ask for the lists again; never in the answer to that.
struct MESSAGE_ALLIACNE_MEMBER_UPDATE { bool reload = false; };
struct MESSAGE_ALLIACNE_GET_MEMBER_LIST_SUCCESS { bool reload = false; };
/// Closes the dialog that shows this member.
struct MESSAGE_ALLIACNE_MEMBER_SETTING_CLOSE { Uid uid = 0; };
/// A post was given; asked for; taken away.
struct MESSAGE_ALLIANCE_OFFICIAL_APPOINT_BACK {};
struct MESSAGE_ALLIANCE_OFFICIAL_APPLY_BACK {};
struct MESSAGE_ALLIANCE_OFFICIAL_FIRE_BACK {};
/// Who donated how much.
struct MESSAGE_ALLIACNE_GET_DONATE_RANK_SUCCESS {};

// --- Finding alliances and players ---

/// A page of the list came: the first one has no error, the others any.
struct MESSAGE_ALLIACNE_GET_ALLIANCE_LIST_SUCCESS { ErrCode err = 0; };
struct MESSAGE_ALLIACNE_SEARCH_ALLIANCE_LIST_SUCCESS {};
/// The alliance that was asked for, or why not. Every screen hears it and takes only what it asked for itself.
struct MESSAGE_ALLIANCE_REQ_INFO_BACK { std::optional<Alliance> alliance; ErrCode err = 0; ClientData clientData; };
struct MESSAGE_ALLIANCE_REQ_INFO_FAIL_BACK { ErrCode err = 0; ClientData clientData; };
/// Players who could be invited.
struct MESSAGE_ALLIACNE_GET_INVITE_LIST_SUCCESS { PlayerPage data; };

// --- Settings and relations ---

enum class AllianceSetting { Name, RankNames, Language, Recruitment, Manifesto, Permissions, TerritoryColor };
struct MESSAGE_ALLIACNE_SETTINGS_SUCCESS { AllianceSetting setting = AllianceSetting::Name; };
struct MESSAGE_ALLIACNE_CHANGE_FLAG_SUCCESS {};
/// Also a new entry of the log.
struct MESSAGE_ALLIACNE_NOTICE_CHANGE_SUCCESS {};
/// Friends and enemies are known; invitations to become one; `curType` is the new relation with `aid`, if there is any.
struct MESSAGE_ALLIANCE_RELATION_GET_SUCCESS {};
struct MESSAGE_ALLIANCE_RELATION_INVITES_GET_SUCCESS {};
struct MESSAGE_ALLIANCE_RELATION_DATA_CHANGE { ErrCode err = 0; std::optional<int> curType; int64_t aid = 0; };
/// Black list and white list (`bwtype`): both are known; an alliance was added, removed.
struct MESSAGE_ALLIACNE_GET_BWLIST_SUCCESS {};
struct MESSAGE_ALLIACNE_ADD_BWLIST_SUCCESS { int64_t aid = 0; int bwtype = 0; };
struct MESSAGE_ALLIACNE_DEL_BWLIST_SUCCESS { int bwtype = 0; };

// --- Log, help, old battles ---

/// The log is known; an entry was added at its head.
struct MESSAGE_ALLIACNE_GET_LOG_SUCCESS {};
struct MESSAGE_ALLIACNE_LOG_ADD_SUCCESS {};
/// Requests for help changed.
struct MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS {};
/// A page of battles; `nextindex` asks for the next one.
struct WarHistoryPage { std::vector<WarRecord> msglist; std::optional<int64_t> nextindex; };
struct MESSAGE_ALLIANCE_GET_WAR_HISTORY_SUCCESS { WarHistoryPage historyList; };

// --- Message board (what is written there stands in chat.h) ---

/// Who may not write there is known; somebody was blocked or unblocked.
struct MESSAGE_ALLIACNE_GET_SHIELD_LIST_SUCCESS {};
struct MESSAGE_ALLIACNE_UNLOCK_SHIELD_SUCCESS {};
