#pragma once
#include "base/records/worldmap.h"
#include "engine/list/virtualList.h"
#include "screens/worldMap/marchLists/refreshThrottle.h"
#include "ui/touchBaseView.h"

class QueueRoot;

/// All single marches of one side to one goal, which stands on top. It closes when none is left.
class allianceWarListInfoView : public touchBaseView {
public:
    allianceWarListInfoView();
    /// False, and it isn't to be shown, when no march is there.
    bool initData(int64_t indexID, const std::vector<March>& marches, const QueueRoot& queueRoot);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void dataSort(std::vector<March> marches);
    void showHeader();
    void openTimeUp(float dt);
    void sortAnew();
    template <class M>
    void hear(bool mayClose);

    int64_t indexID_ = 0;
    const QueueRoot* queueRoot_ = nullptr;
    std::vector<March> marches_;
    RefreshThrottle throttle_;
    engine::VirtualList& list_ = child<engine::VirtualList>("ScrollView_atk");
    engine::Node& time_ = child("Node_quickTime");
};
