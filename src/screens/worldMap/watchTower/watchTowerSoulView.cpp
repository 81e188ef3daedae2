/*
 * Lists the marches of Roman souls, counts down to the next wave or to the end, and lets the
 * player silence their alarm. The tower's messages rebuild the list through refresh, while the
 * event's own message only renews the countdown through showBout. Each row keeps its filtered
 * march and hands it to the detail panel on a tap. ignoreRomanSouls stands apart from the panel:
 * it changes the tower and sends a message, on which the panel checks its button.
 */
#include "screens/worldMap/watchTower/watchTowerSoulView.h"

#include "base/constants/mapDef.h"
#include "base/records/activities.h"
#include "base/records/serverTime.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/worldMap/marchLists/placeLink.h"
#include "screens/worldMap/watchTower/marchKind.h"
#include "screens/worldMap/watchTower/towerPlaces.h"
#include "screens/worldMap/watchTower/watchTowerDetailSoulView.h"
#include "screens/worldMap/watchTower/watchTowerProgressBar.h"
#include "state/activities/romeActivityCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(watchTowerSoulView)
REGISTER_VIEW(watchTowerSoulSingle)

using engine::Text;

void ignoreRomanSouls(engine::Fn<> silenced) {
    VeskDPlaySound();
    VeskDShowMsgBox(i18n("common_text_1504"), i18n("common_text_204"), {}, [silenced](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES) return;
        // The tower changes before the message goes out, since checkIgnoreAll reads the new state
        // from it.
        mapCtrl().getWatchTowerQueue().ignoreRomanSoul();
        VeskDSendMessage(MESSAGE_CLIENT_WATCHTOWER_INGORECONTROL{});
        silenced();
    });
}

watchTowerSoulView::watchTowerSoulView()
    : basePanel("watchTowerSoulView"),
      list_(child("Top_Size_ScrollView_tower").attach<commonAutoScrollList>()),
      time_(VeskDCreateTimerLabel(child<Text>("Text_romanTime"))) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_watchTower").setTitle(i18n("common_text_1221"));
    child<Text>("Text_romanTip").setText(i18n("common_text_1258"));
    ignoreAll_.setTitle(i18n("common_text_1266"));
    VeskDAutoSizeButtonText(ignoreAll_, engine::Size{200, 65});
    ignoreAll_.onClick([] { ignoreRomanSouls(); });
    auto& help = child<engine::Button>("Button_romanHelp");
    help.setTitle(i18n("common_text_1259"));
    help.onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("allianceWarView", {{"classType", gAllianceQueueClassType::pve}});
    });
    showBout();
    refresh();
}

void watchTowerSoulView::onMessageListener() {
    // Adding, editing and removing are treated alike: the whole list is built anew from the tower,
    // so the message's own content isn't needed.
    const auto update = [this](auto&) { refresh(); };
    VeskDAddMessage<MESSAGE_SERVER_WATCHSOULTOWER_ADDINFO, MESSAGE_SERVER_WATCHSOULTOWER_EDITINFO,
                    MESSAGE_SERVER_WATCHSOULTOWER_REMOVEINFO>(this, update);
    VeskDAddMessage<MESSAGE_CLIENT_WATCHTOWER_INGORECONTROL>(this, [this](auto&) { checkIgnoreAll(); });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_ROMANSOUL_EVENTREFRESH>(this, [this](auto&) { showBout(); });
}

void watchTowerSoulView::refresh() {
    std::vector<WatchView> souls;
    for (const auto& [id, march] : mapCtrl().getWatchTowerQueue().getRomanWatchTowerQueue())
        souls.push_back(getFilterDataByWatchTower(march));
    checkIgnoreAll();
    list_.updateScrollView<watchTowerSoulSingle>({640, 170}, std::move(souls));
}

void watchTowerSoulView::checkIgnoreAll() {
    const WatchTower& tower = mapCtrl().getWatchTowerQueue();
    // Usable only while there is something to silence: at least one soul is on its way and the
    // souls aren't ignored yet.
    setUsable(ignoreAll_, !tower.isIgnoreRomanSoul() && !tower.getRomanWatchTowerQueue().empty());
}

