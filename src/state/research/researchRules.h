#pragma once
#include <vector>

#include "state/realm/realm.h"
#include "state/research/technologyltCtrl.h"

// The realm's side of the player's research. Screens show the same bill that the realm collects.

struct City;

/// What one level costs him now.
struct ResearchBill {
    struct Line {
        ItemId id = 0;
        bool isResource = false;
        int64_t full = 0, due = 0;  // before and after the lucky blessing
        int64_t held = 0;
        int64_t missing() const { return std::max<int64_t>(0, due - held); }
    };
    std::vector<Line> lines;
    int64_t seconds = 0;

    int64_t goldForMissing() const;
    int64_t goldAtOnce() const;  // for what is missing and for the time
};
ResearchBill billFor(const Realm& realm, const technologyltCtrl::Level& level);
int64_t researchSpeedOf(const Realm& realm);  // per mille faster, by his college and bonuses
int64_t researchTime(const Realm& realm, int64_t seconds);

int mostStarsOf(const City& city, int64_t bid);
/// Buildings, stars and technologies: those of the level, and those that open its tree.
bool meetsRequirements(const Realm& realm, const technologyltCtrl::Technology& technology, const technologyltCtrl::Level& level);

/// All that the college teaches, or all that can be studied anywhere.
bool hasResearchedAll(const Realm& realm, Uid lord, bool anywhere = false);

enum class ResearchPay { Goods, MissingWithGold };
ErrCode beginResearch(Realm& realm, int64_t tid, ResearchPay pay);
/// Also beside a running research. Free where the work is short and nothing is missing.
ErrCode researchAtOnce(Realm& realm, int64_t tid);
/// Paid now; it begins when the college's running research ends.
ErrCode putResearchInLine(Realm& realm, int64_t tid, ResearchPay pay);
ErrCode takeResearchOutOfLine(Realm& realm, int64_t queueType);  // all that was paid comes back
