#pragma once
#include <string>
#include <vector>

#include "base/text/i18n.h"
#include "engine/object/value.h"

/// What the server sends in place of words: values, each with a kind that says how it is written.
namespace textParser {
/// A value {trtype, trid or trvalue} as it is shown (gTextAttrType); any other as it is.
std::string parseValue(const engine::Value& value);
/// All fields of a record, for the braces of a text. Their names last as long as the record.
std::vector<TextParameter> parseValues(const engine::Value& values);

/// A player's or alliance's name behind its tag, and with the number of a foreign kingdom: [ABC] Sami#12.
std::string formatPlayerName(const std::string& allianceAbbr, const std::string& nickName, int64_t kid);
}  // namespace textParser
