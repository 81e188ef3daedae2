/*
 * Finds nodes in nested layouts, builds panels over them, fits them to the screen and makes clips,
 * shades and simple buttons. VeskDGetChildByName() is the base of the lookups: numbered children
 * and embedded panels are both found through it. Fitting a layout registers a function that works
 * from the height of its previous run, so it can run again without adding up. The scroll helpers
 * at the end decide from the last touch whether a press in a list counts.
 */
#include "ui/nodes/nodes.h"

#include "base/constants/gameDefines.h"
#include "base/constants/rechargeDef.h"
#include "base/text/textRules.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/phone/phone.h"
#include "engine/render/render.h"
#include "engine/widget/widgets.h"
#include "state/purchases/rechargeADRead.h"
#include "ui/nodes/refit.h"
#include "ui/panels/panels.h"
#include "ui/scenes.h"
#include "ui/viewClass.h"

engine::Node* VeskDGetChildByName(const engine::Node* parent, std::string_view name, bool unNest) {
    if (!parent) return nullptr;
    // The direct children come first, and with unNest nothing deeper is searched.
    if (engine::Node* child = parent->find(name, true); child || unNest) return child;
    const engine::Node* layout = parent->find("ccsView", true);
    // The "ccsView" layout is searched to its full depth before the other children, so its node
    // wins where a name occurs twice. A missing layout is null, which the call answers with null.
    if (engine::Node* found = VeskDGetChildByName(layout, name)) return found;
    for (const engine::Ref<engine::Node>& child : parent->children())
        if (engine::Node* found = child == layout ? nullptr : VeskDGetChildByName(child.get(), name)) return found;
    return nullptr;
}

std::vector<engine::Node*> VeskDGetChildsArrayByName(const engine::Node* parent, std::string_view stem, int count, int first,
                                                     std::optional<bool> visible) {
    std::vector<engine::Node*> found;
    for (int number = first; number < first + count; ++number) {
        const std::string name = std::string(stem) + std::to_string(number);
        engine::Node* child = VeskDGetChildByName(parent, name);
        if (!child) {
            engine::log(engine::LogLevel::Warning, "layout", "no child " + name);
            // Stops at the first gap, so found[i] is always the child numbered first + i. With
            // stem "item", first 1 and count 3, a missing item2 leaves just item1; callers must
            // look at the size, not at count.
            break;
        }
        if (visible) child->setVisible(*visible);
        found.push_back(child);
    }
    return found;
}

engine::Ref<baseView> VeskDGetExtendChildFromCCSByName(const engine::Node* parent, std::string_view name, bool fit, float height) {
    engine::Node* child = VeskDGetChildByName(parent, name);
    const auto parts = VeskDStringSplit(name, "_");
    const auto mark = std::ranges::find(parts, "CCS");
    // The part right after "CCS" names the widget: "node_CCS_shopView" gives "shopView". The
    // distance is 0 without "CCS" and 1 when nothing follows it, and both give null.
    if (!child || parts.end() - mark < 2) return nullptr;
    const std::string_view widget = *std::next(mark);
    // A view made by an earlier call is returned again. This also keeps the fitting below from
    // being registered a second time for the same child.
    for (engine::Behaviour* behaviour : child->behaviours())
        if (auto* made = dynamic_cast<baseView*>(behaviour); made && made->className() == widget) return made;
    if (fit) VeskDDeviceFitOffset(*child, height, widget);
    return VeskDCreatePanelByCloneNode(*child, widget);
}

engine::Node& VeskDGetCSBFather(engine::Node& node) {
    engine::Node* layout = node.find("ccsView", true);
    return layout ? *layout : node;
}

static void fitByName(engine::Node& child, float before, float now) {
    for (std::string_view part : VeskDStringSplit(child.name, "_")) {
        // Read anew for each part, so several parts in one name build on each other. From 960 to
        // 1136, Top moves y 900 to 1076, Center moves 480 to 568, and Size adds 176 to the height.
        // ySize adds the same 176 to the width.
        const engine::Vec2 at = child.position();
        const engine::Size size = child.size();
        if (part == "Top") child.setPosition({at.x, at.y + now - before});
        if (part == "Center") child.setPosition({at.x, at.y * now / before});
        if (part == "Size") child.setSize({size.w, size.h + now - before});
        if (part == "ySize") child.setSize({size.w + now - before, size.h});
        if (auto* image = dynamic_cast<engine::Image*>(&child); image && part == "Tile") image->setTiled(true);
    }
}

void VeskDDeviceFitOffset(engine::Node& target, float height, std::string_view futureName) {
    // Looked up once, at the time of this call; later runs of the function below keep this strip.
    const float strip = !futureName.empty() && rechargeADRead::isADOpen(futureName) ? RECHARGE_AD_HEIGHT : 0;
    // The function keeps its own copy of the height, at first the one that the layout was made
    // for. Going from 960 to 1136 and then to 1000 moves a Top child by 176 and then by -136, so
    // it ends 40 higher, as if fitted once.
    followScreen(target, [&target, strip, before = height]() mutable {
        const float usable = engine::screenSize().h - strip;
        for (const engine::Ref<engine::Node>& child : VeskDGetCSBFather(target).children()) fitByName(*child, before, usable);
        before = usable;
    });
}

float VeskDGetAutoHeightLabel(engine::Text& label, std::optional<float> width) {
    label.setFit(engine::Fit::Wrap, {width.value_or(label.size().w), 0});
    // Measured after setFit(), since the height depends on where the lines wrap.
    return label.drawnSize().h;
}

