#pragma once
#include "base/records/rankAward.h"
#include "ui/touchBaseView.h"

struct RankAwardLook {
    engine::Size singleSize{536, 80};
};

/// Lists what the places of a ranking bring.
class commonRankAwardView : public touchBaseView {
public:
    commonRankAwardView();
    void open(const engine::Value& record) override;
    /// The class of its rows, a commonRankAwardSingle; before initData().
    void setSingleCCS(std::string_view name) { rowClass_ = name; }
    void setTitle(std::string_view title);
    void initData(std::vector<RankAward> awards, const RankAwardLook& look = {});

private:
    std::string rowClass_ = "commonRankAwardSingle";
};
