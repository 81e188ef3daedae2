/*
 * Runs one timed hunt, from the countdown to the result pop-up, with control handed between timers
 * and messages. The countdown and the realm's acceptance run side by side, and tryToBegin starts
 * the round at the later of the two. From then on one timer counts the seconds and another deals
 * prey from the hunt data. The end is joined in the same way: checkResult waits for both the
 * realm's result and the end of the banner. The round's timers and the prey go by clock_, so a
 * pause holds them together.
 */
#include "screens/alliance/hunt/allianceHuntBattleView.h"

#include <algorithm>
#include <cmath>

#include "base/constants/wholeDefineHunt.h"
#include "base/records/platform.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/render/render.h"
#include "screens/alliance/hunt/allianceHuntPopView.h"
#include "screens/alliance/hunt/allianceHuntPrey.h"
#include "screens/alliance/hunt/nodeBolt.h"
#include "state/alliance/hunt/allianceHuntCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/phone/audioEngine.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/heroes/heroHuntingItem.h"

REGISTER_VIEW(allianceHuntBattleView)

using engine::Vec2;
using namespace allianceHuntDesRead;

namespace {
// In seconds: the countdown starts at 3, the last 5 are shown large over the field, and the clock
// changes to the hurry colour from 10 down.
constexpr int count_num = 3, lastSeconds = 5, hurrySeconds = 10;
constexpr float spawnScaleNoraml = 1, spawnScaleFast = 2;
constexpr engine::Colour inTime{255, 255, 255}, hurry = colours::missing;

/// It leaps out of the screen and is gone before the next one.
void leap(engine::Node& node, float from, float to) {
    // A leap that is still running would go on changing the scale. Opacity isn't reset here, so a
    // node that leaps again needs it set by the caller, as showBigNumber does.
    node.stopActions();
    node.setScale(from);
    node.run(engine::sequence({engine::scaleTo(0.4f, to), engine::fadeTo(0.3f, 0)}));
}
}  // namespace

// What is set up here lasts as long as the screen. What belongs to a round is put in place by
// resetBattle, which beginBattle calls once more.
allianceHuntBattleView::allianceHuntBattleView() : basePanel("allianceHuntBattleView"), bolt_(widget<nodeBolt>("CCS_nodeBolt_node")) {
    isHideCurrentSceneView = true;
    for (engine::Node* hidden : {&img_battle_end_, &barEffect_, &powerTip_, static_cast<engine::Node*>(&bigNumber_)})
        hidden->setVisible(false);
    child<engine::Text>("txt_top_tip").setText(i18n("arena_btn_04"));
    VeskDSetNodeArrayAdditive(std::vector{&child("dh_chongwuguanbj_01_5"), &child("Particle_Node")});
    bolt_.setBattleView(this);
    bindBtnClose();
    engine::onTouch(battleLayer_, [this](engine::Touch& touch, engine::Phase phase) { return touched(touch.point, phase); });
    resetBattle();
    child("BottomNode").setZ(zOrder::z_bottomNode);
    child("Top_Node").setZ(zOrder::z_topNode);
    child("Center_Node").setZ(zOrder::z_centerNode);

    for (engine::Node* node : {&barEffect_, &powerTip_}) node->useClock(clock_, true);
    for (engine::Node* node : {&this->node(), static_cast<engine::Node*>(&strafeSeconds_), static_cast<engine::Node*>(&bigNumber_)})
        node->useClock(clock_);
    bolt_.initSchedulerAndManager(clock_);
    // This timer drives clock_ and so must not run on it. While isPause_ is set, clock_ gets no
    // step: countdown, seconds and spawning stand still and later go on from the same point,
    // without a jump.
    VeskdCreateTimer(
        id(),
        [this](float dt) {
            if (!isPause_) clock_->step(dt);
        },
        true);
}
allianceHuntBattleView::~allianceHuntBattleView() = default;

