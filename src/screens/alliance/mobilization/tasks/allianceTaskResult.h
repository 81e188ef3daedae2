#pragma once
#include "ui/basePanel.h"

/// How far the alliance has come while its points are counted, and in which class it mobilizes next time.
class allianceTaskResult : public basePanel {
public:
    allianceTaskResult();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    std::string resultTip() const;
    void openRewards();
};
