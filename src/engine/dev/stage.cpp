#include "engine/dev/stage.h"

#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/render/render.h"
#include "engine/text/text.h"

namespace engine {
namespace {
void readTexts(const Node& node, std::vector<std::string>& texts) {
    if (!node.visible()) return;
    if (const auto* text = dynamic_cast<const Text*>(&node); text && !text->text().empty()) texts.push_back(text->text());
    for (const Ref<Node>& child : node.children()) readTexts(*child, texts);
}
}  // namespace

Stage::Stage(float height, std::string language) { start({.height = height, .language = std::move(language)}); }
Stage::~Stage() = default;
void Stage::steps(int count) {
    for (int i = 0; i < count; ++i) step();
}
void Stage::tap(Node& node) {
    const Vec2 middle = node.toWorld({node.size().w / 2, node.size().h / 2});
    input::press(middle);
    steps();
    input::lift(middle);
    steps();
}
void Stage::drag(Vec2 from, Vec2 to, float seconds) {
    const int moves = std::max(2, int(std::lround(seconds / stepSeconds)));
    input::press(from);
    steps();
    for (int i = 1; i <= moves; ++i) {
        input::move(from + (to - from) * (float(i) / float(moves)));
        steps();
    }
    input::lift(to);
    steps();
}
void Stage::type(std::string_view text) {
    input::type(text);
    steps();
}
Node& Stage::root() { return scene(); }
std::vector<std::string> Stage::texts() const {
    std::vector<std::string> texts;
    readTexts(scene(), texts);
    return texts;
}
bool Stage::screenshot(std::string_view file) {
    drawFrame();
    return saveScreenshot(file);
}
}  // namespace engine
