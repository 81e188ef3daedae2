#pragma once
#include "ui/tabMachine/context.h"

/// Runs one flow: the context of its tab and all that is called below it. The flow ends with its machine.
class tabMachine {
public:
    tabMachine() = default;
    virtual ~tabMachine() { stop(); }
    tabMachine(const tabMachine&) = delete;
    tabMachine& operator=(const tabMachine&) = delete;

    void installTab(const Tab& tab);
    /// The first step gets the arguments.
    template <class... A>
    void start(const A&... arguments) {
        begin(Values{engine::Value(arguments)...});
    }
    void stop();
    bool isRunning() const { return isRunning_; }
    /// What the flow gave, once it has ended.
    const Values& getOutputs() const { return outputs_; }
    bool notify(const TabMessage& message, int level = -1) { return root_ && root_->notify(message, level); }
    context* getObject(std::string_view path) const { return root_ ? root_->getObject(path) : nullptr; }

    engine::Clock& getScheduler() const { return *clock_; }
    void setScheduler(const engine::Ref<engine::Clock>& clock);
    void setDebugger(tabDebugger* debugger) { debugger_ = debugger; }

protected:
    virtual void onUnCaughtException(const TabException&) {}

private:
    friend class context;
    void begin(const Values& arguments);
    void ended(const std::optional<Values>& outputs);
    void startStep(context& of, std::string name, Values arguments);
    void guard(context& target, const std::function<void()>& call);
    void raise(std::string errorMsg);

    struct Step {
        engine::Ref<context> of;
        std::string name;
        Values arguments;
    };
    engine::Ref<context> root_;
    bool isRunning_ = false;
    Values outputs_;
    engine::Ref<engine::Clock> clock_ = &engine::mainClock();
    tabDebugger* debugger_ = nullptr;
    std::vector<context*> running_;  // whose functions are being called, innermost last
    std::deque<Step> postponed_;
    int depth_ = 0;
};

/// The client's: what no flow catches is reported, and shown to those who test.
class stageTabMachine : public tabMachine {
public:
    ~stageTabMachine() override { stop(); }

private:
    void onUnCaughtException(const TabException& exception) override;
};

/// Hears what a machine does. This one writes it to the log.
class tabDebugger {
public:
    virtual ~tabDebugger() = default;
    virtual void onMachineStart(const tabMachine&);
    virtual void onContextStart(const context& self, std::string_view step);
    virtual void onContextStop(const context& self);
    virtual void onContextException(const context& self, const TabException&);
    virtual void onTabCall(const context& self, std::string_view name, const Tab&);
};
