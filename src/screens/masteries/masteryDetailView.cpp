#include "screens/masteries/masteryDetailView.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/queueTypeDef.h"
#include "base/lists.h"
#include "base/prices.h"
#include "base/records/city.h"
#include "base/records/effects.h"
#include "base/records/mainCity.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "screens/masteries/masteryDetailSkillSingle.h"
#include "screens/masteries/masteryJumps.h"
#include "screens/masteries/masteryStarSingle.h"
#include "screens/masteries/masteryUpgradePopView.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/queues/queueCtrl.h"
#include "ui/costs.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonProgressBar.h"

REGISTER_VIEW(masteryDetailView)

using engine::part;
using engine::Text;

masteryDetailView::masteryDetailView() : basePanel("masteryDetailView") {
    auto& title = widget<commonFramTitle>("CCS_commonFramTitle_build");
    title.setTitle(i18n("specialization_text_03"));
    title.setBtnHelpClickCallBack(showMasteryHelp);
    const auto bind = [this](std::string_view name, void (masteryDetailView::*act)()) {
        child<engine::Button>(name).onClick([this, act] {
            VeskDPlaySound();
            (this->*act)();
        });
    };
    bind("Button_upgrade", &masteryDetailView::openUpgrade);
    bind("Button_speedUp", &masteryDetailView::speedUpByItems);
    bind("Button_immed", &masteryDetailView::finishNow);
    bind("Button_cancel", &masteryDetailView::cancelLevelUp);
    bind("Button_go", &masteryDetailView::goToBuilding);
    bind("Image_reset", &masteryDetailView::reset);
    VeskDCreateFireEffectNode(part(child("frame_lace_base_1"), "Node_fire"), part(child("frame_lace_base_2"), "Node_fire"));
    initBuffNode();
}

void masteryDetailView::initBuffNode() {
    engine::Node& first = child("Node_left");
    std::vector<engine::Node*> slots{&first};
    for (const char* place : {"Node_right", "Node_down"}) {
        slots.push_back(&child(place).add(first.clone()));
        slots.back()->setPosition({0, 0});
    }
    for (engine::Node* slot : slots) {
        skills_.push_back(&slot->attach<masteryDetailSkillSingle>());
        skills_.back()->setHandler([this](int64_t buffID) { addStar(buffID); });
    }
}

void masteryDetailView::open(const engine::Value& record) {
    const int64_t bid = record.value("bid", int64_t{BUILDID::COLLEGE}), mid = specializationRead::getMasteryID(bid);
    if (!mid) return refuseRecord("that building has no mastery");
    initData({bid, VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).iid, mid, specializationRead::getMasteryState(bid, mid).state});
}

void masteryDetailView::initData(const Subject& subject) {
    subject_ = subject;
    part<Text>(node(), "Text_buildName").setText(specializationRead::getMasteryName(subject.bid));
    refresh();
}

/// On a low screen the lowest skill stands close below the others, and the star between them is smaller, so that all are seen.
void masteryDetailView::closeGaps(float lack) {
    constexpr float aboveSkills = 37, aboveReset = 10, shrinking = 250, halfStar = 60, halfSkill = 56, usualArrow = 76;
    auto& skills = part(node(), "ScrollView_build");
    const auto lower = [&](const char* name, float from, float by) {
        engine::Node& upper = part(skills, name);
        upper.setPosition({upper.position().x, from - std::max(0.f, by)});
    };
    lower("Node_reset", 444, lack - aboveReset);
    for (const char* upper : {"Node_line", "Node_left", "Node_right", "Node_center"}) lower(upper, 344, lack - aboveSkills);
    lower("Node_down", 166, lack * 0.1f);
    engine::Node &star = part(skills, "Node_center"), &arrow = part(skills, "Sprite_3");
    star.setScale(1 - lack / shrinking);
    const float toSkill = star.position().y - part(skills, "Node_down").position().y - halfSkill;
    arrow.setPosition({arrow.position().x, lack > 0 ? -(halfStar * star.scale().y + toSkill) / 2 : -usualArrow});
    part(skills, "Sprite_6").setVisible(lack <= 0);
}

