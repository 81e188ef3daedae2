#pragma once
#include "engine/widget/widgets.h"
#include "state/army/presetNames.h"
#include "ui/touchBaseView.h"

/// Gives a preset another name. Each letter typed is judged at once.
class troopFlagTeamsRename : public touchBaseView {
public:
    troopFlagTeamsRename();
    void initData(int troopID);
    void open(const engine::Value& record) override;  // {troopID}

private:
    PresetNameFault check() const;
    void updateView();
    void rename();

    int troopID_ = 1;
    engine::Text& warning_ = child<engine::Text>("Text_warn");
    engine::Image& mark_ = child<engine::Image>("Image_yesno");
    engine::EditBox& name_ = child<engine::EditBox>("TextField_rename");
    engine::Button& rename_ = child<engine::Button>("Button_rename");
};
