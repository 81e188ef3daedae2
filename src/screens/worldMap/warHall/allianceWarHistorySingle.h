#pragma once
#include "base/records/alliance.h"
#include "base/records/marches.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A battle of the alliance: its own side, the enemy, who won, and how long ago that was.
class allianceWarHistorySingle : public baseView {
public:
    static constexpr engine::Size size{640, 90};
    static constexpr const char* asker = "allianceWarHistory";  // of the alliances that a tap shows

    explicit allianceWarHistorySingle(engine::Body body = "allianceWarHistorySingle");
    void initData(const WarRecord& record);

private:
    void showLosses(const Losses& losses);
    void showSide(engine::Node& node, const WarSide& side);
    void sideClicked(const WarSide& side);

    WarSide mine_, enemy_;
};

/// On which of the alliance's lists a side stands: gAllianceBWListType. A team's own entry comes before its alliance's.
std::optional<int> listOfSide(const WarSide& side);
