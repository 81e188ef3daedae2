#pragma once
#include "state/army/fallen.h"
#include "state/ctrl.h"

/// Revival of fallen soldiers: the tree opens each week, the springs after a battle that killed many.
class revivalCtrl : public Ctrl {
public:
    int getResurrectionState() const;  // CLOSE 1, OPEN 2
    int64_t getTotalArmy() const { return battle::countOf(roll().lost); }
    int64_t getResurrectionArmyCount() const { return getTotalArmy() - getUnResurrectionArmyCount(); }  // revived
    int64_t getUnResurrectionArmyCount() const { return battle::countOf(roll().waiting); }
    // Whom the next single revival brings back: a base, and a share of all who fell.
    int64_t getResurrectionArmyBaseCount() const { return singleRevivalOf(roll()).base; }
    int64_t getNextResurrectionArmyCount() const;  // beyond the base
    double getResurrectionRate() const { return singleRevivalOf(roll()).rate; }
    ItemStack getResurrectionNeedItem() const { return {item_, singleRevivalOf(roll()).items}; }
    struct Quick {
        int64_t resurrectionCount = 0, basecount = 0;
        double rate = 0;
        int64_t needGood = 0;  // items
    };
    Quick getQuickResurrectionInfo() const;
    int64_t getOpenLefttime() const;  // s
    const Army::Counts& getDeadArmy() const { return roll().waiting; }
    struct History {
        ItemId id = 0;
        int64_t dead = 0, wait = 0;
    };
    std::vector<History> getResurrectionHistory() const;
    ItemId item() const { return item_; }

    /// MESSAGE_RESURGENCE_ARMY or MESSAGE_SPRINGS_RESURGENCE_ARMY, also when it is refused.
    void reqResurrection() { revive("reqResurrection", false); }
    void reqQuickResurrection() { revive("reqQuickResurrection", true); }

protected:
    revivalCtrl(FallenRoll roll, ItemId item) : roll_(roll), item_(item) {}

private:
    const Fallen::Roll& roll() const { return player<Fallen>().*roll_; }
    void revive(std::string_view request, bool isQuick);

    FallenRoll roll_;
    ItemId item_;
};

class resurrectionCtrl : public revivalCtrl {
public:
    resurrectionCtrl() : revivalCtrl(&Fallen::tree, treeItem) {}
};
class lifeWaterCtrl : public revivalCtrl {
public:
    lifeWaterCtrl() : revivalCtrl(&Fallen::springs, springsItem) {}
};
