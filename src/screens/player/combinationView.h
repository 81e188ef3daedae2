#pragma once
#include <map>

#include "base/records/player.h"
#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "ui/touchBaseView.h"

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
        engine::Node *list = nullptr, *closer = nullptr;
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

    int64_t index_ = 0;
    std::map<int, Cell> cells_;  // by kind
    commonPopBox& frame_ = widget<commonPopBox>("CCS_commonPopBox_bg");
    engine::Button& rename_ = child<engine::Button>("Button_rename");
    engine::Button& save_ = child<engine::Button>("Button_ok");
};

/// Tells the player when one of the sets is still closed.
bool allUnlocked(const Combination& sets);
