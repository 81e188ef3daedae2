#include "state/daily/everydayTaskCtrl.h"

#include "base/constants/buildDef.h"
#include "base/lists.h"
#include "state/city/grownHarvest.h"
#include "state/daily/everydayTaskRead.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/answers.h"
#include "state/realm/passingNews.h"

namespace {
using everydayTaskRead::Task;

struct DaysWork {
    std::map<int, int64_t> done;  // by the task's type: how much of its deed
    std::set<int> claimedBoxes, boughtChests;
    std::map<int, int> refreshes, offers;  // by chest: how often it was refreshed, and which of its offers it has since it was unlocked
    KEPT(done, claimedBoxes, boughtChests, refreshes, offers)
};
struct DailyTasks {
    static constexpr std::string_view name = "dailyTasks";
    Renewed<DaysWork, Period::Day> work;
    KEPT(work)
};
const DaysWork& todaysWork(const Realm& realm, Uid lord) { return realm.read<DailyTasks>(lord).work.at(realm.now()); }
DaysWork& changeTodaysWork(Realm& realm, Uid lord) { return realm.of<DailyTasks>(lord).work.change(realm.now()); }

template <class Row>
const Row* rowNumbered(const std::vector<Row>& rows, int number) {
    return number >= 1 && number <= std::ssize(rows) ? &rows[size_t(number - 1)] : nullptr;
}
template <class Row>
std::vector<int64_t> goalsOf(const std::vector<Row>& rows) {
    std::vector<int64_t> goals;
    for (const Row& row : rows) goals.push_back(row.goal);
    return goals;
}

// --- Tasks

int completions(const DaysWork& work, const Task& task) {
    return int(std::min<int64_t>(task.limitTime, valueIn(work.done, task.type) / task.each));
}
int completions(const Realm& realm, Uid lord, const Task& task) { return completions(todaysWork(realm, lord), task); }

int64_t pointsOf(const DaysWork& work) {
    int64_t points = 0;
    for (const Task& task : everydayTaskRead::tasks()) points += task.point * completions(work, task);
    return points;
}
int64_t pointsOfToday(const Realm& realm, Uid lord) { return pointsOf(todaysWork(realm, lord)); }

bool isListed(const Realm& realm, Uid lord, const Task& task) {
    return castleLevelOf(realm, lord) >= task.hidden && task.isLeftFor(realm, lord);
}

void keepOffers(Realm& realm, Uid lord);
void advanceTask(Realm& realm, Uid lord, const Task& task, int64_t amount) {
    const int before = completions(realm, lord, task);
    if (before == task.limitTime) return;
    changeTodaysWork(realm, lord).done[task.type] += amount;
    if (completions(realm, lord, task) == before) return;
    keepOffers(realm, lord);
    realm.postTo(lord, MESSAGE_UI_DAILYAWARD_REFRESH_VIEW{});
}

const DeedListener countForDailyTasks([](Realm& realm, const DoneDeed& done) {
    if (done.count <= 0 || !realm.hasAccount(done.lord)) return;
    for (const Task& task : everydayTaskRead::tasks())
        if (task.counts(done) && isListed(realm, done.lord, task)) advanceTask(realm, done.lord, task, done.count);
});

/// A higher castle may open more of them.
const DeedListener castleRose(gDeed::BUILD, [](Realm& realm, const DoneDeed& done) {
    if (done.about == BUILDID::CASTLE) realm.postTo(done.lord, MESSAGE_UI_DAILYAWARD_REFRESH_EVENTS{});
});

ErrCode passTask(Realm& realm, Uid lord, int type, std::optional<int64_t> good) {
    using everydayTaskRead::fastPass;
    const Task* task = everydayTaskRead::taskOfType(type);
    if (!task || !task->passNum || (good && good != everydayTaskRead::fastPassGood)) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!isListed(realm, lord, *task)) return gErrDef::ERR_CASTLE_LV_NOT_ENOUGH;
    const int64_t left = task->limitTime - completions(realm, lord, *task);
    if (!left) return gErrDef::ERR_AWARD_HAVE_GET;
    const int64_t needed = left * task->passNum, fromBag = std::min(needed, countOf(realm, lord, fastPass));
    if (fromBag < needed && !good) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    const int64_t gold = good ? (needed - fromBag) * shopltCtrl::getPrice(*good) : 0;
    if (countOf(realm, lord, gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;

    if (fromBag) spend(realm, lord, {{fastPass, fromBag}});
    if (gold) spend(realm, lord, {{gIDDef::GOLD, gold}});
    advanceTask(realm, lord, *task, left * task->each);
    return gErrDef::Err_None;
}

/// The page shows how many passes there are.
void gainReward(Realm& realm, Uid lord, const std::vector<ItemStack>& reward) {
    gainShown(realm, lord, reward);
    if (std::ranges::count(reward, everydayTaskRead::fastPass, &ItemStack::id)) realm.postTo(lord, MESSAGE_UI_DAILYAWARD_REFRESH_VIEW{});
}

// --- Boxes

/// Chests that he has earned and not opened.
int64_t countWaiting(const DaysWork& work) {
    const int64_t points = pointsOf(work);
    const auto isEarned = [=](const auto& box) { return box.goal <= points; };
    return std::ranges::count_if(everydayTaskRead::boxes(), isEarned) - int64_t(work.claimedBoxes.size());
}

/// Who left boxes closed reads how many, if he comes back within a day.
const Turn beginAnew(Period::Day, [](Realm& realm) {
    const int64_t missed = countWaiting(realm.read<DailyTasks>(realm.uid()).work.at(realm.now() - 1));
    if (missed) tellInPassing(realm, realm.uid(), "daily_text_missed", {{"count", missed}}, 1, nextTurn(Period::Day, realm.now()));
    realm.post(MESSAGE_UI_DAILYAWARD_REFRESH_VIEW{});
});

std::vector<ItemStack> rewardOfBox(const Realm& realm, Uid lord, int index) {
    const auto* box = rowNumbered(everydayTaskRead::boxes(), index);
    return box ? grownReward(realm, lord, box->reward, smallCastle) : std::vector<ItemStack>{};
}

ErrCode claimBox(Realm& realm, Uid lord, int index) {
    const auto* box = rowNumbered(everydayTaskRead::boxes(), index);
    if (!box) return gErrDef::Err_ILLEGAL_PARAMS;
    if (pointsOfToday(realm, lord) < box->goal) return gErrDef::Err_PRECOND_NOT_REACH;
    if (todaysWork(realm, lord).claimedBoxes.contains(index)) return gErrDef::ERR_AWARD_HAVE_GET;
    changeTodaysWork(realm, lord).claimedBoxes.insert(index);
    gainReward(realm, lord, rewardOfBox(realm, lord, index));
    realm.postTo(lord, MESSAGE_UI_DAILYAWARD_REFRESH_BOXES{});
    return gErrDef::Err_None;
}

// --- Chests

/// The places of those that he has a use for. What was offered stays when his castle outgrows it.
std::vector<int> offersFor(const Realm& realm, Uid lord, int index) {
    const auto offers = everydayTaskRead::offersOf(index);
    const int kept = valueIn(todaysWork(realm, lord).offers, index, -1);
    std::vector<int> useful;
    for (int place = 0; const auto& offer : offers) {
        const bool isOutgrown = offer.untilCastle && castleLevelOf(realm, lord) > offer.untilCastle && place != kept;
        if (!isOutgrown && !whyUseless(realm, lord, offer.item)) useful.push_back(place);
        ++place;
    }
    return useful;
}

/// The first of a day follows from the day, so that looking saves nothing.
int placeOfOffer(const Realm& realm, Uid lord, int index, const std::vector<int>& useful) {
    const auto& kept = todaysWork(realm, lord).offers;
    if (const auto found = kept.find(index); found != kept.end() && std::ranges::count(useful, found->second)) return found->second;
    Dice dice(realm.seed(), "dailyChest" + std::to_string(index), lord, numberOf(Period::Day, realm.now()));
    return useful[size_t(dice.roll(0, std::ssize(useful) - 1))];
}

/// Once he may buy it, it stays, though his castle has a use for more of them later in the day.
void keepOffers(Realm& realm, Uid lord) {
    const int64_t points = pointsOfToday(realm, lord);
    for (int index = 1; const auto& chest : everydayTaskRead::chests()) {
        if (chest.goal <= points && !todaysWork(realm, lord).offers.contains(index))
            if (const auto useful = offersFor(realm, lord, index); !useful.empty())
                changeTodaysWork(realm, lord).offers.emplace(index, placeOfOffer(realm, lord, index, useful));
        ++index;
    }
}

ChestOffer offerOfChest(const Realm& realm, Uid lord, int index) {
    const auto* chest = rowNumbered(everydayTaskRead::chests(), index);
    const auto useful = offersFor(realm, lord, index);
    if (!chest || useful.empty()) return {};
    const auto offer = everydayTaskRead::offersOf(index)[size_t(placeOfOffer(realm, lord, index, useful))];
    const int refreshes = valueIn(todaysWork(realm, lord).refreshes, index);
    return {offer.item, offer.num, offer.price, offer.offPrice, refreshes == 0, chest->cost * std::max(1, refreshes)};
}

/// The chest is unlocked, not bought yet, and the gold is there.
ErrCode checkChest(const Realm& realm, Uid lord, int index, int64_t gold) {
    const auto* chest = rowNumbered(everydayTaskRead::chests(), index);
    if (!chest || offersFor(realm, lord, index).empty()) return gErrDef::Err_ILLEGAL_PARAMS;
    if (pointsOfToday(realm, lord) < chest->goal) return gErrDef::Err_PRECOND_NOT_REACH;
    if (todaysWork(realm, lord).boughtChests.contains(index)) return gErrDef::ERR_AWARD_HAVE_GET;
    return countOf(realm, lord, gIDDef::GOLD) < gold ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_None;
}

ErrCode refreshChest(Realm& realm, Uid lord, int index) {
    const ChestOffer offer = offerOfChest(realm, lord, index);
    const int64_t gold = offer.free ? 0 : offer.cost;
    if (const ErrCode err = checkChest(realm, lord, index, gold)) return err;
    if (gold) spend(realm, lord, {{gIDDef::GOLD, gold}});
    std::vector<int> others = offersFor(realm, lord, index);
    if (others.size() > 1) std::erase(others, placeOfOffer(realm, lord, index, others));
    const int another = realm.dice().pick(others);
    DaysWork& work = changeTodaysWork(realm, lord);
    work.offers[index] = another;
    ++work.refreshes[index];
    realm.postTo(lord, MESSAGE_SERVER_DAILYAWARD_REFRESH_TREASURE{});
    return gErrDef::Err_None;
}

ErrCode buyChest(Realm& realm, Uid lord, int index, const ChestOffer& offer) {
    if (const ErrCode err = checkChest(realm, lord, index, offer.offPrice)) return err;
    if (offer != offerOfChest(realm, lord, index)) return offerChanged;
    spend(realm, lord, {{gIDDef::GOLD, offer.offPrice}});
    changeTodaysWork(realm, lord).boughtChests.insert(index);
    gainReward(realm, lord, {{offer.item, offer.num}});
    return gErrDef::Err_None;
}

const Cheat dailyTaskCheat("dailyTask", "TYPE [TIMES]", "counts a daily task so many times, or until it is done",
                           [](Realm& realm, int type, std::optional<int> times) -> ErrCode {
                               const Task* task = everydayTaskRead::taskOfType(type);
                               if (!task || times.value_or(1) < 1) return Cheat::misused;
                               advanceTask(realm, realm.uid(), *task, task->each * times.value_or(task->limitTime));
                               return Cheat::done;
                           });
}  // namespace

int64_t everydayTaskCtrl::calCurPoint() const { return pointsOfToday(realm(), realm().uid()); }
int64_t everydayTaskCtrl::getLeftTime() const { return nextTurn(Period::Day, realm().now()) - realm().now(); }

std::vector<int64_t> everydayTaskCtrl::getCurTaskIDS() const {
    std::vector<int64_t> ids;
    for (const Task& task : everydayTaskRead::tasks())
        if (task.isLeftFor(realm(), realm().uid())) ids.push_back(task.type);
    return ids;
}

int64_t everydayTaskCtrl::getIndexById(int64_t id) const {
    const Task* task = everydayTaskRead::taskOfType(id);
    return task ? task->index : 0;
}

EverydayTask everydayTaskCtrl::getEventInfoByTaskID(int64_t id) const {
    const Task* task = everydayTaskRead::taskOfType(id);
    if (!task) return {};
    const int count = completions(realm(), realm().uid(), *task);
    return {.everydayTaskID = id,
            .type = task->type,
            .point = task->point,
            .limitTime = task->limitTime,
            .count = count,
            .per = double(count) / task->limitTime,
            .passNum = task->passNum,
            .isCanPass = task->passNum > 0,
            .rank = task->rank};
}

bool everydayTaskCtrl::isTaskCompleted(int type) const { return getEventInfoByTaskID(type).per >= 1; }

void everydayTaskCtrl::sendUseFastPassMsg(int type, std::optional<int64_t> shopItemID) {
    request("sendUseFastPassMsg", {type}, [=](Realm& realm) { return passTask(realm, realm.uid(), type, shopItemID); });
}

std::vector<int64_t> everydayTaskCtrl::getGoalArray() const { return goalsOf(everydayTaskRead::boxes()); }

std::vector<ItemStack> everydayTaskCtrl::getNormalRewardByIndex(int index) const { return rewardOfBox(realm(), realm().uid(), index); }

bool everydayTaskCtrl::isBoxWaiting() const { return countWaiting(todaysWork(realm(), realm().uid())) > 0; }
bool everydayTaskCtrl::isReceiveNormalReward(int index) const { return todaysWork(realm(), realm().uid()).claimedBoxes.contains(index); }

void everydayTaskCtrl::sendReceiveNormalMsg(int index) {
    request("sendReceiveNormalMsg", {index}, [=](Realm& realm) {
        const ErrCode err = claimBox(realm, realm.uid(), index);
        realm.post(MESSAGE_SERVER_DAILYAWARD_REVEIVE_NORMAL{err});
        return err;
    });
}

std::vector<int64_t> everydayTaskCtrl::getChestGoalArray() const { return goalsOf(everydayTaskRead::chests()); }
ChestOffer everydayTaskCtrl::getChestRewardByIndex(int index) const { return offerOfChest(realm(), realm().uid(), index); }
bool everydayTaskCtrl::isReceiveChestReward(int index) const { return todaysWork(realm(), realm().uid()).boughtChests.contains(index); }

void everydayTaskCtrl::sendRefreshMsg(int index) {
    request("sendRefreshMsg", {index}, [=](Realm& realm) { return refreshChest(realm, realm.uid(), index); });
}

void everydayTaskCtrl::sendReceiveChestMsg(int index, const ChestOffer& seen) {
    request("sendReceiveChestMsg", {index}, [=](Realm& realm) {
        const ErrCode err = buyChest(realm, realm.uid(), index, seen);
        realm.post(MESSAGE_SERVER_DAILYAWARD_GET_TREASURE{err});
        return err;
    });
}
