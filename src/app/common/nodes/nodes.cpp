#include "app/common/nodes/nodes.h"

#include "app/common/helpers/panels.h"
#include "app/common/helpers/scenes.h"
#include "app/common/nodes/refit.h"
#include "app/common/text/textRules.h"
#include "app/constdef/gameDefines.h"
#include "app/constdef/rechargeDef.h"
#include "app/game/viewClass.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/phone/phone.h"
#include "engine/render/render.h"
#include "engine/widget/widgets.h"
#include "state/purchases/rechargeADRead.h"

using namespace engine;

Node* VeskDGetChildByName(const Node* parent, std::string_view name, bool unNest) {
    if (!parent) return nullptr;
    if (Node* child = parent->find(name, true); child || unNest) return child;
    const Node* layout = parent->find("ccsView", true);
    if (Node* found = VeskDGetChildByName(layout, name)) return found;
    for (const Ref<Node>& child : parent->children())
        if (Node* found = child == layout ? nullptr : VeskDGetChildByName(child.get(), name)) return found;
    return nullptr;
}

std::vector<Node*> VeskDGetChildsArrayByName(const Node* parent, std::string_view stem, int count, int first, std::optional<bool> visible) {
    std::vector<Node*> found;
    for (int number = first; number < first + count; ++number) {
        const std::string name = std::string(stem) + std::to_string(number);
        Node* child = VeskDGetChildByName(parent, name);
        if (!child) {
            log(LogLevel::Warning, "layout", "no child " + name);
            break;
        }
        if (visible) child->setVisible(*visible);
        found.push_back(child);
    }
    return found;
}

Ref<baseView> VeskDGetExtendChildFromCCSByName(const Node* parent, std::string_view name, bool fit, float height) {
    Node* child = VeskDGetChildByName(parent, name);
    const auto parts = VeskDStringSplit(name, "_");
    const auto mark = std::ranges::find(parts, "CCS");
    if (!child || parts.end() - mark < 2) return nullptr;
    const std::string_view widget = *std::next(mark);
    for (Behaviour* behaviour : child->behaviours())
        if (auto* made = dynamic_cast<baseView*>(behaviour); made && made->className() == widget) return made;
    if (fit) VeskDDeviceFitOffset(*child, height, widget);
    return VeskDCreatePanelByCloneNode(*child, widget);
}

Node& VeskDGetCSBFather(Node& node) {
    Node* layout = node.find("ccsView", true);
    return layout ? *layout : node;
}

static void fitByName(Node& child, float before, float now) {
    for (std::string_view part : VeskDStringSplit(child.name, "_")) {
        const Vec2 at = child.position();
        const Size size = child.size();
        if (part == "Top") child.setPosition({at.x, at.y + now - before});
        if (part == "Center") child.setPosition({at.x, at.y * now / before});
        if (part == "Size") child.setSize({size.w, size.h + now - before});
        if (part == "ySize") child.setSize({size.w + now - before, size.h});
        if (auto* image = dynamic_cast<Image*>(&child); image && part == "Tile") image->setTiled(true);
    }
}

void VeskDDeviceFitOffset(Node& target, float height, std::string_view futureName) {
    const float strip = !futureName.empty() && rechargeADRead::isADOpen(futureName) ? RECHARGE_AD_HEIGHT : 0;
    followScreen(target, [&target, strip, before = height]() mutable {
        const float usable = screenSize().h - strip;
        for (const Ref<Node>& child : VeskDGetCSBFather(target).children()) fitByName(*child, before, usable);
        before = usable;
    });
}

float VeskDGetAutoHeightLabel(Text& label, std::optional<float> width) {
    label.setFit(Fit::Wrap, {width.value_or(label.size().w), 0});
    return label.drawnSize().h;
}

float VeskDGetAutoHeightLabelNew(Text& label, std::optional<float> width) {
    const float height = VeskDGetAutoHeightLabel(label, width);
    label.setSize({label.size().w, height});
    return height;
}

void VeskChangeButtonImage(Button& button, std::string_view frame) { button.setFrames(frame); }
void VeskChangeSpriteImage(Image& image, std::string_view frame) { image.setFrame(frame); }

static Ref<ClipNode> circleClip(float radius, Vec2 at = {0, 0}, bool inverted = false) {
    auto circle = create<Shapes>();
    circle->circle(at, radius, {});
    auto clip = create<ClipNode>();
    clip->setShape(circle, inverted);
    return clip;
}

Ref<ClipNode> VeskDClipCircleImg(Node& picture, std::optional<float> radius) {
    auto clip = circleClip(radius.value_or(picture.size().w / 2));
    clip->setPosition(picture.position());
    if (Node* parent = picture.parent()) parent->add(clip, picture.z());
    clip->add(picture.detach());
    picture.setPosition({0, 0});
    return clip;
}

Ref<ClipNode> VeskDClipCircleImg(std::string_view frame, std::optional<float> radius) {
    auto sprite = create<Sprite>(frame);
    auto clip = circleClip(radius.value_or(sprite->size().w / 2));
    clip->add(sprite);
    return clip;
}

// --- Fields and shades

Ref<Panel> VeskDCreateColorLayer(Size size, std::optional<Colour> colour) {
    auto layer = create<Panel>();
    layer->setSize(size);
    setTouch(*layer, Touch::Pass);
    if (colour) layer->setBackground(*colour, 255);
    return layer;
}

static Ref<Panel> shade(float opacity) {
    auto black = create<Panel>();
    black->setSize(screenSize());
    black->setBackground({0, 0, 0}, opacity);
    return black;
}

Ref<ClipNode> VeskDCreateMaskSprite(std::string_view maskName) {
    auto mask = create<Sprite>(maskName);
    mask->setPosition(Vec2(screenSize().w, screenSize().h) / 2.f);
    auto clip = create<ClipNode>();
    clip->setShape(mask);
    clip->add(shade(200));
    return clip;
}

Ref<ClipNode> VeskDCreateClipNode(Vec2 hole, float radius) {
    auto clip = circleClip(radius, hole, true);
    clip->add(shade(150));
    return clip;
}

Ref<Sprite> VeskDCreateButton(std::string_view imageName, const SpriteButtonOptions& options) {
    auto button = create<Sprite>(imageName);
    if (!options.name.empty()) {
        auto& label = button->add(create<Text>());
        label.setStyle({.colour = {0, 0, 0}, .align = Align::Centre});
        label.setText(options.name);
        label.setAnchor({0.5f, 0.5f});
        label.setPosition({button->size().w / 2, button->size().h / 2});
    }
    onTouch(*button, [raw = button.get(), options](Touch& touch, Phase phase) {
        const bool isDown = phase == Phase::Began || phase == Phase::Moved;
        raw->setOpacity(isDown ? 128 : 255);
        if (phase == Phase::Moved && options.movable) raw->setPosition(raw->position() + touch.point - touch.previous);
        if (phase == Phase::Ended && raw->contains(touch.point)) options.listener(*raw);
        return true;
    });
    return button;
}

// --- Lists that scroll

bool VeskDIsNodeVisibleOnScroll(const Node& node, const Node& scroll, Phase phase) {
    const Touch& touch = lastTouch(node);
    return VeskDIsGameGuide() || scroll.contains(phase == Phase::Began ? touch.start : touch.point);
}

bool VeskDIsButtonOnScrollBack(const Node& button, Phase phase, const Node& scroll) {
    return phase == Phase::Ended && !lastTouch(button).dragged(TOUCH_MOVED_ERROR_VALUE) && VeskDIsNodeVisibleOnScroll(button, scroll);
}
