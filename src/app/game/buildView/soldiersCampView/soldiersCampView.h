/*
 * Declares the training panel and the state its methods share. bid_ and type_ say what is trained,
 * tableSoldierList and curIndex which level is on show, armyData is the copy the display reads,
 * and armyCount is how many are wanted. initData must have run before the wheel, the level or the
 * queue mean anything; updateView then keeps armyData in step with curIndex.
 */
#pragma once
#include "app/constdef/armyDef.h"
#include "app/game/basePanel.h"
#include "app/game/buildView/soldiersCampView/soldiersTrainScrollSingle.h"
#include "app/records/ids.h"
#include "app/records/queues.h"

class buildCreateResBuySingle;
class cityBuildBaseEntity;
class commonGoldNormalBtn;
class commonProgressBar;
class commonSlider;
class timerLabel;
class wheelScrollView;

/// Trains the soldiers or traps of one building: a wheel of levels, what one of them is worth, and how many shall be made.
class soldiersCampView : public basePanel {
public:
    soldiersCampView();
    // "index" is read from the record too, and is 0 if absent.
    void open(const engine::Value& record) override;  // {bid, type: TRAIN_TYPE}
    // Can be called again for a refresh: the wheel and the chosen place are then kept.
    void initData(int64_t bid, int type, int64_t index = 0, cityBuildBaseEntity* building = nullptr);
    /// At the level of that kind of troops, above the city.
    void initDataWithArmyID(ItemId armyid, int type);
    // The place is not checked here; initData clamps it to the list.
    void scrollToChoose(int place) { curIndex = place; }  // before initData: the level that is shown first, from 0
    void showInfoNode();
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    // The level that is shown
    int chooseLevel(const armyLogic::TrainList& levels);
    // Only for the first initData; it appends to soldierArray, so a second run would double the
    // entries.
    void makeWheel();
    void selected(int place);
    // Copies the level at curIndex into armyData and redraws everything that depends on it; does
    // nothing while the list is empty.
    void updateView(bool keepsCount = false);
    void setBaseInfo();
    void fillWheel();
    std::string requirement() const;
    void leadToRequirement();
    void runTip();
    void updateToolTrainInfo();
    void dismiss();
    void promote();

    // Training
    void initSlier(bool keepsCount);
    int64_t getMaxCampCount() const;
    int64_t mostAtOnce() const;
    void updateTrainNode();
    void showCosts();
    void btnTrainClickCallBack();
    void btnTrainNowClickCallBack();
    void showResBuyView();
    void checkIsMaxSingleAdd(int mode);
    void trainArmySent(int mode);
    void updateLuckyBless();

    // The running queue
    void isTraining(bool training);
    void updateSpeedUpTool();
    void queueOver();

    // Decided by the type, whereas isElite goes by the building.
    bool isTrap() const { return type_ == TRAIN_TYPE::TRAP; }
    bool isElite() const;
    // The level last drawn by updateView, which lags behind curIndex until that has run; selected
    // relies on this to notice a change.
    ItemId armyid() const { return armyData.armyid; }

    int64_t bid_ = 0, index_ = 0;
    int type_ = TRAIN_TYPE::SOLDIERS;
    // Not owned, and null when initData is called without a building.
    cityBuildBaseEntity* buildEntity = nullptr;
    // Replaced on each initData. Places on the wheel and in soldierArray are indices into it.
    std::vector<armyLogic::Trainable> tableSoldierList;
    armyLogic::Trainable armyData;  // the level shown
    // Empty means that chooseLevel may still decide; once set, it outlives later calls of
    // initData.
    std::optional<int> curIndex;    // its place on the wheel
    // Goes back to 1 when another level is selected.
    int64_t armyCount = 1;
    bool needRes = false, needElite = false;  // what the chosen count lacks
    int64_t resCostGold = 0, trainGold = 0;   // gold for what is missing; and for the time
    // Empty when the building trains nothing; updateView and the guide both branch on it.
    std::optional<Queue> trianQueue;
    bool luckyBlessIsOpen = false;

    // Empty until makeWheel has run, which is how initData tells the first pass from later ones.
    engine::Ref<wheelScrollView> selectWheel;
    std::vector<engine::Ref<soldiersTrainScrollSingle>> soldierArray;
    std::vector<engine::Ref<buildCreateResBuySingle>> tableResSingle;

    // The references from here on are bound while the panel is constructed, after basePanel and in
    // the order written.
    engine::Node& centre_ = child("Center_Node");
    engine::Image& figure_ = child<engine::Image>("Image_army");
    engine::Text& own_ = child<engine::Text>("Text_have");
    engine::Node& trapNode_ = child("Node_trap");
    engine::Text& trapCount_ = child<engine::Text>("Text_trap");
    engine::Node& eliteNode_ = child("Node_elite");
    engine::Text& elitePoints_ = child<engine::Text>("Text_elite");
    engine::Text& lucky_ = child<engine::Text>("Text_luckyDay");
    engine::Node& line_ = child("Image_line");
    engine::Node& trainNode_ = child("Node_train");
    engine::Node& cells_ = child("Node_cells");
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    engine::Node& time_ = child("Node_trainTime");
    engine::Text& timeText_ = child<engine::Text>("Text_trainTime");
    engine::Text& eliteNotice_ = child<engine::Text>("Text_eliteNotice");
    engine::Button& train_ = child<engine::Button>("Button_train");
    commonGoldNormalBtn& trainNow_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_trainNow");
    engine::Node& untrainNode_ = child("Node_untrain");
    engine::Text& requirement_ = child<engine::Text>("Text_des");
    engine::Button& jump_ = child<engine::Button>("Button_jump");
    engine::Node& queueNode_ = child("Node_trainQueue");
    engine::Text& queueName_ = child<engine::Text>("Text_name");
    commonProgressBar& queueBar_ = widget<commonProgressBar>("CCS_commonProgressBar_speedUp");
    // Set in the constructor from a text inside queueBar_, so it has to stay declared after it.
    timerLabel& queueTime_;
    commonGoldNormalBtn& speedUp_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_speedUp");
    engine::Button& speedUpTool_ = child<engine::Button>("Button_speedUpTool");
    engine::Button& promote_ = child<engine::Button>("Button_promote");
};
