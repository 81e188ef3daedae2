#pragma once
#include "base/records/seasonalWar.h"

BossFightResult exampleFight();  // for a screen that is opened before any boss was fought
inline constexpr float flagScale = 0.35f;
