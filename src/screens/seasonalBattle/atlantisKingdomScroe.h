#pragma once
#include "ui/baseView.h"

/// The kingdoms of the war by their points, a bar for each, the leader first; side by side where a layout gives them narrower rows.
class atlantisKingdomScroe : public baseView {
public:
    struct Score {
        int camp = 0;
        int64_t kid = 0, score = 0, t = 0;  // t: when it was reached
    };
    explicit atlantisKingdomScroe(engine::Body body = "atlantisKingdomScroe");
    void open(const engine::Value& record) override;  // an example
    /// What a full bar stands for, unless the leader has more. It counts from the next filling on.
    void setScoreMax(int64_t scoreMax) { scoreMax_ = scoreMax; }
    void initData(std::vector<Score> scores);

private:
    int64_t scoreMax_ = 0, ownKid_;
    engine::Node &other_ = child("Node_single"), &own_ = child("Node_single_self"), &first_ = child("Image_first"),
                 &content_ = child("Node_content");
};
