/*
 * Finds layouts by their bare names, parses them into flat rows of elements and attributes, and
 * turns attribute texts into typed values. LayoutFile::find looks in `parsed` first; otherwise it
 * takes the path from allFiles() and has parse() read the file, where Reader fills the rows and
 * readAnimation the motion. Names and values stay pointers into the text of the file, or of the
 * styles file it holds on to. The list of paths, the parsed files and the place of
 * readNextLayouts() are shared state that forgetLayouts() drops together. Attribute and
 * LayoutFile::report bring faults to the log with path and line.
 */
#include "engine/layout/layoutFile.h"

#include <charconv>
#include <glm/common.hpp>

#include "engine/dev/inventory.h"
#include "engine/dev/log.h"
#include "engine/layout/animation.h"
#include "engine/layout/elements.h"
#include "engine/layout/layout.h"
#include "engine/store/files.h"
#include "engine/texture/art.h"

namespace engine {
namespace {
using Files = std::unordered_map<std::string, std::string>;  // path by stem
std::optional<Files> files;
// A null entry is a file that is being parsed or could not be; it isn't tried again before
// forgetLayouts().
std::unordered_map<std::string, std::shared_ptr<const LayoutFile>> parsed;

// "shop/card.v2.xml" gives "card": the folders go first, then all from the first dot. Without a
// slash, npos + 1 wraps to 0 and nothing is removed.
std::string stem(std::string_view name) {
    name.remove_prefix(std::min(name.find_last_of('/') + 1, name.size()));
    return std::string(name.substr(0, name.find('.')));
}

const Files& allFiles() {
    if (files) return *files;
    files.emplace();
    for (const std::string& path : resourceFiles("layouts", ".xml")) {
        // Of two files with the same stem the first one listed stays, and the other can't be
        // reached by name.
        const auto [first, fresh] = files->emplace(stem(path), path);
        if (!fresh) log(LogLevel::Error, "layout", path + " has the same name as " + first->second);
    }
    return *files;
}

/// Puts the elements of a file in their row.
class Reader {
public:
    explicit Reader(LayoutFile& file) : file_(file) {}

    void read(pugi::xml_node root) {
        // The outermost element is read as a Layout, whatever its tag says.
        add(root, *ElementKind::find("Layout"));
        file_.elements.shrink_to_fit();
        file_.attributes.shrink_to_fit();
        // The pointers are set last, since the row of attributes moves while it grows and when it
        // shrinks. One walk is enough: add() appends the attributes of an element before it goes
        // into its children, so both rows have the same order.
        const Element::Stated* next = file_.attributes.data();
        for (Element& element : file_.elements) element.first = next, next += element.count;
    }

private:
    void add(pugi::xml_node element, const ElementKind& kind) {
        // Indices and not references, because the calls for the children may move the rows. For a
        // Layout that holds A, with B inside, and then C, the lengths become 4, 2, 1 and 1;
        // stepping on from A by 2 lands on C.
        const size_t at = file_.elements.size(), first = file_.attributes.size();
        file_.elements.push_back({.kind = &kind, .name = element.name(), .offset = uint32_t(element.offset_debug())});
        for (const pugi::xml_attribute each : element.attributes()) {
            // The style's attributes are added where `style` stands. The word itself then goes on
            // to the lookup below, so a kind without a taker for it gets a report.
            if (std::string_view(each.name()) == "style") addStyle(element, each, kind);
            if (const Taker* taker = kind.taker(each.name())) file_.attributes.push_back({taker, each.value()});
            else Attribute(file_, element, each).report("is unknown");
        }
        // Counted before the children add theirs to the same row.
        file_.elements[at].count = uint32_t(file_.attributes.size() - first);
        for (const pugi::xml_node child : element.children()) {
            // Timelines are no elements of the tree; parse() hands the one of the root to
            // readAnimation.
            if (child.type() != pugi::node_element || std::string_view(child.name()) == "Timeline") continue;
            if (const ElementKind* known = ElementKind::find(child.name())) add(child, *known);
            else file_.report(child.offset_debug(), std::string("there is no element ") + child.name());
        }
        file_.elements[at].length = uint32_t(file_.elements.size() - at);
    }

    /// An element that names a style gets the attributes of that style which it doesn't state itself.
    void addStyle(pugi::xml_node element, pugi::xml_attribute named, const ElementKind& kind) {
        // Looked up once for a file and then kept, as the values added below point into the text
        // of the styles.
        if (!file_.styles) file_.styles = LayoutFile::find(stylesName);
        const Element* style = file_.styles ? file_.styles->named(named.value()) : nullptr;
        if (!style) return Attribute(file_, element, named).report("is not in styles.xml");
        for (const auto& [taker, value] : style->attributes()) {
            const std::string_view name = taker->name;
            // A style's `name` is what it is found by, so it isn't handed on.
            if (name == "name" || element.attribute(name.data())) continue;
            if (const Taker* own = kind.taker(name)) file_.attributes.push_back({own, value});
            else Attribute(file_, element, named).report("has " + std::string(name) + ", which is unknown");
        }
    }

