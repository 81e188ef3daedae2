#include "state/realm/agenda.h"

void Agenda::load(std::map<DueEvent, Due> saved) {
    constexpr int64_t highestTurn = INT64_MAX / 2;  // leaves room to count on, whatever the save says
    all_ = std::move(saved);
    for (const auto& [what, due] : all_) lastTurn_ = std::clamp(due.turn, lastTurn_, highestTurn);
}

void Agenda::holdBack(std::set<Uid> absent) {
    absent_ = std::move(absent);
    queue_.clear();
    for (const auto& [what, due] : all_)
        if (!absent_.contains(what.lord)) queue_.emplace(due, what);
}

void Agenda::set(const DueEvent& what, int64_t time) {
    if (when(what) != time) change(what, Due{time, ++lastTurn_});
}

std::optional<int64_t> Agenda::when(const DueEvent& what) const {
    const auto due = find(what);
    return due ? std::optional(due->time) : std::nullopt;
}

bool Agenda::knows(Uid lord) const {
    return std::ranges::any_of(all_, [=](const auto& entry) { return entry.first.lord == lord; });
}

Agenda::Entry Agenda::takeNext() {
    const Entry next = *queue_.begin();
    cancel(next.second);
    return next;
}

void Agenda::collect(Save::Changes& changes) const {
    for (const auto& [what, saved] : saved_)
        if (const auto due = find(what); due != saved) changes.agenda.emplace_back(what, due);
}

void Agenda::takeBack() {
    for (const auto& [what, saved] : std::exchange(saved_, {})) put(what, saved);
}

std::optional<Due> Agenda::find(const DueEvent& what) const {
    const auto found = all_.find(what);
    return found == all_.end() ? std::nullopt : std::optional(found->second);
}

void Agenda::change(const DueEvent& what, std::optional<Due> due) {
    const auto before = find(what);
    if (before == due) return;
    saved_.try_emplace(what, before);
    put(what, due);
}

void Agenda::put(const DueEvent& what, std::optional<Due> due) {
    if (const auto old = all_.extract(what)) queue_.erase({old.mapped(), what});
    if (!due) return;
    all_.emplace(what, *due);
    if (!absent_.contains(what.lord)) queue_.emplace(*due, what);
}
