#include "state/realm/ruleGuard.h"

#include <fmt/format.h>
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>

#include "engine/dev/log.h"
#include "engine/loop/loop.h"
#include "state/realm/existing.h"

using engine::LogLevel;

namespace {
std::string describe(const RuleGuard::Rule& rule) { return fmt::format("{} of {}", rule.name, rule.lord ? rule.lord : rule.subject); }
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
    if (seenFromOutside_) *seenFromOutside_ = rule;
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

void RuleGuard::scout(const std::function<void()>& rules) {
    constexpr rlimit patience{10, 10};  // s of the processor, however busy it is
    constexpr unsigned atMost = 120;    // s in all
    engine::finishBackground();         // so that no other thread holds a lock
    void* const shared = mmap(nullptr, sizeof(Rule), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED) return;
    const Rule* const last = seenFromOutside_ = new (shared) Rule;
    const pid_t copy = fork();
    if (copy == 0) {
        setrlimit(RLIMIT_CPU, &patience);
        alarm(atMost);
        faultOf(rules);
        _exit(0);
    }
    seenFromOutside_ = nullptr;
    int status = 0;
    if (copy > 0 && waitpid(copy, &status, 0) == copy && WIFSIGNALED(status)) {
        engine::log(LogLevel::Error, "realm", describe(*last) + " has ended the last start, and is dropped");
        deadly_.push_back(*last);
    }
    munmap(shared, sizeof(Rule));
}
