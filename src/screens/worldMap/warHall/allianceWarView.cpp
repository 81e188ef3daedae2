#include "screens/worldMap/warHall/allianceWarView.h"

#include "base/constants/allianceMenuDef.h"
#include "base/records/seasonalWar.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/menuFeature.h"
#include "screens/city/buildings/cityBuildData.h"
#include "screens/worldMap/marchLists/allianceWarCard.h"
#include "screens/worldMap/warHall/allianceWarSettingView.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"

REGISTER_VIEW(allianceWarView)

using namespace gAllianceQueueClassType;

static constexpr Setting<bool> radianceWar_openWarning{"Game:radianceWar:openWarning~bool", engine::Scope::Player};

namespace {
constexpr float subTabsRoom = 64;
constexpr int tabClasses[] = {pvp, pvp_def, pve};
const AllianceMenuFeature battles(ALLIANCE_MAIN_MENU_TYPE::BATTLE, {.count = [] { return mapCtrl().getHallWarCount(); }});
constexpr std::string_view rallyCard = "allianceWarListRallySingle", singleCard = "allianceWarListSingle";
}  // namespace

allianceWarView::allianceWarView(bool isWar)
    : basePanel("allianceWarView"),
      tabs_(node(), {{"Button_atk", "common_text_008"}, {"Button_def", "common_text_041"}, {"Button_activity", "common_text_835"}},
            [this](int tab) { tabChange(classOfTab(tab)); }),
      window_(scroll_, {.emptyNotice = &notice_, .filterHeader = &header_},
              {.kind = [this](int64_t indexID) { return getQueue(classType_)->getRow(indexID)->isMass ? rallyCard : singleCard; },
               .make = [this](std::string_view kind) -> engine::Ref<engine::Node> {
                   const auto card = VeskDCreatePanel(kind);
                   static_cast<allianceWarCard&>(*card).setScroll(scroll_, *queueRoot_);
                   return &card->node();
               },
               .fill = [](engine::Node& card, int64_t indexID) { card.attached<allianceWarCard>()->initData(indexID); },
               .release = [](engine::Node& card) { card.attached<allianceWarCard>()->resetData(); }}) {
    isHideCurrentSceneView = needCallBack2SDK = true;
    freeImagesOnExit = !VeskDCurrentSceneShowView("worldMapView");

    const auto showSubTab = [this](int classType, const std::string&) {
        classType_ = classType;
        if (!std::exchange(ignoresSubTab_, false)) showRows(classType);
    };
    subTabs_.setChoosePng("btn_secondarybtn_long_01");
    subTabs_.setUnChoosePng("btn_secondarybtn_long_02");
    subTabs_.setUnChooseColor({});
    subTabs_.initView({.unDefaultClick = true,
                       .tabsetArray = {{i18n("common_text_299"), pve, showSubTab}, {i18n("common_text_3869"), pve_moving, showSubTab}}});
    setListShortened(true);
    initQueue(scroll_.size().h, isWar);

    const bool isInTeam = worldMapDefine::isInTeamStatus(), isRadiance = queueRoot_->isWarQueueRoot();
    widget<commonFramTitle>("CCS_commonFramTitle_war")
        .setTitle(i18n(isRadiance ? "brightWar_text_21"
                       : isInTeam ? "free_team_text_47"
                                  : "common_text_047"));
    header_.setVisible(false);
    child<engine::Text>("Text_filer").setText(i18n("commom_text_4300"));
    record_.setTitle(i18n("common_text_285"));
    record_.setVisible(!worldMapDefine::isInNewTrial());
    if (isRadiance) showWarning();
    record_.onClick([this] { recordClicked(); });
    child<engine::Button>("Button_setting").onClick([] {
        VeskDPlaySound();
        const auto settings = engine::create<allianceWarSettingView>();
        settings->setViewType(allianceWarSettingView::WarList);
        settings->show();
    });
    if (!worldMapWarDef::showWarViewActivityTag() || isRadiance) shareRowOfTabs();
    cityBuildData.cleanFighting();
}

