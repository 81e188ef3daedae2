#include "state/purchases/rechargeGiftDataModuleAPI.h"

#include "state/developer/cheats.h"

static const Cheat sevenDays("sevenDays", "[RID ...]", "the gifts that are offered for his first seven days",
                             [](Realm& realm, std::vector<int64_t> offered) -> ErrCode {
                                 realm.player<SevenDaysGifts>().offered = std::move(offered);
                                 return Cheat::done;
                             });
