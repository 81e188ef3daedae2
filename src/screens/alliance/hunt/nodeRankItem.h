#pragma once
#include "base/records/hunt.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// A rival in one of the hunt's two lists.
struct HuntRankRow {
    int nodeType = 1;  // a HUNTING_RANK_NODE_TYPE: the list it stands in
    HuntRival rankData;
    int rankType() const;  // a HUNTING_RANK_TYPE
    int place() const;     // robots have none: 0
};

class nodeRankItem : public baseView {
public:
    explicit nodeRankItem(engine::Body body = "nodeRankItem");
    void initData(const HuntRankRow& row);
    /// `tapped` gets the row; `challenged` its rival, in the list that has the button.
    void setHandle(engine::Fn<const HuntRankRow&> tapped) { tapped_ = std::move(tapped); }
    void setChallengeHandle(engine::Fn<const HuntRival&> challenged) { challenged_ = std::move(challenged); }

private:
    HuntRankRow row_;
    engine::Fn<const HuntRankRow&> tapped_;
    engine::Fn<const HuntRival&> challenged_;
    engine::Sprite& medal_ = child<engine::Sprite>("Sprite_Rank");
    engine::Text& rank_ = child<engine::Text>("text_my_rank");
    engine::Button& challenge_ = child<engine::Button>("btn_challenge");
    engine::Text& reward_ = child<engine::Text>("text_reward_num");
};

/// The player's own row, at the foot of both lists.
class nodeRankBottom : public baseView {
public:
    explicit nodeRankBottom(engine::Body body = "nodeRankBottom");
    void init(const std::optional<HuntRankRow>& row);  // none: he has no rank
};
