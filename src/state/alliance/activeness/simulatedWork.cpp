#include "state/alliance/activeness/simulatedWork.h"

#include <span>

#include "base/constants/gameConstantVarDef.h"
#include "engine/store/table.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"

namespace {
constexpr int daysOfWeek = 7;
using DaysWork = std::vector<FinishedTask>;  // their times count from midnight

void drawDay(const Realm& realm, Uid lord, int kindOfDay, DaysWork& work) {
    const double diligence = Dice(realm.seed(), "diligence", lord).fraction(), eager = 0.15 + 0.7 * diligence;
    Dice dice(realm.seed(), "activeTasks", lord, kindOfDay);
    work.clear();
    for (int i = 0; i < ALLIANCE_ACTIVE_PERSON_DAILY_MAX_ACCEPT_NUM; ++i)
        if (dice.chance(eager)) work.push_back({dice.roll(0, span::day - 1), dice.pick(allianceActiveltCtrl::tasks()).points()});
}

/// He has seven kinds of days, and each of them once a week: so all his weeks bring the same, and many are counted at once. They are asked
/// for again and again, so the last ones are remembered.
const DaysWork& workOf(const Realm& realm, Uid lord, int kindOfDay) {
    using Drawn = std::tuple<uint64_t, Uid, int, int>;
    constexpr size_t remembered = 8192;
    static std::vector<std::pair<std::optional<Drawn>, DaysWork>> known(remembered);
    auto& [drawn, work] = known[(size_t(lord) * daysOfWeek + size_t(kindOfDay)) % remembered];
    if (const Drawn wanted{realm.seed(), lord, kindOfDay, engine::tableGeneration()}; drawn != wanted) {
        drawDay(realm, lord, kindOfDay, work);
        drawn = wanted;
    }
    return work;
}
/// Another on the same day of the next week.
int kindOf(int64_t day) { return int((day + numberOf(Period::Week, beginningOf(Period::Day, day))) % daysOfWeek); }

int64_t pointsOfWeek(const Realm& realm, Uid lord) {
    int64_t points = 0;
    for (int kind = 0; kind < daysOfWeek; ++kind)
        for (const FinishedTask& task : workOf(realm, lord, kind)) points += task.points;
    return points;
}

int64_t dayByDay(const Realm& realm, Uid lord, int64_t from, int64_t to) {
    int64_t points = 0;
    for (int64_t day = numberOf(Period::Day, from); beginningOf(Period::Day, day) <= to; ++day)
        for (const FinishedTask& task : workOf(realm, lord, kindOf(day)))
            if (const int64_t time = beginningOf(Period::Day, day) + task.time; from <= time && time <= to) points += task.points;
    return points;
}
}  // namespace

std::vector<FinishedTask> tasksFinishedBy(const Realm& realm, Uid lord, int64_t day) {
    std::vector<FinishedTask> tasks = workOf(realm, lord, kindOf(day));
    for (FinishedTask& task : tasks) task.time += beginningOf(Period::Day, day);
    return tasks;
}

int64_t pointsEarnedBy(const Realm& realm, Uid lord, int64_t from, int64_t to) {
    const int64_t firstWhole = numberOf(Period::Week, from - 1) + 1, running = numberOf(Period::Week, to);
    if (firstWhole >= running) return dayByDay(realm, lord, from, to);
    return dayByDay(realm, lord, from, beginningOf(Period::Week, firstWhole) - 1) + (running - firstWhole) * pointsOfWeek(realm, lord) +
           dayByDay(realm, lord, beginningOf(Period::Week, running), to);
}

std::vector<ActiveBoard::Published> tasksPublishedIn(const Realm& realm, int64_t aid, int64_t day) {
    constexpr int atMidnight = 3, secondsApart = 10;
    std::vector<Uid> officers = membersOf(realm, aid);
    std::erase_if(officers, [&](Uid lord) { return !isSimulated(lord) || !publishesActiveTasks(realm, lord); });
    if (officers.empty()) return {};
    Dice dice(realm.seed(), "activeBoard", aid, day);
    const auto count = size_t(dice.roll(5, 7));
    std::vector<int> kinds;
    for (const allianceActiveltCtrl::Task& task : allianceActiveltCtrl::tasks()) kinds.push_back(task.id);
    dice.shuffle(kinds);
    std::vector<ActiveBoard::Published> published;
    for (const int kind : std::span(kinds).first(std::min(count, kinds.size()))) {
        const int64_t number = std::ssize(published) + 1;
        const int64_t after = number <= atMidnight ? number * secondsApart : dice.roll(span::hour, 18 * span::hour);
        published.push_back({.task = kind, .publisher = dice.pick(officers), .time = beginningOf(Period::Day, day) + after});
    }
    const int64_t founded = existing(findAlliance(realm, aid)).founded;
    std::erase_if(published, [=](const auto& task) { return task.time < founded; });
    return published;
}

int simulatedLordsWhoAccepted(const Realm& realm, int64_t aid, const ActiveBoard::Published& task) {
    const int64_t apart = Dice(realm.seed(), "activeInterest", aid, task.time + task.index).roll(10 * span::minute, 3 * span::hour);
    const auto most =
        std::ranges::count_if(membersOf(realm, aid), [&](Uid lord) { return isSimulated(lord) && !activeCoolingOf(realm, lord); });
    return int(std::clamp<int64_t>((realm.now() - task.time) / apart, 0, most));
}
