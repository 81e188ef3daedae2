#include <gtest/gtest.h>
#include <hb.h>

#include <glm/geometric.hpp>
#include <random>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/text/fontFiles.h"
#include "engine/text/language.h"
#include "engine/text/placedText.h"
#include "engine/text/unicode.h"

namespace engine {
namespace {
/// The rectangle that its letters cover, as they go to the screen. They stand at whole pixels, else they would be blurred.
Rect inked(const TextLayout& layout) {
    Vec2 low(1e9f), high(-1e9f);
    for (const auto& batch : static_cast<const PlacedText&>(layout).drawn(pixelsPerPoint()))
        for (const Canvas::Vertex& vertex : batch.vertices) {
            low = glm::min(low, vertex.at), high = glm::max(high, vertex.at);
            const Vec2 pixel = vertex.at * pixelsPerPoint();
            EXPECT_LT(glm::length(pixel - glm::round(pixel)), 0.01f);
        }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

std::string mixedLine(std::mt19937& random) {
    static constexpr const char* words[] = {"الحقيبة", "القصر", "يختصر",    "وقت", "البناء،", "speed",   "Level", "up!", "加速", "你好",
                                            "한국어",  "🔥",     "👍🏽", "24",  "-5",      "(10,20)", "100%",  "<b>", "لا",   "سالم"};
    std::string line;
    for (int i = std::uniform_int_distribution(1, 12)(random); i > 0; --i)
        line += std::string(line.empty() ? "" : " ") + words[std::uniform_int_distribution<size_t>(0, std::size(words) - 1)(random)];
    return line;
}

TEST(Text, IsDrawnAsMeasured) {
    Stage stage;
    std::mt19937 random(7);
    for (int i = 0; i < 500; ++i) {
        setLanguage(i % 2 ? "ar" : "en");
        const std::string line = mixedLine(random);
        const TextStyle style{.size = float(14 + i % 12), .bold = i % 3 == 0};
        for (const float width : {0.f, 160.f}) {
            const Fit fit = width > 0 ? Fit::Wrap : Fit::Natural;
            const auto measured = layoutText(line, style, {width, 0}, fit);
            Text& text = stage.root().add(create<Text>());
            text.setText(line);
            text.setStyle(style);
            text.setFit(fit, {width, 0});
            ASSERT_EQ(text.drawnSize(), measured->size()) << line;
            ASSERT_EQ(text.size().h, measured->size().h) << line;

            const Rect ink = inked(text.layout());
            const float near = style.size * 0.25f;  // letters keep some distance from each other, and lean over a little
            ASSERT_NEAR(ink.x, 0, near) << line;
            ASSERT_NEAR(ink.x + ink.w, measured->size().w, near) << line;
            ASSERT_GT(ink.y, -near) << line;
            ASSERT_LT(ink.y + ink.h, measured->size().h + near) << line;
            if (width > 0) ASSERT_GT(ink.y, -1.f) << "a clip at its edge would take the dots: " << line;
            if (width > 0) ASSERT_LE(measured->size().w, width + 0.1f) << line;
            text.remove();
        }
    }
    setLanguage("ar");
}

/// Most of them are placed without a look at their curves.
TEST(Text, HasRoomForTheInkOfEveryLetter) {
    constexpr float smoothing = 0.01f;
    for (char32_t letter = 0x21; letter < 0xd7a4; letter += letter < 0x3400 ? 1 : 7) {
        const FontId font = fontFor(letter, FontFamily::BodyBold);
        if (font == emojiFont() || !fontHas(font, letter)) continue;
        for (const ShapedWord::Glyph& glyph : shapeWord(font, {&letter, 1}, false)->glyphs) {
            const Rect room = glyphInk(font, glyph.id);
            const FontFile& file = fontFile(font);
            hb_glyph_extents_t ink{};
            hb_font_get_glyph_extents(file.font, glyph.id, &ink);
            EXPECT_LE(room.x - smoothing, float(ink.x_bearing) / file.perEm) << std::hex << uint32_t(letter);
            EXPECT_LE(room.y - smoothing, float(ink.y_bearing + ink.height) / file.perEm) << std::hex << uint32_t(letter);
            EXPECT_GE(room.x + room.w + smoothing, float(ink.x_bearing + ink.width) / file.perEm) << std::hex << uint32_t(letter);
            EXPECT_GE(room.y + room.h + smoothing, float(ink.y_bearing) / file.perEm) << std::hex << uint32_t(letter);
        }
    }
}

TEST(Text, ShowsWhatPlayersTypeAsTheyTypedIt) {
    Stage stage;
    Text& text = stage.root().add(create<Text>());
    for (const std::string name : {"<b>Boss</b>", "&lt;", "<font color=\"#ff0000\">x</font>", "a < b > c"}) {
        text.setText(name);
        EXPECT_EQ(text.layout().plain(), name);
        const auto asLetters = layoutText(Markup::span(name, {.colour = Colour::hex(0xffd98a)}), {});
        EXPECT_EQ(asLetters->size(), text.drawnSize());
        EXPECT_EQ(asLetters->plain(), name);
    }
    text.setText("broken \xff");
    EXPECT_EQ(text.text(), "???");
}

TEST(Text, ReadsTheTagsOfOurOwnTexts) {
    const Markup text = Markup::fromTags(
        "a<font color=\"#ffc864\" size=\"24.9\" >b<u>c</u></font ><unknown x=\"1\">d</unknown> <3 &lt;i&gt;<click name = \"posXY\" "
        "custom=\"x:1\" >e</click>");
    EXPECT_EQ(text.plain(), "abcd <3 <i>e");
    const auto piece = [&](std::string_view letter) {
        for (const auto& piece : text.pieces())
            if (piece.text == letter) return piece.style;
        return SpanStyle{};
    };
    EXPECT_EQ(piece("b").colour, Colour::hex(0xffc864));
    EXPECT_FLOAT_EQ(piece("b").size, 24.9f);
    EXPECT_TRUE(piece("c").underline && piece("c").colour);
    EXPECT_FALSE(piece("b").underline || piece("d").colour);
    EXPECT_EQ(piece("e").link, "posXY");
    EXPECT_EQ(piece("e").custom, "x:1");
}

TEST(Text, AFaceChangesTheLettersOfItsPart) {
    const auto widthOf = [](const char* tags) { return layoutText(Markup::fromTags(tags), TextStyle{.size = 30})->size().w; };
    EXPECT_NE(widthOf("<font face=\"heading\">Oasis</font>"), widthOf("Oasis"));
    EXPECT_EQ(widthOf("<font face=\"unknown\">Oasis</font>"), widthOf("Oasis"));
}

TEST(Text, LinksAreHitInBothDirections) {
    for (const char* language : {"ar", "en"}) {
        Stage stage(960, language);
        Text& text = stage.root().add(create<Text>());
        text.setPosition({320, 480});
        text.setFit(Fit::Wrap, {300, 200});
        text.setMarkup("هاجم سالم القصر عند " + Markup::span("(10,20) بجانب the old gate", {.link = "posXY", .custom = "x:10,y:20"}) +
                       " ثم عاد home");
        const auto& links = static_cast<const PlacedText&>(text.layout()).links;
        ASSERT_GE(links.size(), 2u) << "the link goes on in the second line";
        int hits = 0;
        for (float y = 1; y < text.size().h; y += 2)
            for (float x = 1; x < text.size().w; x += 2) {
                const auto found = text.hit(text.toWorld({x, y}));
                if (!found) continue;
                ++hits;
                EXPECT_TRUE(found->link && found->name == "posXY" && found->custom == "x:10,y:20");
                EXPECT_TRUE(found->rect.contains({x, y}));
            }
        float area = 0;
        for (const TextHit& link : links) area += link.rect.w * link.rect.h;
        EXPECT_NEAR(float(hits) * 4, area, area * 0.1f);
    }
}

TEST(Text, OrdersNumbersAndSignsForTheReader) {
    Stage stage;
    // The letters from left to right, told by where each stands: a text is ordered alike wherever a sign belongs to its number.
    const auto leftmost = [](const std::string& text) {
        const auto& glyphs = static_cast<const PlacedText&>(*layoutText(text, {})).glyphs;
        return std::min_element(glyphs.begin(), glyphs.end(), [](const auto& a, const auto& b) { return a.x < b.x; })->id;
    };
    EXPECT_EQ(leftmost("قصر -5"), leftmost("-"));
    EXPECT_EQ(leftmost("قصر 50%"), leftmost("5"));
    EXPECT_EQ(leftmost("قصر #12"), leftmost("#"));
    EXPECT_EQ(leftmost("3 / 10"), leftmost("3"));
    EXPECT_EQ(leftmost("قصر 3 / 10"), leftmost("3"));
    EXPECT_EQ(leftmost("/20"), leftmost("2"));
    EXPECT_EQ(leftmost("5 → 6"), leftmost("6"));
    EXPECT_EQ(leftmost("Hello!"), leftmost("H")) << "a foreign text keeps its own direction";
    EXPECT_NE(leftmost("Hello قصر!"), leftmost("H")) << "a mixed one takes the language's";
}

TEST(Text, FitsItsBox) {
    Stage stage;
    const std::string lengthy = "استخدام الكل في المبنى الآن Speed up every building now";
    struct Case {
        Fit fit;
        Size box;
        int lines;
    };
    for (const auto& [fit, box, lines] : {Case{Fit::Shrink, {300, 30}, 1}, Case{Fit::Shrink, {120, 60}, 0}, Case{Fit::Shrink, {40, 16}, 1},
                                          Case{Fit::Ellipsis, {100, 30}, 1}}) {
        const auto fitted = layoutText(lengthy, {.size = 24}, box, fit);
        EXPECT_LE(fitted->size().w, box.w + 0.1f);
        EXPECT_LE(fitted->size().h, fit == Fit::Shrink ? box.h + 4 : 33);
        if (lines) EXPECT_EQ(fitted->lines(), lines);
        EXPECT_EQ(fitted->plain(), lengthy);
        for (const auto& glyph : static_cast<const PlacedText&>(*fitted).glyphs) EXPECT_GE(glyph.size, 13 - 0.01f);
    }
    Text& text = stage.root().add(create<Text>());
    text.setFit(Fit::Shrink, {100, 30});
    text.setText(lengthy);
    EXPECT_LT(text.drawnSize().h, 26);
    text.setText("الكل");
    EXPECT_FLOAT_EQ(text.drawnSize().h, 27) << "a new text starts from the full size";
}

TEST(Text, WrapsThenShrinksThenEndsInDotsWithoutBeingAsked) {
    Stage stage(960, "en");
    Text& text = stage.root().add(create<Text>());
    text.setText("The city is yours again, my lord. Now let us build it up higher than it ever was before.");
    const auto letterSize = [&] { return static_cast<const PlacedText&>(text.layout()).glyphs.front().size; };
    EXPECT_LE(text.size().w, 616) << "without a box it keeps to the screen";
    EXPECT_FALSE(static_cast<const PlacedText&>(text.layout()).isCut);
    text.setSize({300, 120});
    EXPECT_EQ(letterSize(), 20);
    text.setSize({300, 60});
    EXPECT_LT(letterSize(), 20);
    EXPECT_FALSE(static_cast<const PlacedText&>(text.layout()).isCut);
    text.setSize({300, 20});
    EXPECT_FLOAT_EQ(letterSize(), 13);
    EXPECT_TRUE(static_cast<const PlacedText&>(text.layout()).isCut);
}

TEST(Text, PartsANameThatNoLineHolds) {
    Stage stage;
    for (const char* name : {"[WWW] WWWWWWWWWWWWWWWWWWWW", "[WWW] سسسسسسسسسسسسسسسصصصصص"})
        for (const float least : {13, 17})
            for (float width = 80; width < 130; width += 3) {
                const auto placed = layoutText(name, {.size = 20, .least = least}, {width, 160}, Fit::Shrink);
                EXPECT_FALSE(static_cast<const PlacedText&>(*placed).isCut);
                EXPECT_LE(placed->size().w, width + 0.1f);
                std::vector<int> letters(size_t(placed->lines()));  // of each line, from the last to the first
                for (const auto& glyph : static_cast<const PlacedText&>(*placed).glyphs) {
                    EXPECT_GE(glyph.size, least);
                    ++letters[size_t(glyph.y / placed->size().h * float(letters.size()))];
                }
                EXPECT_GT(*std::min_element(letters.begin() + 1, letters.end()), 1) << name << " in " << width;
            }
}

TEST(Text, BreaksNoWordThatSmallerLettersKeepWhole) {
    Stage stage;
    const auto letters = [](float width, bool byPlayer) {
        const auto placed = layoutText("دور المجموعات", {.size = 19, .byPlayer = byPlayer}, {width, 0}, Fit::Wrap);
        return std::pair(placed->lines(), static_cast<const PlacedText&>(*placed).glyphs.front().size);
    };
    EXPECT_EQ(letters(120, false), std::pair(1, 19.f));
    const auto [lines, size] = letters(86, false);
    EXPECT_EQ(lines, 2);
    EXPECT_LT(size, 19);
    EXPECT_EQ(letters(86, true), std::pair(3, 19.f)) << "what a player wrote keeps its size";
}

/// A word without an end is shaped in pieces, which neither its lines nor the caret may show.
TEST(Text, FillsItsLinesWithALongWord) {
    Stage stage;
    constexpr float width = 300;
    constexpr size_t letters = 5000;
    for (const std::string letter : {"a", "م"}) {
        std::string word;
        while (word.size() < letters * letter.size()) word += letter;
        const TextStyle style{.size = 20, .byPlayer = true};
        const std::vector<Rect> carets = caretPlaces(word, style, width);
        ASSERT_EQ(carets.size(), letters + 1);
        std::map<float, std::pair<float, float>> lines;  // how far the letters of each reach
        for (const Rect& caret : carets) {
            auto& [from, to] = lines.try_emplace(caret.y, caret.x, caret.x).first->second;
            from = std::min(from, caret.x), to = std::max(to, caret.x);
        }
        EXPECT_EQ(layoutText(word, style, {width, 0}, Fit::Wrap)->lines(), int(lines.size()));
        lines.erase(lines.begin());  // the last one
        for (const auto& [y, reach] : lines) EXPECT_GT(reach.second - reach.first, width - 2 * style.size) << letter << " at " << y;
    }
}

/// Their first letter would turn the whole line.
TEST(Text, BeginsAtItsLanguagesSideAlsoWithAForeignName) {
    Stage stage;
    const std::tuple<const char*, std::string, bool> lines[] = {{"en", "سهم البادية held!", false},
                                                                {"en", "Who helped سهم البادية?", false},
                                                                {"ar", "Tariq صمد اليوم", true},
                                                                {"ar", "👋 هلا Tariq", true}};
    for (const auto& [language, words, leftwards] : lines) {
        const auto carets = caretPlaces(beginningIn(language, words), {.byPlayer = true}, 0);
        EXPECT_EQ(carets.front().x > carets.back().x, leftwards) << words;
    }
    const auto called = caretPlaces("@\u2068ياسر\u2069 2700 gold", {.byPlayer = true}, 0);  // a name that keeps to itself turns nothing
    EXPECT_LT(called.front().x, called.back().x);
}

TEST(Text, EndsALineOnlyWhereAReaderWould) {
    for (const std::u32string_view marked :
         {U"Speed-up: |1 hour ×29", U"the |quarter-|finals", U"500 |lords |on |2025-06-15", U"Lina's |city |(K:1 X:304 Y:300)"}) {
        std::u32string text, found;
        for (const char32_t c : marked)
            if (c != '|') text += c;
        for (size_t i = 0; i < text.size(); ++i) {
            if (mayBreakBefore(text, i)) found += '|';
            found += text[i];
        }
        EXPECT_EQ(toUtf8(found), toUtf8(marked));
    }
}

TEST(Text, KeepsATagInFrontOfItsName) {
    Stage stage(960, "ar");
    const auto tagIsLeftOf = [](const char* name) {
        const auto line = layoutText("هاجمك " + Markup::span("[ABC]", {.link = "tag"}) + " " + Markup::span(name, {.link = "name"}), {});
        return line->marks().front().name == "tag";
    };
    EXPECT_TRUE(tagIsLeftOf("Sami"));
    EXPECT_FALSE(tagIsLeftOf("سالم"));
}

TEST(Text, ANameStaysBesideItsTagWhereOneLineHoldsBoth) {
    Stage stage;
    const Markup tag = Markup::span("[ABC]", {.link = "tag"}), name = Markup::span("Lina", {.link = "name"});
    const float both = layoutText("[ABC] Lina", {})->size().w;
    for (const auto& [before, room, isWhole] :
         {std::tuple("Lost to ", both + 20, true), {"", both + 1, true}, {"", both - 5, false}, {"By ", both - 5, false}}) {
        const auto text = layoutText(before + tag + " " + name, {}, {room, 0}, Fit::Wrap);
        EXPECT_EQ(text->lines(), isWhole && !*before ? 1 : 2);
        EXPECT_EQ(text->marks().front().rect.y == text->marks().back().rect.y, isWhole) << before << room;
    }
}

TEST(Text, HoldsPicturesInItsLines) {
    Stage stage;
    Text& text = stage.root().add(create<Text>());
    text.setMarkup("قبل " + Markup::box({.images = {"icon_gold"}, .name = "gold", .size = {20, 30}}) +
                   Markup::fromTags("<replace param=\"icon_chat\" name=\"sys\" width=\"40\" height=\"40\" custom=\"Sprite\" "
                                    "scale=\"0.500000\" offsetcx = \"3\" ></replace>"));
    auto* gold = text.find<Sprite>("gold");
    auto* sys = text.find<Sprite>("sys");
    ASSERT_TRUE(gold && sys);
    EXPECT_EQ(gold->frame(), "icon_gold");
    EXPECT_NEAR(gold->box().w, 20, 0.01);
    EXPECT_NEAR(gold->box().h, 30, 0.01);
    EXPECT_FLOAT_EQ(sys->scale().x, 0.5f);
    EXPECT_GT(gold->position().x, sys->position().x) << "right to left";
    EXPECT_GE(text.size().h, 40);
    EXPECT_EQ(text.hit(text.toWorld(gold->position())).value_or(TextHit{}).name, "gold");

    const Ref<const TextLayout> kept = &text.layout();
    text.setText("سطر");
    EXPECT_FALSE(text.find("gold"));
    text.show(kept);
    EXPECT_TRUE(text.find("gold"));
    const Ref<Node> copy = text.clone();
    EXPECT_EQ(copy->children().size(), 2u);
    static_cast<Text&>(*copy).setText("سطر");
    EXPECT_TRUE(copy->children().empty());
}
}  // namespace
}  // namespace engine
