/*
 * Declares the view that explains the scoring, filled once from a set of rules.
 */
#pragma once
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/touchBaseView.h"

class commonAutoScrollList;

/// How points are earned in battle.
class atlantisPointHelpView : public touchBaseView {
public:
    // What differs between the callers: both texts are shown as given, and rankType selects one
    // line of the list.
    struct Rules {
        std::string detailStr, title;
        int rankType = 1;  // 1 kingdoms, 2 players
    };
    atlantisPointHelpView();
    void initData(const Rules& rules);
    void open(const engine::Value& record) override;  // those of kingdoms

private:
    void fill(engine::Node& line, const atlantisActivityRead::PointRule& rule) const;
    engine::Node& single_ = child("Node_Single");
    commonAutoScrollList& list_ = widget<commonAutoScrollList>("ScrollView_item");
};
