#include "state/items/itemLogic.h"

#include "app/constdef/gameIDDef.h"
#include "state/city/cityCtrl.h"
#include "state/items/backpackltCtrl.h"

namespace {
constexpr int64_t mostUsedAtOnce = 9999;
constexpr int64_t openToAttacks = 500'000;
constexpr int lowCastle = 10;
}  // namespace

int64_t itemLogic::getItemUseCount(ItemId, int64_t owned) { return std::min(owned, mostUsedAtOnce); }

bool itemLogic::checkItemSpecial(ItemId, int64_t) { return false; }

bool itemLogic::checkResUseLowCastle(ItemId id, int64_t count) {
    if (VeskDGetCtrl<cityCtrl>().getCastleLv() >= lowCastle) return true;
    return std::none_of(backpackltCtrl::getResult(id).begin(), backpackltCtrl::getResult(id).end(), [&](const ItemStack& result) {
        return (result.id == gIDDef::FOOD || result.id == gIDDef::WOOD) && result.count * count > openToAttacks;
    });
}
