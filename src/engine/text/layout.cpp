#include <fribidi.h>

#include "engine/text/language.h"
#include "engine/text/placedText.h"
#include "engine/text/unicode.h"

namespace engine {
namespace {
// In parts of the size. Capitals and digits stand in the middle of a line.
constexpr float lineHeight = 1.35f, middle = 0.355f, underlineAt = -0.14f, strikeAt = 0.3f;
constexpr float slack = 0.15f;  // what the outer edges of a text may miss in a box: letters seldom reach them
constexpr float sizeStep = 0.5f, unlimited = 1e9f;
constexpr float oneLineIsWorth = 0.8f;  // a text that has to shrink rather stands in one line than up to so much larger in two
constexpr char32_t boxLetter = 0xfffc;

/// Numbers drawn as art.
struct DigitFont {
    std::string_view name;
    Colour top, bottom, edge;
    float outline;   // in parts of the size
    float size = 0;  // 0: the style's
    Size cell;       // of every character
};
constexpr std::array<DigitFont, 4> digitFonts{{
    {"default", Colour::hex(0xffffff), Colour::hex(0xfff3d6), Colour::hex(0x150d2e), 0.09f},
    {"gold", Colour::hex(0xffedb0), Colour::hex(0xf4b845), Colour::hex(0x5a2410), 0.1f},
    {"title", Colour::hex(0xffffff), Colour::hex(0xffd98a), Colour::hex(0x74143f), 0.11f},
    {"board", Colour::hex(0xffedb0), Colour::hex(0xf4b845), Colour::hex(0x150d2e), 0.06f, 38, {35, 46}},
}};

const DigitFont* digitFont(std::string_view name) {
    const auto found = std::find_if(digitFonts.begin(), digitFonts.end(), [&](const DigitFont& font) { return font.name == name; });
    return found == digitFonts.end() ? nullptr : &*found;
}

/// A colour, outline or size of the caller's own wins.
TextStyle withDigits(TextStyle style, const DigitFont& font) {
    if (font.size > 0) style.size = font.size;
    if (style.outline == 0) style.outline = font.outline * style.size, style.outlineColour = font.edge;
    if (style.colour == Colour{} && !style.lower) style.colour = font.top, style.lower = font.bottom;
    return style;
}

/// Letters of one look that stay together: a part of a word, some blanks, a box, or the end of a paragraph.
struct Run {
    enum Kind : uint8_t { Word, Blank, Box, End } kind = Word;
    uint32_t from = 0, to = 0, piece = 0;
    FriBidiLevel level = 0;
    FontId font = 0;
    bool breaks = false;  // a line may end before it
    bool clings = false;  // but rather ends earlier
    bool goesOn = false;  // the word before it is too long to be shaped in one piece
    std::shared_ptr<const ShapedWord> word;
    float size = 0, width = 0;
};

struct Line {
    size_t from, to;        // runs
    float width, up, down;  // up, down: from the base line
};

/// What belongs to a number stays with it: "-5", "#12", "50%" and "3 / 10" look the same in every text.
void joinNumbers(std::u32string_view text, std::span<FriBidiCharType> types) {
    const auto digit = [&](size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; };
    for (size_t i = 0; i < text.size(); ++i) {
        const bool before = (text[i] == '+' || text[i] == '-' || text[i] == 0x2212 || text[i] == '#') && digit(i + 1) &&
                            (i == 0 || !FRIBIDI_IS_STRONG(types[i - 1]));
        const bool after = text[i] == '%' && i > 0 && digit(i - 1);
        if (before || after) types[i] = FRIBIDI_TYPE_EN;
        if (text[i] != '/') continue;
        const size_t last = text.find_last_not_of(' ', i - 1), next = text.find_first_not_of(' ', i + 1);
        if (i > 0 && digit(last) && digit(next))
            std::fill(types.begin() + ptrdiff_t(last), types.begin() + ptrdiff_t(next), FRIBIDI_TYPE_EN);
    }
}

/// "[ABC] Sami" is one Latin name, also among Arabic words: its tag stays in front of it.
void joinTags(std::u32string_view text, std::span<FriBidiCharType> types) {
    constexpr size_t longestTag = 8;
    for (size_t open = text.find('['); open != text.npos; open = text.find('[', open + 1)) {
        const size_t length = text.substr(open, longestTag + 2).find(']'), close = open + length;
        if (length == text.npos) continue;
        const size_t name = text.find_first_not_of(' ', close + 1);
        if (name == text.npos || types[name] != FRIBIDI_TYPE_LTR) continue;
        const auto tag = types.subspan(open, name - open);
        if (std::ranges::none_of(tag, [](FriBidiCharType type) { return FRIBIDI_IS_RTL(type); })) std::ranges::fill(tag, FRIBIDI_TYPE_LTR);
    }
}

/// A name that stays beside its tag, as long as one line holds both.
bool followsTag(std::u32string_view text, size_t name) { return name > 1 && text[name - 1] == ' ' && text[name - 2] == ']'; }

/// Whether the paragraph reads from right to left: as the language does, unless it has no letter of that direction at all. A player's reads
/// as it begins, whichever letters the name of whom he calls has.
bool readsLeftwards(std::span<const FriBidiCharType> types, bool byPlayer) {
    std::optional<bool> first;
    int isolates = 0;
    for (const FriBidiCharType type : types) {
        if (FRIBIDI_IS_ISOLATE(type)) isolates += type == FRIBIDI_TYPE_PDI ? -1 : 1;
        if (!FRIBIDI_IS_STRONG(type) || FRIBIDI_IS_EXPLICIT(type)) continue;
        const bool leftwards = FRIBIDI_IS_RTL(type);
        if (!first) first = leftwards;
        if (byPlayer ? isolates == 0 : leftwards == readsRightToLeft()) return leftwards;
    }
    return first.value_or(readsRightToLeft());
}

/// A text cut into runs, from which lines are made at any width and scale.
class Typesetter {
public:
    Typesetter(const Markup& text, const TextStyle& style) : pieces_(text.pieces()), style_(style), digits_(digitFont(style.font)) {
        if (digits_) style_ = withDigits(style, *digits_);
        for (uint32_t i = 0; i < pieces_.size(); ++i) {
            if (pieces_[i].box) add(boxLetter, i);
            else
                for (const char32_t c : toUtf32(pieces_[i].text)) add(c, i);
        }
        for (size_t from = 0; from <= text_.size();) {
            const size_t end = std::min(text_.find('\n', from), text_.size());
            if (end > from) addParagraph(from, end);
            if (end < text_.size()) runs_.push_back({.kind = Run::End, .from = uint32_t(end), .to = uint32_t(end + 1)});
            from = end + 1;
        }
    }

