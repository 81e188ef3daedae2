#pragma once
#include "engine/object/fn.h"
#include "engine/object/types.h"

namespace engine {
/// The window has this many pixels now: the screen takes its shape, as high as it may be, and beyond there are bars. The window itself
/// says so when nobody drags its edges any more.
void resizeWindow(Size pixels);
/// The one who fits the scene to a screen of another height; it gets the height before.
void onResize(Fn<float> fit);
/// He touches, turns or types something, or the picture moves as a whole; or it was so a moment ago.
bool isPlayerBusy();
void notePlayer();  // he does; the window says it by itself, measurements have none
}  // namespace engine