void masteryDetailView::fitToScreen() {
    constexpr float leastPicture = 462, skillsHeight = 498;
    auto& view = part<engine::ScrollView>(node(), "ScrollView_build");
    const float height = std::min(engine::screenSize().h - leastPicture, skillsHeight);
    view.setSize({view.size().w, height});
    view.setContentSize({view.size().w, height}, engine::ScrollView::Hold::Start);
    closeGaps(skillsHeight - height);  // a view that grows lifts what it holds
    part(node(), "Image_skills").setSize({view.size().w, height});
    engine::Node& heading = part(node(), "Node_heading");
    heading.setPosition({heading.position().x, height});
}

engine::Vec2 masteryDetailView::buildingPlace() const { return part(node(), "Node_stage").toWorld({0, 0}); }

void masteryDetailView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MASTERY_VIEW_REFRESH>(this, [this](auto& change) { refreshed(change); });
    VeskDAddMessage<MESSAGE_BUILD_INFO_UPGRADE>(this, [this](auto&) { refreshData(); });  // the next level needs a building's
    VeskDAddMessage<MESSAGE_EFFECTS_CHANGED>(this, [this](auto&) { refreshState(); });
}

void masteryDetailView::onEnterPanel() { VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = true}, &node()); }

void masteryDetailView::onExitPanel() {
    if (needRecover) VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.offsetType = MAINCITYVIEW_OFFSET_TYPE_RECOVER});
}

void masteryDetailView::closePanel() {
    basePanel::closePanel();
    if (needRecover && subject_.needBack) VeskDOpenPanel("masteryMainView");
}

engine::Node* masteryDetailView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName == "Button_up") return &skills_.front()->upButton();
    return itemName == "Button_close" ? node().find(itemName) : nullptr;
}

// --- What it shows

std::optional<Queue> masteryDetailView::levelUp() const {
    auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::build_mastery);
    return queue && queue->data.bid == subject_.bid ? queue : std::nullopt;
}

void masteryDetailView::refreshed(const MESSAGE_MASTERY_VIEW_REFRESH& change) {
    if (change.mid && change.mid != subject_.mid) return;
    VeskDCloseLoading(&node());
    VeskDRemoveAllAfterPanelFromManager(this, true);
    refresh();
    if (change.name == MasteryChange::SetStar && lastClikBuffID) showStarSet();
    if (change.name == MasteryChange::Reset) showReset();
}

void masteryDetailView::refresh() {
    refreshData();
    refreshState();
    refreshStars();
    refreshBuffNode();
}

void masteryDetailView::refreshData() {
    const auto& city = VeskDGetCtrl<cityCtrl>();
    const int64_t bid = subject_.bid;
    mastery = city.getMasteryByMid(subject_.mid).value_or(Mastery{});
    part<Text>(node(), "Text_buildPower")
        .setText(i18n("common_text_710", {{"power", specializationRead::getMasteryFighting(bid, mastery.lev)}}));
    const int level = city.getBuildMaxLv(specializationRead::getRatedBuilding(bid)).lv;
    part<Text>(node(), "Text_17")
        .setText(i18n("specialization_text_19", {{"Lv1", std::min(level, CASTLE_MAXLV_NOWAR)},  // no mastery asks for a war level
                                                 {"Lv2", specializationRead::getCondBuildingLv(bid, mastery.lev)}}));
}

void masteryDetailView::refreshState() {
    const bool isHighest = mastery.lev >= specializationRead::getMasteryMaxLv(subject_.bid);
    const bool canRise = !isLocked() && !isHighest, isRising = canRise && levelUp();
    part(node(), "Node_unlock").setVisible(isLocked());
    part(node(), "Node_level").setVisible(!isLocked());
    part(node(), "Node_reset").setVisible(!isLocked());
    upgrade_.setVisible(canRise && !isRising);
    progress_.setVisible(isRising);
    refreshBadges(isHighest);
    if (!canRise) return;

    const int64_t seconds = buildLogic::getMasteryUpgradeTime(specializationRead::getCondTime(subject_.bid, mastery.lev + 1));
    part<Text>(upgrade_, "Text_time").setText(VeskDConvertSecondToString(double(seconds)));
    VeskDToCenter(part(upgrade_, "Node_time"), 6, VeskDFIsRA());
    if (!isRising) return;
    if (!progressTimer_) progressTimer_ = VeskdCreateTimer(id(), [this](float) { refreshProgress(); });
    refreshProgress();
    refreshSpeedUp();
}

