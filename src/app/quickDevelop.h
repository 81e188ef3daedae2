#pragma once
#include <string>
#include <vector>

#include "engine/object/value.h"

struct QuickDevelop {
    std::string panel;                   // with which the client began,
    engine::Value record;                // filled with this
    std::vector<std::string> arguments;  // with which it starts again: all but the panel
};
/// Shows in the running client what a developer edits: sources, layouts, texts, tables, art. It does nothing in others' builds.
void quickDevelop_(const QuickDevelop& options);

/// Reads everything in res/ anew and shows the screen on top again, or the city or map when there is none. Only after quickDevelop_.
void callReloadScr4Dev(bool refresh = true);
/// The same, from an empty main scene.
void returnToMainScene4Dev();
