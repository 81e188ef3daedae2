#pragma once
#include <string>

#include "app/game/baseView.h"

namespace engine {
class Button;
}

/// How the alliance's screens refuse, ask and lead on.
namespace allianceManners {
/// A box that only says no.
void refuse(const std::string& why);
/// A box whose one button does something grave. `agreed` outlives whoever asked.
void confirm(const std::string& question, engine::Fn<> agreed, std::string_view buttonKey = "common_text_054");

/// With the click sound.
void onPress(engine::Button& button, engine::Fn<> pressed);
void onRowTap(engine::Node& row, engine::Fn<> tapped);
/// It takes touches and looks so, or neither.
void setUsable(engine::Button& button, bool usable);

/// Asks for an alliance, under the waiting indicator of the screen.
void askForCard(baseView& screen, int64_t aid, const std::string& from);
/// For the screen's onMessageListener(): opens the card of what it asked for under that tag.
void openCardsAskedFor(baseView& screen, const std::string& from);

/// Leads to where an alliance's task is done; every panel goes but the one that this opens. Without a way there all stays.
void leadToTask(const std::string& guideId);

/// For a view's recycling list.
template <class View>
engine::Ref<engine::Node> makeCell(int /*kind*/ = 0) {
    return &engine::create<View>()->node();
}
}  // namespace allianceManners
