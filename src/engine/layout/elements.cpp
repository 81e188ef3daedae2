#include "engine/layout/elements.h"

#include "engine/animation/animation.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/list/virtualList.h"
#include "engine/particle/particles.h"
#include "engine/render/render.h"
#include "engine/scene/overlaps.h"

namespace engine {
namespace {
std::function<std::string(std::string_view)> lookup;

/// The attribute goes to that setter.
template <class T, class A>
Set to(void (T::*setter)(A)) {
    return [setter](Node& node, const Attribute& value) { (static_cast<T&>(node).*setter)(value.as<std::remove_cvref_t<A>>()); };
}
/// The attribute is a key, and its text goes to that setter.
template <class T>
Set textTo(void (T::*setter)(std::string_view)) {
    return [setter](Node& node, const Attribute& value) { (static_cast<T&>(node).*setter)(localText(value.as<std::string_view>())); };
}
template <class T>
Set with(void (*set)(T&, const Attribute&)) {
    return [set](Node& node, const Attribute& value) { set(static_cast<T&>(node), value); };
}
template <class T>
StyleField into(T TextStyle::*field) {
    return [field](TextStyle& style, const Attribute& value) { style.*field = value.as<T>(); };
}
template <class T>
Ref<Node> make(std::string_view) {
    return create<T>();
}
template <class T>
Ref<Node> load(std::string_view source) {
    return T::load(source);
}

/// Read by the loader, with others that belong to it.
const Set elsewhere = [](Node&, const Attribute&) {};

int oneOf(const Attribute& value, std::initializer_list<std::string_view> words) {
    const auto found = std::find(words.begin(), words.end(), value.as<std::string_view>());
    if (found != words.end()) return int(found - words.begin());
    value.report("is unknown");
    return 0;
}

std::map<std::string_view, ElementKind>& kinds() {
    static std::map<std::string_view, ElementKind> all = {
        {"Node",
         {make<Node>,
          "",
          {
              {"x", elsewhere},
              {"y", elsewhere},
              {"width", elsewhere},
              {"height", elsewhere},
              {"anchor", elsewhere},
              {"mirror", elsewhere},
              {"style", elsewhere},
              {"order", elsewhere},
              {"name", with<Node>([](Node& node, const Attribute& value) { node.name = value.as<std::string>(); })},
              {"tag", with<Node>([](Node& node, const Attribute& value) { node.tag = value.as<int64_t>(); })},
              {"scale", to<Node, Vec2>(&Node::setScale)},
              {"rotation", to(&Node::setRotation)},
              {"rotation3D", to(&Node::setRotation3D)},
              {"skew", to(&Node::setSkew)},
              {"flipX", with<Node>([](Node& node, const Attribute& value) { node.setFlip(value.as<bool>(), node.flippedY()); })},
              {"flipY", with<Node>([](Node& node, const Attribute& value) { node.setFlip(node.flippedX(), value.as<bool>()); })},
              {"colour", to(&Node::setColour)},
              {"opacity", to(&Node::setOpacity)},
              {"inherit", to(&Node::setInherit)},
              {"grey", with<Node>([](Node& node, const Attribute& value) { node.setGrey(value.as<bool>()); })},
              {"visible", to(&Node::setVisible)},
              {"z", to(&Node::setZ)},
              {"globalZ", to(&Node::setGlobalZ)},
              {"blend", to(&Node::setBlend)},
              {"cull", to(&Node::setCull)},
              {"overlaps", with<Node>([](Node& node, const Attribute& value) { setOverlaps(node, value.as<bool>()); })},
              {"touch", with<Node>([](Node& node, const Attribute& value) {
                   setTouch(node, Touch::Mode(oneOf(value, {"off", "pass", "swallow", "watch"})));
               })},
          }}},
        {"Sprite", {make<Sprite>, "Node", {{"frame", to(&Sprite::setFrame)}}}},
        {"Image",
         {make<Image>,
          "Sprite",
          {{"natural", to(&Image::setNatural)}, {"nineSlice", to(&Image::setNineSlice)}, {"tiled", to(&Image::setTiled)}}}},
        {"Panel",
         {make<Panel>,
          "Node",
          {
              {"background", with<Panel>([](Panel& panel, const Attribute& value) { panel.setBackground(value.as<Colour>(), 255); })},
              {"backgroundOpacity", to(&Panel::setBackgroundOpacity)},
              {"gradient",
               with<Panel>([](Panel& panel, const Attribute& value) { panel.setGradient(panel.background(), value.as<Colour>(), 255); })},
              {"picture", to(&Panel::setPicture)},
              {"clip", to(&Panel::setClip)},
          }}},
        {"Text",
         {make<Text>,
          "Node",
          {{"text", textTo(&Text::setText)}, {"fit", elsewhere}},
          [](Node& node) { return static_cast<Text&>(node).style(); },
          [](Node& node, const TextStyle& style) { static_cast<Text&>(node).setStyle(style); }}},
        {"Button",
         {make<Button>,
          "Node",
          {{"frame", with<Button>([](Button& button, const Attribute& value) {
                button.setFrames(value.as<std::string_view>(), button.frame(1), button.frame(2));
            })},
           {"pressedFrame", with<Button>([](Button& button, const Attribute& value) {
                button.setFrames(button.frame(), value.as<std::string_view>(), button.frame(2));
            })},
           {"disabledFrame", with<Button>([](Button& button, const Attribute& value) {
                button.setFrames(button.frame(), button.frame(1), value.as<std::string_view>());
            })},
           {"title", textTo(&Button::setTitle)},
           {"enabled", to(&Button::setEnabled)},
           {"bright", to(&Button::setBright)},
           {"pressZoom", to(&Button::setPressZoom)}},
          [](Node& node) { return static_cast<Button&>(node).title().style(); },
          [](Node& node, const TextStyle& style) { static_cast<Button&>(node).title().setStyle(style); }}},
        {"CheckBox",
         {make<CheckBox>,
          "Node",
          {
              {"frame",
               with<CheckBox>([](CheckBox& box, const Attribute& value) { box.setFrames(value.as<std::string_view>(), box.frame(true)); })},
              {"checkedFrame", with<CheckBox>([](CheckBox& box, const Attribute& value) {
                   box.setFrames(box.frame(false), value.as<std::string_view>());
               })},
              {"checked", to(&CheckBox::setChecked)},
          }}},
        {"Slider",
         {make<Slider>, "Node", {{"value", to(&Slider::setValue)}, {"steps", to(&Slider::setSteps)}, {"frame", to(&Slider::setFrame)}}}},
        {"ProgressBar",
         {make<ProgressBar>,
          "Node",
          {
              {"frame", to(&ProgressBar::setFrame)},
              {"well", to(&ProgressBar::setWell)},
              {"percent", to(&ProgressBar::setPercent)},
              {"fromRight", to(&ProgressBar::setFromRight)},
          }}},
        {"RadialBar",
         {make<RadialBar>,
          "Node",
          {
              {"frame", to(&RadialBar::setFrame)},
              {"percent", to(&RadialBar::setPercent)},
              {"reversed", to(&RadialBar::setReversed)},
          }}},
        {"EditBox",
         {make<EditBox>,
          "Node",
          {{"text", textTo(&EditBox::setText)},
           {"kind", with<EditBox>([](EditBox& box, const Attribute& value) {
                box.setKind(EditBox::Kind(oneOf(value, {"any", "number", "sentences"})));
            })},
           {"maxLength", to(&EditBox::setMaxLength)},
           {"placeholder", textTo<EditBox>(&EditBox::setPlaceholder)}},
          [](Node& node) { return static_cast<EditBox&>(node).style(); },
          [](Node& node, const TextStyle& style) { static_cast<EditBox&>(node).setStyle(style); }}},
        {"ScrollView",
         {make<ScrollView>,
          "Panel",
          {
              {"axis", with<ScrollView>([](ScrollView& view, const Attribute& value) {
                   view.setAxis(ScrollView::Axis(oneOf(value, {"vertical", "horizontal", "both"})));
               })},
              {"contentWidth", elsewhere},
              {"contentHeight", elsewhere},
              {"bounce", to(&ScrollView::setBounce)},
              {"inertia", to(&ScrollView::setInertia)},
              {"pointsOn", to(&ScrollView::setPointsOn)},
          }}},
        {"VirtualList",
         {make<VirtualList>,
          "ScrollView",
          {
              {"columns", to(&VirtualList::setColumns)},
              {"empty", elsewhere},
              {"emptyLayout", elsewhere},
              {"flow", with<VirtualList>([](VirtualList& list, const Attribute& value) {
                   list.setFlow(VirtualList::Flow(oneOf(value, {"down", "up", "along"})));
               })},
              {"snap", with<VirtualList>([](VirtualList& list, const Attribute& value) {
                   list.setSnap(VirtualList::Snap(oneOf(value, {"free", "edge", "centre", "page"})));
               })},
              {"padding", with<VirtualList>([](VirtualList& list, const Attribute& value) {
                   const Vec2 padding = value.as<Vec2>();
                   list.setPadding(padding.x, padding.y);
               })},
          }}},
        {"ClipNode", {make<ClipNode>, "Node", {}}},
        {"Shapes", {make<Shapes>, "Node", {}}},
        {"Particles", {load<Particles>, "Node", {{"source", elsewhere}}}},
        {"Figure",
         {[](std::string_view source) -> Ref<Node> { return Figure::load(source); },
          "Node",
          {
              {"source", elsewhere},
              {"play", with<Figure>([](Figure& figure, const Attribute& value) { figure.play(value.as<std::string_view>(), true); })},
          }}},
        {"Movie", {[](std::string_view source) -> Ref<Node> { return Movie::load(source, true); }, "Node", {{"source", elsewhere}}}},
        {"Layout", {make<Node>, "Node", {{"play", elsewhere}}}},
        {"Include", {loadLayout, "Node", {{"layout", elsewhere}, {"play", elsewhere}}}},
        {"Row", {make<Node>, "Node", {{"gap", elsewhere}, {"align", elsewhere}, {"vertical", elsewhere}}}},
        {"Column", {make<Node>, "Row", {}}},
        {"Grid", {make<Node>, "Row", {{"columns", elsewhere}}}},
    };
    return all;
}
}  // namespace

const ElementKind* ElementKind::find(std::string_view element) {
    const auto found = kinds().find(element);
    return found == kinds().end() ? nullptr : &found->second;
}

const Taker* ElementKind::taker(std::string_view attribute) const {
    static const std::vector<Taker> styleFields = {
        {"size", into(&TextStyle::size)},
        {"colour", into(&TextStyle::colour)},
        {"align", into(&TextStyle::align)},
        {"vertical", into(&TextStyle::vertical)},
        {"font", into(&TextStyle::font)},
        {"bold", into(&TextStyle::bold)},
        {"italic", into(&TextStyle::italic)},
        {"underline", into(&TextStyle::underline)},
        {"strike", into(&TextStyle::strike)},
        {"outline", into(&TextStyle::outline)},
        {"outlineColour", into(&TextStyle::outlineColour)},
        {"lower", into(&TextStyle::lower)},
        {"shadow", into(&TextStyle::shadow)},
        {"lineGap", into(&TextStyle::lineGap)},
        {"least", into(&TextStyle::least)},
    };
    const auto findIn = [&](const auto& all) {
        const auto found = std::ranges::find(all, attribute, &Taker::name);
        return found == all.end() ? nullptr : &*found;
    };
    const Taker* found = setStyle ? findIn(styleFields) : nullptr;
    for (const ElementKind* kind = this; kind && !found; kind = find(kind->base)) found = findIn(kind->attributes);
    return found;
}

GameAttribute::GameAttribute(std::string_view name, Set set) { kinds().at("Node").attributes.push_front({name, std::move(set)}); }

void setTextLookup(std::function<std::string(std::string_view)> texts) { lookup = std::move(texts); }
std::string localText(std::string_view key) { return lookup ? lookup(key) : std::string(key); }
}  // namespace engine
