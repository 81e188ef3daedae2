/*
 * Flattens the days of a log into one run of items, a header followed by its entries, and tracks
 * how many of them are loaded. Each item gets a fresh id from lastId_, which reset() doesn't
 * restart, so ids aren't used twice.
 */
#include "screens/alliance/logFeed.h"

#include "state/alliance/allianceLog.h"

namespace {
constexpr int LogLoadCountOnce = 20, leastOfAPage = LogLoadCountOnce - 1;
}

void LogFeed::reset(const std::vector<AllianceLogDay>& days) {
    items_.clear();
    for (const AllianceLogDay& day : days) {
        items_.push_back({.id = ++lastId_, .time = day.key});
        for (const AllianceLogRef& entry : day.data) items_.push_back({.id = ++lastId_, .log = entry});
    }
    loaded_ = std::min(LogLoadCountOnce, int(items_.size()));
}

void LogFeed::mergeNewest(const std::vector<AllianceLogDay>& days) {
    if (days.empty()) return;
    const AllianceLogDay& today = days.front();
    removeReplacedBy(*today.data.front());

    const bool hasItsDay = isHeader(0) && at(0).time == today.key;
    // A new header is needed if nothing is left or the top one belongs to the day before.
    // Otherwise the top header stays and only takes the new key.
    if (!hasItsDay && (items_.empty() || days.size() == 1 || at(0).time == days[1].key)) insert(0, {});
    at(0).time = today.key;
    insert(1, {.log = today.data.front()});
}

/// A page never ends on a header.
void LogFeed::loadPage() {
    // Adds 19 items, then goes on while the last is a header: 20 become 39, or 40 if the 39th is
    // one.
    for (int count = 0; hasMore() && (count < leastOfAPage || isHeader(loaded_ - 1)); ++count) ++loaded_;
}

void LogFeed::insert(int index, Item item) {
    item.id = ++lastId_;
    items_.insert(items_.begin() + index, std::move(item));
    ++loaded_;
}

void LogFeed::erase(int index) {
    items_.erase(items_.begin() + index);
    if (index < loaded_) --loaded_;
}

void LogFeed::removeReplacedBy(const AllianceLog& newest) {
    const auto replaced = std::ranges::find_if(items_, [&](const Item& item) { return item.log && takesPlaceOf(newest, *item.log); });
    if (replaced == items_.end()) return;
    const auto index = int(replaced - items_.begin());
    erase(index);
    // After the erase, `index` is the item that followed.
    const bool wasAloneInItsDay = isHeader(index - 1) && (index == std::ssize(items_) || isHeader(index));
    if (wasAloneInItsDay) erase(index - 1);
}
