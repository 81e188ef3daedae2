#include "screens/alliance/territory/allianceBuildMainPopView.h"

#include <algorithm>
#include <cmath>

#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/alliancePrices.h"
#include "screens/worldMap/worldMapPlacement.h"
#include "screens/worldMap/worldMapView.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/realm/passingNews.h"
#include "ui/navigation.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/geometry.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/scenes.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceBuildMainPopView)

using namespace gAllianceBuilding;

namespace {
constexpr std::string_view previewKey = "constom";

int64_t allianceScore() {
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    return alliance ? alliance->bonus : 0;
}

/// The n-th copy of the pattern in a node, which is the first.
engine::Node& copyOfPattern(engine::Node& rows, size_t n) {
    const std::string name = n ? "Node_res" + std::to_string(n) : "Node_res";
    if (engine::Node* made = rows.find(name)) return *made;
    engine::Node& copy = rows.add(engine::part(rows, "Node_res").clone());
    copy.name = name;
    return copy;
}
}  // namespace

allianceBuildMainPopView::allianceBuildMainPopView() : basePanel("allianceBuildMainPopView") {
    bindBtnClose();
    child<engine::Text>("Text_jjxy").setText(i18n("alliance_text_53"));
    build_.setTitle(i18n("common_text_2132"));
    onPress(build_, [this] { build(); });
    VeskdCreateTimer(
        id(), [this](float) { placeName(); }, true);
}

void allianceBuildMainPopView::open(const engine::Value& record) {
    initData(record.value("buildClassID", int64_t{FORT}), {record.value("x", 0), record.value("y", 0)});
}

void allianceBuildMainPopView::initData(int64_t buildClassID, Tile transferPoint) {
    buildClassID_ = buildClassID, transferPoint_ = transferPoint;
    const std::string name = allianceDesRead::getBuildName(buildClassID);
    for (const char* text : {"Text_name", "Text_name_ty"}) child<engine::Text>(text).setText(name);
    child<engine::Text>("Text_des").setText(allianceDesRead::getBuildNewDes(buildClassID));
    if (worldMapView::shown()) {  // else it is only an example
        building_ = mapObjUtil::createLocalAllianceBuild(transferPoint.x, transferPoint.y, int(buildClassID),
                                                         VeskDGetCtrl<allianceMgr>().getOwnAid(), previewKey);
        const Tile beside = VeskDFIsRA() ? Tile{1, 2} : Tile{2, 1};
        VeskDGotoWorldMapPoint({.tilePoint = Tile{transferPoint.x + beside.x, transferPoint.y + beside.y}});
    }
    showPrice();
}

/// Allies build, give and spend meanwhile.
void allianceBuildMainPopView::onMessageListener() {
    const auto refresh = [this](auto&) { showPrice(); };
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_CHANGE, MESSAGE_ALLIANCE_BUILDING_DESTROY, MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE,
                    MESSAGE_ALLIANCE_GIVETAX_SUCCESS>(this, refresh);
}

void allianceBuildMainPopView::showPrice() {
    constexpr float lineHeight = 50, apart = 100;
    const auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    const bool isFlag = buildClassID_ == FLAG;
    const int64_t n = isFlag ? territory.getAllianceFlagCount() + 1 : 1;
    child<engine::Text>("Text_tip")
        .setText(isFlag ? i18n("alliance_stronghold_text_030", {{"count", n}})
                        : i18n("alliance_stronghold_text_108", {{"var", allianceDesRead::getBuildName(buildClassID_)}}));
    const auto cost = allianceBuildingltCtrl::getBuildingCostConfig(buildClassID_, n).value_or(allianceBuildingltCtrl::Cost());
    const std::map<ItemId, int64_t> prices(cost.costRes.begin(), cost.costRes.end());
    const auto stock = territory.getTaxWarehouseData();
    engine::Node &costs = child("Node_cost"), &holdings = child("Node_have");
    lacking_.clear();
    for (size_t i = 0; i < std::size(alliancePrices); ++i) {
        const auto& [id, icon, scale] = alliancePrices[i];
        const bool isScore = id == gIDDef::ALLIANCE_SCORE;
        const int64_t price = isScore ? cost.costBonus : prices.contains(id) ? prices.at(id) : 0;
        const int64_t held = isScore ? allianceScore() : stock.contains(id) ? int64_t(std::floor(stock.at(id).count)) : 0;
        const bool isCovered = held >= price;
        if (!isCovered) lacking_.push_back(id);

        engine::Node &line = copyOfPattern(costs, i), &holding = copyOfPattern(holdings, i);
        line.setPosition(copyOfPattern(costs, 0).position() - engine::Vec2(0, lineHeight * float(i)));
        engine::part<engine::Image>(line, "icon_enough").setFrame(isCovered ? "icon_yes.png" : "icon_no.png");
        for (const auto& [node, amount] : {std::pair(&line, price), {&holding, held}}) {
            engine::part(*node, "icon_res").setScale(scale);
            engine::part<engine::Image>(*node, "icon_res").setFrame(icon);
            engine::part<engine::Text>(*node, "Text_res").setText(VeskDConvertNumberWithUnit(double(amount)));
        }
        engine::part<engine::Text>(line, "Text_res").setColour(isCovered ? engine::Colour(255, 255, 255) : colours::missing);
        VeskDToCenter(holding, 4, VeskDFIsRA());
        holding.setPosition({VeskDFPosX(apart * (float(std::size(alliancePrices) - 1) / 2 - float(i)), 0), 0});
    }
    build_.setBright(lacking_.empty());
}

/// Over the building, however large it is and while the map still moves.
void allianceBuildMainPopView::placeName() {
    constexpr float above = 26;
    const engine::Node* building = building_.get();
    if (!building) return;
    const engine::Vec2 top = VeskDCoverToPoint(*building, {building->size().w / 2, building->size().h}, *name_.parent());
    const engine::Node& panel = child("Top_Panel");
    name_.setPosition({top.x, std::min(top.y, panel.position().y - panel.size().h - 2 * above) + above});
}

/// Also where it comes from: points from donations to the science, the rest from the alliance's land.
void allianceBuildMainPopView::tellWhatLacks() const {
    if (VeskDisInList(ItemId(gIDDef::ALLIANCE_SCORE), lacking_))
        return allianceManners::confirm(
            i18n("common_text_273"), [] { VeskDOpenPanel("allianceScienceView"); }, "common_text_1684");
    std::map<std::string, int64_t> names;
    for (const ItemId id : lacking_) names[publicRead::getName(id)] = 1;
    allianceManners::refuse(i18n("alliance_stronghold_text_015", {{"goods", listOfNames(names)}}));
}

void allianceBuildMainPopView::build() {
    auto& territory = VeskDGetCtrl<allianceTerritoryAPI>();
    if (!lacking_.empty()) return tellWhatLacks();
    if (const ErrCode err = territory.whyNotBuild(buildClassID_)) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(err)));
    asked_.ask([&] { territory.buildAllianceBuilding(buildClassID_, transferPoint_, gAllianceCreateBuildingCostType::BONUS); },
               [this](bool accepted) {
                   if (accepted) closePanel();
               });
}

void allianceBuildMainPopView::onEnterPanel() { VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = true}, &node()); }
void allianceBuildMainPopView::onExitPanel() {
    mapObjUtil::removeLocalAllianceBuild(transferPoint_.x, transferPoint_.y, int(buildClassID_), previewKey);
}
