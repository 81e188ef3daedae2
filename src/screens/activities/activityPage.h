#pragma once
#include "engine/widget/widgets.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/basePanel.h"

/// Stands in for an activity's screen, under that screen's name: what the activity is, how long it runs, and where it is played, if at all.
class activityPage : public basePanel {
public:
    activityPage();
    std::string_view className() const override { return screen_; }
    /// {id, screen}
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void refresh();
    void showCard();
    void showRules();

    engine::Image& banner_ = child<engine::Image>("Image_banner");
    engine::Node& words_ = child("Node_words");
    engine::Text& description_ = child<engine::Text>("Text_des");
    std::string screen_ = "activityPage";
    ActivityCard card_;
    bool wasListed_ = false;  // it had a card, or ran
};

/// An activity without a screen that is played elsewhere: its page tells the rules, and a button leads there.
struct PlayedElsewhere {
    PlayedElsewhere(int64_t activity, std::string (*rules)(), void (*go)());
};
