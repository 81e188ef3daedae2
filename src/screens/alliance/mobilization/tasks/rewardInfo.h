#pragma once
#include "base/records/ids.h"
#include "ui/baseView.h"

/// What a reward is, in a card of the screen's own beside the touched node. One that is there already is shown again.
void showRewardInfo(baseView& screen, const engine::Node& touched, ItemId reward);
void hideRewardInfo(baseView& screen);
