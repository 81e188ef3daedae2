#pragma once
#include "ui/tabMachine/context.h"

namespace engine {
class Button;
}

/// Tabs that flows are made of: context::call() runs them.
namespace g_t {
inline bool debug = false;  // contexts have nicknames
inline constexpr std::string_view flowCodeBreak = "break";
extern const context::Names anyOutputVars;  // a1 to a10: whatever a tab gives

/// As a tab's own event hook it keeps the tab running until it is stopped.
inline bool empty_event(context&, const TabMessage&) { return false; }
Tab tabError();  // does nothing until it is stopped

// --- Waiting

/// 0: until the next frame; nothing: not at all. On another scheduler it begins anew.
Tab delay(std::optional<float> seconds);
Tab skipFrames(int count);
/// Gives true. With `silent` without the common sound.
Tab click(engine::Button& button, bool silent = false);
/// Gives what `record` makes of the message.
template <class M>
Tab waitMessageWithFilter(std::function<bool(const M&)> filter, std::function<engine::Value(const M&)> record = {}) {
    const auto wait = [=](context& self) {
        self.registerMsg<M>([=, &self](const M& message) {
            if (!filter(message)) return;
            self.output(record ? record(message) : engine::Value{});
            self.stop();
        });
    };
    return {.steps = {{"s1", {wait}}}, .own = {.event = empty_event}, .nickName = "waitMessageWithFilter"};
}
template <class M>
Tab waitMessage(std::function<engine::Value(const M&)> record = {}) {
    Tab tab = waitMessageWithFilter<M>([](const M&) { return true; }, std::move(record));
    tab.nickName = "waitMessage";
    return tab;
}
/// Gives the answer; when there is none, nothing and the status.
Tab httpGetJson(std::string url, float timeout = 15);

// --- Together

/// A tab that takes no arguments.
template <class... A>
Tab bind(const Tab& tab, const A&... arguments) {
    return {.steps = {{"s1", {[=](context& self) { self.call(tab, "tab1", anyOutputVars, arguments...); }}},
                      {"tab2", {[](context& self) {
                           self.output(self.v["a1"], self.v["a2"], self.v["a3"], self.v["a4"], self.v["a5"], self.v["a6"], self.v["a7"],
                                       self.v["a8"], self.v["a9"], self.v["a10"]);
                       }}}},
            .nickName = "bind"};
}
/// One after the other. The caller hears "concurrentSteps_step_start" when the second one begins.
Tab seq(std::vector<Tab> tabs);
/// All at once, until the last one has ended.
Tab join(std::vector<Tab> tabs);
/// Until the first one has ended. Gives its number, counted from 1, and what it gave.
Tab select(std::vector<Tab> tabs);

// --- Again and again, until the body calls break_()

Tab tabWhile(std::function<bool()> condition, Tab body);
Tab tabDoWhile(Tab body, std::function<bool()> condition);
Tab tabForIndex(int first, int last, std::function<Tab(int index)> body);
template <class T>
Tab tabForItems(std::vector<T> list, std::function<Tab(int index, const T& item)> body) {
    return tabForIndex(1, int(list.size()), [=](int index) { return body(index, list[size_t(index - 1)]); });
}
template <class K, class T, class... Rest>
Tab tabForPairs(const std::map<K, T, Rest...>& map, std::function<Tab(const K&, const T&)> body) {
    return tabForItems<std::pair<K, T>>({map.begin(), map.end()}, [=](int, const auto& pair) { return body(pair.first, pair.second); });
}
}  // namespace g_t

/// Gives a context and all below it a time of its own until this ends: run it with tabOf<schedulerCtrl>(engine::Ref(&target)).
/// Nodes that use its clock follow it too.
class schedulerCtrl : public context {
public:
    explicit schedulerCtrl(engine::Ref<context> target);
    void pause() { isPaused_ = true; }
    void resume() { isPaused_ = false; }
    bool isPaused() const { return isPaused_; }
    void setTimeScale(float scale) { scale_ = scale; }
    float getTimeScale() const { return scale_; }
    const engine::Ref<engine::Clock>& clock() const { return clock_; }

private:
    engine::Ref<context> target_;
    engine::Ref<engine::Clock> clock_ = engine::create<engine::Clock>();
    bool isPaused_ = false;
    float scale_ = 1;
};
