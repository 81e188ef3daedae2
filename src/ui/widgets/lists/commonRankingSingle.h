#pragma once
#include "base/records/playerCard.h"
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonHead;

struct RankingRow {
    enum Model { Player = 1, Kingdom = 3 };
    int rank = 0;
    PlayerCard player;
    Model model = Player;
    int flag = 1;  // of a kingdom
    std::string lineOneName, score;
    int selfRank = 0;  // whose row is marked
    bool hasPoints = true;
};

/// A row of a ranking. A tap on a player's head shows his profile.
class commonRankingSingle : public baseView {
public:
    explicit commonRankingSingle(engine::Body body = "commonRankingSingle");
    void initData(const RankingRow& row);
    void refreshAction(int index);  // slides it in, the lower the later

private:
    engine::Image& plate_ = child<engine::Image>("Image_bg");
    engine::Sprite& badge_ = child<engine::Sprite>("Sprite_rank");
    engine::Text& rank_ = child<engine::Text>("Text_rank");
    commonHead& head_ = widget<commonHead>("CCS_commonHead_head");
    engine::Image& flag_ = child<engine::Image>("Image_flag");
    engine::Text& name_ = child<engine::Text>("Text_name");
    engine::Text& score_ = child<engine::Text>("Text_score");
};

/// The first three of a ranking, on their steps. A place that nobody holds stays empty.
class commonTopThreeRankNode : public baseView {
public:
    explicit commonTopThreeRankNode(engine::Body body = "commonTopThreeRankNode");
    void initData(const std::vector<RankingRow>& rows);  // others than the first three are skipped
    void runTopAction();
    void setScoreTitle(std::string_view key);
};
