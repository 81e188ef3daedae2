#include "screens/items/treasures/treasureCrystalView.h"

#include "base/constants/wholeDefineEvent.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/items/backpackCtrl.h"
#include "state/items/treasures/fragmentWishes.h"
#include "state/items/treasures/treasureCrystalCtrl.h"
#include "state/items/treasures/treasureCrystalRead.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/tileArea.h"
#include "ui/navigation.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/phone/picturePacks.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(treasureCrystalView)

using engine::Node;

namespace {
constexpr int MAXTASK = 5;
constexpr int64_t REFRESHTIME = 15;              // s before a new task can be changed
constexpr float alone = 271, besideOther = 402;  // where the open button stands
constexpr float showEffectLasts = 113.f / 60;

Tile tileOf(const CrystalTask& task) { return mapSyncUtilClient::serverTOClientPos({task.x, task.y}); }
}  // namespace

treasureCrystalView::treasureCrystalView() : touchBaseView("treasureCrystalView") {
    const std::pair<std::string_view, std::string_view> texts[] = {{"Text_name", "treasure_crystal_title_01"},
                                                                   {"Text_TaskExplain", "treasure_crystal_text_03"},
                                                                   {"Text_Warning", "treasure_crystal_text_12"},
                                                                   {"Text_LastTask", "treasure_crystal_text_32"}};
    for (const auto& [name, key] : texts) child<engine::Text>(name).setText(i18n(key));
    for (const std::string_view hidden : {"Node_TaskSingle", "Image_LastInfo"}) child(hidden).setVisible(false);
    child<engine::Image>("Image_Box").setFrame("icon_crazy_score_rank_gold.png");

    open_.onClick([this] {
        VeskDPlaySound();
        if (status_ == BINDTASK) return gotoTask();
        opening_.ask([this] { VeskDGetCtrl<backpackCtrl>().reqUseItem(itemID_, 1, {.time = limitedTime_}); },
                     [this](bool accepted) {
                         VeskDCloseLoading(&node());
                         if (accepted) playShowEffect();
                     });
        if (opening_.isOpen()) VeskDShowLoading(&node());
    });
    refresh_.onClick([this] { askForAnother(); });
    refresh_.setVisible(false);
    timerLabel& pause = VeskDCreateTimerLabel(refreshTime_);
    pause.setTimeLast([](const std::string& time, double) { return i18n("common_text_911") + "\n" + time; });
    pause.setTimeEndListener([this] { refreshTimeEnd(true); });
    refreshTimeEnd(false);
    timerLabel& left = VeskDCreateTimerLabel(leftTime_);
    left.setTimeLast([](const std::string& time, double) { return i18n("common_text_766", {{"time", time}}); });
    left.setTimeEndListener([this] {
        VeskDShowMsgTip(i18n("treasure_crystal_text_over"));
        closePanel();
    });
    engine::onTap(task_, [this](engine::Touch& touch) {
        VeskDPlaySound();
        const auto link = task_.hit(touch.point);
        if (link && link->name == "posXY") gotoTask();
    });

    if (VeskDIsFileExistByKey("treasureCrystal")) loadImages({"Common/treasureCrystal.plist"});
    mark_ = VeskDCreatAnimation("treasureTaskEffect");
    stages_.add(mark_, 10);
    showEffect_ = VeskDCreatAnimation("treasureCrystalShowEffect", false);
    showEffect_->setVisible(false);
    node().add(showEffect_, 999);
    for (Node* effect : {mark_.get(), showEffect_.get()}) VeskDMixtureGLONEByParent(*effect);
    VeskDMixtureGLONE(engine::part(*showEffect_, "G_dh_xunbaoshuij_01_3"));
}

void treasureCrystalView::open(const engine::Value& record) {
    BagItem copy;
    if (const int64_t ends = record.value("isInUseLimitedItem", int64_t{0})) copy.isInUseLimitedItem = ends;
    copy.isLimitedItem = record.value("isLimitedItem", serverTime() + 86400);
    setItemData(record.value("id", treasureCrystalRead::firstOf(1)), copy);
}

