#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class allianceActiveStageBox;

/// The board of the alliance's activeness: its level, the boxes of the day and the published tasks. Officers publish them here.
class allianceActiveView : public basePanel {
public:
    allianceActiveView();
    void onMessageListener() override;
    void onEnterOther() override;

protected:
    void fitToScreen() override;

private:
    enum Tab { Published = 1, Offers = 2 };
    void fixView();
    void chooseTab(Tab tab, bool isTap);
    void showList(bool fromTop);
    void setStaticData();
    void showRedPoint();
    void initBox();
    void updateTask();
    void contactLord();

    bool isManager_ = false, hasTask_ = false;
    Tab mIndex_ = Published;
    std::vector<engine::Ref<allianceActiveStageBox>> boxArray_;
    engine::Node& list_ = child("ScrollView_list");
    engine::Node& none_ = child("Node_None");
    engine::Node& manager_ = child("Top_Node_manager");
    engine::Node& select_ = child("Image_select");
    engine::Button& publishTab_ = child<engine::Button>("Button_tab_publish");
    engine::Button& todayTab_ = child<engine::Button>("Button_tab_today");
    engine::Text& published_ = child<engine::Text>("Text_published");
    engine::Button& log_ = child<engine::Button>("Button_log");
    engine::Button& contact_ = child<engine::Button>("Button_contactLord");
};
