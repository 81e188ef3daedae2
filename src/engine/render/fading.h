#pragma once
#include "engine/scene/node.h"

// What comes or goes at once gets the tenth of a second that the eye needs. Nothing waits for it, and it takes no touch; where no frames
// are drawn, as in tests and scripts, there is none.

namespace engine {
/// Before it is hidden or removed: a picture of it stays, and fades. What covers the screen is left as it was seen last, whatever has
/// changed on it since.
void fadeOut(Node& leaving, bool coversScreen = false);
/// After it was shown.
void fadeIn(Node& shown);
/// After it has covered the screen: what was seen there fades above it.
void fadeOver(Node& covering);
/// Makes room for the first of them, for moments in which the player does nothing.
void readyFading();
}  // namespace engine
