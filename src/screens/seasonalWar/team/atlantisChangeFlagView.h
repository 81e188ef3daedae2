#pragma once
#include "screens/alliance/management/allianceChangeFlagView.h"

/// The leader of the war team chooses another flag for the kingdom.
class atlantisChangeFlagView : public allianceChangeFlagView {
public:
    atlantisChangeFlagView();
    void onMessageListener() override;

private:
    void initData() override;
    void btnFlagClickCallBack(int64_t flag) override;
    void btnChangeClickCallBack() override;
};
