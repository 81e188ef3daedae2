#include "state/items/treasures/pandoraBox.h"

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineItem.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/boxes.h"
#include "state/items/treasures/treasureCrystalRead.h"

std::optional<std::vector<ItemStack>> contentsOfPandoraBox(const Realm& realm, Uid lord, ItemId id, int64_t ends, int64_t index) {
    const auto isMeant = [=](const BagItem& copy) { return copy.id == id && copy.isLimitedItem == ends && copy.pandoraIndex == index; };
    if (std::ranges::none_of(realm.read<Bag>(lord).cells(), isMeant)) return {};
    constexpr size_t held = 3;
    std::vector<Reward> all = backpackltCtrl::getRandomGiftShowItems(id);
    Dice(realm.seed(), "pandoraBox", ends, index).shuffle(all);
    all = usefulContents(realm, lord, std::move(all));
    std::vector<ItemStack> contents;
    for (size_t i = 0; i < std::min(held, all.size()); ++i) contents.push_back({all[i].id, all[i].count});
    return contents;
}

static const ItemUseRule openPandoraBox(gItemEffectDef::PANDORABOX,
                                        [](Realm& realm, ItemId id, int64_t count, const ItemUse& how) -> ErrCode {
                                            const Uid lord = realm.uid();
                                            const auto contents = contentsOfPandoraBox(realm, lord, id, how.time, how.idx);
                                            if (!contents || count != 1) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
                                            if (how.effect == gPandoraBoxUseEffect::GET_TREASURE_CRYSTAL) {
                                                const ItemId crystal =
                                                    treasureCrystalRead::firstOf(realm.dice().chance(fineCrystals) ? 2 : 1);
                                                gain(realm, lord, {{crystal, 1}});
                                                realm.post(MESSAGE_TREASURECRYSTAL_GAINED{crystal});
                                            } else if (how.effect == gPandoraBoxUseEffect::GET_REWARD) {
                                                gainShown(realm, lord, *contents);
                                            } else {
                                                return gErrDef::Err_ILLEGAL_PARAMS;
                                            }
                                            spendCopy(realm, lord, id, 1, how.time);
                                            return gErrDef::Err_None;
                                        });
