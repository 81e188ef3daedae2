#include "app/game/worldMap/dispatch/worldRallyTermsView.h"

#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/sound.h"
#include "app/constdef/armyDef.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/controls/commonSlider.h"
#include "app/game/viewClass.h"
#include "app/game/worldMap/dispatch/worldDispatchArmyView.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "engine/scene/part.h"
#include "state/texts/msgNotice.h"
#include "state/worldmap/kingdomMapCtrl.h"
#include "state/worldmap/marches/marchRecord.h"

REGISTER_VIEW(worldRallyTermsView)

using engine::CheckBox;

namespace {
constexpr int highestTroopLevel = 13, barrableClasses = gArmyClass::charists;

std::string minutesBoxName(int minutes) { return "CheckBox_minutes" + std::to_string(minutes); }
}  // namespace

void worldRallyTermsView::ask(const DispatchOrder& order) {
    const auto view = engine::create<worldRallyTermsView>();
    view->order_ = order;
    view->onlyWhile([goal = mapCtrl().getOrderFor(order).goal] { return mapCtrl().getObject(goal).has_value(); },
                    msgNotice::getTipCode(marchErrors::goalGone));
    view->show();
}

worldRallyTermsView::worldRallyTermsView() : touchBaseView("worldRallyTermsView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("dispatch_text_rally"));
    for (const int minutes : RallyTerms::minuteChoices) {
        child<engine::Text>("Text_minutes" + std::to_string(minutes)).setText(durationInWords(60 * minutes));
        child<CheckBox>(minutesBoxName(minutes)).onChange([this, minutes](bool) { chooseMinutes(minutes); });
    }
    chooseMinutes(order_.terms.minutes);
    for (int armyClass = gArmyClass::infantry; armyClass <= barrableClasses; ++armyClass) {
        auto& box = child<CheckBox>("CheckBox_class" + std::to_string(armyClass));
        box.onChange([this, armyClass, &box](bool) { allowClass(armyClass, box); });
    }
    auto& level = widget<commonSlider>("CCS_commonSlider_level");
    level.setSliderCallBack([this](int64_t chosen) { chooseLevel(chosen); });
    level.initData({.maxValue = highestTroopLevel, .minValue = 1, .curValue = 1});
    child<engine::Button>("Button_ok").onClick([this] {
        VeskDPlaySound();
        closePanel();
        worldDispatchArmyView::ask(order_);
    });
}

void worldRallyTermsView::chooseMinutes(int minutes) {
    order_.terms.minutes = minutes;
    for (const int each : RallyTerms::minuteChoices) engine::part<CheckBox>(node(), minutesBoxName(each)).setChecked(each == minutes);
}

void worldRallyTermsView::allowClass(int armyClass, CheckBox& box) {
    std::set<int>& barred = order_.terms.barredClasses;
    if (box.checked()) {
        barred.erase(armyClass);
    } else if (std::ssize(barred) + 1 < barrableClasses) {
        barred.insert(armyClass);
    } else {
        box.setChecked(true);
        VeskDShowMsgTip(i18n("dispatch_text_oneClass"));
    }
}

void worldRallyTermsView::chooseLevel(int64_t level) {
    order_.terms.lowestLevel = level > 1 ? double(level) : 0;
    engine::part<engine::Text>(node(), "Text_level")
        .setText(i18n(level > 1 ? "dispatch_text_lowest" : "dispatch_text_anyTier", {{"level", level}}));
}
