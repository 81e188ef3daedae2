#pragma once
#include "engine/widget/widgets.h"
#include "ui/baseView.h"

/// Counts the running dig down in a text and on a bar, for as long as the view stands; `over` looks what came of it.
void countDigDown(baseView& view, engine::Text& text, engine::ProgressBar* bar, engine::Fn<> over);
/// The text shows this instead.
void showFixedTime(engine::Text& text, int64_t seconds);
