#pragma once
#include "ui/touchBaseView.h"

/// How many flags the alliance has, and what the next one costs and claims.
class allianceBuildFlagBuildView : public touchBaseView {
public:
    allianceBuildFlagBuildView();
    /// The player places it, paid as a gAllianceCreateBuildingCostType says.
    void setHandle(engine::Fn<int> handle) { handle_ = std::move(handle); }
    void onMessageListener() override;

private:
    void showNextFlag();
    void place();
    engine::Fn<int> handle_;
};
