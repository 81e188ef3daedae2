#pragma once
#include "base/records/alliance.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

/// Which rank may do what. The leader changes the cells that are open to him and saves them together.
class allianceMemberRankInfoView : public basePanel {
public:
    allianceMemberRankInfoView();
    void close(engine::Node* sender = nullptr, engine::Phase phase = engine::Phase::Ended) override;
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void initData();
    void showOwnRank();
    void showMore();
    engine::Size measure(const PermissionRow& row) const;
    void fill(engine::Node& line, int index);
    void fillCell(engine::Node& cell, int index, int rank);
    void changeDateInsert(int index, int rank);
    void btnClickCallBack();
    void edit(bool isEditing);

    std::vector<PermissionRow> rows_;  // from the top, as the leader wants them
    PermissionChanges changes_;        // each cell that differs from what is saved
    bool isEditing_ = false;
    Asking saving_;

    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_rank");
    engine::Node& own_ = child("Top_Image_own");
    engine::Node& pattern_ = child("Node_row");
    engine::Node& foot_ = child("Node_foot");
    engine::Node& more_ = child("Image_more");
    engine::Button& change_ = child<engine::Button>("Button_change");
};
