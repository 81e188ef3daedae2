#include "screens/daily/tasks/dailyAwardTreasure.h"

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "screens/daily/tasks/dailyAwardTreasureDetail.h"
#include "state/daily/everydayTaskCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(dailyAwardTreasure)

dailyAwardTreasure::dailyAwardTreasure(engine::Body body) : baseView(furnished(std::move(body), "dailyAwardTreasure")) {
    button_.onClick([this] { tapped(); });
}

void dailyAwardTreasure::initWithData(const DailyChest& chest) {
    chest_ = chest;
    const bool isUnlocked = chest.score <= VeskDGetCtrl<everydayTaskCtrl>().calCurPoint();
    child<engine::Text>("Text_score").setText(std::to_string(chest.score));
    child("Image_lock").setVisible(!isUnlocked);
    child("Image_tick").setVisible(isUnlocked && chest.isReceived);
    button_.setFrames(chest.isReceived ? "chest_mrhy_02.png" : "chest_mrhy_01.png");
    for (const auto& [place, animation] : {std::pair{"Node_behind", "animationDABBgAct"}, {"Node_front", "animationDABAct"}}) {
        engine::Node& glow = child(place);
        if (!isUnlocked || chest.isReceived) glow.removeChildren();
        else if (glow.children().empty()) glow.add(VeskDCreatAnimation(animation));
    }
}

void dailyAwardTreasure::tapped() {
    VeskDPlaySound();
    const auto& ctrl = VeskDGetCtrl<everydayTaskCtrl>();
    if (ctrl.calCurPoint() < chest_.score) return VeskDShowMsgTip(i18n("common_text_2721", {{"score", chest_.score}}));
    if (ctrl.isReceiveChestReward(chest_.index)) return VeskDShowMsgTip(i18n("common_text_2701"));
    const auto detail = engine::create<dailyAwardTreasureDetail>();
    detail->initWithData(chest_);
    detail->onlyWhile([score = chest_.score] { return VeskDGetCtrl<everydayTaskCtrl>().calCurPoint() >= score; }, "notice_0118");
    detail->show();
}
