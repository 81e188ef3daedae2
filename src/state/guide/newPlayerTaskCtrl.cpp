#include "state/guide/newPlayerTaskCtrl.h"

#include <ranges>

#include "base/constants/errDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/questDef.h"
#include "base/records/scenes.h"
#include "state/army/army.h"
#include "state/city/city.h"
#include "state/developer/cheats.h"
#include "state/guide/taskKinds.h"
#include "state/guide/tasks.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/player/lord.h"

using newPlayerTaskRead::Chapter, newPlayerTaskRead::Task;

// Both the screens and the realm ask these.

static int64_t currentOf(const Realm& realm, const Task& task) {
    return realm.player<Tasks>().done.contains(task.id) ? task.count : TaskKind::of(task).reached(realm, task);
}

static int64_t chapterOf(const Realm& realm) {
    for (const auto& chapter : newPlayerTaskRead::chapters())
        if (!realm.player<Tasks>().rewarded.contains(chapter.id)) return chapter.id;
    return 0;
}

static bool isRewarded(const Realm& realm, const Task& task) {
    const auto& rewarded = realm.player<Tasks>().rewarded;
    return rewarded.contains(task.id) || rewarded.contains(task.chapter);
}

/// What he has done stays done, though he loses the soldiers or leaves the alliance before he takes its reward.
static void keepDone(Realm& realm, Uid lord) {
    if (lord != realm.uid()) return;
    const int64_t chapter = chapterOf(realm);
    std::set<int64_t> done = realm.read<Tasks>(lord).done;
    for (const Task& task : newPlayerTaskRead::tasks())
        if (task.chapter == chapter && !isRewarded(realm, task) && currentOf(realm, task) >= task.count) done.insert(task.id);
    if (done != realm.read<Tasks>(lord).done) realm.player<Tasks>().done = std::move(done);
}
static const AfterChange<Army> soldiersCome(keepDone);
static const AfterChange<Tasks> chapterBegins(keepDone);
static const MembershipListener joins([](Realm& realm, const MembershipListener::Change& change) {
    if (change.joined) keepDone(realm, change.lord);
});

/// One thing a day that he may not have tried yet, beside his chapter's tasks. What he has done waits until he takes its reward. While his
/// city is too low for today's, he is asked for one that he has left out.
static const Task* newThing(const Realm& realm) {
    if (!chapterOf(realm)) return nullptr;
    const int64_t day = numberOf(Period::Day, realm.now()) - numberOf(Period::Day, realm.player<Lord>().created) + 1;
    const auto isOpen = [&](const Task& task) {
        return std::ranges::all_of(task.build,
                                   [&](const auto& least) { return realm.player<City>().levelOf(least.first) >= least.second; });
    };
    const Task *today = nullptr, *leftOut = nullptr;
    for (const Task& task : newPlayerTaskRead::tasks()) {
        if (!task.day || task.day > day) continue;
        const bool isDue = !isRewarded(realm, task);
        if (isDue && currentOf(realm, task) >= task.count) return &task;
        if (task.day == day) today = &task;
        else if (isDue && isOpen(task)) leftOut = &task;
    }
    return today && !isOpen(*today) ? leftOut : today;
}

static bool allRewarded(const Realm& realm, int64_t chapter) {
    return std::ranges::all_of(newPlayerTaskRead::tasks(),
                               [&](const Task& task) { return task.chapter != chapter || isRewarded(realm, task); });
}

static void reward(Realm& realm, int64_t id, const std::vector<ItemStack>& items) {
    realm.player<Tasks>().rewarded.insert(id);
    realm.player<Tasks>().done.erase(id);
    gainShown(realm, realm.uid(), items);
    realm.post(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::QUEST});
}

/// Whoever only comes to a chapter when his castle has long outgrown it takes one prize for all such chapters: the last one's.
/// False: it is no such chapter.
static bool settleOutgrown(Realm& realm, int64_t chapter) {
    constexpr int levels = 5;
    auto& rewarded = realm.player<Tasks>().rewarded;
    const auto isBegun = [&](const Task& task) { return task.chapter == chapter && rewarded.contains(task.id); };
    if (std::ranges::any_of(newPlayerTaskRead::tasks(), isBegun)) return false;
    const Chapter* last = nullptr;
    for (const Chapter& each : newPlayerTaskRead::chapters())
        if (castleLevelOf(realm, realm.uid()) >= each.castle + levels && rewarded.insert(each.id).second) last = &each;
    if (last) reward(realm, last->id, last->reward);
    return last;
}