    enum class Words { Whole, Cut, Filling };  // one that is wider than a line goes on in the next; filling, it begins beside others

    /// Nothing where a word would have to be cut, unless it may.
    std::optional<std::vector<Line>> lines(float width, float scale, Words words = Words::Cut) {
        std::vector<Line> lines;
        const float room = width / scale + 0.01f;
        size_t start = 0, lastBreak = 0;
        float x = 0;
        const auto end = [&](size_t to, size_t next) {
            lines.push_back(measured(start, to, scale, to == next ? 0 : room));
            start = lastBreak = next;
            x = 0;
        };
        for (size_t i = 0; i < runs_.size();) {
            const Run& run = runs_[i];
            if (run.kind == Run::End) {
                end(i, i + 1);
                ++i;
                continue;
            }
            if (run.breaks && i > start && !(run.clings && lastBreak > start && widthOf(lastBreak, i) + unbrokenFrom(i) <= room))
                lastBreak = i;
            if (run.kind != Run::Blank && x + run.width > room) {
                if (lastBreak == start && words == Words::Whole) return {};
                if (words == Words::Filling && unbrokenFrom(lastBreak) > room) {
                    if (run.kind == Run::Word && cut(i, room - x, i == start)) continue;
                    if (i > start) {
                        end(i, i);
                        continue;
                    }
                }
                if (lastBreak > start) {
                    i = lastBreak;
                    end(i, i);
                    continue;
                }
                if (i > start) {
                    if (run.goesOn && cut(i, room - x, false)) continue;
                    end(i, i);
                    continue;
                }
                if (run.kind == Run::Word && cut(i, room, true)) continue;
            }
            x += runs_[i].width;
            ++i;
        }
        lines.push_back(measured(start, runs_.size(), scale, room));
        return lines;
    }

