/*
 * Runs flows written as tabs of named steps, in a tree of contexts. runSteps goes from s1 to s2
 * and on until a step waits, catches or is missing. Waiting steps and called tabs get a sub
 * context, and when that stops, stop() starts the step with the next name in the parent. Events go
 * down through notify and up through upwardNotify, while errors climb the parents in catches.
 * contextProxy stands in for a context found by path and takes over its outputs and its end.
 */
#include "ui/tabMachine/context.h"

#include "engine/dev/log.h"
#include "engine/object/className.h"
#include "ui/tabMachine/tabMachine.h"
#include "ui/tabMachine/tabs.h"

namespace {
/// s2 after s1, t1 after t; digits alone get another one.
std::string nextOf(const std::string& name) {
    // For digits alone find_last_not_of gives npos, and npos + 1 wraps to 0: "12" becomes "121".
    const size_t digits = name.find_last_not_of("0123456789") + 1;
    if (digits == 0 || digits == name.size()) return name + "1";
    return name.substr(0, digits) + std::to_string(std::strtoull(name.c_str() + digits, nullptr, 10) + 1);
}

/// A catch hook that fails catches nothing.
bool asks(const TabFunction<bool, const TabException&>& hook, context& self, const TabException& exception) {
    try {
        return hook && hook(self, exception);
    } catch (const std::exception& another) {
        engine::log(engine::LogLevel::Error, "flow", "A catch hook failed: " + std::string(another.what()));
        return false;
    }
}
}  // namespace

// --- Steps and calls

void context::startStep(std::string name, Values arguments) {
    if (!isStopped_) tm_->startStep(*this, std::move(name), std::move(arguments));
}

/// The step and those that follow it at once. Their final hooks run when all of them are through, the last one first.
void context::runSteps(std::string name, Values arguments) {
    const Busy busy(*this);
    std::vector<std::pair<const Tab::Entry*, Values>> through;
    // The arguments belong to the first step; those that follow at once get none.
    for (; !isStopped_; name = nextOf(name), arguments.clear()) {
        standAt(*this, "self", name);
        const auto found = tab_.steps.find(name);
        if (found == tab_.steps.end() || !found->second.run) break;
        if (debugger_) debugger_->onContextStart(*this, name);
        const Tab::Entry& step = found->second;
        // The loop ends here even if more steps are listed: with s2 waiting, s3 is started later
        // by the stop of the context named s2.
        if (step.waits() || step.catch_) {
            runWithHooks(name, step, arguments);
            break;
        }
        guard([&] { step.run(*this, arguments); });
        if (step.final) through.emplace_back(&step, std::move(arguments));
    }
    // Reached also when a step stopped this context, so the finals of the steps that ran are still
    // called.
    for (auto step = through.rbegin(); step != through.rend(); ++step) guard([&] { step->first->final(*this, step->second); });
}

/// Such a step has a context of its own below this one. What follows it begins when that ends.
void context::runWithHooks(const std::string& name, const Tab::Entry& step, const Values& arguments) {
    context& sub = attach(engine::create<context>(), name);
    // The sub gets the step's hooks but calls them with this context as self, through its p_ or
    // parent_.
    sub.given_ = step;
    ++sub.busy_;  // never ends by itself
    sub.enter();
    standAt(sub, "self", "start");
    // run works on this context and not on the sub, so an error in it would miss the step's catch
    // hook; armed_ lets catches() ask it. The old value is put back because such calls can nest.
    const Tab::Entry* const outer = std::exchange(armed_, &step);
    guard([&] { step.run(*this, arguments); });
    armed_ = outer;
    // A step that is here only for its catch hook does not wait; ending the sub starts the next
    // step.
    if (!step.waits()) sub.stop();
}

void context::callTab(const Tab& tab, std::string name, const Names& outputVars, const Values& arguments) {
    if (debugger_) debugger_->onTabCall(*this, name, tab);
    if (isStopped_) return;
    standAt(*this, name, "call");
    const Busy busy(*this);
    context& sub = attach(tab.make ? tab.make() : engine::create<context>(tab), name);
    // A step of the caller with the same name lends its hooks to the called tab, as p1 does in
    // contextProxy.
    if (const auto hooks = tab_.steps.find(name); hooks != tab_.steps.end()) {
        sub.given_ = hooks->second;
        // With 0 startTimers falls back to the called tab's own interval.
        sub.given_.updateInterval = 0;
    }
    sub.outputVars_ = outputVars;
    sub.enter();
    sub.startStep("s1", arguments);
}

