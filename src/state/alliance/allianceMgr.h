#pragma once
#include <optional>

#include "base/records/alliance.h"
#include "state/alliance/rules/engagements.h"
#include "state/ctrl.h"

/// The player's alliance, and every way into and out of it. Where no other answer is named it is MESSAGE_ALLIACNE_MEMBER_UPDATE.
class allianceMgr : public Ctrl {
public:
    int64_t getOwnAid() const;  // 0: none
    bool hasJoinAlliance(bool = true) const { return getOwnAid() != 0; }
    int64_t getOwnTeamID() const { return getOwnAid(); }
    std::optional<Alliance> getAlliance() const { return getAlliance(getOwnAid()); }
    std::optional<Alliance> getAlliance(int64_t aid) const;  // any; none for one that is dismissed
    std::optional<Alliance> getAllianceInfo() const { return getAlliance(); }
    int64_t getAllianceTotalBattle() const;
    std::string getNotice() const;
    /// The own title of a rank in any alliance; empty without one.
    std::string getRankName(int rank, int64_t aid) const;
    /// The members of any alliance. The officials' list is always there; R0 holds the applicants of his own.
    MemberLists getMemberList(int64_t aid) const;
    bool isLeader() const;
    std::optional<Tile> getLeaderPos() const;
    /// Marches that a rally may have, the leader's among them.
    int getAllianceBattlePeopleCount() const;
    std::vector<Uid> getApplyListByOfficialID(int official) const;

    // --- Coming and going

    /// Why he may not quit (gAPermission::QUIT) or dismiss it, or expel a member, hand over to him or take over from him.
    Refusal whyNot(int way, Uid member = 0) const;
    int64_t getAppliedAid() const;     // 0: no application of his is open
    int64_t getFoundingPrice() const;  // in gold
    /// MESSAGE_ALLIACNE_CREATE_SUCCESS, or MESSAGE_ALLIANCE_CREATE_ERR_BACK. Without a language it is the founder's.
    void reqCreateAlliance(const std::string& name, const std::string& abbr, const std::string& slogan, std::optional<int> lid = {});
    void reqJoinAlliance(int64_t aid);
    /// MESSAGE_ALLIACNE_APPLY_JOIN; later he is a member, or hears MESSAGE_ALLIANCE_APPLY_REJECT. It takes the place of an older one.
    void reqApplyJion(int64_t aid);
    void reqCancelApplyJoin(int64_t aid);  // MESSAGE_ALLIACNE_CANCEL_APPLY_JOIN
    void reqQuitAlliance();                // MESSAGE_ALLIANCE_QUIT_SUCCESS
    void reqDismissAlliance();             // MESSAGE_ALLIANCE_DISMISS_SUCCESS

    // --- Recruiting

    void reqInviteJoin(Uid uid);
    ErrCode whyNoNoticeInvite() const;
    void reqNoticeInvite();  // for gold: MESSAGE_ALLIANCE_NOTICE_INVITE_SUCCESS
    void reqAgreeApplication(Uid uid);
    void reqRejectApplication(Uid uid);

    // --- Members

    /// By one, from the rank that the player has read.
    void reqPromoteMember(Uid uid, int from);
    void reqDemoteMember(Uid uid, int from);
    void reqExpelMember(Uid uid);
    void reqDemiseAlliance(Uid uid);  // hands the leadership over
    void reqReplaceLeader(Uid uid);   // for gold
    /// To `pos` (gInviteMoveCityType::EXACT), or near the player's city (BLUR).
    void reqInviteMoveCity(Uid uid, std::optional<Tile> pos, int kind);

    /// Title and text, to each of them in private: MESSAGE_ALLIANCE_MAIL_ALL_SENT.
    void reqSendAllianceAllMail(const std::string& title, const std::string& content);

    // --- Posts

    void reqAppointAllianceOfficial(Uid uid, int official);  // MESSAGE_ALLIANCE_OFFICIAL_APPOINT_BACK
    void reqApplyAllianceOfficial(int official);             // MESSAGE_ALLIANCE_OFFICIAL_APPLY_BACK
    void reqFireAllianceOfficial(int official, Uid holder);  // MESSAGE_ALLIANCE_OFFICIAL_FIRE_BACK
};
