#pragma once
#include <variant>

#include "base/records/territory.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// The strongholds that the alliance holds, by their levels.
class allianceStrongPointView : public basePanel {
public:
    allianceStrongPointView();
    void initData();
    void onMessageListener() override;

private:
    struct Level {
        int level = 0;
    };
    struct Nothing {};
    using Row = std::variant<Level, Stronghold, Nothing>;  // in the order of the cells' kinds

    void fill(engine::Node& cell, const Row& row);
    void setSingleInfo(engine::Node& cell, const Stronghold& stronghold);
    void onBtnBonusClick();

    std::vector<Row> rows_;
    engine::VirtualList& list_;
    engine::Node& single_ = child("Node_single");  // the pattern of a stronghold's cell
};
