#pragma once
#include "engine/widget/widgets.h"
#include "screens/city/ring/buildTipHandlers.h"
#include "state/city/factionCtrl.h"

class buildTipButton;
class masteryStarSingle;

/// The ring of operations around a tapped building: its name, and a fan of round buttons below it. The city places it over the building.
class buildTipPanel : public baseView {
public:
    buildTipPanel();
    void open(const engine::Value& record) override;
    void onMessageListener() override;

    void setRelyBuildBtnId(int64_t index) { target_.index = index; }
    void setRelyBuildCfgId(int64_t bid) { target_.bid = bid; }
    void setRelyBuildIid(int64_t iid) { target_.iid = iid; }
    void setRelyBuildEntity(cityBuildBaseEntity* building) { target_.building = building; }
    /// Shows the ring of that building, in the next step.
    void initView();
    void hideTip();

    float titleHeight() const;  // over its middle

    int64_t getBuildIndex() const { return target_.index; }
    cityBuildBaseEntity* getBuildEntity() const { return target_.building; }
    buildTipButton* getBtnByOpName(std::string_view name) const;  // null when the ring lacks it

private:
    void delayInitView();
    void RearrangeBtnByCircle(const std::vector<const factionCtrl::Button*>& operations);
    void closeWithWork(const std::vector<const factionCtrl::Button*>& shown);
    void showName();
    void checkBuildMastery(bool idle);
    void showMasteryStar();
    void buildTipShowBegin();
    void buildTipShowEnd();
    void showSpeedUpOnce();
    void showBtnHand(const std::string& operation);

    RingTarget target_;
    engine::Vec2 centre_{0};                            // of the fan
    std::vector<engine::Ref<buildTipButton>> buttons_;  // used again for the next building; hidden ones rest
    engine::Image& frame_ = child<engine::Image>("Image_frame");
    engine::Image& plate_ = child<engine::Image>("Image_name");
    engine::Text& name_ = child<engine::Text>("Text_buildName");
    masteryStarSingle& starSingle = widget<masteryStarSingle>("CCS_masteryStarSingle_star");
};

/// Where the buttons of a fan stand, and what lies on top: the middle one, or of two the first.
struct RingPlace {
    float degrees = 0, z = 0;
};
std::vector<RingPlace> ringPlaces(int buttons);
