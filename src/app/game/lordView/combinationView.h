#pragma once
#include <array>

#include "app/game/commonView/touchBaseView.h"
#include "app/records/player.h"
#include "engine/list/scrollView.h"
#include "state/player/combinationCtrl.h"

class commonPopBox;

/// Chooses the sets that a combination puts on together.
class combinationView : public touchBaseView {
public:
    combinationView();
    void initData(int64_t index);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    /// One kind, and the list that unfolds over it.
    struct Cell {
        engine::Text* name = nullptr;
        engine::Node* list = nullptr;
        engine::Button* select = nullptr;
        std::map<int64_t, engine::Node*> sSingleList;  // the marks of its rows, by set
        int64_t setID = 0;                             // 0: none
    };
    void initItem(engine::Node& cell, int kind);
    void fillList(engine::ScrollView& list, int kind);
    void showList(int kind, bool open);
    void updateConbination();
    void refreshItemSetID(int kind, int64_t set);
    void onClickSave();
    void onClickRename();
    Cell& cellOf(int kind) { return cells_[size_t(kind) - 1]; }

    int64_t index_ = 0;
    std::array<Cell, 4> cells_;
    commonPopBox& frame_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::Button& rename_ = child<engine::Button>("Button_rename");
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
