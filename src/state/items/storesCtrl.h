#pragma once
#include "state/ctrl.h"

/// The travelling merchant, who brings other goods every eight hours.
class storesCtrl : public Ctrl {
public:
    bool isStoreOpen() const;              // his tent stands in the city
    int64_t getRefreshRemainTime() const;  // s; MESSAGE_STORES_ALLREFRESH then
};
