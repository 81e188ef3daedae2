#include "screens/alliance/activeness/allianceActiveStageBox.h"

#include "base/text/format.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/activeness/allianceActiveGiftView.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceActiveStageBox)

allianceActiveStageBox::allianceActiveStageBox(engine::Body body) : baseView(std::move(body)) {
    engine::onTap(child("Button_touch"), [this](engine::Touch&) {
        VeskDPlaySound();
        const auto gifts = engine::create<allianceActiveGiftView>();
        gifts->initData(reward_, isReceived_);
        gifts->show();
    });
}

void allianceActiveStageBox::initData(const allianceActiveltCtrl::Box& info, bool isOpen, bool isReceived) {
    constexpr engine::Colour open{255, 255, 255}, notYet{150, 150, 150};
    reward_ = info.reward;
    child<engine::Text>("Text_score").setText(formatnumberthousands(info.activeNum));
    isReceived_ = isReceived;
    child("icon_box").setColour(isOpen ? open : notYet);
}
