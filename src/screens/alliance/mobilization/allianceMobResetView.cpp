#include "screens/alliance/mobilization/allianceMobResetView.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "ui/costs.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(allianceMobResetView)

allianceMobResetView::allianceMobResetView() : touchBaseView("allianceMobResetView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("mail_text_417"));
    child<engine::Text>("Text_msg").setText(i18n("alliance_mobilize_text_08"));
    child<engine::Text>("Text_notice").setText(i18n("alliance_mobilize_text_09"));
    closeWithAsker();
}

void allianceMobResetView::initData(int64_t gold, baseView* screen) {
    gold_ = gold;
    screen_ = screen;
    auto& button = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_yes");
    button.initData({.title = i18n("alliance_mobilize_text_10"), .gold = gold});
    button.getBtnInstance().onClick([this] { reset(); });
}

void allianceMobResetView::open(const engine::Value& record) { initData(record.value("gold", int64_t{40}), nullptr); }

void allianceMobResetView::reset() {
    VeskDPlaySound();
    if (!VeskDEnoughGold(gold_)) return;
    if (screen_.get()) VeskDShowLoading(&screen_.get()->node());
    VeskDGetCtrl<playerMobilizationCtrl>().reqRefresh();
    closePanel();
}
