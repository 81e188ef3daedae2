#pragma once
#include "ui/dialogs/commonConditionalLimitBox.h"

/// What one thing on a screen still waits for, mostly a single line.
class commonLimitBox : public commonConditionalLimitBox {
public:
    /// Something is unmet, so there is something to show.
    static bool judgeData(const std::vector<Condition>& infoList) { return !commonConditionalLimitBox::judgeData(infoList).empty(); }
};
