#include "screens/alliance/allianceMainScroll.h"

#include "base/constants/activityDef.h"
#include "base/constants/allianceMenuDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/activities.h"
#include "base/records/territory.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceLogSingle.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/allianceMenuSingle.h"
#include "screens/alliance/logLine.h"
#include "screens/alliance/menuEntries.h"
#include "screens/alliance/menuFeature.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceLog.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceMainScroll)

namespace {
constexpr int menuEntrance = 3;  // to an activity, as analytics count it
enum LogRowKind { entryRow, dayRow };

const std::vector<AllianceLogDay>& ownLog() { return VeskDGetCtrl<allianceLog>().getLogList(); }

/// True, and told, while he is away for the conquest war.
bool refusesMigrant() {
    if (!VeskDGetCtrl<conquestWarCtrl>().isPlayerConquestWarMigration()) return false;
    allianceManners::refuse(i18n("common_text_2166"));
    return true;
}
}  // namespace

allianceMainScroll::allianceMainScroll(engine::Body body)
    : baseView(furnished(std::move(body), "allianceMainScroll")),
      more_(log_, child<engine::Text>("Text_notice"), {.top = 0, .bottom = 30, .line = 60}, [this] {
          feed_.loadPage();
          refreshLog(engine::ScrollView::Hold::Top);
      }) {
    log_.setSource(logSource());
    onPress(closeLog_, [this] { showMenu(); });
    if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) return;
    showMenu();
    VeskDGetCtrl<allianceLog>().reqAllianceLogData();
    VeskDShowLoading(&menu_);
}

allianceMainScroll::~allianceMainScroll() = default;

void allianceMainScroll::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_GET_LOG_SUCCESS>(this, [this](auto&) { logArrived(); });
    const auto mergeNewest = [this](auto&) {
        if (hasLog_) feed_.mergeNewest(ownLog()), logChanged();
        if (isMainScrollShow_) initMenuOnScroll();  // what was done may count there
    };
    VeskDAddMessage<MESSAGE_ALLIACNE_LOG_ADD_SUCCESS, MESSAGE_ALLIACNE_NOTICE_CHANGE_SUCCESS>(this, mergeNewest);
    VeskDAddMessage<MESSAGE_ALLIANCE_GUIDE_UPDATE>(this, [this](auto&) { initGuideMail(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILDING_CHANGE>(this, [this](auto& change) {
        if (change.bid == gAllianceBuilding::ALTAR && isMainScrollShow_) initMenuOnScroll();
    });
    VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto& change) {
        const bool isMobilization = !change.eventID || change.eventID == gActivityTimeActivityID::ALLIANCE_MOBILIZATION_ACTIVITY;
        if (isMobilization && isMainScrollShow_) initMenuOnScroll();
    });
}

void allianceMainScroll::fitToScreen() {
    constexpr float aroundMenu = 420, aroundLog = 400;
    menu_.setSize({640, engine::screenSize().h - aroundMenu});
    log_.setSize({640, engine::screenSize().h - aroundLog});
    if (isMainScrollShow_) placeMenu();
}

bool allianceMainScroll::takesBack() {
    if (isMainScrollShow_) return false;
    showMenu();
    return true;
}

void allianceMainScroll::setMode(bool isMenu) {
    isMainScrollShow_ = isMenu;
    menu_.setVisible(isMenu);
    log_.setVisible(!isMenu);
    closeLog_.setVisible(!isMenu);
    handle_(isMenu);
}

// --- The menu

void allianceMainScroll::showMenu() {
    setMode(true);
    initMenuOnScroll();
    menu_.scrollTo(engine::ScrollView::Edge::Top);
}

