#pragma once
#include <map>

#include "engine/list/virtualList.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/basePanel.h"

/// The activity centre: a card for everything that goes on.
class EventCenterView : public basePanel {
public:
    EventCenterView();
    void onMessageListener() override;

private:
    engine::ListSource listOfCards();
    void rebuild(bool isFromUpdate);
    void rebuildSoon(bool isFromUpdate);
    void tick();
    void endCountdowns();
    void fill(engine::Node& cell, int index) const;
    bool isPoster(int index) const;
    const ActivityCard& cardAt(int index) const { return cards_.at(order_[size_t(index)].eid); }

    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_List_cards");
    engine::Node &pattern_ = child("Node_card"), &poster_ = child("Node_poster");
    clientEventMgr::Cards cards_;
    clientEventMgr::Order order_;
    std::map<int64_t, int64_t> countdownEnds_;  // by card; kept here, because any rebuild elsewhere arms the next one
    bool keepsOrder_ = true;                    // in the rebuild that is due
    int64_t tickedAt_ = 0;
};
