#pragma once
#include "screens/city/construction/buildWorkPanel.h"

class buildOfferBadge;

/// Raises a building by a star.
class buildStarUpgradePanel : public buildWorkPanel {
public:
    explicit buildStarUpgradePanel(engine::Body body = "buildStarUpgradePanel", std::string_view description = "Text_des");
    void open(const engine::Value& record) override;
    void initUpgradeStarData(const Subject& subject);
    void onMessageListener() override;

protected:
    void workEnded(const MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK& end) override;
    void fitToScreen() override;
    Wording wording() const override;
    std::optional<Requirement> readNeeds() const override;
    BuildNeeds rowsOf(const Requirement& needs) const override;
    Status statusOf(const BuildNeeds& rows) const override;
    void showSubject() override;
    ErrCode check(int mode) const override;
    void send(int mode) override;
    bool goesOn() const override;
    void beforeWork(bool atOnce, engine::Fn<> then) override;
    std::string busyTip() const override;
    void scrollSingleCallBack(const BuildNeed& need) override;
    /// To a building whose stars are missing.
    virtual void goOnWith(const Subject& next) { initUpgradeStarData(next); }

    struct Shortage {
        std::string_view both, amber, starStone;
    };  // text keys
    void refreshTextTip(const Shortage& keys);
    int starLv() const;

    engine::Text& description_;
    buildOfferBadge& decree_;

private:
    void showLamps();
    void btnLightCallBack(int lamp);
    void btnHelpCallBack();
    int64_t queueType() const;
    void goToStars(int64_t bid);
    void sayIsRaising();

    int buildStarColor = 0;
    engine::Text& shortage_ = child<engine::Text>("Text_Tip");
};
