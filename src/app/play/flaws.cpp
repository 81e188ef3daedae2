#include "app/play/flaws.h"

#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "app/common/helpers/panelManager.h"
#include "app/game/basePanel.h"
#include "app/game/cheatView/testPanels/developerPanel.h"
#include "app/game/commonUIWidget/scrollLabel.h"
#include "app/game/commonView/commonLoading.h"
#include "app/game/mainScene.h"
#include "app/play/command.h"
#include "app/play/contrast.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/loop/loop.h"
#include "engine/render/render.h"
#include "engine/scene/overlaps.h"
#include "engine/text/placedText.h"
#include "engine/texture/texture.h"
#include "engine/time/clock.h"
#include "state/realm/mishaps.h"

using engine::Button, engine::Colour, engine::Node, engine::PlacedText, engine::Rect, engine::ScrollView, engine::Text, engine::Vec2;

namespace play {
namespace {
constexpr float smallestLetters = 12.9f;
constexpr float leeway = 2;                             // points by which an edge may be passed
constexpr float unseen = 0.1f;                          // opacity below which nothing is seen
constexpr float readable = 2.2f;                        // contrast of words with their ground, so that nobody has to guess them
constexpr float buttonLoss = 0.2f;                      // share of a button that may be off the screen, or under another
constexpr float longestWait = 10;                       // seconds; less than the time-out of an indicator
constexpr Rect letterShare{0.08f, 0.05f, 0.4f, 0.55f};  // of a letter's size, from its place on the base line: where its ink surely is

// --- Areas on the screen

Rect onScreen(const Node& node, Rect area) {
    const Vec2 a = node.toWorld({area.x, area.y}), b = node.toWorld({area.x + area.w, area.y + area.h});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}
Rect boxOf(const Node& node) { return onScreen(node, {0, 0, node.size().w, node.size().h}); }
Rect wholeScreen() { return {0, 0, engine::screenSize().w, engine::screenSize().h}; }

Rect common(Rect a, Rect b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.f, std::min(a.x + a.w, b.x + b.w) - x), std::max(0.f, std::min(a.y + a.h, b.y + b.h) - y)};
}
float areaOf(Rect rect) { return rect.w * rect.h; }
bool liesIn(Rect inner, Rect outer) {
    const Rect part = common(inner, outer);
    return part.w >= inner.w - leeway && part.h >= inner.h - leeway;
}

/// What is left of an area of the node in the windows of the lists and clips around it.
Rect inWindows(const Node& node, Rect area) {
    for (const Node* around = node.parent(); around; around = around->parent())
        if (const auto* panel = dynamic_cast<const engine::Panel*>(around); panel && panel->clips()) area = common(area, boxOf(*panel));
    return area;
}

/// Whether scrolling can bring more of it into view, sideways and upwards.
std::pair<bool, bool> scrollsAround(const Node& node) {
    bool sideways = false, upwards = false;
    for (const Node* around = node.parent(); around; around = around->parent()) {
        const auto* view = dynamic_cast<const ScrollView*>(around);
        sideways |= view && view->axis() != ScrollView::Axis::Vertical;
        upwards |= view && view->axis() != ScrollView::Axis::Horizontal;
    }
    return {sideways, upwards};
}

/// How much of its width and height an area loses to a window, where no scrolling helps.
Vec2 lossTo(Rect window, const Node& node, Rect area) {
    const auto [sideways, upwards] = scrollsAround(node);
    const Rect left = common(area, window);
    return {sideways ? 0 : area.w - left.w, upwards ? 0 : area.h - left.h};
}

bool isMeantToOverlap(const Node& node) {
    for (const Node* each = &node; each; each = each->parent())
        if (engine::overlaps(*each)) return true;
    return false;
}

// --- What is judged

/// The panel on top, else the whole scene.
Node& judgedScreen() {
    basePanel* top = VeskDCurrentTopPanelFromManager();
    return top ? top->node() : engine::scene();
}

/// City and map are worlds: their signs are zoomed, and pass each other and the interface.
bool standsInWorld(const Node& node) {
    const MainScene* scene = MainScene::running();
    return scene && scene->currentSceneShowView() && isWithin(node, scene->currentSceneShowView()->node());
}

void collectSeen(Node& node, float opacity, std::vector<Node*>& seen) {
    opacity *= node.opacity() / 255;
    if (!node.visible() || opacity < unseen || node.scale().x == 0 || node.scale().y == 0) return;
    const auto* text = dynamic_cast<const Text*>(&node);
    if (text ? !text->text().empty() : dynamic_cast<const Button*>(&node) != nullptr) seen.push_back(&node);
    for (const engine::Ref<Node>& child : node.children()) collectSeen(*child, opacity, seen);
}

