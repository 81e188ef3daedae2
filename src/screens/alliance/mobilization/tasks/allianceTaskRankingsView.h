#pragma once
#include "base/records/mobilization.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"
#include "ui/widgets/lists/PageNotice.h"

/// The alliances of the own group, page by page, and the members of the own alliance.
class allianceTaskRankingsView : public basePanel {
public:
    allianceTaskRankingsView();
    void onMessageListener() override;

private:
    void switchTo(int type);
    void showTabs();
    void requestData();
    void reloadScrollViewAlliance();
    void reloadScrollView();
    void updateRank();

    int curType_ = gMobilizationRankType::ALLIANCE;
    std::map<int, bool> requestFlag_;  // by tab
    bool hasNewAlliances_ = false;     // came while the other tab was shown
    std::vector<MobilizationAllianceRank> tableRankDataAlliance_;
    std::vector<MobilizationMemberRank> tableRankData_;
    int ownRankAlliance_ = 0, ownRank_ = 0;
    engine::VirtualList &alliances_ = child<engine::VirtualList>("Top_Size_ScrollView_alliance"),
                        &members_ = child<engine::VirtualList>("Top_Size_ScrollView_rank");
    LayoutTabs tabs_{node(), {{"btn_alliance", "common_text_1153"}, {"btn_player", "common_text_3572"}}, [this](int tab) {
                         switchTo(tab == 0 ? gMobilizationRankType::ALLIANCE : gMobilizationRankType::PLAYER);
                     }};
    PageNotice notice_;
};
