#pragma once
#include "engine/object/fn.h"
#include "engine/scene/node.h"

// Whatever depends on the screen's height is fitted by one function, which runs when it is made and again after each resize.
// A view overrides baseView::fitToScreen(); these do the same for a bare node.

/// Runs `fit` now, and whenever the screen's height has changed, as long as the node lives.
void followScreen(engine::Node& node, engine::Fn<> fit);
/// The node covers the screen, now and later. Its parent's origin is the screen's.
void fillScreen(engine::Node& node);
/// Draws a part of a view smaller. What players have to read in it shrinks no further than anywhere else on the screen.
void scaleToScreen(engine::Node& part, float scale);
/// Fits anew what stands there and was fitted to another height, parents before their children.
void refitToScreen(engine::Node& root);