/// Its texts and buttons, but for those that are scrolled out of view.
std::vector<Node*> seenOnScreen() {
    std::vector<Node*> seen;
    collectSeen(judgedScreen(), 1, seen);
    std::erase_if(seen, [](const Node* node) {
        return scrollsAround(*node) != std::pair(false, false) && areaOf(common(inWindows(*node, boxOf(*node)), wholeScreen())) == 0;
    });
    return seen;
}

std::vector<Node*> standingIndicators() {
    std::vector<Node*> found;
    forEachVisible(engine::scene(), [&](Node& node) {
        if (node.attached<commonLoading>()) found.push_back(&node);
    });
    return found;
}

/// Hides the waiting indicators, which dim what is behind them and take its touches, for as long as it lives.
class Unveiled {
public:
    Unveiled() {
        for (Node* indicator : indicators_) indicator->setVisible(false);
    }
    ~Unveiled() {
        for (Node* indicator : indicators_) indicator->setVisible(true);
    }
    Unveiled(const Unveiled&) = delete;

private:
    const std::vector<Node*> indicators_ = standingIndicators();
};

engine::Vec4 stanceOf(const Node& node) { return {node.toWorld({0, 0}), node.toWorld({1, 1})}; }

Stance stanceOfScreen() {
    std::vector<Node*> seen;
    const MainScene* scene = MainScene::running();
    const baseView* world = scene ? scene->currentSceneShowView() : nullptr;
    for (const engine::Ref<Node>& part : judgedScreen().children())
        if (!world || part.get() != &world->node()) collectSeen(*part, 1, seen);
    Stance stance;
    for (const Node* node : seen) stance.emplace_back(node, stanceOf(*node));
    return stance;
}

/// The title of a button is known by its button.
std::string whereIs(const Node& node) {
    std::string name = nameOf(node.parent() && dynamic_cast<const Button*>(node.parent()) && node.name == "title" ? *node.parent() : node);
    std::ranges::replace(name, ' ', '_');
    return name;
}

// --- Texts

const PlacedText& lettersOf(const Text& text) { return static_cast<const PlacedText&>(text.layout()); }

/// Where its letters begin, in the node.
Vec2 cornerOf(const Text& text) {
    const engine::Size own = text.drawnSize(), box = text.size();
    const engine::VAlign vertical = text.style().vertical;
    const float below = vertical == engine::VAlign::Top ? 1 : vertical == engine::VAlign::Centre ? 0.5f : 0;
    return {engine::alignedStart(text.style().align, box.w - own.w), (box.h - own.h) * below};
}

std::vector<Rect> inkOf(const Text& text) {
    std::vector<Rect> letters;
    const Vec2 corner = cornerOf(text);
    for (const PlacedText::Glyph& glyph : lettersOf(text).glyphs) {
        const Vec2 at = corner + Vec2(glyph.x, glyph.y) + Vec2(letterShare.x, letterShare.y) * glyph.size;
        const float width = std::min(letterShare.w * glyph.size, corner.x + text.drawnSize().w - at.x);  // the last may be a narrow one
        letters.push_back(onScreen(text, {at.x, at.y, std::max(width, 0.f), letterShare.h * glyph.size}));
    }
    return letters;
}

