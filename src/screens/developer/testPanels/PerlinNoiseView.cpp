/*
 * Bends a straight segment by noise and draws the result as three curves over the white segment.
 * btnApplyClick() reads the three fields, checks them and keeps them in noise_; updateDrawNode()
 * then takes the points of samples() and joins them by linear, cosine and cubic interpolation. The
 * constructor just fills in the fields, so nothing is drawn before the first accepted press.
 */
#include "screens/developer/testPanels/PerlinNoiseView.h"

#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "base/curves.h"
#include "engine/dev/log.h"
#include "engine/render/render.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

using engine::Colour;
using engine::Vec2;

static const ViewRegistration<PerlinNoiseView> registeredNoiseCurve("perlinNoiseView");

namespace {
constexpr Vec2 segmentStart(0, 0), segmentEnd(500, 400);
// The segment is about 640.3 long, so a positive step below about 0.064 is refused.
constexpr double mostSamples = 10000, mostOctaves = 16;  // beyond them a drawing would take seconds

/// Ten pieces between each two samples; `between` knows their neighbours too.
template <class Between>
std::vector<Vec2> curveThrough(const std::vector<Vec2>& samples, Between between) {
    std::vector<Vec2> curve;
    for (size_t i = 0; i + 1 < samples.size(); ++i) {
        const Vec2 from = samples[i], to = samples[i + 1];
        // The first and last piece lack a neighbour, so one is mirrored: from (10, 0) and to (20,
        // 0) give (0, 0) before and (30, 0) after.
        const Vec2 before = i > 0 ? samples[i - 1] : from * 2.f - to, after = i + 2 < samples.size() ? samples[i + 2] : to * 2.f - from;
        curve.push_back(from);
        // With both ends a piece has 11 points, so inner samples occur twice. 64 samples make 63
        // pieces and 693 points.
        for (int tenth = 1; tenth < 10; ++tenth) curve.push_back(between(before, from, to, after, float(tenth) / 10));
        curve.push_back(to);
    }
    return curve;
}

void draw(engine::Shapes& shapes, const std::vector<Vec2>& curve, Colour colour) {
    constexpr float width = 1.5f, shortest = 0.25f;  // what is shorter can't be seen
    if (curve.empty()) return;
    Vec2 from = curve.front();
    // `from` moves on only when a line is drawn, so short pieces add up until they reach 0.25. The
    // last point is drawn however near it is, or the curve would end early.
    for (const Vec2& to : curve)
        if (glm::distance(from, to) >= shortest || &to == &curve.back()) shapes.line(from, to, width, colour), from = to;
}
}  // namespace

PerlinNoiseView::PerlinNoiseView(engine::Body body)
    : developerPanel(std::move(body)), drawNode_(node().add(engine::create<engine::Shapes>(), 1)) {
    drawNode_.name = "drawNode";
    drawNode_.setPosition({0, 300});
    widget<commonFramTitle>("Top_CCS_commonFramTitle_chat");
    auto& apply = child<engine::Button>("Button_Apply");
    apply.setTitle("应用");
    apply.onClick([this] { btnApplyClick(); });
    child<engine::Text>("Text_persitence").setText("衰减");
    child<engine::Text>("Text_octaves").setText("倍频");
    child<engine::Text>("Text_delta").setText("步长");
    for (const auto& [field, value] : {std::pair(&persistence_, noise_.persistence), {&octaves_, noise_.octaves}, {&step_, noise_.step}})
        VeskDChangeToEditBox(*field, {.text = fmt::format("{}", value)});
}

void PerlinNoiseView::btnApplyClick() {
    VeskDPlaySound();
    // Where a text gives no number, the last accepted value stands in.
    const Noise typed{typedDecimal(persistence_.text()).value_or(noise_.persistence),
                      typedDecimal(octaves_.text()).value_or(noise_.octaves), typedDecimal(step_.text()).value_or(noise_.step)};
    // Zero must be tested before the division. A negative step passes, but samples() then returns
    // no points and just the white segment appears.
    if (typed.step == 0 || glm::distance(segmentStart, segmentEnd) / typed.step > mostSamples)
        return VeskDShowMsgTip(fmt::format("步长不能为0，采样点不能超过{}个", mostSamples));  // no step of 0, no more samples than that
    if (typed.octaves > mostOctaves) return VeskDShowMsgTip(fmt::format("倍频不能超过{}", mostOctaves));
    noise_ = typed;
    updateDrawNode();
}

/// The first and the last one stay on the segment.
std::vector<Vec2> PerlinNoiseView::samples() const {
    constexpr double strength = 50, farAway = 1e4;  // beyond every screen
    // `aside` has length 1 and stands at a right angle to the segment, about (-0.62, 0.78), so
    // noise shifts a point purely sideways.
    const Vec2 way = segmentEnd - segmentStart, aside = Vec2(-way.y, way.x) / glm::length(way);
    // A step of 10 gives 64 samples, spread evenly about 10.005 apart. The first lies one share
    // along the way, not at segmentStart.
    const int count = int(std::max(0., std::floor(glm::length(way) / noise_.step)));
    std::vector<Vec2> samples;
    for (int i = 1; i <= count; ++i) {
        const Vec2 at = VeskDLinearInterpolate(segmentStart, segmentEnd, float(i) / float(count));
        const bool bends = i > 1 && i < count;
        const double noise = bends ? PerlinNoise(at.x, at.y, noise_.persistence, int(std::max(0., noise_.octaves))) : 0;
        // The clamp bounds the shift when a large persistence makes the noise huge.
        samples.push_back(at + aside * float(std::clamp(strength * noise, -farAway, farAway)));
    }
    return samples;
}

void PerlinNoiseView::updateDrawNode() {
    constexpr Colour white{255, 255, 255}, red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255};
    constexpr float width = 1.5f;
    const std::vector<Vec2> points = samples();
    const auto straight = curveThrough(points, [](Vec2, Vec2 a, Vec2 b, Vec2, float share) { return VeskDLinearInterpolate(a, b, share); });
    const auto eased = curveThrough(points, [](Vec2, Vec2 a, Vec2 b, Vec2, float share) { return VeskDCalcCosine(a, b, share); });
    // Of the three ways, this one alone uses the outer neighbours that curveThrough() hands over.
    const auto smooth = curveThrough(points, VeskDCubicInterpolate);
    drawNode_.clear();
    drawNode_.line(segmentStart, segmentEnd, width, white);
    draw(drawNode_, straight, red);
    draw(drawNode_, eased, green);
    draw(drawNode_, smooth, blue);
    drawNode_.line(segmentStart, segmentEnd, width, white);
    engine::log(engine::LogLevel::Debug, "noise", fmt::format("points: {} {} {}", straight.size(), eased.size(), smooth.size()));
}
