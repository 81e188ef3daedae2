#pragma once
#include "engine/widget/widgets.h"

/// Buttons that offer a picture of the screen to the player's friends.
namespace commonShareButton {
/// What the picture shows, for the event log.
enum Kind { Victory = 3, BattleResult = 4 };
struct Steps {
    engine::Fn<> before, after;  // the picture is taken between them
    engine::Fn<> closed;         // the offer
};
void createSnapshootWithButton(engine::Button& button, int kind, const Steps& steps = {});
engine::Ref<engine::Button> createSnapshootButton(int kind);
}  // namespace commonShareButton
