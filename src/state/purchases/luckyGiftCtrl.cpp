/*
 * Lists the bags that wait for the player and hands one over on request. Both lists come from one
 * stored vector, split by isChoice, and taking a bag removes it there. The cheat at the end fills
 * the same vector.
 */
#include "state/purchases/luckyGiftCtrl.h"

#include "base/constants/errDef.h"
#include "base/records/storePurchases.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"

// Filters a copy, so the stored bags of the other kind stay where they are.
std::vector<LuckyGift> luckyGiftCtrl::waiting(bool isChoice) {
    std::vector<LuckyGift> gifts = player<LuckyGifts>().waiting;
    std::erase_if(gifts, [=](const LuckyGift& gift) { return gift.isChoice != isChoice; });
    return gifts;
}

// A bag that is no longer there is refused, so a repeated request can't pay twice.
void luckyGiftCtrl::sendReceiveReward(int64_t luckyGiftID) {
    request("sendReceiveReward", {luckyGiftID}, [=](Realm& realm) -> ErrCode {
        auto& gifts = realm.player<LuckyGifts>().waiting;
        const auto gift = std::ranges::find(gifts, luckyGiftID, &LuckyGift::luckyGiftID);
        if (gift == gifts.end()) return gErrDef::Err_ILLEGAL_PARAMS;
        // The goods must be read before the erase, which invalidates `gift`.
        gain(realm, realm.uid(), {{gift->item, gift->count}});
        gifts.erase(gift);
        realm.post(MESSAGE_LUCKY_GIFT_TAKEN{luckyGiftID});
        return gErrDef::Err_None;
    });
}

static const Cheat luckyGift("luckyGift", "ID ITEM COUNT [CHOICE]", "a bag that he may take for nothing",
                             [](Realm& realm, int64_t id, int64_t item, int64_t count, std::optional<int> choice) -> ErrCode {
                                 if (id <= 0 || item <= 0 || count <= 0 || count > Cheat::greatest) return Cheat::misused;
                                 auto& gifts = realm.player<LuckyGifts>().waiting;
                                 // Replaces a bag with the same ID, since taking one looks for the
                                 // first match only.
                                 std::erase_if(gifts, [id](const LuckyGift& gift) { return gift.luckyGiftID == id; });
                                 gifts.push_back({id, choice.value_or(0) != 0, item, count});
                                 return Cheat::done;
                             });
