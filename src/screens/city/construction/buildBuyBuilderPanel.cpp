/*
 * Offers the second builder for gold, or for contracts if the player has some, for as many periods
 * as the work needs. open() finds out whether there is work for him and passes the build time to
 * initData(), whose timer keeps periods, price and text up to date through update(). Renting only
 * sends a request, and the panel waits for MESSAGE_BUILDER_OPEN to close; using contracts closes
 * it at once.
 */
#include "screens/city/construction/buildBuyBuilderPanel.h"

#include "base/constants/constValue.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/city.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/city/construction/builderHire.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/costs.h"
#include "ui/dialogs/dialogOptions.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(buildBuyBuilderPanel)

buildBuyBuilderPanel::buildBuyBuilderPanel() : touchBaseView("buildBuyBuilderPanel") {
    // Stays so until MESSAGE_BUILDER_OPEN comes, so closing the panel before that counts as
    // cancelled.
    exitType_ = MSGBOX_CALLBACK_CANCEL;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_843"));
    tool_.setTitle(i18n("common_text_3527"));
    tool_.onClick([this] { useTool(); });
    rent_.getBtnInstance().onClick([this] { rent(); });
    tool_.setVisible(VeskDGetCtrl<backpackCtrl>().getItemCount(builderHire::contract) > 0);
    // Reads the visibility set just above. With both buttons, a panel 600 wide has them at 180 and
    // 420, the other way round where VeskDFSign turns the sign; the rent button alone stands at
    // 300.
    const float middle = layoutRoot()->size().w / 2, aside = tool_.visible() ? VeskDFSign(-120.f) : 0;
    tool_.setPosition({middle + aside, tool_.position().y});
    rent_.node().setPosition({middle - aside, rent_.node().position().y});
}

/// Without work that he is rented for.
void buildBuyBuilderPanel::open(const engine::Value& record) {
    const size_t firstBuilders = buildLogic::getIdleBuildQueue() ? 1 : 0, works = buildLogic::worksWaiting().size();
    if (works <= firstBuilders) warning_ = i18n(works < firstBuilders ? "common_text_noWork" : "common_text_noSecondWork") + "\n";
    initData(record.value("buildTime", int64_t{0}));
}

void buildBuyBuilderPanel::onMessageListener() {
    VeskDAddMessage<MESSAGE_BUILDER_OPEN>(this, [this](auto&) {
        exitType_ = MSGBOX_CALLBACK_YES;
        closePanel();
    });
}

void buildBuyBuilderPanel::initData(int64_t seconds) {
    buildTime = seconds;
    update();
    // A second call would otherwise leave two timers running.
    VeskDManagerRemoveTimerByTarget(id());
    VeskdCreateTimer(id(), [this](float) { update(); });
}

/// The less time the builder stays, the longer he has to be rented.
void buildBuyBuilderPanel::update() {
    const int64_t left = VeskDGetCtrl<queueCtrl>().getBuilderStay();
    // Set before the texts, because gold() multiplies this count.
    builderCount = builderHire::periodsFor(buildTime);
    message_.setText(
        warning_ + i18n(left > 0 ? "common_text_861" : "common_text_842",
                        {{"day", builderCount * BUILDER_WORK_TIME}, {"gold", gold()}, {"time", VeskDConvertSecondToString(double(left))}}));
    rent_.initData({.title = i18n("common_text_843"), .gold = gold()});
    rent_.checkEnoughGold(gold());
}

int64_t buildBuyBuilderPanel::gold() const { return builderCount * gConstValue::OPEN_BUILD_CHARGE_QUEUE_GOLD; }

void buildBuyBuilderPanel::rent() {
    if (!VeskDEnoughGold(gold())) return;
    VeskDPlaySound();
    VeskDGetCtrl<cityCtrl>().openChargeQueueReq(builderCount);
    VeskDShowLoading(&node());
}

void buildBuyBuilderPanel::useTool() {
    VeskDPlaySound();
    builderHire::useContracts(buildTime);
    closePanel();
}