void treasureCrystalView::onMessageListener() {
    VeskDAddMessage<MESSAGE_TREASURECRYSTAL_REFRESH>(this, [this](auto& news) {
        if (!news.infoData) return (void)judgeClose();
        taskInfo_ = news.infoData;
        limitedTime_ = taskInfo_->taskEndTime;
        status_ = BINDTASK;
        refreshData();
    });
}

void treasureCrystalView::setItemData(ItemId itemID, const BagItem& copy) {
    itemID_ = itemID;
    crystal_.setFrame(itemDesRead::getIcon(itemID));
    status_ = copy.isInUseLimitedItem ? BINDTASK : NOTBIND;
    limitedTime_ = copy.isInUseLimitedItem.value_or(copy.isLimitedItem.value_or(0));
    const auto [lv, quality, next] = treasureCrystalRead::getCrystalConfig(itemID);
    stage_ = std::clamp(lv, 1, MAXTASK);
    child<engine::Text>("Text_Tip").setText(i18n(quality == 1 ? "treasure_crystal_text_04" : "treasure_crystal_text_05"));
    engine::Text& title = child<engine::Text>("Text_TaskName");
    title.setText(i18n("treasure_crystal_text_02", {{"stage", stage_}}));
    taskInfo_ = VeskDGetCtrl<treasureCrystalCtrl>().getTaskInfo(itemID, limitedTime_);
    const float beside = 80 + title.drawnSize().w / 2;
    for (const auto& [name, side] : {std::pair{"Left_Pandect", -1.f}, std::pair{"Right_Pandect", 1.f}})
        child(name).setPosition({title.position().x + side * beside, title.position().y});
    if (judgeClose()) return;
    refreshData();
    initTaskStage();
}

/// Its task has gone. A crystal that isn't open has none to lose.
bool treasureCrystalView::judgeClose() {
    const bool isGone = status_ == BINDTASK && !VeskDGetCtrl<treasureCrystalCtrl>().getTaskInfo(itemID_, limitedTime_);
    if (isGone) closePanel();
    return isGone;
}

void treasureCrystalView::refreshData() {
    const bool isBound = status_ == BINDTASK;
    child("Text_TaskExplain").setVisible(!isBound);
    child("Text_Warning").setVisible(isBound);
    open_.setTitle(i18n(isBound ? "treasure_crystal_btn_01" : "common_text_246_wib"));
    leftTime_.setVisible(isBound);
    fitPart(child("Node_time"), isBound ? leftTime_.size().h + 16 : 0);
    leftTime_.attach<timerLabel>().beginTime(double(limitedTime_ - serverTime()));
    task_.setVisible(isBound);
    if (isBound && taskInfo_) showTask();
}

void treasureCrystalView::showTask() {
    using namespace gTreasureCrystalTaskType;
    static const std::map<int, std::string_view> taskInfoStr = {{KILL_MONSTER, "treasure_crystal_text_07"},
                                                                {RELICS_EXPLOR, "treasure_crystal_text_08"},
                                                                {COLL_FOOD, "treasure_crystal_text_09"},
                                                                {COLL_WOOD, "treasure_crystal_text_10"},
                                                                {COLL_GOLD, "treasure_crystal_text_11"}};
    std::vector<MarkupParameter> parameters{
        {"site", coordinatesText(tileOf(*taskInfo_)), {.colour = colours::value, .underline = true, .link = "posXY"}}};
    if (taskInfo_->taskType != KILL_MONSTER)
        parameters.push_back({"time", VeskDConvertSecondToStringNoDayNoHour(double(taskInfo_->taskAim)), {.colour = colours::value}});
    const auto text = taskInfoStr.find(taskInfo_->taskType);
    if (text != taskInfoStr.end()) task_.setMarkup(i18n_html(text->second, parameters, {.colour = engine::Colour{255, 255, 255}}));

    refresh_.setVisible(true);
    open_.setPosition({besideOther, open_.position().y});
    const int64_t elapsed = std::max<int64_t>(0, serverTime() - taskInfo_->refreshTime);
    refreshTimeEnd(elapsed > REFRESHTIME);
    if (elapsed <= REFRESHTIME) refreshTime_.attach<timerLabel>().beginTime(double(REFRESHTIME - elapsed));
}

