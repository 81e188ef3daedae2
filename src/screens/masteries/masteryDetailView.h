#pragma once
#include "base/records/city.h"
#include "engine/widget/widgets.h"
#include "state/masteries/specializationRead.h"
#include "ui/basePanel.h"

class commonProgressBar;
class masteryDetailSkillSingle;
class masteryStarSingle;

/// One building's mastery, over the city: its level and the way to the next, and its three skills around the free stars.
class masteryDetailView : public basePanel {
public:
    struct Subject {
        int64_t bid = 0, iid = 0, mid = 0;
        MASTERY_STATE state = MASTERY_STATE::lock;  // holds for as long as the screen is open
        bool needBack = false;                      // the list returns when it is closed
    };
    masteryDetailView();
    void initData(const Subject& subject);
    void open(const engine::Value& record) override;
    /// The point of the screen at which it leaves the building in sight.
    engine::Vec2 buildingPlace() const;

    bool needRecover = true;  // the camera goes back; false when the player is led on to a building

    void onMessageListener() override;
    void onEnterPanel() override;
    void onExitPanel() override;
    void closePanel() override;
    engine::Node* gameGuide_getTarget(std::string_view itemName) override;

protected:
    void fitToScreen() override;

private:
    void closeGaps(float lack);
    bool isLocked() const { return subject_.state == MASTERY_STATE::lock || subject_.state == MASTERY_STATE::invalid; }
    std::optional<Queue> levelUp() const;  // of this mastery
    void initBuffNode();
    void refresh();
    void refreshed(const MESSAGE_MASTERY_VIEW_REFRESH& change);
    void refreshData();
    void refreshState();
    void refreshBadges(bool isHighest);
    void refreshProgress();
    void refreshSpeedUp();
    void refreshStars();
    void refreshBuffNode();
    void runLine(bool running);
    void showStarSet();
    void showReset();

    void addStar(int64_t buffID);
    void reset();
    void openUpgrade();
    void speedUpByItems();
    void finishNow();
    void cancelLevelUp();
    void goToBuilding();

    Subject subject_;
    Mastery mastery;
    std::optional<int64_t> lastClikBuffID;
    bool isStarResting_ = false, isLineRunning_ = false;
    uint64_t progressTimer_ = 0;
    std::vector<masteryDetailSkillSingle*> skills_;  // left, right, below
    engine::Node& current_ = child("Node_cur");
    engine::Node& next_ = child("Node_next");
    engine::Node& upgrade_ = child("Node_upgrade");
    engine::Node& progress_ = child("Node_loadingbar");
    engine::Node& centre_ = child("Node_center");
    engine::Node& line_ = child("Node_line");
    engine::Button& speedUp_ = child<engine::Button>("Button_speedUp");
    engine::Button& finish_ = child<engine::Button>("Button_immed");
    commonProgressBar& bar_ = widget<commonProgressBar>("CCS_commonProgressBar_time");
    masteryStarSingle& currentStar_ = widget<masteryStarSingle>("CCS_masteryStarSingle_cur");
    masteryStarSingle& nextStar_ = widget<masteryStarSingle>("CCS_masteryStarSingle_next");
};
