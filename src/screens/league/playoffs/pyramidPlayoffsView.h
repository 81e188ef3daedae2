#pragma once
#include "engine/list/scrollView.h"
#include "ui/basePanel.h"

class commonScrollIndicatorNumber;
class pyramidPlayoffsGroupNode;

/// The four groups of the playoffs, a page for each. It opens on that of the player's alliance.
class pyramidPlayoffsView : public basePanel {
public:
    pyramidPlayoffsView();
    void onMessageListener() override;
    void turnPage(int direction);  // 1: the next one, -1: the one before

protected:
    void fitToScreen() override;

private:
    pyramidPlayoffsGroupNode& getGroupNode(int page);
    void touchPanelClick(engine::Vec2 from, engine::Vec2 to);

    std::map<int, engine::Ref<pyramidPlayoffsGroupNode>> groupNodes_;  // by page, of those that were shown
    int curPageNum_ = 1;
    pyramidPlayoffsGroupNode *curGroupNode_ = nullptr, *nextGroupNode_ = nullptr;
    bool isTurnning_ = true;  // a turn may begin
    float scrollHeigh_ = 0;
    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_content");
    engine::Node& touchArea_ = child("Panel_touch");
    commonScrollIndicatorNumber& pagePoint_;
};
