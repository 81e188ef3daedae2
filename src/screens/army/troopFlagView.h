#pragma once
#include "base/records/queues.h"
#include "engine/time/clock.h"
#include "screens/army/troopFlagCell.h"
#include "ui/basePanel.h"

namespace engine {
class Button;
class VirtualList;
}  // namespace engine

/// The whole army on one screen: its totals, the presets, the promotion that runs, and every kind of soldiers and traps.
class troopFlagView : public basePanel {
public:
    troopFlagView();
    void onMessageListener() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

protected:
    void fitToScreen() override;

private:
    struct Row {
        enum Kind { Promotion, Title, Cells, Divider } kind = Title;
        std::string title, troopClass;  // of the line below
        std::vector<troopFlagCell::Troop> troops;
    };
    void initDetail();
    void initData();
    void refreshData();
    void addTroops(const std::map<ItemId, int64_t>& troops, bool isTrap);
    engine::Ref<engine::Node> makeRow(int kind);
    void fillRow(engine::Node& node, const Row& row);

    void showPromotion(engine::Node& block);
    void countDown();

    std::optional<Queue> promoteQueue_;
    engine::WeakRef<engine::Node> promotion_;  // its block, as long as there is one
    engine::TimerId timer_ = 0;
    std::vector<Row> rows_;
    std::vector<engine::Button*> presets_;
    engine::VirtualList& list_;
    engine::Button& toCamp_;  // for a newcomer, who has no soldiers
};
