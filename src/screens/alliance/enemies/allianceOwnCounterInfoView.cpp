/*
 * Shows what an enemy's attacks have cost and leads to him for a counterattack, in two roles. For
 * the player's own enemy, initData is called directly and both buttons are offered. For an ally's
 * call for help, open reads the enemy from the record, and the button to ask for more help is
 * hidden. isHelp_ keeps the role, as fight finds the enemy differently in each.
 */
#include "screens/alliance/enemies/allianceOwnCounterInfoView.h"

#include "base/constants/gameIDDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/enemies/allianceCounterMsgBox.h"
#include "screens/alliance/enemies/counterEnemies.h"
#include "state/descriptions/resDesRead.h"
#include "ui/navigation.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceOwnCounterInfoView)

using engine::Text;

allianceOwnCounterInfoView::allianceOwnCounterInfoView() : touchBaseView("allianceOwnCounterInfoView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("CounterSystem_text_26"));
    child<Text>("Text_title_1").setText(i18n("CounterSystem_text_27"));
    child<Text>("Text_time").setText(i18n("CounterSystem_text_30"));
    help_.setTitle(i18n("common_text_3686"));
    fight_.setTitle(i18n("CounterSystem_btn_01"));
    onPress(help_, [this] {
        const auto box = engine::create<allianceCounterMsgBox>();
        box->initData(data_);
        box->show();
    });
    onPress(fight_, [this] { fight(); });
}

void allianceOwnCounterInfoView::open(const engine::Value& record) {
    // No record at all shows the example as an own enemy. A record that lacks something needed is
    // refused before anything is filled in.
    if (record.isNothing()) return initData(counterEnemies::example());
    const auto enemy = counterEnemies::readCall(record);
    if (!enemy) return refuseRecord("the call for help says too little");
    initData(*enemy, true);
}

void allianceOwnCounterInfoView::initData(const CounterEnemy& enemy, bool isHelp) {
    data_ = enemy;
    isHelp_ = isHelp;
    counterEnemies::showHead(node(), enemy);
    child<Text>("Text_atkCount").setText(i18n("CounterSystem_text_22", {{"num", enemy.attackTimes}}));
    child<Text>("Text_lostPower").setText(i18n("CounterSystem_text_28", {{"num", enemy.losePower}}));
    showLosses();
    help_.setVisible(!isHelp);
    // With the other button hidden, this one moves to x 0 and keeps its height.
    if (isHelp) fight_.setPosition({0, fight_.position().y});
}

// Fills the places from the first on without gaps, in the order of the ids below. If only wood and
// crystal were lost, they take Node_res_1 and Node_res_2, and 3 to 5 are hidden.
void allianceOwnCounterInfoView::showLosses() {
    constexpr int slots = 5;
    int slot = 0;
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::CRYSTAL}) {
        // Being in resInfo is what counts: a resource listed with 0 still takes a place.
        const auto lost = data_.resInfo.find(id);
        if (lost == data_.resInfo.end()) continue;
        engine::Node& place = child("Node_res_" + std::to_string(++slot));
        place.setVisible(true);
        engine::part<engine::Sprite>(place, "Sprite_res").setFrame(resDesRead::getIcon(id));
        engine::part<Text>(place, "Text_resCount").setText(formatnumberthousands(lost->second));
    }
    // Has to come before the loop below: here slot is still the number of resources shown, and 0
    // adds the word for unscathed, while afterwards it is 5 in any case.
    child<Text>("Text_lostRes").setText(i18n("CounterSystem_text_29") + (slot ? "" : " " + i18n("march_text_unscathed")));
    while (slot < slots) child("Node_res_" + std::to_string(++slot)).setVisible(false);
}

/// A helper goes where the caller saw him.
void allianceOwnCounterInfoView::fight() {
    // For an own enemy the controller is asked where he is now; a helper relies on the tile in the
    // call. The panels are cleared only if going there returns true, otherwise this view stays
    // open.
    if (!isHelp_) return counterEnemies::leadTo(data_.uid);
    if (VeskDGotoPlaceAtHome(data_.coordinate)) VeskDRemoveAllPanelFromManager();
}
