#pragma once
#include "engine/object/object.h"

namespace engine {
/// As long as its owner is there, what first openings need is made ready, a little at a time and while the player moves nothing: memory
/// for textures, the frames of res/art/ahead.csv, and all layouts.
void prepareOpenings(OwnerId owner);

/// While it lives, findPicture() gives nothing of a figure that was never painted, instead of holding up the frame: it is painted on
/// another thread and shows as soon as it is ready.
class FiguresFollow {
public:
    FiguresFollow();
    ~FiguresFollow();
    FiguresFollow(const FiguresFollow&) = delete;
};
}  // namespace engine
