#pragma once
#include "screens/city/buffs/citybuffItemView.h"

/// A boost that one item of an event gives. It closes when there is nothing left of it.
class citybuffHalloweenItemView : public citybuffItemView {
public:
    void open(const engine::Value& record) override;  // {itemID}

protected:
    void update() override;
};
