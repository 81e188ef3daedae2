#pragma once
#include "base/records/worldmap.h"
#include "screens/worldMap/marchLists/marchListData.h"

/// The marches that the watch tower lists, each as its level shows it.
class watchTowerData : public MarchRows<WatchView> {
public:
    static constexpr float NODE_QUEUE_HEIGHT = 170, NODE_FILER_HEIGHT = 65;

    explicit watchTowerData(float scrollH);

    void dataLinkAdd(int64_t indexID, const March& march, bool noRefresh = false);
    void dataLinkUpdate(int64_t indexID, const March& march, bool noRefresh = false);

    // --- The red alert. The marks of the rows are copies: the tower has its own.

    bool checkIgnore() const;  // some row isn't ignored yet
    void ignoreAll();
    void ignoreQueue(int64_t qid) { mark(qid, true); }
    void noIgnoreQueue(int64_t qid) { mark(qid, false); }

private:
    void mark(int64_t qid, bool isIgnored);
};
