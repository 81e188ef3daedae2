/*
 * Declares the three-tab panel and the state its drawing methods share: the chosen tab, a flag for
 * the first request, two timers and the nodes they fill.
 */
#pragma once
#include "engine/time/clock.h"
#include "screens/alliance/treasure/allianceStoreHouseSingle.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

class commonAutoScrollList;

/// The alliance's treasure on three tabs: the chests on offer, the player's own, and those of allies who call for help.
class allianceStoreHouseView : public basePanel {
public:
    allianceStoreHouseView();
    void open(const engine::Value& record) override;  // `tab`: 1 to 3
    void onMessageListener() override;
    // A tag outside 1 to 3 changes nothing.
    void gotoBtn(int tag);

protected:
    void fitToScreen() override;

private:
    enum Tab { Offer = 1, Mine, Help };
    using Cell = allianceStoreHouseSingle::CellData;

    void select(int tag);
    void refreshGreenPoint();
    bool beginDraw(Tab tab);
    bool showsJoinHour();
    void showEmpty(std::string_view key);
    void fill(std::vector<Cell> cells);

    void showTreasureListView(bool isRefresh = false, bool forceFree = false);
    void showFreeTip();
    void showRefreshTime();
    void showRefreshButton();
    void fillOffer(bool isRefresh, bool forceFree);
    void showMyTreasureView();
    void showHelpListView();

    void await();
    void onBtnRefreshClick();
    void onBtnDigClick(const TreasureChest& chest);
    void onBtnCallHelpClick(const TreasureChest& chest);
    void onBtnHelpOtherClick(const TreasureChest& chest);
    void onBtnHelpOtherByGoldClick(const TreasureChest& chest);
    void onBtnReceiveClick(const TreasureChest& chest);

    // Counts from 1; 0 stands only until the constructor chooses a tab, and tabTag_ - 1 serves as
    // an index.
    int tabTag_ = 0;
    bool isInit_ = true;  // the data is still to be asked for
    // Empty while no such timer runs; tested before one is made, so redrawing starts no second.
    std::optional<engine::TimerId> nextAutoTimer_, autoTimer_;
    commonAutoScrollList& list_;
    // LayoutTabs hands over a place counted from 0 and Tab starts at 1, hence tab + 1.
    LayoutTabs tabs_{
        node(),
        {{"Button_treasureList", "allitreas_btn_01"}, {"Button_myTreasure", "allitreas_btn_02"}, {"Button_helpList", "allitreas_btn_03"}},
        [this](int tab) { select(tab + 1); }};
    // In the order of Tab, so a tab's content is at its number less 1: Help, 3, at index 2.
    std::array<engine::Node*, 3> contents_{&child("Top_Node_bzList"), &child("Top_Node_mine"), &child("Top_Node_helpList")};
    engine::Text& joinNotice_ = child<engine::Text>("Text_join1hour");
    engine::Text& joinTime_ = child<engine::Text>("Text_time");
    engine::Node& records_ = child("Bottom_Node");
    engine::Button& refresh_ = child<engine::Button>("Button_fresh");
};
