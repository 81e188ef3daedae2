#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// Which marches the player wants to see last, in the war list and in the watch tower.
class allianceWarSettingView : public touchBaseView {
public:
    enum ViewType { WatchTower = 1, WarList };  // from where it was opened, for the statistics
    allianceWarSettingView();
    void setViewType(int viewType) { viewType_ = viewType; }
    void open(const engine::Value& record) override;  // {"viewType": 1}

private:
    /// A condition beside its field.
    struct Condition {
        engine::CheckBox& box;
        engine::EditBox& field;
        engine::Panel& panel;
        std::string (*corrected)(const std::string& typed);
    };
    void initView();
    void connect(Condition& condition);
    void updateView();
    static void setConditionEnable(Condition& condition, bool on);
    void setting();

    int viewType_ = WarList;
    engine::CheckBox& single_ = child<engine::CheckBox>("CheckBox_single");
    engine::CheckBox& mass_ = child<engine::CheckBox>("CheckBox_mass");
    engine::CheckBox& moveLine_ = child<engine::CheckBox>("CheckBox_moveline");
    engine::Panel& moveLinePanel_ = child<engine::Panel>("Panel_moveline");
    Condition level_, power_;
};
