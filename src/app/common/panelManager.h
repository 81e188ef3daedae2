#pragma once
#include <string_view>

#include "engine/object/object.h"

class baseView;
class basePanel;

// The stack of panels shown over the main scene, the last one on top. An absent panel does nothing anywhere here.

void VeskDAddPanelToManager(basePanel* panel);
void VeskDRemovePanelFromManager(basePanel* panel);
bool VeskDRemoveTopPanelFromManager();
/// Removes the panels above this one, and itself unless `notCoverSelf`.
void VeskDRemoveAllAfterPanelFromManager(basePanel* panel, bool notCoverSelf = false);
/// Removes the panels from the bottom up to this one, and itself unless `notCoverSelf`.
void VeskDRemoveAllPrePanelFromManager(basePanel* panel, bool notCoverSelf = false);
void VeskDRemoveAllExceptPanelFromManager(basePanel* panel);
void VeskDRemoveAllPanelFromManager();
void VeskDWhenRemovePanelFromManager();

basePanel* VeskDSearchPanelFromManagerByName(std::string_view name);
bool VeskDSearchPanelFromManager(const basePanel* panel);
basePanel* VeskDCurrentTopPanelFromManager();
std::string_view VeskDCurrentTopPanelNameFromManager();
/// From the bottom to the top.
std::vector<engine::Ref<basePanel>> VeskDPanelManager();
