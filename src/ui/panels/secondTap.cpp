#include "ui/panels/secondTap.h"

#include <glm/geometric.hpp>
#include <set>

#include "engine/input/heard.h"
#include "engine/input/inList.h"
#include "engine/input/touch.h"
#include "engine/list/tappedRow.h"
#include "engine/loop/loop.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"

using engine::Vec2, engine::input::lastLift;

namespace {
constexpr float untilSeen = 0.5f, doubleTap = 0.35f;
constexpr float watched = 1.5f;  // after a tap; where something moves all the time, no place stays deaf
constexpr float rhythm = 0.8f;   // at most from a tap to the next but one, of who taps on
constexpr float thumb = 36;      // points within which two taps are meant for one place

/// What answers a tap.
struct Hearers {
    std::string looks;         // the same of a row that was made anew, and of the next page's arrow
    engine::OwnerId sign = 0;  // an arrow, a "+" or a cross: it needs no reading
    bool wasInSight = true;    // when he last tapped, behind what answered him
};

Vec2 place{0};  // of his last tap
Hearers meant, standing;
std::set<engine::OwnerId> inSight;                 // at his last tap
uint64_t came = 0, costlyTap = 0, windowSeen = 0;  // steps
bool tapsOn = false;                               // a tap in this row was taken already

float secondsSince(uint64_t step) { return float(engine::stepCount() - step) * engine::stepSeconds; }

Hearers hearersAt(Vec2 point) {
    constexpr float widestSign = 72;
    Hearers found;
    for (const engine::Node* node : engine::input::nodesAt(point)) {
        if (!engine::answersTouches(*node)) continue;
        found.wasInSight &= inSight.contains(node->id());
        const auto* button = dynamic_cast<const engine::Button*>(node);
        const bool isPicture = button && !button->frame().empty() && button->children().empty();
        if (isPicture && std::max(button->size().w, button->size().h) <= widestSign) {
            found.sign = node->id(), found.looks += button->frame();
        } else {
            const std::string words = button && engine::standsInList(*node) ? engine::wordsIn(*node) : "";
            found.looks += words.empty() ? std::to_string(node->id()) : words;
        }
        found.looks += ' ';
    }
    return found;
}

void look() {
    if (!lastLift() || secondsSince(lastLift()->step) > watched) return;
    Hearers now = hearersAt(place);
    if (now.looks != standing.looks) came = engine::stepCount();
    standing = std::move(now);
}

bool isHasty(Vec2 point) {
    look();
    if (isDeafAt(point)) {
        came = engine::stepCount();
        return tapsOn = true;
    }
    const Hearers now = hearersAt(point);
    tapsOn = tapsOn && now.looks == meant.looks && lastLift() && secondsSince(lastLift()->step) < rhythm;
    place = point, meant = standing = now;
    inSight.clear();
    for (const engine::Node* node : engine::input::inSightAt(point)) inSight.insert(node->id());
    return false;
}
}  // namespace

SecondTapGuard::SecondTapGuard() { name = "tapShield"; }

void SecondTapGuard::onEnter() {
    engine::input::judgePresses(isHasty);
    engine::scheduler().every(id(), 0, [](float) { look(); });
}
void SecondTapGuard::onExit() {
    engine::input::judgePresses({});
    engine::scheduler().cancelAll(id());
}

bool isDeafAt(Vec2 point) {
    if (engine::stepCount() < windowSeen) return true;
    const auto tap = lastLift();
    if (!tap || !tap->isTap || glm::distance(point, tap->at) > thumb) return false;
    const float passed = secondsSince(tap->step);
    if (tap->step == costlyTap && passed < doubleTap) return true;
    if (standing.looks != meant.looks && !standing.wasInSight && !standing.sign) return passed < watched && secondsSince(came) < untilSeen;
    return passed < doubleTap && !tapsOn && !(meant.sign && meant.sign == standing.sign);
}

void shieldFromSecondTap() {
    if (const auto lift = lastLift()) costlyTap = lift->step;
}

void passOverHastyTaps() { windowSeen = engine::stepCount() + uint64_t(untilSeen * engine::stepsInSecond); }