/// The sky takes what a higher screen has more.
void allianceHuntBattleView::fitToScreen() {
    engine::Node& sky = child("bg_alliance_hunt_sky_6");
    // The height becomes the panel's offset height less the sky's own y, so 1300 and 400 give 900.
    // The width stays as it was.
    sky.setSize({sky.size().w, getPanelOffsetHeight() - sky.position().y});
}

// Finds the rival by uid in the ranking, and failing that takes the first entry that isn't the
// player himself. A missing uid reads as 0, which is also how showResult knows a robot. With an
// empty ranking, or the player alone in it, the record is refused.
void allianceHuntBattleView::open(const engine::Value& record) {
    const Uid uid = record.value("uid", Uid{0});
    const auto rivals = VeskDGetCtrl<allianceHuntCtrl>().getRankData().rankInfo;
    const Uid own = chatFunctions::getSelfId();
    auto rival = std::ranges::find(rivals, uid, &HuntRival::uid);
    if (rival == rivals.end()) rival = std::ranges::find_if(rivals, [own](const HuntRival& other) { return other.uid != own; });
    if (rival == rivals.end()) return refuseRecord("nobody is there to challenge");
    init({*rival, record.value("hero", int64_t{0}), record.value("times", 1)});
}

void allianceHuntBattleView::init(const Opening& record) {
    rival_ = record.rankData;
    selectHeroID_ = record.selectHeroID;
    // Provisional, from the ranking, so that the countdown already has a score to show.
    // beginBattle replaces it with the value from the hunt data and works out the limit again.
    challengePoint_ = rival_.score;
    // Without a hero the rate is 1, which leaves the division in showResult without effect.
    heroScoreRate_ = selectHeroID_ ? VeskDGetCtrl<heroCtrl>().getHeroHuntingRate(selectHeroID_) : 1;
    maxScoreLimit_ = getScoreLimit();
    // The request goes out before the countdown starts, so the player waits for the answer only if
    // it takes longer than the numbers do.
    askOr([&] { VeskDGetCtrl<allianceHuntCtrl>().reqChallenge(rival_.uid, selectHeroID_, record.times); }, [this] { refused(); });
    isCountedZero_ = isChallengeSuccess_ = false;
    startCountDown();
    updateScore();
    drawRoads();
    img_fight_.setVisible(false);
    auto& hero = widget<heroHuntingItem>("CCS_heroHuntingItem_Node");
    hero.node().setVisible(selectHeroID_ != 0);
    child("node_info_heroSkill").setVisible(selectHeroID_ != 0);
    if (selectHeroID_) hero.initData(selectHeroID_);
}

