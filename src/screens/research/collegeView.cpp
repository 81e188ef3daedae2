#include "screens/research/collegeView.h"

#include "base/constants/exaltedPrivilegeDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/technologyDef.h"
#include "base/lists.h"
#include "base/records/city.h"
#include "base/records/mainCity.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "screens/research/collegeScrollSingle.h"
#include "screens/research/researchParts.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/guide/guideCtrl.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/phone/language.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonEllipseBar.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(collegeView)

static void openResearchDetails(int64_t tid) {
    VeskDPlaySound();
    VeskDOpenPanel("collegeDetailsView", {{"tid", tid}});
}

static void playMotionOf(engine::Node& part, bool loop) {
    if (engine::Timeline* motion = part.timeline()) motion->play(loop);
}

collegeView::collegeView()
    : basePanel("collegeView"),
      badge_(widget<collegeScrollSingle>("CCS_collegeScrollSingle_studying")),
      progress_(timer_.add(engine::create<commonEllipseBar>(), -1)) {
    using namespace TECHNOLOGY_ATTR;
    isHideCurrentSceneView = true;
    VeskDPlaySound("uicontrol", 47);
    progress_.setRadius(280);
    progress_.set3DRotation({-85, 0, 0});  // its front edge towards the viewer, who looks down on it
    progress_.setFrameAnimation();
    badge_.hideNameLv();
    badge_.setTimeVisble(false);
    details_.onClick([this] {
        if (studying_) openResearchDetails(studying_->technologyID);
    });
    for (const std::string_view category : {resource, cityDevelop, hero, anchor, military, special, advancedmilitary, soldier, leader})
        if (technologyltCtrl::tree(category))
            child("Node_front").add(categories_.emplace_back(engine::create<collegeMainSingle>())).initData(category);
    if (VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::TECHNOLOGY_QUEUE))
        layoutRoot()->add(waitingSlot_ = engine::create<collegeWaitSingle>(), 1);
    refresh();
}

void collegeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY>(this, [this](auto&) { refresh(); });
    VeskDAddMessage<MESSAGE_SERVER_LUCKYBLESS_UPDATE>(this, [this](auto&) { showLuckyLine(); });
    VeskDAddMessage<MESSAGE_TECHNOLOGY_WAITQUEUE>(this, [this](auto&) { showWaitingSlot(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>(this, [this](auto&) {
        for (const auto& category : categories_) category->unlock();
    });
}

void collegeView::onEnterPanel() {
    playEntrance();
    VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::TECH_GUIDE);
}

// --- Places

void collegeView::fitToScreen() {
    const float height = engine::screenSize().h;
    const bool isShort = height < 960, isNotched = VeskDIsIPhoneNotchScreen() && height > 1136;
    child("Size_Image_base").setSize({640, std::max(350.f, height - 610)});
    const float belowMiddle = isNotched ? 300 : !isShort ? 230 : waitingSlot_ ? 195 : 220;
    research_.setPosition({research_.position().x, height / 2 - belowMiddle});
    timer_.setPosition(research_.position());
    fitRing();
}

void collegeView::fitRing() {
    struct Ring {
        float radius, raised, scale;
    };
    const float height = engine::screenSize().h;
    const Ring ring = height < 960 ? Ring{180, 100, 0.8f} : height == 960 ? Ring{220, 100, 1} : Ring{240, 120, 1};
    ringRadius_ = ring.radius;
    ring_.setPosition({0, ring.raised});
    child("Node_centrepiece").setScale(ring.scale);
    for (size_t index = 0; index < categories_.size(); ++index) {
        categories_[index]->setScale(ring.scale);
        categories_[index]->node().setPosition(placeOfCategory(index));
    }
}

/// The first two flank the top, the first where reading starts.
engine::Vec2 collegeView::placeOfCategory(size_t index) const {
    const float step = 360 / float(categories_.size());
    return placeOnRing(ringRadius_, -VeskDFSign(step * (float(index) - 0.5f)));
}

void collegeView::playEntrance() {
    playMotionOf(light_, true);
    for (engine::Node* rising : {&ball_, &light_}) rising->run(engine::moveTo(32 / 60.f, {0, 240}));
    for (const char* name : {"CCS_collegeXFTBase_base", "CCS_collegeXFTCenter_center"}) playMotionOf(child(name), false);
    for (size_t index = 0; index < categories_.size(); ++index) categories_[index]->runFadeInAct(placeOfCategory(index));
}

// --- What it shows

void collegeView::refresh() {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_study")
        .setTitle(buildDescribeRead::getNameAndLevel(BUILDID::COLLEGE, VeskDGetBuildLv(BUILDID::COLLEGE)));
    for (const auto& category : categories_) category->unlock();
    studying_ = VeskDGetCtrl<technologyCtrl>().studyingTechnology();
    showRecommendations();
    showResearch();
    showCentrepiece();
}

void collegeView::showRecommendations() {
    const auto recommended = VeskDGetCtrl<technologyCtrl>().getRecommendTech();
    const bool isDone = recommended.empty() && VeskDGetCtrl<technologyCtrl>().isCollegeDone();
    const bool isTooLow = recommended.empty() && VeskDGetCtrl<technologyCtrl>().isCollegeTooLow();
    auto& nothing = engine::part<engine::Text>(idle_, "Text_noRecommend");
    nothing.setVisible(recommended.empty());
    nothing.setText(i18n(isDone ? "Technology_text_allDone" : isTooLow ? "Technology_text_02" : "Technology_text_needsOther"));
    engine::part(idle_, "Text_notice").setVisible(!recommended.empty());  // asks what they shall study
    engine::part(idle_, "Node_title").setVisible(!isDone);
    const auto slots = idle_.findSeries("Node_recommend_", 1, 2);
    for (size_t index = 0; index < slots.size(); ++index) {
        slots[index]->setVisible(index < recommended.size());
        if (slots[index]->visible()) showRecommendation(*slots[index], recommended[index]);
    }
}

void collegeView::showRecommendation(engine::Node& slot, const technologyCtrl::Recommended& entry) {
    using engine::part, engine::Text;
    const int64_t tid = entry.technologyID;
    const collegeDesRead::Title category = collegeDesRead::getTypeTitleIcon(collegeDesRead::getType(tid));
    part<Text>(slot, "Text_typeName").setText(category.title);
    part<Text>(slot, "Text_typeName").setColour(category.color);
    part<Text>(slot, "Text_techName").setText(collegeDesRead::getName(tid));
    part<Text>(slot, "Text_powerAdd").setText(researchPowerLine(tid, entry.currentLevel));
    part<engine::Button>(slot, "Button_study").onClick([tid] { openResearchDetails(tid); });
    auto& badge = part(slot, "CCS_collegeScrollSingle_tech").attach<collegeScrollSingle>();
    badge.hideName();
    badge.initData(tid);
}

void collegeView::showResearch() {
    VeskDManagerRemoveTimer(id(), std::exchange(countdown_, 0));
    showBlocks(studying_.has_value());
    if (!studying_) return;
    badge_.initData(studying_->technologyID);
    engine::part<engine::Text>(research_, "Text_studying").setText(collegeDesRead::getName(studying_->technologyID));
    countdown_ = VeskdCreateTimer(id(), [this](float) { tick(); });
    tick();
}

void collegeView::showBlocks(bool isResearching) {
    idle_.setVisible(!isResearching);
    research_.setVisible(isResearching);
    timer_.setVisible(isResearching);
    showWaitingSlot();
    showLuckyLine();
}

void collegeView::tick() {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::technology_upgrade_queue);
    if (!queue) return;
    const int64_t left = queue->remaining();
    if (left <= 0) {
        VeskDManagerRemoveTimer(id(), std::exchange(countdown_, 0));
        return showBlocks(false);
    }
    time_.setText(VeskDConvertSecondToString(double(left)));
    progress_.setPercent(float(queue->totaltime - left) * 100 / float(queue->totaltime));
}

