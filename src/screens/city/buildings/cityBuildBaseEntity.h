#pragma once
#include "base/records/army.h"
#include "base/records/city.h"
#include "engine/input/phase.h"
#include "engine/time/clock.h"
#include "screens/city/buildings/cityBuildBase.h"

/// A building of the player's city. It reads its cell anew at every question, moves between its states as the cell and its queues say,
/// and asks the city's view for what is drawn over it. A kind of building derives from it and replaces what is particular to it:
/// REGISTER_BUILD(cityBuildBarracks) in its source makes the factory find it.
class cityBuildBaseEntity : public cityBuildBase {
public:
    // --- Its cell
    void initWithBuildCell(const BuildCell& cell);
    void initWithoutCell();
    void reInit();  // after a reconnection
    std::optional<BuildCell> getBuildCell() const;
    int64_t getIid() const;
    int64_t getBuildBid() const override;
    int getBuildLv() const;  // 1 without a cell
    int getBuildStarLv() const;
    int getBuildState() const;  // BUILD_STATE
    int getBuildStarState() const;

    // --- Level, stars, marks
    virtual void updateLv();
    virtual void updateTextLv();
    void showBuildLv();
    void hideBuildLv();
    void updateLvPos();
    virtual void updateStarLvPos();
    void udpateIsCanUpGrade();
    void udpateIsCanUpgradeStar();
    virtual void sMsgUpdateBuildCanUpgrade();  // at most once a second, and once more behind a burst
    void updateStarLv(const MESSAGE_BUILD_STAR_UPGRADE& data = {});
    virtual void updateStarLvBgLight();
    virtual void refreshBuildStarState(const MESSAGE_BUILD_STAR_UPGRADE& data);
    virtual void sMsgStarBegins(const MESSAGE_BUILD_STAR_UPGRADE& data) { updateStarLv(data); }
    virtual void sMsgStarEnded(const MESSAGE_MAINCITYVIEW_BUILDSTAR_QUEQUE_CALLBACK& end) { updateStarLv({.index = end.index}); }

    // --- State: none, idle, locking, building, working, harvesting, demolishing
    std::string_view getState() const { return state_; }
    void setState(int buildState);  // as the cell says
    void setBlockState(std::string_view state) { blockState = state; }
    void changeState();  // goes to the block state, if the way is open
    void setIsCancel(bool value) { isCancel = value; }
    bool getIsCancel() const { return isCancel; }
    void setIsReconnected(bool value) { isReconnected = value; }
    bool getIsReconnected() const { return isReconnected; }

    // --- What shows the state
    void showGlow() override;
    void hideGlow();
    void showAnimWorking(bool withGlow = true);
    void hideAnimWorking();
    void showNormalParticle() { loadSeries("buildParticleNormal_", "buildCsdNormal"); }
    void hideNormalParticle() { removeSeries("buildParticleNormal_", "buildCsdNormal"); }
    void showBrightParticle() { loadSeries("buildParticleBright_", "buildCsdBright"); }
    void hideBrightParticle() { removeSeries("buildParticleBright_", "buildCsdBright"); }
    void showWorkDone();
    void hideWorkDone();
    virtual void showTopTipEffect();
    void hideTopTipEffect();
    void showCoolingPanel();
    void hideCoolingPanel();
    void showAnimBoost();
    void hideAnimBoost();
    void showAnimBuildWorker(bool isHideHammer = false);
    void hideAnimBuildWorker();
    void showEffectUpgrade();
    void setHasNpcTip(bool value) { hasNpcTip = value; }
    void claimNpcTipReward();  // its bubble goes when the reward is there

