#include "screens/mainUI/MainUITop.h"

#include "base/records/army.h"
#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/phone/phone.h"
#include "state/descriptions/vipLocalData.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/labels.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonResourcesMenu.h"

REGISTER_VIEW(MainUITop)

MainUITop::MainUITop(engine::Body body) : baseView(furnished(std::move(body), "MainUITop")) {
    gold_.setMainUIStyle();
    const auto openProfile = [] { VeskDOpenPanel("lordView"); };
    head_.setHandle(openProfile);
    engine::onTap(child("Image_level"), [=](engine::Touch&) {  // it hangs over the head's lower edge
        VeskDPlaySound();
        openProfile();
    });
    vip_.onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("vipBuyView");
    });
    if (engine::build() == engine::Build::Developer) showConsoleButtons();
    refresh();
}

void MainUITop::showConsoleButtons() {
    for (const auto& [name, title] : {std::pair("Button_cheat", "作弊"), {"Button_test", "测试"}}) {
        auto& button = child<engine::Button>(name);
        button.setVisible(true);
        button.setTitle(title);
        button.onClick([] {
            VeskDPlaySound();
            VeskDOpenPanel("cheatView");
        });
    }
}

void MainUITop::onMessageListener() {
    const auto refreshSoon = [this](auto&) { VeskDDelayCallOnce(id(), "refresh", [this] { refresh(); }); };  // of many at once only once
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE, MESSAGE_LORDVALUE_VIP, MESSAGE_MAINUI_POWER_UPDATE>(this, refreshSoon);
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, refreshSoon);  // the fallen have no power any more
}

std::optional<engine::Vec2> MainUITop::getResWorldPos(int64_t resid) const { return resources_.getResWorldPos(resid); }

void MainUITop::refresh() {
    const auto& lordCtrl = VeskDGetCtrl<lordInfoCtrl>();
    const OwnLord lord = lordCtrl.getLordInfo();
    const Vip vip = lordCtrl.getVip();
    head_.setHeadSprite(lord.imageId, lord.avatar);
    level_.setText(std::to_string(lord.level));
    name_.setText(lord.nickName);
    vip_.setTitle(vipLocalData::getVipSmallFntChar(vip.level));
    vip_.setBright(vip.isActivated);
    showPower(lord.totalFc);
}

void MainUITop::showPower(int64_t power) {
    if (!power_) powerText_.setText(formatnumberthousands(power));
    else if (power != power_) VeskDCreateScoreLabel(powerText_, true).runScoreAnimation(power_, power, 1);
    power_ = power;
}