// Listens for stops from now on: a name that has ended already is waited for until it runs and
// ends again. Names given twice count once.
void context::join(const Names& names, std::string name, engine::Fn<> callback) {
    if (isStopped_ || names.empty()) return;
    standAt(*this, name, "join");
    const auto heard = [awaited = std::set(names.begin(), names.end()), callback](context& self, const TabMessage& message) mutable {
        if (message.eventType != event_context_stop || message.p != self.p_ || self.p_->isStopped_) return false;
        awaited.erase(message.name);
        if (!awaited.empty()) return false;
        callback();
        self.stop();
        return false;
    };
    const auto sub = engine::create<context>(Tab{.own = {.event = heard}});
    for (const std::string& each : names) registerLifeTimeListener(each, *sub);
    attach(sub, std::move(name)).enter();
}

void context::setOutputs(Values values) {
    outputs_ = std::move(values);
    for (const auto& proxy : std::vector(proxies_.rbegin(), proxies_.rend())) proxy->setOutputs(*outputs_);
}

void context::break_() {
    output(g_t::flowCodeBreak);
    stop();
}

// --- Its place in the tree

context& context::attach(engine::Ref<context> made, std::string name) {
    context& sub = *made;
    sub.tm_ = tm_;
    // detach clears p_ but leaves parent_, so a stopped sub can still reach its parent to announce
    // its end.
    sub.parent_ = sub.p_ = this;
    sub.name_ = std::move(name);
    sub.older_ = newest_;
    (newest_ ? newest_->newer_ : oldest_) = &sub;
    newest_ = &sub;
    // listed_ holds the sub itself and so keeps it alive until detach() or the parent's close()
    // clears it.
    sub.listed_ = std::move(made);
    return sub;
}

// older_ and newer_ of the one that leaves are kept, so a walk standing on it can go on to its
// siblings. listed_ is cleared last, as it may be the last reference.
void context::detach() {
    (older_ ? older_->newer_ : p_->oldest_) = newer_;
    (newer_ ? newer_->older_ : p_->newest_) = older_;
    p_ = nullptr;
    listed_ = nullptr;
}

void context::enter() {
    standAt(*this, "self", "prepare");
    clock_ = parent_ ? parent_->clock_ : tm_->clock_;
    debugger_ = parent_ ? parent_->debugger_ : tm_->debugger_;
    startTimers();
    if (parent_) parent_->tellListeners(event_context_enter, *this);
}

context* context::findSub(std::string_view name) const {
    context* sub = newest_;
    while (sub && (sub->name_ != name || sub->isStopped_)) sub = sub->older_;
    return sub;
}

void context::forEachSub(const std::function<bool(context&)>& callback) const {
    for (context* sub = newest_; sub && !callback(*sub); sub = sub->older_) {
    }
}

context* context::getObject(std::string_view path) {
    context* at = this;
    while (at && !path.empty()) {
        const std::string_view key = path.substr(0, path.find('.'));
        // For "^.a" the first round cuts "^." and goes to the parent, the second cuts "a" and
        // looks for that sub. The minimum is for the last key, which has no dot after it.
        path.remove_prefix(std::min(path.size(), key.size() + 1));
        at = key == "^" ? at->p_ : at->findSub(key);
    }
    return at;
}

// --- Time

void context::startTimers() {
    const float interval = given_.updateInterval > 0 ? given_.updateInterval : tab_.own.updateInterval;
    if (tab_.own.update || given_.update) {
        updateTimer_ = clock_->scheduler().every(id(), interval, [this](float seconds) {
            const Busy busy(*this);
            standAt(*this, "self", "update");
            if (tab_.own.update) guard([&] { tab_.own.update(*this, seconds); });
            // The tab's own hook may have stopped and detached this context; then p_ is null and
            // the given one is left out.
            if (given_.update && p_) guard([&] { given_.update(*p_, seconds); });
        });
    }
    if (tab_.own.tick || given_.tick) {
        tickTimer_ = clock_->scheduler().every(id(), 1, [this](float) {
            const Busy busy(*this);
            standAt(*this, "self", "tick");
            if (tab_.own.tick) guard([&] { tab_.own.tick(*this); });
            if (given_.tick && p_) guard([&] { given_.tick(*p_); });
        });
    }
}

