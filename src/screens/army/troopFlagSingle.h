#pragma once
#include <vector>

#include "base/records/ids.h"
#include "ui/baseView.h"

/// All kinds of soldiers in the city, or of traps, as cells four to a line. A tap opens the camp on that kind.
class troopFlagSingle : public baseView {
public:
    explicit troopFlagSingle(engine::Node& node) : baseView(node) {}
    void initData(bool showsSoldiers);
    float getPanelHeight() const;

private:
    using Group = std::vector<ItemId>;
    static std::vector<Group> soldierGroups();
    static std::vector<Group> trapGroups();
    void addCells(const std::vector<Group>& groups, bool areTraps, float top);
    engine::Ref<engine::Node> createItem(ItemId id, bool isTrap) const;
    static void armyItemClick(ItemId id, bool isTrap);

    float meHeigh_ = 0;
};
