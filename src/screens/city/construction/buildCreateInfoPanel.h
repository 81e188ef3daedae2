#pragma once
#include "screens/city/construction/buildWorkPanel.h"

class buildOfferBadge;
class warLevelDial;

/// Builds something on a free site, raises a building by a level, or unlocks an area of the city.
class buildCreateInfoPanel : public buildWorkPanel {
public:
    explicit buildCreateInfoPanel(engine::Body body = "buildCreateInfoPanel");
    void open(const engine::Value& record) override;
    void initBuildData(const Subject& subject);
    void initUpgradeData(const Subject& subject);
    void initUnlockData(int64_t areaid);
    /// The chooser lies below, and brings the camera back itself.
    void setFromCreate(bool isFromCreate) { isFromCreate_ = isFromCreate; }

    void onMessageListener() override;
    void onExitPanel() override;

protected:
    void fitToScreen() override;
    Wording wording() const override;
    std::optional<Requirement> readNeeds() const override;
    BuildNeeds rowsOf(const Requirement& needs) const override;
    Status statusOf(const BuildNeeds& rows) const override;
    void showSubject() override;
    int64_t freeTime() const override;
    ErrCode check(int mode) const override;
    void send(int mode) override;
    bool goesOn() const override;
    void beforeWork(bool atOnce, engine::Fn<> then) override;
    std::string busyTip() const override;
    void btnUpCallBack() override;
    void scrollSingleCallBack(const BuildNeed& need) override;

private:
    void closeByBuildLock();
    void adjustWiseArtisanBuffPos();
    void setSpecail();
    void initBuildView();
    void initUnlockView();
    void initUpgradeView();
    void initWarView(int level, int war, double progress);
    void showUnlockedInfo(int level);
    void btnUnlockedCallBack();
    void btnHelpCallBack();
    void sendBuilding(int mode);
    void sendUpgrade(int mode);
    void unlock(int mode);
    void goTo(int64_t bid);

    struct Kind;
    static const Kind newBuilding, nextLevel, ground;
    const Kind* kind_ = &newBuilding;
    int64_t areaid_ = 0, unlockedID_ = 0;
    bool isFromCreate_ = false;
    engine::Text& description_ = child<engine::Text>("Text_des");
    engine::Node& levels_ = child("Node_value");
    engine::Text& curValue_ = child<engine::Text>("Text_curLvValue");
    engine::Text& nextValue_ = child<engine::Text>("Text_nextLvValue");
    engine::Node& time_ = child("Node_needTime");
    engine::Button& unlocked_ = child<engine::Button>("Button_unlocked");
    engine::Node& unlocks_ = child("Node_unlocks");
    engine::Button& help_ = child<engine::Button>("Button_help");
    warLevelDial& dial_ = widget<warLevelDial>("CCS_warLevelDial_war");
    buildOfferBadge &tutor_, &artisans_;
};
