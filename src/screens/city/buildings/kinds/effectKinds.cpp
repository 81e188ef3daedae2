#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/guideDef.h"
#include "base/records/activities.h"
#include "base/records/mainCity.h"
#include "engine/mesh/mesh.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/kinds/kindHelpers.h"
#include "state/army/armyCtrl.h"
#include "state/guide/guideCtrl.h"
#include "ui/nodes/effects.h"

// Buildings that glow, smoke or burn while something goes on in them.

using engine::Vec2;

namespace {
class cityBuildCrystalMine : public cityBuildBaseEntity {
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITY_UPDATE_CRYSTAL_MINE>(this, [this](auto&) { updateView(); });
        listenToUpgradeMark();
        listenToStars();
    }
    void updateView() {
        updateIsLock();
        showCrystalEffect();
    }
    void showCrystalEffect() {
        setEffect("et_node", true, 9, [] {
            return VeskDCreateEffectNode({{.plist = "et_shuijingk_01.plist", .pos = {0, 20}, .scale = Vec2(2.6f)},
                                          {.plist = "et_shuijingk_02.plist", .pos = {-10, 24}, .scale = {1.64f, 3.7f}, .rotate = 178.26f},
                                          {.plist = "et_shuijingk_03.plist", .pos = {-4, 68}, .scale = Vec2(1.66f)}});
        });
    }
};

class cityBuildElitePalace : public cityBuildBaseEntity {
    static constexpr std::string_view effectName = "et_node_elite_train";

    void loadView() override { loadBaseView(), showNamePlate("common_text_3129"); }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_ELITE_PALACE_VIEW>(this, [this](auto&) {
            updateIsLock();
            if (!getIsLocked()) VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::ELITE_PALACE, true);
        });
    }
    void showWorkingEffect() override {
        setEffect(effectName, true, 9, [] {
            return VeskDCreateEffectNode({{.plist = "et_jingyingxl_01.plist", .pos = {38, 112}, .scale = {0.6f, -0.6f}},
                                          {.plist = "et_jingyingxl_02.plist", .pos = {43.5f, 117.8f}, .scale = Vec2(1.81f), .rotate = 0.9f},
                                          {.plist = "et_jingyingxl_03.plist", .pos = {45, 119.5f}, .scale = Vec2(1.35f), .rotate = -10.88f},
                                          {.plist = "et_jingyingxl_04.plist", .pos = {24, -45}, .scale = {1.16f, 1.22f}},
                                          {.plist = "et_jingyingxl_05.plist", .pos = {24, 9}}});
        });
    }
    void removeWorkingEffect() override {
        if (auto* effect = node().find(effectName, true)) effect->remove();
    }
};

class cityBuildHosptial : public cityBuildBaseEntity {
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_HOSPTIAL_VIEW>(this, [this](auto&) { updateView(); });
        listenToUpgradeMark();
        listenToStars();
    }
    void updateView() {
        const auto wounded = VeskDGetCtrl<armyCtrl>().getWoundedArmy();
        const bool any = std::ranges::any_of(wounded, [](const auto& troop) { return troop.second > 0; });
        if (any) showNormalParticle();
        else hideNormalParticle();
    }
};

/// It stands in a ring of fire while victories count more.
class cityBuildEpicBattle : public cityBuildBaseEntity {
public:
    cityBuildEpicBattle() { buildIndex = bid = cityBuildConstDef::fixedBuildDef::EpicBattle; }

private:
    void loadView() override {
        loadBaseView();
        showNamePlate("epicbattle_title_01");
        judgeClose();
    }
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_EPICBATTLE_VIEW>(this, [this](auto&) { updateIsLock(); });
        VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH>(this, [this](auto&) { judgeClose(); });
        updateIsLock();
    }
    void judgeClose() {
        const bool open = isActivityOpen(gActivityTimeActivityID::EPIC_WAR_EXP_MULTIPLE);
        setEffect("circleNear", open, 0, [] { return halfRing("SM_Ring_sstshd_001_meshData", "SM_Ring_sstshd_001_shaderCfg"); });
        setEffect("circleFar", open, -1, [] { return halfRing("SM_Ring_sstshd_002_meshData", "SM_Ring_sstshd_002_shaderCfg"); });
    }
    static engine::Ref<engine::Node> halfRing(std::string_view mesh, std::string_view values) {
        auto ring = engine::MeshNode::load(mesh, "shishitongshuai", values);
        // Its own drawing has more room, and lies below the altar.
        constexpr float size = 0.65f;
        constexpr Vec2 foot{-20, 0}, drawnFoot{-3, -129};
        ring->setPosition(foot + (Vec2(-5, -150) - drawnFoot) * size);
        ring->setScale(0.16f * size);
        ring->setBlend(engine::Blend::Additive);
        return ring;
    }
};
}  // namespace

REGISTER_BUILD(cityBuildCrystalMine)
REGISTER_BUILD(cityBuildElitePalace)
REGISTER_BUILD(cityBuildHosptial)
REGISTER_BUILD(cityBuildEpicBattle)
