#include "state/items/badgeExchangeCtrl.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/prices.h"
#include "base/records/research.h"
#include "state/constantRead.h"
#include "state/kingdom/periods.h"

namespace {
struct BadgeExchange {
    static constexpr std::string_view name = "badgeExchange";
    Renewed<std::map<ItemId, int64_t>, Period::Day> exchanged;
    KEPT(exchanged)
};

ItemId badgeOf(int kind) {
    if (kind == gBadgeExchangeType::COMMON_BADGE_TYPE) return gBadgeItemID::COMMON_BADGE_ID;
    return kind == gBadgeExchangeType::ADVANCED_BADGE_TYPE ? gBadgeItemID::ADVANCED_BADGE_ID : 0;
}

int64_t limitOf(ItemId badge) {
    if (badge == gBadgeItemID::COMMON_BADGE_ID) return constantRead::getConstValue("BADGE_EXCHANGE_COMMON_MAX", 0);
    return badge == gBadgeItemID::ADVANCED_BADGE_ID ? constantRead::getConstValue("BADGE_EXCHANGE_ADVANCED_MAX", 0) : 0;
}

int64_t leftToday(const Realm& realm, Uid lord, ItemId badge) {
    return std::max<int64_t>(0, limitOf(badge) - valueIn(realm.read<BadgeExchange>(lord).exchanged.at(realm.now()), badge));
}
}  // namespace

int badgeExchangeCtrl::getOpenLv() const { return CASTLE_LV30_LIMITED; }
int64_t badgeExchangeCtrl::getMostLimit(int kind) const { return limitOf(badgeOf(kind)); }
int64_t badgeExchangeCtrl::getLeftCanBuyNum(int kind) const { return leftToday(realm(), realm().uid(), badgeOf(kind)); }
int64_t badgeExchangeCtrl::getCostGoldByCount(int64_t count, ItemId badge) const {
    return serviceFunctions::itemConvertToGold(badge, count);
}

bool canExchangeBadges(const Realm& realm, Uid lord, ItemStack missing) { return missing.count <= leftToday(realm, lord, missing.id); }

void exchangeBadges(Realm& realm, Uid lord, ItemStack missing) {
    if (missing.count <= 0) return;
    realm.of<BadgeExchange>(lord).exchanged.change(realm.now())[missing.id] += missing.count;
    realm.postTo(lord, MESSAGE_SERVER_BADGE_EXCHANGE_BACK{});
}
