#pragma once
#include "engine/scene/node.h"

/// Where the list of a full screen ends early, a landscape stands on its footer, and a desert at the foot of a large card that is written
/// on only at its top. The ground says which, in its layout: landscape="harbour". A picture of the screen's own leaves it no room. On a
/// tall screen the evening sky fills what is left above; in a list without rows it takes the place of the usual picture. It looks for its
/// room ten times a second, below that sky in each step, in about 20 µs: rows come with answers, words wrap, parts fold and slide, and no
/// single message tells of all that. False: no landscape is called so.
bool addSkyline(engine::Node& ground, std::string_view landscape);
