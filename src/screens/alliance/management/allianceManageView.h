#pragma once
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"

class commonRedPoint;

/// The way to all that a member may look at or change in his alliance, and out of it.
class allianceManageView : public basePanel {
public:
    allianceManageView();
    void onMessageListener() override;
    void endShow() override;

private:
    void initData();
    void updateFlag();

    std::vector<int> entries_;  // gAManage
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_icon");
    engine::Node& flag_ = child("Node_flag");
    engine::Text& name_ = child<engine::Text>("Text_alliance");
};

/// One entry of that menu.
class allianceManageSingle : public baseView {
public:
    explicit allianceManageSingle(engine::Body body = "allianceManageSingle");
    void initData(int mid);
    void onMessageListener() override;

private:
    void updateGreen();
    void showManageSecondView();

    int mid_ = 0;
    engine::Button& button_ = child<engine::Button>("Button_icon");
    engine::Image& icon_ = child<engine::Image>("Sprite_icon");
    engine::Text& name_ = child<engine::Text>("Text_name");
    commonRedPoint& badge_ = widget<commonRedPoint>("CCS_commonRedPoint_green");
};
