/*
 * Helpers that screens apply to nodes already built: looking them up by name, fitting them to the
 * height of the screen, greying, blending and moving them. Most work on the node passed in and
 * keep nothing; greying with memory is different and leaves a GreyState on the node. The fitting
 * helpers add to the present size or place, so a second call adds the difference again. The
 * lookups return plain pointers, which are good only as long as the nodes live.
 */
#include "ui/nodes/nodeSets.h"

#include "base/lists.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/layout/layout.h"
#include "engine/list/scrollView.h"
#include "engine/particle/particles.h"
#include "engine/render/render.h"
#include "engine/text/language.h"

using engine::Node;
using engine::Size;
using engine::Vec2;

namespace {
constexpr float designHeight = 960;

/// What VeskDSetGray() last did to a node.
struct GreyState : engine::Behaviour {
    using Behaviour::Behaviour;
    // Empty until the first call, so that call takes effect even when it asks for no grey.
    std::optional<bool> grey;
};
}  // namespace

NamedNodes VeskDGetAllChildFromWidget(Node& root) {
    NamedNodes nodes;
    // A lambda can't name itself, so it gets itself as an argument. Parents are stored before
    // their children, and a later node replaces an earlier one of the same name.
    const auto store = [&](auto& self, Node& node) -> void {
        nodes[node.name] = &node;
        for (const auto& child : node.children()) self(self, *child);
    };
    store(store, root);
    return nodes;
}

NamedNodes VeskDGetAllChildren(const Node& root, const std::map<std::string, std::string, std::less<>>& customMapping) {
    NamedNodes nodes;
    for (const auto& child : root.children()) {
        if (child->name.empty()) continue;
        // A child that the mapping doesn't list keeps its own name.
        nodes[valueIn(customMapping, child->name, child->name)] = child.get();
    }
    return nodes;
}

Node* VeskDGetChildByFullPath(Node* root, std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names)
        if (root) root = root->find(name, true);
    return root;
}

void VeskDSetGroup(Node& node, std::initializer_list<NodeGroup> params) {
    for (const auto& [name, groupId] : params)
        if (Node* child = node.find(name)) child->setGlobalZ(groupId);
}

void VeskDAutoSizeButtonText(engine::Button& button, std::optional<Size> size) {
    // Works on a copy of the style, so that everything but the alignment stays as the button had
    // it.
    engine::TextStyle style = button.title().style();
    style.align = engine::Align::Centre;
    style.vertical = engine::VAlign::Centre;
    button.title().setStyle(style);
    button.title().setFit(engine::Fit::Shrink, size.value_or(button.size()));
}
void VeskDAutoSizeButtonTextByContent(engine::Button& button) {
    VeskDAutoSizeButtonText(button, Size{button.size().w - 20, button.size().h});
}

engine::Text& VeskDSetTextWidthHeight(engine::Text& text, Size size) {
    text.setFit(engine::Fit::Shrink, size);
    return text;
}

engine::EditBox& VeskDChangeToEditBox(engine::EditBox& field, FieldOptions options) {
    field.setKind(options.inputMode);
    field.onEvent(std::move(options.func));
    // Without a text the field keeps what it holds; an empty text clears it.
    if (options.text) field.setText(*options.text);
    return field;
}

// Negative on lower screens: a height of 1136 gives 176, one of 800 gives -160.
float VeskDGetDeltaFitHeight() { return engine::screenSize().h - designHeight; }

void VeskDAdjustFitHeight(Node& node, bool isInverse, std::optional<float> delta) {
    // With a difference of 176, a list 500 high becomes 676, or 324 when inverse.
    node.setSize({node.size().w, node.size().h + delta.value_or(VeskDGetDeltaFitHeight()) * (isInverse ? -1 : 1)});
}
void VeskDAdjustFitPos(Node& node, bool isInverse, std::optional<float> delta) {
    node.setPosition(node.position() + Vec2(0, delta.value_or(VeskDGetDeltaFitHeight()) * (isInverse ? -1 : 1)));
}
void VeskDAdjustFitHeightArray(NodeList nodes, bool isInverse, std::optional<float> delta) {
    for (Node* node : nodes) VeskDAdjustFitHeight(*node, isInverse, delta);
}
void VeskDAdjustFitPosArray(NodeList nodes, bool isInverse, std::optional<float> delta) {
    for (Node* node : nodes) VeskDAdjustFitPos(*node, isInverse, delta);
}

void VeskDNodeFitOffset(Node& node) {
    // Parts are split at "_" and must match exactly. In "list_Size_Top" the node first grows and
    // then moves up by the same difference. Center scales y instead: 480 on a screen 1200 high
    // becomes 600.
    std::istringstream parts(node.name);
    for (std::string part; std::getline(parts, part, '_');) {
        if (part == "Size") VeskDAdjustFitHeight(node);
        else if (part == "Top") VeskDAdjustFitPos(node);
        else if (part == "Center") node.setPosition({node.position().x, node.position().y * engine::screenSize().h / designHeight});
        else if (part == "Tile")
            if (auto* image = dynamic_cast<engine::Image*>(&node)) image->setTiled(true);
    }
}
void VeskDNodeRootFitOffset(Node& root) {
    for (const auto& child : root.children()) VeskDNodeFitOffset(*child);
}

