#include "ui/nodes/CCSUICreator.h"

#include <filesystem>

#include "base/lists.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "engine/list/scrollView.h"
#include "engine/particle/particles.h"
#include "engine/widget/looks.h"
#include "ui/nodes/arrange.h"

using engine::create, engine::Node, engine::Ref, engine::Value;

namespace {
float number(const Value& options, std::string_view name, double otherwise = 0) { return float(options.value(name, otherwise)); }
bool has(const Value& options, std::string_view name) { return !options[name].isNothing(); }
/// A picture is named by its file or by its place in a sheet.
std::string picture(const Value& options, std::string_view name) { return options[name].value("path", ""); }
engine::Colour colour(const Value& record) {
    const auto part = [&](std::string_view name) { return uint8_t(record.value(name, 255)); };
    return {part("r"), part("g"), part("b")};
}

void applyCommonAttr(Node& node, const Value& options) {
    const engine::Vec2 anchor = node.anchor();
    node.setPosition({number(options, "x"), number(options, "y")});
    node.setAnchor({number(options, "anchorPointX", anchor.x), number(options, "anchorPointY", anchor.y)});
    node.setZ(number(options, "ZOrder"));
    node.tag = options.value("tag", int64_t{0});
    node.setRotation(number(options, "rotation"));
    node.setOpacity(number(options, "opacity", 255));
    node.setFlip(options.value("flipX", false), options.value("flipY", false));
    if (options.value("touchAble", false)) engine::setTouch(node, engine::Touch::Swallow);
    if (auto* image = dynamic_cast<engine::Image*>(&node); image && options.value("scale9Enable", false))
        image->setNineSlice({number(options, "capInsetsX"), number(options, "capInsetsY"), number(options, "capInsetsWidth"),
                             number(options, "capInsetsHeight")});
    if (!options.value("ignoreSize", false) && has(options, "width")) node.setSize({number(options, "width"), number(options, "height")});
    if (has(options, "color")) node.setColour(colour(options["color"]));
}

void applyPanelAttr(engine::Panel& panel, const Value& options) {
    const float opacity = number(options, "bgColorOpacity", 100);
    if (options.value("colorType", 0) == 1) panel.setBackground(colour(options["bgColor"]), opacity);
    if (options.value("colorType", 0) == 2) {
        const engine::Colour start = colour(options["bgStartColor"]), end = colour(options["bgEndColor"]);
        const bool upwards = number(options, "vectorY", -0.5) > 0;
        panel.setGradient(upwards ? end : start, upwards ? start : end, opacity);
    }
    if (has(options, "fileData")) panel.setPicture(picture(options, "fileData"));
}

struct TextPlace {
    std::string_view name;
    engine::Align across = engine::Align::Centre;
    engine::VAlign up = engine::VAlign::Centre;
};
/// The middle for any other name.
TextPlace transTextAlign(const std::string& textAlign) {
    static constexpr TextPlace places[] = {{"HT_Left", engine::Align::Left},
                                           {"HT_Center"},
                                           {"HT_Right", engine::Align::Right},
                                           {"VT_Top", engine::Align::Centre, engine::VAlign::Top},
                                           {"VT_Center"},
                                           {"VT_Bottom", engine::Align::Centre, engine::VAlign::Bottom}};
    const auto* found = findIn(places, textAlign, &TextPlace::name);
    return found ? *found : TextPlace{};
}

Ref<Node> sprite(const Value& options) {
    auto made = create<engine::Image>();
    made->setNatural(!has(options, "width"));
    made->setFrame(picture(options, "fileData"));
    return made;
}

Ref<Node> button(const Value& options) {
    auto made = create<engine::Button>();
    made->setFrames(picture(options, "normalData"), picture(options, "pressedData"), picture(options, "disabledData"));
    made->setTitle(options.value("buttonText", ""));
    engine::TextStyle style = made->title().style();
    style.size = number(options, "fontSize", style.size);
    if (has(options, "textColor")) style.colour = colour(options["textColor"]);
    else if (has(options, "textColorR") && has(options, "textColorG") && has(options, "textColorB"))
        style.colour = colour({{"r", options["textColorR"]}, {"g", options["textColorG"]}, {"b", options["textColorB"]}});
    made->title().setStyle(style);
    return made;
}

Ref<Node> loadingBar(const Value& options) {
    auto made = create<engine::ProgressBar>();
    made->setFrame(picture(options, "fileData"));
    made->setFromRight(options.value("loadingBarDirection", 0) == 1);
    made->setPercent(number(options, "pregressInfo"));
    return made;
}

Ref<Node> slider(const Value& options) {
    auto made = create<engine::Slider>();
    if (has(options, "progressBarData")) made->setFrame(picture(options, "progressBarData"));
    auto& look = made->attach<engine::SliderLook>();
    if (has(options, "backGroundData")) look.well = picture(options, "backGroundData");
    if (has(options, "ballNormalData"))
        look.thumbs = {picture(options, "ballNormalData"), picture(options, "ballPressedData"), picture(options, "ballDisabledData")};
    made->setValue(number(options, "percentInfo") / 100);
    return made;
}

Ref<Node> checkBox(const Value& options) {
    auto made = create<engine::CheckBox>();
    const std::string box = picture(options, "normalBackFileData"), chosen = picture(options, "pressedBackFileData");
    made->setFrames(box, chosen.empty() ? box : chosen);
    auto& look = made->attach<engine::CheckBoxLook>();
    look.mark = picture(options, "nodeNormalFileData");
    look.disabledBox = picture(options, "disableBackFileData");
    look.disabledMark = picture(options, "nodeDisableFileData");
    return made;
}

Ref<Node> text(const Value& options) {
    auto made = create<engine::Text>();
    made->setStyle({.size = number(options, "fontSize", 20),
                    .colour = colour(options["color"]),
                    .align = transTextAlign(options.value("textAlign", "")).across,
                    .vertical = transTextAlign(options.value("textVAlign", "")).up});
    if (options.value("isCustomSize", false)) made->setFit(engine::Fit::Wrap, {number(options, "width"), number(options, "height")});
    made->setText(options.value("text", options.value("stringValue", "")));
    return made;
}

/// Labels stand by their middle and take none of the common attributes.
Ref<Node> label(const Value& options) {
    static constexpr engine::Align across[] = {engine::Align::Left, engine::Align::Centre, engine::Align::Right};
    static constexpr engine::VAlign up[] = {engine::VAlign::Top, engine::VAlign::Centre, engine::VAlign::Bottom};
    const auto part = [&](std::string_view name) { return uint8_t(options.value(name, 255)); };
    const auto code = [&](std::string_view name) { return size_t(std::clamp(options.value(name, 1), 0, 2)); };
    auto made = create<engine::Text>();
    made->setStyle({.size = number(options, "fontSize", 20),
                    .colour = {part("colorR"), part("colorG"), part("colorB")},
                    .align = across[code("hAlignment")],
                    .vertical = up[code("vAlignment")]});
    if (has(options, "areaWidth")) made->setFit(engine::Fit::Wrap, {number(options, "areaWidth"), number(options, "areaHeight")});
    made->setText(options.value("text", ""));
    made->setAnchor({number(options, "anchorPointX", 0.5), number(options, "anchorPointY", 0.5)});
    made->setPosition({number(options, "x"), number(options, "y")});
    return made;
}

Ref<Node> field(const Value& options) {
    auto made = create<engine::EditBox>();
    engine::TextStyle style = made->style();
    if (has(options, "fontColor")) style.colour = colour(options["fontColor"]);
    made->setStyle(style);
    made->setMaxLength(options.value("maxLength", 0));
    made->setKind(engine::EditBox::Kind(std::clamp(options.value("inputFlag", 0), 0, int(engine::EditBox::Kind::Sentences))));
    auto& look = made->attach<engine::EditBoxLook>();
    look.ground = picture(options, "fileData");
    look.isSecret = options.value("passwordEnable", false);
    if (has(options, "placeHolderColor")) {
        style.colour = colour(options["placeHolderColor"]);
        made->setPlaceholder(options.value("placeHolder", ""), style);
    } else {
        made->setPlaceholder(options.value("placeHolder", ""));
    }
    made->setText(options.value("text", ""));
    return made;
}

Ref<Node> panel(const Value& options) {
    auto made = create<engine::Panel>();
    applyPanelAttr(*made, options);
    return made;
}

Ref<Node> scrollView(const Value& options) {
    auto made = create<engine::ScrollView>();
    applyPanelAttr(*made, options);
    made->setBounce(options.value("bounceEnabled", true));
    made->setAxis(options.value("scrollDirection", 1) == 2 ? engine::ScrollView::Axis::Horizontal : engine::ScrollView::Axis::Vertical);
    if (const Value& inner = options["innerNodeSize"]; !inner.isNothing())
        made->setContentSize({number(inner, "width"), number(inner, "height")});
    return made;
}

/// A list places its items itself, one after the other.
void stackItems(engine::ScrollView& list, float margin) {
    std::vector<Node*> items;
    for (const Ref<Node>& item : list.content().children()) items.push_back(item.get());
    const engine::Size view = list.size();
    if (list.axis() == engine::ScrollView::Axis::Horizontal)
        return list.setContentSize({VeskDAlignNodeArrayOnBeginX(0, items, false, margin) - margin, view.h});
    list.setContentSize({view.w, VeskDAlignNodeArrayOnBeginY(0, items, true, margin) - margin}, engine::ScrollView::Hold::Start);
    VeskDAlignNodeArrayOnBeginY(list.contentSize().h, items, true, margin);
}

struct Kind {
    std::string_view name;
    Ref<Node> (*make)(const Value& options);
    bool placed = true;  // takes the common attributes
};
constexpr Kind kinds[] = {
    {"Node", [](const Value&) { return create<Node>(); }},
    {"Layer", [](const Value&) { return create<Node>(); }},
    {"Sprite", sprite},
    {"Scale9Sprite", sprite},
    {"ImageView", sprite},
    {"Button", button},
    {"LoadingBar", loadingBar},
    {"Slider", slider},
    {"CheckBox", checkBox},
    {"LabelAtlas", text},
    {"TextBMFont", text},
    {"Text", text, false},
    {"Label", label, false},
    {"LabelBMFont", label, false},
    {"TextField", field},
    {"editbox", field},
    {"Panel", panel},
    {"PageView", panel},
    {"ScrollView", scrollView},
    {"ListView", scrollView},
    {"Particle", [](const Value& options) -> Ref<Node> { return engine::Particles::load(picture(options, "fileData")); }},
    {"ProjectNode",
     [](const Value& options) { return engine::loadLayout(std::filesystem::path(picture(options, "fileData")).stem().string()); }},
};
}  // namespace

Ref<Node> CCSUICreator::createUINode(std::string_view name, const Value& options) const {
    if (name.empty()) return {};
    const auto* kind = findIn(kinds, name, &Kind::name);
    if (!kind) {
        engine::log(engine::LogLevel::Error, "layout", "CCSUICreator not support node:" + std::string(name));
        return {};
    }
    const Ref<Node> node = kind->make(options);
    if (node && kind->placed) applyCommonAttr(*node, options);
    return node;
}

Ref<Node> CCSUICreator::generateUINode(const Value& description) const {
    const Value& options = description["options"];
    const Ref<Node> node = createUINode(description.value("classname", ""), options);
    if (!node) return node;
    node->name = options.value("name", "");
    auto* view = dynamic_cast<engine::ScrollView*>(node.get());
    Node& place = view ? view->content() : *node;
    for (const Value& child : description["children"].items())
        if (const Ref<Node> made = generateUINode(child)) place.add(made, made->z());
        else if (!child.value("classname", "").empty()) return {};
    if (view && description.value("classname", "") == "ListView") stackItems(*view, number(options, "itemMargin"));
    return node;
}
