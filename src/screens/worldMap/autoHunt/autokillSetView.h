#pragma once
#include "base/records/army.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonItemAward;
class timerLabel;

/// Sets automatic hunting up, and starts or stops it. Each change is sent at once.
class autokillSetView : public touchBaseView {
public:
    autokillSetView();
    void initdata(bool isIceHunting = false);
    void open(const engine::Value& record) override;  // {ice}
    void onMessageListener() override;

private:
    void fitToScreen() override;

    // What the realm says
    void refresh();
    void showItems();
    void showFields();
    void showControls();
    void markPreset();

    // What the player wants
    void typed(engine::EditBox& field, int& pending, int (autokillSetView::*judge)(int));
    int judgeMinimum(int level);
    int judgeMaximum(int level);
    int judgeMarches(int count);
    bool isRestricted() const;
    void presetTapped(int preset);
    void askForPreset(int preset);
    void goTapped();
    void presetArrived(const MESSAGE_ARMY_TEAMORGANIZE_BACKDATA& preset);
    void wishHighest(bool wanted);
    void fix();
    void send();

    AutoHunt setup_;
    int limit_ = 1;  // the highest level that he can beat
    bool wasRunning_ = false, isIceHunting_ = false;
    int minimum_ = 1, maximum_ = 1, marches_ = 1;  // as last accepted in the fields
    int pendingPreset_ = 0, awaitedPreset_ = 0;
    std::vector<engine::Button*> presets_;
    engine::Ref<engine::Node> presetEffect_;
    std::vector<engine::Ref<commonItemAward>> items_;
    engine::EditBox& minimumField_ = child<engine::EditBox>("TextField_downNum");
    engine::EditBox& maximumField_ = child<engine::EditBox>("TextField_upNum");
    engine::EditBox& marchField_ = child<engine::EditBox>("TextField_troops");
    engine::CheckBox& highest_ = child<engine::CheckBox>("CheckBox_autolv");
    engine::CheckBox& useItems_ = child<engine::CheckBox>("CheckBox_autoitem");
    engine::Button& go_ = child<engine::Button>("Button_go");
    timerLabel& time_;
};
