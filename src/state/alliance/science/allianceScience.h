#pragma once
#include <optional>

#include "base/records/queues.h"
#include "base/records/territory.h"
#include "state/alliance/science/prosperity.h"
#include "state/ctrl.h"

/// What the player's alliance researches, how it prospers, and what he gives for both. allianceltCtrl has what the tables say.
class allianceScience : public Ctrl {
public:
    // --- Sciences

    Science getScienceData(int64_t id) const;
    bool takesDonations(int64_t id) const;
    std::vector<Science> getRecommendList() const;                // two at most
    std::map<int, std::vector<Science>> getScienceGroup() const;  // the open ones, by number
    struct NextGroup {
        std::vector<int64_t> ids;  // empty: all are open
        int64_t needLv = 0;        // the total level that opens it
    };
    NextGroup getNextGroupSciIDList() const;
    int64_t getCurSciTotalLv() const;
    struct TechTime {
        int64_t usual = 0, now = 0;  // seconds; the second under the bonus that runs
    };
    TechTime getScienceTechTime(int64_t id) const;
    /// What all sciences together add to a gAScienceType.
    int64_t getScienceAddValue(int type) const;
    /// SCIENCE_RESEARCH_QUEUE, with the science as its technologyID, or SCIENCE_DONATE_QUEUE. None when nothing runs.
    std::optional<Queue> queryQueue(int type) const;

    // Shares of a donation's honour and points that a running bonus adds.
    double getDonateHonorAdd() const;
    double getDonateScoreAdd() const;

    void reqResearchSci(int64_t id);          // MESSAGE_ALLIANCE_STUDY_BACK, and _END when it is done
    void reqDonateSci(int64_t id, int tier);  // MESSAGE_ALLIACNE_DONATE_SUCCESS, and perhaps MESSAGE_ALLIANCE_CONTRIBUTE_DOUBLE
    void reqCleanDonateSciCD();               // for gold: MESSAGE_ALLIACNE_DONATE_CD_CLEAN_SUCCESS
    void reqAddRecommendSci(int64_t id);      // MESSAGE_ALLIANCE_SCIENCE_ADD_RECOMMEND_SUCCESS
    void reqRemoveRecommendSci(int64_t id);   // MESSAGE_ALLIANCE_SCIENCE_REMOVE_RECOMMEND_SUCCESS

    // --- Prosperity

    bool isProsperityUnlock() const;
    int64_t getProsperity() const;
    int64_t getPopularity() const;  // 10000 is a full bar
    int64_t getProsperityRewardsCount() const;
    int64_t getProsperityRemainCount() const;  // donations left today
    using Property = ProsperityBonus;
    std::vector<Property> getPropertyList() const;
    struct NextLevel {
        int64_t from = 0;
        std::optional<Property> member, alliance;
    };
    std::optional<NextLevel> getProsperityNextProperty(int64_t prosperity) const;  // none at the top
    bool isDonatePopularityLock() const;
    int64_t getDonatePopularityRemainTime() const;

    void reqDonatePopularity(int tier);  // MESSAGE_ALLIANCE_PROSPERITY_REFRESH, and perhaps MESSAGE_ALLIANCE_CONTRIBUTE_DOUBLE
    void reqCleanDonatePopularityCD();   // for gold: MESSAGE_ALLIANCE_PROSPERITY_CLEAN_CD
    void reqReceiveProsperityReward();   // all of them: MESSAGE_ALLIANCE_PROSPERITY_CHANGE

private:
    static int64_t ownAid();
};
