#include "state/alliance/activeness/activeness.h"

#include <algorithm>
#include <ranges>

#include "base/constants/allianceMenuDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "state/alliance/activeness/activePoints.h"
#include "state/alliance/activeness/simulatedWork.h"
#include "state/alliance/ranks.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/city/grownHarvest.h"
#include "state/constantRead.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/items/prizesCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"

namespace gDeed {
constexpr Deed ACTIVE_TASK{"activeTask"};  // a task that he took on
}

namespace {
using namespace allianceActiveltCtrl;
using Today = ActiveMember::Today;

int64_t todayIn(const Realm& realm) { return numberOf(Period::Day, realm.now()); }

void tellBoard(Realm& realm, Uid lord) {
    postOnceTo<MESSAGE_ALLIANCE_ACTIVE_TASK_UPDATE>(realm, lord);
    realm.postTo(lord, MESSAGE_GREEN_POINT_UPDATE_BYTYPE{ALLIANCE_MAIN_MENU_TYPE::ACTIVE});
}

void award(Realm& realm, Uid lord, const std::vector<ItemStack>& goods) {
    awardPrizes(realm, lord, "alliance_active_text_010", goods, PrizeKind::Regular);
}

// --- The board

template <class Listed>
auto findListed(std::vector<Listed>& list, int index) {
    return std::ranges::find(list, index, &Listed::index);
}

/// One that isn't offered yet, if there is one. In place of `old` it is another, and no worse.
int drawTask(Dice& dice, const ActiveBoard::Today& board, int old = 0) {
    std::vector<int> fresh, offered;
    for (const Task& each : tasks()) {
        if (old && (each.id == old || each.quality < task(old).quality)) continue;
        const bool isOffered = std::ranges::count(board.offers, each.id, &ActiveBoard::Offer::task);
        (isOffered ? offered : fresh).push_back(each.id);
    }
    return dice.pick(fresh.empty() ? offered : fresh);
}

/// Drawn once a day. From then on it stays, whoever comes or goes.
ActiveBoard::Today& boardOfToday(Realm& realm, int64_t aid) {
    constexpr int offered = 8;
    ActiveBoard::Today& board = realm.of<ActiveBoard>(aid).today.change(realm.now());
    if (board.lastIndex) return board;
    board.published = tasksPublishedIn(realm, aid, todayIn(realm));
    for (ActiveBoard::Published& task : board.published) task.index = ++board.lastIndex;
    Dice dice(realm.seed(), "activeOffers", aid, todayIn(realm));
    for (int i = 0; i < offered; ++i) board.offers.push_back({++board.lastIndex, drawTask(dice, board)});
    return board;
}

// --- What the alliance's points open. Boxes and levels go straight into the bags of its members.

/// When the other members will have earned so many more points, if they do today.
std::optional<int64_t> whenEarned(const Realm& realm, int64_t aid, int64_t points) {
    std::vector<FinishedTask> coming;
    for (const Uid lord : membersOf(realm, aid))
        if (isSimulated(lord))
            for (const FinishedTask& task : tasksFinishedBy(realm, lord, todayIn(realm)))
                if (task.time > realm.now() && task.time >= takesPartFrom(realm, lord)) coming.push_back(task);
    std::ranges::sort(coming, {}, &FinishedTask::time);
    for (const FinishedTask& task : coming)
        if ((points -= task.points) <= 0) return task.time;
    return {};
}

/// The next level or box, another task on the board, or a new day.
int64_t nextStir(const Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord);
    int64_t next = nextTurn(Period::Day, realm.now());
    for (const auto& task : realm.read<ActiveBoard>(aid).today.at(realm.now()).published)
        if (task.time > realm.now()) next = std::min(next, task.time);
    std::vector<int64_t> missing{getActiveLvPoint(activeLevelOf(realm, aid) + 1) - activePointsOf(realm, aid, Period::Ever)};
    const int64_t today = activePointsOf(realm, aid, Period::Day);
    for (const int64_t goal : activeBoxesOf(realm, lord).all.activeNums) missing.push_back(goal - today);
    std::erase_if(missing, [](int64_t points) { return points <= 0; });
    return missing.empty() ? next : std::min(next, whenEarned(realm, aid, std::ranges::min(missing)).value_or(next));
}

