/*
 * Turns text with HTML-like tags into a Markup, a list of styled text pieces and boxes, and joins,
 * wraps and flattens such lists. fromTags looks for "<", lets readTag decide whether a tag starts
 * there, and keeps a stack of open spans. Closing a span sends its pieces through span(), which
 * fills in the style they still lack, so inner tags are applied before outer ones. Copies of a
 * Markup share one vector of pieces, so joining and styling build a new vector.
 */
#include <charconv>

#include "engine/object/value.h"
#include "engine/object/valueIn.h"
#include "engine/store/files.h"
#include "engine/text/text.h"
#include "engine/text/unicode.h"

namespace engine {
namespace {
// A "%" counts as an escape only if two hex digits follow: "%41+b" gives "A b", while "%4" and
// "%zz" stay as they are.
std::string urlDecode(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        uint8_t byte = 0;
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(&text[i + 1], &text[i + 1] + 2, byte, 16).ptr == &text[i + 1] + 2) {
            plain += char(byte);
            i += 2;
        } else {
            plain += text[i] == '+' ? ' ' : text[i];
        }
    }
    return plain;
}

// Reads the leading number and ignores what follows, so "12px" gives 12. Empty or unreadable text
// leaves the 0, which applyBelow takes as "no size set".
float toNumber(std::string_view text) {
    float number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

std::optional<Colour> toColour(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    uint32_t rgb = 0;
    const auto [end, failed] = std::from_chars(text.data(), text.data() + text.size(), rgb, 16);
    // Exactly six hex digits must be used up: "#ff8000" passes, "#f80" and "ff80zz" give no
    // colour.
    if (text.size() != 6 || failed != std::errc{} || end != text.data() + 6) return {};
    return Colour::hex(rgb);
}

// The views point into the text given to readTag, so a Tag must not outlive it.
struct Tag {
    std::string_view name;
    std::map<std::string_view, std::string_view> attributes;
    bool closes = false;
    size_t end = 0;  // behind its ">"

    std::string_view operator[](std::string_view attribute) const { return valueIn(attributes, attribute); }
};

/// The tag that begins at text[from], which is a "<"; nothing where that is only a sign.
std::optional<Tag> readTag(std::string_view text, size_t from) {
    size_t i = from + 1;
    const auto blanks = [&] {
        while (i < text.size() && std::isspace(uint8_t(text[i]))) ++i;
    };
    const auto word = [&] {
        const size_t start = i;
        while (i < text.size() && std::isalnum(uint8_t(text[i]))) ++i;
        return text.substr(start, i - start);
    };
    Tag tag;
    if (i < text.size() && text[i] == '/') tag.closes = true, ++i;
    tag.name = word();
    if (tag.name.empty()) return {};
    while (true) {
        blanks();
        // Lets "<br/>" through. The slash does not set closes, which only a slash right after "<"
        // does.
        if (i < text.size() && text[i] == '/') ++i;
        if (i >= text.size()) return {};
        if (text[i] == '>') {
            tag.end = i + 1;
            return tag;
        }
        const std::string_view key = word();
        blanks();
        // An attribute needs "=" and a quoted value; otherwise the whole tag is refused and its
        // "<" stays ordinary text.
        if (key.empty() || i >= text.size() || text[i] != '=') return {};
        ++i;
        blanks();
        const char quote = i < text.size() ? text[i] : '\0';
        // The search runs to the matching quote, so a ">" or the other kind of quote inside a
        // value does not end it.
        const size_t end = quote == '"' || quote == '\'' ? text.find(quote, i + 1) : text.npos;
        if (end == text.npos) return {};
        tag.attributes[key] = text.substr(i + 1, end - i - 1);
        i = end + 1;
    }
}

// Works in a single pass and never rereads what it has replaced: "&amp;lt;" becomes "&lt;", not
// "<". Unknown entities are copied unchanged.
std::string unescaped(std::string_view text) {
    static constexpr std::pair<std::string_view, char> names[] = {{"&lt;", '<'},    {"&gt;", '>'},   {"&amp;", '&'}, {"&quot;", '"'},
                                                                  {"&apos;", '\''}, {"&#39;", '\''}, {"&nbsp;", ' '}};
    std::string plain;
    while (!text.empty()) {
        const auto name =
            std::find_if(std::begin(names), std::end(names), [&](const auto& entry) { return text.starts_with(entry.first); });
        plain += name == std::end(names) ? text.front() : name->second;
        text.remove_prefix(name == std::end(names) ? 1 : name->first.size());
    }
    return plain;
}

SpanStyle spanOf(const Tag& tag) {
    SpanStyle style;
    if (tag.name == "font") style.colour = toColour(tag["color"]), style.size = toNumber(tag["size"]), style.font = tag["face"];
    style.underline = tag.name == "u";
    style.italic = tag.name == "i";
    style.bold = tag.name == "b";
    if (tag.name == "click") style.link = unescaped(tag["name"]), style.custom = unescaped(tag["custom"]);
    return style;
}

// The custom attribute decides how param is read: as a plain image name, as Base64 or as
// URL-encoded data. Data that fails to parse is replaced by an empty Value, so the box still gets
// its name, size and offsets.
BoxSpec boxOf(const Tag& tag) {
    const std::string param(tag["param"]);
    const std::string_view kind = tag["custom"];
    BoxSpec box{.name = std::string(tag["name"]),
                .size = {toNumber(tag["width"]), toNumber(tag["height"])},
                .scale = toNumber(tag["scale"]),
                .offsetY = toNumber(tag["offsety"]),
                .centreOffset = {toNumber(tag["offsetcx"]), toNumber(tag["offsetcy"])}};
    if (kind.empty() || kind == "Sprite") {
        box.images = {param};
    } else if (kind == "Sprite_Text") {
        const Value label = Value::parse(fromBase64(param)).value_or(Value{});
        const Value& colour = label["fontColor"];
        box.kind = BoxSpec::Labelled;
        box.images = {label.value("img", "")};
        box.text = label.value("str", "");
        box.colour = {uint8_t(colour.value("r", 255)), uint8_t(colour.value("g", 255)), uint8_t(colour.value("b", 255))};
    } else if (kind == "Animation") {
        const Value film = Value::parse(urlDecode(param)).value_or(Value{});
        box.kind = BoxSpec::Animation;
        box.images = {film.value("file", "")};
        box.first = film.value("astart", 0), box.last = film.value("aend", 0);
    } else if (kind == "Node") {
        box.kind = BoxSpec::Stack;
        const Value names = Value::parse(urlDecode(param)).value_or(Value{});
        for (const Value& name : names.items())
            if (name.text()) box.images.push_back(*name.text());
    }  // any other kind keeps its room and stays empty
    return box;
}

/// What stands inside keeps its own choices.
void applyBelow(SpanStyle& inner, const SpanStyle& outer) {
    if (!inner.colour) inner.colour = outer.colour;
    if (inner.size <= 0) inner.size = outer.size;
    if (inner.font.empty()) inner.font = outer.font;
    inner.underline |= outer.underline, inner.italic |= outer.italic, inner.bold |= outer.bold;
    // Link and custom travel as a pair; an inner span that has either one takes neither from
    // outside.
    if (inner.link.empty() && inner.custom.empty()) inner.link = outer.link, inner.custom = outer.custom;
}
}  // namespace

