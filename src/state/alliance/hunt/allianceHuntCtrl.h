#pragma once
#include "base/records/hunt.h"
#include "state/ctrl.h"

/// The player in his alliance's hunt.
class allianceHuntCtrl : public Ctrl {
public:
    HuntData getHuntData() const;
    int64_t getAwardPoint() const;  // for beating the rival of the running battle
    /// `uid` 0: a robot; `heroID` 0: none. MESSAGE_ALLIANCE_HUNT_CHALLENGE_SUCCESS or _FAILED.
    void reqChallenge(Uid uid, int64_t heroID, int times);
    /// What one bolt hit.
    void reqHit(const std::vector<HuntHit>& hitInfo);
    void reqExit();                                // MESSAGE_ALLIANCE_HUNT_BATTLE_END
    std::vector<int64_t> getGuideHistory() const;  // heroes who have led a hunt today: each leads one
    int getCheckChanllengeTimes() const;           // hunts that are left today

    void reqQueryRank();  // MESSAGE_ALLIANCE_HUNT_RANK_DATA_SUCCESS or _FAILED
    HuntRanking getRankData() const;

    int64_t getHuntingPoint() const;
    ItemId getHuntingPointItemID() const;
    int64_t getBought(int shopIndex) const;     // purchases of this week
    bool hasAnyExchange() const;                // he can pay for something that isn't sold out
    void reqBuy(int shopIndex, int64_t count);  // MESSAGE_ALLIANCE_HUNT_BUY_SUCCESS or _FAILED
};
