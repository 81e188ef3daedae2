#pragma once
#include "base/records/liveRoom.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class GridScrollView;
class commonTabBtn;
class djHead;

/// Who gave an anchor the most: in the player's kingdom or in all, by week, month and in all.
class djRankView : public basePanel {
public:
    djRankView();
    void open(const engine::Value& record) override;  // uid
    void onMessageListener() override;
    void initData(Uid uid);

private:
    void updateTab();
    void tabUpdate(int rankType);
    void getData();
    void updateView();
    void showRows(const std::vector<DJRank>& rows);
    void updateMine();
    bool isOfAllKingdoms() const;
    std::string nameOf(const DJRank& row) const;
    engine::Ref<engine::Node> createCell();
    void updateCell(engine::Node& cell, int index);
    void btnRankClickCallBack(const DJRank& row) const;

    Uid djuid_ = 0;
    int rankType_;
    std::vector<DJRank> rankData_;
    int rankNum_ = 0;  // the player's place in the shown list, from 1

    djHead& head_ = widget<djHead>("Top_CCS_djHead_head");
    commonTabBtn& tabs_ = widget<commonTabBtn>("Top_CCS_commonTabBtn_tab");
    engine::Button& change_ = child<engine::Button>("Top_Button_change");
    engine::Text& tip_ = child<engine::Text>("Center_Text_tip");
    GridScrollView& grid_;
    engine::Node& pattern_ = child("Node_clone");
};
