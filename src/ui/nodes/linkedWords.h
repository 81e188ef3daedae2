#pragma once
#include "engine/object/fn.h"
#include "engine/text/text.h"

// Words that lead somewhere: a place on the map, another screen.

/// Lays a small plate under them. What stands around them hears the taps.
void VeskDDrawTextUnderLine(engine::Text& text);
void VeskDHideTextUnderLine(engine::Text& text);
/// With what a tap on them does, after the click sound.
void makeLink(engine::Text& text, engine::Fn<> tapped);
void growWhilePressed(engine::Node& pressed, engine::Node& grows);