/// After the last wave none follows: he reads when it is over. After the last second the countdown stays at 0.
void watchTowerSoulView::showBout() {
    const auto& romans = VeskDGetCtrl<romeActivityCtrl>();
    auto& bout = child<Text>("Text_romanBout");
    // Stops the old countdown first, because both branches below can end without starting a new
    // one.
    time_.removeTime();
    if (romans.getState() != gAllianceRomeActivityState::RUNNING) {
        bout.setText("");
        // A start time is asked for only while the activity isn't open. If it is open but not
        // running for this alliance, or no time is known, a fixed text takes the countdown's
        // place.
        const auto begins = romans.getActivityState() == gRomeActivityState::OPEN ? std::nullopt : romans.queryQueue();
        if (!begins) return time_.setString(i18n("mail_text_118"));
        // The label may still hold the end listener of a running event, which would write the
        // wave's text when this countdown ends.
        time_.setTimeEndListener({});
        time_.setTimeLast([](const std::string& time, double) { return i18n("common_text_606", {{"time", time}}); });
        // The rest is worked out from the server's clock whenever the function is called: a start
        // at 1000 seen at 940 gives 60.
        return time_.beginTimeNode([at = *begins] { return double(at - serverTime()); });
    }
    // If there is a next wave, its time and text are used. After the last one, the queue's general
    // time is taken instead, with the text for the end.
    const auto next = romans.queryQueue(ROME_ACTIVITY_ATTACK_KEY), ends = next ? next : romans.queryQueue();
    const auto left = [key = next ? "common_text_1239" : "common_text_607"](const std::string& time) {
        return i18n(key, {{"time", time}});
    };
    bout.setText(i18n("common_text_1236", {{"num", romans.getTimes()}}));
    // Written before the countdown starts, so the label has a text even when no time is known.
    time_.setString(left(VeskDConvertSecondToString(0)));
    time_.setTimeLast([left](const std::string& time, double) { return left(time); });
    time_.setTimeEndListener([this, left] { time_.setString(left(VeskDConvertSecondToString(0))); });
    if (ends) time_.beginTimeNode([at = *ends] { return double(at - serverTime()); });
}

// --- A row

watchTowerSoulSingle::watchTowerSoulSingle(engine::Body body) : baseView(furnished(std::move(body), "watchTowerSoulSingle")) {
    makeLink(child<Text>("Text_targetPos"), [this] {
        // Tested at the tap and not when the link is made: the row has no march yet in the
        // constructor, and a later one may hide its target.
        if (march_.to) showMarchPlace({march_.to->x, march_.to->y}, worldMapDefine::ownMapId());
    });
    engine::onTap(child("Image_sbg"), [this](engine::Touch&) {
        VeskDPlaySound();
        const auto detail = engine::create<watchTowerDetailSoulView>();
        // The row's own march fills the panel at once, so nothing has to be requested here.
        detail->afterInitData(march_);
        detail->show();
    });
}

void watchTowerSoulSingle::initData(const WatchView& march) {
    // Kept for the link and the tap, which read it later.
    march_ = march;
    showSender(march, child<Text>("Text_name"), child<engine::Sprite>("Image_head"));
    child("Node_target").setVisible(march.to.has_value());
    if (march.to) {
        child<Text>("Text_targetPos").setText(coordinatesText({march.to->x, march.to->y}));
        child<Text>("Text_target").setText(reOutDoor(*march.to));
    }
    if (const MarchKind* kind = MarchKind::of(march)) kind->showAim(child<Text>("Text_aim"), i18n("common_text_008"));
    // The bar measures the rest against the time of the whole way. If the rest is unknown, the bar
    // is full and names the tower level needed.
    widget<watchTowerProgressBar>("CCS_watchTowerProgressBar_single").initData(getStatusRemainTime(march), double(march.moveTotalTime));
}
