#pragma once
#include "base/records/worldmap.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// The allies' parties in the city, and how much room there is for more.
class reinforcementsView : public basePanel {
public:
    reinforcementsView();
    void onMessageListener() override;

private:
    struct Party {
        March march;
        bool isFold = true;
    };
    void add(const std::vector<March>& standing);
    void remove(const std::vector<int64_t>& left);
    void updateView();
    void folded(engine::Node& row);

    std::vector<Party> parties_;
    engine::VirtualList& list_;
};
