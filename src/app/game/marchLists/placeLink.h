#pragma once
#include "app/records/tile.h"
#include "engine/object/fn.h"
#include "engine/text/text.h"

/// Underlines coordinates, which grow under the finger; `tapped` follows the click sound.
void linkToPlace(engine::Text& text, engine::Fn<> tapped);
void growWhilePressed(engine::Node& pressed, engine::Node& grows);
/// To a place on the map, where it is selected. Closes all panels if the player may go there.
void showMarchPlace(Tile place, int64_t mapId);
