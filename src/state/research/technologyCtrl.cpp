#include "state/research/technologyCtrl.h"

#include <cmath>

#include "app/common/core/prices.h"
#include "app/common/text/i18n.h"
#include "app/constdef/buffDef.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/constValue.h"
#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/technologyDef.h"
#include "app/constdef/wholeDefine.h"
#include "app/constdef/wholeDefineEvent.h"
#include "app/records/mainCity.h"
#include "state/army/troopIds.h"
#include "state/city/buffs.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/player/lord.h"
#include "state/queues/queues.h"
#include "state/research/offerCtrls.h"
#include "state/research/technologies.h"

namespace {
const Technologies& researched() { return Realm::seen().player<Technologies>(); }
const City& city() { return Realm::seen().player<City>(); }

int starsOf(int64_t bid) {
    int stars = 0;
    for (const BuildCell& cell : city().cells)
        if (cell.bid == bid) stars = std::max(stars, cell.starLv);
    return stars;
}

bool reached(const technologyltCtrl::Level& level) {
    const auto all = [](const technologyltCtrl::Levels& needs, auto have) {
        return std::ranges::all_of(needs, [&](const auto& need) { return have(need.first) >= need.second; });
    };
    return all(level.build, [](int64_t bid) { return city().levelOf(bid); }) && all(level.starbuild, starsOf) &&
           all(level.tech, [](int64_t tid) { return researched().level(tid); });
}

/// After the blessing, where it helps research.
int64_t amount(int64_t full) {
    const int discount = VeskDGetCtrl<luckyBlessCtrl>().discountFor(gLuckyBlessActivityEffectType::TECHNOLOGY_RESEARCH) +
                         ownEffect(gBuffEffect::STUDY_RESOURCE_REDUCE);
    return (full * (1000 - std::min(discount, 900)) + 999) / 1000;
}

std::vector<ItemStack> costsOf(const technologyltCtrl::Level& level) {
    std::vector<ItemStack> costs;
    for (const auto& [id, full] : level.resources) costs.push_back({id, amount(full)});
    costs.insert(costs.end(), level.wartool.begin(), level.wartool.end());
    return costs;
}

/// Where the research stands in the city.
int64_t buildingOf(int64_t queueType) {
    if (queueType == gQueueTypeDef::war_tech_research) return BUILDID::MIRACLE;
    if (queueType == gQueueTypeDef::craft_study) return BUILDID::STAR_BRAVE_STATUE;
    return queueType == gQueueTypeDef::nebula_palace_technology ? BUILDID::NEBULA_PALACE : BUILDID::COLLEGE;
}

void cellChanged(Realm& realm, int64_t queueType) {
    if (const BuildCell* cell = realm.player<City>().highest(buildingOf(queueType))) realm.post(MESSAGE_CITY_CELL_CHANGED{cell->index});
}

void postChange(Realm& realm, int64_t tid) {
    realm.post(MESSAGE_UPDATE_TECHNOLOGY{{{tid, VeskDGetCtrl<technologyCtrl>().getTechnoDataByID(tid).value_or(Technology{})}}});
    realm.post(MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE{});
}

void learn(Realm& realm, int64_t tid) {
    const PowerChange power(realm);
    ++realm.player<Technologies>().levels[tid];
    countDeed(realm, realm.uid(), gDeed::RESEARCH, tid);
}

enum class Pay { Resources, MissingWithGold, AtOnce };

ErrCode begin(Realm& realm, int64_t tid, Pay pay, int64_t from) {
    const auto* technology = technologyltCtrl::technology(tid);
    if (!technology) return gErrDef::Err_ILLEGAL_PARAMS;
    Technologies& known = realm.player<Technologies>();
    const auto* next = technologyltCtrl::level(tid, known.level(tid) + 1);
    const int64_t type = technologyltCtrl::queueType(*technology);
    const BuildCell* building = city().highest(buildingOf(type));
    if (!next) return gErrDef::Err_BUILD_LEVEL_MAC;
    if (!building || !reached(*next)) return gErrDef::Err_PRECOND_NOT_REACH;
    if (pay != Pay::AtOnce && building->state != BUILD_STATE::NORMAL) return gErrDef::Err_BUILDSTATE_NOT_NORMAL;
    const Queue* running = realm.player<Queues>().find(type);
    if (running && (pay != Pay::AtOnce || running->data.technologyID == tid)) return gErrDef::Err_QUEUE_BUSY;
    const int64_t seconds = VeskDGetCtrl<technologyCtrl>().getResearchTime(next->time, type);

    int64_t gold = pay == Pay::AtOnce ? serviceFunctions::timeConvertToGold(double(seconds)) : 0;
    std::vector<ItemStack> costs;
    for (const auto& [id, count] : costsOf(*next)) {
        const int64_t held = countOf(realm, realm.uid(), id);
        if (held < count && (pay == Pay::Resources || !serviceFunctions::isResourceID(id))) return gErrDef::Err_RESOUCH_NOT_REACH;
        gold += serviceFunctions::resConvertToGold(id, count - held);
        if (const int64_t paid = std::min(held, count)) costs.push_back({id, paid});
    }
    if (countOf(realm, realm.uid(), gIDDef::GOLD) < gold) return gErrDef::Err_GOLD_NOT_REACH;
    if (gold) costs.push_back({gIDDef::GOLD, gold});
    spend(realm, realm.uid(), costs);
    if (pay == Pay::AtOnce) {
        learn(realm, tid);
    } else {
        realm.player<Queues>().start(type, seconds, {.bid = building->bid, .technologyID = tid, .currentLevel = known.level(tid)}, from);
        cellChanged(realm, type);
    }
    postChange(realm, tid);
    return gErrDef::Err_None;
}

void researchDone(Realm& realm, const Queue& queue, int64_t time) {
    Technologies& known = realm.player<Technologies>();
    learn(realm, queue.data.technologyID);
    postChange(realm, queue.data.technologyID);
    const auto next = known.waiting.extract(queue.qtype);
    if (!next) return;
    begin(realm, next.mapped().technologyId, next.mapped().withGold ? Pay::MissingWithGold : Pay::Resources, time);
    realm.post(MESSAGE_TECHNOLOGY_WAITQUEUE{});
}

void researchCancelled(Realm& realm, const Queue& queue, int64_t) {
    if (const auto* level = technologyltCtrl::level(queue.data.technologyID, queue.data.currentLevel + 1)) {
        std::vector<ItemStack> back = level->resources;
        for (ItemStack& stack : back) stack.count = int64_t(double(stack.count) * gConstValue::CANCEL_BUILD_UPGRADE_BACKRES_RATE);
        gain(realm, realm.uid(), back);
    }
    postChange(realm, queue.data.technologyID);
    realm.post(MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END{QUEUE_OPERATE_TYPE::CANCLE, queue.data.bid, 0});
}
const QueueOwner owner({gQueueTypeDef::technology_upgrade_queue, gQueueTypeDef::war_tech_research, gQueueTypeDef::craft_study,
                        gQueueTypeDef::nebula_palace_technology},
                       {researchDone, researchCancelled});

std::string effectText(const technologyltCtrl::Technology& technology, int level) {
    const int64_t value = technology.value * level;
    if (technology.plain) return "+" + std::to_string(value);
    const std::string whole = std::to_string(value / 10);
    return "+" + (value % 10 ? whole + "." + std::to_string(value % 10) : whole) + "%";
}
}  // namespace

