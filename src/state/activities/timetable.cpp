#include "state/activities/timetable.h"

#include <algorithm>

#include "base/lists.h"
#include "base/records/activities.h"
#include "state/realm/existing.h"

namespace timetable {
namespace {
// --- A season laid out

/// A stretch of time in which no phase changes. Its times and those of its phases count from the season's beginning.
struct Step {
    int64_t begins = 0, ends = 0;
    std::vector<Running> phases;
    std::vector<int64_t> stages;
    int state() const { return phases.front().kind; }
    bool opens() const { return state() == gActivityState::OPEN && phases.front().begins == begins; }
};
using Plan = std::vector<Step>;

int64_t lengthOf(const std::vector<Phase>& phases);
int64_t lengthOf(const Phase& phase) { return std::max(phase.lasts, lengthOf(phase.inner)); }
int64_t lengthOf(const std::vector<Phase>& phases) {
    int64_t length = 0;
    for (const Phase& phase : phases) length += phase.times * lengthOf(phase);
    return length;
}

std::vector<int64_t> stagesOf(const Phase& phase) {
    std::vector<int64_t> stages;
    for (const Phase& inner : phase.inner) stages.insert(stages.end(), size_t(inner.times), lengthOf(inner));
    return stages;
}

/// Appends the steps of phases that lie within those of `outer`, from its beginning on.
void layOut(Plan& plan, const std::vector<Phase>& phases, const Step& outer) {
    int64_t time = outer.begins;
    int index = 0;
    for (const Phase& phase : phases)
        for (int round = 1; round <= phase.times; ++round) {
            Step step{time, time + lengthOf(phase), outer.phases, outer.phases.empty() ? stagesOf(phase) : outer.stages};
            step.phases.push_back({phase.kind, index++, round, step.begins, step.ends});
            layOut(plan, phase.inner, step);
            time = step.ends;
            step.begins += lengthOf(phase.inner);
            if (step.begins < step.ends) plan.push_back(std::move(step));
        }
}

/// Without phases, one open step that has no length.
Plan planOf(std::vector<Phase> phases, int64_t every = 0) {
    if (lengthOf(phases) <= 0) return {{.phases = {{.kind = gActivityState::OPEN}}}};
    if (const int64_t rest = every - lengthOf(phases); rest > 0) phases.push_back({gActivityState::CLOSE, rest});
    Plan plan;
    layOut(plan, phases, {});
    return plan;
}

struct Scheduled {
    Row row;
    Plan plan;
};
std::vector<std::function<std::vector<Row>()>>& unread() {
    static std::vector<std::function<std::vector<Row>()>> sources;
    return sources;
}
const std::map<int64_t, Scheduled>& rows() {
    static std::map<int64_t, Scheduled> all;
    for (; !unread().empty(); unread().pop_back())
        for (const Row& row : unread().back()()) all.try_emplace(row.id, row, planOf(row.phases, row.every));
    return all;
}
const Scheduled* scheduled(int64_t id) {
    const auto found = rows().find(id);
    return found == rows().end() ? nullptr : &found->second;
}

// --- What the realm keeps

/// A state that an activity is in once, out of turn. A preparation leads to an opening.
struct Exception {
    int state = gActivityState::OPEN;
    int64_t lasts = 0;
    std::vector<int64_t> stages;
    KEPT(state, lasts, stages)
};

/// How far an activity has come. Its id is the owner.
struct Progress {
    static constexpr std::string_view name = "timetable";
    int step = -1;                 // of its plan; -1: it doesn't run
    int64_t begins = 0, ends = 0;  // that step
    int season = 0, openCount = 0;
    std::optional<Exception> exception;
    Parameters parameters;
    KEPT(step, begins, ends, season, openCount, exception, parameters)
};

Plan planOf(const Exception& exception) {
    Phase open{gActivityState::OPEN, exception.stages.empty() ? exception.lasts : 0};
    for (const int64_t stage : exception.stages) open.inner.push_back({.kind = int(open.inner.size()), .lasts = stage});
    if (exception.state == gActivityState::OPEN) return planOf({open});
    const Phase first{exception.state, exception.lasts};
    return exception.state == gActivityState::PREPARE ? planOf({first, open}) : planOf({first});
}

/// None when it doesn't run, or its plan has no such step (any more).
std::optional<Step> stepOf(int64_t id, const Progress& progress, int step) {
    const auto of = [=](const Plan& plan) { return 0 <= step && step < std::ssize(plan) ? std::optional(plan[step]) : std::nullopt; };
    if (progress.exception) return of(planOf(*progress.exception));
    return scheduled(id) ? of(scheduled(id)->plan) : std::nullopt;
}

// --- Going on

const Event phaseEnds("phaseEnds", endPhase);

void tell(Realm& realm, int64_t id, bool allNew) {
    const int64_t ends = realm.read<Progress>(id).ends;
    const bool isPast = ends && ends <= realm.present();  // of an absence the client hears only how it ended
    if (!isPast) realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{id});
    if (!scheduled(id) || !scheduled(id)->row.changed) return;
    Standing standing = standingOf(realm, id);
    for (Running& phase : standing.phases) phase.isNew |= allNew;
    existing(scheduled(id)).row.changed(realm, standing);
}

/// How far the season is at that time by the calendar.
int64_t timeInto(const Realm& realm, const Scheduled& activity, int64_t time) {
    const auto& [row, plan] = activity;
    const int64_t monday = beginningOf(Period::Week, numberOf(Period::Week, realm.founded()));
    const int64_t founded = realm.founded() - (row.onTheHour ? realm.founded() % span::hour : 0);
    const int64_t every = plan.back().ends, since = time - (row.fromFounding ? founded : monday) - row.first;
    return every ? (since % every + every) % every : 0;
}

/// A pause lasts until the calendar has its end: whatever an update or a cheat has shifted comes back to it there. If that is past already,
/// it lasts a second: 0 would be for ever.
int64_t lengthFrom(const Realm& realm, int64_t id, const Step& step, int64_t begins) {
    const Scheduled* activity = scheduled(id);
    const bool isPause = activity && step.state() == gActivityState::CLOSE && !realm.read<Progress>(id).exception;
    return isPause ? std::max<int64_t>(1, step.ends - timeInto(realm, *activity, begins)) : step.ends - step.begins;
}

void place(Realm& realm, int64_t id, int step, int64_t begins) {
    Progress& progress = realm.of<Progress>(id);
    const auto planned = stepOf(id, progress, step);
    const int64_t length = planned ? lengthFrom(realm, id, *planned, begins) : 0;
    progress.step = planned ? step : -1;
    progress.begins = begins;
    progress.ends = length ? begins + length : 0;
    if (length) phaseEnds.at(realm, progress.ends, id);
    else phaseEnds.cancel(realm, id);
}

void enter(Realm& realm, int64_t id, int step) {
    place(realm, id, step, realm.now());
    Progress& progress = realm.of<Progress>(id);
    if (step == 0 && !progress.exception) ++progress.season;
    if (const auto entered = stepOf(id, progress, step); entered && entered->opens()) ++progress.openCount;
    tell(realm, id, false);
}

/// Takes up a row where the calendar has it now.
void joinCalendar(Realm& realm, const Scheduled& activity) {
    const auto& [row, plan] = activity;
    const int64_t every = plan.back().ends, into = timeInto(realm, activity, realm.now());
    const auto step = every ? std::ranges::upper_bound(plan, into, {}, &Step::ends) : plan.begin();
    Progress& progress = realm.of<Progress>(row.id);
    if (progress.season == 0) {
        progress.season = row.earlierSeasons + 1;
        progress.openCount = int(row.earlierSeasons * std::ranges::count_if(plan, &Step::opens) +
                                 std::count_if(plan.begin(), step + 1, std::mem_fn(&Step::opens)));
    }
    place(realm, row.id, int(step - plan.begin()), realm.now() - (into - step->begins));
    tell(realm, row.id, true);
}

const AtLogin takeUpRows("timetable", [](Realm& realm) {
    for (const auto& [id, activity] : rows())
        if (const Progress& progress = realm.read<Progress>(id); !stepOf(id, progress, progress.step)) joinCalendar(realm, activity);
});

bool concerns(const Realm& realm, int64_t id, Uid lord) {
    const Scheduled* activity = scheduled(id);
    return !activity || !activity->row.isFor || activity->row.isFor(realm, lord);
}

bool hasPhase(int64_t id, int state) { return scheduled(id) && std::ranges::count(scheduled(id)->plan, state, &Step::state); }
}  // namespace