Rect boundsOf(const std::vector<Rect>& areas) {
    if (areas.empty()) return {};
    Vec2 low(areas[0].x, areas[0].y), high = low;
    for (const Rect& each : areas) low = glm::min(low, {each.x, each.y}), high = glm::max(high, {each.x + each.w, each.y + each.h});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

float letterSizeOf(const Text& text) {
    float largest = 0;
    for (const PlacedText::Glyph& glyph : lettersOf(text).glyphs) largest = std::max(largest, glyph.size);
    return largest * glm::distance(text.toWorld({0, 0}), text.toWorld({0, 1}));
}

std::string hexOf(Colour colour) { return fmt::format("#{:02x}{:02x}{:02x}", colour.r, colour.g, colour.b); }

/// Neither greyed nor half faded, and on no button that is off.
bool isLit(const Text& text) {
    constexpr float full = 0.95f;
    float opacity = 1;
    for (const Node* each = &text; each; each = each->parent()) {
        const auto* button = dynamic_cast<const Button*>(each);
        if (button && !button->enabled()) return false;
        opacity *= each->opacity() / 255;
    }
    return opacity > full && !text.grey();
}

/// On any ground, thanks to an outline or a shadow.
bool hasClearEdge(const engine::TextStyle& style, Colour letters) {
    constexpr float clear = 3;  // more than of a ground, since it is thin
    return (style.outline >= 1 && contrast(letters, style.outlineColour) >= clear) ||
           (style.shadow && style.shadow->opacity > 127 && contrast(letters, style.shadow->colour) >= clear);
}

std::string frameOf(const Node& node) {
    if (!node.visible()) return "";
    if (const auto* button = dynamic_cast<const Button*>(&node)) return button->frame();
    const auto* picture = dynamic_cast<const engine::Sprite*>(&node);
    return picture ? picture->frame() : "";
}

/// Its place, its colours and the pictures around it, which decide how well it can be read.
std::string looksOf(const Text& text) {
    std::string looks = topScreenName() + " " + whereIs(text) + " " + frameOf(*text.parent());
    for (const engine::Ref<Node>& beside : text.parent()->children()) looks += " " + frameOf(*beside);
    for (const PlacedText::Ink& ink : lettersOf(text).inks) looks += " " + hexOf(ink.top);
    return looks;
}

bool isNameLetter(char letter) { return std::isalnum(uint8_t(letter)) || letter == '_'; }

/// A key that has a text, or is spelt as only keys are. What players write or are called may hold an underscore too.
std::optional<std::string_view> rawKeyIn(std::string_view text) {
    for (auto from = text.begin(); (from = std::find_if(from, text.end(), isNameLetter)) != text.end();) {
        const std::string_view word(from, std::find_if_not(from, text.end(), isNameLetter));
        const auto underscores = std::ranges::count(word, '_');
        const bool standsAlone = word == text && std::islower(uint8_t(word[0])) && !engine::hasFrame(word);  // the gallery names frames
        if (underscores >= 2 || (underscores == 1 && (standsAlone || hasText(word)))) return word;
        from += ptrdiff_t(word.size());
    }
    return {};
}

std::optional<std::string_view> parameterIn(std::string_view text) {
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        const size_t close = text.find('}', open);
        if (close != text.npos && close > open + 1 && std::ranges::all_of(text.substr(open + 1, close - open - 1), isNameLetter))
            return text.substr(open, close + 1 - open);
    }
    return {};
}

/// Collects the flaws of one look.
class Judge {
public:
    explicit Judge(std::set<std::string>& judgedWords) : judgedWords_(judgedWords) {}

    void wording(const Text& text) {
        if (lettersOf(text).isCut && text.fit() != engine::Fit::Ellipsis) add("cut", text, "ends in dots");
        if (text.style().byPlayer) return;
        if (const auto key = rawKeyIn(text.text())) add("key", text, std::string(*key));
        if (const auto parameter = parameterIn(text.text())) add("parameter", text, std::string(*parameter));
    }

    void place(Text& text) {
        const std::vector<Rect> ink = inkOf(text);
        if (ink.empty()) return;
        if (const float size = letterSizeOf(text); size < smallestLetters) add("shrunk", text, fmt::format("to {:.1f}", size));
        if (!slides(text)) edges(text, boundsOf(ink));
        if (!isMeantToOverlap(text)) neighbours(text, ink);
        if (!isForDevelopers_ && isLit(text) && liesIn(boundsOf(ink), inWindows(text, wholeScreen()))) tones(text, ink);
    }

    void place(Button& button) {
        const Rect box = boxOf(button);
        if (areaOf(box) == 0 || isMeantToOverlap(button)) return;
        const Vec2 loss = lossTo(wholeScreen(), button, box);
        const bool fillsScreen = box.w >= engine::screenSize().w;
        if (!fillsScreen && (loss.x > box.w * buttonLoss || loss.y > box.h * buttonLoss)) return add("offscreen", button, "");
        if (const Node* cover = isInView(button, middleOf(button)) ? coverOver(button) : nullptr)
            add("covered", button, "by " + whereIs(*cover));
        buttons_.push_back(&button);
    }

    std::vector<Flaw> flaws;

private:
    struct Inked {
        const Text* text;
        std::vector<Rect> letters;
        Rect bounds;
    };

    /// A running line and a field to type in show a part of their text by design.
    static bool slides(const Text& text) { return text.attached<scrollLabel>() || dynamic_cast<const engine::EditBox*>(text.parent()); }

