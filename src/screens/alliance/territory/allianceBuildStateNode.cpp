#include "screens/alliance/territory/allianceBuildStateNode.h"

#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/territory/buildPlacement.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "ui/nodes/shaderSprites.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceBuildStateNode)

allianceBuildStateNode::allianceBuildStateNode(engine::Body body) : baseView(furnished(std::move(body), "allianceBuildStateNode")) {
    child<engine::Text>("Text_des").setText(i18n("common_text_3007"));
    VeskDCreateGraySprite(child("Image_iron"));
    pattern_.remove();
    list_.setSource({.count = [this] { return int(burning_.size()); },
                     .measure = [this](int) { return pattern_.size(); },
                     .make = [this](int) { return pattern_.clone(); },
                     .fill = [this](engine::Node& row, int index) { fillRow(row, burning_[size_t(index)]); }});
}

void allianceBuildStateNode::open(const engine::Value&) { initData(VeskDGetCtrl<allianceTerritoryAPI>().getBurningBuildingList()); }

void allianceBuildStateNode::initData(std::vector<BurningBuilding> burning) {
    burning_ = std::move(burning);
    child("Text_none").setVisible(burning_.empty());
    list_.refresh(engine::ScrollView::Hold::Start);
}

void allianceBuildStateNode::fillRow(engine::Node& row, const BurningBuilding& building) const {
    auto& place = engine::part<engine::Text>(row, "Text_pos");
    place.setText(coordinatesText(building.pos));
    engine::part<engine::Text>(row, "Text_name").setText(allianceDesRead::getBuildName(building.bid));
    engine::part<engine::Text>(row, "Text_pro").setText(i18n("common_text_3006"));
    onPress(engine::part<engine::Button>(row, "Button_pos"), [place = building.pos] { buildPlacement::goTo(place); });
}
