/*
 * Turns a touch into a shot and a shot into score. A press aims, the release spends an arrow and
 * starts the bolt, and the callback judges touchPoint_ against the prey, reports the result and
 * updates score, arrows and energy. Headshots raise energyPoint_; when it is full, powerMode_
 * turns FULL and a timer drains the bar until the normal mode returns. Touches are refused while a
 * bolt is under way, because touchPoint_ must hold still until it is judged.
 */
#include <cmath>

#include "base/constants/wholeDefineHunt.h"
#include "base/text/colours.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/particle/particles.h"
#include "engine/scene/part.h"
#include "screens/alliance/hunt/allianceHuntBattleView.h"
#include "screens/alliance/hunt/allianceHuntPrey.h"
#include "screens/alliance/hunt/nodeBolt.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/phone/picturePacks.h"
#include "ui/timers.h"

// How the battle is played: aim, shot, hit, score, and the strafe mode that five headshots bring.

using engine::Vec2;
using namespace allianceHuntDesRead;

namespace {
constexpr engine::Colour gold = colours::value, none = colours::missing, white;
// Opening ends at frame 105 and closing begins there, so the tip does not jump between the two.
constexpr int tipOpens = 0, tipStands = 105, tipGone = 117;  // frames of the strafe mode's tip

void setInfo(engine::Text& text, std::string_view key, int64_t number) {
    text.setMarkup(i18n_html(key, {{"num", number, {.colour = white}}}));
}
}  // namespace

// Derived from powerMode_ instead of stored, so the two cannot disagree.
int allianceHuntBattleView::getTimeSpeedMode() const {
    return powerMode_ == HUNTING_POWER_MODE::FULL ? gAllianceHuntSpeedMode::FAST : gAllianceHuntSpeedMode::NORMAL;
}
float allianceHuntBattleView::getTimeSpeed() const {
    constexpr float timeSpeedNormal = 1, timeSpeedFast = 2;
    return getTimeSpeedMode() == gAllianceHuntSpeedMode::FAST ? timeSpeedFast : timeSpeedNormal;
}
// The hero's rate raises the kill points but not the award, just as judge reckons.
double allianceHuntBattleView::getScoreLimit() const { return HUNTING_MAX_KILL_POINT * heroScoreRate_ + double(awardPoint_); }

// --- A shot

/// One bolt at a time: while it flies the finger does nothing.
bool allianceHuntBattleView::touched(Vec2 point, engine::Phase phase) {
    using engine::Phase;
    if (!isBatleBegan_ || bolt_.getIsInCD()) return false;
    if (phase == Phase::Began) {
        isTouchBegin_ = true;
        touchPoint_ = point;
        aim(true);
        zoom(1.0015f);
        return true;
    }
    // Drops the rest of a touch whose start was refused, such as one that began during a bolt's
    // flight.
    if (!isTouchBegin_) return false;
    // A cancelled touch still shoots, at the last point it had.
    if (phase != Phase::Cancelled) touchPoint_ = point;
    if (phase == Phase::Moved) {
        aim(false);
        return true;
    }
    playTouchEffect();
    aimMark_->setVisible(false);
    fire();
    zoom(1);
    return true;
}

void allianceHuntBattleView::aim(bool isFresh) {
    using namespace engine;
    constexpr float beat = 0.3f;
    // The mark is made at the first touch. A move just shifts it, while a fresh press also
    // restarts its beat of 1.2 seconds.
    if (!aimMark_) {
        aimMark_ = create<Sprite>("dh_gongjianmz_01.png");
        aimMark_->setAnchor({0.5f, 0.5f});
        node().add(aimMark_, zOrder::z_bullsEye);
        isFresh = true;
    }
    aimMark_->setPosition(node().toLocal(touchPoint_));
    aimMark_->setVisible(true);
    bolt_.updateBoltPos(touchPoint_, isFresh);
    if (!isFresh) return;
    aimMark_->stopActions();
    aimMark_->setScale(1);
    aimMark_->run(forever(sequence({scaleTo(beat, 1.2f), scaleTo(beat, 1), scaleTo(beat, 0.9f), scaleTo(beat, 1)})));
}

