#include "state/items/presents.h"

#include "base/constants/errDef.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/realm/passingNews.h"

ErrCode presents::send(Realm& realm, Uid lord, Uid target, const std::vector<ItemStack>& items) {
    if (target == lord || kingdomOf(realm, target) != kingdomOf(realm, lord)) return gErrDef::Err_UID_NOT_LEGAL;
    if (items.empty() || std::ssize(items) > places) return gErrDef::Err_ILLEGAL_PARAMS;
    std::map<ItemId, int64_t> taken;  // the same item may lie in two places
    for (const auto& [id, count] : items) {
        if (count < 1 || count > MAX_NUM) return gErrDef::Err_ILLEGAL_PARAMS;
        const int level = backpackltCtrl::getPresentLv(id);
        if (!level || castleLevelOf(realm, lord) < level) return gErrDef::ERR_NO_PERMISSION;
        taken[id] += count;
        taken[waxLetter] += count;
    }
    std::vector<ItemStack> all;
    for (const auto& [id, count] : taken) {
        if (countOf(realm, lord, id) < count) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        all.push_back({id, count});
    }
    spend(realm, lord, all);
    receive(realm, target, lord, items);
    return gErrDef::Err_None;
}

void presents::receive(Realm& realm, Uid lord, Uid giver, const std::vector<ItemStack>& items) {
    gainShown(realm, lord, items);
    for (const auto& [id, count] : items)
        tellInPassing(realm, lord, "present_text_received",
                      {{"lord", cardOf(realm, giver).nickName}, {"names", keptText(itemDesRead::getName, id)}}, count);
}