/// Those that he finds reached when he joins were for those who did it.
void payLevels(Realm& realm, Uid lord, int reached) {
    ActiveMember& member = realm.of<ActiveMember>(lord);
    if (!member.paidLevel) member.paidLevel = reached;
    for (int& paid = *member.paidLevel; paid < reached; ++paid)
        if (member.points > 0) award(realm, lord, existing(getActiveLvInfo(), paid).reward);
}

/// They open for all, and go to those who have done a task of that day.
void openBoxes(Realm& realm, Uid lord, int64_t pointsOfDay) {
    ActiveMember& member = realm.of<ActiveMember>(lord);
    const Boxes all = activeBoxesOf(realm, lord).all;
    ActiveMember::Boxes& boxes = member.boxes.change(realm.now());
    boxes.level = all.boxes.front().level;
    boxes.open = std::max(boxes.open, int(std::ranges::count_if(all.activeNums, [=](int64_t goal) { return goal <= pointsOfDay; })));
    if (member.today.at(realm.now()).points <= 0) return;
    for (int& paid = member.paidBoxes.change(realm.now()); paid < boxes.open; ++paid) award(realm, lord, existing(all.boxes, paid).reward);
}

void followAlliance(Realm& realm, Uid lord);
const LordEvent allianceStirs("activeAllianceStirs", [](Realm& realm, Uid lord, int64_t) {
    followAlliance(realm, lord);
    tellBoard(realm, lord);
});

/// He is paid what it has reached by now, until it stirs again.
void followAlliance(Realm& realm, Uid lord) {
    const int64_t aid = allianceIdOf(realm, lord);
    if (!aid) return;
    boardOfToday(realm, aid);
    payLevels(realm, lord, activeLevelOf(realm, aid));
    openBoxes(realm, lord, activePointsOf(realm, aid, Period::Day));
    allianceStirs.at(realm, nextStir(realm, lord), lord);
}

const AtLogin watchAlliance("activeness", [](Realm& realm) { followAlliance(realm, realm.uid()); });

/// What he has earned for it stays, and what he would have published later today doesn't come.
void takeLeave(Realm& realm, const MembershipListener::Change& leaver) {
    const int64_t now = realm.now();
    ActiveBoard& board = realm.of<ActiveBoard>(leaver.aid);
    board.leftToday.change(now) += activePointsSince(realm, leaver.lord, leaver.since, Period::Day, now);
    board.leftThisWeek.change(now) += activePointsSince(realm, leaver.lord, leaver.since, Period::Week, now);
    if (!isSimulated(leaver.lord)) return;
    board.points += addedToLevel(realm, existing(findAlliance(realm, leaver.aid)), leaver.lord, leaver.since, now);
    std::erase_if(board.today.change(now).published, [&](const auto& task) { return task.publisher == leaver.lord && task.time > now; });
}

/// Tasks and points stay with the alliance for which they were done; how many tasks he took today is his.
const MembershipListener changeSides([](Realm& realm, const MembershipListener::Change& change) {
    if (!change.joined && findAlliance(realm, change.aid)) takeLeave(realm, change);
    if (isSimulated(change.lord)) {
        for (const Uid ally : realm.players())  // the next box may be reached at another time
            if (allianceIdOf(realm, ally) == change.aid) followAlliance(realm, ally), tellBoard(realm, ally);
        return;
    }
    ActiveMember& member = realm.of<ActiveMember>(change.lord);
    member.today.change(realm.now()).accepted.clear();
    member.today.change(realm.now()).points = member.week.change(realm.now()) = member.points = 0;
    member.paidLevel.reset();
    ActiveMember::Boxes& boxes = member.boxes.change(realm.now());
    boxes = {.level = member.paidBoxes.at(realm.now()) ? boxes.level : 0};  // those in his bag aren't paid again
    if (change.joined) followAlliance(realm, change.lord);
    else allianceStirs.cancel(realm, change.lord);
});

void earnPoints(Realm& realm, Uid lord, int64_t points) {
    ActiveMember& member = realm.of<ActiveMember>(lord);
    member.today.change(realm.now()).points += points;
    member.week.change(realm.now()) += points;
    member.points += points;
    realm.of<ActiveBoard>(allianceIdOf(realm, lord)).points += points;
    followAlliance(realm, lord);
}

