#pragma once
#include "base/records/seasonalWar.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonHead;

/// A player's points from all sources together, in whole ones. `weight` multiplies them in some battles.
int64_t totalPointsOf(const PointRank& row, std::optional<double> weight = {});

/// A kingdom or a player in a ranking of a battle: what he earned, and where. A tap on a player's head shows his profile.
class atlantisBattlePointRankSingle : public baseView {
public:
    struct Options {
        std::optional<double> scoreWeight;
    };
    explicit atlantisBattlePointRankSingle(engine::Body body = "atlantisBattlePointRankSingle");
    /// The node's tag is its place in the list, from 0: its rank, unless the row has one.
    void initData(const PointRank& row, const Options& options = {});

private:
    void showBearer(const PointRank& row);
    void showSources(const PointRank& row);

    engine::Node &stripe_ = child("Panel_Color"), &flag_ = child("Node_flag"), &sources_ = child("Node_Point"),
                 &people_ = child("Node_People");
    commonHead& head_ = widget<commonHead>("CCS_commonHead_head");
    engine::Sprite& badge_ = child<engine::Sprite>("Sprite_rank");
    engine::Text &rank_ = child<engine::Text>("Text_rank"), &name_ = child<engine::Text>("Text_Name"),
                 &total_ = child<engine::Text>("Text_Total"), &score_ = child<engine::Text>("Text_num");
    const float nameAt_ = name_.position().y;
};
