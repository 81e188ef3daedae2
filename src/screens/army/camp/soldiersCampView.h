#pragma once
#include "base/constants/armyDef.h"
#include "base/records/queues.h"
#include "base/settings.h"
#include "screens/army/camp/soldiersTrainScrollSingle.h"
#include "ui/basePanel.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/panels/asking.h"
#include "ui/widgets/costRow.h"

namespace Config {
inline constexpr Setting<engine::Value> SoldiersCampView_trainSoldiersLog{"Game:SoldiersCampView:trainSoldiersLog~table",
                                                                          engine::Scope::Player};
}  // namespace Config

class cityBuildBaseEntity;
class commonGoldNormalBtn;
class commonSlider;
class queueBlock;
class soldierAttributes;
class soldierFigure;
class soldierSkillSingle;
class wheelScrollView;

/// The level that the training screen shows, and how many of it are chosen.
struct CurSoldier {
    int64_t bid = 0;
    int type = TRAIN_TYPE::SOLDIERS;
    int64_t index = 0;
    armyLogic::Trainable armyData;
    int64_t armyCount = 1;
    bool needRes = false, needElite = false;  // what so many lack
};

/// Trains the soldiers or traps of one building: a wheel of levels, what one of them is worth, and how many shall be made. On the level
/// of a warframe soldiers put some on instead.
class soldiersCampView : public basePanel {
public:
    soldiersCampView();
    void open(const engine::Value& record) override;  // {bid, type: TRAIN_TYPE}, or {armyid}: at that level
    void initData(int64_t bid, int type, int64_t index = 0, cityBuildBaseEntity* building = nullptr);
    /// At the level of that kind of troops, above the city.
    void initDataWithArmyID(ItemId armyid, int type);
    void scrollToChoose(int place) { curIndex = place - 1; }  // before initData: the level that is shown first, from 1
    void showInfoNode();
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

protected:
    void fitToScreen() override;

private:
    void again();  // initData with what it was given

    // The level that is shown
    int chooseLevel(const armyLogic::TrainList& levels);
    engine::Size wheelSize() const;
    void makeWheel();
    void turnWheelTo(int place);
    void selected(int place);
    void updateView(bool keepsCount = false);
    void showArea();
    void updateArmyInfo();
    void updatePromoteIcon();
    static constexpr int skillSlots = 4;
    soldierSkillSingle& skill(int place);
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
    void jumpRes(ItemId resid);
    bool mayTrain();
    void btnTrainClickCallBack();
    void btnTrainNowClickCallBack();
    void showResBuyView();
    void checkIsMaxSingleAdd(int mode);
    void trainArmySent(int mode);
    void updateLuckyBless();

    // Warframes
    bool isWearing() const;
    void resetWarframeSlider();
    void updateWearView();
    void jumpToTrainOrForg(ItemId resid);
    void btnWearClickCallBack();

    // The running queue
    void isTraining(bool training);
    void queueOver();

    bool isTrap() const { return tableCurSoldier.type == TRAIN_TYPE::TRAP; }
    bool isElite() const;
    ItemId armyid() const { return tableCurSoldier.armyData.armyid; }

    CurSoldier tableCurSoldier;
    cityBuildBaseEntity* buildEntity = nullptr;
    Asking training_;
    std::vector<armyLogic::Trainable> tableSoldierList;
    std::optional<int> curIndex;             // its place on the wheel, from 0
    int64_t resCostGold = 0, trainGold = 0;  // gold for what is missing; and for the time
    std::vector<resourceBuyView::ResNeed> needResList;
    std::optional<Queue> trianQueue;
    bool luckyBlessIsOpen = false;
    const bool isWarForbid;
    std::optional<int> voice_;  // the sound of whom the wheel chose last

    engine::Ref<wheelScrollView> selectWheel;
    std::vector<engine::Ref<soldiersTrainScrollSingle>> soldierArray;

    engine::Node& centre_ = child("Center_Node");
    soldierFigure& figure_ = widget<soldierFigure>("CCS_soldierFigure_figure");
    engine::Node& above_ = child("Node_above");
    engine::Text& own_ = child<engine::Text>("Text_have");
    engine::Node& trapNode_ = child("Node_trap");
    engine::Text& trapCount_ = child<engine::Text>("Text_trap");
    engine::Node& eliteNode_ = child("Node_elite");
    engine::Text& elitePoints_ = child<engine::Text>("Text_elite");
    engine::Text& lucky_ = child<engine::Text>("Text_luckyDay");
    engine::Node& line_ = child("Image_line");
    soldierAttributes& attributes_ = widget<soldierAttributes>("CCS_soldierAttributes_info");
    engine::Node& trainNode_ = child("Node_train");
    costRow costs_{child("Node_cells"), 112};
    commonSlider& slider_ = widget<commonSlider>("CCS_commonSlider_slider");
    int64_t mostBefore_ = 0;  // that fitted when the slider was set
    engine::Node& time_ = child("Node_trainTime");
    engine::Text& timeText_ = child<engine::Text>("Text_trainTime");
    engine::Text& eliteNotice_ = child<engine::Text>("Text_eliteNotice");
    engine::Node& trainGroup_ = child("Node_trainBtn");
    const engine::Vec2 trainPlace_ = trainGroup_.position();
    engine::Button& train_ = child<engine::Button>("Button_train");
    commonGoldNormalBtn& trainNow_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_trainNow");
    engine::Button& wear_ = child<engine::Button>("Button_Wear");
    engine::Node& untrainNode_ = child("Node_untrain");
    engine::Text& requirement_ = child<engine::Text>("Text_des");
    engine::Button& jump_ = child<engine::Button>("Button_jump");
    engine::Node& queueNode_ = child("Node_trainQueue");
    engine::Text& queueName_ = child<engine::Text>("Text_name");
    queueBlock& queue_ = widget<queueBlock>("CCS_queueBlock_speedUp");
    engine::Button& promote_ = child<engine::Button>("Button_promote");
};
