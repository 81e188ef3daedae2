#pragma once
#include <optional>

#include "base/records/territory.h"
#include "state/realm/realm.h"

// What an alliance researches. Members fill the stars of a level, then an officer has the next one researched.

/// By its aid.
struct AllianceSciences {
    static constexpr std::string_view name = "allianceSciences";
    static constexpr size_t mostRecommended = 2;
    struct Progress {
        int level = 0, star = 0;
        int64_t point = 0;  // towards the next star
        KEPT(level, star, point)
    };
    struct Research {
        int64_t science = 0;  // 0: none runs
        int64_t seconds = 0, ends = 0;
        Uid officer = 0;
        KEPT(science, seconds, ends, officer)
    };
    std::map<int64_t, Progress> known;
    std::vector<int64_t> recommended;
    Research research;
    KEPT(known, recommended, research)
    void found(const Realm& realm, int64_t aid);
};

int researchedLevelOf(const Realm& realm, int64_t aid, int64_t science);
int64_t totalScienceLevelOf(const Realm& realm, int64_t aid);
bool isScienceOpen(const Realm& realm, int64_t aid, int64_t science);
bool takesDonations(const Realm& realm, int64_t aid, int64_t science);
Science describeScience(const Realm& realm, int64_t aid, int64_t science);

struct ResearchTime {
    int64_t usual = 0, now = 0;  // seconds; the second under the bonus that runs
};
ResearchTime researchTimeOf(const Realm& realm, Uid officer, int64_t science);

ErrCode donateToScience(Realm& realm, Uid lord, int64_t science, int tier);  // MESSAGE_ALLIACNE_DONATE_SUCCESS
ErrCode researchScience(Realm& realm, Uid officer, int64_t science);         // MESSAGE_ALLIANCE_STUDY_BACK
ErrCode recommendScience(Realm& realm, Uid officer, int64_t science, bool isRecommended);