    // --- Produce, finished goods, boosts
    void beginTime();
    void endTime();
    void reBeginTime();
    void updateTime();
    int64_t getCurrentHarvest() const;
    int64_t getMaxHarvest() const;
    static bool getIsHarvestMuch(double current, double max) { return max > 0 ? current / max >= 0.0167 : current > 0; }
    int getHarvestState() const { return harvestState; }
    void setHarvestState(int state) { harvestState = state; }
    bool getIsCanHarvestTrain();
    void doHarvesting();
    void harvestTrainArmy();
    void harvestRes();
    void requestRefused() { collected_ = 0, hasNpcTip = true, isWaitTraining_ = false; }  // it offers again what it has
    void harvestCame() { collected_ = 0; }                                                // what has grown since then is offered
    void harvestBatchRes();
    bool canHarvestBatchRes() const;
    static ItemId getBoostToolId(int64_t ofBid);
    int64_t getBoostToolNum() const;
    int64_t getBoostGold() const;
    void doBoostCallBack(int answer);  // of the box that asks whether gold may be spent
    void doRequestBoostByGold();
    void doRequestBoostByTool();
    static int64_t getBuffEffectType(int64_t ofBid);  // 0 for none
    std::optional<Buff> getBuff() const;
    bool getHasBuff() const { return getBuffTime() > 0; }
    int64_t getBuffRemainTime() const;
    int64_t getBuffTime() const;
    bool getIsShowBuff() const { return isShowBuff; }
    void updateBuff();

    // --- Queues, help of the alliance, whether it is busy
    std::optional<int64_t> getTrainingQueueType() const;
    std::optional<Queue> getTrainingQueue() const;
    bool getIsTraining() const;
    std::optional<int64_t> getBuildQueueType() const;
    std::optional<Queue> getBuildQueue() const;
    std::optional<int64_t> getQueueType() const;
    virtual std::optional<Queue> getQueue();  // kept until a change of state
    void setQueueDirty(bool value) { queueDirty = value; }
    std::optional<Queue> getPromotingQueue() const;
    std::optional<Queue> getBuildStarQueue() const;
    std::optional<Queue> getBuildStarSecondQueue() const;
    std::optional<Queue> getBuildStatueBraveQueue() const;
    std::optional<int64_t> getBuildStarQueueType() const;
    std::optional<Queue> getBuildDiggingQueue() const;
    struct Job {
        int64_t id = 0, count = 0;
    };
    std::optional<Job> getTrainingAidAndCount() const;

    bool getIsCanSpeedUpFree() const { return isCanSpeedUpFree; }
    void setIsCanSpeedUpFree(bool value) { isCanSpeedUpFree = value; }
    bool getIsCanSpeedUpStrongFree() const { return isCanSpeedUpStrongFree; }
    void setIsCanSpeedUpStrongFree(bool value) { isCanSpeedUpStrongFree = value; }
    bool getIsCanResearchFree() const { return isCanResearchFree; }
    void setIsCanResearchFree(bool value) { isCanResearchFree = value; }
    void doSpeedUpFree();
    void doSpeedUpResearchFree() { doSpeedUpFree(); }
    void doSpeedUpStrongFree();
    bool getHasSpeedUpCooling() const { return getSpeedUpCoolingTime() > 0; }
    int64_t getSpeedUpCoolingTime() const;

    std::vector<int64_t> getReqHelpQueueTypeList() const;
    bool getIsNeedReqHelp() const { return !getReqHelpQueueTypeList().empty(); }
    void doReqHelp();
    void doReqHelpByQueueType(int64_t queueType);
    bool getHasAnyAllianceHelpList() const;
    void updateAllianceHelpList();
    void doAllianceHelpAll();

    bool checkCanTrainOrUpgrade();  // tells the player why not
    void setIsWaitTraining(bool value) { isWaitTraining_ = value; }
    void sMsgTrainArmyImmediatelyBack(const MESSAGE_MAINCITYVIEW_TRAIN_ARMY_IMMDIATELY_BACK& data);
    void sMsgBuildTrainFailed(const MESSAGE_MAINCITYVIEW_BUILD_TRAIN_FAILED& data);
    bool getIsWaitTrainig() const { return isWaitTraining_; }
    void showInvalidOpTip() { showTip("common_text_1028"); }
    void showIsTrainningTip() { showTip("common_text_1131"); }
    void showIsBuildingTip() { showTip("common_text_1132"); }
    bool isIdle();

