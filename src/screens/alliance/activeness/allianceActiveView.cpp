#include "screens/alliance/activeness/allianceActiveView.h"

#include "base/chance.h"
#include "base/constants/allianceMenuDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/activeness/allianceActiveSingle.h"
#include "screens/alliance/activeness/allianceActiveStageBox.h"
#include "screens/alliance/activeness/levelBar.h"
#include "screens/alliance/menuFeature.h"
#include "state/alliance/activeness/allianceActiveCtrl.h"
#include "state/alliance/allianceMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/follow.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/openers.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceActiveView)

using engine::Text;

namespace {
allianceActiveCtrl& activenessState() { return VeskDGetCtrl<allianceActiveCtrl>(); }

const AllianceMenuFeature activenessEntry(ALLIANCE_MAIN_MENU_TYPE::ACTIVE,
                                          {.count = [] { return activenessState().getCanReceiveTaskNum(); },
                                           .secondLine =
                                               [] {
                                                   return i18n("common_text_2567", {{"lv", activenessState().getActiveLevel()}});
                                               },
                                           .cooling = [] { return activenessState().getJoinAllianceTime(); }});

/// The alliance's points, and how many have taken each task.
std::vector<int64_t> othersWork() {
    std::vector<int64_t> figures{activenessState().getActivePoint()};
    for (const ActiveTask& task : activenessState().getCurPublishList())
        figures.push_back(activenessState().getTaskAcceptCount(task.index));
    return figures;
}
}  // namespace

allianceActiveView::allianceActiveView() : basePanel("allianceActiveView") {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_node");
    title.setTitle(i18n("alliance_text_21"));
    title.setBtnHelpClickCallBack([] {
        VeskDPlaySound();
        VeskDShowFixWindow(i18n("alliance_title_02"), {i18n("alliance_text_37")});
    });
    child<Text>("Text_active").setText(i18n("alliance_text_22"));
    child<Text>("Text_None").setText(i18n("alliance_text_31"));
    onPress(child<engine::Button>("Button_level"), [] { VeskDOpenPanel("allianceActiveLevelView"); });
    auto& rank = child<engine::Button>("Button_Rank");
    rank.setTitle(i18n("alliance_active_text_001"));
    VeskDAutoSizeButtonText(rank, engine::Size{115, 37});
    rank.onClick([] { VeskDOpenPanel("allianceActiveRankView"); });
    onPress(log_, [] { VeskDOpenPanel("allianceActiveLogView"); });
    onPress(contact_, [this] { contactLord(); });
    publishTab_.onClick([this] { chooseTab(Published, true); });
    todayTab_.onClick([this] { chooseTab(Offers, true); });
    engine::part<Text>(publishTab_, "Text_name").setText(i18n("alliance_title_06"));
    engine::part<Text>(todayTab_, "Text_name").setText(i18n("alliance_title_05"));
    hasTask_ = activenessState().isHaveDoingTask();
    fixView();
    initBox();
}