ErrCode checkMember(const Realm& realm, Uid lord, bool isOfficersWork) {
    if (!allianceIdOf(realm, lord)) return allianceErrors::notMember;
    if (activeCoolingOf(realm, lord) > 0) return allianceErrors::activeTooNew;
    return isOfficersWork && !publishesActiveTasks(realm, lord) ? gErrDef::ERR_NO_PERMISSION : gErrDef::Err_None;
}

// --- A player's own task

bool isUnderWay(const ActiveMember::Work& work) { return !work.isClaimed && !work.isDone(); }

void advanceTasks(Realm& realm, Uid lord, const std::function<int64_t(const ActiveMember::Work&)>& progress) {
    for (const auto& [index, work] : Today(realm.read<ActiveMember>(lord).today.at(realm.now())).accepted) {
        const int64_t more = isUnderWay(work) ? progress(work) : 0;
        if (more <= 0) continue;
        int64_t& done = realm.of<ActiveMember>(lord).today.change(realm.now()).accepted[index].done;
        done = std::min(done + more, task(work.task).aim);
        tellBoard(realm, lord);
    }
}
const DeedListener countForActiveTasks([](Realm& realm, const DoneDeed& done) {
    if (realm.hasAccount(done.lord))
        advanceTasks(realm, done.lord, [&](const ActiveMember::Work& work) { return task(work.task).counts(done) ? done.count : 0; });
});

std::vector<ItemStack> goodsOf(const Realm& realm, Uid lord, const Task& task) {
    std::vector<ItemStack> goods = activeRewardOf(realm, lord, task);
    std::erase_if(goods, [](const ItemStack& each) { return each.id == gIDType::ALLIANCE_ACTIVE_POINT; });
    return goods;
}

// --- The ends of days and weeks

/// Midnight belongs to the new day, so the old one is asked for its last second.
void payDay(Realm& realm, Uid lord) {
    const int64_t yesterday = realm.now() - 1, aid = allianceIdOf(realm, lord);
    for (const auto& [index, work] : Today(realm.read<ActiveMember>(lord).today.at(yesterday)).accepted)
        if (work.isDone() && !work.isClaimed) award(realm, lord, goodsOf(realm, lord, task(work.task)));  // he forgot to
    const int place = placeIn(scoresOfMembers(realm, aid, Period::Day, yesterday), lord);
    if (place && place <= constantRead::getConstValue("ALLIANCE_DAYREWARD_RANK"))
        award(realm, lord, awardOf(getActiveMemberRankAward(members::day), place));
}
void payWeek(Realm& realm, Uid lord) {
    const int64_t lastWeek = realm.now() - 1, aid = allianceIdOf(realm, lord);
    if (!aid) return;
    const int place = placeIn(scoresOfMembers(realm, aid, Period::Week, lastWeek), lord);
    if (place && place <= constantRead::getConstValue("ALLIANCE_WEEKREWARD_RANK"))
        award(realm, lord, awardOf(getActiveMemberRankAward(members::week), place));
    if (!activePointsOfMember(realm, lord, Period::Week, lastWeek)) return;  // what the others have done is theirs
    const AllianceRecord& alliance = existing(findAlliance(realm, aid));
    const int alliancesPlace = placeIn(scoresOfAlliances(realm, alliance.kid, Period::Week, lastWeek), aid);
    award(realm, lord, awardOf(getRankRewardInfo(shares::member), alliancesPlace));
    if (alliance.leader() == lord) award(realm, lord, awardOf(getRankRewardInfo(shares::leader), alliancesPlace));
}
const Turn payDays(Period::Day, [](Realm& realm) {
    for (const Uid lord : realm.players()) payDay(realm, lord);
    tellBoard(realm, realm.uid());
});
const Turn payWeeks(Period::Week, [](Realm& realm) {
    for (const Uid lord : realm.players()) payWeek(realm, lord);
});

/// With another rank he sees another board.
struct ActiveRankSeen {
    static constexpr std::string_view name = "activeRankSeen";
    int rank = 0;
    KEPT(rank)
};
const AfterChange<AllianceRecord> tellOfOffice([](Realm& realm, int64_t) {
    const int rank = realm.uid() ? membershipOf(realm, realm.uid()).rank : 0;
    if (!realm.uid() || realm.read<ActiveRankSeen>(realm.uid()).rank == rank) return;
    realm.player<ActiveRankSeen>().rank = rank;
    realm.post(MESSAGE_ALLIANCE_ACTIVE_OFFICE_UPDATE{});
});

