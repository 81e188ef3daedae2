#pragma once
#include "base/records/alliance.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/LoadMoreLine.h"

class commonFramTitle;

/// The kingdom's alliances, page by page, with a search. Who has none may also found his own here.
class allianceJoinView : public basePanel {
public:
    allianceJoinView();
    void onMessageListener() override;
    void onIntoPanel() override;
    void closePanel() override;

private:
    /// He had none when he came, and is a member now.
    bool hasFoundOne() const;
    void fitToScreen() override { updateCreateBtn(); }
    void compatibleTwoGame();
    void initData(bool isFresh);
    void requestAll();
    void initSearchData();
    void showList(bool hasMore, engine::ScrollView::Hold hold);
    void pointAtOpenOne();
    void updateCreateBtn();
    void search();

    const bool seeksOne_;
    std::vector<Alliance> allianceListData_;
    bool hasMore_ = false, hasSearched_ = false;
    engine::WeakRef<engine::Node> greeting_;  // lies over the list
    engine::TimerId untilSeen_ = 0;

    commonFramTitle& title_ = widget<commonFramTitle>("Top_CCS_commonFramTitle_join");
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_ScrollView_list");
    engine::EditBox& searchBox_ = child<engine::EditBox>("TextField_search");
    engine::Button& searchButton_ = child<engine::Button>("Button_search");
    engine::Button& optionsButton_ = child<engine::Button>("Button_options");
    engine::Node& createBar_ = child("Bottom_Node");
    engine::Node& condition_ = child("Node_condition");
    LoadMoreLine more_;
};