void treasureCrystalView::refreshTimeEnd(bool isEnabled) {
    setUsable(refresh_, isEnabled);
    refresh_.setTitle(isEnabled ? i18n("alliance_mobilize_text_10") : "");
    refreshTime_.setVisible(!isEnabled);
}

/// The way from the crystal over all stations to the chest, in the direction of reading.
void treasureCrystalView::initTaskStage() {
    constexpr int chest = MAXTASK + 1;
    constexpr float apart = 70, ahead = 150;
    const float along = VeskDFIsRA() ? -1 : 1;
    const auto placeOf = [&](int place) { return engine::Vec2{along * apart * (float(place) - chest / 2.f), 0}; };
    Node& single = child("Node_TaskSingle");
    crystal_.setPosition(placeOf(0));
    for (int i = 1; i <= MAXTASK; ++i) {
        const auto stage = single.clone();
        stage->name = "stage_" + std::to_string(i);
        stage->setVisible(true);
        stage->setPosition(placeOf(i));
        stage->setOpacity(i > stage_ ? ahead : 255);
        engine::part(*stage, "progressbar_main").setPosition({along * apart / 2, 0});
        engine::part<engine::Image>(*stage, "Task_Status")
            .setFrame(i < stage_    ? "icon_czhl_g.png"
                      : i == stage_ ? "frame_font_0" + std::to_string(stage_) + ".png"
                                    : "icon_challenge_wh.png");
        stages_.add(stage);
    }
    mark_->setPosition(placeOf(stage_) + engine::Vec2{-1, 2});

    Node &box = child("Image_Box"), &banner = child("Image_LastInfo");
    box.setPosition(placeOf(chest));
    if (stage_ < MAXTASK) return;
    const auto shine = VeskDCreatAnimation("treasureBoxEffect");
    VeskDMixtureGLONEByParent(*shine);
    shine->setPosition(placeOf(chest));
    stages_.add(shine, -1);
    banner.setVisible(true);
    banner.setZ(20);
    banner.setScale(3);
    banner.run(engine::scaleTo(0.1f, 1));
}

/// Nothing can be touched meanwhile.
void treasureCrystalView::playShowEffect() {
    constexpr float shade = 204;
    const auto cover = engine::create<engine::Panel>();
    cover->setSize(node().size());
    cover->setBackground({0, 0, 0}, shade);
    engine::setTouch(*cover, engine::Touch::Swallow);
    node().add(cover, 900);
    showEffect_->setPosition({node().size().w / 2, node().size().h / 2});
    engine::part<engine::Image>(*showEffect_, "Sprite_2").setFrame(itemDesRead::getIcon(itemID_));
    showEffect_->setVisible(true);
    if (auto* timeline = showEffect_->timeline()) timeline->play(false);
    cover->run(engine::sequence({engine::delay(showEffectLasts), engine::call([effect = showEffect_, cover = cover.get()] {
                                     effect->setVisible(false);
                                     cover->remove();
                                 })}));
}

void treasureCrystalView::gotoTask() {
    if (VeskDGotoPlaceAtHome(tileOf(taskInfo_.value_or(CrystalTask{})))) VeskDRemoveAllPanelFromManager();
}

void treasureCrystalView::askForAnother() {
    VeskDPlaySound();
    if (taskInfo_ && isSought(Realm::seen(), taskInfo_->objId))
        return VeskDShowMsgTip(i18n(msgNotice::getTipCode(treasureErrors::isSought)));
    VeskDShowMsgBox(i18n("treasure_crystal_text_30"), i18n("common_text_204"), i18n("common_text_185"),
                    [item = itemID_, task = taskInfo_.value_or(CrystalTask{})](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES)
                            VeskDGetCtrl<treasureCrystalCtrl>().sendReqRefresh({item, task.refreshTime, task.objId, task.x, task.y});
                    });
}
