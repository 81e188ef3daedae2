#include "screens/army/troopFlagHead.h"

#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "screens/army/armyTotals.h"
#include "ui/viewClass.h"

REGISTER_VIEW(troopFlagHead)

using engine::part;
using engine::Text;

troopFlagHead::troopFlagHead(engine::Body body) : basePanel(std::move(body)) { initData(false); }

void troopFlagHead::initData(bool isTrap) {
    constexpr engine::Size ofTraps{620, 50};
    child("Node_army").setVisible(!isTrap);
    child("Node_trap").setVisible(isTrap);
    if (isTrap) {
        part<Text>(node(), "Text_trapCapacity").setText(armyTotals::traps());
        child<engine::Image>("Image_head").setSize(ofTraps);
        return;
    }
    part<Text>(node(), "Text_totalTroop").setText(armyTotals::troops());
    part<Text>(node(), "Text_totalMarching").setText(armyTotals::marches());
    part<Text>(node(), "Text_totalUpkeep").setText(armyTotals::upkeep());
    part<Text>(node(), "Text_wounded").setText(armyTotals::wounded());
}

float troopFlagHead::getMeHeight() const {
    constexpr float below = 20;
    return part(node(), "Image_head").size().h + below;
}
