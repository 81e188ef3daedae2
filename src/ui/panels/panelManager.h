#pragma once
#include <string_view>

#include "engine/object/object.h"

class baseView;
class basePanel;

// The stack of panels shown over the main scene, the last one on top. An absent panel does nothing anywhere here.

void VeskDAddPanelToManager(basePanel* panel);       // puts it on top
void VeskDRemovePanelFromManager(basePanel* panel);  // wherever it lies
bool VeskDRemoveTopPanelFromManager();               // false: there was none
/// Removes the panels above this one, and itself unless `notCoverSelf`.
void VeskDRemoveAllAfterPanelFromManager(basePanel* panel, bool notCoverSelf = false);
/// Removes it with all that was opened from it: what lies above it, up to the first that is news.
void VeskDRemoveAllOpenedFromManager(basePanel* panel);
/// Removes the panels from the bottom up to this one, and itself unless `notCoverSelf`.
void VeskDRemoveAllPrePanelFromManager(basePanel* panel, bool notCoverSelf = false);
void VeskDRemoveAllExceptPanelFromManager(basePanel* panel);  // leaves this one alone
void VeskDRemoveAllPanelFromManager();                        // back to the main scene
void VeskDWhenRemovePanelFromManager();                       // after each removal: the next pop-up may open

basePanel* VeskDSearchPanelFromManagerByName(std::string_view name);  // null: none of that name
bool VeskDSearchPanelFromManager(const basePanel* panel);             // whether it is in the stack
basePanel* VeskDCurrentTopPanelFromManager();                         // null: there is none
std::string_view VeskDCurrentTopPanelNameFromManager();               // empty: there is none
/// From the bottom to the top.
std::vector<engine::Ref<basePanel>> VeskDPanelManager();
