#include "screens/worldMap/warHall/allianceWarRallySettingView.h"

#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "state/descriptions/msgNotice.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/marches.h"
#include "ui/panels/asking.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceWarRallySettingView)

allianceWarRallySettingView::allianceWarRallySettingView() : touchBaseView("allianceWarRallySettingView") {
    auto& frame = widget<commonPopBox>("CCS_commonPopBox");
    frame.setTitleName(i18n("common_text_4510"));
    frame.showCard();
    child<engine::Text>("Text_des").setText(i18n("common_text_4511"));
    child<engine::Text>("text_yes").setText(i18n("common_text_4518"));
    child<engine::Text>("text_no").setText(i18n("common_text_4519"));
    for (engine::CheckBox* box : {&yes_, &no_})
        box->onChange([this, isAllow = box == &yes_](bool) {
            VeskDPlaySound();
            choose(isAllow);
        });
    auto& confirmButton = child<engine::Button>("btn_confirm");
    confirmButton.setTitle(i18n("common_text_204"));
    confirmButton.onClick([this] { confirm(); });
}

void allianceWarRallySettingView::open(const engine::Value& record) {
    initData(nullptr, mapCtrl().getQueue(record.value("id", int64_t{0})).value_or(March()));
}

void allianceWarRallySettingView::initData(engine::Node*, const March& troopData) {
    tableTroop_ = troopData;
    choose(!troopData.isForbidSpeed);
    const auto gathers = [id = troopData.id] {
        const MarchRecord* march = mapCtrl().getMarch(id);
        return march && leadsRally(*march);
    };
    if (gathers()) onlyWhile(gathers, msgNotice::getTipCode(marchErrors::rallyGone));
}

/// The box that is checked takes no touch, so that one always is.
void allianceWarRallySettingView::choose(bool isAllow) {
    isAllow_ = isAllow;
    yes_.setChecked(isAllow);
    no_.setChecked(!isAllow);
    engine::setTouch(yes_, isAllow ? engine::Touch::Off : engine::Touch::Swallow);
    engine::setTouch(no_, isAllow ? engine::Touch::Swallow : engine::Touch::Off);
}

void allianceWarRallySettingView::confirm() {
    VeskDPlaySound();
    VeskDTellWhenAccepted([id = tableTroop_.id, isForbidden = !isAllow_] { mapCtrl().reqSetQueueForbidSpeed(id, isForbidden); },
                          "common_text_4512");
    closePanel();
}