const Cheat finishTask("activeTask", "[COUNT]", "his activeness task is done, or so much of it",
                       [](Realm& realm, std::optional<int64_t> count) -> ErrCode {
                           if (count.value_or(1) < 1) return Cheat::misused;
                           advanceTasks(realm, realm.uid(), [&](const auto& work) { return count.value_or(task(work.task).aim); });
                           return Cheat::done;
                       });
const Cheat givePoints("activePoints", "COUNT", "earns activeness points for him and his alliance",
                       [](Realm& realm, int64_t points) -> ErrCode {
                           if (points < 1 || !allianceIdOf(realm, realm.uid())) return Cheat::misused;
                           earnPoints(realm, realm.uid(), points);
                           tellBoard(realm, realm.uid());
                           return Cheat::done;
                       });
const Cheat publishOne("activeTasks", "[TASK]", "publishes that task of activeTasks.csv now, or as many as there may be",
                       [](Realm& realm, std::optional<int> id) -> ErrCode {
                           const int64_t aid = allianceIdOf(realm, realm.uid());
                           if (!aid || (id && !std::ranges::count(tasks(), *id, &Task::id))) return Cheat::misused;
                           ActiveBoard::Today& board = boardOfToday(realm, aid);
                           const size_t wanted = id ? board.published.size() + 1 : ALLIANCE_ACTIVE_MAX_PUBLISH_NUM;
                           while (board.published.size() < wanted)
                               board.published.push_back({++board.lastIndex, id.value_or(realm.dice().pick(tasks()).id),
                                                          existing(findAlliance(realm, aid)).leader(), realm.now()});
                           if (!id)
                               for (auto& task : board.published) task.time = std::min(task.time, realm.now());
                           tellBoard(realm, realm.uid());
                           return Cheat::done;
                       });
}  // namespace

// --- Reading

ActiveBoard::Today activeBoardOf(const Realm& realm, int64_t aid) {
    ActiveBoard::Today board = realm.read<ActiveBoard>(aid).today.at(realm.now());
    std::erase_if(board.published, [&](const auto& task) { return task.time > realm.now(); });
    return board;
}

int membersWhoAccepted(const Realm& realm, int64_t aid, const ActiveBoard::Published& published) {
    int count = simulatedLordsWhoAccepted(realm, aid, published);
    for (const Uid lord : realm.players())
        if (allianceIdOf(realm, lord) == aid)
            count += int(realm.read<ActiveMember>(lord).today.at(realm.now()).accepted.count(published.index));
    return std::min(count, task(published.task).acceptLimit);
}

int64_t activePointsOf(const Realm& realm, int64_t aid, Period period) { return activePointsOfAlliance(realm, aid, period, realm.now()); }

std::vector<ItemStack> activeRewardOf(const Realm& realm, Uid lord, const Task& task) {
    return grownReward(realm, lord, task.reward, smallCastle);
}

BoxesOfDay activeBoxesOf(const Realm& realm, Uid lord) {
    const ActiveMember& member = realm.read<ActiveMember>(lord);
    const ActiveMember::Boxes& boxes = member.boxes.at(realm.now());
    const int paid = member.paidBoxes.at(realm.now());
    BoxesOfDay today{getActiveBoxesInfo(boxes.level ? boxes.level : activeLevelOf(realm, allianceIdOf(realm, lord))),
                     std::max(boxes.open, paid), paid};
    for (auto& box : today.all.boxes) box.reward = grownReward(realm, lord, std::move(box.reward), smallCastle);
    return today;
}

bool publishesActiveTasks(const Realm& realm, Uid lord) { return reachesRank(membershipOf(realm, lord).rank, gAllianceRank::OFFICIAL); }

int64_t activeCoolingOf(const Realm& realm, Uid lord) { return std::max<int64_t>(0, takesPartFrom(realm, lord) - realm.now()); }

// --- What a member does