    void edges(const Text& text, Rect ink) {
        const auto loses = [&](Rect window) { return glm::any(glm::greaterThan(lossTo(window, text, ink), Vec2(leeway))); };
        const Rect shown = inWindows(text, ink);
        if (areaOf(shown) == 0) return;  // a clip hides all of it
        const bool leavesScreen = loses(wholeScreen());
        if (!leavesScreen && loses(shown)) return add("cut", text, "by a clip");
        if (isMeantToOverlap(text)) return;
        if (leavesScreen) add("offscreen", text, "");
        else if (!liesIn(ink, boxOf(text))) add("cut", text, "leaves its box");
    }

    void neighbours(const Text& text, std::vector<Rect> letters) {
        const Rect window = inWindows(text, wholeScreen());
        for (Rect& letter : letters) letter = common(letter, window);
        std::erase_if(letters, [](Rect letter) { return areaOf(letter) == 0; });
        const Inked own{&text, letters, boundsOf(letters)};
        for (const Inked& other : inked_)
            if (&screenOf(text) == &screenOf(*other.text) && touch(own, other))
                add("overlap", text, fmt::format("over {} \"{}\"", whereIs(*other.text), other.text->text()));
        inked_.push_back(own);
    }

    void tones(Text& text, const std::vector<Rect>& ink) {
        const std::string looks = looksOf(text);
        if (judgedWords_.contains(looks)) return;
        const PlacedText& letters = lettersOf(text);
        std::map<uint16_t, std::vector<Rect>> areas;  // of the letters of one colour
        for (size_t i = 0; i < ink.size(); ++i) {
            const PlacedText::Glyph& glyph = letters.glyphs[i];
            const bool isPicture = glyph.font == engine::emojiFont();
            if (!isPicture && !hasClearEdge(letters.style, letters.inks[glyph.ink].top)) areas[glyph.ink].push_back(ink[i]);
        }
        if (areas.empty()) return;
        const Ground ground(text, boundsOf(ink));
        for (const auto& [tone, area] : areas) {
            const Colour colour = letters.inks[tone].top;
            const auto found = ground.contrast(colour, area);
            if (!found) continue;
            judgedWords_.insert(looks);
            if (*found < readable) return add("faint", text, fmt::format("{:.1f} to 1 in {}", *found, hexOf(colour)));
        }
    }

    static bool touch(const Inked& a, const Inked& b) {
        if (areaOf(common(a.bounds, b.bounds)) == 0) return false;
        for (const Rect& one : a.letters)
            for (const Rect& other : b.letters)
                if (const Rect part = common(one, other); part.w > 1 && part.h > 1) return true;
        return false;
    }

    const Node* coverOver(Button& button) const {
        if (const Node* front = takesItsTouch(button)) return front;
        if (button.frame().empty()) return nullptr;  // only an area to touch
        const Node* other = buttonAcross(button);
        return other ? other : pictureOver(button);
    }

    static const Node* takesItsTouch(const Button& button) {
        const Node* front = button.enabled() && !canBeTouched(button) ? swallowerAt(middleOf(button)) : nullptr;
        if (!front || !isWithin(*front, screenOf(button)) || isMeantToOverlap(*front) || liesIn(boxOf(*front), boxOf(button)))
            return nullptr;
        const bool isShield = !dynamic_cast<const Button*>(front) && liesIn(wholeScreen(), boxOf(*front));  // a step of the screen itself
        return isShield ? nullptr : front;
    }

    /// A small one on a large one is a row with its button.
    const Node* buttonAcross(const Button& button) const {
        const Rect own = inWindows(button, boxOf(button));
        for (const Button* other : buttons_) {
            if (other->frame().empty() || isWithin(button, *other) || !isWithin(*other, screenOf(button))) continue;
            const Rect box = inWindows(*other, boxOf(*other));
            const float smaller = std::min(areaOf(own), areaOf(box)), larger = std::max(areaOf(own), areaOf(box));
            const bool isRow = (liesIn(own, box) || liesIn(box, own)) && smaller < larger / 2;
            if (!isRow && areaOf(common(own, box)) > smaller * buttonLoss) return other;
        }
        return nullptr;
    }

    static const Node* pictureOver(const Button& button) {
        constexpr float opaque = 0.95f;
        const Node* found = nullptr;
        forEachVisible(judgedScreen(), [&](Node& node) {
            if (found || !dynamic_cast<engine::Sprite*>(&node) || !liesIn(boxOf(button), inWindows(node, boxOf(node)))) return;
            if (isWithin(node, button) || !isWithin(node, screenOf(button)) || !isDrawnAfter(node, button) || isMeantToOverlap(node))
                return;
            if (engine::alphaAt(node, middleOf(button)) > opaque) found = &node;
        });
        return found;
    }

