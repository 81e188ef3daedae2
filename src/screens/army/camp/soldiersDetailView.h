#pragma once
#include "base/constants/armyDef.h"
#include "base/records/ids.h"
#include "engine/list/scrollView.h"
#include "engine/scene/part.h"
#include "screens/army/camp/soldierAttributes.h"
#include "state/army/armyLogic.h"
#include "ui/touchBaseView.h"

class commonScrollIndicatorNumber;

/// Who the details are about: a level of a camp's soldiers or traps.
struct SoldierRecord {
    int64_t bid = 0;
    int type = TRAIN_TYPE::SOLDIERS;
    ItemId armyid = 0;
};

/// All that is known of the soldiers or traps of one building, a page for each level.
class soldiersDetailView : public touchBaseView {
public:
    soldiersDetailView();
    void initData(const SoldierRecord& record);
    void open(const engine::Value& record) override;  // {bid, type, armyid}; with `single` only that one
    void onMessageListener() override;

    // For who shows one kind alone.
    void hideLRBtn();
    void hidePage();
    void setPromoteBtn();

private:
    void updatePage();
    void showSoldier(soldierAttributes::Look look);
    void updateSkills();
    void updateOwn();
    void turn(int by);
    void showPromotion();
    int64_t held() const;
    ItemId armyid() const { return tableSoldierList.empty() ? 0 : tableSoldierList[size_t(index)].armyid; }
    void placeButtons();
    void promote();
    void dismiss();

    std::vector<armyLogic::Trainable> tableSoldierList;
    int index = 0;
    bool offersPromotion = false;  // from then on each page judges for itself
    int soldierType = TRAIN_TYPE::SOLDIERS;
    int64_t buildID = 0, shownOwn = 0;
    engine::ScrollView& skills_ = child<engine::ScrollView>("ScrollView_skill");
    engine::Node& skillRow_ = child("Node_skillSingle");
    engine::Node& page_ = child("Node_page");
    engine::Node& ownRow_ = child("Node_own");
    engine::Text& own_ = engine::part<engine::Text>(ownRow_, "Text_own");
    engine::Button& promote_ = child<engine::Button>("Button_promote");
    engine::Button& dismiss_ = child<engine::Button>("Button_dissolve");
    engine::Button& last_ = child<engine::Button>("Button_left");
    engine::Button& next_ = child<engine::Button>("Button_right");
};
