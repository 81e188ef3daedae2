#include "screens/mainUI/MainUIBottom.h"

#include "base/constants/allianceMenuDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/activities.h"
#include "base/records/alliance.h"
#include "base/records/items.h"
#include "base/records/mainCity.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/menuEntries.h"
#include "screens/alliance/menuFeature.h"
#include "screens/chat/chatMainUIView.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceRelationCtrl.h"
#include "state/alliance/rules/recruiting.h"
#include "state/items/backpackCtrl.h"
#include "state/player/gametop.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/panels/panels.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonRedPoint.h"

REGISTER_VIEW(MainUIBottom)

static bool onMap() { return VeskDCurrentSceneShowView("worldMapView"); }
static bool hasAlliance() { return VeskDGetCtrl<allianceMgr>().getOwnAid() != 0; }
static void openAlliance() { VeskDOpenPanel(hasAlliance() ? "allianceMainView" : "allianceJoinView"); }

/// All that the alliance's screens count: the entries of its menu, who wants to join it and who to be its ally.
static int64_t countInAlliance() {
    if (!hasAlliance()) return 0;
    int64_t sum = applicantsAwaiting(Realm::seen(), gametop::getPlayerID()) + VeskDGetCtrl<allianceRelationCtrl>().getAllyInviteNum();
    for (int type = ALLIANCE_MAIN_MENU_TYPE::BATTLE; type <= ALLIANCE_MAIN_MENU_TYPE::ACTIVE; ++type)
        if (isAllianceMenuShown(type) && isAllianceMenuBright(type)) sum += AllianceMenuFeature::of(type).count();
    return sum;
}

namespace {
struct Way {
    const char* button;
    void (*go)();
    const char* badge = nullptr;
    std::vector<int> news;  // GREEN_POINT_NOTICE_TYPE on which its badge counts again
    int64_t (*count)() = nullptr;
};
using namespace GREEN_POINT_NOTICE_TYPE;
const Way ways[] = {
    {"Button_map",
     [] {
         VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{onMap() ? VIEW_TYPE_CITY : VIEW_TYPE_MAP, {}});
     }},
    {"Button_items",
     [] { VeskDOpenPanel("bagView"); },
     "CCS_commonRedPoint_items",
     {ITEMS},
     [] { return VeskDGetCtrl<backpackCtrl>().getNewItemTotal(); }},
    {"Button_army", [] { VeskDOpenPanel("troopFlagView"); }},
    {"Button_alliance",
     openAlliance,
     "CCS_commonRedPoint_alliance",
     {ALLIANCE, ALLIANCE_HELP, ALLIANCE_WAR, ALLIANCE_BUILD, ALLIANCE_TASK, HUNT, COUNTER_SYS},
     countInAlliance},
    {"Button_messages",
     [] {
         VeskDOpenPanel("chatView", {{"chatChannel", gChatChannel::MAIL}});
     },
     "CCS_commonRedPoint_messages",
     {MAIL},
     [] { return int64_t(gChatMgrs().getMgr<chatCoverMgr>().getTotalNewNum()); }},
};
}  // namespace

MainUIBottom::MainUIBottom(engine::Body body) : baseView(furnished(std::move(body), "MainUIBottom")) {
    engine::setTouch(child("Image_footer"), engine::Touch::Swallow);
    for (const Way& way : ways)
        child<engine::Button>(way.button).onClick([go = way.go] {
            VeskDPlaySound();
            VeskDSendMessage(MESSAGE_MAINCITYVIEW_LEAVE_MOVE_MODE{});
            go();
        });
    widget<chatMainUIView>("CCS_chatMainUIView_chat").initWithData();
}

void MainUIBottom::onMessageListener() {
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto& news) { updateBadge(news.type); });
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE_BYTYPE, MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) { updateBadge(ALLIANCE); });
    // On a battlefield the alliance has other wars, and fewer screens.
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { updateBadge(ALLIANCE); });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { updateBadge(ITEMS); });
    VeskDAddMessage<MESSAGE_MAIL_UI_GET_COVER_BACK, MESSAGE_SERVER_MAIL_VIEW_MAIL_SUCCESS>(this, [this](auto&) { updateBadge(MAIL); });
    VeskDAddMessage<MESSAGE_CHAT_OPEN_UI_ALLIANCE>(this, [](auto&) { openAlliance(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_CURRENT_SHOWVIEW_HIDED>(this,
                                                             [this](auto&) { VeskDCallOnNextFrame(node(), [this] { showWayOut(); }); });
}

void MainUIBottom::onEnterOther() {
    constexpr float everyMinute = 60;
    showWayOut();
    // Allies ask for help at any time, and nothing tells of it.
    VeskDCreateTimerEx(
        id(), [](float) { VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE_BYTYPE{ALLIANCE_MAIN_MENU_TYPE::HELP}); }, everyMinute);
    updateBadge();
}

void MainUIBottom::showWayOut() {
    auto& button = child<engine::Button>("Button_map");
    engine::part<engine::Image>(button, "Image_icon").setFrame(onMap() ? "icon_main_city" : "icon_main_map");
    engine::part<engine::Text>(button, "Text_name").setText(i18n(onMap() ? "mainui_text_city" : "mainui_text_map"));
}

void MainUIBottom::updateBadge(int news) {
    for (const Way& way : ways)
        if (way.badge && (!news || std::ranges::count(way.news, news))) widget<commonRedPoint>(way.badge).updateRedPoint(way.count());
}
