#include "state/alliance/allianceHelp.h"

#include "base/constants/allianceMenuDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/scenes.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/donations.h"
#include "state/alliance/rules/permissions.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/developer/cheats.h"
#include "state/heroes/equipmentCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/queues/queues.h"

using namespace gQueueTypeDef;
using Call = AllianceHelp::Call;

namespace {
constexpr int mostHelps = 10;
constexpr int64_t secondsToHelp = 15;  // until the next ally comes to the player

const std::map<int64_t, int>& helpableQueues() {
    using namespace gAHelpType;
    static const std::map<int64_t, int> kinds{{free_build_queue, BUILD_UPGRADE},      {charge_build_queue, BUILD_UPGRADE},
                                              {build_star_queue, BUILD_STAR_UPGRADE}, {build_star_queue_privilege, BUILD_STAR_UPGRADE},
                                              {glorious_upgrade, BUILD_STAR_UPGRADE}, {hostpital_queue, CURE_ARMY},
                                              {war_hospital_queue, CURE_ARMY},        {technology_upgrade_queue, TECH_RESEARCH},
                                              {war_tech_research, TECH_RESEARCH},     {craft_study, TECH_RESEARCH},
                                              {forge_equipment, FORGING_EQUIP}};
    return kinds;
}
bool isHelpable(int64_t type) { return helpableQueues().contains(type); }

/// A hundredth of the whole, but at least what the embassy's level gives.
int64_t secondsOfOneHelp(const Realm& realm, Uid lord, int64_t seconds) {
    const auto* embassy = cityltCtrl::level(BUILDID::EMBASSY, buildingLevelOf(realm, lord, BUILDID::EMBASSY));
    return std::max(seconds / 100, embassy ? embassy->gain(gBuildGain::HELP_TIME) : 0);
}

std::vector<Uid> alliesOf(const Realm& realm, Uid lord) {
    std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, lord));
    std::erase(allies, lord);
    return allies;
}
/// Each ally helps once.
int mostHelpsFor(const Realm& realm, Uid lord) { return std::min(mostHelps, int(alliesOf(realm, lord).size())); }

// --- The work of simulated members: what they ask for follows from the seed and the hour

constexpr int64_t turn = span::hour;  // in which a member asks at most once
constexpr double callsAnHour = 5.5;   // in any alliance

