#pragma once
#include <optional>
#include <vector>

#include "base/records/itemStack.h"
#include "base/records/queues.h"
#include "state/ctrl.h"

/// The player's timed work: one running queue for each type.
class queueCtrl : public Ctrl {
public:
    std::optional<Queue> queryQueue(int64_t type) const;  // none when nothing runs
    /// 0 when nothing runs. A countdown asks this each second: items, gold and allies shorten the work while it is shown.
    double secondsLeft(int64_t type) const;
    int64_t getBuilderStay() const;  // seconds for which the second builder is still rented; 0: he isn't
    bool isNeedReqHelp(int64_t type) const;
    static bool isHospitalQueue(int64_t type);
    /// With so many seconds less it still ends too late to be of use: whoever is healed for a war can only fight in that, and its end heals
    /// all for nothing.
    static bool isTooLate(const Queue& queue, int64_t saved);
    /// The gAbbrSpeedUpType of the items that shorten such a queue, 0 for none.
    static int getSpeedUpType(int64_t type);
    /// Whether items of one gAbbrSpeedUpType shorten work of another. Those for any work do, except for digs.
    static bool shortens(int items, int work);
    /// The longest that they shorten now.
    std::optional<Queue> longestWorkFor(int items) const;
    /// Seconds at the end of such work that are free; 0: none.
    static int64_t getFreeTime(int64_t type);
    static bool isFree(const Queue& queue);
    /// To finish it now; 0 when that is free.
    static int64_t getSpeedUpGold(const Queue& queue);

    static int64_t secondsSavedBy(ItemId speedUp);
    /// Those of them that `seconds` of work really take; what they don't need stays in the bag.
    static std::vector<ItemStack> neededSpeedUps(std::vector<ItemStack> items, int64_t seconds);

    /// `kind` is a SPEEDUP_TYPE, `items` those used for it. MESSAGE_ITEM_SPEED_UP_BACK; a finished queue ends as if its time had run out.
    void speedUpQueueReq(int64_t type, int kind, std::vector<ItemStack> items = {});
    /// MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END with the operation CANCLE.
    void cancelQueueReq(int64_t type);
    /// Nothing is kept here that could be forgotten.
    void removeQueue(int64_t) {}
};
