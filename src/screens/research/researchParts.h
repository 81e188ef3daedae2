#pragma once
#include <string>

#include "base/records/research.h"
#include "engine/text/text.h"

// What several screens of research show alike.

/// What the level after that one adds.
int64_t researchPowerGain(int64_t tid, int level);
std::string researchPowerLine(int64_t tid, int level);  // "Power: +25"
/// An effect behind its label, "Now" or "Next level".
std::string currentEffectLine(std::string_view effect);
std::string nextEffectLine(std::string_view effect);

bool isResearchBlessed();
/// Lets the text count the lucky blessing down while it makes research cheaper, and hides it otherwise.
void showResearchBlessing(engine::Text& line);

/// On a ring around the origin, clockwise from the top.
engine::Vec2 placeOnRing(float radius, float degrees);
/// The number behind a tutorial's target: 21001 of "collegeScrollSingle:21001". None when the target has another name.
std::optional<int64_t> technologyOfTarget(std::string_view target, std::string_view name);
