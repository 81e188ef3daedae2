#include "screens/city/construction/builderActivePopView.h"

#include "base/constants/constValue.h"
#include "base/constants/queueTypeDef.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/city/construction/builderHire.h"
#include "state/city/cityCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/costs.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(builderActivePopView)

builderActivePopView::builderActivePopView() : touchBaseView("builderActivePopView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_builderTitle"));
    time_.setVisible(false);
    tool_.setTitle(i18n("common_text_3527"));
    buy_.setTitle(i18n("Secret_explore_text_14"));
    tool_.onClick([this] { useTool(); });
    buy_.onClick([this] { buyCard(); });
    gold_.getBtnInstance().onClick([this] { payGold(); });
}

void builderActivePopView::open(const engine::Value& record) {
    initData(record.value("style", int(cardAndGold)), i18n(record.value("message", "common_text_secondBuilder")),
             record.value("time", int64_t{200000}));
}

static int64_t builderStays() { return VeskDGetCtrl<queueCtrl>().getBuilderStay(); }

void builderActivePopView::initData(int style, const engine::Markup& message, int64_t time) {
    message_.setMarkup(message);
    buildTime_ = time;
    needCount_ = builderHire::periodsFor(time);
    time_.setVisible(builderStays() > 0);
    if (!time_.visible()) {
        message_.setPosition({message_.position().x, child("Image_builder").position().y});
    } else {
        timerLabel& countdown = VeskDCreateTimerLabel(time_);
        countdown.setTimeLast([](const std::string& left, double) { return i18n("building_worker_text_09", {{"var", left}}); });
        countdown.setTimeEndListener([this] { closePanel(); });  // he can't be kept any more
        countdown.beginTime(double(builderStays()));
    }
    gold_.initData({.title = i18n("common_text_843"), .gold = gConstValue::OPEN_BUILD_CHARGE_QUEUE_GOLD * needCount_});
    arrange(style);
}

void builderActivePopView::arrange(int style) {
    tool_.setVisible(style == toolAndCard || style == tool);
    buy_.setVisible(style == toolAndCard || style == cardAndGold);
    gold_.node().setVisible(style == cardAndGold || style == gold);
    const float middle = layoutRoot()->size().w / 2, aside = VeskDFSign(buy_.visible() ? -122.f : 0);
    tool_.setPosition({middle + aside, tool_.position().y});
    gold_.node().setPosition({middle - aside, gold_.node().position().y});
    buy_.setPosition({middle + (tool_.visible() ? -aside : aside), buy_.position().y});
}

void builderActivePopView::useTool() {
    VeskDPlaySound();
    builderHire::useContracts(buildTime_);
    closePanel();
}

void builderActivePopView::buyCard() {
    VeskDPlaySound();
    VeskDOpenPanel("rechargeView", {{"tab", "weekly"}});
    closePanel();
}

void builderActivePopView::payGold() {
    VeskDPlaySound();
    if (!VeskDEnoughGold(gConstValue::OPEN_BUILD_CHARGE_QUEUE_GOLD * needCount_)) return;
    VeskDGetCtrl<cityCtrl>().openChargeQueueReq(needCount_);
    closePanel();
}
