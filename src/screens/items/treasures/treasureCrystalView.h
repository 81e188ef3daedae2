#pragma once
#include "base/records/items.h"
#include "engine/widget/widgets.h"
#include "ui/panels/asking.h"
#include "ui/touchBaseView.h"

class timerLabel;

/// A treasure crystal: which of the five stages it holds, its task once it is open, and the way there.
class treasureCrystalView : public touchBaseView {
public:
    enum ItemStatus { NOTBIND = 1, BINDTASK = 2 };
    treasureCrystalView();
    /// `copy`: which of several; one in use has a task.
    void setItemData(ItemId itemID, const BagItem& copy);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    bool judgeClose();
    void refreshData();
    void showTask();
    void initTaskStage();
    void refreshTimeEnd(bool isEnabled);
    void playShowEffect();
    void gotoTask();
    void askForAnother();

    Asking opening_;
    ItemId itemID_ = 0;
    ItemStatus status_ = NOTBIND;
    int64_t limitedTime_ = 0;
    int stage_ = 1;
    std::optional<CrystalTask> taskInfo_;
    engine::Node& stages_ = child("Node_TaskSchedule");
    engine::Image& crystal_ = child<engine::Image>("Image_Crystal");
    engine::Text& task_ = child<engine::Text>("Text_Task");
    engine::Button& open_ = child<engine::Button>("Button_Open");
    engine::Button& refresh_ = child<engine::Button>("Button_Refresh");
    engine::Text& refreshTime_ = child<engine::Text>("Text_RefreshTime");
    engine::Text& leftTime_ = child<engine::Text>("Text_LeftTime");
    engine::Ref<engine::Node> mark_, showEffect_;
};