void context::setScheduler(const engine::Ref<engine::Clock>& clock) {
    if (clock == clock_ || isStopped_) return;
    clock_->scheduler().cancel(updateTimer_);
    clock_->scheduler().cancel(tickTimer_);
    clock_ = clock;
    startTimers();
    for (context* sub = oldest_; sub; sub = sub->newer_) sub->setScheduler(clock);
}

// --- Ending

void context::endIfIdle() {
    if (!isStopped_ && !oldest_ && busy_ <= 0 && !tab_.own.waits()) stop();
}

void context::stop() {
    if (isStopped_) return;
    if (debugger_) debugger_->onContextStop(*this);
    standAt(*this, "self", "stop_self");
    // Set before close(), so a second stop() from a hook returns at once and ending subs cannot
    // start further steps here.
    isStopped_ = true;
    close();
    standAt(*this, "self", "notify_stop");
    if (parent_) {
        // With its last sub gone the parent could count as idle; the mark holds it until the next
        // step is started.
        const Busy busy(*parent_);
        parent_->tellListeners(event_context_stop, *this);
        parent_->startStep(nextOf(name_), {});
    } else {
        tm_->ended(outputs_);
    }
    // From here catches() takes a late error as settled and passes it no further.
    isAnnounced_ = true;
    // A copy, since a proxy that stops calls removeProxy in its final hook.
    for (const auto& proxy : std::vector(proxies_.rbegin(), proxies_.rend())) proxy->stop();
}

/// Also called when something fails while it is stopping, so that the catch hooks find everything in order.
void context::close() {
    standAt(*this, "self", "stop_update_and_tick");
    engine::endTimersOf(id());
    standAt(*this, "self", "stop subs");
    // This context is stopped already, so the subs do not detach themselves; the list is let go
    // below.
    for (context* sub = newest_; sub; sub = sub->older_) sub->stop();
    endListening();
    if (!std::exchange(isFinalized_, true)) {
        for (context* sub = std::exchange(newest_, nullptr); sub; sub = sub->older_) sub->listed_ = nullptr;
        oldest_ = nullptr;
        standAt(*this, "self", "finalize");
        if (tab_.own.final) guard([&] { tab_.own.final(*this, {}); });
        if (given_.final) guard([&] { given_.final(*parent_, {}); });
    }
    // Under a stopping parent nothing is handed over: that parent's close() clears its list
    // itself.
    if (p_ && !p_->isStopped_) leaveParent();
    VeskDRemoveMessageByTarget(id());
}

/// Leaves it what this gave.
void context::leaveParent() {
    // Names beyond the outputs are set to an empty value: with {a, b} and one output 5, a is 5 and
    // an old b is wiped.
    for (size_t i = 0; i < outputVars_.size(); ++i)
        p_->v[outputVars_[i]] = outputs_ && i < outputs_->size() ? (*outputs_)[i] : engine::Value{};
    detach();
}

void context::stop(std::string_view name) {
    if (isStopped_) return;
    standAt(*this, std::string(name), "stop_sub");
    const Busy busy(*this);
    std::vector<engine::Ref<context>> running;  // what begins when they end goes on
    for (context* sub = oldest_; sub; sub = sub->newer_)
        if (sub->name_ == name) running.push_back(sub);
    for (const auto& sub : running) sub->stop();
}

// New subs join at the newest end, behind the walk, so what starts when one ends is not stopped
// with it.
void context::stopAllSubs(std::string_view name) {
    if (isStopped_) return;
    for (context* sub = newest_; sub; sub = sub->older_)
        if (name.empty() || sub->name_ == name) sub->stop();
}

void context::abort(std::string_view name) {
    context* const sub = name.empty() ? this : findSub(name);
    if (!sub) return;
    // The new name cuts the flow: s1 becomes __aborts1, whose follower __aborts2 is no usual step,
    // and listeners for s1, such as a join, do not hear this stop.
    sub->name_ = "__abort" + sub->name_;
    sub->stop();
}

// --- Messages

void context::guard(const std::function<void()>& call) { tm_->guard(*this, call); }

bool context::captures(const TabFunction<bool, const TabMessage&>& hook, context& self, const TabMessage& message) {
    bool captured = false;
    if (hook) guard([&] { captured = hook(self, message); });
    return captured;
}

