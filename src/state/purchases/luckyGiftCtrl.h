#pragma once
#include "state/ctrl.h"

/// Bags whose goods show only when they are taken. They cost nothing, and have no price in any store. The cheat `luckyGift` brings them.
struct LuckyGift {
    int64_t luckyGiftID = 0;
    bool isChoice = false;
    int64_t item = 0, count = 0;
    KEPT(luckyGiftID, isChoice, item, count)
};
struct LuckyGifts {
    static constexpr std::string_view name = "luckyGifts";
    std::vector<LuckyGift> waiting;
    KEPT(waiting)
};

class luckyGiftCtrl : public Ctrl {
public:
    std::vector<LuckyGift> getLuckyGiftData() const { return waiting(false); }
    std::vector<LuckyGift> getChoiceLuckyGiftData() const { return waiting(true); }
    /// Takes it. MESSAGE_LUCKY_GIFT_TAKEN.
    void sendReceiveReward(int64_t luckyGiftID);

private:
    static std::vector<LuckyGift> waiting(bool isChoice);
};
