/*
 * Offers the colours for the outline of the alliance's land, with a preview, and buys the picked
 * one. The swatches are built once from the list of colours; a tap moves the mark and recolours
 * the preview without sending anything. The button checks the pick and the gold, then asks for
 * confirmation before the request goes out. A settings success reads the current colour again,
 * drops the pick and renews the button's price.
 */
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/allianceManners.h"
#include "screens/worldMap/ground/worldMapTilesRolygon.h"
#include "screens/worldMap/mapColours.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceTerritoryCtrl.h"
#include "state/constantRead.h"
#include "state/realm/answers.h"
#include "ui/costs.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

/// The setting of the colour that outlines the alliance's land. The first choice is free. Colours count from 1.
class changeTerritoryColorNode : public baseView {
public:
    explicit changeTerritoryColorNode(engine::Body body = "changeTerritoryColorNode");
    void onMessageListener() override;

private:
    void addSwatch(int index, engine::Colour colour);
    void updateView();
    void showMarks();
    void btnSelectCallBack(int index);
    void btnChangeClickCallBack() const;

    static constexpr int previewTiles = 3;
    const int64_t cost_ = constantRead::getConstValue("ALLIANCE_TERRITORY_COLOR_COST", 1000);
    // An empty current_ means that no colour has been chosen yet, which makes the choice free. An
    // empty picked_ means that nothing was tapped since the last updateView().
    std::optional<int> current_, picked_;
    engine::Node& pattern_ = child("Node_single");
    engine::Node& swatches_ = child("Node_colors");
    worldMapTilesRolygon& preview_ = child("Node_preview").add(engine::create<worldMapTilesRolygon>(previewTiles));
    commonGoldNormalBtn& change_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_change");
};

REGISTER_VIEW(changeTerritoryColorNode)

changeTerritoryColorNode::changeTerritoryColorNode(engine::Body body) : baseView(furnished(std::move(body), "changeTerritoryColorNode")) {
    for (int index = 1; const engine::Colour colour : allianceDesRead::landcolor()) addSwatch(index++, colour);
    onPress(change_.getBtnInstance(), [this] { btnChangeClickCallBack(); });
    updateView();
    // Needs updateView() before it, which reads current_. Without a colour of its own the land is
    // previewed in the usual line colour.
    preview_.setRolygonColor(current_ ? allianceDesRead::getTerritoryColor(*current_) : worldMapDefine::getLeagueManorLineColor(true));
    if (const auto own = VeskDGetCtrl<allianceMgr>().getAlliance()) allianceDesRead::getFlagWithParticle(own->flag, child("Node_flag"));
}

void changeTerritoryColorNode::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_SETTINGS_SUCCESS>(this, [this](auto&) { updateView(); });
}

/// The first column stands on the left in every language.
void changeTerritoryColorNode::addSwatch(int index, engine::Colour colour) {
    constexpr int columns = 4;
    constexpr float across = 68, down = 65, firstY = -10;
    // Colours count from 1 but cells from 0. Index 6 gives row 1 and column 1, so x is (1 - 1.5) *
    // 68 = -34 and y is -10 - 65 = -75. The four columns lie evenly around the middle, from -102
    // to 102.
    const int row = (index - 1) / columns, column = (index - 1) % columns;
    engine::Node& swatch = swatches_.add(pattern_.clone());
    // The tag carries the colour's index, by which showMarks() finds the swatch again.
    swatch.tag = index;
    swatch.setVisible(true);
    swatch.setPosition({(float(column) - (columns - 1) / 2.f) * across, firstY - down * float(row)});
    engine::Node& fill = engine::part(swatch, "Panel_color");
    fill.setColour(colour);
    onRowTap(fill, [this, index] { btnSelectCallBack(index); });
}

void changeTerritoryColorNode::updateView() {
    current_ = VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()).territoryColorId;
    picked_.reset();
    showMarks();
    // The free choice shows a plain caption. The price and the check of the gold belong to later
    // changes.
    if (!current_) return change_.initData({.text = i18n("common_text_049")}, commonGoldBtn::normal);
    change_.initData({.title = i18n("common_text_243"), .gold = cost_});
    change_.checkEnoughGold(cost_);
}

void changeTerritoryColorNode::showMarks() {
    for (const auto& swatch : swatches_.children()) {
        // An empty optional equals no tag, so without a pick or a current colour the mark is
        // hidden on all swatches. One swatch can bear both marks.
        engine::part(*swatch, "Sprite_select").setVisible(swatch->tag == picked_);
        engine::part(*swatch, "Sprite_cur").setVisible(swatch->tag == current_);
    }
}

void changeTerritoryColorNode::btnSelectCallBack(int index) {
    picked_ = index;
    showMarks();
    preview_.changeRolygonColor(allianceDesRead::getTerritoryColor(index));
}

void changeTerritoryColorNode::btnChangeClickCallBack() const {
    // Picking the colour that the land already has is treated like picking none: a tip appears and
    // nothing is asked.
    if (!picked_ || picked_ == current_) return VeskDShowMsgTip(i18n("alliance_landSet_008"));
    // Worked out from current_ at the press, as is the choice of the question below, so the price
    // and the words agree.
    const int64_t price = current_ ? cost_ : 0;
    if (!VeskDEnoughGold(price, true)) return VeskDShowMsgTip(i18n("alliance_landSet_006"));
    agreeTo(price);  // another officer may take the free choice meanwhile
    allianceManners::confirm(
        current_ ? i18n("alliance_landSet_005", {{"num", cost_}}) : i18n("alliance_landSet_009"),
        [index = *picked_] { VeskDGetCtrl<allianceTerritoryCtrl>().modifyTerritoryColor(index); }, "common_text_204");
}
