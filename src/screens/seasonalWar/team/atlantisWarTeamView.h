#pragma once
#include <map>

#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonTabBtn;

/// The kingdom's team in the seasonal war: its players, and the marches that concern it.
class atlantisWarTeamView : public basePanel {
public:
    atlantisWarTeamView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    enum Page { Team = 1, Marches };
    void choose(int page);
    template <class View>
    engine::Ref<basePanel> make();
    void showMarchCount();
    void openSettings() const;

    int page_ = Marches;
    engine::Node& pages_ = child("Node_pages");
    std::map<int, engine::Ref<basePanel>> shown_;  // each once it was chosen
    engine::Button& settings_ = child<engine::Button>("Bottom_Button_setting");
    commonTabBtn& tabs_ = widget<commonTabBtn>("Top_CCS_commonTabBtn_tab");
};
