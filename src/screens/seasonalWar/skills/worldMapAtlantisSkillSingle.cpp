#include "screens/seasonalWar/skills/worldMapAtlantisSkillSingle.h"

#include "base/constants/buffDef.h"
#include "base/constants/gameDefines.h"
#include "base/records/serverTime.h"
#include "base/records/worldmap.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/seasonalWar/skills/skillLooks.h"
#include "screens/worldMap/atlantisOverlays.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/nodes/nodes.h"
#include "ui/nodes/refit.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/itemTips.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemTips.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(worldMapAtlantisSkillSingle)

static bool isJudge(const AtlantisBoost& skill) { return gBuffEffect::ATLANTIS_WAR_JUDGE == skill.effect; }

worldMapAtlantisSkillSingle::worldMapAtlantisSkillSingle(engine::Body body)
    : basePanel(std::move(body)), time_(VeskDCreateTimerLabel(child<engine::Text>("Text_time"))) {
    engine::onTouch(touched_, [this](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began && !isInView()) return false;
        hear(touch, phase);
        return true;
    });
    engine::setTouch(touched_, engine::Touch::Pass);
    time_.setTimeLast([this](const std::string&, double left) {
        showRemaining(left);
        return remainingInWords();
    });
    time_.setTimeEndListener([this] {
        showRemaining(0);
        cooldown_.setVisible(false);
        VeskDSendMessage(MESSAGE_ATLANTISWAR_SKILL_BTNEFFECT{});
    });
    cooldown_.setVisible(false);
    setState(NO_SKILL);
}

void worldMapAtlantisSkillSingle::open(const engine::Value&) {
    initOutWarData({.index = 1, .skillSlot = SkillSlot{.skillId = 108, .lastUseTime = serverTime()}});
}

// --- What it shows

void worldMapAtlantisSkillSingle::setState(State state) {
    curState_ = state;
    add_.setVisible(state == NO_SKILL);
    have_.setVisible(state == HAS_SKILL);
    lock_.setVisible(state == LOCK);
}

void worldMapAtlantisSkillSingle::initOutWarData(const OutWarData& data) {
    singleType_ = OUT_WAR;
    index_ = data.index;
    skillSlot_ = data.skillSlot.value_or(SkillSlot{});
    time_cd_ = double(skillRecovery());
    count_.setVisible(false);
    const AtlantisSkill* skill = findAtlantisSkill(skillSlot_.skillId);
    const bool isLocked = index_ > freeSkillSlots && data.isPrivilegeLock == false;
    setState(isLocked ? LOCK : skill ? HAS_SKILL : NO_SKILL);
    if (curState_ != HAS_SKILL) return showCooldown(0);
    skillLooks::show(have_, skillLooks::faceOf(*skill));
    showCooldown(skillSlot_.lastUseTime + skillRecovery() - serverTime());
}

void worldMapAtlantisSkillSingle::initInWarData(const AtlantisBoost& data) {
    singleType_ = IN_WAR;
    buffData_ = data;
    setState(HAS_SKILL);
    const auto look = atlantisActivityCtrl::getBuffConfig(data.effect);
    skillLooks::show(have_, {look.name, look.icon, look.itemquality});
    time_cd_ = double(data.endTime - data.beginTime);
    count_.setVisible(!isJudge(data));
    count_.setText(std::to_string(data.value));
    showCooldown(isJudge(data) && data.value < 1 ? data.endTime - serverTime() : 0);
}

void worldMapAtlantisSkillSingle::showCooldown(int64_t remaining) {
    time_.removeTime();
    cooldown_.setVisible(remaining > 0);
    showRemaining(double(std::max<int64_t>(0, remaining)));
    if (remaining > 0) time_.beginTime(double(remaining));
}

void worldMapAtlantisSkillSingle::showRemaining(double remaining) {
    remainTime_ = remaining;
    ring_.setPercent(time_cd_ > 0 ? float(remaining / time_cd_ * 100) : 0);
}

std::string worldMapAtlantisSkillSingle::remainingInWords() const { return VeskDConvertSecondToStringNoDayNoHour(remainTime_); }

// --- Touches

bool worldMapAtlantisSkillSingle::isInView() const {
    const engine::ScrollView* list = scroll_.get();
    return !list || VeskDIsNodeVisibleOnScroll(touched_, *list);
}

