#pragma once
#include <optional>

#include "state/ctrl.h"

/// Artifacts. None can be unlocked.
class godArmsCtrl : public Ctrl {
public:
    // The artifact that can be.
    std::optional<int64_t> isCanUnlock() const { return {}; }
    std::optional<int64_t> isCanFreeRefine() const { return {}; }
};
