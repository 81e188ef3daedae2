#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonAutoScrollList;
class commonHead;

/// Who leads the kingdom's war team. Its admin names the managers and changes the kingdom's flag.
class atlantisManagerView : public basePanel {
public:
    explicit atlantisManagerView(engine::Body body = "atlantisManagerView");
    void onEnterPanel() override;
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void show(const WarManagers& info);

    engine::Node &flag_ = child("Node_flag"), &heldBack_ = child("Node_setting");
    engine::Text &kingdom_ = child<engine::Text>("Text_kingdom"), &admin_ = child<engine::Text>("Text_name");
    commonHead& head_ = widget<commonHead>("CCS_commonHead_admin");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("Top_VirtualList_team");
};
