#include "screens/guide/chapterTaskList.h"

#include <ranges>

#include "base/constants/gameDefines.h"
#include "base/constants/questDef.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/guide/taskKinds.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(chapterTaskList)

using engine::Node;
using Progress = newPlayerTaskCtrl::Progress;
static constexpr float rowPitch = 78;  // seven fit: a chapter has up to six tasks, and each day one thing that is new

void goToTask(const newPlayerTaskRead::Task& task) {
    engine::Value where{{"what", task.about}, {"level", task.level}};
    if (task.about) where.set("bid", buildLogic::getBuildID(task.about).value_or(task.about));
    mildGuideManager::starMildByNewPlayerQuestID(TaskKind::of(task).way, where);
}

/// "500", or "5m ×2" for two speed-ups of five minutes.
static std::string amountOf(const ItemStack& reward) {
    const std::string figure = itemDesRead::getNumByID(reward.id);
    return figure.empty() ? VeskDConvertNumberWithUnit(double(reward.count)) : figure + " " + timesText(reward.count);
}

/// Icon and amount of each, from where reading starts.
static void showRewards(Node& place, const std::vector<ItemStack>& rewards) {
    constexpr float icon = 34, gap = 18;
    std::vector<Node*> nodes;
    for (const ItemStack& reward : rewards) {
        auto& picture = place.add(engine::create<engine::Image>());
        picture.setFrame(publicRead::getIcon(reward.id));
        picture.setSize({icon, icon});
        auto& amount = place.add(
            VeskDCreateLabel({.text = amountOf(reward), .style = {.size = 17, .colour = colours::value, .bold = true, .outline = 1.3f}}));
        nodes.insert(nodes.end(), {&picture, &amount});
    }
    for (Node* node : nodes) node->setAnchor({0.5f, 0.5f});
    VeskDAlignNodeArrayOnBeginX(0, nodes, VeskDFIsRA(), {4, gap, 4, gap, 4, gap, 4, gap});
}

chapterTaskList::chapterTaskList(engine::Body body) : baseView(furnished(std::move(body), "chapterTaskList")) {
    pattern_.setVisible(false);
    prizeButton_.onClick([this] {
        VeskDPlaySound();
        VeskDGetCtrl<newPlayerTaskCtrl>().getChapterRewardReq(chapter_);
    });
    refresh();
}

float chapterTaskList::shrinkToTasks() {
    const float spare = list_.size().h - rowPitch * float(list_.children().size());
    list_.setPosition(list_.position() - engine::Vec2(0, spare));
    return spare;
}

std::string chapterTaskList::chapterTitle() const { return i18n(newPlayerTaskRead::getChapterTitlePng(chapter_)); }

void chapterTaskList::onMessageListener() {
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto& news) {
        if (news.type == GREEN_POINT_NOTICE_TYPE::QUEST) refresh();
    });
}

void chapterTaskList::refresh() {
    const auto& ctrl = VeskDGetCtrl<newPlayerTaskCtrl>();
    const int64_t current = ctrl.getCurChapterID();
    if (isCurrent_ && current && current != chapter_) {  // it is done: the next one opens with its own picture
        chapterDone_();
        VeskDNewChapterOpen();
        return;
    }
    chapter_ = current ? current : newPlayerTaskRead::chapters().back().id;
    isCurrent_ = current != 0;

    list_.removeChildren();
    const auto tasks = ctrl.getTaskList(chapter_);
    const auto isOwn = [](const Progress& progress) { return !progress.task.day; };
    const auto all = std::ranges::count_if(tasks, isOwn);
    const auto done = std::ranges::count(tasks | std::views::filter(isOwn), gQuestStatus::FINISH, &Progress::state);
    float y = list_.size().h;
    for (const Progress& progress : tasks) addRow(progress, y -= rowPitch);

    showRewardTiles(prizes_, newPlayerTaskRead::getRewardByChapterID(chapter_), {.pitch = {84, 84}, .scale = 0.72f, .fromStart = true});
    count_.setText(isCurrent_ ? i18n("newplayer_text_tasks", {{"done", done}, {"all", all}}) : i18n("newplayer_text_allDone"));
    prizeButton_.setTitle(i18n(isCurrent_ ? "newplayer_text_claim" : "common_text_claimed"));
    setUsable(prizeButton_, ctrl.isChapterDone());
    pointAtNext();
}

void chapterTaskList::addRow(const Progress& progress, float y) {
    const auto& task = progress.task;
    Node& row = list_.add(shownCopy(pattern_));
    row.tag = task.id;
    row.setPosition({list_.size().w / 2, y + rowPitch / 2});
    engine::part<engine::Text>(row, "Text_task").setText(newPlayerTaskRead::getTaskText(task));
    const bool isOver = progress.state == gQuestStatus::FINISH;
    engine::part<engine::Text>(row, "Text_progress")
        .setText(task.count > 1 && !isOver ? formatnumberthousands(progress.current) + "/" + formatnumberthousands(task.count) : "");
    engine::part(row, "Image_done").setVisible(isOver);

    showRewards(engine::part(row, "Node_reward"), task.reward);
    auto& button = engine::part<engine::Button>(row, "Button_go");
    const bool ready = progress.state == gQuestStatus::COMMIT;
    button.setVisible(!isOver);
    button.setFrames(ready ? "btn_green" : "btn_blue");
    button.setTitle(i18n(ready ? "newplayer_text_claim" : "newplayer_text_go"));
    button.onClick([this, progress] { press(progress); });
}

void chapterTaskList::press(const Progress& progress) {
    VeskDPlaySound();
    if (progress.state == gQuestStatus::COMMIT) return VeskDGetCtrl<newPlayerTaskCtrl>().getTaskRewardReq(progress.task.id);
    VeskDRemoveAllPanelFromManager();
    goToTask(progress.task);
}

Node* chapterTaskList::nextButton() const {
    const auto next = VeskDGetCtrl<newPlayerTaskCtrl>().getCurTask();
    const auto row = next ? std::ranges::find(list_.children(), next->task.id, &Node::tag) : list_.children().end();
    return row == list_.children().end() ? nullptr : (*row)->find("Button_go");
}

void chapterTaskList::pointAtNext() {
    constexpr float untilItStands = 0.8f;
    VeskDDelayCallOnce(
        id(), "hand",
        [this] {
            const auto next = [this] { return prizeButton_.enabled() ? &prizeButton_ : nextButton(); };
            if (!VeskDIsGameGuide()) mildGuideManager::drawFingerToTarget(node(), next);
        },
        untilItStands);
}
