#include "engine/render/target.h"

#include <GLES3/gl3.h>
#include <png.h>
#include <SDL.h>

#include "engine/dev/log.h"
#include "engine/render/canvas.h"
#include "engine/render/render.h"

namespace engine {
namespace {
int lastCalls = 0;

/// The screen in the middle of `pixels`: beyond the tallest and widest windows there are bars.
Target wholeScreen(uint32_t framebuffer, Size pixels) {
    const Size screen = screenSize();
    const float scale = std::min(pixels.w / screen.w, pixels.h / screen.h);
    const int w = int(std::lround(screen.w * scale)), h = int(std::lround(screen.h * scale));
    return {framebuffer, {int(pixels.w - w) / 2, int(pixels.h - h) / 2, w, h}, {0, 0, screen.w, screen.h}};
}

Target ownFrame() {
    static Layer& layer = *new Layer;
    layer.resize(int(windowPixels().w), int(windowPixels().h));
    return wholeScreen(layer.framebuffer(), windowPixels());
}
}  // namespace

Target frameTarget() {
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    if (!window || SDL_GetWindowFlags(window) & SDL_WINDOW_HIDDEN) return ownFrame();
    int w = 0, h = 0;
    SDL_GL_GetDrawableSize(window, &w, &h);  // while its edges are dragged it is not what was laid out
    return wholeScreen(0, {float(w), float(h)});
}

void drawTree(Node& root, const Target& target, Vec4 background) {
    Batch& to = batch();
    const Batch::State before = to.state();
    to.enter({target, target.area});
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(background.r, background.g, background.b, background.a);
    glClear(GL_COLOR_BUFFER_BIT);
    Canvas canvas;
    root.visit(canvas);
    canvas.finish();
    to.enter(before);
}

void drawScene(Node& root) {
    batch().calls = 0;
    drawTree(root, frameTarget(), {0, 0, 0, 1});
    lastCalls = batch().calls;
}
int drawCalls() { return lastCalls; }

std::vector<uint8_t> readPixels(uint32_t framebuffer, const PixelRect& area) {
    std::vector<uint8_t> rows(size_t(area.w) * area.h * 4);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(area.x, area.y, area.w, area.h, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    for (int y = 0; y < area.h / 2; ++y)
        std::swap_ranges(&rows[size_t(y) * area.w * 4], &rows[size_t(y) * area.w * 4] + size_t(area.w) * 4,
                         &rows[size_t(area.h - 1 - y) * area.w * 4]);
    return rows;
}

bool saveScreenshot(std::string_view file) {
    const Target target = ownFrame();
    drawTree(scene(), target, {0, 0, 0, 1});
    std::vector<uint8_t> pixels = readPixels(target.framebuffer, {0, 0, int(windowPixels().w), int(windowPixels().h)});
    png_image image{.version = PNG_IMAGE_VERSION, .width = uint32_t(windowPixels().w), .height = uint32_t(windowPixels().h)};
    for (size_t i = 0; i * 4 < pixels.size(); ++i) std::copy_n(&pixels[i * 4], 3, &pixels[i * 3]);
    image.format = PNG_FORMAT_RGB;
    if (png_image_write_to_file(&image, std::string(file).c_str(), 0, pixels.data(), 0, nullptr)) return true;
    log(LogLevel::Error, "render", "no screenshot " + std::string(file) + ": " + image.message);
    return false;
}
}  // namespace engine
