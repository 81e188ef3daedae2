/*
 * Answers when a copy of an item ends and whether a warframe can be worn, and plays the effect of
 * a use.
 */
#include "screens/items/itemFacts.h"

#include "state/army/braveStatue/armorSystemCtrl.h"
#include "state/commonCheck.h"
#include "state/items/itemLogic.h"
#include "ui/features.h"
#include "ui/nodes/effects.h"

std::optional<int64_t> endOf(const BagItem& item) {
    // A time on the copy itself goes before the one known for its id; 0 counts as not set.
    if (item.isLimitedItem) return item.isLimitedItem;
    if (item.isInUseLimitedItem) return item.isInUseLimitedItem;
    return itemLogic::getSpecailItemInvalidTime(item.id);
}

bool canWear(ItemId armorId) {
    return VeskDIsBrave8Level({{.armorID = armorId}}) && commonCheck::isOn("WARFRAME_WEAR") &&
           VeskDGetCtrl<armorSystemCtrl>().getArmyNumByArmorId(armorId) > 0;
}

void playUseEffect(engine::Ref<engine::Node>& effect, engine::Node& picture) {
    // The caller has to keep this reference: an empty one adds another node over the picture.
    if (effect) return VeskDResetEffectNode(*effect);
    effect = VeskDCreateEffectNode(
        {{.plist = "et_bag_itemuse_01.plist"}, {.plist = "et_bag_itemuse_02.plist"}, {.plist = "et_bag_itemuse_03.plist"}});
    effect->setPosition({picture.size().w / 2, picture.size().h / 2});
    picture.add(effect, 99);
}
