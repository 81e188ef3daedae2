#pragma once
#include "base/records/ids.h"
#include "ui/baseView.h"

/// One kind of soldiers or traps on the army's screen. A tap leads to its promotion or its details.
class troopFlagCell : public baseView {
public:
    struct Troop {
        ItemId id = 0;
        int64_t count = 0;
        bool isTrap = false;
    };
    explicit troopFlagCell(engine::Node& cell) : baseView(cell) {}
    void setInfo(const Troop& troop, bool isPromoting);

private:
    void armyItemClick() const;
    void showStar(bool shines);

    Troop troop_;
    bool isCanPromote_ = false;
};
