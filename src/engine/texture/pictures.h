#pragma once
#include "engine/texture/symbols.h"
#include "engine/texture/texture.h"

namespace engine {
/// PNG or JPEG, whatever its name says. Refuses what is neither, or larger than 8 MB or 4096 pixels a side; `why` says so.
/// `square` above 0 cuts out the middle, that large at most, with round corners.
std::optional<Bitmap> decodePicture(std::string_view bytes, int square, std::string& why);

/// A frame of a loaded sheet, a picture that was loaded under this name, or a file of res/pictures/.
const Picture* realPicture(std::string_view name, std::string_view stem);
size_t pictureBytes();
void dropPictures(uint64_t unusedSince);  // steps; who shows one gets it again
/// What findPicture() gave may still be being painted, by all cores together: now it is awaited, and stands in its texture.
void finishPictures();
/// What is not shown any more goes as soon as all together take much, and what is kept only to paint faster.
void tidyPictures();
}  // namespace engine
