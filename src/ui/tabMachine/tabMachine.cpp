/*
 * Runs a flow from its root context: installing a tab builds the root, beginning enters it and
 * starts step s1, and the end keeps the outputs and drops the root. Step starts pass through
 * startStep(), which counts how deep they are nested and queues those beyond the limit. guard()
 * wraps a call into a context's functions and keeps running_ as the chain of contexts being
 * called. When the call throws, raise() walks that chain to find out who catches it. What is left
 * goes to onUnCaughtException(), which stageTabMachine turns into a report.
 */
#include "ui/tabMachine/tabMachine.h"

#include "engine/dev/log.h"
#include "ui/phone/device.h"
#include "ui/phone/fabric.h"
#include "ui/phone/userSDKManager.h"

namespace {
using engine::LogLevel;
constexpr int deepest = 50;  // steps within steps

// Goes up to the root first, so titles come out from the top down: b below a gives "a.b".
std::string titlePath(const context& self) { return (self.parent() ? titlePath(*self.parent()) + "." : "") + self.place().title(); }
}  // namespace

// The old flow is stopped while root_ still points to it. The new one does not run before begin().
void tabMachine::installTab(const Tab& tab) {
    stop();
    root_ = tab.make ? tab.make() : engine::create<context>(tab);
    root_->tm_ = this;
    root_->name_ = "root";
}

// The debugger hears of a start even when there is no root and nothing will run.
void tabMachine::begin(const Values& arguments) {
    if (debugger_) debugger_->onMachineStart(*this);
    if (!root_) return;
    // Set before s1 starts, because s1 may end the flow within that call, and ended() must have
    // the last word on the flag.
    isRunning_ = true;
    outputs_.clear();
    // ended() clears root_, possibly while s1 is still starting; this reference keeps the context
    // alive until the call is back.
    const engine::Ref<context> root = root_;
    root->enter();
    root->startStep("s1", arguments);
}

void tabMachine::stop() {
    if (root_) root_->stop();
}

// No outputs become an empty list. They are copied before the root is let go, which may destroy
// it. Another run needs installTab() again, as begin() returns without a root.
void tabMachine::ended(const std::optional<Values>& outputs) {
    outputs_ = outputs.value_or(Values{});
    isRunning_ = false;
    root_ = nullptr;
}

void tabMachine::setScheduler(const engine::Ref<engine::Clock>& clock) {
    clock_ = clock;
    // Before the start only clock_ changes; a flow that is running has to be told.
    if (root_ && isRunning_) root_->setScheduler(clock);
}

/// Steps that end at once run within each other. Those too deep down wait until the outermost one is through, so no loop fills the stack.
void tabMachine::startStep(context& of, std::string name, Values arguments) {
    // With 50 starts active, the 51st is queued. Its context counts as busy while the step waits,
    // and the queue's reference keeps it alive.
    if (depth_ == deepest) {
        ++of.busy_;
        return void(postponed_.push_back({&of, std::move(name), std::move(arguments)}));
    }
    ++depth_;
    of.runSteps(std::move(name), std::move(arguments));
    --depth_;
    while (depth_ == 0 && !postponed_.empty()) {
        // Taken off the queue before it runs, since running it can add to the queue or empty it
        // further.
        const Step step = std::move(postponed_.front());
        postponed_.pop_front();
        // Made before the waiting count is taken back, so the context stays busy during the
        // handover.
        const context::Busy busy(*step.of);
        --step.of->busy_;
        step.of->startStep(step.name, step.arguments);
    }
}

// --- Errors

void tabMachine::guard(context& target, const std::function<void()>& call) {
    running_.push_back(&target);
    try {
        call();
    } catch (const std::exception& error) {
        raise(error.what());
    } catch (...) {
        raise("unknown error");
    }
    // Popped only after the catch blocks, because raise() must still find the target at the end of
    // running_.
    running_.pop_back();
}

/// The failed context and its parents are asked first; then, when another branch of the flow had called it, that one too.
void tabMachine::raise(std::string errorMsg) {
    TabException exception{.errorMsg = std::move(errorMsg)};
    for (size_t at = running_.size(); at > 0;) {
        context& failed = *running_[at - 1];
        if (!failed.catches(exception)) {
            auto& stack = exception.tabStacks.emplace_back();
            for (const context* each = &failed; each; each = each->parent()) stack.push_back(each->place());
        }
        // Skips the entries whose turn is covered by the one just asked: the same context again,
        // or its parent, step by step. With [root, a, x, y], where y is below x and a is below
        // root, y is asked, x is skipped, a is asked and root is skipped.
        do --at;
        while (at > 0 && (running_[at - 1] == running_[at] || running_[at - 1] == running_[at]->parent()));
    }
    // A branch that catches leaves no stack, but the branches after it are still asked. One that
    // does not catch is enough for a report.
    if (!exception.tabStacks.empty()) onUnCaughtException(exception);
}

// Stacks are numbered from 1. A place shows as "title:pcName,pcAction", or as the title alone when
// either of the two is empty.
static std::string prettyStr(const std::vector<std::vector<TabException::Place>>& stacks) {
    std::string text = "{\n";
    for (size_t i = 0; i < stacks.size(); ++i) {
        text += "    [" + std::to_string(i + 1) + "] = {\n";
        for (const TabException::Place& place : stacks[i])
            text += "        " + place.title() +
                    (place.pcName.empty() || place.pcAction.empty() ? "" : ":" + place.pcName + "," + place.pcAction) + "\n";
        text += "    }\n";
    }
    return text + "}";
}

void stageTabMachine::onUnCaughtException(const TabException& exception) {
    const context *const root = getObject(""), *const vals = getObject("report");  // a flow may have a sub of that name, to tell more
    const std::string report =
        "==== errorMsg ====\n" + exception.errorMsg + "\n\n==== reportVals ====\n" + (vals ? vals->getTreeMsg() : "no reportVals") +
        "\n\n==== tabStacks ====\n" + prettyStr(exception.tabStacks) +
        "\n\n==== scriptStackTrace ====\nno scriptStackTrace\n\n==== tabTreeInfo ====\n" + (root ? root->getTreeMsg() : "");
    engine::log(LogLevel::Error, "flow", report);
    fabric::allSet(exception.errorMsg, report);
    static std::set<std::string> shown;
    const bool isTested = engine::build() != engine::Build::Release || userSDKManager::isReportError();
    // The message is remembered only where alerts are shown. The set lasts as long as the process,
    // so the same message with other stacks is logged again but not shown again.
    if (!isTested || !shown.insert(exception.errorMsg).second) return;
    engine::ask("alert", "show",
                {{"title", "出错了,测试使用,请截图"}, {"text", report}, {"buttons", engine::Value::list({"下次不再显示", "复制"})}});
    VeskDCopyText(report);
}

// --- What a developer follows a flow with

static void tell(std::string_view label, const std::string& path) {
    engine::log(LogLevel::Debug, "flow", std::string(label) + "\t" + path);
}
void tabDebugger::onMachineStart(const tabMachine&) { engine::log(LogLevel::Debug, "flow", "start machine"); }
void tabDebugger::onContextStart(const context& self, std::string_view step) { tell("start ", titlePath(self) + "." + std::string(step)); }
void tabDebugger::onContextStop(const context& self) { tell("stop ", titlePath(self)); }
void tabDebugger::onContextException(const context& self, const TabException&) { tell("throw exception ", titlePath(self)); }
void tabDebugger::onTabCall(const context& self, std::string_view name, const Tab&) {
    tell("call ", titlePath(self) + "." + std::string(name));
}
