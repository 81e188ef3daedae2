#include "state/items/backpackCtrl.h"

#include "app/constdef/errDef.h"
#include "app/constdef/wholeDefine.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"

int64_t backpackCtrl::getItemCount(ItemId id) const { return player<Bag>().count(id); }

void backpackCtrl::reqUseItem(ItemId id, int64_t count, const ItemUse&) {
    request("reqUseItem", {id, count}, [=](Realm& realm) -> ErrCode {
        if (count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
        if (realm.player<Bag>().count(id) < count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        const auto use = itemUseOf(backpackltCtrl::getEffect(id));
        if (const ErrCode err = use ? use(realm, id, count) : gErrDef::Err_None) return err;
        spend(realm, {{id, 1}}, count);
        if (!use) gain(realm, backpackltCtrl::getResult(id), count);
        realm.post(MESSAGE_ITEM_UES_FROM_BAG_BACK{});
        return gErrDef::Err_None;
    });
}

std::vector<BagItem> backpackCtrl::getSpeedUpItemList(int family) const {
    std::vector<BagItem> items;
    for (const BagItem& item : player<Bag>().cells())
        if (const int speeds = backpackltCtrl::getSpeedUpFamily(item.id); speeds == family || speeds == gAbbrSpeedUpType::GENERAL) items.push_back(item);
    return items;
}
