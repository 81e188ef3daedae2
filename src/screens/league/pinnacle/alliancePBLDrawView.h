#pragma once
#include "base/records/league.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonDropDownBox;

/// Legions draw the area in which they fight: a light runs over all eight and stays on one. Each area shows who stands there.
class alliancePBLDrawView : public basePanel {
public:
    alliancePBLDrawView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    static constexpr int areas = 8;

    void initView();
    void publicView(bool skipUpdateView = false);
    void updateView();
    void showChosen(bool isChoice, bool mayDraw = false);
    void showResult();
    void onSelDropDownBox(int tag);
    void btnClickCallBack();
    void runDrawAction();
    engine::Node& getAnimationNode(int area);
    void cleanAllAnimationNode();
    engine::Node& block(int area) { return child("Node_group__" + std::to_string(area)); }

    int seasonState_ = 0;
    std::vector<Legion> legionList_;
    std::optional<Legion> ownlegion_, curlegion_;
    bool isRunDraw_ = false;
    std::vector<engine::Ref<engine::Node>> shown_, spare_;  // marks on areas
    engine::Node &blocks_ = child("Node_groups"), &own_ = child("Node_own"), &choice_ = child("Node_sel"), &result_ = child("Node_result");
    engine::Button& draw_ = child<engine::Button>("Button_draw");
    commonDropDownBox& chooser_;
};
