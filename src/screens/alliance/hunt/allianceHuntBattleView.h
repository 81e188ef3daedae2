/*
 * Keeps the state of a battle that is driven by timers, touches and messages from the realm. The
 * flags record which of these have come so far, and the methods that start and end the round read
 * them before they act, so the order of arrival may vary. Prey move between a list of those on the
 * field and a list of idle ones. The layout's nodes are held as references for as long as the
 * screen exists.
 */
#pragma once
#include <set>

#include "base/records/allianceEvents.h"
#include "base/records/hunt.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class allianceHuntPrey;
class heroHuntingItem;
class nodeBolt;

/// One battle of the alliance's hunt: prey cross the field, and the player shoots at them for 90 seconds to beat a rival's score. The realm
/// deals the prey and has the last word on the score.
class allianceHuntBattleView : public basePanel {
public:
    struct Opening {
        HuntRival rankData;
        int64_t selectHeroID = 0;  // 0: nobody leads the hunt
        int times = 1;             // challenges spent on it
    };
    allianceHuntBattleView();
    ~allianceHuntBattleView() override;
    void init(const Opening& record);
    void open(const engine::Value& record) override;  // {uid, hero, times}
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;

    // Pauses don't add up: one resume lets the clock run again, however often pause was called.
    void pause() { isPause_ = true; }
    void resume() { isPause_ = false; }
    // Takes the prey off the field's list, so it must not be called from inside a loop over
    // preyAnimals_.
    void recyclePrey(allianceHuntPrey& prey);
    /// A bolt has landed that was shot in that HUNTING_POWER_MODE.
    void onShotCallBack(int powerMode);
    int getTimeSpeedMode() const;  // a gAllianceHuntSpeedMode
    float getTimeSpeed() const;
    double getScoreLimit() const;

protected:
    void fitToScreen() override;

private:
    // --- The round
    void startCountDown();
    void countDown();
    void showBigNumber(int number, float opacity = 255);
    void tryToBegin();
    void beginBattle();
    void resetBattle();
    void everySecond();
    void startSpawning();
    void spawn(float dt);
    void spawnPrey(const HuntSpawn& entry);
    void stopTimer(engine::TimerId& timer);
    void endBattle();
    void askForResult();
    void playEndBanner();
    void checkResult();
    void showResult();
    void refused();
    void drawRoads();

    // --- Shooting
    bool touched(engine::Vec2 point, engine::Phase phase);
    void aim(bool isFresh);
    void zoom(float scale);
    void fire();
    void playTouchEffect();
    void judge(engine::Vec2 point, int hitPowerMode);
    void flyEnergy(engine::Vec2 from);
    void enterPowerFullMode();
    void quitPowerFullMode();
    void strafe(float dt);
    engine::Ref<engine::Node> makeWarning(std::string_view layout);
    void updateScore();
    void updateArrowNum();
    void updateEnergy();

    engine::Ref<engine::Clock> clock_ = engine::create<engine::Clock>();  // all that a pause stops goes by it

    HuntRival rival_;
    int64_t selectHeroID_ = 0;
    double heroScoreRate_ = 1, maxScoreLimit_ = 0, curScore_ = 0;
    // The score to beat has to be exceeded, not just reached. oriSumScore_ is the score without
    // the hero's rate and the award.
    int64_t challengePoint_ = 0, awardPoint_ = 0, oriSumScore_ = 0;
    // arrowNum_ and powerMode_ get their first values from resetBattle, which the constructor
    // calls.
    int arrowNum_, energyPoint_ = 0, deEnergyPoint_ = 0, powerMode_;
    // Holds a result only once isBattleEnd_ is set.
    HuntResult retData_;
    Asking result_;

    int countNum_ = 0, battleTime_ = 0;
    // The next entry of generateSet_ to be dealt; when it equals the size, spawning is over.
    size_t spawnIndex_ = 0;
    // spawnTick_ is spawning time, not clock time: it gains 2 for each second of strafing and 1
    // otherwise.
    float spawnTick_ = 0, energyTick_ = 0;
    int bmPowerNum_ = 0;  // the strafe seconds that are shown
    // 0 stands for a timer that isn't running. They belong to clock_'s scheduler and are to be
    // ended through stopTimer, which sets them back.
    engine::TimerId countDownTimer_ = 0, battleTimer_ = 0, spawnTimer_ = 0, strafeTimer_ = 0;
    std::vector<HuntSpawn> generateSet_;

    // isMarkBattleEnd_ says that the round is over on this screen, isBattleEnd_ that the realm's
    // result is here. Either can come first.
    bool isCountedZero_ = false, isChallengeSuccess_ = false, isRefused_ = false, isBatleBegan_ = false, isMarkBattleEnd_ = false,
         isBattleEnd_ = false, isPlayingEndAnim_ = false, hasPlayedEndAnim_ = false, isPause_ = false, hasResHunt_ = false;

    // spawnPrey puts a prey into this list and recyclePrey moves it to the other. The pointers own
    // nothing, since the prey are added to battleLayer_.
    std::vector<allianceHuntPrey*> preyAnimals_;  // on the field
    std::vector<allianceHuntPrey*> tbAnimals_;    // ready for reuse

    engine::Vec2 touchPoint_{0};
    bool isTouchBegin_ = false;
    engine::Ref<engine::Sprite> aimMark_;
    engine::Ref<engine::Node> warning1_, warning2_;
    std::vector<engine::Ref<engine::Node>> energyFlights_;  // idle ones
    // The handle of the forest sound, kept so that it can be stopped on leaving; none if there was
    // nothing to keep.
    std::optional<int> ambience_;

    // These are bound before the constructor's body runs. That works because the base class, which
    // looks the nodes up, is built first.
    engine::Node& battleLayer_ = child("Size_Battle_Layer");
    engine::Node& ground_ = child("bg_alliance_hunt_5");
    engine::Text& text_op_ = child<engine::Text>("text_op");
    engine::Text& text_time_ = child<engine::Text>("text_time");
    engine::Text& bigNumber_ = child<engine::Text>("bm_font_count_down");
    engine::Node& img_fight_ = child("img_fight");
    engine::Node& img_battle_end_ = child("img_battle_end");
    engine::ProgressBar& progressbar_energy_ = child<engine::ProgressBar>("progressbar_energy");
    engine::Node& node_progress_bar_ = child("node_progress_bar");
    engine::Node& barEffect_ = child("et_ah_progressbar");
    engine::Node& powerTip_ = child("et_ah_power_tip");
    engine::Text& strafeSeconds_ = child<engine::Text>("bm_font_strafe_count_down");
    engine::Text& arrowText_ = child<engine::Text>("Text_Info_Arrow_Num");
    engine::Text& skillText_ = child<engine::Text>("Text_Info_Skill_Num");
    engine::Text& heroSkillText_ = child<engine::Text>("Text_Info_HeroSkill_Num");
    nodeBolt& bolt_;
};
