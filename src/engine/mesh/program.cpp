#include "engine/mesh/program.h"

#include <GLES3/gl3.h>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "engine/object/value.h"
#include "engine/render/batch.h"
#include "engine/store/files.h"
#include "engine/store/record.h"
#include "engine/store/table.h"
#include "engine/texture/sampling.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr std::string_view vertexStart = R"(
attribute vec3 at;
attribute vec2 uv;
attribute vec4 colour;
attribute vec4 look;
uniform mat4 view;
uniform highp vec4 time;
varying highp vec2 place;
varying vec4 tint;
varying vec4 kind;
#define main change
#line 1
)";
constexpr std::string_view vertexEnd = R"(
#undef main
void main() {
    place = uv, tint = colour, kind = look;
    gl_Position = view * vec4(at, 1.);
    change();
})";
constexpr std::string_view fragmentStart = R"(
precision highp float;
uniform sampler2D picture, mask;
uniform vec4 time, frame, area;
uniform vec2 pixel, size;
uniform vec3 maskSize;
varying highp vec2 place;
varying vec4 tint;
varying vec4 kind;
vec4 tiled(sampler2D s, vec4 st, vec2 p) { return texture2D(s, p * st.xy + st.zw); }
vec2 onScreen() { return (gl_FragCoord.xy - area.xy) / area.zw; }
vec2 captured(vec2 p) { return (area.xy + p * area.zw) / (area.xy + area.zw); }
#define main shade
#line 1
)";
constexpr std::string_view fragmentEnd = R"(
#undef main
void main() {
    shade();
    vec4 c = gl_FragColor;
    c.rgb = mix(c.rgb, min(dot(c.rgb, vec3(.299, .587, .114)) * vec3(.9, .97, 1.16), vec3(c.a)), kind.x) * mix(1., c.a, kind.z);
    if (maskSize.z > 0.) c *= texture2D(mask, gl_FragCoord.xy * maskSize.xy).a;
    gl_FragColor = vec4(c.rgb, c.a * kind.y);
})";
constexpr double wrapsAfter = 1000;  // seconds: all scroll rates meet again there

/// A stem of a file, or the text itself.
std::string readCode(const std::string& code, const char* ending) {
    if (code.find('{') != code.npos) return code;
    std::string stem = code.substr(code.rfind('/') + 1);
    stem = stem.substr(0, stem.find('.'));
    return readFile("shaders/" + stem + ending).value_or("");
}

Vec4 timeNow() {
    const auto t = float(std::fmod(double(stepCount()) * stepSeconds, wrapsAfter));
    return {t / 10, t, 2 * t, 4 * t};
}

/// Writes down one value of a program. One that the program doesn't read is left out: so time passes only for those that look at it.
struct Teller {
    std::vector<ProgramValue>& told;
    uint32_t program;
    std::string name;
    Vec4 time;
    void tell(ProgramValue::Kind kind, Vec4 numbers, const Texture* texture = nullptr) const {
        if (const int place = glGetUniformLocation(program, name.c_str()); place >= 0) told.push_back({place, kind, numbers, texture});
    }
    void operator()(float value) const { tell(ProgramValue::Float, Vec4(value)); }
    void operator()(int value) const { tell(ProgramValue::Whole, Vec4(float(value))); }
    void operator()(Vec2 value) const { tell(ProgramValue::Float2, {value, 0, 0}); }
    void operator()(Vec3 value) const { tell(ProgramValue::Float3, {value, 0}); }
    void operator()(Vec4 value) const { tell(ProgramValue::Float4, value); }
    void operator()(Scroll rate) const { (*this)(Vec2(std::fmod(rate.u * time.y, 1.f), std::fmod(rate.v * time.y, 1.f))); }
    void operator()(const std::vector<float>& values) const {
        for (size_t i = 0; i < values.size(); ++i) Teller{told, program, name + '[' + std::to_string(i) + ']'}(values[i]);
    }
    void operator()(const std::string& picture) const {
        if (glGetUniformLocation(program, name.c_str()) >= 0) (*this)(findPattern(picture));
    }
    void operator()(const Ref<Texture>& texture) const {
        if (texture) tell(ProgramValue::Sampler, Vec4(0), texture.get());
    }
};