    // --- Locks by the castle's level
    virtual bool getIsLocked() const;
    bool getIsLockVisible() const;  // true: not to be seen at all
    void updateIsLock();
    void showBuildLock();
    void hideBuildLock();
    virtual void showLock();
    virtual void hideLock();

    // --- What kinds replace
    void onMessageListener() override;
    void onExitOther() override;
    virtual void onAfterInitWithBuildCell() {}
    virtual void onAfterInitWithoutBuildCell() {}
    virtual void onAfterReconnected() {}
    virtual void updateViewModel();  // the look of its level
    virtual void updateTopTip() {}
    virtual void updateViewAfterBuild() {}
    virtual void updateViewAfterReset() { updateTopTip(); }
    virtual void showAnimWorkingSpecific() {}
    virtual void hideAnimWorkingSpecific() {}
    virtual void showWorkingEffect() {}
    virtual void removeWorkingEffect() {}
    virtual void checkGuide() {}
    virtual void turnToHarvestView(bool /*animated*/) {}
    virtual void turnToNormalView(bool /*animated*/) {}
    virtual bool getIsOpening() const { return false; }
    virtual bool isCustomIdle() { return true; }
    virtual bool hasGuide() { return false; }
    virtual bool canShowTopTipBox() { return isIdle(); }  // somebody may speak over it

    void loadBaseView() override;
    void buildButtonCallFun(engine::Touch& touch, engine::Phase phase);
    bool getIsCanMove() const;  // may change places

    bool isFixedBuild = false;  // never shows the mark of an upgrade
    engine::Vec2 posEtUpgradeOffset{0, 10};
    std::optional<TroopCount> trainedArmy;

protected:
    std::string pictureOf(const ViewItem& item) const override;
    void listenToUpgradeMark();
    void listenToStars();
    /// Shows or hides a child that is made when it first shows: then the answer is true.
    bool setEffect(std::string_view name, bool shown, float z, engine::Ref<engine::Node> (*make)());
    void showBubble(std::optional<int64_t> topType = {});
    void hideBubble(std::optional<int64_t> topType = {});
    /// The bubbles of its queue come before its own.
    bool hasQueueBubble() const { return getIsCanSpeedUpFree() || getIsCanSpeedUpStrongFree() || getIsNeedReqHelp(); }
    /// The name before the building while a finger is on the ground.
    void showNamePlate(std::string_view textKey);
    bool isOneOf(std::initializer_list<int64_t> kinds) const { return std::ranges::find(kinds, getBuildBid()) != kinds.end(); }
    bool producesResource() const;

    virtual void onafterreset();
    virtual void onafterbuild();
    virtual void onafterwork();
    virtual void onafterdemolish();
    virtual void onafterharvest();
    virtual void onleavebuilding();

private:
    bool doEvent(std::string_view event);
    void moveTo(std::string_view state) { setBlockState(state), changeState(); }
    void waitForQueue(const std::optional<Queue>& running);
    void delayUpdateState();
    void postKindRefresh();
    void postCastleLevel() const;
    void loadSeries(std::string_view stem, std::string_view last = {});
    void removeSeries(std::string_view stem, std::string_view last = {});
    void showTip(std::string_view textKey) const;
    std::optional<Queue> ownQueue(int64_t type, bool anyInstance = false) const;

    std::string_view state_ = "none", blockState = "idle";
    bool isCancel = false, isReconnected = false, hasNpcTip = false, singleIsMoved = false, isShowWarLv = false, isShowBuff = false;
    bool isCanSpeedUpFree = false, isCanSpeedUpStrongFree = false, isCanResearchFree = false, queueDirty = true;
    int harvestState = 0;
    bool isWaitTraining_ = false;
    int64_t collected_ = 0;  // stock that was asked for, until it is gone
    double udpateIsCanUpGradeTime = -1;
    std::optional<Queue> queue;
    engine::TimerId timeHandler = 0;
};
