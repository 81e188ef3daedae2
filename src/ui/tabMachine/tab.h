#pragma once
#include "engine/object/object.h"
#include "engine/object/value.h"

class context;
using Values = std::vector<engine::Value>;

/// A function of a flow. It gets the context that it belongs to; what it has no use for it leaves out.
template <class R, class... A>
class TabFunction {
public:
    TabFunction() = default;
    template <class F>
    requires(!std::same_as<std::remove_cvref_t<F>, TabFunction>) TabFunction(F call) {
        if constexpr (std::is_invocable_v<F&, context&, A...>) call_ = std::move(call);
        else if constexpr (std::is_invocable_v<F&, context&>)
            call_ = [call = std::move(call)](context& self, A...) mutable { return call(self); };
        else if constexpr (std::is_invocable_v<F&, A...>)
            call_ = [call = std::move(call)](context&, A... rest) mutable { return call(rest...); };
        else call_ = [call = std::move(call)](context&, A...) mutable { return call(); };
    }
    R operator()(context& self, A... rest) const { return call_(self, rest...); }
    explicit operator bool() const { return bool(call_); }

private:
    std::function<R(context&, A...)> call_;
};

/// What contexts tell each other: a flow's own messages, and these three.
struct TabMessage {
    std::string eventType, name;
    context *p = nullptr, *target = nullptr;
    engine::Value data;
};
inline constexpr std::string_view event_context_enter = "context_enter",
                                  event_context_stop = "context_stop";      // the sub `target`, called `name`, of `p`
inline constexpr std::string_view event_proxy_attached = "proxy_attached";  // `target` goes on as long as `p`

/// What went wrong in a flow, or was thrown by it, and where.
struct TabException {
    struct Place {
        std::string name, className, nickName, pcName, pcAction;
        std::string title() const;
    };
    std::string errorMsg;
    bool isCustom = false;
    engine::Value e;                            // what was thrown
    std::string pcName, pcAction, scName;       // of the last context that was asked, and whose sub it came from
    std::vector<std::vector<Place>> tabStacks;  // of those that did not catch it, each up to the root
};

/// A flow, or a part of one, as named steps. It begins with `s1`; when a step or a tab called under its name has ended, the entry with
/// the next number follows: s2 after s1, t1 after t. A tab is only a plan: each call runs a copy.
struct Tab {
    struct Entry {
        TabFunction<void, const Values&> run;        // the step. Without it the rest is for the tab that is called by this name
        TabFunction<void, float> update;             // every frame, or
        float updateInterval = 0;                    // every so many seconds; read for steps only
        TabFunction<void> tick;                      // every second
        TabFunction<bool, const TabMessage&> event;  // true: nobody else hears of it
        TabFunction<void, const Values&> final;
        TabFunction<bool, const TabException&> catch_;  // true: it is dealt with
        /// It goes on after its function has returned, until somebody stops it.
        bool waits() const { return update || tick || event; }
    };
    std::map<std::string, Entry, std::less<>> steps;
    Entry own = {};                                   // of the tab as a whole; with one that waits it goes on although nothing runs in it
    std::string nickName = {};                        // for developers
    std::function<engine::Ref<context>()> make = {};  // for a tab that is a class
};

/// A class with steps of its own, derived from context.
template <class C, class... A>
Tab tabOf(A... arguments) {
    return {.make = [=] { return engine::create<C>(arguments...); }};
}
