#include "app/common/panelManager.h"

#include "app/game/basePanel.h"
#include "app/records/guide.h"
#include "app/records/scenes.h"

namespace {
using Panels = std::vector<engine::Ref<basePanel>>;
Panels& stack() {
    static Panels& stack = *new Panels;
    return stack;
}

Panels::iterator placeOf(const basePanel* panel) {
    return std::find_if(stack().begin(), stack().end(), [&](const auto& each) { return each.get() == panel; });
}

void hideScene(const basePanel& panel, bool hide) {
    if (panel.isHideCurrentSceneView) VeskDSendMessage(MESSAGE_MAINSCEN_HIDE_SCENEVIEW_MAINUI{.hideData = {hide, hide}, .owner = &panel.node()});
}

/// Off the stack first, then out of the scene: the panel's own exit then finds nothing to remove.
void takeOut(Panels::iterator place, bool detach = true) {
    const engine::Ref<basePanel> panel = *place;
    stack().erase(place);
    hideScene(*panel, false);
    if (detach) panel->node().remove();
}
}  // namespace

void VeskDAddPanelToManager(basePanel* panel) {
    if (!panel) return;
    hideScene(*panel, true);
    if (basePanel* top = VeskDCurrentTopPanelFromManager()) {
        if (panel->isHidePrePanel) top->node().setVisible(false);
        top->onLeavePanel();
    }
    stack().push_back(panel);
    MESSAGE_MAIN_IPHONEX_UPDATE update;
    if (panel->isTranslucentView) update = {.onEnter = true, .opacity = panel->backgroundOpacity()};
    VeskDSendMessage(update);
}

void VeskDRemovePanelFromManager(basePanel* panel) {
    if (!panel) return;
    if (const auto place = placeOf(panel); place != stack().end()) {
        hideScene(*panel, false);
        if (place != stack().begin()) {
            const engine::Ref<basePanel> below = *std::prev(place);
            if (panel->isHidePrePanel) below->node().setVisible(true);
            below->onIntoPanel();
        }
        stack().erase(placeOf(panel));
    }
    VeskDWhenRemovePanelFromManager();
}

bool VeskDRemoveTopPanelFromManager() {
    if (stack().empty()) return false;
    takeOut(std::prev(stack().end()));
    VeskDWhenRemovePanelFromManager();
    return true;
}

void VeskDRemoveAllAfterPanelFromManager(basePanel* panel, bool notCoverSelf) {
    if (!panel) return;
    for (size_t left = stack().size(); left > 0 && !stack().empty(); --left) {
        const bool reached = stack().back() == panel;
        if (reached && notCoverSelf) {
            panel->node().setVisible(true);
            break;
        }
        if (reached && panel->isHidePrePanel && stack().size() > 1) stack()[stack().size() - 2]->node().setVisible(true);
        takeOut(std::prev(stack().end()));
        if (reached) break;
    }
    VeskDWhenRemovePanelFromManager();
}

void VeskDRemoveAllPrePanelFromManager(basePanel* panel, bool notCoverSelf) {
    if (!panel) return;
    for (size_t left = stack().size(); left > 0 && !stack().empty(); --left) {
        const bool reached = stack().front() == panel;
        if (reached && notCoverSelf) break;
        takeOut(stack().begin());
        if (reached) break;
    }
    VeskDWhenRemovePanelFromManager();
}

void VeskDRemoveAllExceptPanelFromManager(basePanel* panel) {
    if (!panel) return;
    for (const auto& other : Panels(stack().rbegin(), stack().rend()))
        if (const auto place = placeOf(other.get()); other != panel && place != stack().end()) takeOut(place);
    panel->node().setVisible(true);
    VeskDWhenRemovePanelFromManager();
}

void VeskDRemoveAllPanelFromManager() {
    // Only those that stand here now: one that an exit hook opens meanwhile stays.
    for (const auto& panel : Panels(stack()))
        if (const auto place = placeOf(panel.get()); place != stack().end()) takeOut(place);
    VeskDWhenRemovePanelFromManager();
}

void VeskDWhenRemovePanelFromManager() {
    VeskDSendMessage(MESSAGE_NEW_PLAYER_QUEST_NOTICE_HAND_CLEAN{});
    VeskDSendMessage(MESSAGE_MAIN_IPHONEX_UPDATE{});
}

basePanel* VeskDSearchPanelFromManagerByName(std::string_view name) {
    for (const auto& panel : stack())
        if (panel->className() == name || panel->viewName == name) return panel.get();
    return nullptr;
}
bool VeskDSearchPanelFromManager(const basePanel* panel) { return panel && placeOf(panel) != stack().end(); }
basePanel* VeskDCurrentTopPanelFromManager() { return stack().empty() ? nullptr : stack().back().get(); }
std::string_view VeskDCurrentTopPanelNameFromManager() { return stack().empty() ? "" : stack().back()->className(); }
std::vector<engine::Ref<basePanel>> VeskDPanelManager() { return stack(); }
