// A player who touches whatever he sees, over a bad connection: he finds what nobody thought of.
#include <fmt/format.h>

#include <deque>
#include <random>

#include "app/play/command.h"
#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/waitingWatch.h"
#include "engine/dev/log.h"
#include "engine/input/keyboard.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/phone/phone.h"
#include "engine/store/keptWork.h"
#include "engine/widget/widgets.h"
#include "state/realm/realm.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"

using engine::Node;
using engine::Vec2;

namespace play {
namespace {
constexpr int hour = 3600, day = 24 * hour;
/// A tester's own means: they would spoil the realm, or end the process.
constexpr std::string_view outOfBounds[] = {"Button_cheat", "Button_test"};

/// Parts in which a number below 0 means something: a place that isn't known, a lord without an account, a loss, an activity that rests,
/// what a cheat has laid.
constexpr std::string_view signedParts[] = {"allianceLogLine", "allianceTreasure",  "arenaFight",   "arenaFighter", "fortunes",
                                            "landBuilding",    "mobilizationBoard", "nextClownBox", "rankingSheet", "timetable"};

/// Where a number below 0 begins.
size_t findNegative(std::string_view fields) {
    bool isInText = false;
    for (size_t at = 0; at < fields.size(); ++at) {
        if (isInText && fields[at] == '\\') ++at;
        else if (fields[at] == '"') isInText = !isInText;
        else if (!isInText && fields[at] == '-' && fields[at - 1] != 'e') return at;
    }
    return fields.npos;
}

/// Nobody has less than nothing of anything.
std::optional<std::string> countBelowNone() {
    std::optional<std::string> found;
    Realm::seen().forEachSaved([&](std::string_view part, int64_t owner, std::string_view fields) {
        if (found || std::ranges::count(signedParts, part)) return;
        constexpr size_t before = 100;
        if (const size_t at = findNegative(fields); at != fields.npos)
            found = fmt::format("less than none in {} of {}: {}", part, owner, fields.substr(at - std::min(at, before), 2 * before));
    });
    return found;
}

class RandomPlayer {
public:
    explicit RandomPlayer(uint32_t seed) : chance_(seed) {}

    /// What went wrong; nothing while all is well.
    std::optional<std::string> act(int round) {
        const int errors = engine::errorsLogged();
        doSomething();
        if (engine::errorsLogged() > errors) return "an error was logged: " + engine::recentLog().back();
        waiting_.notice();
        if (const std::vector<Flaw> endless = waiting_.overdue(); !endless.empty()) return describe(endless.front());
        constexpr int betweenLeavings = 250;
        if (round % betweenLeavings) return {};
        const auto fault = countBelowNone();
        return fault ? fault : leaveEverything();
    }
    std::string lastDeeds() const { return fmt::to_string(fmt::join(deeds_, "\n    ")); }

private:
    int among(int count) { return std::uniform_int_distribution(0, count - 1)(chance_); }
    Vec2 anywhere() {
        const engine::Size screen = engine::screenSize();
        while (true) {
            const Vec2 point{float(among(int(screen.w))), float(among(int(screen.h)))};
            if (!isOutOfBounds(point)) return point;
        }
    }
    static bool isOutOfBounds(Vec2 point) {
        bool isOut = false;
        forEachVisible(engine::scene(), [&](Node& node) {
            const auto [w, h] = node.size();
            isOut |= std::ranges::count(outOfBounds, node.name) && engine::Rect{0, 0, w, h}.contains(node.toLocal(point));
        });
        return isOut;
    }

    void doSomething() {
        const int what = among(100);
        if (what < 40) tapSomething();
        else if (what < 56) say("tap " + place(somethingSeen()));
        else if (what < 64) dragSomething();
        else if (what < 68) turnPage();
        else if (what < 71) holdSomething();
        else if (what < 76) typeSomething();
        else if (what < 84) say("back");
        else if (what < 87) say(fmt::format("wait {}", among(4)));
        else if (what < 90) moveClock();
        else if (what < 93) befall();
        else if (what < 96) othersWrite();
        else if (what < 97) resize();
        else if (what < 98) tapAgainAndAgain();
        else if (what < 99) zoom();
        else say("tap " + place(anywhere()));
    }

    /// Its middle; a random point when nothing can be touched.
    Vec2 somethingTouchable() {
        std::vector<const Node*> nodes;
        forEachVisible(engine::scene(), [&](Node& node) {
            const auto mode = engine::touchMode(node);
            if (mode != engine::Touch::Off && isOnScreen(middleOf(node)) && !std::ranges::count(outOfBounds, node.name))
                nodes.push_back(&node);
        });
        // What lies behind is tried a few times; the city alone has hundreds of buildings.
        for (int tries = 0; tries < 12 && !nodes.empty(); ++tries) {
            const Node& node = *nodes[size_t(among(int(nodes.size())))];
            if (canBeTouched(node)) return middleOf(node);
        }
        return anywhere();
    }
    /// The middle of a word or a picture: he doesn't know what hears him.
    Vec2 somethingSeen() {
        std::vector<const Node*> nodes;
        forEachVisible(engine::scene(), [&](Node& node) {
            if (dynamic_cast<const engine::Text*>(&node) || dynamic_cast<const engine::Sprite*>(&node)) nodes.push_back(&node);
        });
        for (int tries = 0; tries < 12 && !nodes.empty(); ++tries) {
            const Node& node = *nodes[size_t(among(int(nodes.size())))];
            const Vec2 at = middleOf(node);
            if (isInView(node, at) && !coverOf(node, at) && !isOutOfBounds(at)) return at;
        }
        return anywhere();
    }
    std::string place(Vec2 at) const { return fmt::format("{} {}", std::lround(at.x), std::lround(at.y)); }

