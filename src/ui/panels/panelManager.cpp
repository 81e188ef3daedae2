#include "ui/panels/panelManager.h"

#include <span>

#include "base/records/guide.h"
#include "base/records/scenes.h"
#include "engine/dev/log.h"
#include "engine/phone/phone.h"
#include "engine/render/fading.h"
#include "ui/basePanel.h"
#include "ui/developer.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/autoPopups.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"

using Panel = engine::Ref<basePanel>;

namespace {
std::vector<Panel>& stack() {
    static std::vector<Panel>& stack = *new std::vector<Panel>;  // panels that outlive main() still ask
    return stack;
}

size_t placeOf(const basePanel* panel) { return size_t(std::ranges::find(stack(), panel, &Panel::get) - stack().begin()); }

void hideScene(const basePanel& panel, bool hide) {
    if (panel.isHideCurrentSceneView)
        VeskDHideCurrentSceneViewAndMainUI({.isHideCurrentSceneView = hide, .isHideMainUI = hide}, &panel.node());
}

/// Off the stack first, then out of the scene: the panel's own exit then finds nothing to remove.
void takeOut(const Panel& panel) {
    const size_t place = placeOf(panel.get());
    if (place == stack().size()) return;  // the exit of another one closed it
    stack().erase(stack().begin() + long(place));
    engine::fadeOut(panel->node(), panel->isHideCurrentSceneView);
    hideScene(*panel, false);
    panel->node().remove();
}
}  // namespace

void VeskDAddPanelToManager(basePanel* panel) {
    if (!panel) return;
    hideScene(*panel, true);
    if (const Panel top = VeskDCurrentTopPanelFromManager()) {
        if (panel->isHidePrePanel) top->node().setVisible(false);
        top->onLeavePanel();
    }
    stack().push_back(panel);
    VeskDShowCurrentViewName(panel->className(), true, panel->node().name);
    mildGuideManager::updatePanelShow(panel->viewName.empty() ? panel->className() : panel->viewName);
    MESSAGE_MAIN_IPHONEX_UPDATE update;
    if (panel->isTranslucentView) update = {.onEnter = true, .opacity = panel->backGroundOpacity()};
    VeskDSendMessage(update);
    VeskDSendMessage(MESSAGE_PANELS_CHANGED{});
}

void VeskDRemovePanelFromManager(basePanel* panel) {
    if (!panel) return;
    if (const size_t place = placeOf(panel); place < stack().size()) {
        hideScene(*panel, false);
        VeskDShowCurrentViewName(panel->className(), false, panel->node().name);
        if (place > 0) {
            const Panel below = stack()[place - 1];
            if (panel->isHidePrePanel) below->node().setVisible(true);
            below->onIntoPanel();
        }
        if (const size_t now = placeOf(panel); now < stack().size()) stack().erase(stack().begin() + long(now));
    }
    VeskDWhenRemovePanelFromManager();
}

bool VeskDRemoveTopPanelFromManager() {
    if (stack().empty()) return false;
    takeOut(Panel(stack().back()));
    VeskDWhenRemovePanelFromManager();
    return true;
}

// All below go over those that stand there now: one that an exit opens meanwhile stays.

/// From the last of these down to `panel`.
static void removeDownTo(basePanel* panel, std::span<const Panel> panels, bool notCoverSelf) {
    for (auto each = panels.rbegin(); each != panels.rend(); ++each) {
        const bool reached = *each == panel;
        if (reached && notCoverSelf) panel->node().setVisible(true);
        if (reached && notCoverSelf) break;
        const size_t place = placeOf(panel);
        if (reached && panel->isHidePrePanel && place > 0 && place < stack().size()) stack()[place - 1]->node().setVisible(true);
        takeOut(*each);
        if (reached) break;
    }
    VeskDWhenRemovePanelFromManager();
}

void VeskDRemoveAllAfterPanelFromManager(basePanel* panel, bool notCoverSelf) {
    if (panel) removeDownTo(panel, std::vector(stack()), notCoverSelf);
}

void VeskDRemoveAllOpenedFromManager(basePanel* panel) {
    if (!panel) return;
    const std::vector<Panel> panels = stack();
    const auto isOther = [=](const Panel& each) { return each != panel && each->isNews; };
    removeDownTo(panel, {panels.begin(), std::find_if(panels.begin() + long(placeOf(panel)), panels.end(), isOther)}, false);
}

void VeskDRemoveAllPrePanelFromManager(basePanel* panel, bool notCoverSelf) {
    if (!panel) return;
    for (const Panel& each : std::vector(stack())) {
        if (each == panel && notCoverSelf) break;
        takeOut(each);
        if (each == panel) break;
    }
    VeskDWhenRemovePanelFromManager();
}

void VeskDRemoveAllExceptPanelFromManager(basePanel* panel) {
    if (!panel) return;
    const std::vector<Panel> panels = stack();
    for (auto each = panels.rbegin(); each != panels.rend(); ++each)
        if (*each != panel) takeOut(*each);
    panel->node().setVisible(true);
    VeskDWhenRemovePanelFromManager();
}

void VeskDRemoveAllPanelFromManager() {
    engine::log(engine::LogLevel::Debug, "panels", "remove all");
    userSDKManager::cleanCallBack2SDK();
    for (const Panel& each : std::vector(stack())) takeOut(each);
    VeskDWhenRemovePanelFromManager();
}

void VeskDWhenRemovePanelFromManager() {
    VeskDShowPopUpView();
    VeskDSendMessage(MESSAGE_NEW_PLAYER_QUEST_NOTICE_HAND_CLEAN{});
    VeskDSendMessage(MESSAGE_MAIN_IPHONEX_UPDATE{});
    VeskDSendMessage(MESSAGE_PANELS_CHANGED{});
}

basePanel* VeskDSearchPanelFromManagerByName(std::string_view name) {
    for (const Panel& panel : stack()) {
        engine::log(engine::LogLevel::Debug, "panels", panel->className());
        if (panel->className() == name || (!name.empty() && panel->viewName == name)) return panel.get();
    }
    return nullptr;
}
bool VeskDSearchPanelFromManager(const basePanel* panel) { return panel && placeOf(panel) < stack().size(); }
basePanel* VeskDCurrentTopPanelFromManager() { return stack().empty() ? nullptr : stack().back().get(); }
std::string_view VeskDCurrentTopPanelNameFromManager() { return stack().empty() ? "" : stack().back()->className(); }
std::vector<Panel> VeskDPanelManager() { return stack(); }
