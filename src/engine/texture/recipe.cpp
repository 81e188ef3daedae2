/*
 * Turns an XML file into recipes and models. readRecipes() walks the elements below the root,
 * first every Recipe, then every Model; a Reader around each element converts its attributes, and
 * readPart() makes a Part of each child of a recipe. A fault inside an element is logged and
 * reading goes on, while a document that does not parse adds nothing. Both maps may already hold
 * entries from other files, and the first owner of a name keeps it.
 */
#include "engine/texture/recipe.h"

#include <charconv>
#include <pugixml.hpp>
#include <sstream>

#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/texture/model.h"

namespace engine {
namespace {
std::string placeIn(const std::string& file, ptrdiff_t offset) {
    const std::string text = readFile(file).value_or("");
    return file + ":" +
           std::to_string(1 + std::count(text.begin(), text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(text.size())), '\n'));
}

/// Reads one element; says where when something is wrong.
class Reader {
public:
    // Keeps references only, so the element, palette and file name must outlive the reader.
    Reader(const pugi::xml_node& element, const Palette& palette, const std::string& file)
        : element_(element), palette_(palette), file_(file) {}

    std::string text(const char* name) const { return element_.attribute(name).as_string(); }
    float number(const char* name, float otherwise) const { return element_.attribute(name).as_float(otherwise); }
    std::vector<std::string> words(const char* name) const {
        std::vector<std::string> found;
        std::string word;
        // The added space closes the last word; without it "gold dim" would lose "dim".
        for (const char letter : text(name) + " ")
            if (letter != ' ') word += letter;
            else if (!word.empty()) found.push_back(std::exchange(word, {}));
        return found;
    }
    // An absent attribute stays distinct from a length of 0, so that callers can put their own
    // default in its place.
    std::optional<Length> length(const char* name) const {
        const std::string value = text(name);
        return value.empty() ? std::optional<Length>() : toLength(value);
    }
    std::vector<Length> lengths(const char* name) const {
        std::vector<Length> all;
        for (const std::string& word : words(name)) all.push_back(toLength(word));
        return all;
    }
    Run run(const char* name) const {
        const auto all = words(name);
        // A default Ink is opaque white, so an absent attribute has to give clear ink expressly. A
        // single word serves as both ends, which makes an even colour.
        if (all.empty()) return {{Ink::Fixed, Vec4(0)}, {Ink::Fixed, Vec4(0)}};
        if (all.size() > 2) fault("more than two colours in " + std::string(name));
        return {toInk(all.front()), toInk(all.back())};
    }
    void fault(const std::string& what) const { log(LogLevel::Warning, "art", placeIn(file_, element_.offset_debug()) + ": " + what); }

private:
    // Adds up terms until nothing is left: "50%-13" gives share 0.5, then points -13, which is 87
    // of a whole of 200. The plus sign is removed by hand because from_chars() does not accept
    // one, while it reads a minus itself. On a fault, the terms read so far are kept.
    Length toLength(std::string_view value) const {
        Length length;
        while (!value.empty()) {
            if (value.front() == '+') value.remove_prefix(1);
            float number = 0;
            const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
            if (error != std::errc()) {
                fault("no length: " + std::string(value));
                break;
            }
            value.remove_prefix(size_t(end - value.data()));
            if (value.starts_with('%')) length.share += number / 100, value.remove_prefix(1);
            else length.points += number;
        }
        return length;
    }
    /// "gold", "light", "#ffedb0", each with its opacity in per cent behind a stroke: "white/26".
    Ink toInk(std::string_view value) const {
        static constexpr std::pair<std::string_view, Ink::Role> roles[] = {
            {"light", Ink::Light}, {"bright", Ink::Bright}, {"mid", Ink::Mid}, {"dim", Ink::Dim}, {"deep", Ink::Deep}};
        const size_t stroke = value.find('/');
        const std::string_view name = value.substr(0, stroke);
        Ink ink;
        // "white/26" gives an opacity of 0.26; without a stroke it stays 1. The roles are compared
        // before the palette, so a palette entry called "light" is not reached from here.
        if (stroke != value.npos) ink.colour.a = toLength(value.substr(stroke + 1)).points / 100;
        for (const auto& [word, role] : roles)
            if (word == name) return {role, ink.colour};
        const auto known = palette_.find(name);
        const auto colour = known != palette_.end() ? known->second.mid : readColour(name);
        // Only red, green and blue are taken over, so the opacity behind the stroke survives. An
        // unknown name leaves the ink white.
        if (!colour) fault("no colour: " + std::string(name));
        else ink.colour = Vec4(colour->r, colour->g, colour->b, ink.colour.a);
        return ink;
    }
    const pugi::xml_node& element_;
    const Palette& palette_;
    const std::string& file_;
};

std::optional<Part> readPart(const pugi::xml_node& element, const Reader& read) {
    static constexpr std::pair<std::string_view, Part::Kind> kinds[] = {
        {"Box", Part::Box},         {"Ellipse", Part::Ellipse}, {"Star", Part::Star},     {"CutCorners", Part::CutCorners},
        {"Diamond", Part::Diamond}, {"Path", Part::Path},       {"Symbol", Part::Symbol}, {"Use", Part::Use},
        {"Model", Part::Model}};
    const auto kind = std::find_if(std::begin(kinds), std::end(kinds), [&](const auto& known) { return known.first == element.name(); });
    if (kind == std::end(kinds)) {
        read.fault("no such part: " + std::string(element.name()));
        return {};
    }
    Part part{.kind = kind->second};
    const auto all = read.length("in");
    part.left = read.length("left"), part.right = read.length("right"), part.top = read.length("top"), part.bottom = read.length("bottom");
    part.width = read.length("width"), part.height = read.length("height");
    // "in" fills just the sides that are not given themselves: in="4" top="10" puts the top at 10
    // and the other three at 4.
    for (auto* side : {&part.left, &part.right, &part.top, &part.bottom})
        if (!*side && all) *side = all;
    part.radii = read.lengths("radius");
    part.fill = read.run("fill"), part.lineFill = read.run("lineFill");
    part.line = read.number("line", 0), part.soft = read.length("soft").value_or(Length{}), part.lattice = read.number("lattice", 0),
    part.turn = read.number("turn", 0);
    part.rim = read.number("rim", 1), part.shadow = read.number("shadow", 1);
    const std::string direction = read.text("run");
    part.direction = direction == "right" ? 1 : direction == "outward" ? 2 : 0;
    part.glow = read.text("glow") == "yes", part.gold = read.text("gold") == "yes";
    part.repeat = int(read.number("repeat", 1));
    part.stepX = read.length("stepX").value_or(Length{}), part.stepY = read.length("stepY").value_or(Length{});
    part.hop = read.length("hop").value_or(Length{});
    part.text = read.text(part.kind == Part::Path ? "d" : part.kind == Part::Use ? "recipe" : part.kind == Part::Model ? "model" : "text");
    part.tone = read.text("tone");
    return part;
}
}  // namespace

