#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// The upper part of a rally's detail: who leads it or is attacked, where, who may join, and how long it still takes.
class allianceWarRallyHead : public baseView {
public:
    explicit allianceWarRallyHead(engine::Body body);

    /// `relation`: a gAWarViewMemberType that gives all its colour.
    void showSide(const std::string& title, int relation, bool isSelfIn);
    void showInfo(const MapEnd& mainParty, int members);
    void showTroops(int64_t count, int64_t most);
    /// Which classes and levels may join this rally; null: nobody does.
    void showTerms(const March* leader);
    void showTime(const March& leader, bool isAttacker);

private:
    void showClasses(const std::set<int>& barred);
    void showLowestLevel(const March& leader);

    engine::Text& state_ = child<engine::Text>("Text_state");
    engine::Text& members_ = child<engine::Text>("Text_memberValue");
    engine::Node& distance_ = child("Node_distance");
    engine::Node& classes_ = child("Node_mass");
    engine::Node& level_ = child("Node_lv");
};
