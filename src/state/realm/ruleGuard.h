#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/records/ids.h"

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

    /// Lets a copy of this process run them first. The one in which it ends or hangs is left out for good.
    void scout(const std::function<void()>& rules);
    bool isDeadly(const Rule& rule) const;

private:
    std::vector<Rule> failed_, deadly_;
    Rule begun_;
    Rule* seenFromOutside_ = nullptr;  // the same, in a copy of the process
    bool areRulesRunning_ = false;
};
RuleGuard& ruleGuard();