Schedule::Schedule(Row row) {
    unread().push_back([row = std::move(row)] { return std::vector{row}; });
}
Schedule::Schedule(std::vector<Row> (*read)()) { unread().push_back(read); }

int64_t Standing::parameter(const std::string& name, int64_t otherwise) const { return valueIn(parameters, name, otherwise); }

Standing standingOf(const Realm& realm, int64_t id) {
    const Progress& progress = realm.read<Progress>(id);
    Standing standing{.id = id, .season = progress.season, .openCount = progress.openCount, .parameters = progress.parameters};
    if (const Scheduled* activity = scheduled(id))
        standing.parameters.insert(activity->row.parameters.begin(), activity->row.parameters.end());
    auto step = stepOf(id, progress, progress.step);
    if (!step) return standing;
    for (Running& phase : step->phases) {
        phase.isNew = phase.begins == step->begins;
        phase.begins += progress.begins - step->begins;
        phase.ends += progress.ends - step->ends;
    }
    standing.phases = std::move(step->phases);
    standing.stages = std::move(step->stages);
    return standing;
}

Standing standingOf(const Realm& realm, int64_t id, Uid lord) {
    return concerns(realm, id, lord) ? standingOf(realm, id) : Standing{.id = id};
}

bool isOpen(const Realm& realm, int64_t id, Uid lord) {
    const Progress& progress = realm.read<Progress>(id);
    const auto step = stepOf(id, progress, progress.step);
    return step && step->state() == gActivityState::OPEN && concerns(realm, id, lord);
}

