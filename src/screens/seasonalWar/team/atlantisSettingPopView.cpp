/*
 * Lets a leader set the lowest troop level with a slider from 1 to 12. The level in force is read
 * once at the start, gives the slider its first value and is sent along with the new one.
 * Confirming sends the request and closes this view without waiting for an answer.
 */
#include "screens/seasonalWar/team/atlantisSettingPopView.h"

#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(atlantisSettingPopView)

atlantisSettingPopView::atlantisSettingPopView()
    : touchBaseView("atlantisSettingPopView"), before_(VeskDGetCtrl<atlantisWarCtrl>().getOccupyQueueArmyMinLv()) {
    constexpr int highest = 12;
    scaleActTarget = &child("Center_Node");
    auto& box = widget<commonPopBox>("CCS_commonPopBox_bg");
    box.setTitleName(i18n("atlantiswar_text_0296"));
    box.showCard();
    child<engine::Text>("Text_caption").setText(i18n("atlantiswar_text_0297"));
    // Set before initData(), since value_ is written only through this callback.
    slider_.setSliderCallBack([this](int64_t level) { show(level); });
    slider_.initData({.maxValue = highest, .minValue = 1, .curValue = double(before_), .openEditBox = true});
    auto& sure = child<engine::Button>("Button_sure");
    sure.setTitle(i18n("common_text_204"));
    onPress(sure, [this] { confirm(); });
}

void atlantisSettingPopView::show(int64_t level) {
    constexpr auto bronze = engine::Colour::hex(0x8a4f12);
    // The inner text puts the number into its words; the outer one takes the result as a single
    // bronze piece.
    value_.setMarkup(i18n_html("atlantiswar_text_0281", {{"var", i18n("atlantiswar_text_0278", {{"lv", level}}), {.colour = bronze}}}));
}

void atlantisSettingPopView::confirm() {
    VeskDGetCtrl<atlantisWarCtrl>().reqSetArmyMinLv(before_, int(slider_.getSliderCurValue()));
    VeskDRemoveAllAfterPanelFromManager(this);
}
