#include <gtest/gtest.h>

#include "state/ruleWords.h"

namespace {
/// The struct around that place, without its braces.
std::string_view structAround(std::string_view text, size_t place) {
    size_t begin = place, end = place;
    for (int open = 1; open > 0;) --begin, open += text.at(begin) == '}' ? 1 : text.at(begin) == '{' ? -1 : 0;
    for (int open = 1; open > 0; ++end) open += text.at(end) == '{' ? 1 : text.at(end) == '}' ? -1 : 0;
    return text.substr(begin + 1, end - begin - 2);
}

/// What stands in brackets is left out: "std::map all{}, none".
std::vector<std::string> declarationsIn(std::string_view body) {
    std::vector<std::string> found(1);
    int depth = 0, types = 0;
    for (const char letter : body) {
        if (letter == '}' || letter == ')') --depth;
        if (depth == 0 && letter == '<') ++types;
        if (depth == 0 && types == 0) found.back() += letter;
        if (depth == 0 && letter == '>') --types;
        if (letter == '{' || letter == '(') ++depth;
        const bool endsFunction = letter == '}' && found.back().find('(') < found.back().find('=');
        if (depth == 0 && (letter == ';' || endsFunction || found.back().ends_with("KEPT()"))) found.emplace_back();
    }
    return found;
}

std::vector<std::string> fieldsIn(std::string_view body) {
    static const std::regex noField(R"([^=]*(\b(static|using|struct|enum|friend|template|operator)\b|\()[^]*)");
    static const std::regex field(R"((\w+)\s*([={][^,;]*)?[,;])");
    std::vector<std::string> fields;
    for (const std::string& declaration : declarationsIn(body))
        if (!std::regex_match(declaration, noField))
            for (std::sregex_iterator each(declaration.begin(), declaration.end(), field), end; each != end; ++each)
                fields.push_back((*each)[1]);
    return fields;
}
}  // namespace

/// One that KEPT doesn't name has its default again after the next start.
TEST(KeptFields, AreAllNamed) {
    static const std::regex comment("//.*"), kept(R"(\bKEPT\((\w[^)]*)\))"), name(R"(\w+)");
    int fields = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (!entry.is_regular_file()) continue;
        std::string text = textOf(entry.path());
        if (text.find("KEPT(") == text.npos) continue;
        text = std::regex_replace(text, comment, "");
        for (std::sregex_iterator each(text.begin(), text.end(), kept), end; each != end; ++each) {
            const std::string names = (*each)[1];
            const std::set<std::string> named(std::sregex_token_iterator(names.begin(), names.end(), name), {});
            for (const std::string& field : fieldsIn(structAround(text, size_t(each->position())))) {
                ++fields;
                EXPECT_TRUE(named.contains(field)) << field << " is lost at the next start: " << entry.path() << " KEPT(" << names << ")";
            }
        }
    }
    EXPECT_GT(fields, 1000);
}
