#pragma once
#include "engine/object/types.h"

/// City and map are seen between his work at one side of the screen and the icons at the other.
enum class ScreenColumn { Work, Between, Icons };
/// What the main interface leaves free there, and the bars that lie over the shown map.
engine::Rect freeArea(ScreenColumn column = ScreenColumn::Between);