    LayoutFile& file_;
};

std::shared_ptr<const LayoutFile> parse(const std::string& path) {
    auto file = std::make_shared<LayoutFile>();
    file->path = path;
    // A file that can't be read becomes an empty text, which pugixml refuses, so it ends in the
    // report below like a malformed one.
    file->text = readFile(path).value_or("");
    pugi::xml_document document;
    // Parsing in place leaves the strings in `text`, so they outlive `document`, and `text` must
    // not change afterwards. Naming the encoding matters: a conversion would put them into a
    // buffer that dies with `document`.
    const auto result = document.load_buffer_inplace(file->text.data(), file->text.size(), pugi::parse_default, pugi::encoding_utf8);
    if (!result) {
        file->report(result.offset, result.description());
        return nullptr;
    }
    Reader(*file).read(document.document_element());
    file->animation = readAnimation(*file, document.document_element().child("Timeline"));
    return file;
}
}  // namespace

const Element::Stated* Element::find(std::string_view attribute) const {
    for (const Stated& each : attributes())
        if (each.taker->name == attribute) return &each;
    return nullptr;
}
std::string_view Element::word(std::string_view attribute) const {
    const Stated* stated = find(attribute);
    return stated ? stated->value : "";
}

std::shared_ptr<const LayoutFile> LayoutFile::find(std::string_view name) {
    const std::string wanted = stem(name);
    // Failed files are answered from here too, as null and without a second report.
    if (const auto known = parsed.find(wanted); known != parsed.end()) return known->second;
    const auto path = allFiles().find(wanted);
    if (path == allFiles().end()) {
        logOnce(LogLevel::Error, "layout", "there is no " + std::string(name));
        return nullptr;
    }
    // Parsing may look up the styles and so insert into `parsed`; a reference into an
    // unordered_map survives that, an iterator might not.
    std::shared_ptr<const LayoutFile>& file = parsed[wanted];  // null meanwhile: the styles don't look for styles
    return file = parse(path->second);
}

const Element* LayoutFile::named(std::string_view name) const {
    const auto found = std::ranges::find(elements, name, [](const Element& each) { return each.word("name"); });
    return found == elements.end() ? nullptr : &*found;
}

/// Faults are rare: for the number of its line the file is read again.
void LayoutFile::report(ptrdiff_t offset, std::string_view fault) const {
    const std::string text = readFile(path).value_or("");
    const auto line = 1 + std::count(text.begin(), text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(text.size())), '\n');
    logOnce(LogLevel::Error, "layout", path + ":" + std::to_string(line) + ": " + std::string(fault));
}

// Asks just the list of paths, so a layout that can't be parsed counts as well.
bool hasLayout(std::string_view name) { return allFiles().contains(stem(name)); }

std::vector<std::string> missingLayouts() {
    std::vector<std::string> missing;
    for (const auto& [name, path] : allFiles())
        if (findFile(path).empty()) missing.push_back(name);
    // The map has no order of its own; sorting makes the result repeatable.
    std::ranges::sort(missing);
    return missing;
}

// Points into `files`, so it must not be used after that map is gone; unset until the first call.
static std::optional<Files::const_iterator> unread;

void readNextLayouts() {
    constexpr int atOnce = 8;
    if (!unread) unread = allFiles().begin();
    // Steps on before it reads, so a file that fails isn't met again. With 20 files the calls look
    // at 8, 8 and 4, and later ones do nothing. Files that are parsed already count among the
    // eight.
    for (int i = 0; i < atOnce && *unread != allFiles().end(); ++i) LayoutFile::find((*unread)++->first);
}

void forgetLayouts() {
    unread.reset();
    files.reset();
    parsed.clear();
}

Attribute::Attribute(const LayoutFile& file, const Element& element, const Element::Stated& stated)
    : file_(file), offset_(element.offset), element_(element.name), value_(stated.value), name_(stated.taker->name) {}
// For use while the document still stands. An attribute that is missing has an empty name and
// value in pugixml, and so fails as an empty text would.
Attribute::Attribute(const LayoutFile& file, pugi::xml_node element, pugi::xml_attribute attribute)
    : file_(file), offset_(element.offset_debug()), element_(element.name()), value_(attribute.value()), name_(attribute.name()) {}

