#include "screens/alliance/mobilization/allianceMobView.h"

#include <algorithm>

#include "base/constants/activityDef.h"
#include "base/constants/allianceMenuDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/SDKDef.h"
#include "base/records/activities.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/alliance/menuFeature.h"
#include "screens/alliance/mobilization/allianceMobResetView.h"
#include "screens/alliance/mobilization/allianceMobSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/follow.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/allianceCards.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/rankMarks.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceMobView)

using engine::part, engine::Sprite, engine::Text;

namespace {
constexpr int64_t mobilizationId = gActivityTimeActivityID::ALLIANCE_MOBILIZATION_ACTIVITY;
constexpr const char* asker = "mobilization";
playerMobilizationCtrl& mobilization() { return VeskDGetCtrl<playerMobilizationCtrl>(); }

/// In reading order.
void centre(engine::Node& row, float gap = 10) { VeskDToCenter(row, gap, VeskDFIsRA()); }

/// While the points are counted it leads to the result.
const AllianceMenuFeature mobilizationEntry(ALLIANCE_MAIN_MENU_TYPE::ALLIANCE_TASK,
                                            {.count = [] { return int64_t(mobilization().isHaveActived()); },
                                             .isOpen =
                                                 [] {
                                                     using namespace gMobilizationActivityStatus;
                                                     const int status = mobilization().getActivityStatus().status;
                                                     return status == ACTIVITY_OPEN || status == ACTIVITY_CALCULATE;
                                                 }});
}  // namespace

allianceMobView::allianceMobView()
    : basePanel("allianceMobView"),
      tasks_(child("Size_ScrollView_list").attach<commonAutoScrollList>()),
      members_(child("Size_ScrollView_donateList").attach<commonAutoScrollList>()),
      alliances_(child("Size_ScrollView_allianceList").attach<commonAutoScrollList>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("mail_text_417"));
    tasks_.setVisbileShowScale(1.5f, 1.5f);
    onPress(child<engine::Button>("btn_help"), [] { userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_MOBILIZATION); });
    onPress(child<engine::Button>("Button_iconLevel"), [] { VeskDOpenPanel("commonInstruction"); });
    for (const char* rewards : {"Button_chest", "Button_price", "Btn_reward"})
        onPress(child<engine::Button>(rewards), [] { VeskDOpenPanel("allianceMobAwardView"); });
    onPress(child<engine::Button>("Button_board"), [] { VeskDOpenPanel("allianceTaskView"); });
    onPress(child<engine::Button>("Button_refresh"), [this] {
        const auto box = engine::create<allianceMobResetView>();
        box->initData(resetGold_, this);
        box->show();
    });

    child<Text>("Text_level").setText(i18n("alliance_mobilize_text_reached"));
    child<Text>("Text_award").setText(i18n("common_text_2078"));
    child<Text>("Text_myPoint").setText(i18n("common_text_1256", {{"num", ""}}));
    child<Text>("Text_refresh").setText(i18n("common_text_911"));
    for (const char* heads : {"Top_Node_donate", "Top_Node_alliance"}) {
        part<Text>(child(heads), "Text_name").setText(i18n("common_text_264"));
        part<Text>(child(heads), "Text_rank").setText(i18n("common_text_3154"));
    }
    child<Text>("Text_des").setText(i18n("common_text_1764"));
    child<Text>("Text_score").setText(i18n("common_text_1764"));

    engine::onTap(child("Panel_touch_me"), [this](engine::Touch&) { jumpTo(members_, mobilization().getAllianceRankInfo().currank); });
    engine::onTap(child("Panel_touch"), [this](engine::Touch&) { jumpTo(alliances_, mobilization().getGroupRankInfo().currank); });
    engine::onTap(child("Panel_touch_flag"), [this](engine::Touch&) {
        VeskDPlaySound();
        askForAllianceCard(*this, VeskDGetCtrl<allianceMgr>().getOwnAid(), asker);
    });
    const auto shows = [this](Tab tab) { return [this, tab](int, const std::string&) { showTab(tab); }; };
    widget<commonTabBtn>("CCS_commonTabBtn_tab")
        .initView({.tabsetArray = {{.title = i18n("alliance_mobilize_text_04"), .handle = shows(General)},
                                   {.title = i18n("alliance_mobilize_text_05"), .handle = shows(Members)},
                                   {.title = i18n("common_text_1153"), .handle = shows(Alliances)}}});
}

