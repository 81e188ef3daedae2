#pragma once
#include "engine/widget/widgets.h"
#include "screens/army/camp/soldierAttributes.h"

/// How many are in the city. While others march or lie wounded it says so, since the camp counts them too.
std::string heldInCityText(ItemId armyid, int64_t count);

/// All that a soldier or trap is worth: portrait and level, the three bars, and below them speed, load, range and upkeep.
class soldierCard : public baseView {
public:
    explicit soldierCard(engine::Body body = "soldierCard") : baseView(furnished(std::move(body), "soldierCard")) {}
    /// Better values than the other's are green.
    void initData(ItemId armyid, soldierAttributes::Look look, ItemId other = 0);
    void setOwn(int64_t count);
    void setGrey(bool grey);

private:
    ItemId armyid_ = 0;
    engine::Text& power_ = child<engine::Text>("Text_power");
    engine::Image& portrait_ = child<engine::Image>("Image_army");
    engine::Image& level_ = child<engine::Image>("Sprite_lv");
    engine::Node& war_ = child("Node_war");
    engine::Text& warLevel_ = child<engine::Text>("Text_warLv");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& own_ = child<engine::Text>("Text_own");
    engine::Node& values_ = child("Node_values");
    soldierAttributes& attributes_ = widget<soldierAttributes>("CCS_soldierAttributes_info");
};
