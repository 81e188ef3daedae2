/*
 * Shows one reward box and its points threshold. initData() must run before a tap is useful,
 * because the tap handler passes on the reward and the reached state stored there, joined with a
 * check for today's boxes made at the moment of the tap.
 */
#include "app/game/allianceView/allianceActiveView/allianceActiveStageBox.h"

#include "app/common/helpers/sound.h"
#include "app/game/allianceView/allianceActiveView/allianceActiveGiftView.h"
#include "app/game/viewClass.h"
#include "app/text/format.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "state/alliance/activeness/allianceActiveCtrl.h"

REGISTER_VIEW(allianceActiveStageBox)

allianceActiveStageBox::allianceActiveStageBox(engine::Body body) : baseView(std::move(body)) {
    engine::onTap(child("Button_touch"), [this](engine::Touch&) {
        VeskDPlaySound();
        const auto gifts = engine::create<allianceActiveGiftView>();
        gifts->initData(reward_, isReached_ && VeskDGetCtrl<allianceActiveCtrl>().hasBoxesToday());
        gifts->show();
    });
}

void allianceActiveStageBox::initData(const allianceActiveltCtrl::Box& info, int64_t curPoint) {
    constexpr engine::Colour reached{255, 255, 255}, notYet{150, 150, 150};
    reward_ = info.reward;
    child<engine::Text>("Text_score").setText(formatnumberthousands(info.activeNum));
    // Meeting the threshold exactly counts: 100 against 100 points is lit, 100 against 99 is grey.
    isReached_ = info.activeNum <= curPoint;
    child("icon_box").setColour(isReached_ ? reached : notYet);
}