    /// The same for a text that is as high as it needs: Arabic dots and marks reach beyond the usual line, and a clip would cut them off.
    std::vector<Line> linesWithAllInk(float width, float scale = 1) {
        std::vector<Line> all = *lines(width, scale);
        Line &first = all.front(), &last = all.back();
        first.up = std::max(first.up, reach(first, &ShapedWord::rise) * scale);
        last.down = std::max(last.down, reach(last, &ShapedWord::depth) * scale);
        return all;
    }

    float height(const std::vector<Line>& lines) const {
        float height = style_.lineGap * float(lines.size() - 1);
        for (const Line& line : lines) height += line.up + line.down;
        return height;
    }

    Ref<PlacedText> place(const std::vector<Line>& lines, float scale) const {
        const Ref<PlacedText> placed = create<PlacedText>();
        PlacedText& to = *placed;
        to.style = style_;
        to.style.outline = std::max(style_.outline * scale, std::min(style_.outline, 1.f));  // small letters need it most
        to.lines_ = text_.empty() ? 0 : int(lines.size());
        for (const Line& line : lines) to.size_.w = std::max(to.size_.w, line.width);
        to.size_.h = height(lines);
        for (const Markup::Piece& piece : pieces_) {
            const Colour colour = piece.style.colour.value_or(style_.colour);
            to.inks.push_back({colour, piece.style.colour ? colour : style_.lower.value_or(colour), style_.italic || piece.style.italic});
        }
        float top = to.size_.h;
        for (const Line& line : lines) {
            placeLine(to, line, alignedStart(style_.align, to.size_.w - line.width), top - line.up, scale);
            top -= line.up + line.down + style_.lineGap;
        }
        return placed;
    }

    /// Beside the letter before it, so that it follows what was typed; at the beginning of a line beside the one after it.
    std::vector<Rect> carets(const std::vector<Line>& lines) const {
        const auto begins = [&](size_t line) {
            return line < lines.size() && lines[line].from < runs_.size() ? runs_[lines[line].from].from : uint32_t(text_.size());
        };
        std::vector<Edges> edges(text_.size() + 1);  // the last one begins an empty line
        float widest = 0;
        for (size_t i = 0; i < lines.size(); ++i) {
            findEdges(lines[i], std::span(edges).subspan(begins(i), begins(i + 1) - begins(i)), begins(i));
            widest = std::max(widest, lines[i].width);
        }
        std::vector<Rect> places;
        size_t at = 0;
        float top = height(lines);
        for (uint32_t i = 0; i <= text_.size(); ++i) {
            const bool behind = i > 0 && text_[i - 1] != '\n';
            for (; at + 1 < lines.size() && begins(at + 1) <= i - behind; ++at) top -= lines[at].up + lines[at].down + style_.lineGap;
            const Line& line = lines[at];
            const float start = alignedStart(style_.align, widest - line.width);
            places.push_back({start + (behind ? edges[i - 1].end : edges[i].begin), top - line.up - line.down, 0, line.up + line.down});
        }
        return places;
    }

    float size() const { return style_.size; }
    const std::u32string& text() const { return text_; }

private:
    void add(char32_t c, uint32_t piece) {
        if (c == '\r') return;
        text_ += c == '\t' ? U' ' : c == 0x2028 || c == 0x2029 ? U'\n' : c;
        piece_.push_back(piece);
    }

