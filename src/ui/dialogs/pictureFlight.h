#pragma once
#include "ui/touchBaseView.h"

/// The picture flies from a point of the screen into its place in a dialog, which may still be growing.
void flyIntoDialog(touchBaseView& dialog, engine::Node& picture, engine::Vec2 from);
