#include "state/wardrobe/dressCtrl.h"

#include <algorithm>

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressltCtrl.h"

namespace {
/// The stages whose rewards he has taken.
struct CastleStages {
    static constexpr std::string_view name = "castleStages";
    std::vector<int64_t> claimed;
    KEPT(claimed)
};

int64_t castlesForEver(const Realm& realm, Uid lord) {
    return std::ranges::count_if(realm.read<Wardrobe>(lord).held,
                                 [](const auto& each) { return !each.second.ends && castleSkinRead::isAvailableBySubType(each.first); });
}
int statusOf(const Realm& realm, Uid lord, const castleSkinRead::Stage& stage) {
    if (std::ranges::count(realm.read<CastleStages>(lord).claimed, stage.stage)) return gBtnTargetStatusDef::GOT;
    return castlesForEver(realm, lord) >= stage.skins ? gBtnTargetStatusDef::GET : gBtnTargetStatusDef::GO;
}

ErrCode claimStage(Realm& realm, Uid lord, int64_t number) {
    const auto& stages = castleSkinRead::stages();
    const auto* stage = findIn(stages, number, &castleSkinRead::Stage::stage);
    if (!stage) return gErrDef::Err_ILLEGAL_PARAMS;
    const int status = statusOf(realm, lord, *stage);
    if (status == gBtnTargetStatusDef::GOT) return gErrDef::ERR_AWARD_HAVE_GET;
    if (status != gBtnTargetStatusDef::GET) return dressErrors::notHeld;
    realm.of<CastleStages>(lord).claimed.push_back(number);
    gainShown(realm, lord, {stage->reward});
    realm.postTo(lord, MESSAGE_CASTLE_DRESS_STAGE_CHANGE{{stage->reward}});
    return gErrDef::Err_None;
}
}  // namespace

DressesByKind dressCtrl::getDressWardrobeData() const {
    DressesByKind records;
    const int64_t now = realm().now();
    const Wardrobe& wardrobe = player<Wardrobe>();
    const auto wears = [&](int kind, int64_t subType) {
        const auto worn = wardrobe.worn.find(std::to_string(kind));
        return worn != wardrobe.worn.end() && worn->second == subType;
    };
    if (!realm().uid()) return records;
    for (int kind = 1; kind <= 8; ++kind)
        if (const int64_t classic = classicDress(kind))
            records[kind].push_back({.dressID = classic,
                                     .subType = dressltCtrl::getSubType(classic),
                                     .isOwn = true,
                                     .active = !wardrobe.worn.contains(std::to_string(kind)),
                                     .forever = true});
    for (const auto& [subType, holding] : wardrobe.held) {
        const int kind = castleSkinRead::getDressTypeBySubType(subType);
        if (!kind) continue;
        records[kind].push_back({.dressID = holding.dress,
                                 .subType = subType,
                                 .isOwn = true,
                                 .active = wears(kind, subType),
                                 .forever = !holding.ends,
                                 .remainTime = holding.ends ? std::max<int64_t>(0, holding.ends - now) : 0,
                                 .ends = holding.ends});
    }
    // An item joins the timed holding that it would prolong.
    for (const ItemId item : backpackltCtrl::itemsWithEffect(gItemEffectDef::DRESS)) {
        const int64_t count = player<Bag>().count(item);
        const auto& brings = backpackltCtrl::getResult(item);
        const int kind = count && !brings.empty() ? dressltCtrl::getDressKind(brings.front().id) : 0;
        if (!kind) continue;
        auto& list = records[kind];
        auto record = std::ranges::find_if(list, [&](const DressRecord& each) {
            return each.isOwn && !each.forever && !each.itemID && each.dressID == brings.front().id;
        });
        if (record == list.end()) {
            list.push_back({.dressID = brings.front().id, .subType = dressltCtrl::getSubType(brings.front().id)});
            record = std::prev(list.end());
        }
        record->itemID = item;
        record->itemNum = count;
    }
    return records;
}

int64_t dressCtrl::getCurDressID(std::string_view kind) const {
    const int64_t worn = dressOf(realm(), realm().uid(), kind);
    return worn || !realm().uid() || kind.size() != 1 ? worn : classicDress(kind.front() - '0');
}
bool dressCtrl::isCurrentSetting(int64_t dressID) const { return dressID && getCurDressID(dressltCtrl::getDressType(dressID)) == dressID; }
int64_t dressCtrl::getRemainTimeOfDress(int64_t dressID) const {
    const auto& held = player<Wardrobe>().held;
    const auto holding = held.find(dressltCtrl::getSubType(dressID));
    if (holding == held.end()) return -1;
    return holding->second.ends ? std::max<int64_t>(0, holding->second.ends - realm().now()) : 0;
}
bool dressCtrl::isClassic(int64_t dressID) const {
    const auto* look = castleSkinRead::findLook(dressltCtrl::getSubType(dressID));
    return look && look->classic;
}
void dressCtrl::wear(std::string_view name, int64_t dressID) {
    request(name, {dressID}, [=](Realm& realm) { return wearDress(realm, realm.uid(), dressID); });
}

std::vector<CollectionRecord> dressCtrl::getIllustratedCastle() const {
    std::map<int64_t, int64_t> shown;  // the variant that lasts longest
    for (const auto& dress : dressltCtrl::dresses())
        if (!dress.lasts || !shown.contains(dress.subType)) shown[dress.subType] = dress.id;
    const Wardrobe& wardrobe = player<Wardrobe>();
    const auto worn = wardrobe.worn.find(gDressType::CASTLE);
    std::vector<CollectionRecord> records;
    for (const auto& look : castleSkinRead::looks()) {
        if (std::to_string(look.kind) != gDressType::CASTLE || look.classic || !look.title.empty()) continue;
        records.push_back({.dressID = shown[look.subType],
                           .subType = look.subType,
                           .isOwn = wardrobe.held.contains(look.subType),
                           .active = worn != wardrobe.worn.end() && worn->second == look.subType});
    }
    std::ranges::stable_sort(records, std::greater(), [](const auto& each) { return castleSkinRead::getSortIndexBySubType(each.subType); });
    return records;
}
int64_t dressCtrl::getPermanentCastleDressNum() const { return castlesForEver(realm(), realm().uid()); }
std::vector<CollectionTask> dressCtrl::getTaskList() const {
    std::vector<CollectionTask> tasks;
    for (const auto& stage : castleSkinRead::stages())
        tasks.push_back({.stage = stage.stage,
                         .skin_quantity = stage.skins,
                         .stage_reward = stage.reward,
                         .status = statusOf(realm(), realm().uid(), stage)});
    return tasks;
}
dressCtrl::Claimable dressCtrl::getLastCanGet() const {
    Claimable result;
    const auto tasks = getTaskList();
    result.count = std::ranges::count(tasks, gBtnTargetStatusDef::GET, &CollectionTask::status);
    const auto* next = findIf(tasks, [](const auto& task) { return task.status != gBtnTargetStatusDef::GOT; });
    if (!tasks.empty()) result.stage = next ? next->stage : tasks.back().stage;
    result.areAllClaimed = !next;
    return result;
}
void dressCtrl::illustrateReceive(int64_t stage) {
    request("illustrateReceive", {stage}, [=](Realm& realm) { return claimStage(realm, realm.uid(), stage); });
}
