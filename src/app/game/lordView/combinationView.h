#pragma once
#include <array>

#include "app/game/commonView/touchBaseView.h"
#include "app/records/player.h"
#include "engine/widget/widgets.h"
#include "state/player/combinationCtrl.h"

class commonDropDownBox;
class commonPopBox;

/// Chooses the sets that a combination puts on together.
class combinationView : public touchBaseView {
public:
    combinationView();
    void initData(int64_t index);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void initItem(engine::Node& cell, int kind);
    void updateConbination();
    void refreshItemSetID(int kind, int64_t set);
    void onClickSave();
    void onClickRename();

    int64_t index_ = 0;
    std::array<int64_t, 4> chosen_{};  // by kind; 0: none
    std::array<commonDropDownBox*, 4> boxes_{};
    commonPopBox& frame_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::Button& save_ = child<engine::Button>("Button_ok");
};

/// Says what putting a combination on costs, helps to get what is missing, and puts it on.
class combinationCostView : public touchBaseView {
public:
    combinationCostView();
    void initData(int64_t setID);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    engine::Ref<engine::Node> makeRow(const combinationCtrl::Price& cost) const;
    void onClickUse();
    bool checkSetUnLock() const;
    bool checkEnough();
    int64_t set_ = 0;
    engine::Node& rows_ = child("Node_rows");
    engine::Node& single_ = child("Node_single");
    engine::Text& tip_ = child<engine::Text>("Text_tips");
    engine::Text& free_ = child<engine::Text>("Text_free");
    engine::Button& use_ = child<engine::Button>("Button_ok");
};