/// Where nobody hunts, the two others take the row.
void allianceWarView::shareRowOfTabs() {
    constexpr engine::Size wide{306, 56};
    constexpr float left = 165, right = 475;
    tabs_[2].setVisible(false);
    const float places[] = {right, left};
    for (int i = 0; i < int(std::size(places)); ++i) {
        engine::Button& button = tabs_[i];
        engine::Node& badge = engine::part(button, "Sprite_green");
        const float moved = (wide.w - button.size().w) / 2;
        button.setSize(wide);
        button.setPosition({VeskDFPosX(places[i]), button.position().y});
        badge.setPosition({badge.position().x + (VeskDFIsRA() ? 0 : 2 * moved), badge.position().y});
    }
}

void allianceWarView::open(const engine::Value& record) {
    const int classType = record.value("classType", 0);
    if (const int64_t line = record.value("eventID", int64_t{0}))
        jumpToWarSingle(line, classType ? std::optional(classType) : std::nullopt);
    else if (classType) tabChange(classType);
}

void allianceWarView::initAtlantisWarView() {
    constexpr float titleBar = 60;
    child("CCS_commonFramTitle_war").setVisible(false);
    child("Button_setting").setVisible(false);
    auto& ground = child("Top_Size_Image_bg");
    ground.setSize({ground.size().w, ground.size().h - titleBar});
    scroll_.setSize({scroll_.size().w, scroll_.size().h - titleBar});
    for (engine::Node* below : std::initializer_list<engine::Node*>{&scroll_, &child("Top_Node_tabs")})
        below->setPosition({below->position().x, below->position().y - titleBar});
}

// --- Filling

void allianceWarView::onEnterOther() {
    basePanel::onEnterOther();
    VeskDShowLoading(&node());
    std::vector<std::string> sheets = worldMapDefine::getBossImage();
    sheets.insert(sheets.end(), {"worldMap/worldMapBuilding", "worldMap/worldMapCastle"});
    loadImages(sheets, [this] {
        initData();
        VeskdCreateTimer(id(), [this](float dt) { window_.openTimeUp(dt); });
        addWarBaseMsg(*this);
        VeskDAddMessage<MESSAGE_ALLIACNE_WAR_SETTING>(this, [this](auto& changed) { updateViewBySetting(changed.queueRoot); });
        VeskDAddMessage<MESSAGE_ALLIACNE_WAR_MAIN_REFRESH>(this, [this](auto& reloaded) { updateViewBySetting(reloaded.queueRoot); });
        VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto&) { updateGreen(); });
        VeskDAddMessage<MESSAGE_MAINSCEN_GOTO_FOREG_BACK_GROUD>(this, [this](auto&) { closePanel(); });
        VeskDCloseLoading(&node());
    });
}

void allianceWarView::initData() {
    initQueueData();
    updateGreen();
    if (classType_) {
        tabChange(classType_, true);
        if (jumpTarget_) window_.jumpTo(*std::exchange(jumpTarget_, {}), 200);
        return;
    }
    const auto counts = tabCounts();
    const auto first = std::ranges::find_if(counts, [](int count) { return count > 0; });
    tabChange(first == counts.end() ? pvp : classOfTab(int(first - counts.begin())), true);
}

/// The hunts' tab shows those that form, or those under way while none does.
int allianceWarView::classOfTab(int tab) const {
    const auto has = [this](int classType) { return queueRoot_->getWarHallCountByClassType(classType) > 0; };
    return tabClasses[tab] == pve && !has(pve) && has(pve_moving) ? pve_moving : tabClasses[tab];
}

void allianceWarView::jumpToWarSingle(int64_t eventID, std::optional<int> classType) {
    jumpTarget_ = eventID;
    tabChange(classType.value_or(pvp));
}

// --- Tabs

void allianceWarView::tabChange(int classType, bool force) {
    if (!force && classType == classType_) return;
    tabs_.choose(classType == pvp ? 0 : classType == pvp_def ? 1 : 2);
    setCurClassType(classType);
    showRows(classType_);
}

