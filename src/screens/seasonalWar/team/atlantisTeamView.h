#pragma once
#include "screens/seasonalWar/team/atlantisMemberGroupSingle.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/FoldingList.h"

/// The players of the kingdom's war team by their classes.
class atlantisTeamView : public basePanel {
public:
    atlantisTeamView();
    void onMessageListener() override;
    /// For another screen to set in: without title and settings.
    void initAtlantisWarView();

private:
    void showKingdom(const Kingdom& kingdom);
    void rebuild();
    void showGroups();

    std::vector<CampGroup> groups_;  // managers first, those held back last
    engine::Text &name_ = child<engine::Text>("Text_kingdom"), &count_ = child<engine::Text>("Text_count");
    engine::Node& flag_ = child("Node_flag");
    engine::Button& settings_ = child<engine::Button>("Bottom_Button_setting");
    FoldingList list_;
};

/// The player may say which troops the team needs.
bool maySetTeam();
