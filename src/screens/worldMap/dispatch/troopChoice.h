#pragma once
#include <algorithm>
#include <map>
#include <vector>

#include "base/records/ids.h"

/// How many of each kind of troops are chosen: never more than there are, and together never more than fit.
class TroopChoice {
public:
    using Counts = std::map<ItemId, int64_t>;
    struct Kind {
        ItemId armyid = 0;
        int64_t armycount = 0, curCount = 0;  // at hand, chosen
    };

    /// What is chosen stays, as far as it can.
    void setTroops(const Counts& atHand);
    /// The same with his whole army, also those who march or lie wounded. True when some of the choice had to go.
    bool setWholeArmy();
    void setCapacity(int64_t capacity);
    /// The same, but where less fits, all kinds give up the same share.
    void shrinkTo(int64_t capacity);
    /// The same, but what is chosen stays, also beyond it: the player is told when he wants to go.
    void allow(int64_t capacity) { capacity_ = std::max<int64_t>(0, capacity); }
    /// As near to that count as is possible beside the others.
    void choose(ItemId id, int64_t count);
    /// Only soldiers of these counts, the highest levels first.
    void chooseOnly(const Counts& counts);
    /// All that fit, in the order of a gSoldierSelectType.
    void fill(int selectType);
    /// All that still fit beside what is chosen, the highest levels first.
    void fillUp();
    /// A preset of those counts: all kinds give up the same share when it is too large, and what that leaves open is filled up. Of a kind
    /// of which there are too few none go.
    struct Fitted {
        double share = 1;
        bool lacksSome = false;
    };
    Fitted choosePreset(const Counts& counts);
    /// So many per cent of each kind, rounded up, or as many as fit. Gives the share that does.
    int chooseShare(int percent);

    const std::vector<Kind>& kinds() const { return kinds_; }  // the highest levels first
    Counts chosen() const;
    int64_t total() const;
    int share() const;  // the least one for which chooseShare() gives as many
    int64_t capacity() const { return capacity_; }

private:
    int64_t atHand() const;

    std::vector<Kind> kinds_;
    int64_t capacity_ = 0;
};