void collegeView::showWaitingSlot() {
    if (!waitingSlot_) return;
    waitingSlot_->node().setVisible(research_.visible());
    const auto waiting = VeskDGetCtrl<waitQueueCtrl>().getWaitQueueData(gQueueTypeDef::technology_upgrade_queue);
    if (waiting) waitingSlot_->initData(waiting->technologyId);
    else waitingSlot_->setStateFree();
}

void collegeView::showLuckyLine() {
    engine::Node& block = engine::part(node(), "Bottom_Node_lucky");
    showResearchBlessing(engine::part<engine::Text>(block, "Text_lucky"));
    block.setVisible(isResearchBlessed());
    block.setPosition({block.position().x, !research_.visible() ? 0 : waitingSlot_ ? -120 : -170});
}

void collegeView::showCentrepiece() {
    playMotionOf(ball_, studying_.has_value());
    engine::part(ball_, "xuanzhuantai_normal").setVisible(!studying_);
    engine::part(ball_, "xuanzhuantai_studying").setVisible(studying_.has_value());
    for (const auto& category : categories_) category->setEffectVisible(studying_ && studying_->category == category->type);
}

// --- The guide

/// Null until it has come to its place.
engine::Node* collegeView::buttonOfCategory(std::string_view category) const {
    const auto* found = findIn(categories_, category, [](const auto& button) -> std::string_view { return button->type; });
    return found && (*found)->btnStudy.visible() ? &(*found)->btnStudy : nullptr;
}

engine::Node* collegeView::gameGuide_getTarget(std::string_view itemName) {
    if (const auto tid = technologyOfTarget(itemName, "collegeMainSingle")) {
        mildGuideManager::setVariate("collegeMainSingle", {{"collegeType", collegeDesRead::getType(*tid)}});
        return buttonOfCategory(collegeDesRead::getType(*tid));
    }
    if (itemName == "CCS_collegeMainSingle_1") return buttonOfCategory(TECHNOLOGY_ATTR::resource);
    if (itemName != "Button_study") return basePanel::gameGuide_getTarget(itemName);
    mildGuideManager::leadOn("collegeDetailsView", "Button_studying");
    engine::Node* next = studying_ ? &details_ : idle_.find(itemName);
    return next && next->visibleInScene() ? next : nullptr;
}