float VeskDGetAutoHeightLabelNew(engine::Text& label, std::optional<float> width) {
    const float height = VeskDGetAutoHeightLabel(label, width);
    // Unlike the function above, this also gives the label the measured height, so that layouts
    // that read its size see it.
    label.setSize({label.size().w, height});
    return height;
}

void VeskChangeButtonImage(engine::Button& button, std::string_view frame) { button.setFrames(frame); }
void VeskChangeSpriteImage(engine::Image& image, std::string_view frame) { image.setFrame(frame); }

static engine::Ref<engine::ClipNode> circleClip(float radius, engine::Vec2 at = {0, 0}, bool inverted = false) {
    auto circle = engine::create<engine::Shapes>();
    circle->circle(at, radius, {});
    auto clip = engine::create<engine::ClipNode>();
    // Inverted, the clip shows what lies outside the circle.
    clip->setShape(circle, inverted);
    return clip;
}

engine::Ref<engine::ClipNode> VeskDClipCircleImg(engine::Node& picture, std::optional<float> radius) {
    // Half the width by default, so a picture 80 wide gets a radius of 40.
    auto clip = circleClip(radius.value_or(picture.size().w / 2));
    clip->setPosition(picture.position());
    // Place, parent and z are read before detach(), because the picture leaves its parent there.
    // The clip takes over all three.
    if (engine::Node* parent = picture.parent()) parent->add(clip, picture.z());
    clip->add(picture.detach());
    // The clip now stands where the picture stood, so the picture goes to its origin, which is
    // also the centre of the circle.
    picture.setPosition({0, 0});
    return clip;
}

engine::Ref<engine::ClipNode> VeskDClipCircleImg(std::string_view frame, std::optional<float> radius) {
    auto sprite = engine::create<engine::Sprite>(frame);
    auto clip = circleClip(radius.value_or(sprite->size().w / 2));
    clip->add(sprite);
    return clip;
}

// --- Fields and shades

engine::Ref<engine::Panel> VeskDCreateColorLayer(engine::Size size, std::optional<engine::Colour> colour) {
    auto layer = engine::create<engine::Panel>();
    layer->setSize(size);
    // The touch mode is set with or without a colour; without one the layer has no background.
    engine::setTouch(*layer, engine::Touch::Pass);
    if (colour) layer->setBackground(*colour, 255);
    return layer;
}

static engine::Ref<engine::Panel> shade(float opacity) {
    auto black = engine::create<engine::Panel>();
    black->setSize(engine::screenSize());
    black->setBackground({0, 0, 0}, opacity);
    return black;
}

engine::Ref<engine::ClipNode> VeskDCreateMaskSprite(std::string_view maskName) {
    auto mask = engine::create<engine::Sprite>(maskName);
    mask->setPosition(engine::Vec2(engine::screenSize().w, engine::screenSize().h) / 2.f);
    auto clip = engine::create<engine::ClipNode>();
    clip->setShape(mask);
    // The darkness shows only within the shape of the mask, which stands in the middle of the
    // screen.
    clip->add(shade(200));
    return clip;
}

engine::Ref<engine::ClipNode> VeskDCreateClipNode(engine::Vec2 hole, float radius) {
    // Here the circle is the opening: the shade covers everything around it.
    auto clip = circleClip(radius, hole, true);
    clip->add(shade(150));
    return clip;
}

engine::Ref<engine::Sprite> VeskDCreateButton(std::string_view imageName, const SpriteButtonOptions& options) {
    auto button = engine::create<engine::Sprite>(imageName);
    if (!options.name.empty()) {
        auto& label = button->add(engine::create<engine::Text>());
        label.setStyle({.colour = {0, 0, 0}, .align = engine::Align::Centre});
        label.setText(options.name);
        label.setAnchor({0.5f, 0.5f});
        label.setPosition({button->size().w / 2, button->size().h / 2});
    }
    // Holds a plain pointer, as a Ref kept in the button's own handler would keep the button
    // alive. The options are copied, since the handler outlives this call.
    engine::onTouch(*button, [raw = button.get(), options](engine::Touch& touch, engine::Phase phase) {
        // Any other phase, a cancelled touch included, gives back full opacity.
        const bool isDown = phase == engine::Phase::Began || phase == engine::Phase::Moved;
        raw->setOpacity(isDown ? 128 : 255);
        if (phase == engine::Phase::Moved && options.movable) raw->setPosition(raw->position() + touch.point - touch.previous);
        // Letting go outside the button calls nothing.
        if (phase == engine::Phase::Ended && raw->contains(touch.point)) options.listener(*raw);
        return true;
    });
    return button;
}

// --- Lists that scroll

bool VeskDIsNodeVisibleOnScroll(const engine::Node& node, const engine::Node& scroll, engine::Phase phase) {
    const engine::Touch& touch = engine::lastTouch(node);
    // A touch that begins is judged by where it started, later phases by where the finger is now.
    // During the game guide the scroll area isn't checked.
    return VeskDIsGameGuide() || scroll.contains(phase == engine::Phase::Began ? touch.start : touch.point);
}

bool VeskDIsButtonOnScrollBack(const engine::Node& button, engine::Phase phase, const engine::Node& scroll) {
    // A drag beyond the tolerance was meant to move the list, so letting go over a button then
    // doesn't press it.
    return phase == engine::Phase::Ended && !engine::lastTouch(button).dragged(TOUCH_MOVED_ERROR_VALUE) &&
           VeskDIsNodeVisibleOnScroll(button, scroll);
}