void masteryDetailView::refreshBadges(bool isHighest) {
    constexpr float withoutButtons = -60;
    part(node(), "Node_level").setPosition({0, isHighest ? withoutButtons : 0});
    current_.setVisible(!isHighest);
    part(node(), "Image_arrow").setVisible(!isHighest);
    currentStar_.initData({.lev = mastery.lev});
    nextStar_.initData({.lev = isHighest ? mastery.lev : mastery.lev + 1});
    next_.setPosition({isHighest ? 0 : -current_.position().x, next_.position().y});
    part<Text>(next_, "Text_8").setText(i18n(isHighest ? "common_text_283" : "common_text_381"));
}

void masteryDetailView::refreshProgress() {
    const auto queue = levelUp();
    if (!queue) return VeskDManagerRemoveTimer(id(), std::exchange(progressTimer_, 0));
    const double total = double(queue->totaltime), left = double(std::max<int64_t>(0, queue->remaining()));
    bar_.setProgressDate({total, total - left});
    part<Text>(bar_.node(), "Text_time").setText(VeskDConvertSecondToString(left));
    part<Text>(finish_, "Text_gold")
        .setText(queueCtrl::isFree(*queue) ? i18n("common_text_049") : formatnumberthousands(queueCtrl::getSpeedUpGold(*queue)));
    VeskDToCenter(part(finish_, "Node_gold"), 6, VeskDFIsRA());
}

void masteryDetailView::refreshSpeedUp() {
    speedUp_.setVisible(hasSpeedUpItems(gQueueTypeDef::build_mastery));
    finish_.setPosition({speedUp_.visible() ? -speedUp_.position().x : 0, finish_.position().y});
}

void masteryDetailView::refreshStars() {
    const bool shines = !isLocked() && mastery.star > 0;
    auto& counter = part<Text>(node(), "Text_5");
    counter.setText(i18n("specialization_text_09") + " (" + std::to_string(mastery.star) + "/" + std::to_string(mastery.lev) + ")");
    counter.setColour(shines ? colours::cream : COLOR3::GREE);
    part<Text>(centre_, "Text_4").setText(std::to_string(mastery.star));
    part<engine::Image>(centre_, "Image_disc").setFrame(shines ? "bg_zzzj4_02.png" : "bg_zzzj4.png");
    part<engine::Image>(centre_, "Image_star").setFrame(shines ? "icon_specialization_07.png" : "icon_specialization_06.png");
    part(centre_, "Node_effect_stars").setVisible(shines);
    runLine(shines);
    child<engine::Button>("Image_reset").setBright(mastery.star < mastery.lev);
}

void masteryDetailView::refreshBuffNode() {
    for (int slot = 1; slot <= specializationRead::skillSlots; ++slot) {
        const int64_t buffID = specializationRead::getMasteryBuffID(subject_.mid, slot);
        skills_[size_t(slot - 1)]->initData({subject_.mid, buffID, mastery.assignedStars[buffID], isLocked(), mastery.star > 0});
    }
}

// --- Motion

/// Light runs from the centre to the skills: over the three inner arrows, then over the three outer ones.
void masteryDetailView::runLine(bool running) {
    constexpr float beat = 0.3f, dim = 125, full = 255;
    if (std::exchange(isLineRunning_, running) == running) return;
    const auto dress = [this](int first, bool isLit, float opacity) {
        for (engine::Node* arrow : line_.findSeries("Sprite_", first, 3)) {
            static_cast<engine::Sprite*>(arrow)->setFrame(isLit ? "frame_zzzj_jt_2.png" : "frame_zzzj_jt.png");
            arrow->setOpacity(opacity);
        }
    };
    const auto rest = [dress] {
        dress(1, false, full);
        dress(4, false, full);
    };
    line_.stopActions();
    rest();
    if (!running) return;
    using namespace engine;
    line_.run(forever(sequence({call(rest), delay(beat), call([dress] { dress(1, true, dim); }), delay(beat),
                                call([dress] { dress(4, true, full); }), delay(beat)})));
}

