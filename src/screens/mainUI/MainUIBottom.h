#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

class commonRedPoint;

/// The ways to the player's screens, with badges for what is new there.
class MainUIBottom : public baseView {
public:
    explicit MainUIBottom(engine::Body body = "MainUIBottom");
    void onMessageListener() override;
    void onEnterOther() override;

private:
    void showWayOut();
    void updateBadge(int news = 0);  // 0: all of them
};
