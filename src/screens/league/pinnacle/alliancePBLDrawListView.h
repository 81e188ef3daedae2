#pragma once
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;
class commonPopBox;
class commonTabBtnEX;

/// Which legions fight in an area, by group, the strongest first.
class alliancePBLDrawListView : public touchBaseView {
public:
    alliancePBLDrawListView();
    void initData(int area);
    void open(const engine::Value& record) override;  // {area}
    void onMessageListener() override;

private:
    void OnBtnChangeClick(int tab);
    void btnBackClick(int step);
    void updateData(const AreaDraw& answer);
    void updateFlag();
    void updateScroll();
    void refreshSingle(engine::Node& row, const DrawnLegion& legion, int place) const;

    int curAid_ = 1, curGid_ = 1;
    int64_t ownLegion_ = 0;
    std::map<int, std::map<int, std::vector<DrawnLegion>>> drawData_;  // by area and group
    commonPopBox& frame_;
    commonTabBtnEX& tabs_;
    commonAutoScrollList& list_;
    engine::Node &flag_ = child("Image_ownGroup"), &template_ = child("Node_clone");
};
