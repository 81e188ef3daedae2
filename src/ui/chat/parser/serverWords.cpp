#include "ui/chat/parser/serverWords.h"

#include "base/text/textRules.h"
#include "state/descriptions/textParser.h"

std::optional<int64_t> numberOf(const engine::Value& value) { return value.text() ? wholeNumber(*value.text()) : value.whole(); }

std::string ServerWords::word(std::string_view field) const { return textParser::parseValue(values_[field]); }
int64_t ServerWords::number(std::string_view field) const { return numberOf(values_[field]).value_or(0); }
std::string ServerWords::lord(std::string_view abbr, std::string_view name, std::string_view kid) const {
    return textParser::formatPlayerName(word(abbr), word(name), kid.empty() ? 0 : number(kid));
}

std::string ServerWords::say(const std::vector<TextParameter>& named) const {
    const std::string key = content_.value("text", "");
    return key.empty() ? unknown() : i18n(key, named);
}
std::string ServerWords::sayAsItCame() const { return say(textParser::parseValues(values_)); }
