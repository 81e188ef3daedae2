#include "screens/daily/login/dailyRewardItem.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/daily/loginRewardCtrl.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"

REGISTER_VIEW(dailyRewardItem)

void dailyRewardItem::initData(const dailyLoginRead::Day& day, engine::Node* view) {
    constexpr engine::Colour ahead{255, 255, 255}, past{150, 150, 150};
    const auto& ctrl = VeskDGetCtrl<loginRewardCtrl>();
    auto& reward = widget<commonItemAward>("CCS_commonItemAward_item");
    const auto [id, count] = ctrl.getReward(day);
    reward.initData(id, count);
    if (view) reward.setOwnView(*view);
    child<engine::Text>("Text_day").setText(i18n("common_text_3723", {{"day", day.day}}));

    const auto won = ctrl.getRecord(day.day);
    child<engine::Text>("Text_multiple").setText(won ? timesText(*won) : "");
    const bool isAhead = ctrl.getCurDay() < day.day || (ctrl.getCurDay() == day.day && ctrl.getCanReceive());
    child("Image_day").setColour(isAhead ? ahead : past);
    child("Node_done").setVisible(!isAhead);
    for (const char* sparkle : {"Particle_1", "Particle_2"}) child(sparkle).setVisible(day.extraShow == 1);
}
