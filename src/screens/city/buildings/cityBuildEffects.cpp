/*
 * Shows and hides the signs of a building's state. Glow, numbered animation pieces and particles
 * are put on the building itself, while bubbles, panels, workers and upgrade effects are requested
 * from the city's view by messages that carry buildIndex. showAnimWorking and showWorkDone combine
 * these pieces by kind of building, and their hide counterparts take them down.
 */
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/mainCity.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/buildings/cityBuildNodeCreator.h"
#include "state/city/buildLogic.h"
#include "state/city/npcTipClient.h"

// What a building shows of its state: pieces of its own, and what the city's view draws over it.

using namespace BUILDID;

void cityBuildBaseEntity::showGlow() {
    const auto war = buildLogic::isBuildWarLv(getBuildLv());
    // The war glow needs a war level of at least CASTLE_MIN_WARLV and an item of that name in the
    // building's configuration; otherwise the plain glow is used.
    const bool warGlow = war.isWar && war.level >= CASTLE_MIN_WARLV && getCfgItemByName("buildGlowWar");
    // Nothing comes back for a glow that is there already, so the action isn't started on it
    // twice.
    if (auto* glow = loadNodeByName(warGlow ? "buildGlowWar" : "buildGlow")) glow->run(cityBuildNodeCreator::createAction_Glow());
}

// Removes both kinds, because the level may have changed since the glow was shown.
void cityBuildBaseEntity::hideGlow() {
    removeNodeByName("buildGlow");
    removeNodeByName("buildGlowWar");
}

/// "...1", "...2" and so on, until one is missing or there already.
void cityBuildBaseEntity::loadSeries(std::string_view stem, std::string_view last) {
    // The numbers must run from 1 without a gap: with pieces 1, 2 and 4 configured, the loop stops
    // at 3 and 4 is never loaded.
    for (int i = 1; loadNodeByName(std::string(stem) + std::to_string(i)); ++i) {
    }
    if (!last.empty()) loadNodeByName(last);
}
void cityBuildBaseEntity::removeSeries(std::string_view stem, std::string_view last) {
    std::string name;
    // Stops at the first number that isn't there, so a piece behind a gap would stay.
    for (int i = 1; getNode(name = std::string(stem) + std::to_string(i)); ++i) removeNodeByName(name);
    if (!last.empty()) removeNodeByName(last);
}

// Can be called again while the building works: loadSeries stops at once when its first piece is
// there. The glow follows the latest call, since false takes an earlier one away.
void cityBuildBaseEntity::showAnimWorking(bool withGlow) {
    hideZAnimation();
    if (withGlow) showGlow();
    else hideGlow();
    loadSeries("buildAnimationType1_");
    if (isOneOf({BLACK_SMITH, MATERIAL_WORKSHOP})) showNormalParticle();
    showAnimWorkingSpecific();
    showWorkingEffect();
}

void cityBuildBaseEntity::hideAnimWorking() {
    hideGlow();
    removeSeries("buildAnimationType1_");
    if (isOneOf({BLACK_SMITH, MATERIAL_WORKSHOP})) hideNormalParticle();
    hideAnimWorkingSpecific();
    removeWorkingEffect();
}

void cityBuildBaseEntity::showWorkDone() {
    const int64_t kind = getBuildBid();
    const bool trains = gTrainsTroops(kind), makesGoods = kind == BLACK_SMITH || kind == MATERIAL_WORKSHOP;
    // Other kinds have no sign of finished work and leave before a message is sent.
    if (!trains && !makesGoods && !producesResource() && kind != STAR_BRAVE_STATUE) return;
    // Buildings that train keep their working animation but lose the glow.
    if (trains) showAnimWorking(false);
    if (makesGoods) {
        hideAnimWorking();
        // The glow must come after hideAnimWorking(), which has just removed it.
        if (kind == BLACK_SMITH) showGlow(), hideZAnimation();
        showBrightParticle();
    }
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{buildIndex});
    // The statue only has its tip removed; it gets no bubble here.
    if (kind != STAR_BRAVE_STATUE) showTopTipEffect();
    if (trains) VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_WORK_DONE_EFFECT{buildIndex, this});
}

void cityBuildBaseEntity::hideWorkDone() {
    hideTopTipEffect();
    if (isOneOf({BLACK_SMITH, MATERIAL_WORKSHOP})) hideBrightParticle();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_WORK_DONE_EFFECT{buildIndex, this});
}

// Returns true only when a node was newly made and added. An existing one merely changes
// visibility, and hiding one that was never made does nothing. A null from make also gives false.
bool cityBuildBaseEntity::setEffect(std::string_view name, bool shown, float z, engine::Ref<engine::Node> (*make)()) {
    if (auto* effect = node().find(name, true)) {
        effect->setVisible(shown);
        return false;
    }
    const auto made = shown ? make() : nullptr;
    if (!made) return false;
    // The search above goes by this name; without it the next call would add a second effect.
    made->name = name;
    node().add(made, z);
    return true;
}

// --- What the city's view draws

void cityBuildBaseEntity::showBubble(std::optional<int64_t> topType) {
    // The entity travels with the message; topType may be empty, as it is when showTopTipEffect()
    // calls.
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP{buildIndex, this, topType});
}
void cityBuildBaseEntity::hideBubble(std::optional<int64_t> topType) {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP{buildIndex, this, topType});
}
void cityBuildBaseEntity::showTopTipEffect() { showBubble(); }
void cityBuildBaseEntity::hideTopTipEffect() { hideBubble(); }
void cityBuildBaseEntity::showCoolingPanel() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_COOLING_PANEL{buildIndex, this}); }
void cityBuildBaseEntity::hideCoolingPanel() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_COOLING_PANEL{buildIndex, this}); }
void cityBuildBaseEntity::showAnimBoost() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_ANIM_BOOST{buildIndex, this}); }
void cityBuildBaseEntity::hideAnimBoost() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_ANIM_BOOST{buildIndex, this}); }
void cityBuildBaseEntity::showAnimBuildWorker(bool isHideHammer) {
    // The building's own z animation gives way before the workers are asked for, as in
    // showAnimWorking().
    hideZAnimation();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_ANIM_WORKER{buildIndex, this, isHideHammer});
}
void cityBuildBaseEntity::hideAnimBuildWorker() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_ANIM_WORKER{buildIndex, this}); }
void cityBuildBaseEntity::showEffectUpgrade() {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_EFFECT_UPGRADE{buildIndex, posEtUpgradeOffset});
}

/// MESSAGE_MAINCITYVIEW_REMOVE_NPC_TOP_TIP when the reward is there. Until then further taps ask for nothing.
void cityBuildBaseEntity::claimNpcTipReward() {
    // Reading and clearing the flag is one step, before the request leaves, so a repeated call
    // finds false.
    if (std::exchange(hasNpcTip, false)) VeskDGetCtrl<npcTipClient>().reqTipReward(getBuildBid(), getBuildLv());
}
