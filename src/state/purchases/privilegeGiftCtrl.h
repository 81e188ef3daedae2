#pragma once
#include <vector>

#include "state/ctrl.h"

/// The gifts of new levels that a player has bought, and those that he had left when the next level came.
struct LevelGifts {
    static constexpr std::string_view name = "levelGifts";
    std::vector<int64_t> bought, left;
    KEPT(bought, left)
};

/// Gifts for a castle or wall level: the latest that was reached, most of them once. Where they cost nothing, older ones wait behind it.
class privilegeGiftCtrl : public Ctrl {
public:
    std::vector<int64_t> getCurCanBuyRechargeID() const;  // of the castle
    std::vector<int64_t> getCurWallGiftRechargeID() const;
    int64_t getBoughtNums(int64_t rid) const;
    int64_t getLeftNums(int64_t rid) const;  // how often it may still be bought
    /// MESSAGE_PURCHASE_ORDER; where there is no store the realm gives it at once. MESSAGE_MAINCITY_CASTLE_GIFT_MSG when it is there.
    void sendBuyMsg(int64_t rid);

private:
    std::vector<int64_t> forSale(int64_t bid) const;
};