// `level` counts how deep it goes: 1 is this context alone, 2 adds its subs. A negative one does
// not reach 0 and goes through the whole tree below.
bool context::notify(const TabMessage& message, int level) {
    if (isStopped_ || level == 0) return false;
    standAt(*this, "self", "notify");
    const Busy busy(*this);
    if (p_ && captures(given_.event, *p_, message)) return true;
    if (!isStopped_ && captures(tab_.own.event, *this, message)) return true;
    if (level == 1) return false;
    for (context* sub = oldest_; sub && !isStopped_; sub = sub->newer_) {
        if (!sub->p_) continue;
        standAt(*sub, sub->name_, "notify_sub");
        if (sub->notify(message, level - 1)) return true;
    }
    return false;
}

// The proxies hear the message even when it was captured, and what they answer does not change the
// result.
bool context::upwardNotify(const TabMessage& message, int level) {
    if (level == 0) return false;
    const bool captured = notify(message, 1) || (p_ && !p_->isStopped_ && p_->upwardNotify(message, level - 1));
    for (const auto& proxy : std::vector(proxies_.rbegin(), proxies_.rend())) proxy->upwardNotify(message, level);
    return captured;
}

void context::registerLifeTimeListener(std::string name, context& listener) {
    Listener wanted{std::move(name), &listener};
    if (isStopped_ || listener.isStopped_ || std::ranges::count(listeners_, wanted)) return;
    listeners_.push_back(std::move(wanted));
    listener.listensTo_.push_back(this);
}

void context::unregisterLifeTimeListener(std::string_view name, const context& listener) {
    std::erase_if(listeners_, [&](const Listener& each) { return each.who == &listener && each.name == name; });
}

void context::endListening() {
    for (const auto& target : std::exchange(listensTo_, {}))
        std::erase_if(target->listeners_, [&](const Listener& each) { return each.who == this; });
    listeners_.clear();
}

/// The newest listener first. Who is unregistered meanwhile hears nothing more.
void context::tellListeners(std::string_view eventType, context& sub) {
    std::vector<Listener> hearing;
    std::copy_if(listeners_.rbegin(), listeners_.rend(), std::back_inserter(hearing),
                 [&](const Listener& each) { return each.name == sub.name_; });
    for (const Listener& listener : hearing)
        if (std::ranges::count(listeners_, listener))
            listener.who->notify({.eventType = std::string(eventType), .name = sub.name_, .p = this, .target = &sub}, 1);
}

// --- Errors

void context::throw_(engine::Value value) {
    TabException exception{.isCustom = true, .e = std::move(value)};
    // The error begins at the context in position_.pc if that is still attached right below this
    // one, so its hooks are asked before those here.
    context* const at = position_.pc.get();
    (at && at->p_ == this ? *at : *this).catches(exception);
}

bool context::catches(TabException& exception) {
    const context* from = nullptr;
    for (context* at = this; at; from = at, at = at->parent_.get()) {
        if (from) exception.pcName = at->position_.name, exception.pcAction = at->position_.action, exception.scName = from->name_;
        if (at->isAnnounced_) return true;
        // It failed in the middle of stopping: close() does the rest before a hook is asked.
        if (at->isStopped_) at->close();
        if (at->debugger_) at->debugger_->onContextException(*at, exception);
        // First the catch hook of the step being run, then the tab's own, then the one the parent
        // gave.
        if ((at->armed_ && asks(at->armed_->catch_, *at, exception)) || asks(at->tab_.own.catch_, *at, exception)) return true;
        if (at->p_ && !at->p_->isStopped_ && asks(at->given_.catch_, *at->p_, exception)) return true;
    }
    return false;
}

// --- Waiting for others

Tab context::tabWait(Names names, std::string joinName) {
    const engine::Ref<context> host = this;
    const auto wait = [=](context& self) {
        host->join(names, joinName, [waiting = engine::Ref(&self)] { waiting->output(true), waiting->stop(); });
    };
    // The empty event hook keeps s1 open after run returns; the callback of join ends it. `names`
    // must not be empty, as join then does not call back.
    return {.steps = {{"s1", {.run = wait, .event = g_t::empty_event}}}};
}

