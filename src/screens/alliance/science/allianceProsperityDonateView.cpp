/*
 * Lets the player donate in three sizes to raise the alliance's popularity, and shows the bar, the
 * donations left and the waiting time. A press goes through donateBtnCallBack, which refuses,
 * sends the donation or offers to clear the waiting time; the answers arrive as messages that
 * close the loading cover and redraw. isLock_ is refreshed by refreshTime and decides both the
 * wording of the timer and the path of a press. If the bar falls back while the panel is open,
 * closing it announces this to other views.
 */
#include "screens/alliance/science/allianceProsperityDonateView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/science/allianceProsperityDonateBtn.h"
#include "screens/alliance/science/effectUI.h"
#include "state/alliance/memberMgr.h"
#include "state/alliance/science/allianceScience.h"
#include "state/constantRead.h"
#include "ui/dialogs/commonSpeedUpBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceProsperityDonateView)

/// The others in its row make room for it.
static void nameGain(engine::Text& text, const std::string& name) {
    constexpr float gap = 6;
    // The text is set before the row is arranged, since its new width decides where the parts go.
    // The text must have a parent.
    text.setText(name);
    const engine::Node& row = *text.parent();
    std::vector<engine::Node*> parts;
    for (const auto& part : row.children()) parts.push_back(part.get());
    VeskDAlignNodeArrayOnCenterX(row.size().w / 2, parts, VeskDFIsRA(), gap);
}

allianceProsperityDonateView::allianceProsperityDonateView()
    : touchBaseView("allianceProsperityDonateView"), time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_284"));
    child<engine::Image>("Image_progress").setFrame("icon_lmrfd_rqz.png");
    nameGain(child<engine::Text>("Text_progress"), i18n("common_text_donationPopularity"));
    child<engine::Text>("Text_tips")
        .setText(i18n("alliance_prosperity_text_18", {{"num", constantRead::getConstValue("ADD_PROSPERITY_EVERY_TIME", 10)}}));
    time_.setTimeLast([this](const std::string& time, double) {
        return i18n(isLock_ ? "common_text_donateAgainIn" : "common_text_donationWait", {{"time", time}});
    });
    // When the time runs out the lock is asked for anew, so the colour, the plate and the place of
    // the count follow without a message.
    time_.setTimeEndListener([this] { refreshTime(); });
    for (const int type : {gAScienceDonateType::Junior, gAScienceDonateType::Middle, gAScienceDonateType::Senior}) {
        auto& button =
            *buttons_.emplace_back(&widget<allianceProsperityDonateBtn>("CCS_allianceProsperityDonateBtn_" + std::to_string(type)));
        button.setDonateType(type);
        // The buttons just report their type; the checks before a donation are made in
        // donateBtnCallBack.
        button.setHandle([this](int64_t, int chosen) { donateBtnCallBack(chosen); });
    }
    initData();
}

