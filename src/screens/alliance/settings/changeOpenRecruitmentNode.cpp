/*
 * Edits who may join the alliance, in two independent halves with a request of their own each. The
 * switch moves its knob first and sends when a side is chosen or the knob is let go; the answer,
 * good or bad, redraws it from the alliance's record. The level and power are gathered from a
 * picker and a text field, compared with the conditions that hold, and sent together by the
 * button. Everything is read back through recruiting(), so the screen shows what the record says
 * and not what was asked for.
 */
#include "base/constants/allianceDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceSetting.h"
#include "ui/dialogs/gameMessageTimeInput.h"
#include "ui/panels/asking.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

/// The setting of who may join: a switch between open and by application, sent at once, and the least castle level and power. Its words
/// say what holds, until another choice is accepted.
class changeOpenRecruitmentNode : public baseView {
public:
    explicit changeOpenRecruitmentNode(engine::Body body = "changeOpenRecruitmentNode");

private:
    // Compared as a whole: a change of either the level or the power is enough to make the button
    // usable.
    struct Conditions {
        int lv = 0;
        int64_t power = 0;
        bool operator==(const Conditions&) const = default;
    };
    void initData();
    void showType();
    void listenToSide(engine::Button& side, bool isPublic);
    void listenToKnob();
    engine::Vec2 knobPlace() const;
    void changeState(bool isPublic);
    void sendType();

    void txtFieldActive();
    void showLevel(int level);
    void OnInputPowerNotice(engine::EditBox::Event event);
    Conditions wanted() const;
    void updateBtnState() { setUsable(change_, !newConditions_.isOpen() && wanted() != held_); }
    void btnChangeClickCallBack();

    // During a swipe this may differ from the recorded type; sendType() compares the two, and
    // showType() brings them together again.
    bool isPublic_ = true;  // the knob's place
    // What the record said when the screen was filled or the last request was answered. wanted()
    // is measured against it.
    Conditions held_;
    Asking newType_, newConditions_;
    int curLv_ = 0;
    engine::Button& knob_ = child<engine::Button>("Button_type");
    engine::Text& level_ = child<engine::Text>("TextField_lv");
    engine::EditBox& power_ = child<engine::EditBox>("TextField_power");
    engine::Button& change_ = child<engine::Button>("Button_change");
};

REGISTER_VIEW(changeOpenRecruitmentNode)

namespace {
/// The side of the switch that a finger has gone far enough towards: true is the open one, on the right.
std::optional<bool> swipedToPublic(const engine::Touch& touch) {
    constexpr float farEnough = 50;
    const float way = touch.point.x - touch.start.x;
    return std::abs(way) >= farEnough ? std::optional(way > 0) : std::nullopt;
}
}  // namespace

changeOpenRecruitmentNode::changeOpenRecruitmentNode(engine::Body body)
    : baseView(furnished(std::move(body), "changeOpenRecruitmentNode")) {
    child<engine::Text>("Text_lv").setText(i18n("common_text_1155", {{"value", ""}}));
    child<engine::Text>("Text_power").setText(i18n("common_text_1156", {{"value", ""}}));
    listenToSide(child<engine::Button>("Button_open"), true);
    listenToSide(child<engine::Button>("Button_closed"), false);
    listenToKnob();
    onRowTap(child("Panel_lv"), [this] { txtFieldActive(); });
    power_.onEvent([this](engine::EditBox::Event event) { OnInputPowerNotice(event); });
    onPress(change_, [this] { btnChangeClickCallBack(); });
    initData();
}

// Without an alliance this gives a default record, so the callers need no check. It is read afresh
// on each call, which is how an answer's callback sees the new values.
static Alliance recruiting() { return VeskDGetCtrl<allianceMgr>().getAlliance().value_or(Alliance()); }

void changeOpenRecruitmentNode::initData() {
    const Alliance own = recruiting();
    showType();
    // The held conditions and the power's text must both stand before showLevel(), which ends by
    // comparing wanted() with held_.
    held_ = {own.joinLevel, own.joinPower};
    power_.setText(formatnumberthousands(own.joinPower));
    showLevel(own.joinLevel);
}

// --- The switch

void changeOpenRecruitmentNode::showType() {
    // Whatever is not the private type counts as open.
    isPublic_ = recruiting().recruitType != std::string_view(gARecruit::private_);
    // A slide that is still running would carry the knob away from the place set next.
    knob_.stopActions();
    knob_.setPosition(knobPlace());
    knob_.setTitle(i18n(isPublic_ ? "alliance_setting_open" : "alliance_setting_closed"));
    knob_.setFrames(isPublic_ ? "btn_alliance_green.png" : "btn_alliance_black.png");
}

