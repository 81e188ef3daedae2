#include "state/research/researchRules.h"

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/exaltedPrivilegeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/prices.h"
#include "base/records/mainCity.h"
#include "state/army/braveStatue/statueWork.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/developer/cheats.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/effects.h"
#include "state/player/lord.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "state/queues/queues.h"
#include "state/realm/existing.h"
#include "state/research/offerCtrls.h"
#include "state/research/technologies.h"
#include "state/research/technologyCtrl.h"

// --- Prices and requirements

int64_t ResearchBill::goldForMissing() const {
    using namespace serviceFunctions;
    int64_t gold = 0;
    for (const Line& line : lines) gold += (line.isResource ? resConvertToGold : itemConvertToGold)(line.id, line.missing());
    return gold;
}

int64_t ResearchBill::goldAtOnce() const {
    const bool isFree = seconds <= VeskDGetCtrl<technologyCtrl>().getFreeSpeedUpTime();
    return goldForMissing() + (isFree ? 0 : serviceFunctions::timeConvertToGold(double(seconds)));
}

ResearchBill billFor(const Realm& realm, const technologyltCtrl::Level& level) {
    constexpr int mostThrift = 800;
    const auto less = [](int64_t amount, int perMille) { return (amount * (1000 - perMille) + 999) / 1000; };
    const int thrift = std::min(mostThrift, effectOf(realm, realm.uid(), gBuffEffect::STUDY_RESOURCE_REDUCE));
    const int blessing = VeskDGetCtrl<luckyBlessCtrl>().discountFor(gLuckyBlessActivityEffectType::TECHNOLOGY_RESEARCH);

    ResearchBill bill{.seconds = researchTime(realm, level.time)};
    for (const auto& [id, count] : level.resources)
        bill.lines.push_back({id, true, less(count, thrift), less(less(count, thrift), blessing), countOf(realm, realm.uid(), id)});
    for (const auto& [id, count] : level.wartool) bill.lines.push_back({id, false, count, count, countOf(realm, realm.uid(), id)});
    return bill;
}

int64_t researchSpeedOf(const Realm& realm) {
    const auto* college = cityltCtrl::level(BUILDID::COLLEGE, realm.player<City>().levelOf(BUILDID::COLLEGE));
    return (college ? college->gain(gBuildGain::RESEARCH_SPEED) : 0) + effectOf(realm, realm.uid(), gBuffEffect::RESEARCH_SPEED_BOOST);
}

int64_t researchTime(const Realm& realm, int64_t seconds) {
    const int64_t speed = 1000 + researchSpeedOf(realm);
    return (seconds * 1000 + speed - 1) / speed;
}

int mostStarsOf(const City& city, int64_t bid) {
    int stars = 0;
    for (const BuildCell& cell : city.cells)
        if (cell.bid == bid) stars = std::max(stars, cell.starLv);
    return stars;
}

bool hasResearchedAll(const Realm& realm, Uid lord, bool anywhere) {
    const Technologies& researched = realm.read<Technologies>(lord);
    return std::ranges::none_of(technologyltCtrl::technologies(), [&](const auto& technology) {
        return (anywhere || technologyltCtrl::queueType(technology) == gQueueTypeDef::technology_upgrade_queue) &&
               technologyltCtrl::tree(technology.category) && technologyltCtrl::level(technology.tid, researched.level(technology.tid) + 1);
    });
}

bool meetsRequirements(const Realm& realm, const technologyltCtrl::Technology& technology, const technologyltCtrl::Level& level) {
    const City& city = realm.player<City>();
    const auto isBuilt = [&](auto need) { return city.levelOf(need.first) >= need.second; };
    const auto hasStars = [&](auto need) { return mostStarsOf(city, need.first) >= need.second; };
    const auto isKnown = [&](auto need) { return realm.player<Technologies>().level(need.first) >= need.second; };
    const auto* tree = technologyltCtrl::tree(technology.category);
    using std::ranges::all_of;
    return tree && all_of(tree->build, isBuilt) && all_of(tree->starbuild, hasStars) && all_of(level.build, isBuilt) &&
           all_of(level.starbuild, hasStars) && all_of(level.tech, isKnown);
}

