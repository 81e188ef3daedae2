#pragma once
#include "engine/scene/node.h"

/// Where the list of a full screen ends early, dunes and domes stand on its footer, and a desert at the foot of a large card that is
/// written on only at its top. A picture of the screen's own leaves them no room. `name`: the screen's, which tells its subject.
/// On a tall screen the evening sky fills what is left above; in a list without rows it takes the place of the usual picture.
/// It looks for its room ten times a second, below that sky in each step, in about 20 µs: rows come with answers, words wrap, parts fold
/// and slide, and no single message tells of all that.
void addSkyline(engine::Node& screen, std::string_view name);
