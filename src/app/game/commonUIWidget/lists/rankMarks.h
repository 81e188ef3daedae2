#pragma once
#include <string>

#include "engine/widget/widgets.h"

// How a place in a ranking is marked.

/// The first three have medals, the others their number; without a place (0) nothing stands there.
void showRankMark(engine::Sprite& medal, engine::Text& number, int rank);
/// The row's ground: gold, silver, bronze, then one for the own row and one for all others.
std::string rankPlate(int rank, bool isOwn);