    void addParagraph(size_t from, size_t end) {
        const std::u32string_view text = std::u32string_view(text_).substr(from, end - from);
        const auto length = FriBidiStrIndex(text.size());
        const auto* letters = reinterpret_cast<const FriBidiChar*>(text.data());
        std::vector<FriBidiCharType> types(text.size());
        std::vector<FriBidiBracketType> brackets(text.size());
        std::vector<FriBidiLevel> levels(text.size());
        fribidi_get_bidi_types(letters, length, types.data());
        joinNumbers(text, types);
        joinTags(text, types);
        fribidi_get_bracket_types(letters, length, types.data(), brackets.data());
        FriBidiParType base = readsLeftwards(types, style_.byPlayer) ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR;
        std::ignore = fribidi_get_par_embedding_levels_ex(types.data(), brackets.data(), length, &base, levels.data());

        for (size_t i = 0; i < text.size(); ++i)
            if (text[i] == U'→' && levels[i] & 1) text_[from + i] = U'←';  // it means "becomes", so it points onwards

        constexpr size_t longestRun = 100;  // cutting it costs as much as it is long
        const size_t first = runs_.size();
        std::optional<FontId> font;
        FontFamily family = FontFamily::Body;
        for (size_t i = 0, next = 0; i < text.size(); i = next) {
            next = letterEnd(text, i);
            const uint32_t piece = piece_[from + i];
            const Run::Kind kind = text[i] == boxLetter && pieces_[piece].box ? Run::Box : isBlank(text[i]) ? Run::Blank : Run::Word;
            if (familyOf(piece) != family) font.reset();
            family = familyOf(piece);
            font = fontOf(text.substr(i, next - i), types[i], family, font);
            const bool breaks = mayBreakBefore(text, i);
            const Run* last = runs_.size() > first ? &runs_.back() : nullptr;
            const bool continues = last && !breaks && !digits_ && kind != Run::Box && last->kind == kind && last->piece == piece &&
                                   last->level == levels[i] && last->font == *font;
            if (continues && last->to - last->from < longestRun) runs_.back().to = uint32_t(from + next);
            else
                runs_.push_back({.kind = kind,
                                 .from = uint32_t(from + i),
                                 .to = uint32_t(from + next),
                                 .piece = piece,
                                 .level = levels[i],
                                 .font = *font,
                                 .breaks = breaks,
                                 .clings = followsTag(text, i),
                                 .goesOn = continues});
        }
        for (size_t i = first; i < runs_.size(); ++i) shape(runs_[i]);
    }

    FontFamily familyOf(uint32_t piece) const {
        const SpanStyle& span = pieces_[piece].style;
        if (digits_ || (span.font.empty() ? style_.font : span.font) == "heading") return FontFamily::Heading;
        return style_.bold || span.bold ? FontFamily::BodyBold : FontFamily::Body;
    }

    /// Signs stay with the word before them.
    static FontId fontOf(std::u32string_view letter, FriBidiCharType type, FontFamily family, std::optional<FontId> before) {
        if (isEmoji(letter)) return emojiFont();
        const bool sign = !FRIBIDI_IS_STRONG(type) && !FRIBIDI_IS_NUMBER(type) && !isBlank(letter[0]);
        return sign && before && *before != emojiFont() && fontHas(*before, letter[0]) ? *before : fontFor(letter[0], family);
    }

    void shape(Run& run) const {
        const Markup::Piece& piece = pieces_[run.piece];
        run.size = piece.style.size > 0 ? piece.style.size : style_.size;
        if (run.kind == Run::Box) {
            run.width = piece.box->size.w;
            return;
        }
        const bool leftwards = run.level & 1;
        const char32_t before = leftwards && run.from > 0 ? text_[run.from - 1] : 0,
                       after = leftwards && run.to < text_.size() ? text_[run.to] : 0;
        const auto joins = [](char32_t c) { return c > 0x600 && c != boxLetter ? c : 0; };
        run.word =
            shapeWord(run.font, std::u32string_view(text_).substr(run.from, run.to - run.from), leftwards, joins(before), joins(after));
        run.width = digits_ && digits_->cell.w > 0 ? digits_->cell.w : run.word->width * run.size;
    }

    float widthOf(size_t from, size_t to) const {
        float width = 0;
        for (size_t i = from; i < to; ++i) width += runs_[i].width;
        return width;
    }

    /// The width of what stands there up to where a line may break.
    float unbrokenFrom(size_t first) const {
        float width = runs_[first].width;
        for (size_t i = first + 1; i < runs_.size() && !runs_[i].breaks && runs_[i].kind == Run::Word; ++i) width += runs_[i].width;
        return width;
    }