void VeskDSetNodeGray(Node& node, bool isGray) {
    if (dynamic_cast<engine::Sprite*>(&node) || dynamic_cast<engine::Button*>(&node)) node.setGrey(isGray);
}
void VeskDSetArrayGray(NodeList nodes, bool isGray) {
    for (Node* node : nodes) VeskDSetNodeGray(*node, isGray);
}
void VeskDSetGray(Node& node, bool isGray, bool cascaded) {
    auto& state = node.attach<GreyState>().grey;
    // An empty state equals neither value. A node already in the wanted state returns here, before
    // its children are visited.
    if (state == isGray) return;
    state = isGray;
    // The state is noted for nodes of every kind, though only sprites and buttons change their
    // look, so a plain container still passes the grey on to its children.
    VeskDSetNodeGray(node, isGray);
    if (cascaded)
        for (const auto& child : node.children()) VeskDSetGray(*child, isGray, true);
}

void VeskDSetNodeArrayVisible(NodeList nodes, bool visible) {
    for (Node* node : nodes) node->setVisible(visible);
}
void VeskDSetNodeArrayAdditive(NodeList nodes) {
    for (Node* node : nodes)
        if (dynamic_cast<engine::Sprite*>(node)) node->setBlend(engine::Blend::Additive);
}
void VeskDSetParticleAutoCull(NodeList nodes, bool autoCull) {
    for (Node* node : nodes)
        if (dynamic_cast<engine::Particles*>(node)) node->setCull(autoCull);
}

void VeskDPlayNodeAni(Node& node, std::string_view aniName, int from, int to, bool isLoop) {
    // Only the frames choose what is played; aniName serves the warning alone.
    if (engine::Timeline* timeline = node.timeline()) timeline->play(isLoop, from, to);
    else engine::logOnce(engine::LogLevel::Warning, "layout", node.name + " has no timeline for " + std::string(aniName));
}

void VeskDActJumpToTop(engine::ScrollView& scroll, float offsetY, float time) {
    constexpr int sliding = -1;
    Node& content = scroll.content();
    // Ends a slide still under way from an earlier call, or two would set the position against
    // each other.
    content.stop(sliding);
    scroll.scrollTo(engine::ScrollView::Edge::Top);
    const auto stand = [&scroll, &content](float below) {  // the list may grow meanwhile, and its top with it
        // With a view 500 high and content of 1200 at zoom 1, the top stands at -700. An offset of
        // 100 therefore starts at -800 and slides up to -700.
        content.setPosition({content.position().x, scroll.size().h - scroll.contentSize().h * scroll.zoom() - below});
    };
    // Puts the content at the start of the slide at once, without waiting for the first step of
    // the tween.
    stand(offsetY);
    content.run(engine::tween(time, offsetY, 0, stand).ease(engine::Ease::ExpoOut), sliding);
}

std::string VeskDGetImageNameByLang(std::string_view imageName, std::initializer_list<std::string_view> supportLangs) {
    // With the list "ar" and "en", "title_%s.png" becomes "title_ar.png" in Arabic and
    // "title_en.png" in any other language. A name without "%s" comes back unchanged.
    const bool supported = std::ranges::find(supportLangs, engine::language()) != supportLangs.end();
    std::string name(imageName);
    if (const size_t place = name.find("%s"); place != std::string::npos) name.replace(place, 2, supported ? engine::language() : "en");
    return name;
}

engine::Ref<engine::Shapes> VeskDDrawBorderArea(Size size, const Node* target, float zOrder) {
    auto outline = engine::create<engine::Shapes>();
    const Vec2 half{size.w / 2, size.h / 2};
    // The corners lie around the outline's own origin, and the remainder by 4 joins the last one
    // to the first.
    const Vec2 corners[] = {-half, {half.x, -half.y}, half, {-half.x, half.y}};
    for (int i = 0; i < 4; ++i) outline->line(corners[i], corners[(i + 1) % 4], 1, {0, 0, 0});
    if (target && target->parent()) {
        // Moves from the target's anchor to the middle of the box. For a box of 100 by 40 and a
        // target at (200, 100) with anchor 0, that is (250, 120).
        outline->setPosition(target->position() - (target->anchor() - 0.5f) * Vec2(size.w, size.h));
        target->parent()->add(outline, zOrder);
    }
    return outline;
}

remainsWarStars::remainsWarStars() {
    // Places 0, 1 and 2 stand at x -63, 0 and 63. The row owns the sprites as its children, so the
    // pointers kept in the arrays live as long as they stay in it.
    const auto star = [this](std::string_view frame, int place) -> Node* {
        auto sprite = engine::create<engine::Sprite>(frame);
        sprite->setScale(0.6f);
        sprite->setPosition({-63 + 63 * place, 0});
        return &add(sprite);
    };
    for (int i = 0; i < 3; ++i) dark_[i] = star("#icon_yjzz_star_02.png", i);
    for (int i = 0; i < 3; ++i) lit_[i] = star("#icon_yjzz_star_01.png", i);
    updateStar(0);
}

void remainsWarStars::updateStar(int star) {
    setVisible(star != 0);
    for (int i = 0; i < 3; ++i) {
        // Each place shows either its lit or its dark star: with 2, the first two are lit and the
        // third is dark. With 0 the whole row is hidden.
        lit_[i]->setVisible(i < star);
        dark_[i]->setVisible(i >= star);
    }
}

engine::Ref<remainsWarStars> VeskDGetRemainsWarStartNode(int star, const StarOptions& options) {
    auto row = engine::create<remainsWarStars>();
    row->updateStar(star);
    row->setPosition(options.pos);
    row->setScale(options.scale);
    if (options.parent) options.parent->add(row, 1);
    return row;
}
