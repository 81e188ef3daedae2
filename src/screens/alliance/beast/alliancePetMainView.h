#pragma once
#include "base/records/allianceEvents.h"
#include "engine/widget/widgets.h"
#include "screens/alliance/beast/beastRewards.h"
#include "ui/basePanel.h"

class alliancePetDonateBtn;
class commonProgressBar;
class petShowSingle;
class timerLabel;

/// The alliance's beast while there is one: members feed it, fight it in its trial, or have its blessing.
class alliancePetMainView : public basePanel {
public:
    alliancePetMainView();
    void setPetInfo(int64_t petType);
    void initData();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void buildEffects();
    void buildButtons();
    void changed(const MESSAGE_ALLIACNE_PET_UPDATE_INFO& change);
    void refreshState1();
    void refreshState2();
    void refreshState3();
    void showPanel(int state);
    void refreshModel();
    void refreshDonateTime();
    void refreshNodeLvInfo();
    void refreshLife();
    void donate(int type);
    void callRally();
    void showTime(timerLabel& label, std::string_view key, int64_t seconds);
    void fitPlate();
    void lift(engine::Node& node, float by);

    int state_ = 1, curShowLv_ = 0, maxLv_ = 0;  // state_: gAlliancePetState
    int64_t petType_ = 0;
    std::map<engine::Node*, float> lifted_;  // by how much the screen's height has moved them
    engine::Node *blessEffect_ = nullptr, *trialEffect_ = nullptr, *trialGlow_ = nullptr;
    std::vector<alliancePetDonateBtn*> tableBtn_;
    petShowSingle& pet_;
    commonProgressBar& points_;
    timerLabel &time_, &donateTime_, &trialTime_;
    engine::Text& title_ = child<engine::Text>("Text_title");
    engine::Text& name_ = child<engine::Text>("Text_pet_name");
    engine::Node& reward_ = child("Image_bg_item");
    engine::Image& plate_ = child<engine::Image>("Image_time_bg");
    engine::ProgressBar& life_ = child<engine::ProgressBar>("CCS_commonProgressBar_hp");
    std::array<engine::Node*, 3> panels_{&child("Top_Node_state_1"), &child("Top_Node_state_2"), &child("Top_Node_state_3")};
    BeastRewards rewards_{*this, child("Node_rewards"), 301};
};
