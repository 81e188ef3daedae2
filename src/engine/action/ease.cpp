#include "engine/action/action.h"

#include <numbers>

namespace engine {
namespace {
constexpr float pi = std::numbers::pi_v<float>;
constexpr float overshoot = 1.70158f;

using Curve = float (*)(float);

/// A curve mirrored to leave fast and arrive slowly, and one that does both, half of its way each.
template <Curve in>
float out(float k) {
    return 1 - in(1 - k);
}
template <Curve in>
float inOut(float k) {
    return k < 0.5f ? in(2 * k) / 2 : 1 - in(2 - 2 * k) / 2;
}

float linear(float k) { return k; }
float quad(float k) { return k * k; }
float cubic(float k) { return k * k * k; }
float quint(float k) { return k * k * k * k * k; }
float sine(float k) { return 1 - std::cos(k * pi / 2); }
float expo(float k) { return std::exp2(10 * (k - 1)); }  // leaves from 2^-10, not from 0
float circle(float k) { return 1 - std::sqrt(std::max(0.f, 1 - k * k)); }
float back(float k) { return k * k * ((overshoot + 1) * k - overshoot); }
float backBothWays(float k) {
    constexpr float more = overshoot * 1.525f;
    return k * k * ((more + 1) * k - more);
}
float bounceOut(float k) {
    constexpr float n = 7.5625f, width = 2.75f;
    struct Hop {
        float end, middle, low;
    };
    constexpr Hop hops[] = {{1, 0, 0}, {2, 1.5f, 0.75f}, {2.5f, 2.25f, 0.9375f}, {2.75f, 2.625f, 0.984375f}};
    const Hop& hop = *std::find_if(hops, hops + 3, [=](const Hop& each) { return k < each.end / width; });
    return n * (k - hop.middle / width) * (k - hop.middle / width) + hop.low;
}
float bounce(float k) { return 1 - bounceOut(1 - k); }

constexpr Curve curves[] = {
    linear,        quad, out<quad>, inOut<quad>,         cubic,  out<cubic>, inOut<cubic>,  quint,  out<quint>,
    inOut<quint>,  sine, out<sine>, inOut<sine>,         expo,   out<expo>,  inOut<expo>,   circle, out<circle>,
    inOut<circle>, back, out<back>, inOut<backBothWays>, bounce, bounceOut,  inOut<bounce>,
};
static_assert(std::size(curves) == size_t(Ease::BounceInOut) + 1);
}  // namespace

float eased(Ease ease, float progress) { return curves[size_t(ease)](progress); }
}  // namespace engine