void changeOpenRecruitmentNode::listenToSide(engine::Button& side, bool isPublic) {
    const auto choose = [this, isPublic] {
        changeState(isPublic);
        sendType();
    };
    onPress(side, choose);
    engine::observeTouch(side, [choose, isPublic](engine::Touch& touch, engine::Phase phase) {
        // Until the finger has gone far enough the swipe is empty and equals neither side. A swipe
        // away from this side does nothing here.
        if (phase == engine::Phase::Moved && swipedToPublic(touch) == isPublic) choose();
    });
}

void changeOpenRecruitmentNode::listenToKnob() {
    engine::observeTouch(knob_, [this](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began) return;
        // A short move falls back on the present side, which changeState() ignores. The knob thus
        // jumps between two places and does not follow the finger.
        if (phase == engine::Phase::Moved) return changeState(swipedToPublic(touch).value_or(isPublic_));
        VeskDPlaySound();
        // Any end of the touch leads here, also a mere tap; sendType() drops it if the knob stands
        // where the record has it.
        sendType();
    });
}

engine::Vec2 changeOpenRecruitmentNode::knobPlace() const {
    constexpr float publicX = 375, privateX = 225;
    return {isPublic_ ? publicX : privateX, knob_.position().y};
}

void changeOpenRecruitmentNode::changeState(bool isPublic) {
    // The order matters: while a request is open the exchange is not reached and isPublic_ stays
    // as it was. Otherwise the new side is stored even before the comparison ends, and knobPlace()
    // below already gives the new place.
    if (newType_.isOpen() || isPublic == std::exchange(isPublic_, isPublic)) return;
    knob_.stopActions();
    knob_.run(engine::moveTo(0.1f, knobPlace()));
}

void changeOpenRecruitmentNode::sendType() {
    const std::string_view wanted = isPublic_ ? gARecruit::public_ : gARecruit::private_;
    if (wanted == recruiting().recruitType) return;
    // The answer's value is not needed, because showType() reads the record: after a refusal that
    // still has the old type, the knob goes back.
    newType_.ask([wanted] { VeskDGetCtrl<allianceSetting>().reqModifyRecruitType(wanted); }, [this](bool) { showType(); });
}

// --- The conditions

void changeOpenRecruitmentNode::txtFieldActive() {
    const auto picker = engine::create<gameMessageTimeInput>();
    picker->initAllianceLvData();
    picker->setCurVal(curLv_);
    picker->setInertia(1.2f);
    // The picker is a panel of its own and may call back after this screen has gone, hence the
    // weak reference.
    picker->setCallBack([self = engine::WeakRef<changeOpenRecruitmentNode>(this)](int level) {
        if (auto* editor = self.get()) editor->showLevel(level);
    });
    picker->show();
}

void changeOpenRecruitmentNode::showLevel(int level) {
    curLv_ = level;
    level_.setText(std::to_string(level));
    updateBtnState();
}

void changeOpenRecruitmentNode::OnInputPowerNotice(engine::EditBox::Event event) {
    // Read before the text is rewritten below. At the start of typing 1,200,000 becomes 1200000,
    // and a zero becomes an empty field; at the end the commas return, and a number above the
    // limit is shown as the limit.
    const int64_t power = wanted().power;
    if (event == engine::EditBox::Event::Began) {
        VeskDPlaySound();
        power_.setText(power ? std::to_string(power) : "");
    }
    if (event == engine::EditBox::Event::Ended) power_.setText(formatnumberthousands(power));
    updateBtnState();
}

// Takes the commas out before reading the number. Text that is no whole number counts as 0, and
// the result is kept between 0 and mostJoinPower, so the button and the request use the same
// limited value.
changeOpenRecruitmentNode::Conditions changeOpenRecruitmentNode::wanted() const {
    std::string digits = power_.text();
    std::erase(digits, ',');
    return {curLv_, std::clamp<int64_t>(wholeNumber(digits).value_or(0), 0, allianceSetting::mostJoinPower)};
}

void changeOpenRecruitmentNode::btnChangeClickCallBack() {
    newConditions_.ask([asked = wanted()] { VeskDGetCtrl<allianceSetting>().reqModifyRecruitCondition(asked.lv, asked.power); },
                       [this](bool) {
                           // Read from the record whether accepted or not. What was typed during
                           // the wait is then compared with it, and the button can be pressed
                           // again if the two differ.
                           held_ = {recruiting().joinLevel, recruiting().joinPower};
                           updateBtnState();
                       });
    // Comes after ask(), so that the open request is seen and the button is off while the answer
    // is awaited.
    updateBtnState();
}
