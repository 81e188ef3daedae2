/*
 * Declares a panel that binds its texts, button and bar by name while it is constructed, and
 * splits its drawing between the running study and the cards of recommendations.
 */
#pragma once
#include "app/game/basePanel.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "state/research/technologyCtrl.h"

class commonProgressBar;

/// The college: what is researched now, and what is best researched next.
class collegeView : public basePanel {
public:
    collegeView();
    // The record is ignored, so nothing passed on opening changes the panel.
    void open(const engine::Value&) override {}
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;  // "Button_study": of the first recommendation

private:
    void refresh();
    void showStudying();
    void tick();
    void speedUp();
    void showRecommend(engine::Node& card, const technologyCtrl::Recommended& next);
    void study(const technologyCtrl::Recommended& next);

    // These references bind once, during construction, so the named nodes must be in the layout by
    // then.
    engine::Text& title_ = child<engine::Text>("Text_title");
    engine::Node& studying_ = child("Center_Node_techInfo");
    engine::Text& noRecommend_ = child<engine::Text>("Text_noRecommend");
    engine::Text& time_ = child<engine::Text>("Text_time");
    engine::Button& speedUp_ = child<engine::Button>("Button_speedUp");
    commonProgressBar& bar_ = widget<commonProgressBar>("CCS_commonProgressBar_time");
};
