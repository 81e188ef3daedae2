#include "state/trade/resourceAid.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "state/battle/battle.h"
#include "state/descriptions/resDesRead.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/marches/limits.h"

namespace {
constexpr int64_t allowanceForALevel = 100'000;  // in weight, a day

struct AidReceived {
    static constexpr std::string_view name = "aidReceived";
    Renewed<std::map<ItemId, int64_t>, Period::Day> today;
    KEPT(today)
};

const TradedResource* tradedResource(ItemId id) { return findIn(tradedResources(), id, &TradedResource::id); }

const Cheat aidCheat("alliesReceived", "RESOURCE COUNT", "sets how much of a resource each ally has been sent today",
                     [](Realm& realm, int64_t resource, int64_t count) -> ErrCode {
                         if (!tradedResource(resource) || count < 0) return Cheat::misused;
                         for (const Uid ally : membersOf(realm, allianceIdOf(realm, realm.uid())))
                             realm.of<AidReceived>(ally).today.change(realm.now())[resource] = count;
                         return Cheat::done;
                     });
}  // namespace

const std::vector<TradedResource>& tradedResources() {
    const auto traded = [](ItemId id, int receiver) { return TradedResource{id, battle::weightOf(id), receiver}; };
    static const std::vector<TradedResource> all = {traded(gIDDef::WOOD, 1), traded(gIDDef::FOOD, 1), traded(gIDDef::IRON, 10),
                                                    traded(gIDDef::MITHRIL, 15),
                                                    traded(gIDDef::CRYSTAL, resDesRead::getUnLockLevel(gIDDef::CRYSTAL))};
    return all;
}

ErrCode checkAid(const Realm& realm, Uid sender, Uid receiver, const std::vector<ItemStack>& resources) {
    int64_t weight = 0;
    for (const auto& [id, count] : resources) {
        const TradedResource* traded = tradedResource(id);
        if (!traded || count <= 0 || std::ranges::count(resources, id, &ItemStack::id) > 1) return gErrDef::Err_ILLEGAL_PARAMS;
        if (castleLevelOf(realm, receiver) < traded->receiver) return aidErrors::receiverTooLow;
        if (count > countOf(realm, sender, id)) return gErrDef::Err_RESOUCH_NOT_REACH;
        weight += count * traded->weight;
    }
    return weight > marketLoadOf(realm, sender) ? marchErrors::tooHeavy : gErrDef::Err_None;
}

std::map<ItemId, int64_t> leftToReceive(const Realm& realm, Uid lord) {
    const auto& received = realm.read<AidReceived>(lord).today.at(realm.now());
    std::map<ItemId, int64_t> left;
    for (const TradedResource& traded : tradedResources()) {
        const int64_t allowance = allowanceForALevel * castleLevelOf(realm, lord) / traded.weight;
        left[traded.id] = std::max<int64_t>(0, allowance - (received.contains(traded.id) ? received.at(traded.id) : 0));
    }
    return left;
}

std::vector<ItemStack> receiveAid(Realm& realm, Uid receiver, std::vector<ItemStack>& load, int64_t taxPerMille) {
    const auto left = leftToReceive(realm, receiver);
    const int64_t kept = 1000 - taxPerMille;
    std::vector<ItemStack> received;
    for (ItemStack& each : load) {
        const int64_t most = afterTax(each.count, taxPerMille), gets = std::min(most, left.at(each.id));
        each.count = gets == most ? 0 : each.count - (gets * 1000 + kept - 1) / kept;
        if (!gets) continue;
        received.push_back({each.id, gets});
        realm.of<AidReceived>(receiver).today.change(realm.now())[each.id] += gets;
    }
    std::erase_if(load, [](const ItemStack& each) { return each.count <= 0; });
    return received;
}
