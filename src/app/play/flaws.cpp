#include "app/play/flaws.h"

#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "app/play/areas.h"
#include "app/play/command.h"
#include "app/play/contrast.h"
#include "app/play/pictures.h"
#include "app/play/rest.h"
#include "app/play/sight.h"
#include "app/play/taps.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/input/heard.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "engine/loop/loop.h"
#include "engine/particle/particles.h"
#include "engine/render/render.h"
#include "engine/text/placedText.h"
#include "engine/texture/texture.h"
#include "screens/developer/testPanels/developerPanel.h"
#include "ui/basePanel.h"
#include "ui/panels/commonLoading.h"
#include "ui/panels/panelManager.h"
#include "ui/widgets/scrollLabel.h"

using engine::Button, engine::Colour, engine::Node, engine::PlacedText, engine::Rect, engine::Sprite, engine::Text, engine::Vec2;

namespace play {
namespace {
constexpr float smallestLetters = 12.9f;
constexpr float readable = 2.2f;                        // contrast of words with their ground, so that nobody has to guess them
constexpr float buttonLoss = 0.2f;                      // share of a button that may be off the screen, or under another
constexpr Rect letterShare{0.08f, 0.05f, 0.4f, 0.55f};  // of a letter's size, from its place on the base line: where its ink surely is

bool paints(const Node& node) {
    return dynamic_cast<const Sprite*>(&node) || dynamic_cast<const Button*>(&node) || dynamic_cast<const engine::Panel*>(&node);
}

bool isScrolledAway(const Node& node) {
    return scrollsAround(node) != std::pair(false, false) && areaOf(commonPart(inWindows(node, boxOf(node)), wholeScreen())) == 0;
}

/// Hides sparks, and the waiting indicators, which dim what is behind them and take its touches, for as long as it lives.
class Unveiled {
public:
    Unveiled() {
        forEachVisible(engine::scene(), [this](Node& node) {
            if (dynamic_cast<engine::Particles*>(&node) || node.attached<commonLoading>()) veils_.push_back(&node);
        });
        for (Node* veil : veils_) veil->setVisible(false);
    }
    ~Unveiled() {
        for (Node* veil : veils_) veil->setVisible(true);
    }
    Unveiled(const Unveiled&) = delete;

private:
    std::vector<Node*> veils_;
};

// --- Texts

const PlacedText& lettersOf(const Text& text) { return static_cast<const PlacedText&>(text.layout()); }

std::vector<Rect> inkOf(const Text& text) {
    std::vector<Rect> letters;
    const Rect all = text.letters();
    for (const PlacedText::Glyph& glyph : lettersOf(text).glyphs) {
        const Vec2 at = Vec2(all.x, all.y) + Vec2(glyph.x, glyph.y) + Vec2(letterShare.x, letterShare.y) * glyph.size;
        const float width = std::min(letterShare.w * glyph.size, all.x + all.w - at.x);  // the last may be a narrow one
        letters.push_back(boxOnScreen(text, {at.x, at.y, std::max(width, 0.f), letterShare.h * glyph.size}));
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

std::string looksOf(const Sprite& picture) { return topScreenName() + " " + whereIs(picture) + " " + picture.frame(); }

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
    /// What lies over others is among those that stand.
    Judge(const std::vector<Node*>& standing, std::set<std::string>& judgedLooks) : judgedLooks_(judgedLooks) {
        for (Node* node : standing) {
            if (paints(*node)) surfaces_.push_back({node, boxOf(*node)});
            if (const auto* text = dynamic_cast<const Text*>(node)) texts_.push_back({text, {}, boundsOf(inkOf(*text))});
        }
    }

    void wording(const Text& text) {
        if (lettersOf(text).isCut && text.fit() != engine::Fit::Ellipsis) add("cut", text, "ends in dots");
        if (text.style().byPlayer) return;
        if (const auto key = rawKeyIn(text.text())) add("key", text, std::string(*key));
        if (const auto parameter = parameterIn(text.text())) add("parameter", text, std::string(*parameter));
    }

    void place(Node& node) {
        if (auto* text = dynamic_cast<Text*>(&node)) place(*text);
        else if (auto* button = dynamic_cast<Button*>(&node)) place(*button);
        else if (auto* picture = dynamic_cast<Sprite*>(&node)) place(*picture);
    }

    std::vector<Flaw> flaws;

private:
    void place(Text& text) {
        const std::vector<Rect> ink = inkOf(text);
        if (ink.empty()) return;
        if (const float size = letterSizeOf(text); size < smallestLetters) add("shrunk", text, fmt::format("to {:.1f}", size));
        if (!slides(text)) edges(text, boundsOf(ink));
        const std::vector<Rect> shown = isMeantToOverlap(text) ? std::vector<Rect>() : inView(text, ink);
        if (!shown.empty()) neighbours(text, shown);
        if (isForDevelopers_) return;
        if (!isMeantToOverlap(text)) answers(text, boundsOf(ink));
        if (text.style().align == engine::Align::Centre && !isMeantToOverlap(text)) balance(text, boxOnScreen(text, text.letters()));
        if (!shown.empty()) legibility(text, shown);
        if (isLit(text) && liesIn(boundsOf(ink), inWindows(text, wholeScreen()))) tones(text, ink);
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
        if (!button.frame().empty()) balance(button, box);
    }

    /// One that looks like a button is one, or stands on a card that hears taps. A painted thing is seen as a whole.
    void place(Sprite& picture) {
        const Rect box = boxOf(picture), shown = commonPart(inWindows(picture, box), wholeScreen());
        if (areaOf(shown) == 0 || isMeantToOverlap(picture)) return;
        if (looksLikeButton(picture.frame()) && isInView(picture, middleOf(shown)) && !reaches(middleOf(shown), partOf(picture)))
            add("deaf", picture, "it looks like a button");
        if (!isForDevelopers_ && !isLarge(box) && isPainting(picture)) wholeness(picture, box, shown);
        if (!isForDevelopers_) modesty(picture, shown);
    }

    struct Surface {
        Node* node;
        Rect box;
    };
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

    static std::vector<Rect> inView(const Text& text, std::vector<Rect> letters) {
        const Rect window = inWindows(text, wholeScreen());
        for (Rect& letter : letters) letter = commonPart(letter, window);
        std::erase_if(letters, [](Rect letter) { return areaOf(letter) == 0; });
        return letters;
    }

    void neighbours(const Text& text, const std::vector<Rect>& letters) {
        const Inked own{&text, letters, boundsOf(letters)};
        for (const Inked& other : inked_)
            if (touch(own, other)) add("overlap", text, fmt::format("over {} \"{}\"", whereIs(*other.text), other.text->text()));
        inked_.push_back(own);
    }

    /// The words on a button and its caption are tapped like the button itself.
    void answers(const Text& text, Rect ink) {
        const engine::Control* owner = controlOf(text, ink);
        const Vec2 middle = middleOf(commonPart(inWindows(text, ink), wholeScreen()));
        if (!owner || !canBeTouched(*owner) || !isInView(text, middle)) return;
        if (!reaches(middle, *owner) || isInTheDark(middle)) add("deaf", text, "a tap there isn't for its button");
    }

    /// What lies over a text hides all of its letters or none.
    void legibility(const Text& text, const std::vector<Rect>& ink) {
        const Rect bounds = boundsOf(ink);
        for (const auto& [node, box] : surfaces_) {
            if (areaOf(commonPart(bounds, box)) == 0 || !staysOver(*node, text)) continue;
            const Rect shown = inWindows(*node, box);
            const auto hidden =
                std::ranges::count_if(ink, [&, front = node](Rect letter) { return covers(*front, shown, middleOf(letter)); });
            if (hidden > 0 && hidden < std::ssize(ink)) return add("covered", text, "by " + whereIs(*node));
        }
        if (const auto* list = listWhoseArrowCovers(text, ink)) add("covered", text, "by the arrow of " + whereIs(*list));
    }

    /// Of one that runs sideways: the others' lies on the rim of a row.
    static const engine::ScrollView* listWhoseArrowCovers(const Text& text, const std::vector<Rect>& ink) {
        using Edge = engine::ScrollView::Edge;
        for (const Node* around = text.parent(); around; around = around->parent()) {
            const auto* list = dynamic_cast<const engine::ScrollView*>(around);
            for (const Edge edge : {Edge::Left, Edge::Right}) {
                if (!list || !list->pointsOn(edge)) continue;
                const Rect arrow = boxOnScreen(*list, list->arrowAt(edge));
                if (std::ranges::any_of(ink, [&](Rect letter) { return arrow.contains(middleOf(letter)); })) return list;
            }
        }
        return nullptr;
    }

    void wholeness(Sprite& picture, Rect box, Rect shown) {
        constexpr float mostCut = 0.15f, mostHidden = 0.4f;  // a turban may hide a third of a portrait
        constexpr float whollyHidden = 0.99f;                // what nobody sees isn't missed
        const Vec2 loss = lossTo(inWindows(picture, box), picture, box);
        if (loss.x > box.w * mostCut || loss.y > box.h * mostCut) return add("cut", picture, picture.frame() + " by its frame");
        if (areaOf(shown) < areaOf(box) / 2) return;  // it is scrolled away
        const auto isUnder = [&](auto over) {
            return std::ranges::any_of(surfaces_, [&](const Surface& each) {
                return areaOf(commonPart(shown, each.box)) > areaOf(shown) / 4 && over(*each.node, picture);
            });
        };
        const auto passes = [](const Node& front, const Node& node) { return liesOver(front, node) && !staysOver(front, node); };
        if (isUnder(passes) || !isUnder(staysOver) || !judgedLooks_.insert(looksOf(picture)).second) return;
        const float hidden = hiddenShare(partOf(picture), picture, shown);
        if (hidden > mostHidden && hidden < whollyHidden)
            add("hidden", picture, fmt::format("{} for {:.0f} %", picture.frame(), 100 * hidden));
    }

    void tones(Text& text, const std::vector<Rect>& ink) {
        const std::string looks = looksOf(text);
        if (judgedLooks_.contains(looks)) return;
        const PlacedText& letters = lettersOf(text);
        std::map<uint16_t, std::vector<Rect>> areas;  // of the letters of one colour
        for (size_t i = 0; i < ink.size(); ++i) {
            const PlacedText::Glyph& glyph = letters.glyphs[i];
            const bool isPicture = glyph.font == engine::emojiFont();
            if (!isPicture && !hasClearEdge(letters.style, letters.inks[glyph.ink].top)) areas[glyph.ink].push_back(ink[i]);
        }
        if (areas.empty()) return;
        const Ground ground(partOf(text), text, boundsOf(ink));
        for (const auto& [tone, area] : areas) {
            const Colour colour = letters.inks[tone].top;
            const auto found = ground.contrast(colour, area);
            if (!found) continue;
            judgedLooks_.insert(looks);
            if (*found < readable) return add("faint", text, fmt::format("{:.1f} to 1 in {}", *found, hexOf(colour)));
        }
    }

    /// What is alone in its row of a frame stands in the middle, or so far beside it that it is meant.
    void balance(const Node& node, Rect own) {
        constexpr float unseen = 3, meant = 24;
        const Surface* frame = nullptr;
        for (const Surface& each : surfaces_)
            if (!isWithin(*each.node, node) && isDrawnAfter(node, *each.node) && liesIn(own, each.box) &&
                (!frame || isDrawnAfter(*each.node, *frame->node)))
                frame = &each;
        if (!frame || frame->box.w >= wholeScreen().w) return;
        const float aside = std::abs(middleOf(own).x - middleOf(frame->box).x);
        if (aside <= unseen || aside >= meant) return;
        const Rect row{frame->box.x, own.y + own.h / 3, frame->box.w, own.h / 3};
        const auto sharesRow = [&](const Node& other, Rect box) {
            return !isWithin(other, node) && !isWithin(node, other) && areaOf(commonPart(row, box)) > 0 && !liesIn(own, box) &&
                   !liesIn(frame->box, box);
        };
        const bool isAlone = std::ranges::none_of(surfaces_, [&](const Surface& each) { return sharesRow(*each.node, each.box); }) &&
                             std::ranges::none_of(texts_, [&](const Inked& each) { return sharesRow(*each.text, each.bounds); });
        if (isAlone) add("aside", node, fmt::format("by {:.0f} from the middle of {}", aside, whereIs(*frame->node)));
    }

    /// Where a picture is empty, a tap is for what one sees behind it.
    void modesty(Sprite& picture, Rect shown) {
        constexpr int grid = 6;
        if (engine::touchMode(picture) != engine::Touch::Swallow || !engine::answersTouches(picture) || isLarge(shown)) return;
        for (int i = 0; i < grid * grid; ++i) {
            const Vec2 at{shown.x + shown.w * (float(i % grid) + 0.5f) / grid, shown.y + shown.h * (float(i / grid) + 0.5f) / grid};
            if (engine::alphaAt(picture, at) > 0) continue;
            const std::vector<Node*> hits = engine::input::nodesAt(at);
            if (hits.empty() || hits.front() != &picture) continue;
            for (const auto& [node, box] : surfaces_)
                if (node != &picture && !isWithin(*node, picture) && !isWithin(picture, *node) && engine::answersTouches(*node) &&
                    !isLarge(box) && covers(*node, box, at))
                    return add("greedy", picture, "takes taps on " + whereIs(*node));
        }
    }

    static bool touch(const Inked& a, const Inked& b) {
        if (areaOf(commonPart(a.bounds, b.bounds)) == 0) return false;
        for (const Rect& one : a.letters)
            for (const Rect& other : b.letters)
                if (const Rect part = commonPart(one, other); part.w > 1 && part.h > 1) return true;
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
        if (!front || isWithin(button, *front) || mayCover(*front, button) || liesIn(boxOf(*front), boxOf(button))) return nullptr;
        const bool isShield = !dynamic_cast<const Button*>(front) && liesIn(wholeScreen(), boxOf(*front));  // a step of the screen itself
        return isShield ? nullptr : front;
    }

    /// What drops down belongs to its screen: it doesn't lie over a later one.
    static bool mayCover(const Node& front, const Node& node) {
        return isMeantToOverlap(front) && (isWithin(front, screenOf(node)) || isDrawnAfter(screenOf(front), screenOf(node)));
    }

    /// A small one on a large one is a row with its button.
    const Node* buttonAcross(const Button& button) const {
        const Rect own = inWindows(button, boxOf(button));
        for (const Button* other : buttons_) {
            if (other->frame().empty() || isWithin(button, *other)) continue;
            const Rect box = inWindows(*other, boxOf(*other));
            const float smaller = std::min(areaOf(own), areaOf(box)), larger = std::max(areaOf(own), areaOf(box));
            const bool isRow = (liesIn(own, box) || liesIn(box, own)) && smaller < larger / 2;
            if (!isRow && areaOf(commonPart(own, box)) > smaller * buttonLoss) return other;
        }
        return nullptr;
    }

    const Node* pictureOver(const Button& button) const {
        for (const auto& [node, box] : surfaces_)
            if (dynamic_cast<Sprite*>(node) && liesIn(boxOf(button), inWindows(*node, box)) && liesOver(*node, button) &&
                covers(*node, box, middleOf(button)))
                return node;
        return nullptr;
    }

    static bool covers(Node& node, Rect box, Vec2 at) {
        constexpr float opaque = 0.95f;
        return box.contains(at) && engine::alphaAt(node, at) > opaque;
    }

    static bool liesOver(const Node& front, const Node& node) {
        return !isWithin(front, node) && isDrawnAfter(front, node) && !isMeantToOverlap(front);
    }

    /// It can't be scrolled out from under it.
    static bool staysOver(const Node& front, const Node& node) {
        return scrollsAround(front) == scrollsAround(node) && liesOver(front, node);
    }

    Node& partOf(const Node& node) const {
        return **std::ranges::find_if(parts_, [&](const Node* part) { return isWithin(node, *part); });
    }

    void add(std::string kind, const Node& node, const std::string& detail) {
        const std::string words = textOf(node);
        flaws.push_back({std::move(kind), whereIs(node), Words(words.empty() ? detail : fmt::format("\"{}\" {}", words, detail)).rest()});
    }

    std::set<std::string>& judgedLooks_;
    const bool isForDevelopers_ = dynamic_cast<developerPanel*>(VeskDCurrentTopPanelFromManager());
    const std::vector<Node*> parts_ = judgedParts();
    std::vector<Surface> surfaces_;
    std::vector<Inked> inked_, texts_;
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

}  // namespace

std::string whereIs(const Node& node) {
    std::string name = nameOf(node.parent() && dynamic_cast<const Button*>(node.parent()) && node.name == "title" ? *node.parent() : node);
    std::ranges::replace(name, ' ', '_');
    return name;
}

std::string describe(const Flaw& flaw) {
    std::string text = Words(fmt::format("{} {} {}", flaw.kind, flaw.where, flaw.detail)).rest();
    std::ranges::replace_if(
        text, [](char letter) { return letter == '\n' || letter == '\t'; }, ' ');
    return text;
}

std::vector<Flaw> flawsOfScreen(std::set<std::string>& judgedLooks) {
    const auto isAny = [](const Node&) { return true; };
    std::unordered_map<const Node*, engine::Vec4> before;
    for (const Node* node : seenIn(judgedParts(), isAny)) before[node] = stanceOf(*node);
    engine::step();

    const Unveiled unveiled;
    std::vector<Node*> standing = seenIn(judgedParts(), isAny);
    std::erase_if(standing, [&](Node* node) { return !before.contains(node) || before[node] != stanceOf(*node) || isScrolledAway(*node); });
    Judge judge(standing, judgedLooks);
    basePanel* top = VeskDCurrentTopPanelFromManager();
    for (const Node* node : seenIn({top ? &top->node() : &engine::scene()}, isAny))  // the signs in city and map too
        if (const auto* text = dynamic_cast<const Text*>(node)) judge.wording(*text);
    for (Node* node : standing) judge.place(*node);
    addMissing(judge.flaws);
    return judge.flaws;
}
}  // namespace play
