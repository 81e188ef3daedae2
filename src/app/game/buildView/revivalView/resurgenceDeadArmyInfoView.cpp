/*
 * Shows how many soldiers have fallen and how many wait for revival, for either the springs or the
 * tree. The RevivalKind handed to the constructor supplies the controller and the guide, and
 * decides which icon the rows carry. showFallen writes the total and gives the list a new source,
 * once at construction and again on each army update.
 */
#include "app/game/buildView/revivalView/resurgenceDeadArmyInfoView.h"

#include "app/constdef/activityDef.h"
#include "app/game/commonUIWidget/commonArmySingle.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/lists/listRows.h"
#include "app/game/viewClass.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "engine/list/virtualList.h"
#include "state/player/guideCtrl.h"

REGISTER_VIEW(resurgenceDeadArmyInfoSingle)
REGISTER_VIEW(resurgenceDeadArmyInfoView)

resurgenceDeadArmyInfoSingle::resurgenceDeadArmyInfoSingle(engine::Body body)
    : baseView(furnished(std::move(body), "resurgenceDeadArmyInfoSingle")) {}

void resurgenceDeadArmyInfoSingle::initData(const revivalCtrl::History& army, bool fromSpring) {
    // Frame and scale are both taken from this one kind, so they stay matched, and both are set at
    // each fill because a row can be reused.
    const RevivalKind& kind = fromSpring ? RevivalKind::springs() : RevivalKind::tree();
    widget<commonArmySingle>("CCS_commonArmySingle_node").initData({.id = army.id});
    child<engine::Text>("text_dead").setText(formatnumberthousands(army.dead));
    child<engine::Text>("text_fuhuo").setText(formatnumberthousands(army.wait));
    auto& icon = child<engine::Image>("sprite_fuhuo");
    icon.setFrame(kind.icon);
    icon.setScale(kind.iconScale);
}

resurgenceDeadArmyInfoView::resurgenceDeadArmyInfoView(const RevivalKind& kind) : touchBaseView("resurgenceDeadArmyInfoView"), kind_(kind) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2506"));
    child<engine::Text>("Text_titile2").setText(i18n("recharge_label_003"));
    child<engine::Text>("Text_resurgence").setText(i18n("common_text_2508"));
    child<engine::Text>("Text_dead").setText(i18n("common_text_2507"));
    showFallen();
}

void resurgenceDeadArmyInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { showFallen(); });
}

void resurgenceDeadArmyInfoView::showFallen() {
    // A total of 0 or less gets a text of its own, without a number.
    const int64_t fallen = kind_.ctrl().getTotalArmy();
    child<engine::Text>("Text_totalDead").setText(fallen > 0 ? i18n("common_text_2509", {{"total", fallen}}) : i18n("common_text_2504"));
    auto& list = child<engine::VirtualList>("ScrollView_army");
    // Count and fill each take the history within this same call, so index and data agree. Newer
    // entries appear when an army update runs showFallen again and replaces the source.
    list.setSource({.count = [history = kind_.ctrl().getResurrectionHistory()] { return int(history.size()); },
                    .measure = [](int) { return resurgenceDeadArmyInfoSingle::size; },
                    .make = makeCell<resurgenceDeadArmyInfoSingle>,
                    .fill = [history = kind_.ctrl().getResurrectionHistory(), isOfSprings = &kind_ == &RevivalKind::springs()](
                                engine::Node& row,
                                int index) { row.attach<resurgenceDeadArmyInfoSingle>().initData(history[size_t(index)], isOfSprings); }});
    list.refresh();
}

void resurgenceDeadArmyInfoView::onExitPanel() {
    // Leaving the panel moves the guide on only while this place's revival is open; in other
    // states the guide is left alone.
    if (kind_.ctrl().getResurrectionState() == gResurrectionActivityState::OPEN)
        VeskDGetCtrl<guideCtrl>().updateGuideModule(kind_.guide, true);
}
