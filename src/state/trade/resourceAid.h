#pragma once
#include <map>
#include <vector>

#include "base/records/itemStack.h"
#include "state/realm/realm.h"

// Resources that lords send their allies from the market.

struct TradedResource {
    ItemId id = 0;
    int64_t weight = 1;  // of one, against the market's load: as soldiers carry it
    int receiver = 1;    // castle that whoever gets it needs
};
/// In the order in which the market shows them.
const std::vector<TradedResource>& tradedResources();

ErrCode checkAid(const Realm& realm, Uid sender, Uid receiver, const std::vector<ItemStack>& resources);
/// What he may still receive of each resource today.
std::map<ItemId, int64_t> leftToReceive(const Realm& realm, Uid lord);
/// What the sender's market leaves of it for the receiver.
constexpr int64_t afterTax(int64_t count, int64_t taxPerMille) { return count * (1000 - taxPerMille) / 1000; }
/// The receiver gets what is left of it after the tax, up to his allowance; the rest stays in the load. Gives what he got.
std::vector<ItemStack> receiveAid(Realm& realm, Uid receiver, std::vector<ItemStack>& load, int64_t taxPerMille);

namespace aidErrors {
inline constexpr ErrCode receiverTooLow = 92211;
}
