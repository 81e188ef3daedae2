#pragma once
#include "base/records/arena.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// The ranking of one section, and the player's own place in it.
class arenaRankView : public basePanel {
public:
    arenaRankView();
    /// `lordInfo`: the player, in his own section.
    void req4info(int battleType, int blockID, std::optional<ArenaInfo> lordInfo = {});
    void open(const engine::Value& record) override;  // {battleType, blockID}
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void initView();
    void fillRow(engine::Node& row, const ArenaPlayer& player);
    void fillOwnBar();
    void askTeam(int rank, const ArenaPlayer& player);

    int battleType_ = 0, blockID_ = 0;
    std::optional<ArenaInfo> myInfo_;
    std::vector<ArenaPlayer> rankList_;
    engine::VirtualList& list_;
    engine::Node &template_ = child("Node_rankRow"), &bottomBg_ = child("bottomBg");
};