void allianceHuntBattleView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_CHALLENGE_SUCCESS>(this, [this](auto&) {
        // If he gave up during the countdown, askForResult stopped short because nothing had been
        // accepted yet. It is called again below, now that the hunt can be ended.
        isChallengeSuccess_ = true;
        if (isMarkBattleEnd_) return askForResult();  // he has given it up meanwhile
        for (const PreyCfg& kind : prey()) allianceHuntPrey::announce(kind.preyID);
        tryToBegin();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_CHALLENGE_FAILED>(this, [this](auto&) { refused(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_BATTLE_END>(this, [this](auto& end) {
        if (!isChallengeSuccess_) return;  // an earlier battle is over, which he has left
        retData_ = end.retData;
        // From here on askForResult returns at once, so a repeat that is still waiting sends
        // nothing more.
        isBattleEnd_ = true;
        VeskDCloseLoading(&node());  // it would turn over the banner
        if (!isMarkBattleEnd_) {     // the realm was faster: nothing is left to ask for
            // With the mark set, a later endBattle returns at its first line. The timers it would
            // have stopped are therefore stopped here.
            isMarkBattleEnd_ = true;
            for (engine::TimerId* timer : {&battleTimer_, &spawnTimer_, &countDownTimer_}) stopTimer(*timer);
        }
        checkResult();
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_HUNT_CLOSE_BATTLE>(this, [this](auto&) { closePanel(); });
    VeskDAddMessage<MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY>(this, [this](auto& pack) {
        if (pack.key != "alliancehunt" || hasResHunt_) return;
        hasResHunt_ = true;
        for (allianceHuntPrey* prey : preyAnimals_) prey->updateAnimation();
    });
}

void allianceHuntBattleView::onEnterPanel() {
    // Tips stay off during the battle. refused switches them on early, because it has one to show,
    // and onExitPanel does so in any case.
    VeskDSwitchMsgTipOff();
    ambience_ = VeskDPlaySound("huntSound", "hunt_forestAmb");
    AudioEngine::playMusic("hunt_bg");
}

void allianceHuntBattleView::onExitPanel() {
    // True when he gave up before the realm had answered either way. Once a hunt is accepted,
    // askForResult sends the exit, so it isn't needed here.
    const bool leftEarly = isMarkBattleEnd_ && !isChallengeSuccess_ && !isRefused_;
    if (leftEarly) VeskDGetCtrl<allianceHuntCtrl>().reqExit();  // else the hunt would go on without him once it is accepted
    if (ambience_) AudioEngine::stopEffect(*ambience_);
    VeskDSwitchMsgTipOn();
    // endBattle leaves strafeTimer_ running so that the mode can run out, which is why it has to
    // be stopped here with the others.
    for (engine::TimerId* timer : {&battleTimer_, &spawnTimer_, &strafeTimer_, &countDownTimer_}) stopTimer(*timer);
    VeskDResetBackGroundMusic();
}

/// The hunt counts from its countdown on, so he is asked then too; once it is over or refused, he isn't.
void allianceHuntBattleView::close(engine::Node*, engine::Phase phase) {
    if (phase != engine::Phase::Ended) return;
    if (isRefused_ || isMarkBattleEnd_) return closePanel();
    pause();
    VeskDShowMsgBox(i18n("alliance_hunt_text_10"), i18n("common_text_204"), i18n("common_text_185"),
                    [screen = engine::WeakRef<allianceHuntBattleView>(this)](int answer, commonPromptBox&) {
                        allianceHuntBattleView* battle = screen.get();
                        if (!battle) return;
                        // This comes before the answer is looked at: after a No the battle goes
                        // on, and after a Yes the prey still need a running clock to walk off.
                        battle->resume();
                        if (answer == MSGBOX_CALLBACK_YES) battle->endBattle();
                    });
}

// --- Before the battle

void allianceHuntBattleView::stopTimer(engine::TimerId& timer) {
    // Takes the id by reference and leaves it at 0, the value it has before a timer is started.
    // Callers also pass timers that aren't running, as startCountDown does on its first run.
    VeskDManagerRemoveTimerCustom(clock_->scheduler(), id(), timer);
    timer = 0;
}

void allianceHuntBattleView::startCountDown() {
    countNum_ = count_num;
    stopTimer(countDownTimer_);
    countDownTimer_ = VeskDCreateTimerCustom(clock_->scheduler(), id(), [this](float) { countDown(); });
    countDown();
}

void allianceHuntBattleView::countDown() {
    // The number is shown before it is lowered: three calls show 3, 2 and 1, and the fourth finds
    // 0 and goes on below. startCountDown makes the first call itself, so the 3 appears at once.
    if (countNum_ > 0) return showBigNumber(countNum_--);
    stopTimer(countDownTimer_);
    isCountedZero_ = true;
    tryToBegin();
    // isBatleBegan_ is still false here if the realm hasn't answered. The loading sign then covers
    // the wait until tryToBegin closes it.
    if (!isBatleBegan_) VeskDShowLoading(&node(), {.isTransparent = true});
}

void allianceHuntBattleView::showBigNumber(int number, float opacity) {
    bigNumber_.setVisible(true);
    bigNumber_.setText(std::to_string(number));
    // The leap before has faded the number to 0, so opacity is set anew each time. The closing
    // seconds pass 160, which lets the field show through.
    bigNumber_.setOpacity(opacity);
    leap(bigNumber_, 3.2f, 2);
    VeskDPlaySound("huntSound", "hunt_star_time");
}

/// At the later of the countdown's end and the realm's answer.
void allianceHuntBattleView::tryToBegin() {
    // Both countDown and the success message call this. The earlier call returns here and the
    // later one starts the battle.
    if (!isCountedZero_ || !isChallengeSuccess_) return;
    VeskDCloseLoading(&node());
    // The last number may still be in its leap. It is stopped and made opaque again, ready for the
    // closing seconds.
    bigNumber_.stopActions();
    bigNumber_.setOpacity(255);
    bigNumber_.setVisible(false);
    img_fight_.setVisible(true);
    leap(img_fight_, 0.6f, 0.4f);
    beginBattle();
}

/// Tips would be dropped during a battle; this one is none any more.
void allianceHuntBattleView::refused() {
    // A request that fails and the realm's own refusal both lead here, and the tip should appear
    // once.
    if (isRefused_) return;
    isChallengeSuccess_ = false;
    isRefused_ = true;
    stopTimer(countDownTimer_);
    bigNumber_.setVisible(false);
    VeskDSwitchMsgTipOn();
    VeskDShowMsgTip(i18n("alliance_hunt_text_failed"));
    // He had given up already and was waiting for a result, which a refused hunt doesn't have.
    if (isMarkBattleEnd_) closePanel();
}

// --- The battle

void allianceHuntBattleView::resetBattle() {
    battleTime_ = HUNTING_ROUND_TIME;
    oriSumScore_ = awardPoint_ = 0;
    curScore_ = 0;
    arrowNum_ = HUNTING_MAX_ARROW;
    energyPoint_ = deEnergyPoint_ = 0;
    powerMode_ = HUNTING_POWER_MODE::NORMAL;
    preyAnimals_.clear();
    // isChallengeSuccess_ is left alone on purpose: beginBattle calls this in the middle of an
    // accepted challenge, and without that flag the result message would be dropped.
    isMarkBattleEnd_ = isBattleEnd_ = isPlayingEndAnim_ = hasPlayedEndAnim_ = isTouchBegin_ = isBatleBegan_ = false;
    updateArrowNum();
    text_time_.setText(VeskDConvertSecondToStringNoDayNoHour(battleTime_));
}

void allianceHuntBattleView::beginBattle() {
    // Asked before resetBattle, which clears both marks; otherwise a hunt that is over could start
    // again.
    if (isMarkBattleEnd_ || isBattleEnd_) return;
    resetBattle();
    HuntData data = VeskDGetCtrl<allianceHuntCtrl>().getHuntData();
    challengePoint_ = data.challengePoint;
    generateSet_ = std::move(data.generateSet);
    // This has to follow resetBattle, which sets the award to 0. The same holds for isBatleBegan_
    // further down.
    awardPoint_ = VeskDGetCtrl<allianceHuntCtrl>().getAwardPoint();
    maxScoreLimit_ = getScoreLimit();
    updateScore();
    VeskDPlaySound("huntSound", "hunt_star_war");
    isBatleBegan_ = true;
    stopTimer(battleTimer_);
    battleTimer_ = VeskDCreateTimerCustom(clock_->scheduler(), id(), [this](float) { everySecond(); });
    everySecond();
    startSpawning();
}

// With 90 on the clock the first call shows 90 and leaves 89. The call after 89 more seconds shows
// 1 and leaves 0, and the next one ends the battle, 90 seconds after the first.
void allianceHuntBattleView::everySecond() {
    if (battleTime_ <= 0) {
        bigNumber_.setVisible(false);
        stopTimer(battleTimer_);
        endBattle();
    }
    text_time_.setText(VeskDConvertSecondToStringNoDayNoHour(battleTime_));
    text_time_.setColour(battleTime_ <= hurrySeconds ? hurry : inTime);
    if (battleTime_ > 0 && battleTime_ <= lastSeconds) showBigNumber(battleTime_, 160);
    battleTime_ = std::max(0, battleTime_ - 1);
}

void allianceHuntBattleView::startSpawning() {
    stopTimer(spawnTimer_);
    spawnIndex_ = 0;
    spawnTick_ = 0;
    spawnTimer_ = VeskDCreateTimerCustom(
        clock_->scheduler(), id(), [this](float dt) { spawn(dt); }, true);
    // Deals what is due at the very start. It needs spawnTimer_ to be set already, because with an
    // empty list spawn stops that timer at once.
    spawn(0);
}

/// Strafing, they come twice as fast.
void allianceHuntBattleView::spawn(float dt) {
    constexpr float hundredths = 100;
    constexpr size_t ahead = 3;
    spawnTick_ += dt * (powerMode_ == HUNTING_POWER_MODE::FULL ? spawnScaleFast : spawnScaleNoraml);
    // beginTime is in hundredths: an entry at 250 is due when spawnTick_ reaches 2.5, which takes
    // 2.5 seconds, or 1.25 when strafing throughout. The loop catches up on several entries after
    // a long step. The list must be in order of beginTime, since a late entry holds back those
    // behind it.
    while (spawnIndex_ < generateSet_.size() && float(generateSet_[spawnIndex_].beginTime) / hundredths <= spawnTick_) {
        spawnPrey(generateSet_[spawnIndex_++]);
        // spawnIndex_ has moved on already: once entry 0 is dealt it is 1, and entry 4 is
        // announced. Near the end of the list there is nothing left to announce.
        if (spawnIndex_ + ahead < generateSet_.size()) allianceHuntPrey::announce(generateSet_[spawnIndex_ + ahead].preyInfo.preyID);
    }
    if (spawnIndex_ >= generateSet_.size()) stopTimer(spawnTimer_);
}

void allianceHuntBattleView::spawnPrey(const HuntSpawn& entry) {
    allianceHuntPrey* prey = nullptr;
    // Prey are reused, and a new one is made only when none is idle. Clock, rate and view are
    // given once, at its making; init then fits new and reused prey alike to the entry.
    if (tbAnimals_.empty()) {
        prey = &battleLayer_.add(engine::create<allianceHuntPrey>());
        prey->initSchedulerAndManager(clock_);
        prey->setHeroScoreRate(heroScoreRate_);
        prey->setBattleView(this);
    } else {
        prey = tbAnimals_.back();
        tbAnimals_.pop_back();
        prey->setVisible(true);
    }
    prey->init(entry, HuntBattleArea::ofScreen());
    preyAnimals_.push_back(prey);
}

void allianceHuntBattleView::recyclePrey(allianceHuntPrey& prey) {
    // To be called once for each prey that leaves the field. A second call would put it into the
    // idle list twice, and spawnPrey would then deal the same one as two.
    std::erase(preyAnimals_, &prey);
    tbAnimals_.push_back(&prey);
}

// --- Its end

/// Prey on the field walk on, and a strafe mode runs out.
void allianceHuntBattleView::endBattle() {
    if (isMarkBattleEnd_) return;
    for (engine::TimerId* timer : {&battleTimer_, &spawnTimer_, &countDownTimer_}) stopTimer(*timer);
    isMarkBattleEnd_ = true;
    // The request goes out along with the banner, so the answer can arrive while it plays.
    askForResult();
    playEndBanner();
}

/// Until it comes: without it he would stand on an empty field. What hasn't been accepted yet can't be ended.
void allianceHuntBattleView::askForResult() {
    constexpr float pause = 1;
    if (isBattleEnd_) return;
    // Shown even when the challenge hasn't been accepted yet, since he has to wait in that case
    // too; the success message then calls this again.
    VeskDShowLoading(&node(), {.isTransparent = true});
    if (!isChallengeSuccess_) return;
    result_.ask([] { VeskDGetCtrl<allianceHuntCtrl>().reqExit(); },
                [this](bool accepted) {
                    if (!accepted)
                        VeskDDelayCallOnce(
                            id(), "result", [this] { askForResult(); }, pause);
                });
}

void allianceHuntBattleView::playEndBanner() {
    using namespace engine;
    if (isPlayingEndAnim_) return;
    isPlayingEndAnim_ = true;
    img_battle_end_.setOpacity(0);
    img_battle_end_.setVisible(true);
    // The banner takes 0.5 + 1 + 0.5 = 2 seconds. The flags change before checkResult is called,
    // which needs hasPlayedEndAnim_ to go on to the result.
    img_battle_end_.run(sequence({fadeTo(0.5f, 255), delay(1), fadeTo(0.5f, 0), hide(), call([this] {
                                      isPlayingEndAnim_ = false;
                                      hasPlayedEndAnim_ = true;
                                      checkResult();
                                  })}));
}

// Called when the result arrives and when the banner has ended. If the result comes while the
// banner is still running, playEndBanner returns at once and the banner's end leads back here.
void allianceHuntBattleView::checkResult() {
    if (!isBattleEnd_) return;
    if (hasPlayedEndAnim_) showResult();
    else playEndBanner();
}

/// What the realm has counted holds.
void allianceHuntBattleView::showResult() {
    const int64_t score = retData_.baseScore;
    curScore_ = double(score);
    // Works back to the score before award and hero: 1450 against 1000, with an award of 200 and a
    // rate of 1.25, gives 1250 / 1.25 = 1000. A score that only equals the target has lost, so no
    // award is taken off.
    oriSumScore_ = int64_t(std::ceil(double(score - (score > challengePoint_ ? awardPoint_ : 0)) / heroScoreRate_));
    updateScore();
    const OwnLord own = VeskDGetCtrl<lordInfoCtrl>().getBaseInfo();
    const auto result = engine::create<allianceHuntPopView>();
    result->init({.popStyle = score > challengePoint_ ? allianceHuntPopView::win : allianceHuntPopView::lost,
                  .score = double(score),
                  .multipleTimes = retData_.multipleTimes,
                  .challengePoint = challengePoint_,
                  .uinfoSelf = {.uid = own.uid, .nickName = own.nickName, .iconID = own.imageId, .avatar = own.avatar},
                  .uinfoTarget = rival_.uinfo,
                  .isTargetRobot = rival_.uid == 0});
    result->show();
}

/// For developers.
void allianceHuntBattleView::drawRoads() {
    constexpr engine::Colour colours[] = {{0, 0, 255}, {0, 255, 0}, {0, 255, 255}, {255, 0, 0}};
    constexpr float width = 2;
    if (!gAllianceHuntDebug) return;
    // The node is found again by its name and cleared, so another init doesn't draw over the old
    // lines.
    auto* lines = node().find<engine::Shapes>("debugNode", true);
    if (!lines) lines = &node().add(engine::create<engine::Shapes>(), 2);
    lines->name = "debugNode";
    lines->clear();
    const HuntBattleArea area = HuntBattleArea::ofScreen();
    // Roads are numbered from 1 and colours from 0, hence the road - 1 below. The remainder by 4
    // joins the last corner to the first.
    for (int road = 1; road <= 4; ++road) {
        const Vec2 low(area.spawnX, area.roadH[road]), high(area.endX, area.roadH[road] + area.singleH);
        const Vec2 corners[] = {low, {high.x, low.y}, high, {low.x, high.y}};
        for (size_t i = 0; i < 4; ++i) lines->line(corners[i], corners[(i + 1) % 4], width, colours[road - 1]);
    }
}
