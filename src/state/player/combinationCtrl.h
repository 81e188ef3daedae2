#pragma once
#include <array>
#include <optional>
#include <string>

#include "base/records/player.h"
#include "state/ctrl.h"

/// Saved outfits of the lord: each names a panel of war gems and a line-up of the wall, which one tap puts on together.
class combinationCtrl : public Ctrl {
public:
    enum COMBINATION_TYPE { WAR_GEM = 1, DEFEND = 4, COMBINATION };
    static constexpr std::array kinds{WAR_GEM, DEFEND};  // of which an outfit names a set
    static constexpr int mostSets = 6;
    static constexpr int longestName = 12;
    static constexpr int64_t lordLevelFor(int64_t set) { return (set - 1) * 5 + 1; }  // from which a set of gems is open
    static int64_t setOf(const Combination& sets, int kind);                          // 0: none

    std::optional<Combination> getCombinationData(int64_t index) const;
    std::string getSetName(int kind, int64_t set) const;
    /// A defence is open once somebody stands in it.
    bool checkSetUnLock(int kind, int64_t set) const;
    /// What the change to other war gems costs now.
    struct Mithril {
        int64_t count = 0, held = 0;
        int64_t missing() const { return std::max<int64_t>(0, count - held); }
    };
    Mithril getUseCost(int64_t index) const;

    /// MESSAGE_REFRESH_COMBINATION.
    void reqCombinationSet(int64_t index, const Combination& sets);
    /// The same; for a set of gems also MESSAGE_UI_WARGEM_RENAME. An empty name gives it its number again.
    void reqSetRename(int kind, int64_t set, const std::string& name);
    /// The same. Mithril that is missing is paid with gold, up to what the player confirmed. Nobody is kept from his gems by a line-up that
    /// he has emptied since: the wall keeps the one that it has.
    void reqCombinationUse(int64_t index, int64_t confirmedGold = 0);
};
