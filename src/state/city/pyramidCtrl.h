#pragma once
#include <optional>

#include "state/ctrl.h"

/// The pyramid in the leisure centre. It is closed.
class pyramidCtrl : public Ctrl {
public:
    std::optional<int64_t> getFreeTime() const { return {}; }
    int64_t getCopperNum() const { return 0; }
};
