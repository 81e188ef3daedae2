#pragma once
#include "base/records/allianceEvents.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonTabBtn;

/// The lists of enemies: those of the alliance, and those who attacked the player himself.
class allianceCounterSysView : public basePanel {
public:
    static constexpr int alliance = 1, own = 2;  // its tabs

    allianceCounterSysView();
    void open(const engine::Value& record) override;  // {tab}
    void onMessageListener() override;
    void endShow() override;
    void onExitPanel() override;
    void tabChange(int tag);
    void initData();

protected:
    void fitToScreen() override;

private:
    void tabChosen(int tag);
    void offerToJoin();
    void fetchOwn();
    void showList();
    void showGuide();

    int curTab_ = alliance;
    std::map<int, std::vector<CounterEnemy>> fightData_;  // by tab; absent until fetched
    engine::Ref<engine::Node> finger_;
    commonTabBtn& tabs_;
    engine::Node &template_ = child("Node_copy"), &list_ = child("Top_Size_ScrollView_list");
    engine::Button& join_ = child<engine::Button>("Button_join");
};