std::optional<Technology> technologyCtrl::getTechnoDataByID(int64_t tid) const {
    const auto* technology = technologyltCtrl::technology(tid);
    if (!technology) return {};
    const int level = researched().level(tid);
    const auto* first = technologyltCtrl::level(tid, 1);
    const bool open =
        level > 0 ||
        (first && std::ranges::all_of(first->tech, [](const auto& need) { return researched().level(need.first) >= need.second; }));
    return Technology{tid, level, technology->maxLevel, open};
}

TechnologyDetails technologyCtrl::getTechnologyDetails(int64_t tid, int level) const {
    TechnologyDetails details;
    const auto* technology = technologyltCtrl::technology(tid);
    if (!technology) return details;
    details.currentLevelEffect = effectText(*technology, level);
    details.nextLevelEffect = effectText(*technology, std::min(level + 1, technology->maxLevel));
    const auto running = studyingTechnology(technologyltCtrl::queueType(*technology));
    details.upgradeIngTechnology = running && running->technologyID == tid;
    const auto* next = technologyltCtrl::level(tid, level + 1);
    if (!next) return details;
    details.technologyTime = next->time;
    details.cost = serviceFunctions::timeConvertToGold(double(getResearchTime(next->time, technologyltCtrl::queueType(*technology))));
    for (const auto& [bid, lv] : next->build) details.build.push_back({bid, int(lv), city().levelOf(bid) >= lv});
    for (const auto& [bid, star] : next->starbuild) details.starbuild.push_back({bid, int(star), starsOf(bid) >= star});
    for (const auto& [other, lv] : next->tech) details.tech.push_back({other, int(lv), researched().level(other) >= lv});
    const auto cost = [&](const ItemStack& stack, bool resource) {
        const int64_t held = ownCount(stack.id);
        if (resource) details.cost += serviceFunctions::resConvertToGold(stack.id, amount(stack.count) - held);
        return TechnologyDetails::Resource{stack.id, stack.count, held, held >= stack.count,
                                           held >= (resource ? amount(stack.count) : stack.count)};
    };
    for (const ItemStack& stack : next->resources) details.resources.push_back(cost(stack, true));
    for (const ItemStack& stack : next->wartool) details.wartool.push_back(cost(stack, false));
    return details;
}

