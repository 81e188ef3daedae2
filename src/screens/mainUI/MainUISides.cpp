#include "screens/mainUI/MainUISides.h"

#include "base/constants/atlantisWarDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/activities.h"
#include "base/records/city.h"
#include "base/records/league.h"
#include "base/records/mapChanges.h"
#include "base/records/scenes.h"
#include "base/records/wardrobe.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/activities/romeActivityCtrl.h"
#include "state/chat/djCtrl.h"
#include "state/city/maincityDesRead.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/items/storesCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/watchTower.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/nodes/freeArea.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonRedPoint.h"

REGISTER_VIEW(MainUISides)

namespace {
/// The friends' treasure.
void buttonFaceBookTreasureCall() {
    if (VeskDGetCastleLv() >= CASTLE_LV6_LIMITED) VeskDOpenPanel("faceTreasureView");
    else VeskDShowMsgTip(i18n("common_text_1151", {{"blv", CASTLE_LV6_LIMITED}}), "fbchest_01.png");
}

struct Side {
    const char *frame, *text, *screen;
    void (*open)() = nullptr;  // where it asks something first
};
constexpr Side sides[] = {
    {"side_events", "mainui_text_events", "EventCenterView"},
    {"side_quests", "screen_questView", "questView"},
    {"side_souls", "mainui_text_souls", "watchTowerSoulView"},
    {"side_merchant", "merchant_text_title", "merchanteView"},
    {"side_friends", "friend_text_side", "faceTreasureView", buttonFaceBookTreasureCall},
    {"side_unlocks", "mainui_text_unlocks", "cityUpgradeUnlockView"},
    {"side_packets", "common_text_3479", "sendRedPacketRechargeView"},
    {"side_cart", "mainui_text_cart", "castleChangeCartView"},
    {"side_honour", "mainui_text_honour", "alliancePBLHonorView"},
    {"side_studio", "Anchor_btn_01", "djView"},
    {"side_warTeam", "atlantiswar_text_0139", "atlantisWarTeamView"},
    {"side_alarm", "mainui_text_alarm", "watchTowerView"},
};
}  // namespace

MainUISides::MainUISides(engine::Body body) : baseView(furnished(std::move(body), "MainUISides")) {
    auto& pattern = child<engine::Button>("Button_side");
    for (const Side& side : sides) {
        auto& button = static_cast<engine::Button&>(node().add(pattern.clone()));
        button.name = "Button_" + std::string(side.screen);
        button.setFrames(side.frame);
        engine::part<engine::Text>(button, "Text_name").setText(i18n(side.text));
        button.onClick([side] {
            VeskDPlaySound();
            if (side.open) side.open();
            else VeskDOpenPanel(side.screen);
        });
    }
    pattern.remove();
    followScreen(node(), [this] { VeskDCallOnNextFrame(node(), [this] { showUnlocked(); }); });
}