void allianceMainScroll::initMenuOnScroll() {
    size_t position = 0;
    for (int type = ALLIANCE_MAIN_MENU_TYPE::LOG; type <= ALLIANCE_MAIN_MENU_TYPE::ACTIVE; ++type) {
        if (!isAllianceMenuShown(type)) continue;
        if (position == tableMainSingle.size()) {
            tableMainSingle.push_back(&menu_.content().add(engine::create<allianceMenuSingle>()));
            tableMainSingle.back()->setTouchEventCallBack([this](int tapped) { menuCallBack(tapped); });
        }
        tableMainSingle[position++]->initData(type);
    }
    removeEntriesFrom(position);
    showNewestEntry();
    initGuideMail();
}

void allianceMainScroll::showNewestEntry() {
    if (!ownLog().empty()) tableMainSingle.front()->updateLogData(*ownLog().front().data.front(), ownLog().front().key, true);
    placeMenu();
}

void allianceMainScroll::removeEntriesFrom(size_t position) {
    for (; tableMainSingle.size() > position; tableMainSingle.pop_back()) tableMainSingle.back()->node().remove();
}

/// The log's entry across the top, the others in pairs.
void allianceMainScroll::placeMenu() {
    constexpr float gap = 20, side = 18;
    if (tableMainSingle.size() < 2) return;
    const float headHeight = tableMainSingle.front()->getSingleH() + gap;
    const engine::Size cell = tableMainSingle.back()->nodeTouch.size();
    const float height = std::max(menu_.size().h, headHeight + cell.h * float(tableMainSingle.size() / 2) + gap);
    menu_.setContentSize({640, height}, engine::ScrollView::Hold::Top);
    for (size_t i = 0; i < tableMainSingle.size(); ++i) {
        const float x = i % 2 ? 640 - side - cell.w / 2 : side + cell.w / 2;
        engine::Node& entry = tableMainSingle[i]->node();
        entry.setAnchor({0.5f, 1});
        entry.setPosition(i == 0 ? engine::Vec2(320, height)
                                 : engine::Vec2(VeskDFPosX(x), height - headHeight - cell.h * float((i - 1) / 2)));
    }
}

void allianceMainScroll::initGuideMail() {
    for (const auto& entry : tableMainSingle) entry->showGuideMail(AllianceMenuFeature::of(entry->singleType).hasGuideMail());
}

void allianceMainScroll::menuCallBack(int type) {
    using namespace ALLIANCE_MAIN_MENU_TYPE;
    userSDKManager::report2firebase("reportAlliance");
    if ((type == BUILD || type == STOREHOUSE || type == ACTIVE || type == HUNT) && !pyramidWarltCtrl::checkPwXianXiaSai()) return;
    switch (type) {
        case LOG:
            if (asksForNotice()) return void(VeskDOpenPanel("allianceChangeNoticeView"));
            return showLog();
        case MESSAGE:
            return VeskDCreateAllianceChatView(VeskDGetCtrl<allianceMgr>().getOwnAid());
        case STOREHOUSE:
            return openTreasure();
        case ALLIANCE_TASK:
            return void(clientEventMgr::singleClickEvent(gActivityTimeActivityID::ALLIANCE_MOBILIZATION_ACTIVITY, menuEntrance));
        case HUNT:
            if (VeskDGetCastleLv() >= ALLIANCE_HUNT_CASTLE_LV_MIN) break;
            return VeskDShowMsgTip(i18n("common_text_1795", {{"num", ALLIANCE_HUNT_CASTLE_LV_MIN}}));
        case ALLIANCE_WAREHOUSE:
            if (refusesMigrant()) return;
            break;
    }
    if (const std::string_view screen = AllianceMenuFeature::of(type).screen(); !screen.empty()) VeskDOpenPanel(screen);
}

void allianceMainScroll::openTreasure() {
    if (VeskDGetBuildLv(BUILDID::DEPOT) < DEPOT_LV_ALLIANCE_TRRASURE) {
        VeskDRemoveAllPanelFromManager();
        mildGuideManager::starToUpgrade(BUILDID::DEPOT);
        VeskDShowMsgTip(i18n("allitreas_text_03"));
    } else if (!refusesMigrant()) {
        VeskDOpenPanel(allianceMenuEntry(ALLIANCE_MAIN_MENU_TYPE::STOREHOUSE).screen);
        userSDKManager::logEvent(gSDKDef::TDonEvent::click_alliance_treasure, {{"position", 2}});
    }
}

