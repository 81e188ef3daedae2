#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/constants/nebulaRegionDef.h"
#include "base/records/activities.h"
#include "base/records/city.h"
#include "base/records/heroes.h"
#include "base/records/mainCity.h"
#include "engine/action/action.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/kinds/kindHelpers.h"
#include "state/city/legendMCtrl.h"
#include "state/daily/loginRewardCtrl.h"
#include "state/heroes/heroCenotaphCtrl.h"
#include "state/wars/nebulaActivityCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/playerFacts.h"
#include "ui/timers.h"

// Miracle, monuments and nebula hall: glory, and the rewards that wait for it.

using engine::Vec2;
using namespace cityBuildConstDef;

namespace {
class cityBuildMiracle : public cityBuildBaseEntity {
public:
    cityBuildMiracle() { buildIndex = buildIndexDef::index_Miracle; }

private:
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_301"); }
    void onMessageListener() override { listenToUpgradeMark(), listenToStars(); }
    bool isCustomIdle() override { return !getIsLocked(); }
};

class cityBuildMonument : public cityBuildBaseEntity {
public:
    cityBuildMonument() { isFixedBuild = true, buildIndex = buildIndexDef::index_Monument, bid = BUILDID::MONUMENT; }

private:
    void loadView() override {
        loadBaseView();
        showNamePlate("history_name_11");
        showEffect();
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_HISTORY_VIEW>(this, [this](auto&) { updateView(); });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_TOGGLE_DARK>(this, [this](auto&) { showEffect(); });
    }
    void onAfterInitWithoutBuildCell() override { updateView(); }
    void updateTopTip() override { checkHasReward(); }

    static bool hasReward() { return VeskDGetCtrl<legendMCtrl>().getHasBuildReward() || VeskDGetCtrl<mileStoneCtrl>().isHaveGift(); }
    void updateView() {
        updateIsLock();
        checkHasReward();
    }
    void checkHasReward() {
        if (!getIsLocked()) hasReward() ? showBubble(topType::TOP_TYPE_MONUMENT) : hideBubble(topType::TOP_TYPE_MONUMENT);
    }
    bool isCustomIdle() override { return !getIsLocked() && !hasReward(); }

    void showEffect() {
        setEffect("effectNode", true, 10, []() -> engine::Ref<engine::Node> {
            auto effect = engine::create<engine::Node>();
            effect->setPosition({-25, 140});
            auto& shine = effect->add(engine::create<engine::Sprite>("dh_xwxuzhuang_01.png"), 1);
            shine.name = "sprite_xw";
            shine.setScale({1.475f, 1.695f});
            shine.setRotation(-28.15f);
            shine.setOpacity(76.5f);
            VeskDMixtureGLONE(shine);
            shine.run(engine::forever(engine::animate("dh_xwxuzhuang_%02d.png", 1, 15, 1 / 9.f)));
            effect->add(
                VeskDCreateEffectNode(
                    {{.plist = "et_yulbiannianshi_01.plist", .pos = {3, -20}, .scale = {1.34f, 1.32f}, .rotate = -38, .blendOne = true},
                     {.plist = "et_yulbiannianshi_02.plist", .pos = {3, -10}, .scale = {1.092f, 1.296f}, .rotate = -10, .blendOne = true}}),
                2);
            return effect;
        });
    }
};

/// The monument of fallen heroes burns while their blessing can be had.
class cityBuildMonumentWib : public cityBuildBaseEntity {
public:
    cityBuildMonumentWib() { buildIndex = buildIndexDef::index_MonumentWib; }

private:
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_124"); }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_MONUMENT_VIEW>(this, [this](auto&) { updateView(); });
    }
    void onAfterInitWithBuildCell() override { updateView(); }
    void updateView() {
        updateIsLock();
        if (VeskDGetCtrl<heroCenotaphCtrl>().isOpenBlessing()) showEffect(), hideZAnimation();
        else hideEffect(), showZAnimation();
    }
    void showEffect() {
        if (effect_) return;
        const bool byzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE;
        effect_ = VeskDCreatAnimation(byzantine ? "yingxiongjinian_bzt" : "yingxiongjinian");
        if (!effect_) return;
        effect_->setPosition(byzantine ? Vec2(0, -110) : Vec2(3, -140));
        node().add(effect_);
    }
    void hideEffect() {
        if (const auto old = std::exchange(effect_, nullptr)) old->remove();
    }
    engine::Ref<engine::Node> effect_;
};

class cityBuildNebulaHall : public cityBuildBaseEntity {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_305"); }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_NEBULA_PALACE, MESSAGE_BUILD_INFO_UPGRADE, MESSAGE_UPDATE_LOGIN_REWARD>(
            this, [this](auto&) { updateView(); });
    }
    void updateTopTip() override { updateDailyReward(); }

    void updateView() {
        updateIsLock();
        updateDailyReward();
        if (!getIsLocked()) {
            udpateIsCanUpGrade();
            showBuildLv();
            updateLv();
            return;
        }
        hideBuildLv();
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{buildIndex});
        // Only a kingdom at war has a use for the hall: elsewhere it doesn't even look locked.
        if (VeskDGetCtrl<nebulaActivityCtrl>().getKingdomRegionType() != NEBULA_REGION_TYPE::HEGEMONY_REGION) hideBuildLock();
    }

    static bool hasReward() {
        const auto& rewards = VeskDGetCtrl<loginRewardCtrl>();
        return rewards.getIsCanReceiveNebulaReward1() || rewards.getIsCanReceiveNebulaReward2();
    }
    void updateDailyReward() {
        if (!hasReward()) return hideBubble(topType::TOP_TYPE_NEBULA_TECH_REWARD);
        VeskDDelayCallOnce(
            id(), "technologyCtrl_updateTotalTechnology",
            [this] {
                if (hasReward()) showBubble(topType::TOP_TYPE_NEBULA_TECH_REWARD);
            },
            1);
    }
};
}  // namespace

REGISTER_BUILD(cityBuildMiracle)
REGISTER_BUILD(cityBuildMonument)
REGISTER_BUILD(cityBuildMonumentWib)
REGISTER_BUILD(cityBuildNebulaHall)