void allianceWarView::setCurClassType(int classType) {
    const bool isHunt = classType == pve || classType == pve_moving;
    classType_ = classType;
    subTabs_.node().setVisible(isHunt);
    setListShortened(isHunt);
    if (isHunt) {
        ignoresSubTab_ = true;
        subTabs_.clickByTag(classType);
    }
    updateQueueScrollH(scroll_.size().h);
}

void allianceWarView::setListShortened(bool shortened) {
    if (std::exchange(isShortened_, shortened) == shortened) return;
    const float less = shortened ? subTabsRoom : -subTabsRoom;
    scroll_.setSize({scroll_.size().w, scroll_.size().h - less});
    scroll_.setPosition({scroll_.position().x, scroll_.position().y - less});
}

void allianceWarView::showRows(int classType) {
    window_.setData(*getQueue(classType));
    window_.refresh(true);
}

std::array<int, 3> allianceWarView::tabCounts() const {
    return {queueRoot_->getWarHallAttackCount(), queueRoot_->getWarHallDefendCount(), queueRoot_->getWarHallActivityCount()};
}

void allianceWarView::updateGreen() {
    const auto counts = tabCounts();
    const bool isAtPeace = std::ranges::count(counts, 0) == std::ssize(counts);  // else only this tab is empty
    const bool isOfTeam = worldMapDefine::isInTeamStatus() && !queueRoot_->isWarQueueRoot();
    notice_.setText(i18n(!isAtPeace ? "common_text_927" : isOfTeam ? "free_team_text_71" : "common_text_305"));
    for (int tab = 0; const int count : counts) {
        engine::Button& button = tabs_[tab++];
        engine::part(button, "Sprite_green").setVisible(count > 0);
        engine::part<engine::Text>(button, "Text_green").setText(formatnumberthousands(count));
    }
    for (const int classType : {pve, pve_moving})
        subTabs_.setBigRedPointCount(classType, queueRoot_->getWarHallCountByClassType(classType));
}

// --- Changes

void allianceWarView::refreshByData(int classType, const Row* row, bool isDelete) {
    if (classType == classType_) window_.rowsChanged(row && isDelete ? std::optional(row->indexID) : std::nullopt);
}

void allianceWarView::refreshSinggleByData(int classType, const Row& row) {
    engine::Node* card = classType == classType_ ? window_.getRow(row.indexID) : nullptr;
    if (card) card->attached<allianceWarCard>()->updateData(row.indexID);
}

/// All is read again, also for the tabs that don't show: nothing tells them which lines have gone.
void allianceWarView::updateViewBySetting(const QueueRoot* root) {
    if (!isOfOwnRoot(root)) return;
    window_.clearScrollData();
    for (const int classType : {pvp, pve, pvp_def, pve_moving}) getQueue(classType)->clean();
    initQueueData();
    updateGreen();
    window_.refresh();
}

void allianceWarView::fitToScreen() {
    if (!classType_) return;
    updateQueueScrollH(scroll_.size().h);
    updateViewBySetting(queueRoot_);
}

// --- The record, or the warning of the radiance war

void allianceWarView::recordClicked() {
    VeskDPlaySound();
    if (!queueRoot_->isWarQueueRoot()) {
        VeskDOpenPanel("allianceWarHistory");
        return;
    }
    if (!VeskDConfigGet(radianceWar_openWarning).value_or(false)) return switchWarning(true);
    VeskDShowMsgBox(i18n("brightWar_text_114"), i18n("common_text_054"), {},
                    [view = engine::WeakRef<allianceWarView>(this)](int answer, commonPromptBox&) {
                        allianceWarView* open = view.get();
                        if (open && answer == MSGBOX_CALLBACK_YES) open->switchWarning(false);
                    });
}

void allianceWarView::switchWarning(bool on) {
    VeskDConfigSet(radianceWar_openWarning, on);
    showWarning();
    VeskDSendMessage(MESSAGE_SERVER_RADIANCE_WAR_WARNING{});
}
void allianceWarView::showWarning() {
    const bool isOn = VeskDConfigGet(radianceWar_openWarning).value_or(false);
    record_.setTitle(i18n(isOn ? "brightWar_text_146" : "brightWar_text_147"));
}
