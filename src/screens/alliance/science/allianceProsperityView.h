#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonTabBtn;

/// How the alliance prospers, and the popularity that its members' donations fill. The other tab is the sciences' screen.
class allianceProsperityView : public basePanel {
public:
    allianceProsperityView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void initWidget();
    void initData();
    void refreshProsperity();
    void refreshPopularity();
    void showFullEffect();

    commonTabBtn& tabs_;
    engine::Node& main_ = child("Node_main");
    engine::Node& badge_ = child("Image_redPoint");
    engine::Button& donate_ = child<engine::Button>("Button_donate");
};
