#pragma once
#include "screens/city/buildings/cityBuildBaseEntity.h"

/// The forge. A bubble says when an artifact can be had or refined for nothing.
class cityBuildBlackSmith : public cityBuildBaseEntity {
public:
    void finishCreation() override;
    /// Whether the artifact's bubble is up; untouched while a guide runs.
    bool checkBlackSmithAuction();
    void jumpToArtifact();

private:
    void loadView() override;
    void onMessageListener() override;
    void onAfterInitWithBuildCell() override { checkBlackSmithAuction(); }
    void updateTopTip() override { checkBlackSmithAuction(); }
    void showTopTipEffect() override;
    void updateView();
};
