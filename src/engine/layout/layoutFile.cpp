#include "engine/layout/layoutFile.h"

#include <charconv>
#include <glm/common.hpp>

#include "engine/dev/inventory.h"
#include "engine/dev/log.h"
#include "engine/layout/animation.h"
#include "engine/layout/layout.h"
#include "engine/store/files.h"
#include "engine/texture/art.h"

namespace engine {
namespace {
using Files = std::unordered_map<std::string, std::string>;  // path by stem
std::optional<Files> files;
std::unordered_map<std::string, std::shared_ptr<const LayoutFile>> parsed;

std::string stem(std::string_view name) {
    name.remove_prefix(std::min(name.find_last_of('/') + 1, name.size()));
    return std::string(name.substr(0, name.find('.')));
}

const Files& allFiles() {
    if (files) return *files;
    files.emplace();
    for (const std::string& path : resourceFiles("layouts", ".xml")) {
        const auto [first, fresh] = files->emplace(stem(path), path);
        if (!fresh) log(LogLevel::Error, "layout", path + " has the same name as " + first->second);
    }
    return *files;
}

constexpr std::string_view stylesName = "styles";
constexpr size_t mostParsed = 100;  // 40 KB each

/// Each element that names a style gets the attributes of that style which it doesn't state itself.
void applyStyles(const LayoutFile& file, pugi::xml_node element) {
    if (const pugi::xml_attribute named = element.attribute("style")) {
        const pugi::xml_node style = LayoutFile::findStyle(named.value());
        if (!style) Attribute(file, element, named).report("is not in styles.xml");
        for (const pugi::xml_attribute each : style.attributes())
            if (std::string_view(each.name()) != "name" && !element.attribute(each.name())) element.insert_copy_before(each, named);
    }
    for (const pugi::xml_node child : element.children()) applyStyles(file, child);
}

std::shared_ptr<const LayoutFile> parse(const std::string& path) {
    auto file = std::make_shared<LayoutFile>();
    file->path = path;
    file->text = readFile(path).value_or("");
    const pugi::xml_parse_result result = file->document.load_buffer(file->text.data(), file->text.size());
    if (!result) return file->report(result.offset, result.description()), nullptr;
    if (stem(path) != stylesName) applyStyles(*file, file->root());
    file->animation = readAnimation(*file);
    return file;
}
}  // namespace

std::shared_ptr<const LayoutFile> LayoutFile::find(std::string_view name) {
    const std::string wanted = stem(name);
    if (const auto known = parsed.find(wanted); known != parsed.end()) return known->second;
    const auto path = allFiles().find(wanted);
    if (path == allFiles().end()) {
        logOnce(LogLevel::Error, "layout", "there is no " + std::string(name));
        return nullptr;
    }
    if (parsed.size() >= mostParsed) parsed.clear();
    return parsed[wanted] = parse(path->second);
}

std::shared_ptr<const LayoutFile> LayoutFile::styles() { return find(stylesName); }

pugi::xml_node LayoutFile::findStyle(std::string_view name) {
    const auto file = styles();
    return file ? file->root().find_child_by_attribute("name", std::string(name).c_str()) : pugi::xml_node();
}

void LayoutFile::report(ptrdiff_t offset, std::string_view fault) const {
    const auto line = 1 + std::count(text.begin(), text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(text.size())), '\n');
    logOnce(LogLevel::Error, "layout", path + ":" + std::to_string(line) + ": " + std::string(fault));
}

bool hasLayout(std::string_view name) { return allFiles().contains(stem(name)); }

std::vector<std::string> missingLayouts() {
    std::vector<std::string> missing;
    for (const auto& [name, path] : allFiles())
        if (findFile(path).empty()) missing.push_back(name);
    std::ranges::sort(missing);
    return missing;
}

void forgetLayouts() {
    files.reset();
    parsed.clear();
}

void Attribute::report(std::string_view fault) const {
    file_.report(element_.offset_debug(),
                 std::string(attribute_.name()) + "=\"" + attribute_.value() + "\" of " + element_.name() + " " + std::string(fault));
}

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
    const auto found = std::find(words.begin(), words.end(), attribute_.value());
    if (found != words.end()) return int(found - words.begin());
    std::string known;
    for (const std::string_view word : words) known += (known.empty() ? "" : ", ") + std::string(word);
    report("is none of " + known);
    return 0;
}

std::vector<float> Attribute::numbers(size_t least, size_t most) const {
    std::vector<float> found;
    const char *at = attribute_.value(), *end = at + std::strlen(at);
    while (at < end) {
        float number = 0;
        const auto [next, fault] = std::from_chars(at, end, number);
        if (fault != std::errc() || !std::isfinite(number)) break;
        found.push_back(number);
        for (at = next; at < end && *at == ' ';) ++at;
    }
    if (at == end && found.size() >= least && found.size() <= most) return found;
    report(most == 1 ? "is no number" : "takes " + std::to_string(most) + " numbers");
    return std::vector<float>(most);
}

void Attribute::read(float& value) const { value = numbers(1, 1)[0]; }
void Attribute::read(int& value) const { value = int(as<int64_t>()); }
void Attribute::read(int64_t& value) const {
    const std::string_view text = attribute_.value();
    const auto [end, fault] = std::from_chars(text.begin(), text.end(), value);
    if (fault != std::errc() || end != text.end()) report("is no whole number");
}
void Attribute::read(bool& value) const {
    const std::string_view text = attribute_.value();
    value = text == "yes" || text == "true";
    if (!value && text != "no" && text != "false") report("is neither yes nor no");
}
void Attribute::read(Vec2& value) const {
    const auto both = numbers(1, 2);
    value = {both.front(), both.back()};
}
void Attribute::read(Vec3& value) const {
    const auto all = numbers(3, 3);
    value = {all[0], all[1], all[2]};
}
void Attribute::read(Rect& value) const {
    const auto all = numbers(4, 4);
    value = {all[0], all[1], all[2], all[3]};
}
void Attribute::read(Colour& value) const {
    const std::string_view text = attribute_.value();
    if (const Tones* named = findTones(text)) {
        const Vec4 mid = glm::round(named->mid * 255.f);
        value = {uint8_t(mid.x), uint8_t(mid.y), uint8_t(mid.z)};
        return;
    }
    uint32_t rgb = 0;
    const auto [end, fault] = std::from_chars(text.begin() + !text.empty(), text.end(), rgb, 16);
    if (text.size() != 7 || text[0] != '#' || fault != std::errc() || end != text.end())
        return report("is no colour like #ffd98a, and none of the palette");
    value = Colour::hex(rgb);
}
void Attribute::read(std::optional<Shadow>& value) const {
    const bool usual = *attribute_.value() == 0;
    const std::vector<float> all = usual ? std::vector<float>{0, -1.5f} : numbers(2, 3);
    value = Shadow{.blur = all.size() > 2 ? all[2] : 0, .offset = {all[0], all[1]}};
}
}  // namespace engine