void allianceHuntBattleView::zoom(float scale) {
    // A quick tap is released before the 0.2 seconds are over, and without this two zooms would
    // pull at the same scale.
    ground_.stopActions();
    ground_.run(engine::scaleTo(0.2f, scale));
}

void allianceHuntBattleView::fire() {
    // Shots in strafe mode are free. A normal one is paid for when it leaves, not when it lands,
    // and with no arrows left nothing is fired.
    if (getTimeSpeedMode() == gAllianceHuntSpeedMode::NORMAL) {
        if (arrowNum_ <= 0) return;
        --arrowNum_;
        updateArrowNum();
    }
    bolt_.playShotAnim(touchPoint_, getTimeSpeedMode());
}

void allianceHuntBattleView::playTouchEffect() {
    const float speed = getTimeSpeed();
    const auto effect = VeskDCreatAnimationEx("node_bulls_eye", {.loop = false, .speed = speed});
    effect->setPosition(node().toLocal(touchPoint_));
    node().add(effect, zOrder::z_bullsEye);
    // Twice the speed halves the wait: 0.37 seconds in strafe mode, else 0.72.
    effect->run(engine::sequence({engine::delay(0.7f / speed + 0.02f), engine::removeSelf()}));
}

void allianceHuntBattleView::onShotCallBack(int powerMode) {
    // Judged before the arrows are checked: if the last one kills a prey that carries 2, there are
    // 2 again and the battle goes on.
    judge(touchPoint_, powerMode);
    isTouchBegin_ = false;
    if (arrowNum_ == 0) endBattle();
}

/// One bolt may hit several.
void allianceHuntBattleView::judge(Vec2 point, int hitPowerMode) {
    if (isMarkBattleEnd_) return;
    // hitPowerMode belongs to this bolt and rules what it earns; powerMode_ is the battle's mode
    // now and rules whether the strafe mode may start.
    const bool isNormal = hitPowerMode != HUNTING_POWER_MODE::FULL;
    const int strafeStatus = isNormal ? 0 : 1;
    int64_t score = 0;
    int regained = 0, heads = 0;
    std::vector<HuntHit> records;
    std::vector<Vec2> flights;
    // The loop walks a copy, so a change to preyAnimals_ during a hit cannot upset it. Prey
    // without hp are passed over, though they may still be fading.
    for (allianceHuntPrey* prey : std::vector(preyAnimals_)) {
        const int area = prey->isAlive() ? prey->hitTest(point) : ATTACK_TYPE::ATTACK_NONE;
        if (area == ATTACK_TYPE::ATTACK_NONE) continue;
        const bool isHead = area == ATTACK_TYPE::ATTACK_HEAD;
        const int64_t killed = prey->hit(area);
        score += killed;
        // Arrows come back for a kill, not for a wound.
        if (killed > 0) regained += prey->getArrowNum();
        // A head hit by a strafe bolt brings points but no energy.
        if (isHead && isNormal) {
            ++heads;
            flights.push_back(prey->position());
        }
        records.push_back(
            {isHead ? HUNTING_HIT_TYPE::SUPER_ATTACK : HUNTING_HIT_TYPE::NORMAL_ATTACK, prey->data().generateIndex, strafeStatus});
    }
    // A normal headshot starts the count anew. Any other normal bolt adds one, hit or miss; a
    // strafe bolt adds one if it hits.
    if (heads) deEnergyPoint_ = 0;
    else if (!records.empty() || isNormal) ++deEnergyPoint_;
    // Heads of one shot count together up to the limit: with a limit of 5, 4 and 2 give 5.
    energyPoint_ = std::min(HUNTING_MAX_ENERGY, energyPoint_ + heads);
    // The sparks fly before the mode changes, or the shot that fills the bar would show none.
    if (powerMode_ != HUNTING_POWER_MODE::FULL)
        for (const Vec2 from : flights) flyEnergy(from);
    if (powerMode_ != HUNTING_POWER_MODE::FULL && energyPoint_ >= HUNTING_MAX_ENERGY) enterPowerFullMode();
    // A miss is reported as well, as one record with index 0.
    if (records.empty()) records.push_back({HUNTING_HIT_TYPE::NORMAL_ATTACK, 0, strafeStatus});
    VeskDGetCtrl<allianceHuntCtrl>().reqHit(records);

    // The score is reckoned anew from the plain sum, so the award counts once. With a rate of 1.1,
    // a challenge of 1050 and an award of 200, a sum of 900 gives 990 and a sum of 1000 gives 1100
    // + 200 = 1300, unless the limit is lower. A mere draw brings no award.
    oriSumScore_ += score;
    const double points = double(oriSumScore_) * heroScoreRate_;
    curScore_ = std::min(maxScoreLimit_, points > double(challengePoint_) ? points + double(awardPoint_) : points);
    arrowNum_ += regained;
    // A strafe bolt leaves the bar alone, since it then shows the time left. For normal bolts,
    // enough shots without a headshot cost one energy, but not below 0.
    if (isNormal) {
        if (deEnergyPoint_ == HUNTING_DE_ENERGY_POINT) {
            energyPoint_ = std::max(0, energyPoint_ - 1);
            deEnergyPoint_ = 0;
        }
        updateEnergy();
    }
    updateScore();
    updateArrowNum();
}

