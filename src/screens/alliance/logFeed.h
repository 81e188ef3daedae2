#pragma once
#include <deque>

#include "base/records/alliance.h"

/// The alliance's log as its list shows it: days and their entries from the newest down, of which the first so many are loaded.
class LogFeed {
public:
    struct Item {
        uint64_t id = 0;
        std::string time;    // of a day's header
        AllianceLogRef log;  // null in a header
        float itemH = 0;     // once it was measured
    };

    void reset(const std::vector<AllianceLogDay>& days);
    /// Takes the entry that has just come to the head of `days`. It may take the place of an older one.
    void mergeNewest(const std::vector<AllianceLogDay>& days);
    void loadPage();

    int loaded() const { return loaded_; }
    bool hasMore() const { return loaded_ < std::ssize(items_); }
    Item& at(int index) { return items_[size_t(index)]; }

private:
    void insert(int index, Item item);
    void erase(int index);
    void removeReplacedBy(const AllianceLog& newest);
    bool isHeader(int index) const { return index >= 0 && index < std::ssize(items_) && !items_[size_t(index)].log; }

    std::deque<Item> items_;
    int loaded_ = 0;
    uint64_t lastId_ = 0;
};
