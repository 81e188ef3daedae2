#include "state/research/technologyCtrl.h"

#include <set>

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/technologyDef.h"
#include "base/text/format.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/effects.h"
#include "state/queues/queues.h"
#include "state/research/researchRules.h"
#include "state/research/technologies.h"

namespace {
const Technologies& researched() { return Realm::seen().player<Technologies>(); }

std::string effectText(const technologyltCtrl::Technology& technology, int level) {
    const int64_t value = technology.value * level;
    if (technology.plain) return "+" + formatnumberthousands(value);
    const std::string whole = std::to_string(value / 10);
    return "+" + (value % 10 ? whole + "." + std::to_string(value % 10) : whole) + "%";
}

ResearchPay payOf(int condition) {
    return condition == UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH ? ResearchPay::MissingWithGold : ResearchPay::Goods;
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
    const City& city = player<City>();
    for (const auto& [bid, lv] : next->build) details.build.push_back({bid, int(lv), city.levelOf(bid) >= lv});
    for (const auto& [bid, star] : next->starbuild) details.starbuild.push_back({bid, int(star), mostStarsOf(city, bid) >= star});
    for (const auto& [other, lv] : next->tech) details.tech.push_back({other, int(lv), researched().level(other) >= lv});

    const ResearchBill bill = billFor(realm(), *next);
    details.cost = bill.goldAtOnce();
    for (const ResearchBill::Line& line : bill.lines)
        (line.isResource ? details.resources : details.wartool)
            .push_back({line.id, line.full, line.held, line.held >= line.full, line.held >= line.due});
    return details;
}

std::optional<technologyCtrl::Studying> technologyCtrl::studyingTechnology(int64_t queueType) const {
    const Queue* queue = player<Queues>().find(queueType);
    const auto* technology = queue ? technologyltCtrl::technology(queue->data.technologyID) : nullptr;
    return technology ? std::optional(Studying{technology->tid, technology->category}) : std::nullopt;
}

/// That technology, and whatever still has to be researched before its next level.
static void addWayTo(int64_t tid, std::set<int64_t>& way) {
    const auto* next = technologyltCtrl::level(tid, researched().level(tid) + 1);
    if (!next || !way.insert(tid).second) return;
    for (const auto& [other, level] : next->tech)
        if (researched().level(other) < level) addWayTo(other, way);
}

std::vector<technologyCtrl::Recommended> technologyCtrl::getRecommendTech() const {
    std::set<int64_t> wayToNextMarch;
    for (const auto* banner : technologyltCtrl::technologiesWith(cityltCtrl::marchesEffect))
        if (wayToNextMarch.empty()) addWayTo(banner->tid, wayToNextMarch);

    std::vector<std::pair<int64_t, Recommended>> possible;  // the shortest first
    for (const auto& technology : technologyltCtrl::technologies()) {
        const int level = researched().level(technology.tid);
        const auto* next = technologyltCtrl::level(technology.tid, level + 1);
        const bool isOfCollege = technologyltCtrl::queueType(technology) == gQueueTypeDef::technology_upgrade_queue;
        if (next && isOfCollege && meetsRequirements(realm(), technology, *next)) possible.push_back({next->time, {technology.tid, level}});
    }
    std::ranges::stable_sort(possible, {}, &std::pair<int64_t, Recommended>::first);
    const auto step = std::ranges::find_if(possible, [&](const auto& each) { return wayToNextMarch.contains(each.second.technologyID); });
    if (step != possible.end()) std::rotate(possible.begin(), step, step + 1);

    std::vector<Recommended> best;
    for (size_t i = 0; i < possible.size() && i < 2; ++i) best.push_back(possible[i].second);
    return best;
}

bool technologyCtrl::isCollegeDone() const { return hasResearchedAll(realm(), realm().uid()); }

bool technologyCtrl::isCollegeTooLow() const {
    const int college = realm().player<City>().levelOf(BUILDID::COLLEGE);
    const auto needsMore = [&](auto need) { return need.first == BUILDID::COLLEGE && need.second > college; };
    return std::ranges::any_of(technologyltCtrl::technologies(), [&](const auto& technology) {
        const bool isOfCollege = technologyltCtrl::queueType(technology) == gQueueTypeDef::technology_upgrade_queue;
        const auto* next = technologyltCtrl::level(technology.tid, researched().level(technology.tid) + 1);
        return isOfCollege && next && technologyltCtrl::tree(technology.category) && std::ranges::any_of(next->build, needsMore);
    });
}

int64_t technologyCtrl::getResearchTime(int64_t seconds, int64_t) const { return researchTime(realm(), seconds); }

int64_t technologyCtrl::getFreeSpeedUpTime(int64_t) const {
    return gConstValue::BUILD_FREE_SPEEDUP_TIME + ownEffect(gBuffEffect::INSTANT_RESEARCH_SPEED_BOOST);
}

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
    request("research", {tid, condition}, [=](Realm& realm) { return beginResearch(realm, tid, payOf(condition)); });
}

void technologyCtrl::instantResearch(int64_t tid) {
    request("instantResearch", {tid}, [=](Realm& realm) { return researchAtOnce(realm, tid); });
}

void technologyCtrl::cancleTechnology(int64_t queueType) {
    request("cancleTechnology", {queueType}, [=](Realm& realm) -> ErrCode {
        if (!realm.player<Queues>().find(queueType)) return gErrDef::Err_QUEUE_NOT_FOUND;
        return cancelQueue(realm, queueType) ? gErrDef::Err_None : gErrDef::Err_QUEUE_CANNOT_CANCEL;
    });
}

void technologyCtrl::addWaitQueue(int64_t tid, int condition) {
    request("addWaitQueue", {tid, condition}, [=](Realm& realm) { return putResearchInLine(realm, tid, payOf(condition)); });
}

void technologyCtrl::delWaitQueue(int64_t queueType) {
    request("delWaitQueue", {queueType}, [=](Realm& realm) { return takeResearchOutOfLine(realm, queueType); });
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
