#include "screens/seasonalWar/skills/atlantisSkillChange.h"

#include "base/constants/atlantisWarDef.h"
#include "base/records/items.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/scene/part.h"
#include "screens/purchases/rechargeView.h"
#include "screens/seasonalWar/skills/skillLooks.h"
#include "state/items/backpackCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(atlantisSkillChange)

using engine::part;
using engine::Text;

static int64_t skillCards() { return VeskDGetCtrl<backpackCtrl>().getItemCount(ATLANTIS_WAR_SKILL_CAR); }

atlantisSkillChange::atlantisSkillChange() : touchBaseView("atlantisSkillChange") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("atlantiswar_skill_text_024"));
    child<Text>("Text_tip").setText(i18n("atlantiswar_skill_text_025"));
    part<Text>(current_, "Text_label").setText(i18n("atlantiswar_skill_text_026"));
    part<Text>(new_, "Text_label").setText(i18n("atlantiswar_skill_text_053"));
    accept_.setTitle(i18n("Canyon_Treasur_text_14"));
    onPress(accept_, [this] { accept(); });
    onPress(draw_.getBtnInstance(), [this] { draw(); });
}

void atlantisSkillChange::open(const engine::Value& record) {
    constexpr int64_t example = 108;
    initData(record.value("index", 1));
    if (!skillLooks::heldIn(index_)) showSkill(current_, example);
}

void atlantisSkillChange::initData(int index) {
    index_ = index;
    const auto held = skillLooks::heldIn(index);
    showSkill(current_, held ? held->skillId : 0);
    refreshNewSkill();
    refreshTimes();
}

void atlantisSkillChange::onMessageListener() {
    skillLooks::closeWithLastFight(*this);
    VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_LOTTERY>(this, [this](auto& answer) {
        answered();
        if (answer.index == index_) drawn();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_REPLACE>(this, [this](auto& answer) {
        answered();
        if (answer.index == index_) accepted();
    });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto&) { isAwaited_ = false; });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto& change) {
        if (change.itemMap.contains(ATLANTIS_WAR_SKILL_CAR)) refreshStock();
    });
}

/// The season may close all screens while an answer is awaited.
void atlantisSkillChange::onExitOther() {
    answered();
    touchBaseView::onExitOther();
}

// --- What it shows

void atlantisSkillChange::showSkill(engine::Node& box, int64_t skillId) {
    const AtlantisSkill* skill = findAtlantisSkill(skillId);
    part(box, "Node_state1").setVisible(!skill);
    engine::Node& filled = part(box, "Node_state2");
    filled.setVisible(skill);
    if (!skill) return;
    skillLooks::show(filled, skillLooks::faceOf(*skill));
    part<engine::Image>(filled, "Image_frame").setFrame(skillLooks::slotFrame(skill->quality));
    part<Text>(filled, "Text_type").setText(skillLooks::typeOf(*skill));
    part<Text>(filled, "Text_describe").setText(i18n(skill->describe));
}

void atlantisSkillChange::refreshNewSkill() {
    constexpr float aside = 130;
    const auto candidates = VeskDGetCtrl<atlantisActivityCtrl>().getSkillData().candidateSkill;
    const auto candidate = candidates.find(index_);
    const bool waits = candidate != candidates.end();
    showSkill(new_, waits ? candidate->second : 0);
    accept_.setVisible(waits);
    const float middle = layoutRoot()->size().w / 2;
    accept_.setPosition({middle + VeskDFSign(aside), accept_.position().y});
    draw_.node().setPosition({waits ? middle - VeskDFSign(aside) : middle, draw_.node().position().y});
    draw_.initData({.title = i18n(waits ? "atlantiswar_skill_text_031" : "atlantiswar_skill_text_029"),
                    .gold = skillLooks::cardsForDraw,
                    .id = ATLANTIS_WAR_SKILL_CAR,
                    .have = true,
                    .checkColor = true},
                   commonGoldNormalBtn::item);
    refreshStock();
}

void atlantisSkillChange::refreshStock() {
    const bool isEnough = skillCards() >= skillLooks::cardsForDraw;
    draw_.setGoldText(i18n("common_text_155", {{"member", skillCards()}, {"total", skillLooks::cardsForDraw}}));
    draw_.setTextGoldColor(COLOR3::WHITE);
    draw_.setEnouhGold(isEnough);
}

void atlantisSkillChange::refreshTimes() {
    const int left = std::max(0, MAX_SKILL_LOTTERY_TIMES - VeskDGetCtrl<atlantisActivityCtrl>().getSkillData().lotteryTimes);
    const engine::SpanStyle look = left ? engine::SpanStyle{} : engine::SpanStyle{.colour = colours::missing};
    child<Text>("Text_times").setMarkup(i18n_html("atlantiswar_skill_text_028", {{"var1", left, look}, {"var2", MAX_SKILL_LOTTERY_TIMES}}));
    setUsable(draw_.getBtnInstance(), left > 0);
}

// --- Requests

void atlantisSkillChange::await() {
    isAwaited_ = true;
    VeskDShowLoading();
}
void atlantisSkillChange::answered() {
    if (std::exchange(isAwaited_, false)) VeskDCloseLoading();
}

void atlantisSkillChange::draw() {
    if (isAction_ || !skillLooks::checkCards()) return;
    VeskDGetCtrl<atlantisActivityCtrl>().reqSkillLottery(index_);
    await();
}

bool skillLooks::checkCards() {
    if (skillCards() >= skillLooks::cardsForDraw) return true;
    VeskDShowMsgBox(i18n("atlantiswar_text_0262"), i18n("atlantiswar_skill_text_010"), i18n("allianceWar_shop_title"),
                    [](int answer, commonPromptBox&) {
                        constexpr int gifts = 12;
                        if (answer == MSGBOX_CALLBACK_NO) VeskDOpenPanel("atlantisShopView");
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        const auto store = engine::create<rechargeView>();
                        store->jumpToLimitNodeByList(gifts, {14426, 14427, 14428});  // those that hold skill cards
                        store->show();
                    },
                    {.noStyle = {"btn_green_normal_01.png"}});
    return false;
}

void atlantisSkillChange::accept() {
    if (isAction_) return;
    VeskDGetCtrl<atlantisActivityCtrl>().reqSkillReplace(index_);
    await();
}

void atlantisSkillChange::drawn() {
    constexpr float seconds = 0.5f;
    refreshTimes();
    if (!VeskDGetCtrl<atlantisActivityCtrl>().getSkillData().candidateSkill.contains(index_)) return;
    isAction_ = true;
    skillLooks::playOnce(new_, "G_JNBH.usm");
    VeskDCreateDelayTimer(
        id(),
        [this] {
            isAction_ = false;
            refreshNewSkill();
        },
        seconds);
}

void atlantisSkillChange::accepted() {
    constexpr float seconds = 1;
    isAction_ = true;
    skillLooks::playOnce(*layoutRoot(), "G_JNTJ.usm").setFlip(VeskDFIsRA(), false);
    VeskDCreateDelayTimer(
        id(),
        [this] {
            isAction_ = false;
            refreshNewSkill();
            const auto held = skillLooks::heldIn(index_);
            showSkill(current_, held ? held->skillId : 0);
            skillLooks::playOnce(current_, "G_JNBH.usm");
        },
        seconds);
}
