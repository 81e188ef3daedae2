#pragma once
#include "engine/render/batch.h"

namespace engine {
/// Finds what a frame changes. The target is cut into squares, and each gets a signature of all the pieces that can be seen in it, in
/// their order: a square whose signature is that of the frame before shows the right pixels already. Nobody has to report a change.
class Damage {
public:
    /// Takes the next frame. At first, and when the target is another, everything has changed.
    void compare(const Batch& batch);
    /// The next frame changes everything.
    void forget() { squares_.clear(); }

    /// What has to be drawn anew; they don't overlap.
    const std::vector<PixelRect>& areas() const { return areas_; }
    /// Whether anything of that piece of the batch can be seen in the area.
    bool shows(size_t piece, const PixelRect& area) const;
    /// Whether opaque pieces fill all of it.
    bool filled(const PixelRect& area) const;
    /// The share of the target in which something moved, came or went; a program that only goes on in time doesn't count.
    float movedShare() const { return movedShare_; }

private:
    struct Square {
        uint64_t shapes = 0, looks = 0;  // signatures: of the triangles, and of what they are filled with
        int floor = -1;                  // the last piece that hides all before it
    };
    PixelRect squaresTouching(const PixelRect& pixels) const;
    PixelRect squaresWithin(const PixelRect& pixels) const;
    void sign(const Batch& batch);
    void gatherAreas(std::vector<bool> changed);

    Target target_;
    int columns_ = 0, rows_ = 0;
    std::vector<Square> squares_, before_;
    std::vector<PixelRect> areas_;
    float movedShare_ = 0;
};
}  // namespace engine