    /// Cuts a run that is wider than a whole line behind the last letter that fits; false when it has only one, or none fits beside what
    /// stands in the line already.
    bool cut(size_t index, float room, bool beginsLine) {
        const Run whole = runs_[index];
        std::vector<float> widths(whole.to - whole.from);
        for (const ShapedWord::Glyph& glyph : whole.word->glyphs) widths[glyph.letter] += glyph.advance * whole.size;
        uint32_t end = beginsLine ? uint32_t(letterEnd(text_, whole.from)) : whole.from;
        float width = 0;
        for (uint32_t i = whole.from, next = end; i < whole.to; i = next) {
            next = std::min(uint32_t(letterEnd(text_, i)), whole.to);
            for (uint32_t k = i; k < next; ++k) width += widths[k - whole.from];
            if (width > room) break;
            end = next;
        }
        if (end == whole.from || end >= whole.to) return false;
        Run rest = whole;
        runs_[index].to = rest.from = end;
        rest.breaks = true, rest.clings = false;
        shape(runs_[index]);
        shape(rest);
        runs_.insert(runs_.begin() + ptrdiff_t(index) + 1, rest);
        return true;
    }

    /// Blanks at the end count as far as there is room for them.
    Line measured(size_t from, size_t to, float scale, float room) const {
        float width = 0, words = 0;
        size_t end = from;
        for (size_t i = from; i < to; ++i) {
            width += runs_[i].width;
            if (runs_[i].kind != Run::Blank || width <= room) end = i + 1, words = width;
        }
        const float half = digits_ && digits_->cell.h > 0 ? digits_->cell.h / 2 : style_.size * lineHeight / 2;
        Line line{from, end, words * scale, half + style_.size * middle, half - style_.size * middle};
        for (size_t i = from; i < end; ++i) {
            const Run& run = runs_[i];
            if (run.kind == Run::Box) {
                const Rect area = boxArea(run);
                line.up = std::max(line.up, area.y + area.h), line.down = std::max(line.down, -area.y);
            } else if (run.size > style_.size) {
                line.up = std::max(line.up, run.size * (lineHeight / 2 + middle)),
                line.down = std::max(line.down, run.size * (lineHeight / 2 - middle));
            }
        }
        line.up *= scale, line.down *= scale;
        return line;
    }

    /// How far the ink of a line reaches to that side, with its outline and a point for the smoothing of its edge.
    float reach(const Line& line, float ShapedWord::*side) const {
        float far = 0;
        for (size_t i = line.from; i < line.to; ++i)
            if (const Run& run = runs_[i]; run.word) far = std::max(far, (*run.word).*side * run.size);
        return far + style_.outline + 1;
    }

    /// Against its place on the base line, at full size.
    Rect boxArea(const Run& run) const {
        const BoxSpec& box = *pieces_[run.piece].box;
        return {0, style_.size * middle - box.size.h / 2 + box.offsetY, box.size.w, box.size.h};
    }

    /// The runs from left to right.
    std::vector<size_t> visualOrder(const Line& line) const {
        std::vector<size_t> order;
        int highest = 0;
        for (size_t i = line.from; i < line.to; ++i) order.push_back(i), highest = std::max<int>(highest, runs_[i].level);
        for (int level = highest; level > 0; --level)
            for (auto from = order.begin(); from != order.end();) {
                const auto below = [&](size_t i) { return runs_[i].level < level; };
                const auto to = std::find_if(from, order.end(), below);
                std::reverse(from, to);
                from = std::find_if_not(to, order.end(), below);
            }
        return order;
    }

    /// Where a letter begins and ends, in the direction in which it is read.
    struct Edges {
        float begin = 0, end = 0;
    };
    /// Of all letters of a line, the first of which is `first`. Blanks that end a full line stand behind it.
    void findEdges(const Line& line, std::span<Edges> letters, uint32_t first) const {
        const float behind = readsRightToLeft() ? 0 : widthOf(line);
        std::ranges::fill(letters, Edges{behind, behind});
        float x = 0;
        for (const size_t i : visualOrder(line)) {
            const Run& run = runs_[i];
            const size_t count = run.to - run.from;
            std::vector<float> widths(count, run.kind == Run::Word ? 0 : run.width / float(count));
            if (run.kind == Run::Word)
                for (const ShapedWord::Glyph& glyph : run.word->glyphs) widths[glyph.letter] += glyph.advance * run.size;
            const bool leftwards = run.level & 1;
            float at = leftwards ? x + run.width : x;
            for (size_t letter = 0; letter < count; ++letter) {
                const float next = leftwards ? at - widths[letter] : at + widths[letter];
                letters[run.from - first + letter] = {at, next};
                at = next;
            }
            x += run.width;
        }
    }
    float widthOf(const Line& line) const {
        float width = 0;
        for (size_t i = line.from; i < line.to; ++i) width += runs_[i].width;
        return width;
    }

