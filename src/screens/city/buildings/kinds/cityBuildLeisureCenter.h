#pragma once
#include "screens/city/buildings/cityBuildBaseEntity.h"

/// The way to pyramid, friends and pavilion. It glows while there is a free entry, and one bubble tells what matters most.
class cityBuildLeisureCenter : public cityBuildBaseEntity {
public:
    cityBuildLeisureCenter();
    /// The pyramid, or from which castle level on it can be entered.
    void showPyramid();
    /// False while its own bubble is the more important one.
    bool canShowTopTipBox() override { return !hasInvite() && !hasPyramidActivity(); }

private:
    void loadView() override;
    void onMessageListener() override;
    void onAfterInitWithoutBuildCell() override { updateTopTip(); }
    void updateTopTip() override;
    void updateView();
    static bool hasInvite();
    static bool hasPyramidActivity();
    static bool hasPavilionReward();
};