static const Cheat chapters("chapters", "[COUNT]",
                            "puts the terms and the newcomer's chapters, or so many, behind him, without their rewards",
                            [](Realm& realm, std::optional<int> count) {
                                realm.player<Lord>().agreed = true;
                                auto& rewarded = realm.player<Tasks>().rewarded;
                                const auto& all = newPlayerTaskRead::chapters();
                                for (const auto& chapter : all | std::views::take(count.value_or(int(all.size())))) {
                                    rewarded.insert(chapter.id);
                                    for (const Task& task : newPlayerTaskRead::tasks())
                                        if (task.chapter == chapter.id) rewarded.insert(task.id);
                                }
                                realm.post(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::QUEST});
                                return Cheat::done;
                            });

// --- Questions

int64_t newPlayerTaskCtrl::getCurChapterID() const { return Realm::running().uid() ? chapterOf(Realm::seen()) : 0; }

bool newPlayerTaskCtrl::isTaskFinish(int64_t taskId) const {
    const Task* task = newPlayerTaskRead::task(taskId);
    return !task || isRewarded(Realm::seen(), *task) || currentOf(Realm::seen(), *task) >= task->count;
}

std::vector<newPlayerTaskCtrl::Progress> newPlayerTaskCtrl::getTaskList(int64_t chapter) const {
    const Task* extra = chapter == getCurChapterID() ? newThing(Realm::seen()) : nullptr;
    std::vector<Progress> list;
    for (const Task& task : newPlayerTaskRead::tasks()) {
        if (task.chapter != chapter && &task != extra) continue;
        const int64_t current = std::min(currentOf(Realm::seen(), task), task.count);
        const bool rewarded = isRewarded(Realm::seen(), task);
        list.push_back({task, rewarded ? task.count : current,
                        rewarded                ? gQuestStatus::FINISH
                        : current >= task.count ? gQuestStatus::COMMIT
                                                : gQuestStatus::PERFORMING});
    }
    return list;
}

std::optional<newPlayerTaskCtrl::Progress> newPlayerTaskCtrl::getCurTask() const {
    if (isChapterDone()) return {};
    const auto list = getTaskList(getCurChapterID());
    const auto urgency = [](const Progress& progress) {
        if (progress.state == gQuestStatus::COMMIT) return 0;
        if (progress.state == gQuestStatus::FINISH) return 5;
        // What is new fills the time while the others wait.
        return (TaskKind::of(progress.task).waits(Realm::seen(), progress.task) ? 3 : 1) + (progress.task.day != 0);
    };
    const auto next = std::ranges::min_element(list, {}, urgency);
    return next == list.end() || next->state == gQuestStatus::FINISH ? std::nullopt : std::optional(*next);
}

bool newPlayerTaskCtrl::isChapterDone() const {
    const int64_t chapter = getCurChapterID();
    return chapter && allRewarded(Realm::seen(), chapter);
}

int64_t newPlayerTaskCtrl::getRewardCount() const {
    return std::ranges::count(getTaskList(getCurChapterID()), gQuestStatus::COMMIT, &Progress::state) + isChapterDone();
}

// --- Requests

void newPlayerTaskCtrl::getTaskRewardReq(int64_t taskId) {
    request("getTaskRewardReq", {taskId}, [=](Realm& realm) -> ErrCode {
        const Task* task = newPlayerTaskRead::task(taskId);
        const bool isOffered = task && (task->chapter == chapterOf(realm) || task == newThing(realm));
        if (!isOffered || isRewarded(realm, *task)) return gErrDef::Err_ILLEGAL_PARAMS;
        if (currentOf(realm, *task) < task->count) return gErrDef::Err_PRECOND_NOT_REACH;
        if (task->day || !settleOutgrown(realm, task->chapter)) reward(realm, taskId, task->reward);
        return gErrDef::Err_None;
    });
}

void newPlayerTaskCtrl::getChapterRewardReq(int64_t chapter) {
    request("getChapterRewardReq", {chapter}, [=](Realm& realm) -> ErrCode {
        if (!chapter || chapter != chapterOf(realm)) return gErrDef::Err_ILLEGAL_PARAMS;
        if (!allRewarded(realm, chapter)) return gErrDef::Err_PRECOND_NOT_REACH;
        reward(realm, chapter, newPlayerTaskRead::getRewardByChapterID(chapter));
        return gErrDef::Err_None;
    });
}
