#pragma once
#include "engine/time/clock.h"
#include "screens/research/collegeMainSingle.h"
#include "screens/research/collegeWaitSingle.h"
#include "state/research/technologyCtrl.h"
#include "ui/basePanel.h"

class collegeScrollSingle;
class commonEllipseBar;

/// The college: the categories of research on a ring, and below them what is researched now or best researched next.
class collegeView : public basePanel {
public:
    collegeView();
    void onMessageListener() override;
    void onEnterPanel() override;
    /// Also "collegeMainSingle:TID", the category of a technology; "Button_study" is the first recommendation's.
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

private:
    void fitToScreen() override;
    void fitRing();
    engine::Vec2 placeOfCategory(size_t index) const;
    void playEntrance();

    void refresh();
    void showRecommendations();
    void showRecommendation(engine::Node& slot, const technologyCtrl::Recommended& entry);
    void showResearch();
    void showBlocks(bool isResearching);
    void tick();
    void showWaitingSlot();
    void showLuckyLine();
    void showCentrepiece();
    engine::Node* buttonOfCategory(std::string_view category) const;

    std::optional<technologyCtrl::Studying> studying_;
    engine::TimerId countdown_ = 0;
    float ringRadius_ = 0;
    std::vector<engine::Ref<collegeMainSingle>> categories_;
    engine::Ref<collegeWaitSingle> waitingSlot_;  // with the privilege only

    engine::Node& ring_ = child("Node_ring");
    engine::Node& ball_ = child("CCS_collegeXFTBall_ball");
    engine::Node& light_ = child("CCS_collegeXFTLight_light");
    engine::Node& idle_ = child("Bottom_Node");
    engine::Node& research_ = child("Center_Node_techInfo");
    engine::Node& timer_ = child("Node_timer");
    engine::Text& time_ = child<engine::Text>("Text_leftTime");
    engine::Button& details_ = child<engine::Button>("Button_detail");
    collegeScrollSingle& badge_;
    commonEllipseBar& progress_;
};