namespace {
// --- Checks

int64_t buildingOf(int64_t queueType) {
    if (queueType == gQueueTypeDef::war_tech_research) return BUILDID::MIRACLE;
    if (queueType == gQueueTypeDef::craft_study) return BUILDID::STAR_BRAVE_STATUE;
    return queueType == gQueueTypeDef::nebula_palace_technology ? BUILDID::NEBULA_PALACE : BUILDID::COLLEGE;
}
const BuildCell* placeOf(const Realm& realm, int64_t queueType) { return realm.player<City>().highest(buildingOf(queueType)); }
const Queue* runningIn(const Realm& realm, int64_t queueType) { return realm.player<Queues>().find(queueType); }
const technologyltCtrl::Level* nextLevelOf(const Realm& realm, int64_t tid) {
    return technologyltCtrl::level(tid, realm.player<Technologies>().level(tid) + 1);
}

/// Its next level is paid for: it runs, or waits.
bool isOrdered(const Realm& realm, int64_t tid) {
    const int64_t type = technologyltCtrl::queueType(tid);
    const Queue* running = runningIn(realm, type);
    return (running && running->data.technologyID == tid) || VeskDGetCtrl<waitQueueCtrl>().checkIsWaiting(type, tid);
}

ErrCode checkNextLevel(const Realm& realm, int64_t tid) {
    const auto* technology = technologyltCtrl::technology(tid);
    if (!technology) return gErrDef::Err_ILLEGAL_PARAMS;
    const auto* next = nextLevelOf(realm, tid);
    if (!next) return gErrDef::Err_BUILD_LEVEL_MAC;
    if (!placeOf(realm, technologyltCtrl::queueType(tid)) || !meetsRequirements(realm, *technology, *next))
        return gErrDef::Err_PRECOND_NOT_REACH;
    return isOrdered(realm, tid) ? gErrDef::Err_QUEUE_BUSY : gErrDef::Err_None;
}

// --- Paying

/// A bill, and the gold that he puts down with what he holds of it.
struct ResearchPayment {
    ResearchBill bill;
    ResearchPay pay = ResearchPay::Goods;
    int64_t gold = 0;

    /// Gold buys resources, and war badges as far as the day's limit goes.
    ErrCode check(const Realm& realm) const {
        for (const ResearchBill::Line& line : bill.lines) {
            if (!line.missing()) continue;
            const bool isBought = pay == ResearchPay::MissingWithGold &&
                                  (line.isResource || canExchangeBadges(realm, realm.uid(), {line.id, line.missing()}));
            if (!isBought) return line.isResource ? gErrDef::Err_RESOUCH_NOT_REACH : gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        }
        return countOf(realm, realm.uid(), gIDDef::GOLD) < gold ? gErrDef::Err_GOLD_NOT_REACH : gErrDef::Err_None;
    }

    /// Gives what was taken.
    std::vector<ItemStack> collect(Realm& realm) const {
        std::vector<ItemStack> paid;
        for (const ResearchBill::Line& line : bill.lines) {
            if (line.due > line.missing()) paid.push_back({line.id, line.due - line.missing()});
            if (!line.isResource) exchangeBadges(realm, realm.uid(), {line.id, line.missing()});
        }
        if (gold) paid.push_back({gIDDef::GOLD, gold});
        spend(realm, realm.uid(), paid);
        return paid;
    }
};

ResearchPayment paymentFor(const Realm& realm, int64_t tid, ResearchPay pay) {
    const ResearchBill bill = billFor(realm, existing(nextLevelOf(realm, tid)));
    return {bill, pay, bill.goldForMissing()};
}

// --- Beginning and ending

void postResearchChange(Realm& realm, int64_t tid) {
    realm.post(MESSAGE_UPDATE_TECHNOLOGY{{{tid, VeskDGetCtrl<technologyCtrl>().getTechnoDataByID(tid).value_or(Technology{})}}});
    realm.post(MESSAGE_SERVER_UPDATE_BUILD_CAN_UPGRADE{});
    if (const BuildCell* place = placeOf(realm, technologyltCtrl::queueType(tid))) realm.post(MESSAGE_CITY_CELL_CHANGED{place->index});
}

std::vector<ItemStack> duesOf(const ResearchBill& bill) {
    std::vector<ItemStack> dues;
    for (const ResearchBill::Line& line : bill.lines) dues.push_back({line.id, line.due});
    return dues;
}

void startPaidResearch(Realm& realm, int64_t tid, int64_t from, std::vector<ItemStack> due) {
    const int64_t type = technologyltCtrl::queueType(tid);
    const QueueWork work{.bid = buildingOf(type), .technologyID = tid, .currentLevel = realm.read<Technologies>(realm.uid()).level(tid)};
    realm.player<Queues>().start(type, researchTime(realm, existing(nextLevelOf(realm, tid)).time), work, from).due = std::move(due);
    postResearchChange(realm, tid);
}

void learnNextLevel(Realm& realm, int64_t tid) {
    const PowerChange power(realm);
    ++realm.player<Technologies>().levels[tid];
    countDeed(realm, realm.uid(), gDeed::RESEARCH, tid);
    postResearchChange(realm, tid);
}

void startWhatWaits(Realm& realm, int64_t queueType, int64_t time) {
    const auto next = realm.player<Technologies>().waiting.extract(queueType);
    if (!next) return;
    startPaidResearch(realm, next.mapped().technologyId, time, next.mapped().due);
    realm.post(MESSAGE_TECHNOLOGY_WAITQUEUE{});
}

void researchDone(Realm& realm, const Queue& queue, int64_t time) {
    learnNextLevel(realm, queue.data.technologyID);
    startWhatWaits(realm, queue.qtype, time);
}

void researchCancelled(Realm& realm, const Queue& queue, int64_t time) {
    if (const auto* level = technologyltCtrl::level(queue.data.technologyID, queue.data.currentLevel + 1))
        refundHalf(realm, queue, duesOf(billFor(realm, *level)));
    postResearchChange(realm, queue.data.technologyID);
    realm.post(MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END{QUEUE_OPERATE_TYPE::CANCLE, queue.data.bid, 0});
    startWhatWaits(realm, queue.qtype, time);
}

const QueueOwner researchQueues({gQueueTypeDef::technology_upgrade_queue, gQueueTypeDef::war_tech_research, gQueueTypeDef::craft_study,
                                 gQueueTypeDef::nebula_palace_technology},
                                {researchDone, researchCancelled});

/// Open screens of research see that a requirement is met.
void buildingRose(Realm& realm, const DoneDeed& done) {
    if (done.lord == realm.uid()) realm.post(MESSAGE_UPDATE_TECHNOLOGY{});
}
const DeedListener levelFinished(gDeed::BUILD, buildingRose), starFinished(gDeed::STAR, buildingRose);

const Cheat setTechnology("technology", "TID LEVEL", "sets the level of a technology that neither runs nor waits",
                          [](Realm& realm, int64_t tid, int level) -> ErrCode {
                              const auto* technology = technologyltCtrl::technology(tid);
                              if (!technology || level < 0 || level > technology->maxLevel) return Cheat::misused;
                              if (isOrdered(realm, tid)) return gErrDef::Err_QUEUE_BUSY;
                              const PowerChange power(realm);
                              realm.player<Technologies>().levels[tid] = level;
                              postResearchChange(realm, tid);
                              return Cheat::done;
                          });
}  // namespace

