#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

class anchorSearchBase;
class commonAutoScrollList;

/// Over a spectator's world map: the way to the battles that he may watch.
class anchorSelectTip : public basePanel {
public:
    explicit anchorSelectTip(engine::Body body = "anchorSelectTip");
    void onMessageListener() override;
};

/// Battles of the remains war, found by a player's name or by division.
class anchorSearchView : public basePanel {
public:
    anchorSearchView();
    void onMessageListener() override;

private:
    enum Tab { Name, Segment };
    struct Search {
        engine::Node& content;
        engine::Button& button;
    };

    Search& current() { return searches_[tabs_.chosen()]; }
    void changeTab(int tab);
    void resetView();
    void showNone(const char* why);
    void setRefresh(bool isRefresh, bool isForced = false);
    void initSegments();
    void selectSegment(int segment);
    void searchName();
    void beginSearch();
    void requestPage();
    void takePage(const MESSAGE_SERVER_REMAINS_ANCHOR_ROOMS& page);

    int segment_ = 1, count_ = 0;
    bool isRefresh_ = false;
    std::vector<AnchorRoom> rooms_;
    AnchorRoomQuery query_;  // the search that was made; its next pages ask the same
    engine::EditBox& name_ = child<engine::EditBox>("TextField_search_name");
    std::vector<engine::Node*> segments_{&child("Node_Segment_5"), &child("Node_Segment_6"), &child("Node_Segment_7")};
    Search searches_[2]{{child("Top_Node_name"), child<engine::Button>("Button_Search_name")},
                        {child("Top_Node_segment"), child<engine::Button>("Button_Search_segment")}};
    LayoutTabs tabs_{
        node(), {{"CheckBox_Name", "Anchor_btn_08"}, {"CheckBox_Search_Segment", "Anchor_btn_07"}}, [this](int tab) { changeTab(tab); }};
    commonAutoScrollList& list_;
};

/// One of these battles.
class anchorSearchSingle : public baseView {
public:
    explicit anchorSearchSingle(engine::Body body = "anchorSearchSingle");
    void open(const engine::Value& record) override;
    void initData(const AnchorRoom& room);

private:
    AnchorRoom room_;
    anchorSearchBase& score_ = widget<anchorSearchBase>("CCS_anchorSearchBase_title");
    engine::Node& accurate_ = child("Sprite_Accurate_Search");
};