// --- The log

void allianceMainScroll::showLog() {
    removeEntriesFrom(0);
    setMode(false);
    if (hasLog_) refreshLog(engine::ScrollView::Hold::Start);
    else VeskDAskForPage(log_, [] { VeskDGetCtrl<allianceLog>().reqAllianceLogData(); });
}

engine::ListSource allianceMainScroll::logSource() {
    return {.count = [this] { return feed_.loaded(); },
            .id = [this](int index) { return feed_.at(index).id; },
            .kind = [this](int index) -> int { return feed_.at(index).log ? entryRow : dayRow; },
            .measure = [this](int index) { return measure(feed_.at(index)); },
            .make = [this](int kind) -> engine::Ref<engine::Node> {
                if (kind == dayRow) return makeCell<allianceLogTimeSingle>();
                const auto row = engine::create<allianceLogSingle>();
                row->setTouchEventCallBack([this](const AllianceLog& entry) { logCallBack(entry); });
                return &row->node();
            },
            .fill =
                [this](engine::Node& row, int index) {
                    const LogFeed::Item& item = feed_.at(index);
                    if (item.log) row.attach<allianceLogSingle>().initData(*item.log);
                    else row.attach<allianceLogTimeSingle>().initData(item.time);
                }};
}

engine::Size allianceMainScroll::measure(LogFeed::Item& item) {
    if (item.itemH == 0) {
        if (!measuredRow_) measuredRow_ = engine::create<allianceLogSingle>(), measuredHeader_ = engine::create<allianceLogTimeSingle>();
        if (item.log) measuredRow_->initData(*item.log);
        item.itemH = item.log ? measuredRow_->getSingleH() : measuredHeader_->getSingleH();
    }
    return {640, item.itemH};
}

void allianceMainScroll::logArrived() {
    hasLog_ = true;
    feed_.reset(ownLog());
    logChanged();
    VeskDCloseLoading(&menu_);
}

/// Who reads the newest sees the log grow; who reads further down keeps his place.
void allianceMainScroll::logChanged() {
    const bool readsNewest = isMainScrollShow_ || log_.firstVisible() <= 0;
    if (!isMainScrollShow_ || log_.isFilled()) refreshLog(readsNewest ? engine::ScrollView::Hold::Start : engine::ScrollView::Hold::Top);
    if (isMainScrollShow_) showNewestEntry();
}

void allianceMainScroll::refreshLog(engine::ScrollView::Hold hold) {
    more_.setMore(feed_.hasMore());
    log_.refresh(hold);
}

void allianceMainScroll::logCallBack(const AllianceLog& entry) {
    using namespace gALogType;
    switch (entry.tp) {
        case CITY_PLUNDER:
        case RES_POINT_PLUNDER:
        case ALLIANCE_BUILD_BE_ATTACKED:
        case ALLIANCE_BUILD_BE_MASSED:
        case SET_BUILDING:
        case ALLIANCE_BEAST_CALL:
        case ALLIANCE_TRIAL_BEAST:
        case ALLIANCE_KILL_BEAST:
            if (entry.pos && VeskDGotoPlaceAtHome(*entry.pos)) VeskDRemoveAllPanelFromManager();
            break;
        case TECHNOLOGY_REACH:
            showMenu();
            VeskDOpenPanel("allianceScienceView", {{"tech", entry.tech}});
            break;
        case NOTICE:
            if (allianceDesRead::checkRank(gAllianceRank::R4)) VeskDOpenPanel("allianceChangeNoticeView");
            break;
        case ADD_ALLIANCE_BWLIST:
        case DEL_ALLIANE_BWLIST:
            if (allianceDesRead::checkRank(gAllianceRank::R4)) VeskDOpenPanel("allianceBlackWhiteView");
            break;
    }
}
