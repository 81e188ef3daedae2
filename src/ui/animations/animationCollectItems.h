#pragma once
#include <vector>

#include "base/records/itemStack.h"
#include "engine/time/clock.h"
#include "ui/baseView.h"

/// A layer over the scene on which gained things rise and fly off, one after the other: to the bag, or down.
class animationCollectItems : public baseView {
public:
    animationCollectItems();
    void onMessageListener() override;
    void onExitOther() override;
    void initWithData(const std::vector<ItemStack>& items, int kind);  // an itemActType
    static bool isAnythingFlying();
    static void keepDown(ItemId told);  // it is shown in another way
    static void wait(float seconds);    // for what shows first how they were won

private:
    void startNext();
    void fly(const ItemStack& item, bool toBag);
    engine::Vec2 bagPosition() const;

    std::vector<ItemStack> itemList_, itemListBag_;
    engine::TimerId tick_ = 0;
    float waits_ = 0;
};
