#include "state/realm/ruleGuard.h"

#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "state/realm/existing.h"

using engine::LogLevel;

namespace {
std::string describe(const RuleGuard::Rule& rule) { return fmt::format("{} of {}", rule.name, rule.lord ? rule.lord : rule.subject); }

/// What each rule may take at most.
void limitScout() {
    constexpr itimerval ofProcessor{.it_value = {10, 0}};  // s, however busy it is
    constexpr unsigned inAll = 120;                        // s, for one that waits for ever
    setitimer(ITIMER_PROF, &ofProcessor, nullptr);
    alarm(inAll);
}
}  // namespace

RuleGuard& ruleGuard() {
    static RuleGuard guard;
    return guard;
}

void reportMissing(std::string_view what) {
    const std::string fault = fmt::format("there is no {}", what);
    if (ruleGuard().areRulesRunning()) throw std::out_of_range(fault);
    engine::logOnce(LogLevel::Error, "realm", fault + " to be shown");
}

bool RuleGuard::isDeadly(const Rule& rule) const { return std::ranges::count(deadly_, rule) != 0; }

bool RuleGuard::mayBegin(const Rule& rule) {
    if (std::ranges::count(failed_, rule) || isDeadly(rule)) return false;
    begun_ = rule;
    if (isScout_) {
        *begunByScout_ = rule;
        limitScout();
    }
    return true;
}

std::optional<std::string> RuleGuard::faultOf(const std::function<void()>& rules) {
    std::optional<std::string> fault;
    begun_ = {};
    areRulesRunning_ = true;
    try {
        rules();
    } catch (const std::exception& error) {
        fault = error.what();
    }
    areRulesRunning_ = false;
    if (!fault || begun_.name.empty()) return fault;
    failed_.push_back(begun_);
    return fmt::format("{} is left out: {}", describe(begun_), *fault);
}

bool RuleGuard::isScouting(const std::function<void()>& rules, bool waits) {
    for (;;) {
        if (!scout_) sendScout(rules);
        int status = 0;
        const pid_t ended = waitpid(scout_, &status, waits ? 0 : WNOHANG);
        if (ended == 0) return true;
        scout_ = 0;
        if (ended < 0 || !WIFSIGNALED(status) || isDeadly(*begunByScout_)) return false;
        engine::log(LogLevel::Error, "realm", describe(*begunByScout_) + " has ended the last start, and is dropped");
        deadly_.push_back(*begunByScout_);
    }
}

void RuleGuard::sendScout(const std::function<void()>& rules) {
    if (!begunByScout_)
        begunByScout_ = static_cast<Rule*>(mmap(nullptr, sizeof(Rule), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    *begunByScout_ = {};
    engine::finishBackground();  // so that no other thread holds a lock
    scout_ = fork();
    if (scout_) return;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    isScout_ = true;
    limitScout();
    rules();
    _exit(0);
}