Tab context::tabProxy(std::string name, bool stopHostWhenStop) {
    return tabOf<contextProxy>(engine::Ref<context>(this), std::move(name), stopHostWhenStop);
}
Tab context::tabProxyByPath(std::string_view path, bool stopHostWhenStop) { return tabProxy(std::string(path), stopHostWhenStop); }

Tab context::tabWaitStart(std::string name, bool ignoreCurSub) {
    const engine::Ref<context> host = this;
    const auto look = [=](context& self) {
        if (host->isStopped_ || (!ignoreCurSub && host->hasSub(name))) self.stop();
        else self.start("t1");
    };
    // t1 has its context by now, because runWithHooks attaches it before run.
    const auto listen = [=](context& self) { host->registerLifeTimeListener(name, *self.getSub("t1")); };
    const auto heard = [](context& self, const TabMessage& message) {
        // self is the waiting tab and not t1, so this ends the whole wait.
        if (message.eventType == event_context_enter) self.stop();
        return false;
    };
    return {.steps = {{"s1", {look}}, {"t1", {.run = listen, .event = heard}}}, .nickName = "waitStart"};
}

void context::addProxy(context& proxy) {
    if (isStopped_) return;
    proxy.outputs_ = outputs_;
    proxies_.push_back(&proxy);
}

// Splits the path at its first dot: "a.b.c" gives first_ a and rest_ b.c. s1 looks for a. If it is
// missing, t1 waits until it enters; otherwise p1 calls a proxy of a for b.c, and p2 ends this one
// after p1.
contextProxy::contextProxy(engine::Ref<context> from, std::string path, bool stopHostWhenStop)
    : context({
          .steps = {{"s1", {[this] { look(); }}},
                    // The first one of the path does not run yet.
                    {"t1",
                     {.run = [this] { from_->registerLifeTimeListener(first_, *getSub("t1")); },
                      .event =
                          [this](const TabMessage& message) {
                              if (message.eventType != event_context_enter) return false;
                              // Ended first, because look() may start t1 anew.
                              stop("t1");
                              look();
                              return true;
                          }}},
                    // Another proxy goes on as long as what lies below it.
                    {"p1",
                     {.event =
                          [this](const TabMessage& message) {
                              if (message.eventType != event_proxy_attached) return false;
                              // The host that the proxy below reached, handed up the chain so that
                              // this one knows it too.
                              host_ = message.p;
                              upwardNotify(message);
                              return true;
                          }}},
                    {"p2", {[this] { stop(); }}}},
          .own = {.event = g_t::empty_event,
                  .final =
                      [this] {
                          if (!host_) return;
                          host_->removeProxy(*this);
                          if (stopsHost_) host_->stop();
                      }},
          .nickName = "proxy",
      }),
      from_(std::move(from)),
      first_(path.substr(0, path.find('.'))),
      rest_(path.substr(std::min(path.size(), first_.size() + 1))),
      stopsHost_(stopHostWhenStop) {}

void contextProxy::look() {
    if (from_->isStopped()) return stop();
    context* const found = first_.empty() ? from_.get() : from_->getSub(first_);
    if (!found) start("t1");
    else if (rest_.empty()) attachTo(*found);
    else call(found->tabProxyByPath(rest_, stopsHost_), "p1");
}

void contextProxy::attachTo(context& host) {
    host_ = &host;
    host.addProxy(*this);
    upwardNotify({.eventType = std::string(event_proxy_attached), .p = &host, .target = this});
}

// --- For developers

TabException::Place context::place() const {
    const std::string& kind = engine::className(*this);
    return {name_, kind == "context" ? "" : kind, g_t::debug ? tab_.nickName : "", position_.name, position_.action};
}

std::string TabException::Place::title() const {
    return name + (className.empty() ? "" : "(" + className + ")") + (nickName.empty() ? "" : "[" + nickName + "]");
}

// Goes by parent_, so the path can be told even after detach.
std::string context::_getPath() const { return parent_ ? parent_->_getPath() + "." + name_ : name_; }

std::string context::getTreeMsg(int level) const {
    std::string text = "\n" + std::string(size_t(level), ' ') + place().title();
    for (const context* sub = oldest_; sub; sub = sub->newer_) text += sub->getTreeMsg(level + 1);
    return text;
}

// Contexts attached later take it over in enter().
void context::setDebugger(tabDebugger* debugger) {
    debugger_ = debugger;
    for (context* sub = oldest_; sub; sub = sub->newer_) sub->setDebugger(debugger);
}
