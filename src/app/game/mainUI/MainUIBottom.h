#pragma once
#include "app/game/baseView.h"
#include "engine/widget/widgets.h"

class commonRedPoint;

/// The ways to the player's screens, with badges for what is new there.
class MainUIBottom : public baseView {
public:
    explicit MainUIBottom(engine::Body body = "MainUIBottom");
    void onMessageListener() override;
    void onEnterOther() override;

private:
    void showWayOut();
    void updateBadge(int type, std::optional<int64_t> count = {});
    void updateAllianceBadge();

    std::map<int, int64_t> news_;  // by GREEN_POINT_NOTICE_TYPE
};