ErrCode publishActiveTask(Realm& realm, Uid lord, int index) {
    if (const ErrCode err = checkMember(realm, lord, true)) return err;
    const int64_t aid = allianceIdOf(realm, lord);
    if (std::ssize(activeBoardOf(realm, aid).published) >= ALLIANCE_ACTIVE_MAX_PUBLISH_NUM) return allianceErrors::activeBoardFull;
    ActiveBoard::Today& board = boardOfToday(realm, aid);
    const auto offer = findListed(board.offers, index);
    if (offer == board.offers.end()) return gErrDef::Err_None;
    // Whoever comes later today finds no room any more.
    const auto later = std::ranges::max_element(board.published, {}, &ActiveBoard::Published::time);
    if (std::ssize(board.published) >= ALLIANCE_ACTIVE_MAX_PUBLISH_NUM) board.published.erase(later);
    board.published.push_back({index, offer->task, lord, realm.now()});
    *offer = {++board.lastIndex, drawTask(realm.dice(), board)};
    tellBoard(realm, realm.uid());
    return gErrDef::Err_None;
}

ErrCode refreshActiveTask(Realm& realm, Uid lord, int index) {
    if (const ErrCode err = checkMember(realm, lord, true)) return err;
    const int64_t aid = allianceIdOf(realm, lord);
    ActiveBoard::Today board = activeBoardOf(realm, aid);
    if (findListed(board.offers, index) == board.offers.end()) return gErrDef::Err_None;
    if (std::ssize(board.published) >= ALLIANCE_ACTIVE_MAX_PUBLISH_NUM) return allianceErrors::activeBoardFull;
    const int64_t price = getActiveGold(realm.read<ActiveMember>(lord).today.at(realm.now()).refreshes + 1);
    if (countOf(realm, lord, gIDDef::GOLD) < price) return gErrDef::Err_GOLD_NOT_REACH;

    spend(realm, lord, {{gIDDef::GOLD, price}});
    ++realm.of<ActiveMember>(lord).today.change(realm.now()).refreshes;
    ActiveBoard::Today& changed = boardOfToday(realm, aid);
    const auto offer = findListed(changed.offers, index);
    *offer = {++changed.lastIndex, drawTask(realm.dice(), changed, offer->task)};
    tellBoard(realm, realm.uid());
    return gErrDef::Err_None;
}

ErrCode whyNotAcceptActiveTask(const Realm& realm, Uid lord, int index) {
    if (const ErrCode err = checkMember(realm, lord, false)) return err;
    const int64_t aid = allianceIdOf(realm, lord);
    ActiveBoard::Today board = activeBoardOf(realm, aid);
    const auto published = findListed(board.published, index);
    const Today& today = realm.read<ActiveMember>(lord).today.at(realm.now());
    if (published == board.published.end()) return allianceErrors::taskIsGone;
    if (today.taken >= ALLIANCE_ACTIVE_PERSON_DAILY_MAX_ACCEPT_NUM) return allianceErrors::activeEnoughToday;
    if (membersWhoAccepted(realm, aid, *published) >= task(published->task).acceptLimit) return allianceErrors::activeTaskTaken;
    if (today.accepted.contains(index)) return allianceErrors::activeAccepted;
    if (std::ranges::any_of(today.accepted | std::views::values, isUnderWay)) return allianceErrors::activeBusy;
    return task(published->task).isLeftFor(realm, lord) ? gErrDef::Err_None : allianceErrors::nothingLeft;
}

ErrCode acceptActiveTask(Realm& realm, Uid lord, int index) {
    if (const ErrCode err = whyNotAcceptActiveTask(realm, lord, index)) return err;
    ActiveBoard::Today board = activeBoardOf(realm, allianceIdOf(realm, lord));
    Today& changed = realm.of<ActiveMember>(lord).today.change(realm.now());
    ++changed.taken;
    changed.accepted[index] = {.task = findListed(board.published, index)->task};
    countDeed(realm, lord, gDeed::ACTIVE_TASK, changed.accepted[index].task);
    tellBoard(realm, lord);
    return gErrDef::Err_None;
}

ErrCode claimActiveTask(Realm& realm, Uid lord, int index) {
    const Today& today = realm.read<ActiveMember>(lord).today.at(realm.now());
    const auto accepted = today.accepted.find(index);
    if (accepted == today.accepted.end() || accepted->second.isClaimed) return gErrDef::Err_None;
    if (!accepted->second.isDone()) return gErrDef::Err_PRECOND_NOT_REACH;
    const Task& finished = task(accepted->second.task);
    realm.of<ActiveMember>(lord).today.change(realm.now()).accepted[index].isClaimed = true;
    gainShown(realm, lord, goodsOf(realm, lord, finished));
    earnPoints(realm, lord, finished.points());
    tellBoard(realm, lord);
    return gErrDef::Err_None;
}
