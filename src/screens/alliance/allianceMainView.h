#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class allianceMainScroll;

/// Where a member lands: his alliance above, its menu or log in the middle, members, invitations and management below.
class allianceMainView : public basePanel {
public:
    allianceMainView();
    void onMessageListener() override;
    void endShow() override;
    void onIntoPanel() override;
    bool takesBack() override;
    /// "allianceMenuSingle#3" is the third entry of the menu.
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

    void click2View();  // he has just founded it: its guide may begin
    void mainScrollMenuCall(int menuType);

private:
    void initData();
    void updateFlag();
    void updateGreen();
    void bindButton(std::string_view name, void (*act)(engine::Button& button));

    allianceMainScroll& scrollMain_ = widget<allianceMainScroll>("CCS_allianceMainScroll_scroll");
    engine::Node& bottom_ = child("Bottom_Node");
    engine::Node& flag_ = child("Node_flag");
    engine::Text& leaderLabel_ = child<engine::Text>("Text_leader");
    engine::Text& leaderName_ = child<engine::Text>("Text_leader_name");
    engine::Button& manage_ = child<engine::Button>("Button_manage");
};
