/*
 * Parses by recursive descent: Reader eats rest_ from the front, and each successful read leaves
 * it just behind what was understood. A failure is passed up as nothing, and whole also refuses
 * text left over after the record, so a caller gets a complete record or none.
 */
#include "ui/phone/recordLiteral.h"

using engine::Value;

namespace {
class Reader {
public:
    explicit Reader(std::string_view text) : rest_(text) {}
    std::optional<Value> whole() {
        auto record = readRecord(0);
        skipSpace();
        return rest_.empty() ? record : std::nullopt;
    }

private:
    // The outermost record has depth 0, so 33 levels are read and a 34th fails. The limit keeps
    // hostile or broken text from exhausting the stack.
    static constexpr int deepest = 32;  // records within records
    // With nothing but spaces left the search gives npos, which min turns into the full length.
    void skipSpace() { rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t\r\n"), rest_.size())); }
    bool take(char wanted) {
        skipSpace();
        if (!rest_.starts_with(wanted)) return false;
        rest_.remove_prefix(1);
        return true;
    }
    std::string_view takeWhile(bool (*belongs)(unsigned char)) {
        skipSpace();
        const size_t size = size_t(std::ranges::find_if_not(rest_, belongs) - rest_.begin());
        const std::string_view taken = rest_.substr(0, size);
        rest_.remove_prefix(size);
        return taken;
    }
    std::optional<Value> readRecord(int depth) {
        if (depth > deepest || !take('{')) return {};
        Value record = *Value::parse("{}");
        while (!take('}')) {
            const std::string_view name = takeWhile([](unsigned char c) { return std::isalnum(c) || c == '_'; });
            if (name.empty() || !take('=')) return {};
            const auto value = readValue(depth);
            if (!value) return {};
            record.set(name, *value);
            skipSpace();
            // A comma before the closing brace is allowed, so {a=1,} is read, while {a=1 b=2} is
            // refused.
            if (!take(',') && !rest_.starts_with('}')) return {};
        }
        return record;
    }
    std::optional<Value> readValue(int depth) {
        skipSpace();
        if (rest_.starts_with('{')) return readRecord(depth + 1);
        if (rest_.starts_with('"') || rest_.starts_with('\'')) return readText(rest_[0]);
        const auto word = Value::parse(takeWhile([](unsigned char c) { return std::isalnum(c) || c == '.' || c == '-' || c == '+'; }));
        // Both are optionals, so 0 and false pass. A bare word such as null or abc does not.
        return word && (word->number() || word->truth()) ? word : std::nullopt;
    }
    std::optional<Value> readText(char quote) {
        std::string text;
        for (size_t at = 1; at < rest_.size(); ++at) {
            if (rest_[at] == quote) {
                rest_.remove_prefix(at + 1);
                return text;
            }
            // A backslash makes the next character literal: \" gives a quote, but \n gives the
            // letter n and no line break.
            if (rest_[at] == '\\' && at + 1 < rest_.size()) ++at;
            text += rest_[at];
        }
        return {};
    }
    std::string_view rest_;
};
}  // namespace

std::optional<Value> readRecordLiteral(std::string_view text) { return Reader(text).whole(); }
