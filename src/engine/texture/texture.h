#pragma once
#include "engine/object/fn.h"
#include "engine/object/object.h"
#include "engine/object/types.h"

namespace engine {
/// Pixels on the graphics card, alpha premultiplied.
class Texture : public Object {
public:
    Texture(Size pixels, const uint8_t* rgba = nullptr, bool repeat = false);  // without pixels: whatever the memory held
    ~Texture() override;
    Size pixels() const { return pixels_; }
    uint32_t handle() const { return handle_; }
    /// Many pictures share it, and its lower left corner is white.
    bool shared() const { return shared_; }
    void setShared() { shared_ = true; }
    void write(int x, int y, int width, int height, const uint8_t* rgba);
    /// Counts the changes of its pixels: what shows it is drawn anew after each. Who paints into it by a framebuffer says so.
    uint32_t revision() const { return revision_; }
    void changed() { ++revision_; }
    /// Nothing shines through any of its pixels.
    bool opaque() const { return opaque_ && revision_ == 0; }

private:
    Size pixels_;
    uint32_t handle_ = 0, revision_ = 0;
    bool shared_ = false, opaque_ = false;
};

/// A part of a texture that is drawn as one picture.
struct Picture {
    Ref<Texture> texture;
    Rect uv{0, 0, 1, 1};               // y up: the lower edge first
    Size size;                         // in points, when nobody asks for another
    Rect centre;                       // what nine-slice stretches, in points from the lower left; empty: the whole
    float bleed = 0;                   // points that the picture reaches beyond its size on every side, for shadows and glows
    std::shared_ptr<const void> hold;  // its place is painted over only when nobody has a copy any more
    Rect solid;                        // where nothing shines through, in shares of `uv`; may be less than that, or empty
};

/// Frame of a loaded sheet, picture file, rule in res/art/, or a drawing made from the name itself. With or without "#", folders, ending.
/// Drawn ones are sharp at `shown`, the size in points at which they appear.
/// `scale` is that of the node: much larger or smaller ones get a picture of their own, one of them in each step.
Picture findPicture(std::string_view name, Size shown = {}, float scale = 1);
/// Begins to paint a frame that takes long, on another thread; it will show at that size and scale. True once it would show
/// without delay.
bool prepareFrame(std::string_view name, Size shown = {}, float scale = 1);
void forgetPictures();                 // gives back the memory of those that have not been shown for a while
void setFinePictures(bool fine);       // large soft ones too are painted as sharp as the screen; at first with less
bool hasFrame(std::string_view name);  // a sheet, a file or a rule knows it
Size frameSize(std::string_view name);
Vec2 frameFoot(std::string_view name);  // where it stands on the ground, as a share of its size; of most in the middle

class SheetLease : public Object {};  // keeps its sheets loaded
Ref<SheetLease> loadSheets(std::vector<std::string> names, OwnerId owner, Fn<> ready);
void loadPicture(std::string path, OwnerId owner, Fn<bool> done, int square = 0);

/// Room for many small pictures in shared textures: glyphs, symbols, drawn frames.
Picture addToAtlas(int width, int height, const uint8_t* rgba);
}  // namespace engine
