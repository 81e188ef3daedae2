#pragma once
#include <span>
#include <string_view>

#include "base/records/ids.h"

/// A button of the console's grid.
struct CheatButton {
    std::string_view btnName, handle;  // its caption, and the action (cheatAction.h) that it runs
    std::string_view panel;            // for that action: the test panel that it opens
};
/// A currency of the grant row.
struct CheatCurrency {
    ItemId itemId;
    std::string_view name, itemImg;
};

std::span<const CheatButton> cheatButtons();  // in the order in which they are shown
std::span<const CheatCurrency> cheatCurrencies();
