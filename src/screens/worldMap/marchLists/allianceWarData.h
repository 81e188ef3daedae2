#pragma once
#include "base/constants/mapDef.h"
#include "base/records/worldmap.h"
#include "screens/worldMap/marchLists/marchListData.h"

/// When the first march of a line ends, and when it first set out: against monsters lines stand in that order.
using MarchTimes = std::optional<std::pair<int64_t, int64_t>>;

/// One tab of the war list: the lines of one gAllianceQueueClassType. Their marches stay in the war hall.
class allianceWarData : public MarchRows<MarchTimes> {
public:
    static constexpr float NODE_QUEUE_MASS_HEIGHT = 340, NODE_QUEUE_HEIGHT = 240, NODE_FILER_HEIGHT = 50;

    allianceWarData(int newClassType, float scrollH);

    void dataLinkAdd(int64_t indexID, const WarHall& entry, bool noRefresh = false);
    /// One of another class leaves, and a new one of its own comes.
    void dataLinkUpdate(int64_t indexID, const WarHall& entry, bool noRefresh = false);

private:
    std::optional<size_t> positionFor(const WarHall& entry) const;
    int newClassType_;
};
