#pragma once
#include "base/records/territory.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// One main building or flag of the alliance: what it is and how it stands. From here it is restored after a fire, or demolished.
class allianceBuildMainInfoView : public basePanel {
public:
    allianceBuildMainInfoView();
    void initData(const AllianceBuilding& record);
    void open(const engine::Value& record) override;
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void showAbsent();
    void showStanding();
    void showRights();
    void watch();
    void showBuilding();
    void openTimeUp();
    void writeDurability();
    void restore(int costType);
    void demolish();

    AllianceBuilding record_;
    uint64_t timer_ = 0;
    engine::Text& stamina_ = child<engine::Text>("Text_stamina");
    engine::Node& absent_ = child("Node_cantBuild");
    engine::Text& coldTitle_ = child<engine::Text>("Text_coldTitle");
    engine::Text& coldTime_ = child<engine::Text>("Text_coldTime");
    engine::Node& standing_ = child("Node_build");
    engine::Node& change_ = child("Node_staminaChange");
    engine::Node& fire_ = child("Node_fire");
    engine::Text& recovery_ = child<engine::Text>("Text_recoverPerTime");
    engine::Button& recycle_ = child<engine::Button>("Button_recycle");
};
