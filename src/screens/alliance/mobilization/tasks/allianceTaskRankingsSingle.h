#pragma once
#include "base/records/mobilization.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// An alliance or a member as the mobilization ranks them.
class MobilizationRankRow : public baseView {
public:
    void init(const MobilizationAllianceRank& row);
    void init(const MobilizationMemberRank& row);

protected:
    explicit MobilizationRankRow(engine::Body body) : baseView(std::move(body)) {}
    void showKind(bool isAlliance);
    float flagScale_ = 0.4f;
    engine::Sprite& medal_ = child<engine::Sprite>("Sprite_index");
};

/// A row of the rankings. A tap opens the alliance's card or the member's profile.
class allianceTaskRankingsSingle : public MobilizationRankRow {
public:
    explicit allianceTaskRankingsSingle(engine::Body body = "allianceTaskRankingsSingle");
    void init(const MobilizationAllianceRank& row);
    void init(const MobilizationMemberRank& row);
    void setHandle(engine::Fn<int64_t> asksForCard) { asksForCard_ = std::move(asksForCard); }  // gets the alliance's id

private:
    void tapped();
    int64_t aid_ = 0;
    Uid uid_ = 0;
    engine::Fn<int64_t> asksForCard_;
    engine::Image& bar_ = child<engine::Image>("Image_1");
};

/// The own row at the foot of the rankings.
class allianceTaskRankOwn : public MobilizationRankRow {
public:
    explicit allianceTaskRankOwn(engine::Body body = "allianceTaskRankOwn");
    void init(const MobilizationAllianceRank& row);
    using MobilizationRankRow::init;
};