void allianceProsperityDonateView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_PROSPERITY_REFRESH>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        initData();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_PROSPERITY_CLEAN_CD>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        // Clearing the waiting time changes neither the bar nor the count, so the timer alone is
        // refreshed.
        refreshTime();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_CONTRIBUTE_DOUBLE>(this, [this](auto& news) {
        effectUI::addAllianceScienceContributeEffect(child("Panel_touch"));
        effectUI::addAllianceScienceRunDoubleAnimation(child("Panel_touch"), news.bType);
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_PROSPERITY_CHANGE>(this, [this](auto&) { refreshProsperity(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_POPULARITY_CHANGE>(this, [this](auto&) { refreshPopularity(); });
}

void allianceProsperityDonateView::onExitPanel() {
    touchBaseView::onExitPanel();
    // Sent on leaving and not at once, so the effect it starts in allianceProsperityView is not
    // played while this panel is still open.
    if (needExitEffect_) VeskDSendMessage(MESSAGE_ALLIANCE_POPULARITY_FULL{});
}

void allianceProsperityDonateView::initData() {
    refreshProsperity();
    refreshPopularity();
    const int64_t left = VeskDGetCtrl<allianceScience>().getProsperityRemainCount();
    child<engine::Text>("Text_count")
        .setText(
            i18n("alliance_prosperity_text_16", {{"num", left}, {"maxnum", constantRead::getConstValue("PROSPERITY_DONATE_MAX_NUM", 10)}}));
    for (allianceProsperityDonateBtn* button : buttons_) {
        button->initData();
        // This comes after the button's own redraw, so that the state set here is the one that
        // stays when no donations are left.
        if (left <= 0) button->btnStateChange(false, true);
    }
    refreshTime();
}

void allianceProsperityDonateView::refreshTime() {
    const auto& science = VeskDGetCtrl<allianceScience>();
    const int64_t left = science.getDonatePopularityRemainTime();
    // Time may be left without a lock: then the timer runs in the link colour and donating goes
    // on. The lock is stored before the timer begins because the timer's text depends on it.
    isLock_ = science.isDonatePopularityLock();
    time_.setColor(isLock_ ? COLOR3::RED : colours::link);
    timePlate_.setVisible(left > 0);
    constexpr float middle = 280, besideTime = 135;
    auto& count = child<engine::Text>("Text_count");
    // The count gives way to the timer: it stands at 280 alone and 135 to the side when time is
    // left.
    count.setPosition({middle + (left > 0 ? VeskDFSign(besideTime) : 0), count.position().y});
    if (left > 0) time_.beginTime(double(left));
    else time_.endTime();
}

void allianceProsperityDonateView::refreshProsperity() {
    const int64_t prosperity = VeskDGetCtrl<allianceScience>().getProsperity();
    child<engine::Text>("Text_des").setText(i18n("alliance_prosperity_text_14", {{"num", prosperity}}));
}

void allianceProsperityDonateView::refreshPopularity() {
    // Popularity is kept in hundredths of a percent, so 4550 shows as 45.5.
    const double percent = double(VeskDGetCtrl<allianceScience>().getPopularity()) / 100;
    child<engine::ProgressBar>("LoadingBar_progress").setPercent(float(percent));
    child<engine::Text>("Text_curPoint").setText(i18n("alliance_prosperity_text_15", {{"value", numberText(percent)}}));
    // A value below the highest seen means that the bar was filled and began again: 95 and then 3
    // sets the flag. It is not taken back, so later rises do not cancel the effect.
    if (prePercent_ <= percent) prePercent_ = percent;
    else needExitEffect_ = true;
}

void allianceProsperityDonateView::donateBtnCallBack(int donateType) {
    // A member who still has to wait before donating gets a message with the time, and nothing is
    // sent.
    if (const int64_t wait = VeskDGetCtrl<memberMgr>().getWaitToDonate())
        return VeskDShowMsgTip(i18n("alliance_prosperity_text_17", {{"time", durationInWords(wait)}}));
    if (!isLock_) {
        VeskDShowLoading(&node());
        // The buttons change state before the request goes out, so a second press does not send
        // another donation; initData redraws them.
        for (allianceProsperityDonateBtn* button : buttons_) button->btnStateChange(false, true);
        return askOr([=] { VeskDGetCtrl<allianceScience>().reqDonatePopularity(donateType); }, [this] { initData(); });
    }
    // Under the lock a press does not donate. It offers to clear the waiting time, and the player
    // has to press again afterwards.
    const auto box = engine::create<commonSpeedUpBox>();
    box->initData(
        {.msg = i18n("common_text_656"),
         .handle =
             [self = engine::WeakRef<allianceProsperityDonateView>(this)](int answer, int64_t) {
                 if (answer != MSGBOX_CALLBACK_SPEEDUP) return;
                 VeskDGetCtrl<allianceScience>().reqCleanDonatePopularityCD();
                 // The box may outlive this view, hence the weak reference: the request is sent
                 // either way, but the cover needs a view to lie on.
                 if (self.get()) VeskDShowLoading(&self.get()->node());
             },
         .tableArgv = {.speedUpName = i18n("common_text_655"),
                       .isBySelf = false,
                       .isAllianceTech = true,
                       .timeHandler = [time = engine::WeakRef<timerLabel>(&time_)] { return time.get() ? time.get()->timeNumber : 0; }}});
    box->show();
}
