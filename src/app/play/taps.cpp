#include "app/play/taps.h"

#include "app/play/areas.h"
#include "app/play/sight.h"
#include "engine/input/heard.h"
#include "engine/input/touch.h"
#include "engine/texture/art.h"
#include "screens/guide/gameGuideView.h"

using engine::Button, engine::CheckBox, engine::Node, engine::Rect, engine::Touch;

namespace play {
bool looksLikeButton(std::string_view frame) {
    const engine::Recipe* recipe = engine::findDrawing(engine::stemOf(frame)).recipe;
    static constexpr std::string_view buttons[] = {"button",      "buttonArrow", "buttonBack",  "buttonClose",
                                                   "buttonMinus", "buttonPlus",  "buttonSymbol"};
    return recipe && std::ranges::any_of(buttons, [&](std::string_view name) { return recipe == engine::findRecipe(name); });
}

bool reaches(engine::Vec2 at, const Node& node) {
    for (const Node* hit : engine::input::nodesAt(at)) {
        if (isMeantToOverlap(*hit)) return true;  // a tip, which may lie there
        const Touch::Mode mode = engine::touchMode(*hit);
        const bool hearsTaps = (mode == Touch::Swallow || mode == Touch::Pass) && engine::answersTouches(*hit) && !isLarge(boxOf(*hit));
        if (hearsTaps && (isWithin(*hit, node) || isWithin(node, *hit))) return true;
        if (mode == Touch::Swallow) return false;
    }
    return false;
}

bool isInTheDark(engine::Vec2 at) {
    return std::ranges::any_of(engine::input::nodesAt(at), [](const Node* hit) { return hit->name == gameGuideView::darkness; });
}

bool leadsTo(const Node& painted, const Node& node) {
    return painted.name == "Node_painted" && boxOf(node).contains(painted.parent()->toWorld({0, 0}));
}

Node* hearerAt(engine::Vec2 at) {
    for (Node* hit : engine::input::nodesAt(at)) {
        const Touch::Mode mode = engine::touchMode(*hit);
        if ((mode == Touch::Swallow || mode == Touch::Pass) && engine::answersTouches(*hit) && !isLarge(boxOf(*hit))) return hit;
    }
    return nullptr;
}

/// A line below a wide button is a note.
static bool hangsFrom(Rect ink, Rect button) {
    constexpr float aside = 6, apart = 14, widest = 130;
    return button.w < widest && ink.y < button.y && std::abs(ink.y + ink.h - button.y) < apart && ink.w < 2 * button.w &&
           std::abs(middleOf(ink).x - middleOf(button).x) < aside;
}

static bool beginsBeside(Rect ink, Rect box) {
    constexpr float apart = 24;
    const float gap = std::max(ink.x - box.x - box.w, box.x - ink.x - ink.w);
    return gap >= 0 && gap < apart && std::abs(middleOf(ink).y - middleOf(box).y) < box.h / 2;
}

const engine::Control* controlOf(const engine::Text& text, Rect ink) {
    for (const Node* each = text.parent(); each; each = each->parent())
        if (const auto* button = dynamic_cast<const Button*>(each)) return button;
    for (const engine::Ref<Node>& each : text.parent()->children()) {
        if (!each->visible()) continue;
        const auto* button = dynamic_cast<const Button*>(each.get());
        if (button && !button->frame().empty() && hangsFrom(ink, boxOf(*button))) return button;
        const auto* box = dynamic_cast<const CheckBox*>(each.get());
        if (box && beginsBeside(ink, boxOf(*box))) return box;
    }
    return nullptr;
}
}  // namespace play