// --- What the screen tells

void allianceHuntBattleView::updateScore() {
    // Rounded down for show, while curScore_ keeps its fraction. The small addition saves a whole
    // number that came out a hair too low.
    const auto score = int64_t(std::floor(curScore_ + 1e-6));
    text_op_.setMarkup(i18n_html("alliance_hunt_text_11",
                                 {{"Point", score, {.colour = score ? gold : none}}, {"GoalPoint", challengePoint_, {.colour = gold}}}));
    setInfo(skillText_, "alliance_hunt_text_34", oriSumScore_);
    // The hero's share: a sum of 200 at a rate of 1.15 gives 30. The award is in neither of these
    // two texts.
    setInfo(heroSkillText_, "alliance_hunt_text_33", int64_t(std::floor(double(oriSumScore_) * (heroScoreRate_ - 1) + 1e-6)));
}
void allianceHuntBattleView::updateArrowNum() { setInfo(arrowText_, "alliance_hunt_text_12", arrowNum_); }
void allianceHuntBattleView::updateEnergy() { progressbar_energy_.setPercent(100.f * float(energyPoint_) / HUNTING_MAX_ENERGY); }

/// From a head to its place in the bar, whose third is the middle.
void allianceHuntBattleView::flyEnergy(Vec2 from) {
    using namespace engine;
    constexpr float apart = 33;
    constexpr int middle = 3;
    constexpr std::pair<const char*, float> sparks[] = {{"res/Particle/et_gongjian_01.png", 1.64f},
                                                        {"res/Particle/et_gongjian_04.png", 0.84f}};
    Ref<Node> flight;
    // A flight is made when no idle one is left. Between uses it stays on the node at opacity 0,
    // so its opacity must be set again below.
    if (energyFlights_.empty()) {
        flight = create<Node>();
        for (const auto& [frame, scale] : sparks) {
            Sprite& spark = flight->add(create<Sprite>(frame));
            spark.setAnchor({0.5f, 0.5f});
            spark.setScale(scale);
            spark.setBlend(Blend::Additive);
        }
        node().add(flight, 3);
    } else {
        flight = energyFlights_.back();
        energyFlights_.pop_back();
    }
    flight->stopActions();
    flight->setPosition(from + Vec2(60, 80));
    flight->setVisible(true);
    flight->setOpacity(255);
    const Vec2 bar = node().toLocal(node_progress_bar_.toWorld({0, 0}));
    // energyPoint_ already includes this shot: 1 lies at -66 from the middle, 3 at 0 and 5 at 66.
    // The sign turns where VeskDFIsRA() holds.
    const float slot = apart * float(energyPoint_ - middle);
    flight->run(sequence({delay(0.01f),
                          together({moveTo(0.2f, bar + Vec2(VeskDFIsRA() ? -slot : slot, 0)), sequence({delay(0.1f), fadeTo(0.1f, 0)})}),
                          call([this, idle = flight.get()] { energyFlights_.emplace_back(idle); })}));
}

