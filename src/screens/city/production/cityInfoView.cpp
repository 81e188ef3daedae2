#include "screens/city/production/cityInfoView.h"

#include <cmath>

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/army.h"
#include "base/records/city.h"
#include "base/records/player.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "screens/army/armyTotals.h"
#include "screens/city/production/cityInfoResView.h"
#include "state/army/armyCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/maincityDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/resDesRead.h"
#include "ui/costs.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(cityInfoView)
REGISTER_VIEW(cityInfoSingle)

static double returnResCount(ItemId resource) {
    const auto bid = buildLogic::getBuildID(resource);
    double perHour = 0;
    if (bid)
        for (const BuildCell& cell : VeskDGetCtrl<cityCtrl>().getBuildCellList(*bid))
            perHour += buildLogic::getResOutputHour(cell.bid, cell.lv, cell.iid).total;
    return perHour;
}

cityInfoView::cityInfoView() : basePanel("cityInfoView") {
    isHideCurrentSceneView = true;
    initTitle();
    initData();
}

void cityInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { initData(); });  // what it eats
    onOutputChange(*this, [this] {
        initTitle();
        initData();
    });
}

void cityInfoView::initTitle() {
    const int level = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::CASTLE).lv;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_cityinfoTitle").setTitle(buildDescribeRead::getNameAndLevel(BUILDID::CASTLE, level));
}

void cityInfoView::initData() {
    constexpr float pitch = 110;
    constexpr ItemId shown[] = {gIDDef::WOOD, gIDDef::FOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::CRYSTAL};
    auto& list = child<engine::ScrollView>("Top_Size_ScrollView_items");
    list.content().removeChildren();
    list.setContentSize({list.size().w, pitch * float(std::size(shown))});
    float top = list.contentSize().h;
    for (const ItemId resource : shown) {
        auto row = engine::create<cityInfoSingle>();
        cityInfoSingle::Resource about{resource, returnResCount(resource), !VeskDResIsLock(resource)};
        if (resource == gIDDef::FOOD) about.ricecost = VeskDGetCtrl<armyCtrl>().getTotalArmyCostFood();
        row->initData(about);
        row->node().setPosition({(list.size().w - row->node().size().w) / 2, top -= pitch});
        list.content().add(row);
    }
    list.scrollTo(engine::ScrollView::Edge::Top);
}

// --- A row

cityInfoSingle::cityInfoSingle(engine::Body body) : baseView(furnished(std::move(body), "cityInfoSingle")) {}

void cityInfoSingle::initData(const Resource& resource) {
    child<engine::Image>("Image_res").setFrame(resDesRead::getBIcon(resource.resid));
    setSelfRice(resource.ricecost);
    setSelfLock(resource);
}

void cityInfoSingle::setSelfRice(std::optional<double> cost) {
    constexpr float alone = 50, above = 70, below = 30;
    engine::Node &line = child("Node_res"), &upkeep = child("Node_rice");
    line.setPosition({line.position().x, cost ? above : alone});
    upkeep.setPosition({upkeep.position().x, below});
    upkeep.setVisible(cost.has_value());
    if (!cost) return;
    child<engine::Text>("Text_rice").setText(i18n("common_text_412", {{"name", i18n("bulidDyf_title_1002")}}));
    child<engine::Text>("Text_ricecost").setText((*cost > 0 ? "\u200E-" : "") + armyTotals::upkeep());
}

void cityInfoSingle::setSelfLock(const Resource& resource) {
    constexpr engine::Colour grey{160, 160, 176}, cream{240, 230, 210};
    auto &name = child<engine::Text>("Text_count"), &output = child<engine::Text>("Text_perhour");
    for (engine::Text* text : {&name, &output}) text->setColour(resource.islock ? grey : cream);
    for (const char* picture : {"Image_d", "Image_res"}) child<engine::Image>(picture).setGrey(resource.islock);
    const std::string called = resDesRead::getName(resource.resid);
    if (resource.islock) {
        name.setText(called);
        output.setText(maincityDesRead::getOpensAt(resDesRead::getUnLockLevel(resource.resid)));
        return;
    }
    name.setText(i18n("common_text_411", {{"name", called}}));
    output.setText(outputPerHour(resource.resper));
    engine::onTap(child("Panel_touch"), [id = resource.resid](engine::Touch&) {
        VeskDPlaySound();
        VeskDOpenPanel("cityInfoResView", {{"resid", id}});
    });
    engine::setTouch(child("Panel_touch"), engine::Touch::Pass);
}
