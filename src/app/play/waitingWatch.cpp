#include "app/play/waitingWatch.h"

#include "app/play/command.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "engine/loop/loop.h"
#include "engine/time/clock.h"
#include "state/realm/mishaps.h"
#include "ui/panels/commonLoading.h"

using engine::Node;

namespace play {
namespace {
std::vector<Node*> standingIndicators() {
    std::vector<Node*> found;
    forEachVisible(engine::scene(), [&](Node& node) {
        if (node.attached<commonLoading>()) found.push_back(&node);
    });
    return found;
}

/// Since an indicator was noticed, or shortly before. That it lasts is no flaw then: its time-out tells the player.
bool wasAnswerKeptBack(uint64_t noticed) {
    constexpr float untilNoticed = 4;  // random play waits up to three seconds before it looks
    const uint64_t last = stepOfLastMishap();
    return last && float(last) + untilNoticed / engine::stepSeconds >= float(noticed);
}

bool stillStands(const Node* indicator) { return indicator && indicator->visibleInScene(); }

const Command expectingAWait("expect waiting", "", [](Words&) {
    return waitUntil([] { return !standingIndicators().empty(); }) ? Answer() : error("no waiting indicator stands");
});
}  // namespace

void WaitingWatch::notice() {
    for (Node* indicator : standingIndicators())
        if (std::ranges::none_of(since_, [&](const auto& known) { return known.first.get() == indicator; }))
            since_.emplace_back(indicator, engine::stepCount());
}

bool WaitingWatch::isWaiting() const {
    return std::ranges::any_of(since_, [](const auto& known) { return stillStands(known.first.get()); });
}

std::vector<Flaw> WaitingWatch::overdue() {
    std::vector<Flaw> flaws;
    constexpr float longestWait = 10;  // seconds; less than the time-out of an indicator
    std::erase_if(since_, [&](const auto& known) {
        const Node* indicator = known.first.get();
        if (!stillStands(indicator)) return true;
        if (float(engine::stepCount() - known.second) * engine::stepSeconds < longestWait) return false;
        if (!wasAnswerKeptBack(known.second)) flaws.push_back({"waiting", whereIs(*indicator->parent()), "the indicator doesn't end"});
        return true;
    });
    return flaws;
}
}  // namespace play
