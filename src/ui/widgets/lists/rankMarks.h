#pragma once
#include <string>

#include "engine/widget/widgets.h"

// How a place in a ranking is marked.

/// The medal of one of the first three; other places have none. Says whether this one has.
bool showMedal(engine::Sprite& medal, int rank);
/// The first three have medals, the others their number; who has no place (0) has those words there. Places wait for points.
void showRankMark(engine::Sprite& medal, engine::Text& number, int rank, std::string_view unranked = "–");
/// The row's ground: gold, silver, bronze, then one for the own row and one for all others.
std::string rankPlate(int rank, bool isOwn);
