#include "app/play/sight.h"

#include <fmt/format.h>

#include "app/play/command.h"
#include "app/play/steps.h"
#include "base/text/i18n.h"
#include "engine/dev/inventory.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/render/render.h"
#include "engine/scene/overlaps.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/mainScene.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/secondTap.h"

using engine::Node;
using engine::Vec2;

namespace play {
namespace {
/// Its layer, then its place among the children at each depth.
std::vector<int> drawingPlace(const Node& node) {
    std::vector<int> place;
    int layer = 0;
    for (const Node* each = &node; each->parent(); each = each->parent()) {
        const auto& siblings = each->parent()->children();
        place.push_back(int(std::ranges::find(siblings, each, &engine::Ref<Node>::get) - siblings.begin()));
        if (layer == 0) layer = each->globalZ();
    }
    place.insert(place.end(), {layer, layer != 0});
    std::ranges::reverse(place);
    return place;
}

std::string placeOf(const Node& node) { return fmt::format("{} {}", std::lround(middleOf(node).x), std::lround(middleOf(node).y)); }

/// `shown` is without its marks, so the pattern's go too.
std::vector<std::string> fixedPartsOf(std::string_view pattern) {
    std::vector<std::string> parts(1);
    for (size_t at = 0; at < pattern.size(); ++at) {
        const char letter = pattern[at];
        const size_t end = letter == '{' ? pattern.find('}', at) : letter == '<' ? pattern.find('>', at) : pattern.npos;
        if (end == pattern.npos) parts.back() += letter;
        else at = end, parts.emplace_back();
    }
    return parts;
}

std::string panelNames() {
    std::vector<std::string_view> names;
    for (const auto& panel : VeskDPanelManager()) names.push_back(panel->className());
    return fmt::to_string(fmt::join(names, " "));
}

std::string readableTexts() {
    std::vector<std::string> lines;
    forEachVisible(engine::scene(), [&](Node& node) {
        const auto* text = dynamic_cast<const engine::Text*>(&node);
        if (text && !text->text().empty() && isInView(node, middleOf(node)) && !coverOf(node, middleOf(node)))
            lines.push_back(fmt::format("{} {}: {}", nameOf(node), placeOf(node), text->text()));
    });
    return fmt::to_string(fmt::join(lines, " | "));
}

/// Nodes of one name are told apart by what they stand in.
std::string touchableNames() {
    std::vector<const Node*> nodes;
    forEachVisible(engine::scene(), [&](Node& node) {
        if (engine::touchMode(node) != engine::Touch::Off && !node.name.empty() && isOnScreen(middleOf(node)) && canBeTouched(node))
            nodes.push_back(&node);
    });
    std::vector<std::string> lines;
    for (const Node* node : nodes) {
        const bool isAlone = std::ranges::count(nodes, node->name, &Node::name) == 1;
        lines.push_back(fmt::format("{}{} {}", isAlone ? "" : nameOf(*node->parent()) + "/", node->name, placeOf(*node)));
    }
    return fmt::to_string(fmt::join(lines, " | "));
}

const Command panels("panels", "", [](Words&) { return Answer{true, panelNames()}; });
const Command texts("texts", "", [](Words&) { return Answer{true, readableTexts()}; });
const Command buttons("buttons", "", [](Words&) { return Answer{true, touchableNames()}; });

const Command reading("text", "TARGET", [](Words& words) {
    const std::string target = words.rest();
    const Node* node = find(target);
    return node ? Answer{true, textOf(*node)} : error("nothing is called " + target);
});

const Command finding("find", "TARGET", [](Words& words) {
    const std::string target = words.rest();
    const Node* node = find(target);
    if (!node) return error("nothing is called " + target);
    return Answer{true, fmt::format("at {} size {} {} {} {}", placeOf(*node), std::lround(node->size().w), std::lround(node->size().h),
                                    node->visibleInScene() ? "visible" : "hidden", canBeTouched(*node) ? "touchable" : "untouchable")};
});

const Command drawing("draw", "", [](Words&) {
    engine::drawFrame();
    return Answer();
});

/// Drawn ones, as in res/art/ahead.csv.
const Command frames("frames", "", [](Words&) { return Answer{true, fmt::to_string(fmt::join(engine::framesShown(), " "))}; });

const Command screenshot("screenshot", "FILE", [](Words& words) {
    const std::string asked = words.rest();
    const auto file = placeToWrite(asked);
    if (!file) return error("the console writes only into screenshots/ of the player's folder, not " + asked);
    if (!takePicture(*file)) return error("not written: " + *file);
    return Answer{true, *file == asked ? "" : *file};
});
}  // namespace

Vec2 middleOf(const Node& node) { return node.toWorld({node.size().w / 2, node.size().h / 2}); }

bool isOnScreen(Vec2 at) { return engine::Rect{0, 0, engine::screenSize().w, engine::screenSize().h}.contains(at); }

bool isWithin(const Node& node, const Node& whole) {
    for (const Node* each = &node; each; each = each->parent())
        if (each == &whole) return true;
    return false;
}

const Node& screenOf(const Node& node) {
    const Node* each = &node;
    while (each->parent() && each->parent() != &engine::scene() && each->parent() != MainScene::panelLayer()) each = each->parent();
    return *each;
}

bool isDrawnAfter(const Node& node, const Node& other) { return drawingPlace(node) > drawingPlace(other); }

bool isMeantToOverlap(const Node& node) {
    for (const Node* each = &node; each; each = each->parent())
        if (engine::overlaps(*each)) return true;
    return false;
}

bool isInView(const Node& node, Vec2 at) {
    for (const Node* around = node.parent(); around; around = around->parent())
        if (!around->admits(at)) return false;
    return isOnScreen(at);
}

Node* swallowerAt(Vec2 at) {
    for (Node* hit : engine::input::nodesAt(at))
        if (const auto mode = engine::touchMode(*hit); mode == engine::Touch::Swallow || mode == engine::Touch::Around) return hit;
    return nullptr;
}

Node* coverOf(const Node& node, Vec2 at) {
    Node* front = swallowerAt(at);
    return front && &screenOf(*front) != &screenOf(node) && isDrawnAfter(*front, node) ? front : nullptr;
}

bool canBeTouched(const Node& node) {
    return node.visibleInScene() && !isDeafAt(middleOf(node)) &&
           std::ranges::any_of(engine::input::nodesAt(middleOf(node)), [&](const Node* hit) { return isWithin(*hit, node); });
}

std::string topScreenName() {
    if (const basePanel* top = VeskDCurrentTopPanelFromManager())
        return top->viewName.empty() ? std::string(top->className()) : top->viewName;
    const MainScene* scene = MainScene::running();
    const baseView* shown = scene ? scene->currentSceneShowView() : nullptr;
    return std::string(shown ? shown->className() : "loginView");
}

std::string nameOf(const Node& node) {
    const Node* named = &node;
    while (named->name.empty() && named->parent()) named = named->parent();
    return named->name;
}

void forEachVisible(Node& root, const std::function<void(Node&)>& each) {
    if (!root.visible()) return;
    each(root);
    for (const engine::Ref<Node>& child : root.children()) forEachVisible(*child, each);
}

std::string textOf(const Node& node) {
    if (const auto* text = dynamic_cast<const engine::Text*>(&node)) return text->text();
    std::string all;
    for (const engine::Ref<Node>& each : node.children())
        if (const std::string inner = each->visible() ? textOf(*each) : ""; !inner.empty()) all += (all.empty() ? "" : " ") + inner;
    return all;
}

bool readsAs(std::string_view shown, std::string_view key) {
    if (shown.empty() || !hasText(key)) return false;
    const std::vector<std::string> parts = fixedPartsOf(i18n(key));
    if (parts.size() == 1) return shown == parts.front();
    if (!shown.starts_with(parts.front()) || !shown.ends_with(parts.back())) return false;
    for (const std::string& part : parts) {
        const size_t at = shown.find(part);
        if (at == shown.npos) return false;
        shown.remove_prefix(at + part.size());
    }
    return true;
}

std::string describeScreen() {
    std::string texts = readableTexts();
    std::ranges::replace(texts, '\n', ' ');
    return fmt::format("  panels:  {}\n  texts:   {}\n  buttons: {}\n", panelNames(), texts, touchableNames());
}

bool takePicture(const std::string& file) {
    constexpr int rounds = 3;  // what is painted in the background may ask for more
    for (int round = 0; round < rounds; ++round) {
        engine::drawFrame();
        engine::finishBackground();
        step();
    }
    engine::drawFrame();
    return engine::saveScreenshot(file);
}
}  // namespace play
