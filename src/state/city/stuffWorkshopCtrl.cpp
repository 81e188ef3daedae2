#include "state/city/stuffWorkshopCtrl.h"

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/lists.h"
#include "base/records/city.h"
#include "base/records/mainCity.h"
#include "engine/store/table.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/equipDesRead.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/queues/queues.h"

namespace gDeed {
constexpr Deed REFINE{"refine"};  // a material
}

namespace {
constexpr int workshopSpeedUpsADay = 3;

/// A slot is held by the material at work, by one that waits for its turn, or by one that is done and not yet collected.
struct Workshop {
    static constexpr std::string_view name = "workshop";
    std::vector<ItemId> line;  // the first is at work
    std::vector<ItemId> done;
    int slotsBought = 0;
    Renewed<int, Period::Day> speedUps;
    KEPT(line, done, slotsBought, speedUps)
};

struct WorkshopSlotRow {
    int64_t gold = 0;  // 0: open from the beginning
    int vip = 0;
    COLUMNS(gold, vip)
};
const engine::Table<WorkshopSlotRow> workshopSlots("workshopSlots");

const Workshop& workshopOf(const Realm& realm) { return realm.player<Workshop>(); }
size_t openSlotsOf(const Workshop& workshop) {
    return size_t(std::ranges::count(workshopSlots.rows(), 0, &WorkshopSlotRow::gold) + workshop.slotsBought);
}
bool isWorkshopOpen(const Realm& realm) { return castleLevelOf(realm, realm.uid()) >= CASTLE_LV10_LIMITED; }
bool hasActiveVip(const Realm& realm, int level) {
    const Vip vip = vipOf(realm, realm.uid());
    return vip.isActivated && vip.level >= level;
}

void postWorkshop(Realm& realm) {
    const Workshop& workshop = workshopOf(realm);
    std::vector<WorkshopSlot> slots;
    for (const ItemId mid : workshop.line) slots.push_back({MATERIAL_FACTORY_SCROLL_TYPE_OPEN, mid});
    for (const ItemId mid : workshop.done) slots.push_back({MATERIAL_FACTORY_SCROLL_TYPE_GRAY, mid});
    slots.resize(openSlotsOf(workshop));
    while (slots.size() < workshopSlots.rows().size()) {
        const WorkshopSlotRow& row = workshopSlots.at(std::ssize(slots) + 1);
        slots.push_back({MATERIAL_FACTORY_SCROLL_TYPE_LOCK, {}, row.gold, row.vip ? std::optional(row.vip) : std::nullopt});
    }
    realm.post(
        MESSAGE_SERVER_MATERIAL_FACTORY_UPDATE{slots, !workshop.done.empty(), workshopSpeedUpsADay - workshop.speedUps.at(realm.now())});
}

ErrCode workshopChanged(Realm& realm) {
    postWorkshop(realm);
    realm.post(MESSAGE_CITY_CELL_CHANGED{cityBuildConstDef::buildIndexDef::index_Material_WorkShop});
    return gErrDef::Err_None;
}

void refineFirstInLine(Realm& realm, int64_t from) {
    const std::vector<ItemId>& line = workshopOf(realm).line;
    if (line.empty()) return;
    const auto* material = equipDesRead::getFactoryMaterial(line.front());
    const auto seconds = int64_t(double(material ? material->time : 0) * VeskDGetCtrl<stuffWorkshopCtrl>().getDiscount());
    realm.player<Queues>().start(gQueueTypeDef::stuff_workshop, seconds, {.bid = BUILDID::MATERIAL_WORKSHOP, .ID = line.front()}, from);
}

void materialRefined(Realm& realm, const Queue& queue, int64_t time) {
    Workshop& workshop = realm.player<Workshop>();
    workshop.done.push_back(queue.data.ID);
    if (!workshop.line.empty()) workshop.line.erase(workshop.line.begin());
    refineFirstInLine(realm, time);
    workshopChanged(realm);
}

ErrCode countWorkshopSpeedUp(Realm& realm) {
    if (workshopOf(realm).speedUps.at(realm.now()) >= workshopSpeedUpsADay) return gErrDef::Err_QUEUE_CANNOT_SPEED;
    ++realm.player<Workshop>().speedUps.change(realm.now());
    return gErrDef::Err_None;
}

const QueueOwner workshopQueue({gQueueTypeDef::stuff_workshop}, {.done = materialRefined, .boughtOff = countWorkshopSpeedUp});
}  // namespace

