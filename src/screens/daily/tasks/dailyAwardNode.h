#pragma once
#include "base/records/activities.h"
#include "engine/list/virtualList.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class dailyAwardTreasure;

/// The page of the daily tasks: points with their boxes, chests, tasks, and the switch to fast passes. It stands in questView.
class dailyAwardNode : public basePanel {
public:
    explicit dailyAwardNode(engine::Body body = "dailyAwardNode");
    void onMessageListener() override;
    void onEnterPanel() override;
    void endShow() override;

    /// How far the bar is filled. The goals' marks stand evenly, whatever points lie between them.
    static float percentOf(int64_t points, const std::vector<int64_t>& goals);

private:
    void updateAll();
    void updateTitle();
    void updateTime();
    void updateBox();
    void updateTreasure();
    void updateScroll();
    void updatePassTool();

    bool isReduce = true;  // false: the rows offer passes
    std::vector<EverydayTask> itemsData;
    std::vector<dailyAwardTreasure*> chests_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_events");
    engine::Button& mode_ = child<engine::Button>("Button_mode");
    engine::Text& time_ = child<engine::Text>("Text_time");
};