    void placeLine(PlacedText& to, const Line& line, float x, float y, float scale) const {
        const size_t firstLink = to.links.size(), firstStroke = to.strokes.size();
        for (const size_t i : visualOrder(line)) {
            const Run& run = runs_[i];
            const SpanStyle& style = pieces_[run.piece].style;
            const float width = run.width * scale, size = run.size * scale;
            if (run.kind == Run::Box) {
                const Rect area = boxArea(run);
                to.boxes.push_back({*pieces_[run.piece].box, {x, y + area.y * scale, area.w * scale, area.h * scale}});
            } else if (run.kind == Run::Word && run.word->width > 0) {  // marks of direction alone show nothing
                const float inCell = (width - run.word->width * size) / 2;
                for (const ShapedWord::Glyph& glyph : run.word->glyphs)
                    to.glyphs.push_back({run.font, uint16_t(run.piece), glyph.id, x + inCell + glyph.x * size, y + glyph.y * size, size});
            }
            const auto stroke = [&](float at) {
                const Rect area{x, y + at * size, width, 1};
                for (size_t k = firstStroke; k < to.strokes.size(); ++k)
                    if (auto& [last, colour] = to.strokes[k];
                        last.y == area.y && colour == to.inks[run.piece].top && std::abs(last.x + last.w - x) < 0.01f) {
                        last.w += width;
                        return;
                    }
                to.strokes.push_back({area, to.inks[run.piece].top});
            };
            if (style_.underline || style.underline) stroke(underlineAt);
            if (style_.strike) stroke(strikeAt);
            if (!style.link.empty() || !style.custom.empty()) {
                const bool goesOn = to.links.size() > firstLink && to.links.back().name == style.link &&
                                    to.links.back().custom == style.custom &&
                                    std::abs(to.links.back().rect.x + to.links.back().rect.w - x) < 0.01f;
                if (goesOn) to.links.back().rect.w += width;
                else to.links.push_back({true, style.link, style.custom, {x, y - line.down, width, line.up + line.down}});
            }
            x += width;
        }
    }