    void add(std::string kind, const Node& node, const std::string& detail) {
        const std::string words = textOf(node);
        flaws.push_back({std::move(kind), whereIs(node), Words(words.empty() ? detail : fmt::format("\"{}\" {}", words, detail)).rest()});
    }

    std::set<std::string>& judgedWords_;
    const bool isForDevelopers_ = dynamic_cast<developerPanel*>(VeskDCurrentTopPanelFromManager());
    const Unveiled unveiled_;
    std::vector<Inked> inked_;
    std::vector<const Button*> buttons_;
};

// --- What was asked for and is missing

/// The log tells of each thing once; it counts against the screen that was on top when that was first noticed.
void addMissing(std::vector<Flaw>& flaws) {
    static std::map<std::string, std::string> screenOfLine;
    for (const std::string& line : engine::recentLog()) {
        const bool tellsOfLack =
            line.find("][layout] ") != line.npos || line.find("][table] ") != line.npos || line.find("[SCR:WARNING][panels] ") != line.npos;
        if (!tellsOfLack || screenOfLine.emplace(line, topScreenName()).first->second != topScreenName()) continue;
        const std::string told = line.substr(line.find("] ") + 2);
        std::string where = told.substr(0, told.find(" of the class"));
        std::ranges::replace(where, ' ', '_');
        flaws.push_back({"missing", where, ""});
    }
}

// --- Waiting indicators

/// Since an indicator was noticed, or shortly before. That it lasts is no flaw then: its time-out tells the player.
bool wasAnswerKeptBack(uint64_t noticed) {
    constexpr float untilNoticed = 4;  // random play waits up to three seconds before it looks
    const uint64_t last = stepOfLastMishap();
    return last && float(last) + untilNoticed / engine::stepSeconds >= float(noticed);
}

const Command expectingAWait("expect waiting", "", [](Words&) {
    return waitUntil([] { return !standingIndicators().empty(); }) ? Answer() : error("no waiting indicator stands");
});
}  // namespace

std::string describe(const Flaw& flaw) {
    std::string text = Words(fmt::format("{} {} {}", flaw.kind, flaw.where, flaw.detail)).rest();
    std::ranges::replace_if(
        text, [](char letter) { return letter == '\n' || letter == '\t'; }, ' ');
    return text;
}

bool RestWatch::hasComeToRest() {
    constexpr int enoughStillSteps = 8, mostSteps = 60;
    Stance now = stanceOfScreen();
    float opacities = 0;
    for (const auto& [node, place] : now)
        for (const Node* each = node; each; each = each->parent()) opacities += each->opacity();
    stillSteps_ = now == stance_ && opacities == opacities_ && !now.empty() ? stillSteps_ + 1 : 0;
    stance_ = std::move(now), opacities_ = opacities;
    return stillSteps_ >= enoughStillSteps || ++steps_ >= mostSteps;
}

std::vector<Flaw> flawsOfScreen(std::set<std::string>& judgedWords) {
    const Stance before = stanceOfScreen();
    engine::step();
    const auto stands = [&](const Node& node) { return std::ranges::count(before, Stance::value_type(&node, stanceOf(node))) > 0; };
    Judge judge(judgedWords);
    for (Node* node : seenOnScreen()) {
        auto* text = dynamic_cast<Text*>(node);
        if (text) judge.wording(*text);
        if (standsInWorld(*node) || !stands(*node)) continue;
        if (text) judge.place(*text);
        else judge.place(static_cast<Button&>(*node));
    }
    addMissing(judge.flaws);
    return judge.flaws;
}

void WaitingWatch::notice() {
    for (Node* indicator : standingIndicators())
        if (std::ranges::none_of(since_, [&](const auto& known) { return known.first.get() == indicator; }))
            since_.emplace_back(indicator, engine::stepCount());
}

static bool stillStands(const Node* indicator) { return indicator && indicator->visibleInScene(); }

bool WaitingWatch::isWaiting() const {
    return std::ranges::any_of(since_, [](const auto& known) { return stillStands(known.first.get()); });
}

std::vector<Flaw> WaitingWatch::overdue() {
    std::vector<Flaw> flaws;
    std::erase_if(since_, [&](const auto& known) {
        const Node* indicator = known.first.get();
        if (!stillStands(indicator)) return true;
        if (float(engine::stepCount() - known.second) * engine::stepSeconds < longestWait) return false;
        if (!wasAnswerKeptBack(known.second)) flaws.push_back({"waiting", whereIs(*indicator->parent()), "the indicator doesn't end"});
        return true;
    });
    return flaws;
}
}  // namespace play
