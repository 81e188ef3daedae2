#pragma once
#include <set>

#include "state/realm/save.h"

/// All that is due, in the order of its times. It remembers what changed since it was last saved, and can take that back.
class Agenda {
public:
    using Entry = std::pair<Due, DueEvent>;

    void load(std::map<DueEvent, Due> saved);
    /// What is set for these lords waits.
    void holdBack(std::set<Uid> absent);

    void set(const DueEvent& what, int64_t time);
    void cancel(const DueEvent& what) { change(what, {}); }
    std::optional<int64_t> when(const DueEvent& what) const;
    /// Whether anything is set for him.
    bool knows(Uid lord) const;
    bool hasDue(int64_t now) const { return !queue_.empty() && queue_.begin()->first.time <= now; }
    std::optional<int64_t> nextTime() const { return queue_.empty() ? std::nullopt : std::optional(queue_.begin()->first.time); }
    /// Removes the earliest.
    Entry takeNext();

    bool isChanged() const { return !saved_.empty(); }
    void collect(Save::Changes& changes) const;
    void accept() { saved_.clear(); }
    void takeBack();

private:
    std::optional<Due> find(const DueEvent& what) const;
    void change(const DueEvent& what, std::optional<Due> due);
    void put(const DueEvent& what, std::optional<Due> due);

    std::map<DueEvent, Due> all_;
    std::set<Entry> queue_;                         // those that don't wait
    std::map<DueEvent, std::optional<Due>> saved_;  // of those that changed
    std::set<Uid> absent_;
    int64_t lastTurn_ = 0;
};
