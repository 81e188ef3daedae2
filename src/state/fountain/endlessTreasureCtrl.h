#pragma once
#include <optional>
#include <vector>

#include "base/constants/wholeDefineEvent.h"
#include "engine/store/kept.h"
#include "state/ctrl.h"

/// One of the player's four places for treasures.
struct EndlessTreasure {
    int64_t tID = 0;                            // 0: the place is empty
    int status = gEndlessTreasureStatus::NONE;  // gEndlessTreasureStatus
    KEPT(tID, status)
};

/// The treasures that wishes brought: one is dug for at a time, in the queue endless_treasure_queue, and one may wait for its end. Places
/// count from 1. Every change posts MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH.
class endlessTreasureCtrl : public Ctrl {
public:
    static constexpr int places = 4;
    static constexpr ItemId speedUpItem = 510701;

    std::vector<EndlessTreasure> getAllTreasureInfo() const;  // of all places
    EndlessTreasure getTreasureInfoByIndex(int slot) const;
    int getTreasureStatus(int slot) const { return getTreasureInfoByIndex(slot).status; }
    int getTreasureSetNum() const;  // held

    struct Placed {
        EndlessTreasure data;
        int slot = 0;
    };
    std::optional<Placed> getDigTreasureInfo() const { return firstThatIs(gEndlessTreasureStatus::DIG); }
    std::optional<Placed> getQueueTreasureInfo() const { return firstThatIs(gEndlessTreasureStatus::QUEUE); }
    bool isHaveDigTreasure() const { return getDigTreasureInfo().has_value(); }
    bool isHaveRewardTreasure() const { return firstThatIs(gEndlessTreasureStatus::REWARD).has_value(); }
    /// Another one is being dug for; another one waits for its end.
    bool isUnableDig(int slot) const { return isOther(getDigTreasureInfo(), slot); }
    bool isUnableQueue(int slot) const { return isOther(getQueueTreasureInfo(), slot); }

    void reqDig(int slot);
    void reqStopDig(int slot);             // what was dug is lost
    void reqJoin(int slot);                // waits for the end of the running dig
    void reqCancel(int slot);              // waits no more
    void reqReward(int slot, int choice);  // 1 to 3
    void reqRemove(int slot);              // throws it away

private:
    std::optional<Placed> firstThatIs(int status) const;
    static bool isOther(const std::optional<Placed>& placed, int slot) { return placed && placed->slot != slot; }
};

/// A treasure by chance, into the first free place. None when all are taken.
std::optional<int64_t> gainTreasure(Realm& realm, Uid lord);
