/*
 * Keeps the picture of the scene in a layer and redraws just what changed in it. A tree is written
 * into a batch, the batch is compared with the one before, and the damaged areas are rendered; the
 * result is then copied to the window or another layer, or read back for a snapshot. The layer,
 * its batch and its damage are one shared state that lasts between frames, and a change of the
 * window's shape resets it.
 */
#include "engine/render/target.h"

#include <GLES3/gl3.h>
#include <png.h>

#include "engine/dev/log.h"
#include "engine/render/canvas.h"
#include "engine/render/render.h"
#include "engine/render/renderer.h"
#include "engine/text/fonts.h"
#include "engine/texture/pictures.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr Vec4 black{0, 0, 0, 1};

/// The screen in the middle of `pixels`: beyond the tallest and widest windows there are bars.
Target wholeScreen(uint32_t framebuffer, Size pixels) {
    const Size screen = screenSize();
    // The smaller ratio lets the whole screen fit, and the rest is split into two bars: 640 by 853
    // in 2000 by 1000 pixels becomes 750 by 1000, starting at x = 625.
    const float scale = std::min(pixels.w / screen.w, pixels.h / screen.h);
    const int w = int(std::lround(screen.w * scale)), h = int(std::lround(screen.h * scale));
    return {framebuffer, {int(pixels.w - w) / 2, int(pixels.h - h) / 2, w, h}, {0, 0, screen.w, screen.h}};
}

/// The picture of the scene, which lasts from one frame to the next.
struct KeptFrame {
    Layer layer;
    std::pair<PixelRect, PixelRect> shape;  // of the layer, and of the screen between its bars
    Batch batch;
    Damage damage;
    FrameReport last;
    bool shown = false;  // in the window, as it is now
};
KeptFrame& kept() {
    static KeptFrame& only = *new KeptFrame;
    return only;
}
}  // namespace

void writeDown(Node& root, const Target& target, Batch& batch) {
    batch.begin(target);
    Canvas canvas(batch);
    root.visit(canvas);
    // Comes after the visit, which sets nodes with a global z aside instead of drawing them in
    // their place.
    canvas.finish();
    finishGlyphs();
    finishPictures();
}

Target frameTarget() {
    KeptFrame& frame = kept();
    const PixelRect all{0, 0, int(windowPixels().w), int(windowPixels().h)};
    frame.layer.resize(all.w, all.h);
    const Target target = wholeScreen(frame.layer.framebuffer(), windowPixels());
    const std::pair shape(all, target.area);
    // The new shape is stored while it is compared. After a change the old picture no longer fits,
    // and the bars need clearing here because the scene's area leaves them out.
    if (std::exchange(frame.shape, shape) != shape) {
        clear(target.framebuffer, all, black);
        frame.damage.forget();
    }
    return target;
}

void drawTree(Node& root, const Target& target, Vec4 background) {
    Batch batch;
    writeDown(root, target, batch);
    Damage everything;
    everything.compare(batch);
    render(batch, everything, background);
}

FrameReport drawScene(Node& root) {
    KeptFrame& frame = kept();
    writeDown(root, frameTarget(), frame.batch);
    // frameTarget() has run by now and may have made the damage forget; the comparison must also
    // come before render() and movedShare() use its outcome.
    frame.damage.compare(frame.batch);
    frame.last = {.calls = render(frame.batch, frame.damage, black), .movedShare = frame.damage.movedShare(), .step = stepCount()};
    for (const PixelRect& area : frame.damage.areas()) frame.last.pixels += area.area();
    // A frame that changed nothing leaves the flag alone, so the window need not be filled again.
    if (frame.last.pixels > 0) frame.shown = false;
    return frame.last;
}
const FrameReport& lastFrame() { return kept().last; }
int drawCalls() { return kept().last.calls; }

void copyFrame(Layer& to) {
    const Target frame = frameTarget();
    to.resize(frame.area.w, frame.area.h);
    copy(frame.framebuffer, frame.area, to.framebuffer(), {0, 0, frame.area.w, frame.area.h});
}

bool copyFrameToWindow(Size window, bool lost) {
    // The flag is set even when nothing is copied, and stays so until drawScene() draws some
    // pixels.
    if (std::exchange(kept().shown, true) && !lost) return false;
    const Target frame = frameTarget();
    const PixelRect from = frame.area, to = wholeScreen(0, window).area, all{0, 0, int(window.w), int(window.h)};
    // Framebuffer 0 is the window; the copy does not reach its bars, so they are cleared first.
    if (to != all) clear(0, all, black);
    copy(frame.framebuffer, from, 0, to);  // while its edges are dragged it is not what was laid out
    return true;
}

std::vector<uint8_t> readPixels(uint32_t framebuffer, const PixelRect& area) {
    std::vector<uint8_t> rows(size_t(area.w) * area.h * 4);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(area.x, area.y, area.w, area.h, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    // OpenGL delivers the bottom row first. Swapping stops at half the height: of 5 rows, 0 and 4,
    // then 1 and 3 change places, and row 2 stays.
    for (int y = 0; y < area.h / 2; ++y)
        std::swap_ranges(&rows[size_t(y) * area.w * 4], &rows[size_t(y) * area.w * 4] + size_t(area.w) * 4,
                         &rows[size_t(area.h - 1 - y) * area.w * 4]);
    return rows;
}

Snapshot snapshotOfScreen() {
    drawScene(scene());
    Snapshot shot{int(windowPixels().w), int(windowPixels().h)};
    shot.pixels = readPixels(frameTarget().framebuffer, {0, 0, shot.width, shot.height});
    const size_t count = shot.pixels.size() / 4;
    // Drops alpha in place. Going forwards, no pixel is overwritten before it is read: pixel 1
    // moves from byte 4 to byte 3.
    for (size_t i = 0; i < count; ++i) std::copy_n(&shot.pixels[i * 4], 3, &shot.pixels[i * 3]);
    shot.pixels.resize(count * 3);
    return shot;
}

bool saveSnapshot(const Snapshot& shot, std::string_view file) {
    png_image image{.version = PNG_IMAGE_VERSION, .width = uint32_t(shot.width), .height = uint32_t(shot.height)};
    image.format = PNG_FORMAT_RGB;
    if (png_image_write_to_file(&image, std::string(file).c_str(), 0, shot.pixels.data(), 0, nullptr)) return true;
    log(LogLevel::Error, "render", "no picture " + std::string(file) + ": " + image.message);
    return false;
}

bool saveScreenshot(std::string_view file) { return saveSnapshot(snapshotOfScreen(), file); }
}  // namespace engine