void Attribute::report(std::string_view fault) const {
    file_.report(offset_, std::string(name_) + "=\"" + value_ + "\" of " + element_ + " " + std::string(fault));
}

// The index of a word is what as() casts to the enum, so in this list and the next three the order
// must be that of the enumerators.
Attribute::Words Attribute::words(Align) {
    static constexpr std::string_view all[] = {"start", "end", "left", "centre", "right"};
    return all;
}
Attribute::Words Attribute::words(VAlign) {
    static constexpr std::string_view all[] = {"top", "centre", "bottom"};
    return all;
}
Attribute::Words Attribute::words(Fit) {
    static constexpr std::string_view all[] = {"natural", "wrap", "shrink", "ellipsis"};
    return all;
}
Attribute::Words Attribute::words(Blend) {
    static constexpr std::string_view all[] = {"normal", "additive", "straight"};
    return all;
}

int Attribute::choice(Words words) const {
    const auto found = std::find(words.begin(), words.end(), value_);
    if (found != words.end()) return int(found - words.begin());
    std::string known;
    for (const std::string_view word : words) known += (known.empty() ? "" : ", ") + std::string(word);
    report("is none of " + known);
    // After a report the first word stands in: an unknown VAlign reads as "top".
    return 0;
}

// Reads numbers parted by spaces until the text or the room ends. With room for two, "3 4" gives
// 2, while "3 4 5" and "3,4" leave a rest and are refused. A refusal zeroes all of `found` and
// returns its full size, so that a caller doesn't take it for a shorter form.
size_t Attribute::numbers(std::span<float> found, size_t least) const {
    const char *at = value_, *end = at + std::strlen(at);
    size_t count = 0;
    while (at < end && count < found.size()) {
        const auto [next, fault] = std::from_chars(at, end, found[count]);
        // from_chars also accepts "inf" and "nan", which must not get into positions and sizes.
        if (fault != std::errc() || !std::isfinite(found[count])) break;
        ++count;
        for (at = next; at < end && *at == ' ';) ++at;
    }
    if (at == end && count >= least) return count;
    report(found.size() == 1 ? "is no number" : "takes " + std::to_string(found.size()) + " numbers");
    std::ranges::fill(found, 0.f);
    return found.size();
}

void Attribute::read(float& value) const { numbers({&value, 1}, 1); }
void Attribute::read(int& value) const { value = int(as<int64_t>()); }
void Attribute::read(int64_t& value) const {
    const std::string_view text = value_;
    const auto [end, fault] = std::from_chars(text.begin(), text.end(), value);
    if (fault != std::errc() || end != text.end()) report("is no whole number");
}
void Attribute::read(bool& value) const {
    const std::string_view text = value_;
    value = text == "yes" || text == "true";
    if (!value && text != "no" && text != "false") report("is neither yes nor no");
}
void Attribute::read(Vec2& value) const {
    std::array<float, 2> both{};
    // "2" becomes (2, 2). A faulty text counts as two numbers and so becomes (0, 0).
    value = numbers(both, 1) == 1 ? Vec2(both[0]) : Vec2(both[0], both[1]);
}
void Attribute::read(Vec3& value) const {
    std::array<float, 3> all{};
    numbers(all, 3);
    value = {all[0], all[1], all[2]};
}
void Attribute::read(Rect& value) const {
    std::array<float, 4> all{};
    numbers(all, 4);
    value = {all[0], all[1], all[2], all[3]};
}
void Attribute::read(Colour& value) const {
    const std::string_view text = value_;
    // Names of the palette go first; their middle tone has parts from 0 to 1, which are scaled to
    // 255 and rounded.
    if (const Tones* named = findTones(text)) {
        const Vec4 mid = glm::round(named->mid * 255.f);
        value = {uint8_t(mid.x), uint8_t(mid.y), uint8_t(mid.z)};
        return;
    }
    uint32_t rgb = 0;
    // Skips the "#", but stays put in an empty text, which has nothing to skip. The length check
    // below makes sure of exactly six digits.
    const auto [end, fault] = std::from_chars(text.begin() + !text.empty(), text.end(), rgb, 16);
    if (text.size() != 7 || text[0] != '#' || fault != std::errc() || end != text.end())
        return report("is no colour like #ffd98a, and none of the palette");
    value = Colour::hex(rgb);
}
void Attribute::read(std::optional<Shadow>& value) const {
    // What an empty value means: 1.5 down and no blur. With numbers the blur may be left out: "2
    // -3" gives the offset (2, -3) and blur 0.
    std::array<float, 3> all{0, -1.5f, 0};
    if (*value_) numbers(all, 2);
    value = Shadow{.blur = all[2], .offset = {all[0], all[1]}};
}
}  // namespace engine