Markup::Markup() : pieces_(std::make_shared<std::vector<Piece>>()) {}

Markup::Markup(std::string_view plain, Plain) : Markup() {
    if (!plain.empty()) pieces_->push_back({.text = isUtf8(plain) ? std::string(plain) : "???"});
}

Markup Markup::fromTags(std::string_view ours) {
    if (!isUtf8(ours)) return ours;
    struct Open {
        Tag tag;
        Markup inside;
    };
    // The bottom entry stands for the whole text and has no tag. It must never be closed, as
    // close() hands its result to the entry below.
    std::vector<Open> open(1);
    const auto close = [&] {
        Open last = std::move(open.back());
        open.pop_back();
        open.back().inside += span(last.inside, spanOf(last.tag));
    };
    // Text from here up to i is not yet added. A "<" that starts no tag moves only i, so it is
    // added later with the text around it.
    size_t from = 0;
    for (size_t i = ours.find('<'); i != ours.npos; i = ours.find('<', i)) {
        const auto tag = readTag(ours, i);
        if (!tag) {
            ++i;
            continue;
        }
        open.back().inside += Markup(unescaped(ours.substr(from, i - from)));
        // Moving both behind the tag drops unknown tags from the result, while the text between
        // them remains.
        from = i = tag->end;
        static constexpr std::string_view spans[] = {"font", "u", "i", "b", "click"};
        if (tag->name == "br") open.back().inside += Markup("\n");
        else if (tag->name == "replace" && !tag->closes) open.back().inside += box(boxOf(*tag));
        else if (std::find(std::begin(spans), std::end(spans), tag->name) == std::end(spans)) continue;
        else if (!tag->closes) open.push_back({*tag, {}});
        else if (std::any_of(open.begin() + 1, open.end(), [&](const Open& it) { return it.tag.name == tag->name; })) {
            while (open.back().tag.name != tag->name) close();
            // Spans opened after the wanted one were closed first. In "<b><i>x</b>y</i>" the
            // "</b>" ends i, then b, so x is bold and italic and y is plain; the late "</i>" finds
            // no open span and is ignored.
            close();
        }
    }
    // The remaining text goes into the innermost open span before the unclosed ones are closed, so
    // it still gets their styles.
    open.back().inside += Markup(unescaped(ours.substr(from)));
    while (open.size() > 1) close();
    return open.front().inside;
}

Markup Markup::span(Markup inner, const SpanStyle& style) {
    // Starts with a vector of its own, so restyling does not reach other Markups that share
    // inner's pieces.
    Markup styled;
    *styled.pieces_ = *inner.pieces_;
    for (Piece& piece : *styled.pieces_) applyBelow(piece.style, style);
    return styled;
}

Markup Markup::box(const BoxSpec& spec) {
    Markup made;
    made.pieces_->push_back({.box = spec});
    return made;
}

Markup& Markup::operator+=(const Markup& more) {
    if (more.pieces_->empty()) return *this;
    // Shares the other's vector instead of copying it.
    if (pieces_->empty()) return *this = more;
    auto joined = std::make_shared<std::vector<Piece>>(*pieces_);  // copies share their pieces
    joined->insert(joined->end(), more.pieces_->begin(), more.pieces_->end());
    // Replaced only after the insert, so appending a Markup to itself still reads the old vector
    // and doubles the pieces.
    pieces_ = std::move(joined);
    return *this;
}

// Boxes add nothing here, not even a label's text, because box() leaves the text of its piece
// empty.
std::string Markup::plain() const {
    std::string text;
    for (const Piece& piece : *pieces_) text += piece.text;
    return text;
}
}  // namespace engine