std::optional<ItemId> stuffWorkshopCtrl::getDoneID() const {
    const std::vector<ItemId>& done = player<Workshop>().done;
    return done.empty() ? std::nullopt : std::optional(done.front());
}

/// The blacksmith lends a hand.
int64_t stuffWorkshopCtrl::getSpeed() const {
    const auto* smith = cityltCtrl::level(BUILDID::BLACK_SMITH, player<City>().levelOf(BUILDID::BLACK_SMITH));
    return ownEffect(gBuffEffect::PRODUCE_MATERIAL_SPEED_BOOST) + (smith ? smith->gain(gBuildGain::FORGE_SPEED) : 0);
}
double stuffWorkshopCtrl::getDiscount() const { return 1000. / double(1000 + getSpeed()); }

int stuffWorkshopCtrl::getChangeQualityVip() { return byEdition<int>(VIP_LV13_LIMITED, VIP_LV9_LIMITED); }

bool stuffWorkshopCtrl::mayRefine(int quality) const {
    return quality == gQualityDef::WHITE || hasActiveVip(realm(), getChangeQualityVip());
}

void stuffWorkshopCtrl::sendRefresh() {
    request("sendRefresh", {}, [](Realm& realm) -> ErrCode {
        postWorkshop(realm);
        return gErrDef::Err_None;
    });
}

void stuffWorkshopCtrl::sendGetStuff() {
    request("sendGetStuff", {}, [](Realm& realm) -> ErrCode {
        if (workshopOf(realm).done.empty()) return gErrDef::Err_QUEUE_NOT_FOUND;
        std::vector<ItemStack> goods;
        for (const ItemId mid : std::exchange(realm.player<Workshop>().done, {})) {
            auto* same = findIn(goods, mid, &ItemStack::id);
            if (!same) goods.push_back({mid, 1});
            else ++same->count;
        }
        gainShown(realm, realm.uid(), goods);
        return workshopChanged(realm);
    });
}

void stuffWorkshopCtrl::sendRefinery(ItemId mid) {
    request("sendRefinery", {mid}, [mid](Realm& realm) -> ErrCode {
        const auto* material = equipDesRead::getFactoryMaterial(mid);
        if (!material) return gErrDef::Err_ILLEGAL_PARAMS;
        if (!isWorkshopOpen(realm) || !VeskDGetCtrl<stuffWorkshopCtrl>().mayRefine(material->quality))
            return gErrDef::Err_PRECOND_NOT_REACH;
        const Workshop& workshop = workshopOf(realm);
        if (workshop.line.size() + workshop.done.size() >= openSlotsOf(workshop)) return gErrDef::Err_QUEUE_BUSY;

        const bool wasIdle = workshop.line.empty();
        realm.player<Workshop>().line.push_back(mid);
        if (wasIdle) refineFirstInLine(realm, realm.now());
        countDeed(realm, realm.uid(), gDeed::REFINE, mid);
        return workshopChanged(realm);
    });
}

void stuffWorkshopCtrl::sendCancelRefinery(int position) {
    request("sendCancelRefinery", {position}, [position](Realm& realm) -> ErrCode {
        if (position < 1 || size_t(position) > workshopOf(realm).line.size()) return gErrDef::Err_QUEUE_NOT_FOUND;
        if (position == 1) return gErrDef::Err_QUEUE_CANNOT_CANCEL;
        std::vector<ItemId>& line = realm.player<Workshop>().line;
        line.erase(line.begin() + position - 1);
        return workshopChanged(realm);
    });
}

void stuffWorkshopCtrl::sendOpenPos(int position) {
    request("sendOpenPos", {position}, [position](Realm& realm) -> ErrCode {
        const WorkshopSlotRow* slot = workshopSlots.find(position);
        if (!slot || size_t(position) != openSlotsOf(workshopOf(realm)) + 1) return gErrDef::Err_ILLEGAL_PARAMS;
        if (!isWorkshopOpen(realm) || (slot->vip && !hasActiveVip(realm, slot->vip))) return gErrDef::Err_PRECOND_NOT_REACH;
        if (countOf(realm, realm.uid(), gIDDef::GOLD) < slot->gold) return gErrDef::Err_GOLD_NOT_REACH;
        spend(realm, realm.uid(), {{gIDDef::GOLD, slot->gold}});
        ++realm.player<Workshop>().slotsBought;
        return workshopChanged(realm);
    });
}
