#pragma once
#include "base/records/city.h"
#include "state/masteries/specializationRead.h"
#include "ui/basePanel.h"

class GridScrollView;

/// All masteries in two columns, those that wait for the player first.
class masteryMainView : public basePanel {
public:
    masteryMainView();
    /// Unlocks one for the ring of its building: the list does not come back afterwards.
    void doDelayAction(int64_t mid);

    void onMessageListener() override;
    void onExitPanel() override;
    void endShow() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

protected:
    void fitToScreen() override;

private:
    struct Listed : specializationRead::Entry, specializationRead::Standing {};
    void readMasteries();
    void fill(engine::Node& cell, int index);
    void clickBuildCallback(int index);
    void refresh(const MESSAGE_MASTERY_VIEW_REFRESH& change);

    std::vector<Listed> masteryList;
    bool needBack = true;
    engine::Node& template_ = child("Node_single_item");
    GridScrollView& grid_;
};
