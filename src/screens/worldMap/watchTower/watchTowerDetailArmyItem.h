#pragma once
#include "base/records/troops.h"
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// One kind of troops in a march. A count of -1 is hidden.
class watchTowerDetailArmyItem : public basePanel {
public:
    static constexpr float height = 80;
    explicit watchTowerDetailArmyItem(engine::Body body = "watchTowerDetailArmyItem");
    void initData(const TroopCount& troop);
    void hideLine() { child("Image_line").setVisible(false); }  // of the first row
};

/// Who leads those troops, in a rally.
class watchTowerDetailArmySingle : public basePanel {
public:
    static constexpr float height = 150;
    explicit watchTowerDetailArmySingle(engine::Body body = "watchTowerDetailArmySingle");
    void initData(const WatchView& member);
    void setBgImageHeigh(float height);
};