void allianceMobView::fitToScreen() {
    constexpr float aroundTasks = 648, aroundRanks = 316;
    const float height = engine::screenSize().h;
    tasks_.list().setSize({640, height - aroundTasks});
    for (commonAutoScrollList* ranks : {&members_, &alliances_}) ranks->list().setSize({640, height - aroundRanks});
}

void allianceMobView::showHandIn() { child("Image_handIn").setVisible(mobilization().hasTaskToHandIn()); }

void allianceMobView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(this, [this](auto&) { showHandIn(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_COMMIT_BACK>(this, [this](auto&) { refreshGeneral(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_REFRESH>(this, [this](auto& news) { refreshGeneral(news.isReset); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_UPDATE_SCORE>(this, [this](auto&) { showStage(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_USER_INFO_BACK>(this, [this](auto&) { fillMembers(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_RANK_INFO_BACK>(this, [this](auto& answer) {
        fillAlliances();
        const bool isShown = allianceFoot_.visible();  // with the whole group, page after page
        if (answer.hasMore && isShown) mobilization().reqGroupRankInfo(int(mobilization().getGroupRankInfo().rankdata.size()) + 1);
    });
    openAllianceCardsAskedFor(*this, asker);
    onlyDuring([] { return mobilization().getActivityStatus().status == gMobilizationActivityStatus::ACTIVITY_OPEN; });
}

void allianceMobView::onEnterOther() {
    basePanel::onEnterOther();
    VeskDConfigSet(Config::alliance_mobilization, true);
    VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::ALLIANCE});
    VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::ALLIANCE_TASK});
    VeskDSendMessage(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{mobilizationId});
    VeskDFollow(
        id(), [] { return mobilization().getAllianceScore(); }, [this] { showStage(); });
}

void allianceMobView::showTab(Tab tab) {
    constexpr std::pair<Tab, const char*> groups[] = {{General, "general"}, {Members, "donate"}, {Alliances, "alliance"}};
    for (const auto& [shown, name] : groups)
        for (const char* place : {"Top_Node_", "Bottom_Node_"}) child(std::string(place) + name).setVisible(shown == tab);
    if (tab == General) refreshGeneral();
    if (tab == Members) {
        VeskDAskForPage(
            members_.list(), [] { mobilization().reqRankInfo(); }, mobilization().getAllianceRankInfo().rankdata.empty());
        fillMembers();
    }
    if (tab == Alliances) {
        VeskDAskForPage(
            alliances_.list(), [] { mobilization().reqGroupRankInfo(); }, mobilization().getGroupRankInfo().rankdata.empty());
        fillAlliances();
    }
}

// --- The own tasks

void allianceMobView::refreshGeneral(bool isReset) {
    VeskDCloseLoading(&node());
    const auto [isShown, phase, seconds] = mobilization().getShowTime();
    engine::Node& time = child("Node_time");
    time.setVisible(isShown);
    if (isShown) {
        timerLabel& label = VeskDCreateTimerLabel(child<Text>("Text_time"));
        const char* words = phase == gMobilizationActivityStatus::ACTIVITY_PREPAREING ? "common_text_606" : "common_text_607";
        label.setTimeLast([words](const std::string& left, double) { return i18n(words, {{"time", left}}); });
        label.beginTime(double(seconds));
        centre(time);
    }
    showStage();
    child<Text>("Text_point").setText(formatnumberthousands(mobilization().getPersonScore()));
    centre(child("Node_point"));
    resetGold_ = mobilizationltCtrl::getResetGold(mobilization().getAllianceMatchlev(), mobilization().getPersonResetTimes() + 1);
    child<Text>("Text_gold").setText(formatnumberthousands(resetGold_));
    centre(child("Node_gold"), 1);
    showHandIn();
    showTasks(isReset);
}

void allianceMobView::showStage() {
    const int64_t score = mobilization().getAllianceScore();
    const int level = mobilization().getAllianceMatchlev();
    engine::Node& badge = child("Node_iconLevel");
    badge.removeChildren();
    if (const auto animation = VeskDCreatAnimation("animationMobilizationLv0" + std::to_string(level))) badge.add(animation);
    child<Text>("Text_allianceName").setText(i18n(mobilizationltCtrl::getMobilizationNameByLv(level)));
    const auto stage = mobilizationltCtrl::getCurrentStageMax(score, level);
    child<Text>("BitmapFontLabel_level").setText(std::to_string(stage.isLast ? stage.stage : stage.stage - 1));
    centre(child("Node_level"));
    child<Text>("Text_tip").setText(i18n(stage.isLast ? "alliance_mobilize_text_07" : "alliance_mobilize_text_06"));

    constexpr float fullBar = 568, barHeight = 92;
    const auto progress = mobilizationltCtrl::getCurrentStagePercent(score, level);
    const float filled = progress.span ? float(progress.gained) * fullBar / float(progress.span) : 0;
    engine::Node& bar = child("Panel_bar");
    bar.setSize({filled, barHeight});
    engine::Node& filling = child("Image_barFilling");  // the panel only uncovers it
    filling.setPosition({VeskDFIsRA() ? filled - fullBar / 2 : fullBar / 2, barHeight / 2});
    child<Text>("Text_progress").setText(i18n("common_text_155", {{"member", progress.gained}, {"total", progress.span}}));
}

void allianceMobView::showTasks(bool isReset) {
    std::vector<MobilizationTask> tasks = mobilization().getMissionset();
    std::ranges::sort(tasks, {}, [](const MobilizationTask& task) { return std::pair(-task.taskstatus, task.tasktypeid); });
    if (isReset) tasks_.jumpIndexToTop();
    tasks_.setSingleCreate([this] {
        const auto row = engine::create<allianceMobSingle>();
        row->setScreen(*this);
        return engine::Ref(&row->node());
    });
    tasks_.updateScrollView({640, 140}, tasks,
                            [](engine::Node& row, const MobilizationTask& task) { row.attach<allianceMobSingle>().initData(task); });
    if (!isReset) return;
    for (engine::Node* row : tasks_.getAllChildren()) row->attach<allianceMobSingle>().refreshAction();
}

// --- The rankings

/// The own place, at the list's foot.
static void showOwnRank(engine::Node& foot, const char* number, const commonAutoScrollList& ranks, int rank) {
    const bool isUnknown = !rank && VeskDIsUnknown(ranks.list());
    showRankMark(part<Sprite>(foot, "Sprite_index"), part<Text>(foot, number), rank, isUnknown ? "–" : i18n("common_text_3575"));
}

void allianceMobView::fillMembers() {
    const auto& ranking = mobilization().getAllianceRankInfo();
    const int64_t points = mobilization().getPersonScore();
    showOwnRank(memberFoot_, "Text_myRank", members_, points > 0 ? ranking.currank : 0);
    part<Sprite>(memberFoot_, "Sprite_rank").setFrame(allianceDesRead::getIcon(allianceDesRead::getOwnRank()));
    part<Text>(memberFoot_, "Text_myName").setText(VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().nickName);
    part<Text>(memberFoot_, "Text_myNum").setText(formatnumberthousands(points));
    auto& head = part(memberFoot_, "CCS_commonHead_head").attach<commonHead>();
    head.setHeadSprite();
    head.setPlayerID();
    members_.updateScrollView<allianceMobMSingle>({640, 120}, ranking.rankdata);
}

void allianceMobView::fillAlliances() {
    const auto& ranking = mobilization().getGroupRankInfo();
    const int64_t points = mobilization().getAllianceScore();
    showOwnRank(allianceFoot_, "Text_aRank", alliances_, points > 0 ? ranking.currank : 0);
    const Alliance own = VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance());
    allianceDesRead::getFlagWithParticle(own.flag, child("Node_allianceFlag"));
    child<Text>("Text_aName")
        .setText(serviceFunctions::getKingdomFormatName(formatPlayerName(own.abbr, own.name), gametop::getKingdomID()));
    child<Text>("Text_aLordName").setText(i18n("common_text_926", {{"name", own.leaderName}}));
    child<Text>("Text_aNum").setText(formatnumberthousands(points));
    alliances_.setSingleCreate([this] {
        const auto row = engine::create<allianceMobASingle>();
        row->setHandle([this](int64_t aid) { askForAllianceCard(*this, aid, asker); });
        return engine::Ref(&row->node());
    });
    alliances_.updateScrollView({640, 120}, ranking.rankdata, [](engine::Node& row, const MobilizationAllianceRank& alliance) {
        row.attach<allianceMobASingle>().initData(alliance);
    });
}

void allianceMobView::jumpTo(commonAutoScrollList& list, int rank) {
    VeskDPlaySound();
    if (rank > 0) list.jumpIndexToTop(rank - 1);
}
