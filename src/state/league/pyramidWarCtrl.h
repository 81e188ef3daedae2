#pragma once
#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/records/league.h"
#include "state/ctrl.h"

/// The Pyramid League: where its seasons stand, and the legions of the player's alliance. The earlier screens see an alliance where the
/// others see its legions; there it is its first one.
class pyramidWarCtrl : public Ctrl {
public:
    // --- Where the league stands. MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE after each change.

    int pyramidWarOpenState() const;  // gPyramidWarOpenState
    int curSeasonType() const;        // gSeasonType
    int getPyramidWarSeasonType() const { return curSeasonType(); }
    int regularSeasonState() const;   // gRegularSeasonState
    int pinnacleSeasonState() const;  // gPinnacleSeasonState
    int curMatchType() const;         // gPinnacleMatchType
    int peakSeasonNo() const;         // of the pinnacle season, from 1; while none is announced (NOT_OPEN) of the last one
    int64_t seasonStartTime() const;  // when it begins
    int applyLegionNum() const;       // that take part in it
    int64_t regularEndTime() const;   // of the regular season
    bool isPinnacleNear() const;      // it opens within a week
    /// Seconds left of that state of either season; before the pinnacle season opens, WAIT_OPEN counts down to it, and GROUP_LIST_WILL_SHOW
    /// counts to its lists. None for a state that doesn't run.
    std::optional<int64_t> getLeftTime(int state) const;
    bool isLastRound(int state) const;                // after that state no other sign-up of the regular season follows
    int getRegularSeasonApplyMaxAllianceNum() const;  // legions that one time takes

    // --- The alliance's legions. MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE after each change.

    /// The one at place n has legionIndex n + 1. Empty without an alliance.
    std::vector<Legion> getLegionInfoList() const;
    std::optional<Legion> getOwnLegion() const;     // to which the player belongs
    std::optional<Legion> getOwnPBLLegion() const;  // the same while it takes part in the pinnacle season
    bool isFightingInPlayoffs() const;              // his legion, in a match that has begun
    std::optional<Legion> getOwnMark() const;       // the same while it has a battle ahead or a season to fight: for whom he fights
    /// gLegionRights; without an index the best that he has for any.
    int getGroupManagerRank(std::optional<int> legionIndex = {}) const;
    bool isGroupCaptain(int legionIndex) const;
    bool mayJoinLegions(Uid member) const;  // by his castle and his time in the alliance
    bool checkLeftLegionNum() const;        // another legion can be founded
    /// That legion, or that alliance, is one of those that choose a time now, or have.
    bool isCanApplyByAid(int64_t id) const;
    int64_t pblPoint() const;  // the player's points of the pinnacle season

    /// MESSAGE_ALLIACNE_CREATE_SUCCESS or MESSAGE_ALLIANCE_CREATE_ERR_BACK, for a new name too.
    void reqCreateLegion(const std::string& name);
    /// Without `send` it only asks whether the name will do; the answer is MESSAGE_ALLIANCE_CREATE_ERR_BACK when it won't. Without an id it
    /// is for a new legion.
    void newSetLegionNameReq(std::optional<int64_t> legionId, const std::string& name, bool send);
    void newAppointReq(int64_t legionId, Uid uid);  // one who belongs to no legion yet
    void newCancelAppointReq(int64_t legionId, Uid uid);
    void newSetLegionCaptainReq(int64_t legionId, Uid uid);
    void newCancleLegionCaptainReq(int64_t legionId);
    /// MESSAGE_SERVER_PYRAMIDBATTLE_IMPRINT_BACK.
    void sendGetImprint();

    // --- The regular season

    /// MESSAGE_SERVER_PYRAMIDBATTLE_APPLYTIMEBACK: a count for each time.
    void regularSeasonGetApplyInfoReq();
    /// MESSAGE_SERVER_PYRAMIDBATTLE_APPLY_BACK, accepted or not.
    void newRegularSeasonApplyReq(int64_t legionId, int number);
    /// MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK, of both seasons; the other pairs: MESSAGE_SERVER_PYRAMIDBATTLE_OTHEROPPOINFOBACK.
    void regularSeasonGetMatchAllianceInfoReq();
    void regularSeasonGetMatchTotalInfoReq();
    /// MESSAGE_SERVER_PYRAMIDBATTLE_TOTTAL_RANK_BACK: the places of those legions; a page of the ranking.
    void newQueryLegionlistRankDataReq(const std::vector<int64_t>& legionIds);
    void newQueryLegionTotalRankReq(int first, int count);

    // --- The pinnacle season

    /// MESSAGE_SERVER_PYRAMIDBATTLE_PBL_APPLY_BACK, accepted or not.
    void newApplyPinnacleSeasonReq(int64_t legionId);
    void newDrawGroupPinnacleReq(int64_t legionId);          // its area
    void newDrawFinallistsCompetitionReq(int64_t legionId);  // its place in the bracket
    /// MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_DRAW_BACK.
    void newAreaGroupDataReq(int area);
    BracketResult battleResult() const;
    std::set<int64_t> top16Group() const;                   // legions admitted to the bracket
    std::map<int64_t, DrawnLegion> top16GroupInfo() const;  // by id
    /// MESSAGE_SERVER_PYRAMIDPOSTSEASON_WATCHLIST, of the bracket and of the playoffs.
    void getWatchList();

    // --- The hall of honour. What wasn't asked for yet is null; MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK when it is there.

