#include "screens/worldMap/dispatch/worldRallyTermsView.h"

#include "base/constants/armyDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/marchRecord.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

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
