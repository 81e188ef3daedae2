#pragma once
#include "base/records/arena.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// The player's fights in one arena, the newest first, with their reports.
class arenaRecordView : public basePanel {
public:
    arenaRecordView();
    void req4info(int battleType);
    void open(const engine::Value& record) override;  // {battleType}
    void onMessageListener() override;

private:
    void fillRow(engine::Node& row, const ArenaRecord& record) const;

    int battleType_ = 0;
    std::vector<ArenaRecord> recordList_;
    engine::VirtualList& list_;
    engine::Node& template_ = child("Image_single");
};