/// The centre flares, and a star flies to the skill that got it.
void masteryDetailView::showStarSet() {
    using namespace engine;
    const auto* found = findIn(skills_, *lastClikBuffID, &masteryDetailSkillSingle::buffID);
    if (!found) return;
    masteryDetailSkillSingle* const skill = *found;
    Sprite& flare = centre_.add(create<Sprite>("glow"));
    VeskDMixtureGLONE(flare);
    flare.setScale(0.4f);
    flare.run(sequence({together({scaleTo(1, 1.6f).ease(Ease::QuadOut), fadeTo(1, 0)}), removeSelf()}));
    Sprite& star = centre_.add(create<Sprite>("icon_specialization_07.png"));
    const Vec2 goal = centre_.toLocal(skill->node().toWorld({0, 0}));
    star.run(sequence({moveTo(0.3f, goal).ease(Ease::QuadIn), call([skill] { skill->showSetStarEffect(); }),
                       together({scaleTo(0.45f, 2.f), fadeTo(0.45f, 0)}), removeSelf()}));
}

void masteryDetailView::showReset() {
    for (masteryDetailSkillSingle* skill : skills_) skill->showResetEffect();
    VeskDCreateDelayTimer(
        id(), [this] { replayMasteryEffect(part(centre_, "Node_effect_reset")); }, 0.2f);
}

// --- What the player does

void masteryDetailView::addStar(int64_t buffID) {
    const bool isHighest = mastery.lev >= specializationRead::getMasteryMaxLv(subject_.bid);
    if (!mastery.star) return VeskDShowMsgTip(i18n(isHighest ? "specialization_tips_allPlaced" : "specialization_tips_08"));
    if (std::exchange(isStarResting_, true)) return;
    VeskDCreateDelayTimer(
        id(), [this] { isStarResting_ = false; }, 0.1f);
    lastClikBuffID = buffID;
    VeskDGetCtrl<cityCtrl>().sendReqMasteryStars(subject_.mid, buffID);
    VeskDShowLoading(&node());
}

void masteryDetailView::reset() {
    if (mastery.star == mastery.lev) return VeskDShowMsgTip(i18n("specialization_tips_04"));
    const int64_t cost = specializationRead::getResetCost(mastery.lev - mastery.star);
    if (!VeskDEnoughGold(cost)) return;
    VeskDShowMsgBox(i18n("specialization_tips_05") + "\n" + i18n("alliance_mobilize_des_18", {{"num", cost}}), i18n("common_text_204"),
                    i18n("common_text_185"), [weak = engine::WeakRef<masteryDetailView>(this)](int answer, commonPromptBox&) {
                        auto* self = weak.get();
                        if (answer != MSGBOX_CALLBACK_YES || !self) return;
                        VeskDGetCtrl<cityCtrl>().sendReqMasteryReset(self->subject_.mid);
                        VeskDShowLoading(&self->node());
                    });
}

void masteryDetailView::openUpgrade() {
    const auto dialog = engine::create<masteryUpgradePopView>();
    dialog->initData({subject_.bid, subject_.mid, mastery.lev, this});
    dialog->show();
}

void masteryDetailView::speedUpByItems() {
    openSpeedUpItems(gQueueTypeDef::build_mastery, [weak = engine::WeakRef<masteryDetailView>(this)](int) {
        if (auto* self = weak.get()) self->refreshSpeedUp();
    });
}

void masteryDetailView::finishNow() {
    if (const auto queue = levelUp()) VeskDShowSpeedUpBox(*queue, {}, i18n("common_text_765"));
}

void masteryDetailView::cancelLevelUp() {
    VeskDShowMsgBox(i18n("common_text_731"), i18n("common_text_054"), {}, [](int first, commonPromptBox&) {
        if (first != MSGBOX_CALLBACK_YES) return;
        VeskDShowMsgBox(i18n("common_text_736"), i18n("common_text_054"), {}, [](int second, commonPromptBox&) {
            if (second == MSGBOX_CALLBACK_YES) VeskDGetCtrl<queueCtrl>().cancelQueueReq(gQueueTypeDef::build_mastery);
        });
    });
}

void masteryDetailView::goToBuilding() {
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(subject_.bid, subject_.iid);
    if (cell && cell->state == BUILD_STATE::BUILDING)
        return VeskDShowMsgTip(i18n("common_text_753", {{"name", buildDescribeRead::getName(subject_.bid)}}));
    needRecover = false;
    closePanel();
    mainCityFunctions::masteryJumpToBuildUpgrade(subject_.bid, subject_.iid);
}
