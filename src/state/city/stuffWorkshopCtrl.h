#pragma once
#include <optional>

#include "state/ctrl.h"

/// The material workshop. Nothing is refined.
class stuffWorkshopCtrl : public Ctrl {
public:
    std::optional<ItemId> getDoneID() const { return {}; }
    double getDiscount() const { return 1; }
};
