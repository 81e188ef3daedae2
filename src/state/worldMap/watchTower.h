#pragma once
#include <map>
#include <optional>
#include <set>

#include "base/records/worldmap.h"
#include "state/kingdom/cities.h"
#include "state/worldMap/warHall/warFilters.h"

struct MarchRecord;
struct BedsForFallen;

/// Whose warnings a lord has dismissed.
struct WatchMarks {
    static constexpr std::string_view name = "watchMarks";
    std::set<int64_t> ignored;  // march ids
    bool ignoresSouls = false;
    KEPT(ignored, ignoresSouls)
};

/// All that comes to the player's city and to his troops outside. It follows the marches by itself and posts the tower's messages.
class WatchTower {
public:
    using Queue = std::map<int64_t, March>;  // by id

    static WatchTower& ofPlayer();
    WatchTower(const WatchTower&) = delete;

    const Queue& getAllWatchTowerQueue() const;
    const March* getWatchTowerData(int64_t id) const;  // null: it has gone
    /// Roman souls on their way to him: they stand apart.
    const Queue& getRomanWatchTowerQueue() const;

    // --- The red alert. A mark is saved, and forgotten with its march.

    /// It threatens him, and so lights the red frames unless he ignores it.
    static bool judgeCouldWarning(int64_t marchId);
    /// Hostile marches that he doesn't ignore; souls apart.
    int getRedFrmCount() const;
    bool isAlarmed() const;  // the red frames are lit
    BedsForFallen getBedsForAttacked() const;
    bool isRedFrmIgnore(int64_t id) const;
    void addRecordQ();  // ignores all that are listed
    void controlRecordQ(int64_t id, IgnoreMark mark);
    bool isIgnoreRomanSoul() const;
    void ignoreRomanSoul();

    /// A march changed, or is home.
    void follow(int64_t marchId);
    /// The player has other allies.
    void renew();

private:
    struct Viewer {
        uint64_t generation = 0;
        Uid uid = 0;
        MarchFilters filters;
        bool operator==(const Viewer&) const = default;
    };
    WatchTower() = default;
    Queue& queue() const;

    mutable std::optional<Viewer> viewer_;  // for whom the queue was made
    mutable Queue queue_, souls_;
};

/// A march as the player's tower shows it.
WatchView getFilterDataByWatchTower(const March& march);
/// Seconds; none when the tower hides it.
std::optional<double> getStatusRemainTime(const WatchView& march);
