/*
 * Declares a panel that shows one of two lists at a time, and the row it uses for an entry. Panel
 * and row both hold copies: the panel those of the list on screen, the row its own entry and list
 * type, which its delete button needs later. A row therefore has to get initData() before its
 * button is of use.
 */
#pragma once
#include "base/constants/allianceDef.h"
#include "base/records/alliance.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"

/// The alliances on the black and on the white list, and what another entry costs.
class allianceBlackWhiteView : public basePanel {
public:
    allianceBlackWhiteView();
    void onMessageListener() override;
    void onEnterPanel() override;

private:
    void changeState(int listType);
    // Takes the list that was changed, which need not be the one on screen.
    void updateData(int changedList);
    void updatePoint();
    void updateScrollWithData();
    void fill(engine::Node& row, const ListedAlliance& entry);
    void btnAddClickCallBack() const;

    int curType_ = gAllianceBWListType::BLACK;
    // Set by the first reply and not reset; before that no position is stored.
    bool hasLists_ = false;
    std::vector<ListedAlliance> entries_;
    std::map<int, engine::Vec2> offsets_;  // by list: where he left it

    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_list");
    engine::Text& points_ = child<engine::Text>("Text_point");
    engine::Text& price_ = child<engine::Text>("Text_needPoint");
    engine::Button& add_ = child<engine::Button>("Button_add");
    engine::Text& addTitle_ = child<engine::Text>("Text_add");
};

/// An alliance on one of the lists. Officers may take it off.
class allianceBlackWhiteSingle : public baseView {
public:
    static constexpr engine::Size size{640, 135};
    explicit allianceBlackWhiteSingle(engine::Body body = "allianceBlackWhiteSingle");
    void initData(const ListedAlliance& listData, int listType);
    void setClickCallBack(engine::Fn<> tapped);

private:
    void btnClickCallBack() const;

    ListedAlliance singleData_;
    int listType_ = gAllianceBWListType::BLACK;
    engine::Node& touch_ = child("Panel_single");
    engine::Node& flag_ = child("Node_flag");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Button& delete_ = child<engine::Button>("Button_delete");
};
