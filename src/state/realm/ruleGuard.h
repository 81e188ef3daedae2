#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/records/ids.h"

/// Keeps a rule that fails, as on a damaged save, from taking all others with it. Events, login rules, and whatever takes its turn within
/// one of them, ask before they begin.
class RuleGuard {
public:
    struct Rule {
        std::string_view name;  // a literal, or the registry's
        Uid lord = 0;
        int64_t subject = 0;
        bool operator==(const Rule&) const = default;
    };
    /// False for one that is left out.
    bool mayBegin(const Rule& rule);
    /// What went wrong in them. The one that was running is left out until it is forgiven.
    std::optional<std::string> faultOf(const std::function<void()>& rules);
    void forgive() { failed_.clear(); }
    bool areRulesRunning() const { return areRulesRunning_; }

    /// Lets a copy of this process run them first, and again without each one in which it ends or hangs. True until it has come through;
    /// `waits`: returns only then.
    /// The name of the event that ran last wouldn't do: a start that was killed would cost a sound one, and each deadly one a start.
    bool isScouting(const std::function<void()>& rules, bool waits);
    bool isDeadly(const Rule& rule) const;

private:
    void sendScout(const std::function<void()>& rules);

    std::vector<Rule> failed_, deadly_;
    Rule begun_;
    Rule* begunByScout_ = nullptr;  // the same, in the copy of this process
    pid_t scout_ = 0;
    bool isScout_ = false;
    bool areRulesRunning_ = false;
};
RuleGuard& ruleGuard();
