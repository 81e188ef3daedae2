/*
 * Decides which activities have a card, keeps the cards by event id, and gives their order and
 * marks. A card comes from a builder registered in code, from the one its row names, or else from
 * a common event record. The full getEventStateInfo() empties the store and fills it anew, while
 * the one with an id renews a single card. Order and marks are read from the store, so it has to
 * be filled before they are asked for. conditionFilter keeps cards out that do not belong in the
 * war at hand.
 */
#include <algorithm>

#include "base/text/i18n.h"
#include "state/activities/activityCenterUICtrl.h"
#include "state/activities/commonEventRead.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/activityScreens.h"
#include "ui/activities/cardMakers.h"

namespace clientEventMgr {
namespace {
/// A controller, so that it ends with the login.
struct CardStore : Ctrl {
    Cards cards;
};
Cards& storedCards() { return VeskDGetCtrl<CardStore>().cards; }

// An empty card erases the old entry, so a rebuild that yields nothing also takes the card off the
// list.
Card store(int64_t eid, Card card) {
    if (card) storedCards().insert_or_assign(eid, *card);
    else storedCards().erase(eid);
    return card;
}

// The map is made on the first call. CardBuilder objects in other source files can therefore
// register in whatever order their files are initialised; a plain global might not exist yet.
std::map<int64_t, Builder>& eventFuncList() {
    static std::map<int64_t, Builder> builders;  // filled before main()
    return builders;
}

// The card has a state but no time line, and no countdown is armed for it.
Card withoutLineIf(bool shows, int64_t eid) { return shows ? Card(cardOf(infoOf(eid), stateOf(eid))) : std::nullopt; }

/// What the column `card` may say.
constexpr std::pair<std::string_view, Builder> buildersOfRows[] = {
    {"plain", [](int64_t eid) { return addNormalEvent(infoOf(eid)); }},
    {"configured", [](int64_t eid) { return addNormalEvent_new(eid); }},
    {"noPage", [](int64_t eid) { return addNormalEvent_new(eid, {}, true); }},
    {"whileOpen", [](int64_t eid) { return withoutLineIf(shown().isActivityOpen(eid), eid); }},
    {"whileAnnounced", [](int64_t eid) { return withoutLineIf(isOpenOrPrepare(stateOf(eid)), eid); }},
    {"unlessClosed", [](int64_t eid) { return withoutLineIf(stateOf(eid) != gActivityState::CLOSE, eid); }},
};

/// A closed one says so. One that never ends has no line.
EventLeftTime lineOfCommonEvent(int state, bool isCounted) {
    // Asked before isCounted, so that a closed event has its text even when no time is known.
    if (state == gActivityState::CLOSE) return showTime("common_text_699");
    return isCounted ? showTime(judgeIsOnShow(state)) : EventLeftTime{};
}

Card commonEventCard(int64_t eid, const commonEventRead::Info& info) {
    const int state = stateOf(eid);
    const auto seconds = timeLeftOf(eid);
    // Armed before the filter, so an event that the war hides still counts down.
    if (seconds) addEventTimer(eid, *seconds);
    if (!conditionFilter(eid)) return {};
    const CardSource source{eid, i18n(info.name), i18n(info.des), info.icon, info.image};
    ActivityCard card = cardOf(source, state, lineOfCommonEvent(state, seconds.has_value()));
    card.eventType = 1;
    return card;
}

// --- In war

constexpr int64_t eventNotInWarShowList[] = {ids::STRONGEST_LORD, ids::ROME_ACTIVITY, ids::EXPEDITON, ids::ARMYEXCHANGE_ACTIVITY,
                                             ids::ANNIHILATION};
// This list and the next hold on their own map by themselves. The one above counts only once
// conditionFilter has found a kingdom battle, a war or the pyramid.
constexpr int64_t eventNotInRemainWarShowList[] = {
    ids::GOVERNING_COUNTRY_ACTIVITY, ids::RECHARGE_GOLD_FOR_REWARD, ids::COST_GOLD_FOR_GIFT, ids::SURPRISED_DROP, ids::GREAT_CHALLENGE,
    ids::ARMYEXCHANGE_ACTIVITY};
constexpr int64_t eventNotInRadianceWarShowList[] = {ids::FULL_DAY_SPRINT_ACTIVITY, ids::TREASUREBOWL_ACTIVITY, ids::ARMYEXCHANGE_ACTIVITY};

/// A war's card shows in war only on its own battleground.
struct Battleground {
    int64_t eid;
    bool (*isHere)();
};
// PYRAMID_BATTLE answers false everywhere, so its card is hidden during war; HERO_SECRET_ACTIVITY
// answers true and stays. An activity that is not listed goes by its own row instead.
constexpr Battleground eventMutualList[] = {
    {ids::PYRAMID_BATTLE, [] { return false; }},
    {ids::KINGDOM_BATTLE, worldMapDefine::isInKingdomBattle},
    {ids::LEGEND_LORD, worldMapDefine::isInLegendLord},
    {ids::KING_STAR_BATTLE, worldMapDefine::isInLegendLord},
    {ids::LEGEND_HEGEMON, worldMapDefine::isInLegendLord},
    {ids::RUINS_WAR, worldMapDefine::isInRemains},
    {ids::RADIANCE_WAR_ACTIVITY, worldMapDefine::isInRadiance},
    {ids::ATLANTIS_PRIVILEGE_ACTIVITY, worldMapDefine::isInAtlantis},
    {ids::ATLANTIS_WAR_ACTIVITY, worldMapDefine::isInAtlantis},
    {ids::NEBULA_REGION_ACTIVITY, worldMapDefine::isInNebula},
    {ids::NEBULA_PRIVILEGE, worldMapDefine::isInNebula},
    {ids::HERO_SECRET_ACTIVITY, [] { return true; }},
};

// --- Order and marks

constexpr int64_t weightOfRunning = 2000, weightOfNew = 4000, weightOfShiftingStars = 1'000'000;

// With a configured order of 30, a running activity weighs 2030, a new running one 6030 and one in
// preparation just 30. A new one therefore comes before a running one that is not new, as long as
// the configured orders stay well below 2000. A closed one that is not new weighs 0.
int64_t weightOf(const ActivityCard& card, activityShowCtrl::Order order) {
    const int state = card.eventState.value_or(gActivityState::CLOSE);
    int64_t weight = VeskDGetCtrl<activityCenterUICtrl>().isHaveNewFlag(card.eventID) ? weightOfNew : 0;
    if (state == gActivityState::OPEN || state == gActivityState::CALCULATE) weight += order.beginorde + weightOfRunning;
    if (state == gActivityState::PREPARE) weight += order.prepareorder;
    // Far more than both other bonuses together, which puts this activity on top while it is open.
    if (state == gActivityState::OPEN && card.eventID == ids::SHIFTING_STARS_ACTIVITY) weight += weightOfShiftingStars;
    return weight;
}

std::vector<int64_t> cardsThatCountForMarks() {
    constexpr int leftOutWithTag = 2, leftOutWithoutTag = 6;
    // One class of cards gives no marks, and which one depends on whether the tag activity is
    // open: class 2 if it is, class 6 if not.
    const int leftOut = shown().isActivityOpen(ids::ACTIVITY_CENTER_TAG_1) ? leftOutWithTag : leftOutWithoutTag;
    std::vector<int64_t> eids;
    for (const auto& [eid, card] : storedCards())
        if (shown().getActivityClassifyByID(eid) != leftOut) eids.push_back(eid);
    return eids;
}

// Stops at the first card that qualifies. First means the order of the store, not that of
// getSortTblByCeHua.
std::optional<Mark> firstMark(bool (*qualifies)(const Mark&)) {
    for (const int64_t eid : cardsThatCountForMarks())
        if (const Mark mark = getActivityInfo(eid); qualifies(mark)) return mark;
    return {};
}
}  // namespace

CardBuilder::CardBuilder(std::initializer_list<int64_t> eids, Builder builder) {
    // A later registration for an id replaces an earlier one. Between source files that order is
    // not fixed, so give an id only one builder.
    for (const int64_t eid : eids) eventFuncList()[eid] = builder;
}

// A builder from code wins over the row and is found even when the row is not for this edition. A
// column value that buildersOfRows lacks gives null, just as a missing row does.
Builder getEventOriginalInfo(int64_t eid) {
    if (const auto own = eventFuncList().find(eid); own != eventFuncList().end()) return own->second;
    if (const activityTimeRead::Row* row = activityTimeRead::find(eid); row && row->isInThisEdition())
        for (const auto& [name, builder] : buildersOfRows)
            if (name == row->card) return builder;
    return nullptr;
}

void initialize() { storedCards().clear(); }
const Cards& nowEventStateList() { return storedCards(); }

// The pointer leads into the store. Do not keep it across a rebuild, which clears the cards.
const ActivityCard* getEventInfoByeid(int64_t eid) {
    const auto found = storedCards().find(eid);
    return found == storedCards().end() ? nullptr : &found->second;
}

Card getEventStateInfo(int64_t eid) {
    const Builder builder = getEventOriginalInfo(eid);
    if (!builder) return getCommonEventList(eid);
    // When the filter refuses, the builder is not run and so arms no countdown; store() then drops
    // the card that was there.
    return store(eid, conditionFilter(eid) ? builder(eid) : std::nullopt);
}

const Cards& getEventStateInfo() {
    initialize();
    // Rows with a classtype other than 0 are passed over, as the builders choose among those
    // themselves.
    for (const activityTimeRead::Row& row : activityTimeRead::rows())
        if (const Builder builder = row.classtype ? nullptr : getEventOriginalInfo(row.id); builder && conditionFilter(row.id))
            if (Card card = builder(row.id)) storedCards().emplace(row.id, std::move(*card));
    return getCommonEventList();
}

Card getCommonEventList(int64_t eid) {
    const auto info = commonEventRead::getInfoByEID(eid);
    // A record alone is not enough; the event must also be among the activity ids of the
    // timetable.
    if (!info || !std::ranges::count(shown().getActivityIDAry(), eid)) return {};
    return store(eid, commonEventCard(eid, *info));
}

// Adds to the store without emptying it, which is how getEventStateInfo() lays these cards beside
// those from the rows.
const Cards& getCommonEventList() {
    for (const int64_t eid : shown().getActivityIDAry())
        if (const auto info = commonEventRead::getInfoByEID(eid)) store(eid, commonEventCard(eid, *info));
    return storedCards();
}

bool conditionFilter(int64_t eventID) {
    using namespace worldMapDefine;
    if (std::ranges::count(eventNotInRemainWarShowList, eventID) && isInRemains()) return false;
    if (std::ranges::count(eventNotInRadianceWarShowList, eventID) && isInRadiance()) return false;
    // Outside the three kinds of war the answer is already yes, so the rules below matter in war
    // only.
    if (!isInKingdomBattle() && !isInWar() && !isInPyramid()) return true;
    if (std::ranges::count(eventNotInWarShowList, eventID)) return false;
    const auto* war = std::ranges::find(eventMutualList, eventID, &Battleground::eid);
    // RUINS_WAR, for one, shows during a war in the remains and is hidden during a war elsewhere.
    return war != std::end(eventMutualList) ? war->isHere() : activityTimeRead::getActivityEnemyShowByID(eventID);
}

Order getSortTblByCeHua(const std::vector<int64_t>& oriKeys, bool isFromUpdate, const Order* keysTb) {
    // On an update the cards keep the places they had, even if their weights have changed. Without
    // an earlier order it is worked out as usual.
    if (isFromUpdate && keysTb) return *keysTb;
    // A copy, because the lookup by [] below adds a default entry for an id that has no configured
    // order.
    auto configured = shown().getActivityOrder();
    Order order;
    // Keys without a card in the store drop out, so the result can be shorter than oriKeys.
    for (const int64_t eid : oriKeys)
        if (const ActivityCard* card = getEventInfoByeid(eid)) order.push_back({eid, weightOf(*card, configured[eid])});
    // Heaviest first. Equal weights, such as those of several closed cards, keep the order of
    // oriKeys.
    std::ranges::stable_sort(order, std::greater{}, &OrderEntry::pow);
    return order;
}

Mark getActivityInfo(int64_t eid) {
    // An activity the player cannot enter yet gets an empty mark, whatever the controllers say
    // about it.
    if (!isWithinReach(eid)) return {eid};
    const auto [any, count] = shown().getReceiveStatusAndNum(eid);
    return {eid, VeskDGetCtrl<activityCenterUICtrl>().isHaveNewFlag(eid), any ? count : 0};
}

Mark getNewAndRedPointInfo(int64_t eid) {
    Mark mark = getActivityInfo(eid);
    // Only the number goes; the new flag stays for an activity that is not open.
    if (!judgeIsOpen(eid)) mark.redPoint = 0;
    return mark;
}

std::optional<Mark> getNewInfo() {
    return firstMark([](const Mark& mark) { return mark.isNew; });
}
// Goes by getActivityInfo and so lacks the open check that getNewAndRedPointInfo adds.
std::optional<Mark> getRedPointInfo() {
    return firstMark([](const Mark& mark) { return mark.redPoint != 0; });
}

std::vector<Mark> getNewAndRedPointInfo() {
    std::vector<Mark> marks;
    for (const int64_t eid : cardsThatCountForMarks()) marks.push_back(getNewAndRedPointInfo(eid));
    return marks;
}
}  // namespace clientEventMgr