void worldMapAtlantisSkillSingle::hear(const engine::Touch& touch, engine::Phase phase) {
    constexpr float longPress = 0.4f;
    constexpr std::string_view press = "longPress";
    if (phase == engine::Phase::Began) {
        isHeld_ = false;
        VeskDPlaySound();
        VeskDDelayCallOnce(
            id(), press,
            [this] {
                isHeld_ = true;
                onClickSkillLong();
            },
            longPress);
        return;
    }
    const bool isDrag = touch.dragged(TOUCH_MOVED_ERROR_VALUE);
    if (phase == engine::Phase::Moved && !isDrag) return;
    VeskDManagerRemoveTimerByTarget(id());
    if (isHeld_) VeskDCloseCommonTips();
    if (phase == engine::Phase::Ended && !isDrag && !isHeld_ && isInView()) onClickSkill();
}

void worldMapAtlantisSkillSingle::onExitOther() {
    if (isHeld_) VeskDCloseCommonTips();
    basePanel::onExitOther();
}

void worldMapAtlantisSkillSingle::onClickSkill() {
    if (curState_ != HAS_SKILL) {
        const char* why = curState_ == LOCK ? "atlantiswar_skill_text_035" : "atlantiswar_skill_text_034";
        VeskDShowMsgBox(i18n(why), i18n("common_text_477"), {}, [](int answer, commonPromptBox&) {
            if (answer == MSGBOX_CALLBACK_YES) VeskDOpenPanel("atlantisSkillView");
        });
    } else if (singleType_ == IN_WAR) {
        clickInWar();
    } else if (cooldown_.visible() && remainTime_ > 0) {
        VeskDShowMsgTip(i18n("atlantiswar_skill_text_038", {{"var", remainingInWords()}}));
    } else {
        use_.ask([this] { VeskDGetCtrl<atlantisActivityCtrl>().reqSkillUse(index_); });
    }
}

void worldMapAtlantisSkillSingle::clickInWar() {
    if (!isJudge(buffData_)) {
        VeskDShowMsgTip(i18n("atlantiswar_skill_text_039"));
        showClickView();
    } else if (buffData_.value > 0) {
        use_.ask([] { VeskDGetCtrl<atlantisWarCtrl>().reqUsePostSkill(); });
    } else {
        VeskDShowMsgTip(i18n("atlantiswar_skill_text_038", {{"var", remainingInWords()}}));
    }
}

void worldMapAtlantisSkillSingle::onClickSkillLong() {
    if (curState_ != HAS_SKILL) return;
    std::string name, describe;
    if (singleType_ == IN_WAR) {
        const auto look = atlantisActivityCtrl::getBuffConfig(buffData_.effect);
        name = look.name, describe = look.describe;
    } else if (const AtlantisSkill* skill = findAtlantisSkill(skillSlot_.skillId)) {
        name = skill->name, describe = skill->describe;
    }
    VeskDShowCommonTips(touched_, 0, {.initFunc = [=](commonItemTips& tips, ItemId) {
                            tips.customName(i18n(name));
                            tips.customDes(i18n(describe));
                            return true;
                        }});
}

/// The skill waits for the next tap anywhere: the map, which hears that tap too, uses it on a city there.
void worldMapAtlantisSkillSingle::showClickView() {
    constexpr std::string_view layer = "atlantisClickView", waiting = "gAtlantisUseSkillEffect";
    constexpr float above = 100;
    gAtlantisUseSkillEffect = buffData_.effect;
    VeskDSendMessage(MESSAGE_WORLD_MAP_REMOVE_SELECTSHOWPANEL{});
    VeskDManagerRemoveTimerByTarget(engine::ownerKey(waiting));
    if (engine::scene().find(layer, true)) return;
    const auto view = engine::create<engine::Node>();
    view->name = layer;
    fillScreen(*view);
    engine::onTap(*view, [=, view = view.operator->()](engine::Touch&) {
        view->remove();
        VeskDDelayCallOnce(engine::ownerKey(waiting), waiting, [] { gAtlantisUseSkillEffect.reset(); });
    });
    engine::setTouch(*view, engine::Touch::Pass);
    engine::scene().add(view, above);
}