// --- Requests

ErrCode beginResearch(Realm& realm, int64_t tid, ResearchPay pay) {
    if (const ErrCode err = checkNextLevel(realm, tid)) return err;
    const int64_t type = technologyltCtrl::queueType(tid);
    if (existing(placeOf(realm, type)).state != BUILD_STATE::NORMAL) return gErrDef::Err_BUILDSTATE_NOT_NORMAL;
    if (runningIn(realm, type) || (type == gQueueTypeDef::craft_study && statueWorkOf(realm))) return gErrDef::Err_QUEUE_BUSY;
    const ResearchPayment payment = paymentFor(realm, tid, pay);
    if (const ErrCode err = payment.check(realm)) return err;

    payment.collect(realm);
    startPaidResearch(realm, tid, realm.now(), duesOf(payment.bill));
    return gErrDef::Err_None;
}

ErrCode researchAtOnce(Realm& realm, int64_t tid) {
    if (const ErrCode err = checkNextLevel(realm, tid)) return err;
    ResearchPayment payment = paymentFor(realm, tid, ResearchPay::MissingWithGold);
    payment.gold = payment.bill.goldAtOnce();
    if (const ErrCode err = payment.check(realm)) return err;

    payment.collect(realm);
    learnNextLevel(realm, tid);
    return gErrDef::Err_None;
}

ErrCode putResearchInLine(Realm& realm, int64_t tid, ResearchPay pay) {
    constexpr int64_t type = gQueueTypeDef::technology_upgrade_queue;
    if (technologyltCtrl::queueType(tid) != type) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::TECHNOLOGY_QUEUE))
        return gErrDef::Err_PRECOND_NOT_REACH;
    if (const ErrCode err = checkNextLevel(realm, tid)) return err;
    if (!runningIn(realm, type)) return gErrDef::Err_QUEUE_NOT_FOUND;
    if (!VeskDGetCtrl<waitQueueCtrl>().checkWaitQueueFree(type)) return gErrDef::Err_QUEUE_BUSY;
    const ResearchPayment payment = paymentFor(realm, tid, pay);
    if (const ErrCode err = payment.check(realm)) return err;

    realm.player<Technologies>().waiting[type] = {tid, payment.collect(realm), duesOf(payment.bill)};
    realm.post(MESSAGE_TECHNOLOGY_WAITQUEUE{});
    return gErrDef::Err_None;
}

ErrCode takeResearchOutOfLine(Realm& realm, int64_t queueType) {
    if (VeskDGetCtrl<waitQueueCtrl>().checkWaitQueueFree(queueType)) return gErrDef::Err_QUEUE_NOT_FOUND;
    const auto waiting = realm.player<Technologies>().waiting.extract(queueType);
    gain(realm, realm.uid(), waiting.mapped().paid);
    realm.post(MESSAGE_TECHNOLOGY_WAITQUEUE{});
    return gErrDef::Err_None;
}
