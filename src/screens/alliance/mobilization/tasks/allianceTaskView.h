#pragma once
#include <functional>
#include <map>

#include "base/records/mobilization.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"

class commonProgressBar;

/// A task that the board shows: the player's own, or one of the alliance's.
struct BoardItem {
    MobilizationTask mission;
    int taskType = gMobilizationTaskType::ALLIANCE;
};

/// The alliance's task board. Members take tasks from it, one at a time, and hand them in for points.
class allianceTaskView : public basePanel {
public:
    allianceTaskView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    struct State {
        engine::Fn<> updateView, updateTime, onClick_btn_award;
    };
    void bindControls();
    void fillStates();
    void addUserState(int standing, std::vector<std::string_view> shown, std::function<std::string()> tip);
    void init();
    void reset();
    void startCountdown();

    void showNormal();
    void updateAllianceState();
    void updateScore();
    void updateBuyTimes();
    void buyTime();
    void updateOwnMisson();
    void showOwnTime();
    void greyOwnTask(bool isGrey);
    void controlOwnTask();
    void awaitOwnTask();
    void updateGrid();
    void updateOneLog();
    void bringGridBack();

    std::map<int, State> activityStates_, userStates_;  // by gMobilizationActivityStatus and gMobilizationAliStatus
    State* state_ = nullptr;
    PersonalMission mission_;
    std::vector<MobilizationTask> board_;
    uint64_t countdown_ = 0, ownTimer_ = 0;
    float gridHeight_ = 0;
    engine::VirtualList& grid_ = child<engine::VirtualList>("ScrollView_events");
    engine::Text &tip_ = child<engine::Text>("Top_Tip"), &stage_ = child<engine::Text>("text_level"),
                 &gained_ = child<engine::Text>("text_cur"), &span_ = child<engine::Text>("text_total");
    commonProgressBar& progress_ = widget<commonProgressBar>("CCS_commonProgressBar_exp");
    engine::Node& own_ = child("Node_receive");  // its parts are named like those of the cards
    engine::Button& control_ = child<engine::Button>("Button_control");
};