// Takes exactly "#" and six digits; "#12g456" fails because reading stops before the end.
// "#ffedb0" gives 255, 237 and 176, so about 1, 0.93 and 0.69, and is opaque.
std::optional<Vec4> readColour(std::string_view hex) {
    uint32_t value = 0;
    if (hex.size() != 7 || hex[0] != '#') return {};
    const auto [end, error] = std::from_chars(hex.data() + 1, hex.data() + 7, value, 16);
    if (error != std::errc() || end != hex.data() + 7) return {};
    return Vec4(value >> 16, value >> 8 & 255, value & 255, 255) / 255.f;
}

void readRecipes(const std::string& file, const Palette& palette, Recipes& into, Models& models) {
    pugi::xml_document document;
    const std::string bytes = readFile(file).value_or("");
    // A file that cannot be read counts as empty, which the parser refuses as well, so it is
    // logged here too.
    if (const auto result = document.load_buffer(bytes.data(), bytes.size()); !result) {
        log(LogLevel::Error, "art", placeIn(file, result.offset) + ": " + result.description());
        return;
    }
    for (const pugi::xml_node& element : document.document_element().children("Recipe")) {
        const Reader read(element, palette, file);
        Recipe recipe;
        const auto size = read.lengths("size");
        if (size.size() == 2) recipe.size = {size[0].points, size[1].points};
        recipe.radius = read.length("radius").value_or(Length{});
        const std::string stretch = read.text("stretch");
        recipe.stretchX = stretch.find('x') != stretch.npos, recipe.stretchY = stretch.find('y') != stretch.npos;
        recipe.cut = read.text("cut") == "yes";
        recipe.coarse = read.number("coarse", 0);
        recipe.zooms = read.text("zoom") == "yes";
        recipe.end = read.length("end").value_or(Length{8, 0.5f});
        for (const pugi::xml_node& child : element.children()) {
            // Text between the elements is a child node too and would be reported as an unknown
            // part.
            if (child.type() != pugi::node_element) continue;
            auto part = readPart(child, Reader(child, palette, file));
            if (!part) continue;
            // A path without "d" repeats the text of the part before it, so one outline can be
            // painted several times. A third path works as well, as the second already holds the
            // copy.
            if (part->kind == Part::Path && part->text.empty() && !recipe.parts.empty()) part->text = recipe.parts.back().text;
            recipe.parts.push_back(std::move(*part));
        }
        if (!into.emplace(read.text("name"), std::move(recipe)).second) read.fault("recipe " + read.text("name") + " stands twice");
    }
    for (const pugi::xml_node& element : document.document_element().children("Model")) {
        const Reader read(element, palette, file);
        const auto size = read.lengths("size"), foot = read.lengths("foot");
        Model model;
        if (size.size() == 2) model.size = {size[0].points, size[1].points};
        // Without a foot, both coordinates come from the width: a size of 80 by 60 gives (40, 20).
        model.foot = foot.size() == 2 ? Vec2(foot[0].points, foot[1].points) : Vec2(model.size.w / 2, model.size.w / 4);
        model.edge = read.number("edge", 0), model.radius = read.number("radius", 0);
        std::ostringstream bodies;
        // The document ends with this function, so the model keeps its element as text of its own.
        element.print(bodies, "", pugi::format_raw);
        model.bodies = bodies.str();
        const std::string name = read.text("name");
        Recipe recipe{.size = model.size, .cut = true};
        recipe.parts.push_back({.kind = Part::Model, .text = name});
        // The recipe goes in first: if its name is taken, the model is not added either.
        if (!into.emplace(name, std::move(recipe)).second || !models.emplace(name, std::move(model)).second)
            read.fault("model " + name + " stands twice");
    }
}
}  // namespace engine