std::optional<technologyCtrl::Studying> technologyCtrl::studyingTechnology(int64_t queueType) const {
    const Queue* queue = player<Queues>().find(queueType);
    const auto* technology = queue ? technologyltCtrl::technology(queue->data.technologyID) : nullptr;
    return technology ? std::optional(Studying{technology->tid, technology->category}) : std::nullopt;
}

std::vector<technologyCtrl::Recommended> technologyCtrl::getRecommendTech() const {
    std::vector<std::pair<int64_t, Recommended>> possible;  // the shortest first
    for (const auto& technology : technologyltCtrl::technologies()) {
        const int level = researched().level(technology.tid);
        const auto* next = technologyltCtrl::level(technology.tid, level + 1);
        if (next && technologyltCtrl::queueType(technology) == gQueueTypeDef::technology_upgrade_queue && reached(*next))
            possible.push_back({next->time, {technology.tid, level}});
    }
    std::ranges::stable_sort(possible, {}, &std::pair<int64_t, Recommended>::first);
    std::vector<Recommended> best;
    for (size_t i = 0; i < possible.size() && i < 2; ++i) best.push_back(possible[i].second);
    return best;
}

int64_t technologyCtrl::getResearchTime(int64_t seconds, int64_t) const {
    const auto* college = cityltCtrl::level(BUILDID::COLLEGE, city().levelOf(BUILDID::COLLEGE));
    const int64_t faster = (college ? college->gain(gBuildGain::RESEARCH_SPEED) : 0) + ownEffect(gBuffEffect::RESEARCH_SPEED_BOOST);
    return int64_t(std::ceil(double(seconds) * 1000 / double(1000 + faster)));
}

int64_t technologyCtrl::getFreeSpeedUpTime(int64_t) const { return gConstValue::BUILD_FREE_SPEEDUP_TIME; }

std::optional<double> technologyCtrl::getTechnologyPower(int kind) const {
    int64_t sum = 0;
    for (const auto& technology : technologyltCtrl::technologies())
        if (technology.type == kind) sum += technology.value * researched().level(technology.tid);
    return sum ? std::optional(double(sum) / 1000) : std::nullopt;
}

bool technologyCtrl::isActiveTech(int64_t tid) const { return researched().level(tid) > 0; }

bool technologyCtrl::isProcessTech(int64_t tid) const {
    const auto* technology = technologyltCtrl::technology(tid);
    return technology && technology->category == "process";
}

void technologyCtrl::research(int64_t tid, int condition) {
    const Pay pay = condition == UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH ? Pay::MissingWithGold : Pay::Resources;
    request("research", {tid, condition}, [=](Realm& realm) { return begin(realm, tid, pay, realm.now()); });
}

void technologyCtrl::instantResearch(int64_t tid) {
    request("instantResearch", {tid}, [=](Realm& realm) { return begin(realm, tid, Pay::AtOnce, realm.now()); });
}

void technologyCtrl::cancleTechnology(int64_t queueType) {
    request("cancleTechnology", {queueType}, [=](Realm& realm) -> ErrCode {
        if (!realm.player<Queues>().find(queueType)) return gErrDef::Err_QUEUE_NOT_FOUND;
        return cancelQueue(realm, queueType) ? gErrDef::Err_None : gErrDef::Err_QUEUE_CANNOT_CANCEL;
    });
}

void technologyCtrl::addWaitQueue(int64_t tid, int condition) {
    request("addWaitQueue", {tid, condition}, [=](Realm& realm) -> ErrCode {
        const auto* technology = technologyltCtrl::technology(tid);
        if (!technology) return gErrDef::Err_ILLEGAL_PARAMS;
        const int64_t type = technologyltCtrl::queueType(*technology);
        if (!realm.player<Queues>().find(type)) return gErrDef::Err_QUEUE_NOT_FOUND;
        if (!realm.player<Technologies>()
                 .waiting.try_emplace(type, Technologies::Waiting{tid, condition == UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH})
                 .second)
            return gErrDef::Err_QUEUE_BUSY;
        realm.post(MESSAGE_TECHNOLOGY_WAITQUEUE{});
        return gErrDef::Err_None;
    });
}

void technologyCtrl::delWaitQueue(int64_t queueType) {
    request("delWaitQueue", {queueType}, [=](Realm& realm) -> ErrCode {
        if (!realm.player<Technologies>().waiting.erase(queueType)) return gErrDef::Err_QUEUE_NOT_FOUND;
        realm.post(MESSAGE_TECHNOLOGY_WAITQUEUE{});
        return gErrDef::Err_None;
    });
}

std::optional<waitQueueCtrl::Waiting> waitQueueCtrl::getWaitQueueData(int64_t queueType) const {
    const auto& waiting = player<Technologies>().waiting;
    const auto found = waiting.find(queueType);
    return found == waiting.end() ? std::nullopt : std::optional(Waiting{found->second.technologyId});
}

bool waitQueueCtrl::checkIsWaiting(int64_t queueType, int64_t tid) const {
    const auto waiting = getWaitQueueData(queueType);
    return waiting && waiting->technologyId == tid;
}
