#pragma once
#include "base/records/army.h"
#include "state/army/braveStatue/armorSystemRead.h"
#include "state/ctrl.h"

/// The player's warframes.
class armorSystemCtrl : public Ctrl {
public:
    int64_t getArmorNumByID(int64_t armorId) const;
    struct Held {
        int64_t armorId = 0, count = 0;
    };
    std::vector<Held> getArmorBagList() const;                             // without those of which there is none
    int64_t getArmyNumByArmorId(int64_t armorId) const;                    // soldiers in the city who can put it on
    ItemId getArmyIdByArmorId(int64_t armorId) const;                      // who they are, 0 for what is no warframe
    std::vector<ItemStack> getArmorForgingCostRes(int64_t armorId) const;  // of one
    double getArmorForgTime(int64_t armorId) const;                        // s, of one
    int64_t getCurExchangeNum(int64_t shopItemID) const;                   // this week

    /// Nothing has to be loaded here: MESSAGE_MAINCITYVIEW_WARFRAME_NOTIFY of each kind.
    void reqArmorSystemInit();
    struct Forging {
        int64_t armorId = 0, num = 0;
        int mode = 0;  // OPERATE_MODE, without IMMEDIATELY
    };
    void reqArmorSystemForging(const Forging& forging);  // MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK
    struct Wearing {
        int64_t num = 0, armorId = 0;
        int level = 12;
    };
    void reqArmorSystemWearArmor(const Wearing& wearing);  // MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_BACK
    void reqOneKeyWearArmor();                             // the same, for all kinds at once
    struct Exchanging {
        int64_t shopItemID = 0, count = 0;
    };
    void reqArmorExchange(const Exchanging& exchange);  // MESSAGE_MAINCITYVIEW_WEAR_WARFRAME_EXCHANGE_BACK
};
