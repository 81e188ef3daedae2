#pragma once
#include "base/records/troops.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/panels/asking.h"

class commonGoldNormalBtn;
class heroSelectBanner;

/// The wall's defence and its fire, with what helps against them, and the four line-ups of heroes who defend it.
class defendView : public basePanel {
public:
    defendView();
    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;
    void closePanel() override;

private:
    void fitToScreen() override;
    void setTexts();
    void updateWall();
    void tick();
    void showDefence(bool isBurning);
    void showRepair(int64_t repairLeft);
    void showEmergency();
    void showFire();
    void setHint(std::string_view key);
    void blinkFires(bool burns);
    void putOutFire();
    void repairAtOnce();

    void addTeamButtons();
    void tapTeam(int slot);
    void showActiveTeam();
    void switchTo(int slot);
    void loadTeam();
    void applyTeam(bool isSaved);
    bool isTeamChanged() const;
    void saveTeam(engine::Fn<> saved);
    /// Asks whether to save what was changed; `answered` hears yes or no.
    void askToSave(engine::Fn<defendView&, bool> answered);
    void showBottomBar(bool shown) { child("Bottom_Node").setVisible(shown); }

    int64_t defendCur_ = 0, defendVal_ = 0, burnTime_ = 0;
    std::optional<bool> isWhole_;  // as the bar shows it
    int selectIndex_ = 1;
    struct Team {
        std::map<int64_t, int64_t> heroes;  // with their lieutenants
        ArmsInfo arms;
        bool operator==(const Team&) const = default;
    };
    Team shownTeam() const;
    Team loaded_;
    Asking saving_;

    engine::ProgressBar& bar_ = child<engine::ProgressBar>("LoadingBar_defendVal");
    engine::Node& wall_ = child("Node_wall");
    engine::Node& content_ = child("ScrollView_content");
    engine::Node& hint_ = child("Node_tip");
    engine::Node& teams_ = child("Node_btnTream");
    engine::Button& repair_ = child<engine::Button>("Button_addDefend");
    commonGoldNormalBtn& putOut_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_downFire");
    commonGoldNormalBtn& emergency_ = widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_emergencyAdd");
    heroSelectBanner& banner_ = widget<heroSelectBanner>("CCS_heroSelectBanner_select");
};
