#include "engine/particle/emitter.h"

#include <charconv>

#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/store/record.h"
#include "engine/store/table.h"

namespace engine {
namespace {
constexpr std::string_view names[Emitter::Count] = {
    "duration",   "rate",      "life",       "speed",     "angle",    "x",         "y",        "gravityX",
    "gravityY",   "radial",    "tangential", "startSize", "endSize",  "startSpin", "endSpin",  "startRed",
    "startGreen", "startBlue", "startAlpha", "endRed",    "endGreen", "endBlue",   "endAlpha",
};

/// One of the many emitters that only differ a little from a common one.
struct Variant {
    std::string like, colour, fades, picture;
    int total = 0;
    float size = 1, reach = 1;
    float lasts = 0;  // s; 0: as the common one
    COLUMNS(like, colour, fades, picture, total, size, reach, lasts)
};

void setColour(Emitter& emitter, Emitter::Property red, const std::string& colour) {
    uint32_t rgb = 0;
    const char* end = colour.data() + colour.size();
    if (colour.size() != 7 || colour[0] != '#' || std::from_chars(colour.data() + 1, end, rgb, 16).ptr != end)
        return logOnce(LogLevel::Error, "particles", "no colour: " + colour);
    for (int i = 0; i < 3; ++i) emitter.values[size_t(red + i)] = {float(rgb >> (16 - 8 * i) & 255) / 255, 0};
}

Emitter parse(const Value& file, const std::string& name) {
    Emitter emitter;
    for (const auto& [key, value] : file.fields()) {
        if (key == "picture") emitter.picture = value.text() ? *value.text() : "dot";
        else if (key == "total") emitter.total = int(value.whole().value_or(25));
        else if (key == "additive") emitter.additive = value.truth().value_or(false);
        else if (key == "startColour" && value.text()) setColour(emitter, Emitter::StartRed, *value.text());
        else if (key == "endColour" && value.text()) setColour(emitter, Emitter::EndRed, *value.text());
        else if (const auto property = Emitter::property(key); property && value.number())
            emitter.values[*property] = {float(*value.number()), 0};
        else if (property && value.items().size() == 2)
            emitter.values[*property] = {float(value.items()[0].number().value_or(0)), float(value.items()[1].number().value_or(0))};
        else log(LogLevel::Error, "particles", name + ": " + key + " is unknown or has no value");
    }
    return emitter;
}

std::optional<Emitter> fromFile(const std::string& name) {
    const std::string path = "particles/" + name + ".json";
    if (findFile(path).empty()) return {};
    const auto file = readRecord(path);
    return file ? parse(*file, name) : Emitter();
}

/// Over at once, and without a particle.
Emitter nothing() {
    Emitter emitter;
    emitter.total = 0;
    emitter.values[Emitter::Duration].value = 0;
    return emitter;
}

Emitter read(const std::string& name) {
    if (const auto emitter = fromFile(name)) return *emitter;
    static const Table<Variant> variants("emitters");
    const Variant& variant = variants.at(name);
    Emitter emitter = fromFile(variant.like).value_or(nothing());
    if (!variant.colour.empty()) setColour(emitter, Emitter::StartRed, variant.colour);
    if (!variant.colour.empty() || !variant.fades.empty())
        setColour(emitter, Emitter::EndRed, variant.fades.empty() ? variant.colour : variant.fades);
    if (!variant.picture.empty()) emitter.picture = variant.picture;
    if (variant.total > 0) emitter.total = variant.total;
    if (variant.lasts > 0) emitter.values[Emitter::Duration].value = variant.lasts;
    const auto scale = [&](Emitter::Property property, float by) {
        emitter.values[property].value *= by, emitter.values[property].spread *= by;
    };
    for (const auto size : {Emitter::StartSize, Emitter::EndSize}) scale(size, variant.size);
    for (const auto way : {Emitter::X, Emitter::Y, Emitter::Speed, Emitter::GravityX, Emitter::GravityY}) scale(way, variant.reach);
    return emitter;
}
}  // namespace

Emitter::Emitter() {
    values[Duration].value = -1;
    values[Life] = {1, 0.3f};
    values[Angle] = {90, 180};
    values[StartSize].value = values[EndSize].value = 20;
    for (int i = StartRed; i < Count; ++i) values[size_t(i)].value = 1;
}

std::optional<Emitter::Property> Emitter::property(std::string_view name) {
    const auto found = std::find(std::begin(names), std::end(names), name);
    return found == std::end(names) ? std::nullopt : std::optional(Property(found - names));
}

const Emitter& findEmitter(const std::string& name) {
    static std::map<std::string, Emitter> known;
    static int generation = tableGeneration();
    if (std::exchange(generation, tableGeneration()) != tableGeneration()) known.clear();
    const auto found = known.find(name);
    return found != known.end() ? found->second : known.emplace(name, read(name)).first->second;
}
}  // namespace engine
