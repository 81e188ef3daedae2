/*
 * Shows an amount of gold or another currency, runs the number to each new value and answers taps.
 * Gold is read again on every MESSAGE_LORDINFO_UPDATE_BASE, and other amounts come in through
 * initWithData. Both ways write dataGold_ and end in refreshGoldTxt, which compares it with
 * oriDataGold_ to choose between plain text and a running number.
 */
#include "ui/widgets/commonGoldTop.h"

#include "base/constants/gameDefines.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/mainCity.h"
#include "base/records/player.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "engine/action/action.h"
#include "state/descriptions/publicRead.h"
#include "ui/costs.h"
#include "ui/nodes/labels.h"
#include "ui/panels/panels.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonGoldTop)

commonGoldTop::commonGoldTop(engine::Body body) : baseView(furnished(std::move(body), "commonGoldTop")) {
    redPoint_.setVisible(false);
    decoration_.setVisible(false);
    button_.setPressZoom(false);
    button_.onClick([this] { btnGoldClick(); });
    updateGold();
    setUIStyle();
}

void commonGoldTop::onMessageListener() {
    VeskDAddMessage<MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { updateGold(); });
}

// As long as no rid has been given, the view counts gold.
bool commonGoldTop::countsGold() const { return rid_.value_or(gIDDef::GOLD) == gIDDef::GOLD; }

void commonGoldTop::updateGold() {
    if (!countsGold()) return;
    dataGold_ = VeskDGetGold();
    refreshGoldTxt();
}
int64_t commonGoldTop::getGold() {
    // Does nothing for another currency, whose number is then returned as it last stood.
    updateGold();
    return dataGold_;
}

void commonGoldTop::refreshGoldTxt() {
    // A real amount of 0 counts as nothing shown yet, so 0 to 500 appears at once, and stopping
    // the actions first keeps an old run from writing over it. From 1000 to 1500 the number runs;
    // 1500 again starts nothing, so repeated messages do no harm.
    if (oriDataGold_ == 0) {
        amount_.stopActions();
        amount_.setText(formatnumberthousands(dataGold_));
    } else if (dataGold_ != oriDataGold_) {
        VeskDCreateScoreLabel(amount_, true).runScoreAnimation(oriDataGold_, dataGold_, 1);
    }
    oriDataGold_ = dataGold_;
}

void commonGoldTop::initWithData(const Currency& data) {
    // Goes before rcount: the reset to 0 makes the new currency's number appear at once instead of
    // running on from the old currency's.
    if (data.rid) {
        rid_ = data.rid;
        icon_.setFrame(publicRead::getIcon(*data.rid));
        oriDataGold_ = 0;
        updateGold();
    }
    if (data.rcount) {
        dataGold_ = *data.rcount;
        refreshGoldTxt();
    }
    if (data.handle) handleGoldClick_ = data.handle;
}

static void setAmountStyle(engine::Text& amount, float size, engine::Colour colour) {
    engine::TextStyle style = amount.style();
    style.size = size, style.colour = colour;
    amount.setStyle(style);
}
void commonGoldTop::setUIStyle() {
    // hideAnimation does not bring plus_ back after showAnimation has hidden it, so that is done
    // here.
    plus_.setVisible(true);
    icon_.setScale(1);
    setAmountStyle(amount_, 18, COLOR3::WHITE);
    hideAnimation();
}
void commonGoldTop::setMainUIStyle() {
    icon_.setScale(1.25f);
    setAmountStyle(amount_, 22, COLOR3::YELLOW);
    decoration_.setVisible(GLOBAL_MAINUI_STYLE == gMainUIStype::CHRITMAS);
}

void commonGoldTop::showAnimation() {
    plus_.setVisible(false);
    movingPlus_.setVisible(true);
    // Ends a loop that is already running, so that a second call does not put another on top. One
    // round is 12 frames of 0.125 seconds, 1.5 in all.
    movingPlus_.stopActions();
    movingPlus_.run(engine::forever(engine::animate("dh_anniuzjmlv_%02d.png", 1, 12, 0.125f)));
}
void commonGoldTop::hideAnimation() {
    movingPlus_.stopActions();
    movingPlus_.setVisible(false);
}

void commonGoldTop::btnGoldClick() {
    VeskDPlaySound("uicontrol", 25);
    // A handler replaces everything below, and closeTouch does not hold it back. Without one the
    // message still goes out when openOff_ is false, and only the shop stays shut; true means that
    // it may open.
    if (handleGoldClick_) return handleGoldClick_();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_LEAVE_MOVE_MODE{});
    if (!openOff_) return;
    advertiseCollect::TriggerEvent(gSDKDef::TDonEvent::advertise_coin_btn);
    VeskDOpenPanel("rechargeView");
    paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD07);
}
