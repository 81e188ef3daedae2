#include "sensibleLord.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/store/allianceStore.h"
#include "state/alliance/store/stock.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/items/storesCtrl.h"
#include "state/kingdom/lords.h"

void SensibleLord::visit(int looks, int64_t pause) {
    for (int look = 0; look < looks; ++look) {
        lookAround();
        rest(pause);
    }
    if (isFollower_ && !isAsked("gather")) return;
    gather();
    if (isFollower_) return;
    trade();
    mobilize();
}

void SensibleLord::rest(int64_t seconds) {
    realm_.moveClock(seconds);
    do realm_.step();
    while (realm_.isCatchingUp());
}

void SensibleLord::lookAround() {
    using namespace gQueueTypeDef;
    harvest();
    takePresents();
    for (const ItemId id : {gIDDef::GOLD, gIDDef::EXP, gIDDef::VIP_POINT}) unpack(id);
    build();
    research();
    if (!isFollower_) addStars();
    if (heals_) heal();
    train();
    serveAlliance();
    doTasks();
    for (const int64_t queue : {free_build_queue, charge_build_queue, technology_upgrade_queue, hostpital_queue}) hurry(queue);
    isAsked("gather") && !isAsked("hunt") ? gather() : hunt();
}

// --- His purse

/// The packs of his bag that hold that, and how much each does.
static std::vector<std::pair<BagItem, int64_t>> packsOf(ItemId id) {
    std::vector<std::pair<BagItem, int64_t>> packs;
    for (const BagItem& item : VeskDGetCtrl<backpackCtrl>().getBackpack(gBackpackDef::PROPS).getList())
        if (const auto& held = backpackltCtrl::getResult(item.id); held.size() == 1 && held[0].id == id)
            packs.push_back({item, held[0].count});
    return packs;
}

void SensibleLord::unpack(ItemId id, int64_t wanted) {
    for (const auto& [pack, each] : packsOf(id)) {
        const int64_t missing = wanted - ownCount(id);
        if (missing <= 0) return;
        VeskDGetCtrl<backpackCtrl>().reqUseItem(pack.id, std::min(pack.count, (missing - 1) / each + 1));
        await();
    }
}

/// Packs are safe from robbers: he opens them only if he can pay then.
bool SensibleLord::unpackFor(const Goods& costs) {
    for (const auto& [id, count] : costs) {
        int64_t held = ownCount(id);
        for (const auto& [pack, each] : packsOf(id)) held += pack.count * each;
        if (held < count) return false;
    }
    for (const auto& [id, count] : costs) unpack(id, count);
    return true;
}

/// What the castle leaves; in any case as much as a tenth of what it needs.
int64_t SensibleLord::spareOf(ItemId id) const {
    const int64_t held = ownCount(id), kept = valueIn(saved_, id);
    return std::max(held - kept, std::min(held, kept / 10));
}

bool SensibleLord::canSpare(const Goods& costs) const {
    return std::ranges::all_of(costs, [this](const ItemStack& cost) { return cost.count <= spareOf(cost.id); });
}

/// In food.
double SensibleLord::worthOf(const Goods& goods) {
    double worth = 0;
    for (const auto& [id, count] : goods) worth += double(count) * (id == gIDDef::IRON ? 5 : id == gIDDef::MITHRIL ? 25 : 1);
    return worth;
}

ItemId SensibleLord::scarcestResource() const {
    std::vector<ItemId> needed{gIDDef::FOOD, gIDDef::WOOD};
    if (castleLevelOf(realm_, me_) >= 10) needed.push_back(gIDDef::IRON);
    if (castleLevelOf(realm_, me_) >= 15) needed.push_back(gIDDef::MITHRIL);
    return std::ranges::min(needed, {}, [](ItemId id) { return worthOf({{id, ownCount(id)}}); });
}

/// What is cheap beside all that he has, and time for his honour.
void SensibleLord::trade() {
    auto& merchant = VeskDGetCtrl<storesCtrl>();
    for (bool goesOn = merchant.isStoreOpen(); std::exchange(goesOn, false);) {
        for (const StoreOffer& offer : merchant.getShopItemArray()) {
            const int64_t held = ownCount(offer.pricetype);
            if (offer.pricetype == gIDDef::GOLD || offer.price > held / 60) continue;
            merchant.purchase(offer);
            await();
            goesOn = goesOn || ownCount(offer.pricetype) < held;
        }
        if (goesOn || merchant.updateRefreshGold()) continue;
        merchant.refresh();
        await();
        goesOn = true;
    }
    for (const AllianceGood& good : VeskDGetCtrl<allianceStore>().getItemList())
        if (backpackltCtrl::getSpeedUpType(good.itemID))
            for (bool bought = true; bought;) bought = act([&](Realm& realm) { return buyFromAlliance(realm, me_, good.itemID, 1); });
}
