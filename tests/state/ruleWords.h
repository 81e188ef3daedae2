#pragma once
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <string>

// For tests that ask whether a rule knows a number of a table.

inline std::string textOf(const std::filesystem::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

using WordSet = std::set<std::string, std::less<>>;
inline WordSet wordsIn(std::string_view text) {
    WordSet words;
    std::string word;
    for (const char letter : text)
        if (std::isalnum(uint8_t(letter)) || letter == '_') word += letter;
        else if (!word.empty()) words.insert(std::exchange(word, {}));
    return words;
}

/// All words and numbers of the realm's rules.
inline WordSet wordsOfRules() {
    WordSet words;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src/state")) {
        const std::string path = entry.path().string();
        const bool isRule = path.find("/texts/") == path.npos && !path.ends_with("heats.cpp");
        if (entry.is_regular_file() && isRule) words.merge(wordsIn(textOf(path)));
    }
    return words;
}

/// The names that a header of src/base/constants gives to its numbers.
inline std::multimap<int64_t, std::string> constantsIn(const std::filesystem::path& header) {
    std::multimap<int64_t, std::string> names;
    static const std::regex constant("(\\w+) = (\\d+)");
    const std::string text = textOf("src/base/constants" / header);
    for (std::sregex_iterator found(text.begin(), text.end(), constant), end; found != end; ++found)
        names.emplace(std::stoll((*found)[2]), (*found)[1]);
    return names;
}
