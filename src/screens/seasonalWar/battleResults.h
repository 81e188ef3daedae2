#pragma once
#include "base/records/seasonalWar.h"

/// How the last battle ended, or an example. Up to three pop-ups tell it: each opens the next one that has something to show when it
/// closes.
BattleResult lastResult();