    void newGloryRankReq(int type, int season);  // gGloryRankTypeDef
    const std::vector<GloryLegion>* getPBLHistoryRank(int type, int season) const;
    const std::vector<GloryPlayer>* getPBLHistoryStars(int season) const;  // ALSTAR_PLAYER
    const std::vector<GloryLegion>* getPBLHistoryTop16Group(int season) const { return getPBLHistoryRank(4, season); }
    /// MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_MEMBER_BACK.
    void queryGrloryLegionMemberSumReq(int64_t kid, int64_t legionId, int season);
    const std::vector<PlayerCard>* getPBLHistoryGroupMemberSum(int season, int64_t legionId) const;  // the strongest first
    std::optional<std::string> checkContent(const GloryLegion& legion, int season) const;            // its declaration
    std::optional<std::string> checkContent(const GloryPlayer& player, int season) const;
    bool checkPadise(const GloryPlayer& player) const;  // he has had the player's praise today, or is himself
    void pinnaclePraiseInitReq();                       // has nothing to load: whom he has praised is known since the login
    void pinnaclePraisePraisedReq(Uid uid, int season);
    /// MESSAGE_SERVER_PYRAMIDBATTLE_PBL_HONOR_EDIT_BACK; a player's also MESSAGE_SERVER_PYRAMIDBATTLE_PBL_GET_RANK_BACK.
    void setLegionContentReq(int season, const std::string& text, int64_t legionId);
    void setPlayerContentReq(int season, const std::string& text, int64_t legionId);

    // --- The battle

    /// MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL, or MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLE.
    ErrCode whyNotEnter() const;
    void pyramidwarEnterReq();
    std::optional<int64_t> getReturnTime() const;  // when he may enter again after he has left it; none: no more
    /// How his last battle went, until it has been seen.
    std::optional<LeagueResult> getWarResult() const;
    void resetPyramidWarEnd();

    // --- The earlier screens' season. MESSAGE_SERVER_PYRAMIDBATTLE_ALLIANCEQUIT when the player's alliance is gone.

    int regularSeasonAllianceState() const;              // gRegularSeasonAllianceState
    std::optional<int64_t> getAllianceLeftTime() const;  // s of that state
    int applyRegularSeasonCount() const;                 // seasons that the alliance has joined
    bool isAllianceOldEnough() const;                    // to sign up
    /// Answers a gRegularSeasonRankReqType: ..._RANKINFOBACK with the tag, ..._SEARCHINFOBACK, ..._MYKINGDOMRANKINFOBACK, or
    /// ..._SEARCHINFOERR.
    void regularSeasonGetRankReq(int kind, const LeagueRankQuery& query = {}, const std::string& tag = {});
    /// ..._SIGNUPSUCCESS or ..._SIGNUPFAIL, for the playoffs too.
    void regularSeasonApplyReq(int number);
    /// ..._HISTORYLISTBACK.
    void regularSeasonGetBattleRecordReq();
    /// ..._APPOINTINFOBACK; then ..._MANAGERCALLBACK or ..._MANAGERCALLBACKERR.
    void pyramidwarGetAppointInfoReq();
    void pyramidwarAppointReq(Uid uid);
    void pyramidwarCancelAppointReq(Uid uid);

    // --- The playoffs, of alliances

    int playoffsState() const;            // gPinnacleSeasonState; 0: none are held. A pinnacle season never runs meanwhile
    int postSeasonAllianceState() const;  // gPinnacleSeasonAllianceState
    int pinnacleRound() const;            // rounds that were reached, 0 to 5
    void postSeasonApplyReq(const std::vector<int>& numbers);
    std::string findPostSeasonKnockoutGroup(int64_t aid) const;  // "A" to "D"; empty: it takes no part
    using PlayoffMatch = std::array<PlayoffEntrant, 2>;
    std::array<PlayoffMatch, 4> getPostSeasonKnockoutMatchInfo(const std::string& group) const;
    using PlayoffPairs = std::map<std::string, std::array<int64_t, 2>>;  // by "A" and "B": aids, 0 for none
    PlayoffPairs getSemifinals() const;
    PlayoffPairs getFinal() const;             // B: for the third place
    int64_t getBattleTime(int64_t aid) const;  // when it begins, 0: no battle
    int64_t getBattleEnd(int64_t aid) const;
    std::optional<LeagueAlliance> getPostSeasonAllianceInfo(int64_t aid) const;
    bool getIsPromote(int round, int64_t aid) const;  // it has won that round
    bool getPostSeasonAidIsKnockout(int64_t aid) const;
    int getPostSeasonTop3Rank(int64_t aid) const;        // 1 to 3; 0: none of them
    std::map<int, LeagueAlliance> top4Alliance() const;  // of the last playoffs, by place
    /// MESSAGE_SERVER_PYRAMIDPOSTSEASON_HONOURHISTORY.
    void getHonourHistoryList();

    // Gifts that the first three alliances give to players.
    int postSeasonGiftSendCount() const;
    bool isGiftTime() const;  // for a day after the final
    std::set<Uid> postSeasonGiftSendRecord() const;
    /// MESSAGE_SERVER_PYRAMIDPOSTSEASON_POSTSEASONGIFT.
    void sendPostSeasonGiftReq(const std::vector<Uid>& uids);

private:
    static ErrCode answerStars(Realm& realm, ErrCode err, int season);

    std::map<std::pair<int, int>, std::vector<GloryLegion>> glory_;  // by kind and season
    std::map<int, std::vector<GloryPlayer>> stars_;
    std::map<std::pair<int, int64_t>, std::vector<PlayerCard>> gloryMembers_;  // by season and legion
};
