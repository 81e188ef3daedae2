#pragma once
#include <vector>

#include "ui/touchBaseView.h"

/// On which days a pinnacle season fights; a line shows where it stands.
class alliancePBLScheduleView : public touchBaseView {
public:
    alliancePBLScheduleView();

    /// Its days in their order: the more legions, the more weeks before the finals.
    static std::vector<int64_t> datesOf(int64_t begins, int legions);

private:
    void initView();
};
