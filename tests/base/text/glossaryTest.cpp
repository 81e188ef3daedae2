#include <gtest/gtest.h>

#include <algorithm>
#include <regex>
#include <sstream>

#include "engine/store/files.h"
#include "engine/store/table.h"

namespace {
struct Terms {
    std::vector<std::string> used, refused;
};

std::string inSmallLetters(std::string text) {
    for (char& letter : text) letter = char(std::tolower(uint8_t(letter)));
    return text;
}

/// What the glossary's table says to use in either language, and what its last column refuses.
Terms glossary() {
    const std::regex row(R"(\| (.+) \| (.+) \|(?: (.+))? \|)"), between("(?:, |; |: |، |؛ )");
    Terms terms;
    std::istringstream lines(inSmallLetters(engine::readFile("texts/GLOSSARY.md").value_or("")));
    for (std::string line; std::getline(lines, line);) {
        std::smatch cells;
        if (!std::regex_match(line, cells, row) || cells[3] == "never") continue;
        for (size_t column = 1; column < cells.size(); ++column)
            for (std::sregex_token_iterator term(cells[column].first, cells[column].second, between, -1), end; term != end; ++term)
                if (term->length() > 0) (column == 3 ? terms.refused : terms.used).push_back(*term);
    }
    return terms;
}

/// Terms count as words, with their usual endings and Arabic ones also behind their prefixes; not within a longer term that is to be used.
bool uses(const std::string& text, const std::string& refused, const std::vector<std::string>& used) {
    static const std::regex ending("(?:e?s|e?d|ing|ات|ان|ون|ين|و|ي|ة|ًا|ا)?(?:ه|ها|هم|ك|كم|نا)?(?:[ -`{-~\\n]|،|؛|؟|»|$)");
    const auto isWord = [&](size_t at) {
        const bool isLatin = std::isalpha(uint8_t(refused[0]));
        const bool begins = !isLatin || at == 0 || !(std::isalpha(uint8_t(text[at - 1])) || text[at - 1] == '{');  // a parameter is no word
        return begins &&
               std::regex_search(text.begin() + ptrdiff_t(at + refused.size()), text.end(), ending, std::regex_constants::match_continuous);
    };
    const auto isPartOf = [&](const std::string& term, size_t at) {
        const size_t before = term.find(refused);
        return term.size() > refused.size() && before <= at && text.compare(at - before, term.size(), term) == 0;
    };
    for (size_t at = 0; (at = text.find(refused, at)) != text.npos; at += refused.size())
        if (isWord(at) && std::ranges::none_of(used, [&](const std::string& term) { return isPartOf(term, at); })) return true;
    return false;
}
}  // namespace

TEST(Glossary, NoTextUsesATermThatItRefuses) {
    const Terms terms = glossary();
    ASSERT_FALSE(terms.refused.empty());
    for (const std::string& file : engine::resourceFiles("texts", ".csv"))
        for (const auto& [line, cells] : engine::parseCsv(engine::readFile(file).value_or("")))
            for (size_t language = 1; language < cells.size(); ++language) {
                const std::string text = inSmallLetters(cells[language]);
                for (const std::string& term : terms.refused)
                    EXPECT_FALSE(uses(text, term, terms.used)) << file << ":" << line << " says " << term << ": see res/texts/GLOSSARY.md";
            }
}
