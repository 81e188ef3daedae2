#include "screens/daily/tasks/dailyAwardItem.h"

#include "base/constants/wholeDefineTask.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/input/touch.h"
#include "screens/daily/tasks/dailyAwardItemDetail.h"
#include "screens/daily/tasks/dailyAwardPassView.h"
#include "state/alliance/allianceHelp.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/army/armyCtrl.h"
#include "state/city/buildLogic.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/research/technologyCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonProgressBar.h"

REGISTER_VIEW(dailyAwardItem)

everydayTaskRead::Look lookOf(const EverydayTask& task) {
    return everydayTaskRead::getDailyRewardData(VeskDGetCtrl<everydayTaskCtrl>().getIndexById(task.everydayTaskID));
}

/// Why nothing could be done now where its way leads.
static std::string obstacleTo(int64_t everydayTaskID) {
    namespace daily = gEverydayTaskType;
    const bool isAlone = !VeskDGetCtrl<allianceMgr>().getOwnAid();  // what is done with allies then leads to them
    switch (everydayTaskID) {
        case daily::UPGRADE_BUILD:
            return buildLogic::worksWaiting().empty() ? i18n("common_text_noWork") : "";
        case daily::RESEARCH_TECHNOLOGY: {
            const auto& college = VeskDGetCtrl<technologyCtrl>();
            const bool mayResearch = college.studyingTechnology() || !college.getRecommendTech().empty() || !college.isCollegeTooLow();
            return mayResearch ? "" : i18n("Technology_text_02");
        }
        case daily::CURE_SOLDIER:
            return VeskDGetCtrl<armyCtrl>().whyNoneToHeal();
        case daily::ALLIANCE_HELP:
            return isAlone || VeskDGetCtrl<allianceHelp>().getIsCanHelp() ? "" : i18n("common_text_578");
        case daily::ARMY_HELP:
            return isAlone || VeskDGetCtrl<kingdomMapCtrl>().getAllyToReinforce() ? "" : i18n("newplayer_text_noAlly");
        case daily::ALLIANCE_DONATE: {
            const int64_t wait = VeskDGetCtrl<memberMgr>().getWaitToDonate();
            return wait ? i18n("common_text_654", {{"time", durationInWords(wait)}}) : "";
        }
        default:
            return "";
    }
}

static void goToTask(int64_t everydayTaskID) {
    VeskDPlaySound();
    if (const std::string obstacle = obstacleTo(everydayTaskID); !obstacle.empty()) return VeskDShowMsgTip(obstacle);
    VeskDRemoveAllPanelFromManager();  // first: the way to some tasks is a screen
    const auto jump = everydayTaskRead::getJumpData(everydayTaskID);
    mildGuideManager::starMildByEverydayTaskID(int(everydayTaskID), jump ? engine::Value{{"jumpType", jump->jumpType}} : engine::Value{});
}

void showWayToTask(engine::Button& go, int64_t everydayTaskID) {
    go.setBright(obstacleTo(everydayTaskID).empty());
    go.onClick([everydayTaskID] { goToTask(everydayTaskID); });
}

dailyAwardItem::dailyAwardItem(engine::Body body) : baseView(furnished(std::move(body), "dailyAwardItem")) {
    engine::Node& area = child("Image_row");
    engine::onTap(area, [this](engine::Touch&) { openDetail(); });
    engine::setTouch(area, engine::Touch::Pass);
    pass_.getBtnInstance().onClick([this] { offerPass(); });
    pass_.setTitleFontSize(dailyAwardPassView::titleSize);
}

void dailyAwardItem::initWithData(const EverydayTask& task, bool isReduce) {
    constexpr auto numberColour = engine::Colour::hex(0x416e36), wordsColour = engine::Colour::hex(0x460f00);
    task_ = task;
    isReduce_ = isReduce;
    const auto itemInfo = lookOf(task);
    child<engine::Image>("Image_icon").setFrame(itemInfo.image);
    child<engine::Text>("Text_name").setText(i18n(itemInfo.name));
    child<engine::Text>("Text_points").setText(std::to_string(task.point * task.limitTime));
    child<engine::Text>("richText")
        .setMarkup(i18n_html("common_text_4457", {{"num", task.point, {.colour = numberColour}}}, {.colour = wordsColour}));
    widget<commonProgressBar>("CCS_commonProgressBar_bar").setProgressDate({double(task.limitTime), double(task.count)});

    const bool isDone = task.per >= 1, offersPass = !isDone && !isReduce;
    child<engine::Image>("Image_row").setFrame(isDone ? "frame_rw_cell_02.png" : "frame_rw_cell_01.png");
    child("Node_done").setVisible(isDone);
    go_.setVisible(!isDone && isReduce);
    showWayToTask(go_, task.everydayTaskID);
    child("Text_noPass").setVisible(offersPass && !task.isCanPass);
    pass_.node().setVisible(offersPass && task.isCanPass);
    if (pass_.node().visible()) pass_.initData({.title = i18n("Actpass_text_04"), .gold = needNum(), .icon = dailyAwardPassView::passIcon});
}

void dailyAwardItem::openDetail() {
    if (!isReduce_) return;
    VeskDPlaySound();
    const auto detail = engine::create<dailyAwardItemDetail>();
    detail->initWithData(task_);
    detail->show();
}

void dailyAwardItem::offerPass() {
    VeskDPlaySound();
    const auto question = engine::create<dailyAwardPassView>();
    question->askFor(task_.type, needNum());
    question->show();
}