    void tapSomething() { say("tap " + place(somethingTouchable())); }
    /// As whoever sees nothing happen, or whose finger trembles.
    void tapAgainAndAgain() {
        const std::string there = place(somethingTouchable());
        for (int i = 0; i < 4; ++i) say("tap " + there);
    }
    void zoom() { say(fmt::format("{} {} {}", among(2) ? "pinch" : "wheel", place(anywhere()), among(2) ? "0.5" : "2")); }
    void holdSomething() { say(fmt::format("hold {} 0.8", place(somethingTouchable()))); }
    void dragSomething() { dragTo(anywhere()); }
    void dragTo(Vec2 target) { say(fmt::format("drag {} {} 0.2", place(somethingTouchable()), place(target))); }
    /// Turns a page of a chat, a pager or tabs that follow the finger.
    void turnPage() {
        const engine::Size screen = engine::screenSize();
        const float y = float(among(int(screen.h))), from = screen.w * (among(2) ? 0.85f : 0.15f);
        say(fmt::format("drag {} {} 0.2", place({from, y}), place({screen.w - from, y})));
    }
    void othersWrite() {
        static constexpr std::string_view channels[] = {"kingdom", "alliance", "private", "room"};
        say(fmt::format("cheat chat text {} {}", 1 + among(5), channels[among(std::size(channels))]));
    }
    void resize() {
        static constexpr float heights[] = {engine::lowestScreen, 960, 1136, engine::highestScreen};
        say(fmt::format("resize {}", heights[among(std::size(heights))]));
    }
    void typeSomething() {
        static constexpr std::string_view texts[] = {"7",       "0", "-3", "99999999999999999999", "<color=ff0000>x</color> {name}",
                                                     "مرحبًا 👋", " "};
        if (engine::input::takesTyping()) say(among(3) ? fmt::format("type {}", texts[among(std::size(texts))]) : "press return");
        else tapSomething();
    }
    void moveClock() {
        static constexpr int spans[] = {1, 60, hour, 8 * hour, day, 9 * day};
        say(fmt::format("clock {}", 1 + among(spans[among(std::size(spans))])));
    }
    void befall() {
        constexpr int codes[] = {1, 5, 40001};
        Realm::Mishap mishap;
        const int kind = among(3);
        if (kind == 0) mishap.refusal = codes[among(std::size(codes))];
        else if (kind == 1) mishap.delay = 1 + among(20);
        else mishap.isLost = true;
        note(kind == 0 ? "(the next request is refused)" : kind == 1 ? "(the next request is late)" : "(the next request is lost)");
        Realm::running().befallNextRequest(mishap);
    }

    /// The back key closes everything, at the latest when an answer has been waited for in vain. A lesson is followed to its end.
    std::optional<std::string> leaveEverything() {
        constexpr int patience = 60;
        const auto isOpen = [] {
            onlooker().beforeAction();  // time passes in it: a box that is about to close needs no key any more
            return VeskDCurrentTopPanelFromManager() != nullptr;
        };
        for (int tries = 0; isOpen(); ++tries) {
            if (tries == patience) return topScreenName() + " can't be left";
            say("back");
            wait(tries < patience / 2 ? 0.2f : 2);
            const basePanel* top = VeskDCurrentTopPanelFromManager();
            const engine::Node* refusal = top ? top->node().find("Button_no") : nullptr;  // hidden where there is nothing to refuse
            const bool asksToLeave = VeskDPanelManager().size() == 1 && refusal && refusal->visibleInScene();
            if (topScreenName() == "commonPromptBox") say(asksToLeave ? "tap Button_no" : "tap Button_yes");
            else if (VeskDIsGameGuide() && tries % 2) dragTo({engine::screenSize().w / 2, engine::screenSize().h / 2});  // some want that
            else if (VeskDIsGameGuide()) say("tap hand");
            else if (top && top->isCantCloseByReturn)  // it wants an answer
                say(top->node().find("Button_ok") ? "tap Button_ok" : "tap " + place(middleOf(top->node())));
        }
        return {};
    }

    void note(std::string deed) {
        constexpr size_t remembered = 25;
        deeds_.push_back(std::move(deed));
        if (deeds_.size() > remembered) deeds_.pop_front();
    }
    void say(const std::string& line) {
        note(fmt::format("{:<32} on {}", line, topScreenName()));
        command(line);  // what can't be done just now is no fault
    }

    std::mt19937 chance_;
    WaitingWatch waiting_;
    std::deque<std::string> deeds_;
};

const Command playingAtRandom("random", "COUNT SEED", [](Words& words) {
    const auto count = words.number(), seed = words.number();
    if (!count || !seed || *count < 1 || *seed < 0) return misused();
    // He sees the same ones again and again.
    engine::keepWork(true);
    engine::provide("browser", [](std::string_view, const engine::Value&) { return true; });  // links open nothing
    RandomPlayer player{uint32_t(*seed)};
    for (int round = 1; round <= *count && !engine::isToldToEnd(); ++round)
        if (const auto fault = player.act(round)) return error(fmt::format("round {}: {}\n    {}", round, *fault, player.lastDeeds()));
    return Answer();
});
}  // namespace
}  // namespace play
