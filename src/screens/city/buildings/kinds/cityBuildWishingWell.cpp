#include "screens/city/buildings/kinds/cityBuildWishingWell.h"

#include "base/constants/factionDef.h"
#include "base/records/activities.h"
#include "base/records/mainCity.h"
#include "engine/layout/layout.h"
#include "engine/mesh/mesh.h"
#include "engine/store/table.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "state/fountain/endlessTreasureCtrl.h"
#include "state/fountain/treviFountainCtrl.h"
#include "ui/nodes/meshEffects.h"
#include "ui/playerFacts.h"

REGISTER_BUILD(cityBuildWishingWell)

using engine::Vec2;

namespace {
/// The pieces of the water that runs over the Byzantine fountain.
const engine::Table<ShaderEffect> waterPieces("treasureHuntEffectConfig");

engine::Ref<engine::Node> makeWater() {
    auto all = engine::create<engine::Node>();
    for (const ShaderEffect& piece : waterPieces.rows())
        VeskDCreateShaderEffect(piece, *all).setBlend(engine::Blend::Additive);  // the programs write light on black
    return all;
}

template <const char* layout>
engine::Ref<engine::Node> makeLook() {
    auto look = engine::loadLayout(layout);
    if (look) look->setPosition({-30, 38});
    return look;
}
constexpr char normalLook[] = "xuyuanchi_normal", brightLook[] = "xuyuanchi_bright";
constexpr float lookZ = 9;
}  // namespace

int64_t cityBuildWishingWell::getTimes() const { return VeskDGetCtrl<treviFountainCtrl>().getTreviFountainMultipleTimes(); }
bool cityBuildWishingWell::isHaveReward() const { return VeskDGetCtrl<endlessTreasureCtrl>().isHaveRewardTreasure(); }
bool cityBuildWishingWell::isShowDig() const { return !isHaveReward() && VeskDGetCtrl<endlessTreasureCtrl>().isHaveDigTreasure(); }

void cityBuildWishingWell::loadView() {
    loadBaseView();
    showNamePlate("buildDes_name_114");
}

void cityBuildWishingWell::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_WISHINGWELL_VIEW, MESSAGE_TREVIFOUNTAIN_ENDLESSTREASURE_REFRESH>(
        this, [this](auto&) { msgUpdateView(); });
    listenToUpgradeMark();
    listenToStars();
}

void cityBuildWishingWell::msgUpdateView() {
    if (getBuildState() == BUILD_STATE::BUILDING) return;
    updateView();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BUILD_TIP_BOX{});
}

void cityBuildWishingWell::updateView() {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_ENDLESSTREASURE_COOLING_PANEL{buildIndex, this});
    if (isHaveReward()) VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_ENDLESSTREASURE_TOP_TIP{});
    else VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_ENDLESSTREASURE_TOP_TIP{});

    const bool isByzantine = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE, hasWishes = getTimes() > 0;
    setEffect("normalEffect", !isByzantine && hasWishes, lookZ, makeLook<normalLook>);
    setEffect("brightEffect", !isByzantine && !hasWishes, lookZ, makeLook<brightLook>);
    setEffect("effectNode", isByzantine && hasWishes, 0, makeWater);
}
