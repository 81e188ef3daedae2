/*
 * Builds tabs for waiting, for requests and for combining other tabs. The functions only describe
 * steps and hooks; the work starts when a context runs them and passes itself as self. Waiting
 * tabs give their result with output() and then end themselves with stop(), from an update, a
 * callback or an event hook. Combining tabs call subs under chosen names, and the number in a name
 * decides which step follows. schedulerCtrl differs: it is a context that feeds a clock of its
 * own.
 */
#include "ui/tabMachine/tabs.h"

#include "engine/net/net.h"
#include "engine/widget/widgets.h"
#include "ui/sound.h"

namespace g_t {
const context::Names anyOutputVars{"a1", "a2", "a3", "a4", "a5", "a6", "a7", "a8", "a9", "a10"};

Tab tabError() { return {.own = {.event = empty_event}}; }

Tab delay(std::optional<float> seconds) {
    // A tab without steps ends at once, unlike 0 seconds, which still waits for an update.
    if (!seconds) return {};
    return {.steps = {{"s1", {.run = [] {}, .update = [](context& self) { self.stop(); }, .updateInterval = *seconds}}},
            .nickName = "delay"};
}

Tab skipFrames(int count) {
    const auto update = [=, passed = 0](context& self) mutable {
        // A count of 3 ends at the third update; 0 and 1 both end at the first.
        if (++passed >= count) self.stop();
    };
    return {.steps = {{"s1", {.run = [] {}, .update = update}}}, .nickName = "skipFrames"};
}

Tab click(engine::Button& button, bool silent) {
    // Weak, so a waiting tab does not keep the button alive. Both lambdas check whether it still
    // exists.
    const engine::WeakRef<engine::Button> watched = &button;
    const auto listen = [=](context& self) {
        if (const auto shown = watched.get())
            shown->onClick([=, &self] {
                self.output(true);
                if (!silent) VeskDPlaySound();
                self.stop();
            });
    };
    // The click handler refers to self, so it must go when the tab ends, however it ends.
    const auto forget = [=] {
        if (const auto shown = watched.get()) shown->onClick({});
    };
    return {.steps = {{"s1", {listen}}}, .own = {.event = empty_event, .final = forget}, .nickName = "click"};
}

Tab httpGetJson(std::string url, float timeout) {
    const auto send = [=](context& self) {
        const engine::HttpRequest request{.url = url, .headers = {{"Content-Type", "application/json"}}, .limit = timeout};
        engine::http(request, self.id(), [&self](const engine::HttpReply& reply) {
            // A reply of 200 that cannot be parsed gives an empty value without a status; other
            // replies give an empty value and the status.
            if (reply.status == 200) self.output(engine::Value::parse(reply.body).value_or(engine::Value{}));
            else self.output(engine::Value{}, reply.status);
            self.stop();
        });
    };
    return {.steps = {{"s1", {send}}}, .own = {.event = empty_event}};
}

Tab seq(std::vector<Tab> tabs) {
    const auto next = [tabs = std::move(tabs), index = size_t{0}](context& self) mutable {
        // Checked before the notification, so a list of one tab never sends it.
        if (index == tabs.size()) return;
        if (index == 1) self.upwardNotify({.name = "concurrentSteps_step_start", .target = &self}, 1);
        const std::string name = "ss" + std::to_string(++index);
        // Joined before the call, since the tab may end at once. After s0 comes s1, which runs
        // this function again with the next index: ss1, then ss2, until the list is used up.
        self.join({name}, "s0");
        self.call(tabs[index - 1], name);
    };
    return {.steps = {{"s1", {next}}}, .nickName = "seq"};
}

Tab join(std::vector<Tab> tabs) {
    const auto all = [tabs = std::move(tabs)](context& self) {
        // Nothing but the subs keeps this tab running, so an empty list ends at once.
        for (size_t i = 0; i < tabs.size(); ++i) self.call(tabs[i], "ss_" + std::to_string(i + 1) + "ss");
    };
    return {.steps = {{"s1", {all}}}, .nickName = "join"};
}

Tab select(std::vector<Tab> tabs) {
    static const std::string prefix = "__select_sub";
    const auto all = [tabs = std::move(tabs)](context& self) {
        // A sub that ends at once makes the hook below stop self during the call, and the
        // remaining tabs must then not start. For the same reason the listener is registered
        // before the call.
        for (size_t i = 0; i < tabs.size() && !self.isStopped(); ++i) {
            const std::string name = prefix + std::to_string(i + 1);
            self.registerLifeTimeListener(name, self);
            self.call(tabs[i], name, anyOutputVars);
        }
    };
    const auto first = [](context& self, const TabMessage& message) {
        if (message.eventType != event_context_stop || !message.name.starts_with(prefix)) return false;
        auto& v = self.v;
        // The number follows the prefix: "__select_sub3" gives 3. The other outputs are what that
        // sub left in a1 to a10.
        self.output(std::atoi(message.name.c_str() + prefix.size()), v["a1"], v["a2"], v["a3"], v["a4"], v["a5"], v["a6"], v["a7"], v["a8"],
                    v["a9"], v["a10"]);
        self.stop();
        return true;
    };
    return {.steps = {{"s1", {all}}}, .own = {.event = first}, .nickName = "select"};
}

/// `next` gives the body of the next round, or nothing when there is none.
static Tab loop(std::function<std::optional<Tab>()> next, std::string nickName) {
    // Without a body s2 is not called, so s3 does not follow and the loop ends.
    const auto round = [next = std::move(next)](context& self) {
        if (const std::optional<Tab> body = next()) self.call(*body, "s2", {"flowCode"});
    };
    const auto after = [](context& self) {
        // Only a first output equal to "break" ends the loop; other outputs, or none, lead to the
        // next round.
        if (self.v["flowCode"] != engine::Value(flowCodeBreak)) self.start("s1");
    };
    return {.steps = {{"s1", {round}}, {"s3", {after}}}, .nickName = std::move(nickName)};
}

Tab tabWhile(std::function<bool()> condition, Tab body) {
    return loop([=] { return condition() ? std::optional(body) : std::nullopt; }, "while");
}
Tab tabDoWhile(Tab body, std::function<bool()> condition) {
    // The first round skips the condition altogether, as exchange() gives true once.
    return loop([=, first = true]() mutable { return std::exchange(first, false) || condition() ? std::optional(body) : std::nullopt; },
                "doWhile");
}
Tab tabForIndex(int first, int last, std::function<Tab(int)> body) {
    // Both ends are included: 1 to 3 gives three rounds, and 1 to 0 gives none. Each body is built
    // just before its round.
    return loop([=, index = first]() mutable { return index <= last ? std::optional(body(index++)) : std::nullopt; }, "forNum");
}
}  // namespace g_t

// The lambdas use members that are set up after the base class, which works because they run only
// once the context is started. At the end the target gets the main clock, whichever it had before.
schedulerCtrl::schedulerCtrl(engine::Ref<context> target)
    : context({.steps = {{"s1", {[this] {
                              engine::scheduler().every(id(), 0, [this](float seconds) {
                                  // At scale 2 a frame of 0.02 seconds moves the clock by 0.04.
                                  // Paused frames are left out and not made up for later.
                                  if (!isPaused_) clock_->step(seconds * scale_);
                              });
                              target_->setScheduler(clock_);
                          }}}},
               .own = {.event = g_t::empty_event, .final = [this] { target_->setScheduler(&engine::mainClock()); }}}),
      target_(std::move(target)) {}
