#pragma once
#include "ui/basePanel.h"

class timerLabel;
namespace engine {
class ScrollView;
}

/// The beasts that the alliance can summon, and one that nobody knows yet.
class alliancePetSelectView : public basePanel {
public:
    alliancePetSelectView();
    void onMessageListener() override;
    void onExitPanel() override;

private:
    void fillGrid();
    void addCard(size_t index);
    void openPop(int64_t petType);
    void stopMaking();

    std::vector<int64_t> petTypes_;
    std::optional<uint64_t> making_;
    timerLabel& time_;
    engine::ScrollView& grid_;
};
