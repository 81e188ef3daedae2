#pragma once
#include <map>
#include <optional>
#include <vector>

#include "base/records/army.h"
#include "state/ctrl.h"

/// The heroes in the player's military fortress. Each request is answered by MESSAGE_MILITARY_FORTRESS_REFRESH.
class militaryFortressCtrl : public Ctrl {
public:
    using Ids = std::vector<int64_t>;
    using Buffs = std::vector<FortressBuff>;

    bool isOpen() const;
    std::map<int, int64_t> getHeroList(int fortessType, int campType) const;  // by place, from 1 on
    std::optional<int64_t> getHeroID(int fortessType, int campType, int pos) const;
    bool isHeroInGarrison(int64_t heroID) const { return getChoosedHeroInfo(heroID).has_value(); }
    std::optional<FortressPlace> getChoosedHeroInfo(int64_t heroID) const;  // where he serves
    /// Heroes of the fortress's class: first who is free, then who serves already, then who can't. The strongest first.
    Ids getChooseHeroList(int fortessType, int campType, int pos) const;

    Buffs getBuffList(int fortessType, int campType) const;
    Buffs getCampBuffList(int campType) const;  // of all fortresses
    /// What the hero would give there, better or worse than the other one; nothing for hero 0.
    Buffs getBuffByHeroPos(const FortressPlace& place, int64_t oldHeroID = 0) const;

    void reqMilitaryFortessInit();
    void reqMilitaryFortessSetHero(const FortressPlace& place);
    void reqMilitaryFortessCancelHero(const FortressPlace& place);
    /// Asks for the buffs of the leader and the members of an allied rally, by that leader's march.
    void reqMilitaryFortessQueueBuffList(int64_t queueID);
};
