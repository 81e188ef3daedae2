#pragma once
#include <string>

#include "ui/baseView.h"

/// Asks for an alliance, under the waiting indicator of the screen.
void askForAllianceCard(baseView& screen, int64_t aid, const std::string& from);
/// For the screen's onMessageListener(): opens the card of what it asked for under that tag.
void openAllianceCardsAskedFor(baseView& screen, const std::string& from);
