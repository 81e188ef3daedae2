#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/constants/activityDef.h"
#include "state/kingdom/periods.h"

/// When the activities run. A feature puts its own on the timetable, from its own folder:
///
///     const timetable::Schedule arena({.id = gActivityTimeActivityID::ARENA_ACTIVITY});  // always open
///     const timetable::Schedule war({.id = ..., .every = 4 * span::week, .earlierSeasons = 2,
///         .phases = {{.kind = gActivityState::PREPARE, .lasts = span::day},
///                    {.kind = gActivityState::OPEN, .inner = {{.kind = ROUND, .times = 3, .inner = {{MATCH, 6 * span::day}, {BATTLE,
///                    span::day}}}}}},
///         .changed = [](Realm& realm, const timetable::Standing& now) { if (now.began(BATTLE, 2)) pairCamps(realm, now.phase(1).round);
///         }});
///
/// Every change posts MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH. The cheats `activity`, `phase` and `phaseLeft` move any activity.
namespace timetable {
/// classtype, curState, phase, round, multiple, limitMinLevel, castleLv (activityShowCtrl), and whatever else a feature wants to name.
using Parameters = std::map<std::string, int64_t>;

struct Phase {
    int kind = 0;       // of the outermost a gActivityState; within them the feature's own numbers
    int64_t lasts = 0;  // s; at least as long as its inner ones together, which begin with it
    int times = 1;      // one after the other
    std::vector<Phase> inner;
};

/// A phase while it runs.
struct Running {
    int kind = 0;
    int index = 0;                 // how many ran before it within the outer phase
    int round = 1;                 // of its `times`
    int64_t begins = 0, ends = 0;  // 0: it has no end
    bool isNew = false;            // it began with the last change
};

/// Where an activity stands.
struct Standing {
    int64_t id = 0;
    std::vector<Running> phases;  // the outermost first; none for what isn't on the timetable
    std::vector<int64_t> stages;  // s of each phase directly within the outermost
    int season = 0;               // from 1: which run of its phases this is
    int openCount = 0;
    Parameters parameters;

    int state() const { return phases.empty() ? gActivityState::CLOSE : phases.front().kind; }
    bool isOpen() const { return state() == gActivityState::OPEN; }
    Running phase(size_t depth = 0) const { return depth < phases.size() ? phases[depth] : Running{}; }
    bool began(int kind, size_t depth = 0) const { return phase(depth).kind == kind && phase(depth).isNew; }
    int64_t parameter(const std::string& name, int64_t otherwise = 0) const;
};

struct Row {
    int64_t id = 0;
    int64_t every = 0;          // s from one season to the next; what its phases leave of that, it is closed
    int64_t first = 0;          // s from Monday 00:00 of the realm's first week to a season's beginning
    bool fromFounding = false;  // `first` counts from the realm's first second instead
    bool onTheHour = false;     // ... or from the full hour before it
    int earlierSeasons = 0;     // that count as played when the realm is founded
    std::vector<Phase> phases;  // none: always open
    Parameters parameters;
    /// After each change, in the order of their times, also those of an absence. What runs when the realm is founded begins then.
    void (*changed)(Realm& realm, const Standing& now) = nullptr;
    /// For lords of whom it says no, the activity is closed.
    bool (*isFor)(const Realm& realm, Uid lord) = nullptr;
};

struct Schedule {
    explicit Schedule(Row row);
    explicit Schedule(std::vector<Row> (*read)());  // rows from a table, which can't be read before main()
};

/// For the kingdom, and as one lord sees it.
Standing standingOf(const Realm& realm, int64_t id);
Standing standingOf(const Realm& realm, int64_t id, Uid lord);
/// The same as standingOf(...).isOpen(), cheap enough for an effect's source.
bool isOpen(const Realm& realm, int64_t id, Uid lord);
/// All that have a row or were opened by a cheat.
std::vector<int64_t> activities(const Realm& realm);

// Later phases keep their lengths, so these take an activity off the calendar until its next pause.
/// Ends the innermost phase now.
void endPhase(Realm& realm, int64_t id);
void setTimeLeft(Realm& realm, int64_t id, int64_t seconds);
/// Goes through its phases until it is in that gActivityState. One that has no such phase, or is given stages, is so once, out of turn.
void bringTo(Realm& realm, int64_t id, int state, std::optional<int64_t> seconds = {}, std::vector<int64_t> stages = {});
/// It holds until it is set again.
void setParameter(Realm& realm, int64_t id, const std::string& name, int64_t value);
}  // namespace timetable
