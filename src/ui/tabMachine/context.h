#pragma once
#include "base/gameMessageManager.h"
#include "engine/time/clock.h"
#include "ui/tabMachine/tab.h"

class tabDebugger;
class tabMachine;

/// One running tab. Below it run those that it has called. It ends when it is stopped, or by itself when nothing runs in it and nothing
/// is waited for. Its functions may start, call and stop whatever they like, themselves included.
class context : public engine::Object {
public:
    using Names = std::vector<std::string>;
    explicit context(Tab tab = {}) : tab_(std::move(tab)) {}

    engine::Value::Map v;  // what its steps keep, and what the tabs that they called gave

    template <class... A>
    void start(std::string name, const A&... arguments) {
        startStep(std::move(name), Values{engine::Value(arguments)...});
    }
    /// Runs a tab below this one. What it gives is in `v` under those names when the step after `name` begins.
    template <class... A>
    void call(const Tab& tab, std::string name, const Names& outputVars = {}, const A&... arguments) {
        callTab(tab, std::move(name), outputVars, Values{engine::Value(arguments)...});
    }
    /// Waits below this one until subs of all these names have ended.
    void join(const Names& names, std::string name, engine::Fn<> callback = {});
    template <class... A>
    void output(const A&... values) {
        setOutputs(Values{engine::Value(values)...});
    }
    /// Asks the catch hooks from here up. It stops nothing, and what nobody catches is forgotten.
    void throw_(engine::Value value);
    /// Ends the loop whose body this is.
    void break_();

    void stop();
    void stop(std::string_view name);  // what runs under that name, oldest first
    void stopAllSubs(std::string_view name = {});
    void abort(std::string_view name = {});  // without the step that would follow

    bool isStopped() const { return isStopped_; }
    const Values* getOutputs() const { return outputs_ ? &*outputs_ : nullptr; }
    /// The newest of that name.
    template <class C = context>
    C* getSub(std::string_view name) const {
        return dynamic_cast<C*>(findSub(name));
    }
    bool hasSub(std::string_view name) const { return findSub(name); }
    bool hasAnySub() const { return oldest_; }
    /// Newest first, until one answers true.
    void forEachSub(const std::function<bool(context&)>& callback) const;
    /// Names of subs, parted by points; ^ is the parent.
    context* getObject(std::string_view path);

    /// Down to that many levels: 1 is this one alone, -1 all. True when somebody has captured it.
    bool notify(const TabMessage& message, int level = -1);
    bool upwardNotify(const TabMessage& message, int level = -1);
    /// The listener is told when a sub of that name begins and ends.
    void registerLifeTimeListener(std::string name, context& listener);
    void unregisterLifeTimeListener(std::string_view name, const context& listener);

    /// On the message bus, until this ends; one handler for each message.
    template <class M, class F>
    void registerMsg(F handler) {
        VeskDAddMessage<M>(this, [this, handler = std::move(handler), at = position_](auto& message) mutable {
            position_ = at;
            guard([&] { handler(message); });
        });
    }
    template <class... M, class F>
    void registerMsgs(F handler) {
        (registerMsg<M>(handler), ...);
    }

    // --- Tabs that wait for what happens here, to be called from elsewhere

    /// Until subs of all these names have ended; `joinName` is known here too.
    Tab tabWait(Names names, std::string joinName);
    /// Goes on as long as that sub, or this context itself, and gives what it gives. One that does not run yet is waited for.
    Tab tabProxy(std::string name = {}, bool stopHostWhenStop = false);
    Tab tabProxyByPath(std::string_view path, bool stopHostWhenStop = false);
    /// Until a sub of that name begins.
    Tab tabWaitStart(std::string name, bool ignoreCurSub = false);

    /// The time in which this and all below it lives.
    engine::Clock& getScheduler() const { return *clock_; }
    void setScheduler(const engine::Ref<engine::Clock>& clock);
    void setDebugger(tabDebugger* debugger);
    std::string _getPath() const;
    /// This and all below it, one a line.
    std::string getTreeMsg(int level = 0) const;
    TabException::Place place() const;
    const context* parent() const { return parent_.get(); }

private:
    friend class contextProxy;
    friend class tabMachine;
    struct Position {
        engine::WeakRef<context> pc;
        std::string name, action;
    };
    struct Listener {
        std::string name;
        engine::Ref<context> who;
        bool operator==(const Listener&) const = default;
    };
    /// Keeps a context from ending by itself while its functions run.
    class Busy {
    public:
        explicit Busy(context& of) : of_(of) { ++of_.busy_; }
        ~Busy() { --of_.busy_, of_.endIfIdle(); }

    private:
        context& of_;
    };

    void startStep(std::string name, Values arguments);
    void runSteps(std::string name, Values arguments);
    void runWithHooks(const std::string& name, const Tab::Entry& step, const Values& arguments);
    void callTab(const Tab& tab, std::string name, const Names& outputVars, const Values& arguments);
    void setOutputs(Values values);
    context* findSub(std::string_view name) const;
    void standAt(context& pc, std::string name, std::string action) { position_ = {&pc, std::move(name), std::move(action)}; }
    void guard(const std::function<void()>& call);
    bool captures(const TabFunction<bool, const TabMessage&>& hook, context& self, const TabMessage& message);
    bool catches(TabException& exception);

    context& attach(engine::Ref<context> sub, std::string name);
    void detach();
    void enter();
    void startTimers();
    void endIfIdle();
    void close();
    void leaveParent();
    void endListening();
    void tellListeners(std::string_view eventType, context& sub);
    void addProxy(context& proxy);
    void removeProxy(const context& proxy) { std::erase(proxies_, &proxy); }

    Tab tab_;
    Tab::Entry given_;  // the parent's hooks for this one
    tabMachine* tm_ = nullptr;
    engine::Ref<context> parent_;  // for good
    context* p_ = nullptr;         // the same while this is in its list
    std::string name_;
    Names outputVars_;
    std::optional<Values> outputs_;

    // Who leaves the list keeps its own links, so that a walk standing on it finds its way on.
    context *oldest_ = nullptr, *newest_ = nullptr, *older_ = nullptr, *newer_ = nullptr;
    engine::Ref<context> listed_;  // this one, while it is in a list
    std::vector<Listener> listeners_;
    std::vector<engine::Ref<context>> listensTo_, proxies_;

    Position position_;
    const Tab::Entry* armed_ = nullptr;  // the step whose function is running, for its catch hook
    int busy_ = 0;
    bool isStopped_ = false, isFinalized_ = false, isAnnounced_ = false;
    engine::Ref<engine::Clock> clock_;
    engine::TimerId updateTimer_ = 0, tickTimer_ = 0;
    tabDebugger* debugger_ = nullptr;
};

/// Runs as long as another context.
class contextProxy : public context {
public:
    contextProxy(engine::Ref<context> from, std::string path, bool stopHostWhenStop);
    context* getHost() const { return host_.get(); }

private:
    void look();
    void attachTo(context& host);
    engine::Ref<context> from_, host_;
    std::string first_, rest_;  // of the path
    bool stopsHost_;
};
