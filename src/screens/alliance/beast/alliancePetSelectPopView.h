#pragma once
#include "engine/widget/widgets.h"
#include "ui/touchBaseView.h"

/// What a beast will be once it is grown, and how the alliance gets it: for free if its sciences have come far enough, else for gold.
class alliancePetSelectPopView : public touchBaseView {
public:
    struct PetInfo {
        int state = 1;  // gAlliancePetCallState
        int64_t petType = 0;
    };
    alliancePetSelectPopView();
    void setPetInfo(const PetInfo& info);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

private:
    void refreshState();
    void call();
    bool checkGoldConditions();
    void send(bool forGold);

    PetInfo info_;
    engine::Button& call_ = child<engine::Button>("Button_call");
};
