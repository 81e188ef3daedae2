#pragma once
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// Which gems the gem bag shows. What was ticked holds, however it closes.
class wargemSettingView : public touchBaseView {
public:
    wargemSettingView();
    void onExitPanel() override;

private:
    void initData();
    void updateBtn();

    std::vector<engine::CheckBox*> tableGemType;  // in the order of the filters
    bool selectAll = false, changeState = false;
    engine::ScrollView& list_ = child<engine::ScrollView>("ScrollView_select");
    engine::Button& all_ = child<engine::Button>("Button_select");
};
