#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"

/// Chests that give what the player chooses from their contents, counted from 1.
static const ItemUseRule openOptionalBox(gItemEffectDef::OPTIONAL_BOX,
                                         [](Realm& realm, ItemId id, int64_t count, const ItemUse& how) -> ErrCode {
                                             const auto& contents = backpackltCtrl::getRandomGiftShowItems(id);
                                             if (how.idx < 1 || how.idx > std::ssize(contents)) return gErrDef::Err_ILLEGAL_PARAMS;
                                             const Reward& chosen = contents[size_t(how.idx - 1)];
                                             if (const ErrCode err = whyUseless(realm, realm.uid(), {{chosen.id, chosen.count}}, count))
                                                 return err;
                                             spendCopy(realm, realm.uid(), id, count, how.time);
                                             gainShown(realm, realm.uid(), {{chosen.id, chosen.count}}, count);
                                             return gErrDef::Err_None;
                                         });
