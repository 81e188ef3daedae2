#include "screens/army/braveStatue/processSingle.h"

#include "base/constants/buildDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "screens/army/braveStatue/processStudyDetail.h"
#include "state/army/braveStatue/technologyLocalData.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "ui/dialogs/commonLimitBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/effects.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(processSingle)

using engine::part;
using engine::Text;

namespace {
constexpr int secretQuality = 9;  // its crafts stay a secret until the statue has it
constexpr std::string_view studyGlow = "yandu";
}  // namespace

processSingle::processSingle(engine::Body body)
    : baseView(furnished(std::move(body), "processSingle")), countdown_(VeskDCreateTimerLabel(time_)) {
    VeskDMixtureGLONEByParent(effect_);
    countdown_.setTimeEndListener([this] { updateProgress(); });
    btnDetail.setEnabled(false);
    btnDetail.onClick([this] {
        VeskDPlaySound();
        if (isHidden_) leadToStatue(page_.lv);
        else openDetails();
    });
}

void processSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY>(this, [this](auto& change) {
        if (change.technology.contains(technologyID_)) updateProgress();
    });
}

void processSingle::initData(int64_t technologyID, const std::optional<Page>& page) {
    technologyID_ = technologyID;
    page_ = page.value_or(Page{});
    isUnlock_ = technologyLocalData::processOf(technologyID).isUnlock;
    isHidden_ = page_.needQuality == secretQuality && VeskDGetBuildQuality().quality < secretQuality;
    part<engine::Image>(node(), "Image_Warframe").setFrame(isHidden_ ? "icon_lostRuins_quest.png" : collegeDesRead::getIcon(technologyID));
    auto& name = part<Text>(node(), "Text_Warframe_Name");
    name.setText(isHidden_ ? "???" : collegeDesRead::getName(technologyID));
    name.setColour(isHidden_ ? colours::missing : colours::value);
    VeskDManagerRemoveTimerByTarget(id());  // a lock that was about to burst
    if (page_.isRunningAction) hideState();
    else runUnlockAction();
    updateProgress();
}

// --- Lock and glow

void processSingle::showGlow() {
    const std::string_view colour = collegeDesRead::getColorByID(collegeDesRead::getColorID(technologyID_));
    for (const auto& glow : effect_.children())
        if (glow->name != studyGlow) glow->setVisible(isUnlock_ && glow->name == colour);
}

void processSingle::showLock() {
    lock_.setVisible(!isUnlock_);
    restLock();
}

void processSingle::restLock() {
    if (auto* burst = lock_.timeline()) burst->holdAt(0);
    VeskDStopEffectNode(lock_);
}

/// While its page opens all crafts look locked.
void processSingle::hideState() {
    lock_.setVisible(true);
    restLock();
    for (const auto& glow : effect_.children()) glow->setVisible(false);
}

void processSingle::runUnlockAction() {
    constexpr float before = 0.5f, bursting = 1;
    const bool isNew = isUnlock_ && !VeskDConfigGet(Config::processStudyView_unlock, technologyID_).value_or(false);
    if (!isNew) {
        showLock();
        return showGlow();
    }
    VeskDConfigSet(Config::processStudyView_unlock, technologyID_, true);
    lock_.setVisible(true);
    VeskDDelayCallOnce(
        id(), "unlock",
        [this] {
            if (auto* burst = lock_.timeline()) burst->play();
            VeskDResetEffectNode(lock_);
            showGlow();
            VeskDDelayCallOnce(
                id(), "unlocked", [this] { showLock(); }, bursting);
        },
        before);
}

// --- Its level, and the time that its study takes

void processSingle::updateProgress() {
    const auto& research = VeskDGetCtrl<technologyCtrl>();
    const int level = research.getTechnoDataByID(technologyID_).value_or(Technology{}).currentLevel;
    const auto studied = research.studyingTechnology(gQueueTypeDef::craft_study);
    const auto secondsLeft = [] { return VeskDGetCtrl<queueCtrl>().secondsLeft(gQueueTypeDef::craft_study); };
    const bool isStudied = studied && studied->technologyID == technologyID_ && secondsLeft() > 0;
    part<Text>(node(), "Text_Lv").setText(std::to_string(level));
    for (engine::Node* shown : std::initializer_list<engine::Node*>{&time_, &backdrop_, &part(effect_, studyGlow)})
        shown->setVisible(isStudied);
    countdown_.removeTime();
    if (isStudied) countdown_.beginTimeNode(secondsLeft);
}

// --- A tap

void processSingle::openDetails() const {
    const auto details = engine::create<processStudyDetail>();
    details->initData(technologyID_);
    details->show();
}

void leadToStatue(int stars) {
    const std::vector<commonLimitBox::Condition> rows{{.icon = buildDescribeRead::getIcon(BUILDID::STAR_BRAVE_STATUE),
                                                       .content = buildDescribeRead::getStatueNeed(stars),
                                                       .isReach = false,
                                                       .btnTitle = i18n("common_text_477"),
                                                       .btnFun = [] { mildGuideManager::starToStars(BUILDID::STAR_BRAVE_STATUE); }}};
    const auto box = engine::create<commonLimitBox>();
    box->setImageTouchEnable(true);
    if (!commonLimitBox::judgeData(rows)) return;
    box->hideTitle();
    box->initData(rows);
    box->show();
}