Dice diceOf(const Realm& realm, const Call& call) { return Dice(realm.seed(), "helpCall", call.lord, call.at * 10'000 + call.queue); }

std::optional<Call> callOf(const Realm& realm, Uid lord, int64_t hour, double chance) {
    constexpr int64_t usual[] = {free_build_queue,         free_build_queue, free_build_queue, technology_upgrade_queue,
                                 technology_upgrade_queue, hostpital_queue,  forge_equipment,  build_star_queue};
    Dice dice(realm.seed(), "askForHelp", lord, hour);
    if (!dice.chance(chance)) return {};
    Call call{lord, dice.pick(usual), hour * turn + dice.roll(0, turn - 1)};
    const bool isBeyondHim = (call.queue == build_star_queue && castleLevelOf(realm, lord) < CASTLE_LV90_LIMITED) ||
                             (call.queue == technology_upgrade_queue && researchOf(realm, lord).empty());
    if (isBeyondHim) call.queue = free_build_queue;
    return call;
}

/// So many allies have helped by now, one every few minutes.
int helpsOf(const Realm& realm, const Call& call) {
    const int64_t pace = diceOf(realm, call).roll(3, 8) * span::minute;
    return int((realm.now() - call.at) / pace);
}

std::vector<Call> openCalls(const Realm& realm, Uid helper) {
    const auto& known = realm.read<AllianceHelp>(helper);
    const std::vector<Uid> allies = alliesOf(realm, helper);
    std::vector<Call> calls;
    for (const Call& call : known.further)
        if (std::ranges::count(allies, call.lord)) calls.push_back(call);
    const int64_t now = realm.now() / turn;
    for (const Uid lord : allies)
        for (int64_t hour = now - 1; isSimulated(lord) && hour <= now; ++hour)
            if (const auto call = callOf(realm, lord, hour, std::min(0.8, callsAnHour / double(allies.size())));
                call && call->at <= realm.now() && helpsOf(realm, *call) < mostHelps)
                calls.push_back(*call);
    std::erase_if(calls, [&](const Call& call) { return std::ranges::count(known.helped, call) != 0; });
    std::ranges::stable_sort(calls, std::greater(), &Call::at);
    return calls;
}

void chooseWork(const Realm& realm, HelpRequest& request, Dice& dice) {
    constexpr int64_t buildings[] = {BUILDID::CASTLE,  BUILDID::WALLS,     BUILDID::COLLEGE,
                                     BUILDID::EMBASSY, BUILDID::HOSTPITAL, BUILDID::FARM};
    constexpr int64_t sword = 6000101;
    constexpr int mostStars = 30;
    if (request.helpTp == gAHelpType::TECH_RESEARCH) {
        const LevelsById known = researchOf(realm, request.uid);
        if (!known.empty()) request.techid = dice.pick(known).first;
    } else if (request.helpTp == gAHelpType::FORGING_EQUIP) {
        const auto worn = equipmentOf(realm, request.uid);
        request.equipid = worn.empty() ? sword : dice.pick(worn).eid;
    } else if (request.helpTp != gAHelpType::CURE_ARMY) {
        request.bid = request.queueTp == glorious_upgrade ? int64_t{BUILDID::STAR_BRAVE_STATUE} : dice.pick(buildings);
        request.blv = buildingLevelOf(realm, request.uid, request.bid) + 1;
        request.starLv = int(dice.roll(1, mostStars));
    }
}

HelpRequest requestOf(const Realm& realm, Uid lord, int64_t queue) {
    const PlayerCard card = cardOf(realm, lord);
    return {.uid = lord,
            .nickName = card.nickName,
            .iconID = card.iconID,
            .avatar = card.avatar,
            .helpTp = helpableQueues().at(queue),
            .queueTp = queue};
}

HelpRequest describe(const Realm& realm, const Call& call) {
    Dice dice = diceOf(realm, call);
    HelpRequest request = requestOf(realm, call.lord, call.queue);
    chooseWork(realm, request, dice);
    request.totalHp = mostHelpsFor(realm, call.lord);
    request.curHp = std::min<int64_t>(helpsOf(realm, call), request.totalHp - 1);
    request.reduceTime = secondsOfOneHelp(realm, call.lord, dice.roll(1, 40) * span::hour);
    return request;
}

/// From now on they are off his list; the other members go on helping.
ErrCode help(Realm& realm, Uid helper, const std::vector<Call>& calls) {
    if (const ErrCode err = checkPermission(realm, helper, gAPermission::HELP_ALLIANCE)) return err;
    // Also when others were faster: the new list lacks what they finished.
    realm.postTo(helper, MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
    if (calls.empty()) return gErrDef::Err_None;
    AllianceHelp& known = realm.of<AllianceHelp>(helper);
    std::erase_if(known.helped,
                  [&](const Call& call) { return call.at < realm.now() - 2 * turn && !std::ranges::count(known.further, call); });
    known.helped.insert(known.helped.end(), calls.begin(), calls.end());
    countDeed(realm, helper, gDeed::ALLIANCE_HELP, 0, std::ssize(calls));
    realm.postTo(helper, MESSAGE_GREEN_POINT_UPDATE_BYTYPE{ALLIANCE_MAIN_MENU_TYPE::HELP});
    return gErrDef::Err_None;
}

const Cheat moreCalls("helpCalls", "COUNT", "so many members ask for help, with all kinds of work; 0 forgets those",
                      [](Realm& realm, int count) -> ErrCode {
                          constexpr int mostOfAMember = 10;
                          const std::vector<Uid> allies = alliesOf(realm, realm.uid());
                          if (count < 0 || count > std::ssize(allies) * mostOfAMember) return Cheat::misused;
                          AllianceHelp& known = realm.player<AllianceHelp>();
                          known.further.clear();
                          for (int i = 0; i < count; ++i) {
                              const auto& queue = *std::next(helpableQueues().begin(), (i + i / std::ssize(allies)) % mostOfAMember);
                              known.further.push_back({allies[size_t(i) % allies.size()], queue.first, realm.now()});
                          }
                          realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
                          realm.post(MESSAGE_GREEN_POINT_UPDATE_BYTYPE{ALLIANCE_MAIN_MENU_TYPE::HELP});
                          return Cheat::done;
                      });

// --- The player's work: his allies come one after the other

std::optional<int64_t> nextHelp(const Realm& realm, Uid lord, const Queue& queue) {
    if (!queue.askedHelpAt || queue.helps >= mostHelpsFor(realm, lord)) return {};
    return queue.askedHelpAt + (queue.helps + 1) * secondsToHelp;
}

const LordEvent allyHelps("allyHelps", [](Realm& realm, Uid lord, int64_t type) {
    Queue* queue = realm.of<Queues>(lord).find(type);
    if (!queue) return;
    if (alliesOf(realm, lord).empty()) return void(queue->askedHelpAt = 0);
    if (!nextHelp(realm, lord, *queue)) return;
    ++queue->helps;
    queue->endTime -= secondsOfOneHelp(realm, lord, queue->totaltime);
    realm.postTo(lord, MESSAGE_ITEM_SPEED_UP_BACK{type});
    realm.postTo(lord, MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
});
const AfterChange<Queues> planHelp([](Realm& realm, Uid lord) {
    for (const Queue& queue : realm.read<Queues>(lord).running) allyHelps.follow(realm, nextHelp(realm, lord, queue), lord, queue.qtype);
});
}  // namespace

std::vector<HelpRequest> allianceHelp::getHelpList() const {
    const Uid lord = realm().uid();
    std::vector<HelpRequest> list;
    for (const Call& call : openCalls(realm(), lord)) list.push_back(describe(realm(), call));
    for (const Queue& queue : player<Queues>().running) {
        if (!queue.askedHelpAt || !isHelpable(queue.qtype) || queue.remaining() <= 0) continue;
        HelpRequest& own = list.emplace_back(requestOf(realm(), lord, queue.qtype));
        const engine::Value& about = player<AllianceHelp>().asked[std::to_string(queue.qtype)];
        own.bid = about.value("bid", int64_t{0}), own.blv = about.value("blv", 0), own.starLv = about.value("starLv", 0);
        own.techid = about.value("techid", int64_t{0}), own.equipid = about.value("equipid", int64_t{0});
        own.curHp = queue.helps;
        own.totalHp = mostHelpsFor(realm(), lord);
        own.reduceTime = secondsOfOneHelp(realm(), lord, queue.totaltime);
    }
    return list;
}

bool allianceHelp::getIsCanHelp() const { return getOpenCalls() > 0; }
int64_t allianceHelp::getOpenCalls() const { return std::ssize(openCalls(realm(), realm().uid())); }

void allianceHelp::reqAllianceHelpData() {
    request("reqAllianceHelpData", {}, [](Realm& realm) -> ErrCode {
        realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
        return gErrDef::Err_None;
    });
}

void allianceHelp::reqHelpOne(Uid uid, int64_t queueType) {
    request("reqHelpOne", {uid, queueType}, [=](Realm& realm) {
        std::vector<Call> calls = openCalls(realm, realm.uid());
        std::erase_if(calls, [=](const Call& call) { return call.lord != uid || call.queue != queueType; });
        return help(realm, realm.uid(), calls);
    });
}

void allianceHelp::reqHelpAll() {
    request("reqHelpAll", {}, [](Realm& realm) { return help(realm, realm.uid(), openCalls(realm, realm.uid())); });
}

bool allianceHelp::getCanBeHelped(int64_t type) const {
    const Queue* queue = isHelpable(type) && !alliesOf(realm(), realm().uid()).empty() ? player<Queues>().find(type) : nullptr;
    return queue && !queue->askedHelpAt && queue->remaining() > 0;
}

void allianceHelp::reqAllianceHelp(int64_t type, const engine::Value& about) {
    request("reqAllianceHelp", {type}, [type, about](Realm& realm) -> ErrCode {
        if (!allianceIdOf(realm, realm.uid())) return allianceErrors::notMember;
        Queue* queue = isHelpable(type) ? realm.player<Queues>().find(type) : nullptr;
        if (!queue) return gErrDef::Err_QUEUE_NOT_FOUND;
        if (queue->askedHelpAt) return gErrDef::Err_None;  // tapped twice
        queue->askedHelpAt = realm.now();
        realm.player<AllianceHelp>().asked.set(std::to_string(type), about);
        realm.post(MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS{});
        return gErrDef::Err_None;
    });
}
