#pragma once
#include "base/records/rankAward.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonRewardRow;

/// Places of a ranking and what they bring: a row of a list.
class commonRankAwardSingle : public baseView {
public:
    explicit commonRankAwardSingle(engine::Body body = "commonRankAwardSingle");
    void initData(const RankAward& award);

private:
    engine::Sprite& medal_ = child<engine::Sprite>("Sprite_rank");
    engine::Text& places_ = child<engine::Text>("Text_rank");
    commonRewardRow& rewards_ = widget<commonRewardRow>("CCS_commonRewardRow_items");
};