/// Programs whose vertex part says where its corners lie.
std::set<uint32_t>& movingPrograms() {
    static std::set<uint32_t> programs;
    return programs;
}
}  // namespace

uint32_t findProgram(const ShaderCode& code) {
    static std::map<std::string, uint32_t> known;
    static int read = tableGeneration();
    if (read != tableGeneration()) known.clear(), read = tableGeneration();  // nodes go on with the programs they have
    const std::string key = code.defines + '\n' + code.vertex + '\n' + code.fragment;
    const auto [place, fresh] = known.try_emplace(key, 0);
    if (!fresh) return place->second;
    const std::string fragment = readCode(code.fragment, ".frag"), vertex = readCode(code.vertex, ".vert");
    const std::string name = code.fragment.find('{') == code.fragment.npos ? code.fragment : "source";
    if (fragment.empty()) {
        log(LogLevel::Error, "shader", "no program " + name);
        return 0;
    }
    const auto whole = [&](std::string_view start, const std::string& own, std::string_view end) {
        return "#version 100\n" + code.defines + std::string(start) + own + std::string(end);
    };
    const std::string wholeVertex = whole(vertexStart, vertex.empty() ? "void main() {}" : vertex, vertexEnd);
    place->second = compileProgram(wholeVertex.c_str(), whole(fragmentStart, fragment, fragmentEnd).c_str(), name);
    if (place->second && vertex.find("gl_Position") != vertex.npos) movingPrograms().insert(place->second);
    return place->second;
}

void Effect::use(uint32_t compiled) {
    program = compiled;
    movesVertices = movingPrograms().contains(compiled);
}

void Effect::tellValues(std::vector<ProgramValue>& told) const {
    const auto held = values.find("time");
    const Vec4 time = held != values.end() && std::holds_alternative<Vec4>(held->second) ? std::get<Vec4>(held->second) : timeNow();
    const auto named = [&](std::string name) { return Teller{told, program, std::move(name), time}; };
    named("time")(time);
    named("frame")(Vec4(frame.x, frame.y, frame.w, frame.h));
    named("pixel")(Vec2(1 / texture.w, 1 / texture.h));
    if (const Node* drawn = node.get()) named("size")(Vec2(drawn->size().w, drawn->size().h));
    for (const auto& [name, value] : values) std::visit(named(name), value);
}

/// A picture that says more than its name.
static Ref<Texture> readPicture(const Value& value) {
    const Ref<Texture> texture = findPattern(*value["texture"].text());
    Sampling sampling{.hasMipmap = value.value("hasMipmap", false), .texForce = value.value("texForce", false)};
    for (const Value& each : value["texParam"].items()) sampling.texParam.push_back(int(each.number().value_or(0)));
    setSampling(*texture, sampling);
    return texture;
}

std::map<std::string, Uniform> readValues(std::string_view name) {
    std::map<std::string, Uniform> values;
    const auto parsed = name.empty() ? std::nullopt : readRecord("shaders/" + std::string(name) + ".json");
    if (!parsed) return values;
    for (const auto& [key, value] : parsed->fields()) {
        std::vector<float> numbers;
        for (const Value& item : value.items()) numbers.push_back(float(item.number().value_or(0)));
        if (value.text()) values[key] = *value.text();
        else if (value.number()) values[key] = float(*value.number());
        else if (value["texture"].text()) values[key] = readPicture(value);
        else if (!value.fields().empty()) values[key] = Scroll{float(value.value("u", 0.0)), float(value.value("v", 0.0))};
        else if (numbers.size() == 2) values[key] = Vec2(numbers[0], numbers[1]);
        else if (numbers.size() == 3) values[key] = Vec3(numbers[0], numbers[1], numbers[2]);
        else if (numbers.size() == 4) values[key] = Vec4(numbers[0], numbers[1], numbers[2], numbers[3]);
        else values[key] = numbers;
    }
    return values;
}
}  // namespace engine