// --- The strafe mode

engine::Ref<engine::Node> allianceHuntBattleView::makeWarning(std::string_view layout) {
    const auto warning = VeskDCreatAnimationParam({.cssFileName = layout, .clock = clock_});
    for (const auto& part : warning->children()) part->setBlend(engine::Blend::Additive);
    warning->setPosition({engine::screenSize().w / 2, 0});
    node().add(warning, 20);
    return warning;
}

void allianceHuntBattleView::enterPowerFullMode() {
    powerMode_ = HUNTING_POWER_MODE::FULL;
    bolt_.setPowerMode(powerMode_);
    // The warnings are made once, then shown and hidden. The second needs its pictures, and each
    // entry looks for them again until it could be made.
    if (!warning1_) warning1_ = makeWarning("et_ah_full_power01");
    if (!warning2_ && VeskDIsFileExistByKey("lucency")) warning2_ = makeWarning("et_ah_full_power02");
    for (const auto& warning : {warning1_, warning2_})
        if (warning) warning->setVisible(true);
    barEffect_.setVisible(true);
    VeskDCreatAnimationEx("et_ah_progressbar", barEffect_, {});
    powerTip_.setVisible(true);
    // This also drops the hide that an earlier quit may have left waiting, which would take the
    // new tip away.
    powerTip_.stopActions();
    VeskDCreatAnimationEx("et_ah_power_tip", powerTip_, {.loop = false, .startIndex = tipOpens, .endIndex = tipStands});
    powerTip_.run(engine::sequence(
        {engine::delay(1.f / 6), engine::call([this] { engine::part<engine::Particles>(powerTip_, "Particle_Node").restart(); })}));

    // Stopping the old timer first keeps two countdowns from draining the same bar.
    stopTimer(strafeTimer_);
    energyTick_ = 0;
    bmPowerNum_ = HUNTING_STRAFE_MODE_TIME;
    strafeSeconds_.setText(std::to_string(bmPowerNum_));
    strafeTimer_ = VeskDCreateTimerCustom(
        clock_->scheduler(), id(), [this](float dt) { strafe(dt); }, true);
    for (allianceHuntPrey* prey : preyAnimals_) prey->setSpeedMode(gAllianceHuntSpeedMode::FAST);
}

void allianceHuntBattleView::strafe(float dt) {
    constexpr float energyTotal = HUNTING_STRAFE_MODE_TIME;
    energyTick_ += dt;
    // With a time of 10, 2.5 seconds leave a share of 0.75: the bar stands at 75 and the text says
    // 8, as seconds are rounded up. The clamp catches a last step that goes past the end.
    const float share = std::clamp((energyTotal - energyTick_) / energyTotal, 0.f, 1.f);
    progressbar_energy_.setPercent(100 * share);
    if (const int seconds = int(std::ceil(energyTotal * share)); seconds != bmPowerNum_) {
        bmPowerNum_ = seconds;
        strafeSeconds_.setText(std::to_string(seconds));
    }
    if (share <= 0) quitPowerFullMode();
}

void allianceHuntBattleView::quitPowerFullMode() {
    stopTimer(strafeTimer_);
    powerMode_ = HUNTING_POWER_MODE::NORMAL;
    bolt_.setPowerMode(powerMode_);
    for (const auto& warning : {warning1_, warning2_})
        if (warning) warning->setVisible(false);
    barEffect_.setVisible(false);
    // Must be emptied before updateEnergy, which draws the bar from it. The way to the next strafe
    // mode starts from nothing.
    energyPoint_ = deEnergyPoint_ = 0;
    updateEnergy();
    for (allianceHuntPrey* prey : preyAnimals_) prey->setSpeedMode(gAllianceHuntSpeedMode::NORMAL);
    VeskDCreatAnimationEx("et_ah_power_tip", powerTip_, {.loop = false, .startIndex = tipStands, .endIndex = tipGone});
    // Drops a particle start that may still be waiting from the entry; the tip is then hidden
    // after its closing frames have had a moment to show.
    powerTip_.stopActions();
    powerTip_.run(engine::sequence({engine::delay(0.3f), engine::hide()}));
}
