// What a player does with fingers, mouse and keys.
#include <glm/geometric.hpp>

#include "app/play/command.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/targets.h"
#include "app/play/thumb.h"
#include "engine/input/keyboard.h"
#include "engine/loop/loop.h"
#include "engine/text/language.h"

using engine::Vec2;
namespace input = engine::input;

namespace play {
namespace {
constexpr float tapSeconds = 2 * engine::stepSeconds, gestureSeconds = 0.3f;
constexpr float pinchReach = 60;  // from the middle to each finger, where they are nearest

/// Does the deed once the target rests and can be touched.
Answer onTarget(std::string_view path, const std::function<Answer(const Target&)>& deed) {
    const auto await = [&] {
        std::optional<Vec2> before;
        return awaitTarget(path, [&](const Target& target) {
            const auto last = std::exchange(before, target.point());
            return last && glm::distance(*last, *before) < 0.01f && canBeTouched(target);
        });
    };
    Target target = await();
    if (target && onlooker().beforeAction) {
        onlooker().beforeAction();
        target = await();
    }
    return target ? deed(target) : error(whyOutOfReach(path));
}

/// At once where a point is given.
Answer atPlace(const std::optional<Vec2>& point, std::string_view path, const std::function<Answer(Vec2)>& deed) {
    if (point) return isOnScreen(*point) ? deed(*point) : error("that is off the screen");
    const Thumb thumb;
    return onTarget(path, [&](const Target& target) { return deed(target.point()); });
}

/// For commands that take "TARGET NUMBER" or "X Y NUMBER".
Answer withPlaceAndNumber(Words& words, Answer (*deed)(Vec2 at, float number)) {
    const auto point = words.point();
    const std::string path = point ? "" : words.word();
    const auto number = words.number();
    return number ? atPlace(point, path, [&](Vec2 at) { return deed(at, float(*number)); }) : misused();
}

Answer acted() {
    step();
    onlooker().afterAction();
    return {};
}

/// Calls `move` in every step, with the share of the time that has passed.
void glide(float seconds, const std::function<void(float share)>& move) {
    const int moves = std::max(2, int(std::lround(seconds / engine::stepSeconds)));
    step();
    for (int i = 1; i <= moves; ++i) {
        move(float(i) / float(moves));
        step();
    }
}

Answer holdAt(Vec2 at, float seconds) {
    input::press(at);
    wait(seconds);
    input::lift(at);
    return acted();
}

Answer tapAt(Vec2 at) {
    onlooker().tap(at);
    return holdAt(at, tapSeconds);
}

Answer wheelAt(Vec2 at, float notches) {
    input::wheel(at, {0, notches});
    return acted();
}

Answer pinchAt(Vec2 middle, float factor) {
    if (factor <= 0) return misused();
    const Vec2 from(pinchReach / std::min(1.f, factor), 0), to = from * factor;
    input::press(middle - from, 0), input::press(middle + from, 1);
    glide(gestureSeconds, [&](float share) {
        const Vec2 reach = from + (to - from) * share;
        input::move(middle - reach, 0), input::move(middle + reach, 1);
    });
    input::lift(middle - to, 0), input::lift(middle + to, 1);
    return acted();
}

const Command tapping("tap", "TARGET or X Y", [](Words& words) {
    const auto point = words.point();
    return atPlace(point, words.rest(), tapAt);
});
const Command holding("hold", "TARGET SECONDS or X Y SECONDS", [](Words& words) { return withPlaceAndNumber(words, holdAt); });
const Command wheeling("wheel", "TARGET NOTCHES or X Y NOTCHES", [](Words& words) { return withPlaceAndNumber(words, wheelAt); });
const Command pinching("pinch", "TARGET FACTOR or X Y FACTOR", [](Words& words) { return withPlaceAndNumber(words, pinchAt); });

/// A finger that stays, so that a script can look at what shows only under it.
std::optional<Vec2> resting;

const Command touching("touch", "TARGET or X Y", [](Words& words) {
    const auto point = words.point();
    return atPlace(point, words.rest(), [](Vec2 at) {
        input::press(resting.emplace(at));
        return acted();
    });
});
const Command lifting("lift", "", [](Words&) {
    if (!resting) return error("no finger is on the screen");
    input::lift(*std::exchange(resting, {}));
    return acted();
});

Answer dragOnto(std::string_view path, std::string_view goal) {
    return onTarget(path, [&](const Target& target) {
        const Target onto = findTarget(goal);
        return onto ? drag(target.point(), onto.point()) : error(whyOutOfReach(goal));
    });
}

const Command dragging("drag", "X1 Y1 X2 Y2 [SECONDS] or TARGET SHARE or TARGET TARGET", [](Words& words) {
    if (const auto from = words.point()) {
        const auto to = words.point();
        if (!to) return misused();
        if (!isOnScreen(*from)) return error("that begins off the screen");
        return drag(*from, *to, float(words.number().value_or(gestureSeconds)));
    }
    const std::string path = words.word();
    if (const auto share = words.number()) return dragAlong(path, float(*share));
    return words.isEmpty() ? misused() : dragOnto(path, words.rest());
});

const Command typing("type", "TEXT", [](Words& words) {
    if (!input::takesTyping()) return error("no text entry is open");
    input::type(words.rest());
    return acted();
});

const Command pressing("press", "return or backspace", [](Words& words) {
    const std::string key = words.word();
    if (key != "return" && key != "backspace") return misused();
    if (!input::takesTyping()) return error("no text entry is open");
    input::key(key == "return" ? input::Key::Return : input::Key::Backspace);
    return acted();
});

const Command resizing("resize", "HEIGHT", [](Words& words) {
    const auto height = words.number();
    if (!height) return misused();
    onlooker().beforeAction();
    setHeight(float(*height));
    return acted();
});

const Command goingBack("back", "", [](Words&) {
    onlooker().beforeAction();
    input::back();
    return acted();
});
}  // namespace

Answer tap(std::string_view target) { return atPlace({}, target, tapAt); }

Answer hold(std::string_view target, float seconds) {
    return atPlace({}, target, [&](Vec2 at) { return holdAt(at, seconds); });
}

Answer dragAlong(std::string_view path, float share) {
    return onTarget(path, [&](const Target& target) {
        const engine::Node& node = *target.node;
        const engine::Size size = node.size();
        const auto at = [&](float part) {
            if (size.h > size.w) return node.toWorld({size.w / 2, size.h * (1 - part)});
            return node.toWorld({size.w * (engine::readsRightToLeft() ? 1 - part : part), size.h / 2});
        };
        return drag(at(0.5f), at(share));
    });
}

Answer drag(Vec2 from, Vec2 to, float seconds) {
    input::press(from);
    glide(seconds, [&](float share) { input::move(from + (to - from) * share); });
    input::lift(to);
    return acted();
}
}  // namespace play
