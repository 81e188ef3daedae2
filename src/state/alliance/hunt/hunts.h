#pragma once
#include "base/records/hunt.h"
#include "state/kingdom/periods.h"

// The alliance's hunt: a lord challenges another hunter, has 90 seconds to beat his best battle, and earns hunting points.

/// What a lord has hunted. By his uid.
struct Hunter {
    static constexpr std::string_view name = "hunter";
    struct Today {
        int challenges = 0;
        int64_t points = 0;
        std::vector<int64_t> guides;  // heroes who have led a hunt
        KEPT(challenges, points, guides)
    };
    Renewed<Today, Period::Day> today;
    std::map<int64_t, int64_t> best;                       // battle of each day, as long as it ranks
    Renewed<std::map<int, int64_t>, Period::Week> bought;  // by shopIndex
    KEPT(today, best, bought)
};

/// The battle that a lord is in. By his uid.
struct HuntBattle {
    static constexpr std::string_view name = "huntBattle";
    int64_t began = 0;
    int times = 1;                  // challenges spent on it, which multiply its points
    int64_t rate = 1000;            // of the hero who leads it, in per mille
    int64_t target = 0, award = 0;  // the score to beat, and what that brings
    int arrows = 0;
    int headshots = 0, freeBolts = 0;  // towards the next rapid fire; what is left of the last one
    int64_t kills = 0;                 // points
    std::vector<HuntSpawn> prey;       // with the hit points that are left
    KEPT(began, times, rate, target, award, arrows, headshots, freeBolts, kills, prey)
    int64_t score() const;
};

/// The best battles of the last days, of all members of his alliance; robots fill it up.
HuntRanking huntRankingFor(const Realm& realm, Uid lord);
int huntsLeft(const Realm& realm, Uid lord);  // today
/// What hunting points can still buy him: purchases of that entry this week.
int64_t huntPurchasesLeft(const Realm& realm, Uid lord, int shopIndex);
bool mayBuyWithHuntPoints(const Realm& realm, Uid lord);

/// `rival` 0: a robot; `hero` 0: nobody leads the hunt. A battle that he has left is counted first.
ErrCode beginHunt(Realm& realm, Uid lord, Uid rival, int64_t hero, int times);
/// One bolt has landed. What can't have been hit doesn't count.
ErrCode hitPrey(Realm& realm, Uid lord, const std::vector<HuntHit>& hits);
/// MESSAGE_ALLIANCE_HUNT_BATTLE_END.
ErrCode endHunt(Realm& realm, Uid lord);
ErrCode buyWithHuntPoints(Realm& realm, Uid lord, int shopIndex, int64_t count);
