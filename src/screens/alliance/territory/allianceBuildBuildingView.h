#pragma once
#include <set>

#include "base/records/marches.h"
#include "screens/alliance/territory/allianceBuildMainArmyView.h"

class timerLabel;

/// One of the alliance's buildings while it is built: how far it is, and who builds it.
class allianceBuildBuildingView : public basePanel {
public:
    allianceBuildBuildingView();
    /// The march that joins; before initData.
    void initDispatchData(const DispatchOrder& dispatchData) { dispatchData_ = dispatchData; }
    void initData(int64_t classID, MapBuilding data, const BuildingPlace& instanceData);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void showPicture();
    void showProgress();
    void showPoints(double left);
    void askAgain();
    void refresh(const MapBuilding& building);
    void fillRow(engine::Node& cell, int index);
    const March* unfoldedAt(int index) const;  // null: folded, or the place to join
    bool isFull() const { return build_.guardArmyCapacity > 0 && build_.guardArmyTotalNum >= build_.guardArmyCapacity; }

    int64_t classID_ = 0;
    MapBuilding build_;
    BuildingPlace instanceData_;
    DispatchOrder dispatchData_;
    std::set<int64_t> launched_;
    int64_t askedAt_ = 0;  // server time of a refresh that is under way
    engine::VirtualList& list_;
    timerLabel& time_;
};
