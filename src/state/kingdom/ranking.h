#pragma once
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

#include "state/kingdom/periods.h"

// Who stands where. A feature names a kind of ranking, and gives points:
//
//     constexpr Ranking donations{"donations", Period::Week};
//     donations.running(realm, aid).add(realm, lord, honour);
//     donations.past(realm, aid).page(realm, 1, 20);

struct Ranked {
    int place = 0;    // from 1
    int64_t who = 0;  // a lord, an alliance, a legion, a robot: any id
    int64_t score = 0;
    bool operator==(const Ranked&) const = default;
};

/// One list: of a kind, in a scope, for a period. Only a name for it; the realm keeps the entries.
/// The highest score stands first, and of equal ones he who had it first.
class Leaderboard {
public:
    int size(const Realm& realm) const;
    /// So many from that place on; fewer at the end.
    std::vector<Ranked> page(const Realm& realm, int firstPlace, int count) const;
    std::optional<Ranked> at(const Realm& realm, int place) const;
    std::optional<Ranked> find(const Realm& realm, int64_t who) const;  // none: he has no place
    /// All who are wanted, in order: for a search by name, those of searchLords().
    std::vector<Ranked> search(const Realm& realm, const std::function<bool(int64_t who)>& wanted) const;

    void add(Realm& realm, int64_t who, int64_t points) const;
    void set(Realm& realm, int64_t who, int64_t score) const;
    void remove(Realm& realm, int64_t who) const;
    struct Entry {
        int64_t who = 0, score = 0;
        KEPT(who, score)
    };
    /// Begins it anew with these, each once; equal scores keep their order. For scores that follow from seed and time, and for robots.
    void fill(Realm& realm, std::vector<Entry> entries) const;

    // A ladder is a list in which nobody gets points.
    void join(Realm& realm, int64_t who) const;                 // at the end, unless he has a place
    void swap(Realm& realm, int64_t one, int64_t other) const;  // nothing happens unless both have one

private:
    friend struct Ranking;
    Leaderboard(int64_t shelf, int64_t period, int pastKept) : shelf_(shelf), period_(period), pastKept_(pastKept) {}
    int64_t shelf_, period_;
    int pastKept_;
};

/// A kind of ranking. A scope is any id within which it counts: an alliance, a kingdom, a section; 0 for all.
struct Ranking {
    std::string_view name;
    Period period = Period::Ever;  // with which it begins anew
    int pastKept = 3;              // earlier lists of a scope, beside the newest

    Leaderboard running(const Realm& realm, int64_t scope = 0) const { return past(realm, scope, 0); }
    Leaderboard past(const Realm& realm, int64_t scope = 0, int periodsAgo = 1) const;
    /// For one that begins anew when its feature says so: by the timetable's `season` or `openCount`.
    Leaderboard ofSeason(int64_t season, int64_t scope = 0) const;
};