    const std::vector<Markup::Piece>& pieces_;
    TextStyle style_;
    const DigitFont* digits_;
    std::u32string text_;
    std::vector<uint32_t> piece_;  // of each letter
    std::vector<Run> runs_;
};

/// The first `letters` of the text, with dots behind them.
Markup shortened(const Markup& text, size_t letters) {
    Markup cut;
    SpanStyle last;
    for (const Markup::Piece& piece : text.pieces()) {
        last = piece.style;
        last.link.clear(), last.custom.clear();
        const std::u32string all = piece.box ? std::u32string(1, boxLetter) : toUtf32(piece.text);
        size_t end = 0;
        while (end < all.size() && letters > 0) end = letterEnd(all, end), --letters;
        if (piece.box && end > 0) cut += Markup::box(*piece.box);
        else if (end > 0) cut += Markup::span(toUtf8(std::u32string_view(all).substr(0, end)), piece.style);
        if (end < all.size()) break;
    }
    return cut += Markup::span("...", last);
}

/// The longest beginning that fits, in whole letters.
Ref<PlacedText> cutToFit(const Markup& text, const TextStyle& style, float scale,
                         const std::function<std::optional<std::vector<Line>>(Typesetter&)>& fits) {
    size_t fitting = 0, tooMany = Typesetter(text, style).text().size() + 1;
    while (tooMany - fitting > 1) {
        const size_t half = (fitting + tooMany) / 2;
        const Markup shorter = shortened(text, half);
        Typesetter trial(shorter, style);
        (fits(trial) ? fitting : tooMany) = half;
    }
    const Markup shorter = shortened(text, fitting);
    Typesetter last(shorter, style);
    const auto lines = fits(last);
    const Ref<PlacedText> placed = last.place(lines ? *lines : *last.lines(unlimited, scale), scale);
    placed->isCut = true;
    return placed;
}

/// The largest letters with which it works, as a scale; 0 when none do. In half points, so that few sizes are drawn.
float largestScale(float size, float smallest, const auto& works) {
    if (works(1)) return 1;
    for (int steps = int(std::ceil(size / sizeStep)) - 1; float(steps) * sizeStep >= smallest; --steps)
        if (const float scale = float(steps) * sizeStep / size; works(scale)) return scale;
    return 0;
}

Ref<PlacedText> shrink(const Markup& text, const TextStyle& style, Size box) {
    using Words = Typesetter::Words;
    Typesetter full(text, style);
    const auto fits = [&](Typesetter& text, float width, float scale, Words words = Words::Whole) -> std::optional<std::vector<Line>> {
        auto lines = text.lines(width, scale, words);
        if (!lines) return {};
        const bool oneLineWillDo =
            box.h == 0 || text.size() * scale < style.least + sizeStep;  // no box is too low for the smallest letters
        const bool low = (oneLineWillDo && lines->size() == 1) || text.height(*lines) <= box.h + text.size() * scale * slack;
        return low ? std::move(lines) : std::nullopt;
    };
    if (auto lines = fits(full, box.w, 1)) return full.place(*lines, 1);
    const float wrapped = largestScale(full.size(), style.least, [&](float scale) { return fits(full, box.w, scale).has_value(); });
    const float single = largestScale(full.size(), style.least, [&](float scale) {
        const auto lines = fits(full, box.w, scale);
        return lines && lines->size() == 1;
    });
    const float scale = single >= wrapped * oneLineIsWorth ? single : wrapped;
    if (scale > 0) return full.place(*fits(full, box.w, scale), scale);

    // Better a long name in pieces, about equally long, than one that ends in dots.
    const auto parted = [&](float width, float scale) {
        Typesetter trial = full;
        return fits(trial, width, scale, Words::Filling);
    };
    if (const float scale = largestScale(full.size(), style.least, [&](float scale) { return parted(box.w, scale).has_value(); });
        scale > 0) {
        const size_t count = parted(box.w, scale)->size();
        float width = box.w;
        for (const float share : {0.9f, 0.8f, 0.7f, 0.6f})
            if (const auto lines = parted(box.w * share, scale); lines && lines->size() == count) width = box.w * share;
        return full.place(*fits(full, width, scale, Words::Filling), scale);
    }
    const float least = std::min(1.f, style.least / full.size());
    return cutToFit(text, style, least, [&](Typesetter& text) { return fits(text, box.w, least, Words::Filling); });
}

Ref<PlacedText> cutToWidth(const Markup& text, const TextStyle& style, float width) {
    const auto fits = [&](Typesetter& text) -> std::optional<std::vector<Line>> {
        auto lines = text.lines(unlimited, 1);
        return lines->size() == 1 && lines->front().width <= width + 0.01f ? std::move(lines) : std::nullopt;
    };
    Typesetter full(text, style);
    if (const auto lines = fits(full)) return full.place(*lines, 1);
    return cutToFit(text, style, 1, fits);
}

Ref<PlacedText> fitInto(const Markup& text, const TextStyle& style, Size box, Fit fit) {
    const bool free = box.w <= 0 || fit == Fit::Natural;
    if (!free && fit == Fit::Ellipsis) return cutToWidth(text, style, box.w);
    if (!free && (fit == Fit::Shrink || box.h > 0)) return shrink(text, style, box);
    Typesetter setter(text, style);
    if (free) return setter.place(*setter.lines(unlimited, 1), 1);
    // Smaller letters are better than a word in two pieces; what players write keeps its size.
    const float whole = style.byPlayer ? 0 : largestScale(setter.size(), style.least, [&](float scale) {
        return !!setter.lines(box.w, scale, Typesetter::Words::Whole);
    });
    const float scale = whole > 0 ? whole : 1;
    return setter.place(setter.linesWithAllInk(box.w, scale), scale);
}
}  // namespace

Ref<const TextLayout> layoutText(const Markup& text, const TextStyle& style, Size box, Fit fit) {
    const Ref<PlacedText> placed = fitInto(text, style, box, fit);
    placed->source = text, placed->given = style, placed->plain_ = text.plain();
    return placed;
}

std::vector<Rect> caretPlaces(std::string_view text, const TextStyle& style, float width) {
    const Markup plain = text;
    Typesetter setter(plain, style);
    return setter.carets(width > 0 ? setter.linesWithAllInk(width) : *setter.lines(unlimited, 1));
}
}  // namespace engine
