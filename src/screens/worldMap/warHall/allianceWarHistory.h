#pragma once
#include "base/records/alliance.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/widgets/lists/LoadMoreLine.h"

/// What the alliance has fought, page by page. The black and the white list narrow it.
class allianceWarHistory : public basePanel {
public:
    allianceWarHistory();
    void onMessageListener() override;
    void onEnterPanel() override;

private:
    enum Filter { All, NoWhite, Black };
    void choose(Filter filter);
    void rebuild();
    bool passes(const WarRecord& battle) const;
    void askForPage(int64_t index);

    std::vector<WarRecord> battles_;  // all that were loaded
    std::vector<size_t> shown_;       // places in battles_
    std::optional<int64_t> nextPage_ = 1;
    Filter filter_ = All;
    engine::CheckBox* boxes_[3];
    engine::Text& nothing_ = child<engine::Text>("Center_no_tip");
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_history");
    LoadMoreLine more_;
};
