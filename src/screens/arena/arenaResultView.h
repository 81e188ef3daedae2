#pragma once
#include <optional>

#include "base/records/arena.h"
#include "screens/arena/arenaCards.h"
#include "ui/touchBaseView.h"

/// A fight in the arena: both lords while it is decided, then who won, three cards and the report.
class arenaResultView : public touchBaseView {
public:
    arenaResultView();
    void initData(const ArenaPlayer& myInfo, const ArenaPlayer& enemyInfo, int battleType);
    void open(const engine::Value& record) override;  // an example
    void onMessageListener() override;
    void onExitPanel() override;
    /// For whoever left before he saw it: a line that says how it ended, and what he has won.
    static void tellOutcome(const MESSAGE_SERVER_ARENA_RESULTBACK& result);

private:
    void resultBack(const MESSAGE_SERVER_ARENA_RESULTBACK& result);
    void refused();
    void showReport();
    void waitForResult(bool waits);

    ArenaPlayer myInfo_, enemyInfo_;
    int battleType_ = 0;
    std::optional<MESSAGE_SERVER_ARENA_RESULTBACK> decided_;  // and not shown yet
    FightReport report_;
    ArenaCards cards_{node()};
};
