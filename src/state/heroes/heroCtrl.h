#pragma once
#include <optional>
#include <vector>

#include "base/records/heroes.h"
#include "base/records/troops.h"
#include "state/ctrl.h"

/// The player's heroes. MESSAGE_SERVER_HERO_NOTICEDEFEND tells that some came, left or are back.
class heroCtrl : public Ctrl {
public:
    using Ids = std::vector<int64_t>;

    std::vector<Hero> getHeroList() const;                  // the strongest first
    std::optional<Hero> getHeroInfoByID(int64_t id) const;  // none: he isn't his
    int64_t getHeroPower(int64_t id) const;
    double getHeroHuntingRate(int64_t id) const;  // multiplies the scores of a hunt
    Ids getNoHaveHerosListByRule() const;         // who are still to come, the next first

    Ids getLieutenants() const;
    Ids getArtifacts() const;  // the best last
    int getSlotCount() const;  // heroes who lead one march
    // The best for a march that leaves now, or for any other line-up.
    HeroList getBestHeroes(bool forMarch) const;
    ArmsInfo getBestArms(bool forMarch) const;
    // Also of lieutenants and artifacts.
    int getState(int64_t id) const;  // a gHeroState, HERO_STATE_DEFEND for whoever defends the city now
    bool isAtHome(int64_t id) const;

    /// By position; 0 where a hero has no lieutenant.
    struct Split {
        Ids heroes, lieutenants;
    };
    Split getHeroAndLieutenant(const HeroList& heroList) const;

    bool isDefendEmptySite() const;
    Ids getHeroInCastleNotDefend() const;
};