void allianceActiveView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_ACTIVE_TASK_UPDATE>(this, [this](auto&) { updateTask(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_ACTIVE_OFFICE_UPDATE>(this, [this](auto&) { fixView(); });
}

void allianceActiveView::onEnterOther() {
    basePanel::onEnterOther();
    VeskDFollow(id(), othersWork, [this] { updateTask(); });
}

void allianceActiveView::fitToScreen() {
    constexpr float besideForOfficers = 467, besideForMembers = 427;
    const float height = engine::screenSize().h - (isManager_ ? besideForOfficers : besideForMembers);
    list_.setSize({list_.size().w, height});
    none_.setPosition({none_.position().x, list_.position().y + height / 2});
}

// --- Who sees what

void allianceActiveView::fixView() {
    isManager_ = activenessState().isOfficer();
    manager_.setVisible(isManager_);
    fitToScreen();
    chooseTab(isManager_ ? Offers : Published, false);
}

void allianceActiveView::chooseTab(Tab tab, bool isTap) {
    constexpr engine::Colour chosen = colours::value, other = colours::quiet;
    mIndex_ = tab;
    if (isTap) VeskDPlaySound();
    const engine::Node& under = tab == Published ? publishTab_ : todayTab_;
    select_.setPosition({under.position().x, select_.position().y});
    engine::part<Text>(publishTab_, "Text_name").setColour(tab == Published ? chosen : other);
    engine::part<Text>(todayTab_, "Text_name").setColour(tab == Offers ? chosen : other);
    contact_.setTitle(i18n(isManager_ && tab == Published ? "alliance_btn_01" : "common_text_179"));
    setStaticData();
    showList(true);
    showRedPoint();
}

void allianceActiveView::showList(bool fromTop) {
    const bool isPublish = mIndex_ == Offers;
    std::vector<allianceActiveSingle::Row> rows;
    for (ActiveTask& task : isPublish ? activenessState().getCurShowList() : activenessState().getCurPublishList())
        rows.push_back({std::move(task), isPublish});
    none_.setVisible(!isPublish && rows.empty());
    auto& list = list_.attach<commonAutoScrollList>();
    list.updateScrollView<allianceActiveSingle>({640, 160}, std::move(rows));
    if (fromTop) list.jumpIndexToTop();
}

// --- What stands above the list

void allianceActiveView::setStaticData() {
    constexpr float gap = 30;
    const bool countsPublished = isManager_ && mIndex_ == Offers;
    published_.setText(countsPublished ? i18n("alliance_text_27",
                                              {{"num", activenessState().getCurPublishNum()}, {"max", ALLIANCE_ACTIVE_MAX_PUBLISH_NUM}})
                                       : i18n("alliance_text_30", {{"num", activenessState().getMyTodayAcceptNum()},
                                                                   {"max", ALLIANCE_ACTIVE_PERSON_DAILY_MAX_ACCEPT_NUM}}));
    log_.setVisible(countsPublished);
    log_.setPosition({published_.position().x + VeskDFSign(-(published_.size().w / 2 + gap)), log_.position().y});
    child<Text>("Text_boxTip").setText(i18n("alliance_title_04", {{"num", activenessState().getActiveTodayPoint()}}));

    showActiveLevel(child<Text>("Font_level"), child<engine::ProgressBar>("LoadingBar_barLv"), child<Text>("Text_lvBar"));
}

void allianceActiveView::showRedPoint() {
    const int count = isManager_ ? activenessState().getCanReceiveTaskNum() : 0;
    engine::part(publishTab_, "Sprite_red").setVisible(count > 0);
    engine::part<Text>(publishTab_, "Text_num").setText(std::to_string(count));
}

void allianceActiveView::initBox() {
    constexpr float place = 440, firstBox = 410, alongBar = 400;
    const auto [all, open, paid] = activenessState().getBoxesToday();
    const auto& boxes = all.boxes;
    const std::vector<double> goals(all.activeNums.begin(), all.activeNums.end());
    const double reached = std::max(double(activenessState().getActiveTodayPoint()), open ? goals[size_t(open) - 1] : 0);
    child<engine::ProgressBar>("LoadingBar_progress").setPercent(float(VeskDGetStagePercent(reached, goals)));
    const float step = alongBar / float(std::max<size_t>(2, boxes.size()) - 1) - 5;
    for (size_t i = 0; i < boxes.size(); ++i) {
        if (i == boxArray_.size()) {
            boxArray_.push_back(engine::create<allianceActiveStageBox>());
            child("Node_progress").add(boxArray_.back(), 1);
        }
        engine::Node& box = boxArray_[i]->node();
        box.setPosition({VeskDFPosX(firstBox - step * float(i), place) - box.size().w / 2, 20});
        boxArray_[i]->initData(boxes[i], int(i) < open, int(i) < paid);
    }
    for (size_t i = 0; i < boxArray_.size(); ++i) boxArray_[i]->node().setVisible(i < boxes.size());
}

void allianceActiveView::updateTask() {
    const bool hadTask = std::exchange(hasTask_, activenessState().isHaveDoingTask());
    showList(hasTask_ && !hadTask);  // what he has just accepted stands first
    setStaticData();
    showRedPoint();
    initBox();
}

void allianceActiveView::contactLord() {
    if (isManager_) return chooseTab(Offers, false);
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    if (!alliance) return;
    if (alliance->leader == chatFunctions::getSelfId()) return VeskDShowMsgTip(i18n("common_text_4265"));
    VeskDCreateChatView(alliance->leader, alliance->leaderName, alliance->abbr);
}
