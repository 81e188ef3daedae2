/*
 * Keeps screens by name and builds them from a record when asked. showScreen() calls the
 * registered maker and falls back to a general panel if the name is unknown, has no maker, or the
 * maker returns nothing. For that panel addLines() flattens the record into indented lines, and
 * list() turns them into texts in a scroll view. question() uses the same registry but builds no
 * screen.
 */
#include "engine/newui/newui.h"

#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/text/language.h"

namespace engine {
namespace {
struct Registered {
    NewScreen make;
    std::function<bool(std::string_view, const Value&)> answer;
};
auto& screens() {
    // The transparent std::less<> lets find() take a string_view without making a string first.
    static auto& screens = *new std::map<std::string, Registered, std::less<>>;
    return screens;
}

const Colour cream = Colour::hex(0xfff3d6), quiet = Colour::hex(0xb9c6ff);
constexpr float margin = 24, indent = 20;

std::string wording(const Value& value) {
    if (const std::string* text = value.text()) return *text;
    return value.isNothing() ? "-" : value.json();
}

// A value comes before what it holds: "pos" with the texts x "a" and y "b" gives "pos" at depth 0,
// then "x: a" and "y: b" at depth 1. Items are numbered from 1. An empty list or record does not
// nest, so its wording stays on its own line.
void addLines(std::vector<std::pair<int, std::string>>& lines, std::string_view name, const Value& value, int depth) {
    const bool nests = !value.fields().empty() || !value.items().empty();
    lines.push_back({depth, name.empty() ? wording(value) : std::string(name) + (nests ? "" : ": " + wording(value))});
    for (const auto& [key, field] : value.fields()) addLines(lines, key, field, depth + 1);
    int number = 0;
    for (const Value& item : value.items()) addLines(lines, std::to_string(++number), item, depth + 1);
}

/// What the record holds, a line for each field.
void list(ScrollView& view, const Value& record) {
    std::vector<std::pair<int, std::string>> lines;
    for (const auto& [key, field] : record.fields()) addLines(lines, key, field, 0);
    // A record without fields, such as a plain text or a list, is listed as one value without a
    // name.
    if (record.fields().empty() && !record.isNothing()) addLines(lines, "", record, 0);
    std::vector<Text*> texts;
    float height = 0;
    for (const auto& [depth, line] : lines) {
        Text& text = view.content().add(create<Text>());
        const float left = indent * float(depth);
        text.setStyle({.size = 19, .colour = depth == 0 ? cream : quiet, .align = Align::Left});
        // The indent is taken off the width, so deep lines wrap at the same right edge as the
        // others.
        text.setFit(Fit::Wrap, {view.size().w - left, 0});
        text.setText(line);
        text.setAnchor({0, 0});
        text.setPosition({left, 0});
        height += text.drawnSize().h + 6;
        texts.push_back(&text);
    }
    view.setContentSize({view.size().w, height});
    // Heights are known only once the texts are set, and y grows upwards, so placing takes a
    // second pass from the top down. Texts 20 and 30 high make 62 with their gaps; the first
    // stands at 62 - 26 = 36, the second at 36 - 36 = 0. The gap of 6 must be the same in both
    // passes.
    float top = view.contentSize().h;
    for (Text* text : texts) {
        top -= text->drawnSize().h + 6;
        text->setPosition({text->position().x, top});
    }
}

/// Stands in for a screen that nobody registered: its name, and what it was given.
Ref<Node> plainPanel(std::string_view name, const Value& record) {
    const Size box{560, 640};
    auto screen = create<Node>();
    screen->setSize(screenSize());
    setTouch(*screen, Touch::Swallow);
    auto& panel = screen->add(create<Image>());
    panel.setFrame("panel_blue");
    panel.setSize(box);
    panel.setPosition({screenSize().w / 2, screenSize().h / 2});

    auto& plate = panel.add(create<Image>());
    plate.setFrame("title_plate");
    plate.setSize({400, 56});
    plate.setPosition({box.w / 2, box.h});
    auto& title = panel.add(create<Text>());
    title.name = "Text_title";
    title.setStyle({.size = 24, .colour = cream, .align = Align::Centre, .font = "heading", .bold = true, .outline = 1.5f});
    title.setFit(Fit::Shrink, {320, 40});
    title.setPosition(plate.position());
    title.setText(name);

    auto& close = panel.add(create<Button>());
    close.name = "Button_close";
    close.setFrames("btn_close");
    close.setSize({46, 46});
    close.setPosition({readsRightToLeft() ? 12 : box.w - 12, box.h - 12});  // where reading ends
    // A plain pointer, because a Ref held by a button inside the screen would keep the screen
    // alive for ever.
    close.onClick([screen = screen.get()] { screen->remove(); });

    auto& lines = panel.add(create<ScrollView>());
    lines.name = "ScrollView_record";
    lines.setAnchor({0, 0});
    // This makes 512 by 560. As the list stands on the lower margin, the extra 32 stays free at
    // the top, below the title.
    lines.setSize({box.w - 2 * margin, box.h - 2 * margin - 32});
    lines.setPosition({margin, margin});
    // Needs the view's size set before, since the lines wrap to its width.
    list(lines, record);
    return screen;
}
}  // namespace

void registerScreen(std::string name, NewScreen make, std::function<bool(std::string_view, const Value&)> answer) {
    // Registering a name again replaces both its maker and its answer.
    screens()[std::move(name)] = {std::move(make), std::move(answer)};
}

Ref<Node> showScreen(std::string_view name, const Value& record) {
    Ref<Node> screen;
    if (const auto known = screens().find(name); known != screens().end() && known->second.make) screen = known->second.make(record);
    else logOnce(LogLevel::Warning, "newui", "no screen named " + std::string(name));
    // Also catches a registered maker that returned nothing; that case is not logged.
    if (!screen) screen = plainPanel(name, record);
    screen->name = name;
    return screen;
}

bool question(std::string_view name, std::string_view ask, const Value& record) {
    const auto known = screens().find(name);
    return known != screens().end() && known->second.answer && known->second.answer(ask, record);
}
}  // namespace engine
