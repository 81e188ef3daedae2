#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/text/i18n.h"
#include "engine/object/value.h"

/// A message that came as a text's key and what that text names. What it says of players is shown as they wrote it, if it is sound.
class ServerWords {
public:
    explicit ServerWords(const engine::Value& content) : content_(content), values_(content["values"]) {}

    const engine::Value& content() const { return content_; }
    const engine::Value& operator[](std::string_view field) const { return values_[field]; }
    bool has(std::string_view field) const { return !values_[field].isNothing(); }
    std::string word(std::string_view field) const;  // also a number as a word; empty for what is absent
    int64_t number(std::string_view field) const;    // also one that came as a text; 0 for what is absent
    /// The name in one field behind the tag in another, with the number of the kingdom that stands in a third.
    std::string lord(std::string_view abbr = "abbr", std::string_view name = "name", std::string_view kid = "") const;

    /// The text that the message asks for.
    std::string say(const std::vector<TextParameter>& named = {}) const;
    std::string sayAsItCame() const;  // with all of its values
    /// For what the client doesn't know.
    static std::string unknown() { return i18n("common_text_4425"); }

private:
    const engine::Value& content_;
    const engine::Value& values_;
};

/// The number that a value is, also when it came as a text.
std::optional<int64_t> numberOf(const engine::Value& value);
/// That of a record's field; 0 for what is absent.
inline int64_t numberIn(const engine::Value& record, std::string_view field) { return numberOf(record[field]).value_or(0); }