std::vector<int64_t> activities(const Realm& realm) {
    std::vector<int64_t> ids = realm.owners<Progress>();
    std::erase_if(ids, [&](int64_t id) { return realm.read<Progress>(id).step < 0; });
    return ids;
}

void endPhase(Realm& realm, int64_t id) {
    Progress& progress = realm.of<Progress>(id);
    if (!progress.ends) return;
    if (stepOf(id, progress, progress.step + 1)) return enter(realm, id, progress.step + 1);
    const bool wasException = std::exchange(progress.exception, std::nullopt).has_value();
    if (!scheduled(id)) enter(realm, id, -1);
    else if (wasException) joinCalendar(realm, existing(scheduled(id)));
    else enter(realm, id, 0);
}

void setTimeLeft(Realm& realm, int64_t id, int64_t seconds) {
    Progress& progress = realm.of<Progress>(id);
    if (!progress.ends) return;
    progress.ends = realm.now() + seconds;
    phaseEnds.at(realm, progress.ends, id);
    realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{id});
}

void bringTo(Realm& realm, int64_t id, int state, std::optional<int64_t> seconds, std::vector<int64_t> stages) {
    Progress& progress = realm.of<Progress>(id);
    if (hasPhase(id, state) && stages.empty()) {
        if (std::exchange(progress.exception, std::nullopt) || progress.step < 0) joinCalendar(realm, existing(scheduled(id)));
        while (standingOf(realm, id).state() != state) endPhase(realm, id);
        if (seconds) setTimeLeft(realm, id, *seconds);
    } else if (state == gActivityState::CLOSE && !scheduled(id)) {
        progress.exception.reset();
        enter(realm, id, -1);
    } else {
        progress.exception = {state, seconds.value_or(span::day), std::move(stages)};
        enter(realm, id, 0);
    }
}

void setParameter(Realm& realm, int64_t id, const std::string& name, int64_t value) {
    realm.of<Progress>(id).parameters[name] = value;
    realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{id});
}
}  // namespace timetable
