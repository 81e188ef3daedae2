#include <gtest/gtest.h>

#include <regex>
#include <sstream>

#include "app/common/text/textRules.h"
#include "engine/store/files.h"
#include "engine/store/table.h"

namespace {
/// The last column of the glossary's table.
std::vector<std::string> refusedTerms() {
    const std::regex row(R"(\|.*\|.*\| (.+) \|)");
    std::vector<std::string> terms;
    std::istringstream glossary(engine::readFile("texts/GLOSSARY.md").value_or(""));
    for (std::string line; std::getline(glossary, line);) {
        std::smatch cells;
        if (!std::regex_match(line, cells, row) || cells[1] == "never") continue;
        const std::string refused = cells[1];
        for (const std::string_view term : VeskDStringSplit(refused, "، ")) terms.emplace_back(term);
    }
    return terms;
}

/// Latin terms count from the beginning of a word, in small letters and capitals; Arabic ones also behind their prefixes.
bool uses(std::string text, const std::string& term) {
    for (char& letter : text) letter = char(std::tolower(uint8_t(letter)));
    return std::isalpha(uint8_t(term[0])) ? (" " + text).find(" " + term) != text.npos : text.find(term) != text.npos;
}
}  // namespace

TEST(Glossary, NoTextUsesATermThatItRefuses) {
    const std::vector<std::string> terms = refusedTerms();
    ASSERT_FALSE(terms.empty());
    for (const std::string& file : engine::resourceFiles("texts", ".csv"))
        for (const auto& [line, cells] : engine::parseCsv(engine::readFile(file).value_or("")))
            for (size_t language = 1; language < cells.size(); ++language)
                for (const std::string& term : terms)
                    EXPECT_FALSE(uses(cells[language], term)) << file << ":" << line << " says " << term << ": see res/texts/GLOSSARY.md";
}