void MainUISides::onMessageListener() {
    const auto rebuildCards = [this] {
        clientEventMgr::getEventStateInfo();
        showEventsDot();
        showUnlocked();
    };
    const auto soon = [this, rebuildCards](auto&) { VeskDDelayCallOnce(id(), "cards", rebuildCards); };
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH, MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this, soon);
    VeskDAddMessage<MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH>(
        this, [this](auto&) { VeskDDelayCallOnce(id(), "dot", [this] { showEventsDot(); }); });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_ROMANSOUL_EVENTREFRESH>(this, [this, soon](auto& news) {
        soon(news);
        showUnlocked();
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CASTLE_LEVELUP>(this, [this](auto&) { showUnlocked(); });
    VeskDAddMessage<MESSAGE_CHAT_DJ_INFO_UPDATE>(this, [this](auto&) {
        if (engine::part(node(), "Button_djView").visible() != VeskDGetCtrl<djCtrl>().isDJ()) showUnlocked();
    });
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_CART_CHANGE>(this, [this](auto&) { showUnlocked(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_CURRENT_SHOWVIEW_HIDED, MESSAGE_WORLD_MAP_CITY_MOVED>(
        this, [this](auto&) { VeskDCallOnNextFrame(node(), [this] { showUnlocked(); }); });
    VeskDAddMessage<MESSAGE_MAIN_BTN_UPDATE_TEST>(this, [this](auto& wish) {
        for (size_t i = 0; i < std::size(sides); ++i)
            engine::part(node(), "Button_" + std::string(sides[i].screen)).setVisible(i < wish.test.size() && wish.test[i]);
        arrange();
    });
    VeskDAddMessage<MESSAGE_MAINSCEN_WARNING_UPDATE>(this, [this](auto&) { showUnlocked(); });
    VeskDAddMessage<MESSAGE_UI_DAILYAWARD_REFRESH_VIEW, MESSAGE_UI_DAILYAWARD_REFRESH_BOXES>(this, [this](auto&) { showTasksDot(); });
    rebuildCards();
    showTasksDot();
}

void MainUISides::showUnlocked() {
    // The others stand beside the city only: the map has buttons of its own there, and a battlefield so many that only the events stay.
    const bool inCity = !VeskDCurrentSceneShowView("worldMapView"), onBattlefield = !inCity && worldMapDefine::isInWar();
    engine::part(node(), "Button_questView").setVisible(!onBattlefield);
    // The friends' treasure comes with the merchant, and says from which level on it opens.
    for (const char* button : {"Button_merchanteView", "Button_faceTreasureView"})
        engine::part(node(), button).setVisible(!onBattlefield && VeskDGetCtrl<storesCtrl>().isStoreOpen());
    // It says on the map, too, why the red frames are lit.
    engine::part(node(), "Button_watchTowerSoulView")
        .setVisible(!onBattlefield && VeskDGetCtrl<romeActivityCtrl>().isOpenAllianceRomeActivity());
    engine::part(node(), "Button_cityUpgradeUnlockView")
        .setVisible(inCity && !maincityDesRead::getUnlockInfoByLv(VeskDGetCastleLv()).empty());
    engine::part(node(), "Button_sendRedPacketRechargeView")
        .setVisible(inCity && clientEventMgr::judgeIsOpen(gActivityTimeActivityID::RED_PACKAGE_ACTIVITY));

    engine::part(node(), "Button_djView").setVisible(inCity && VeskDGetCtrl<djCtrl>().isDJ());
    engine::part(node(), "Button_castleChangeCartView").setVisible(inCity && !VeskDGetCtrl<shopCtrl>().getDressShoppingCartList().empty());

    engine::part(node(), "Button_alliancePBLHonorView").setVisible(inCity && VeskDGetCastleLv() >= CASTLE_LV15_LIMITED);
    const bool hasTeam = VeskDGetCtrl<atlantisActivityCtrl>().isTeamTime();
    engine::part(node(), "Button_atlantisWarTeamView").setVisible(inCity && hasTeam && VeskDGetCastleLv() >= ATLANTIS_WAR_CASTLE_LEVEL);

    // As long as the red frames warn of marches it leads to where he reads about them.
    const int enemies = mapCtrl().getWatchTowerQueue().getRedFrmCount();
    showMark("Button_watchTowerView", enemies);
    engine::part(node(), "Button_watchTowerView").setVisible(enemies > 0 && !onBattlefield);
    arrange();
}

/// On a low screen they stand closer, above the strip of the chat or the map's own buttons. Those that would hide names of others go into a
/// second column, as the alarm always does, so that nothing moves when it comes. On the map plates open there: the alarm ends the first
/// column, if need be in the place of another, and what finds none stands beside the city.
void MainUISides::arrange() {
    constexpr float usualPitch = 96, closest = 84, column = 82, top = 20, half = 54;
    const bool isOnMap = VeskDCurrentSceneShowView("worldMapView");
    engine::Node& alarm = engine::part(node(), "Button_watchTowerView");
    std::vector<engine::Node*> shown;
    for (const Side& side : sides)
        if (engine::Node& button = engine::part(node(), "Button_" + std::string(side.screen)); button.visible() && &button != &alarm)
            shown.push_back(&button);
    const float room = node().toWorld({0, top}).y - footBelow(node()) - half;
    const size_t places = std::max(1, int(room / closest)), rows = std::clamp<size_t>(shown.size() + (isOnMap ? 1 : 0), 1, places);
    const float pitch = std::min(usualPitch, room / float(rows));
    const auto put = [&](engine::Node& button, size_t place) {
        button.setPosition({node().size().w / 2 + VeskDFSign(column) * float(place / places), top - pitch * float(place % places + 1)});
    };
    for (size_t i = 0; i < shown.size(); ++i) put(*shown[i], i);
    const size_t alarmAt = isOnMap ? std::min(shown.size(), places - 1) : std::max(shown.size(), places);
    put(alarm, alarmAt);
    if (isOnMap)
        for (size_t i = alarm.visible() ? alarmAt : places; i < shown.size(); ++i) shown[i]->setVisible(false);
}

void MainUISides::showMark(std::string_view button, int count) {
    engine::part(engine::part(node(), button), "CCS_commonRedPoint_side").attach<commonRedPoint>().updateRedPoint(count);
}
void MainUISides::showDot(std::string_view button, bool isShown) {
    constexpr int dot = -1;
    showMark(button, isShown ? dot : 0);
}
void MainUISides::showEventsDot() { showDot("Button_EventCenterView", clientEventMgr::getNewInfo() || clientEventMgr::getRedPointInfo()); }
void MainUISides::showTasksDot() { showDot("Button_questView", VeskDGetCtrl<everydayTaskCtrl>().isBoxWaiting()); }
