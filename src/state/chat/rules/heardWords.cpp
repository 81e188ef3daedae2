#include "state/chat/rules/heardWords.h"

#include "app/text/textRules.h"
#include "engine/store/table.h"
#include "engine/text/language.h"

/// The first row that has one of the words counts.
struct HeardWords {
    std::string topic;
    std::vector<std::string> words;
    void read(const engine::Cells& cells) { cells("topic", topic), cells("words", words); }
};
static const engine::Table<HeardWords> heardWords("heardWords");

/// A sign for a short vowel.
static bool isVowelSign(const std::string& letter) {
    const auto code = serviceFunctions::utf8_decode(letter);
    return code && 0x64B <= *code && *code <= 0x652;
}

/// Small letters, one space around each word, and Arabic without what is often left out.
static std::string simplified(std::string_view words) {
    static const std::pair<std::string_view, std::string_view> spellings[] = {{"أ", "ا"}, {"إ", "ا"},   {"آ", "ا"}, {"ة", "ه"}, {"ى", "ي"},
                                                                              {"ـ", ""},  {"؟", " ? "}, {"،", " "}, {"؛", " "}, {"’", "'"}};
    std::string simple = " ";
    for (const std::string& letter : serviceFunctions::convertStringToArray(words)) {
        if (isVowelSign(letter)) continue;
        const auto* spelling = std::ranges::find(spellings, letter, &std::pair<std::string_view, std::string_view>::first);
        const bool isSign = letter.size() == 1 && std::ispunct(uint8_t(letter[0])) && letter != "'";
        if (spelling != std::end(spellings)) simple += spelling->second;
        else if (isSign) simple += letter == "?" ? " ? " : " ";
        else simple += letter.size() == 1 ? std::string(1, char(std::tolower(uint8_t(letter[0])))) : letter;
    }
    simple += " ";
    const auto doubled = std::ranges::unique(simple, [](char a, char b) { return a == ' ' && b == ' '; });
    simple.erase(doubled.begin(), doubled.end());
    return simple;
}

std::string topicOf(std::string_view words) {
    const std::string said = simplified(words);
    for (const HeardWords& row : heardWords.rows())
        for (const std::string& each : row.words)
            if (said.find(simplified(each)) != said.npos) return row.topic;
    return {};
}

std::string_view languageOfWords(std::string_view words) {
    for (const std::string& letter : serviceFunctions::convertStringToArray(words)) {
        const auto code = serviceFunctions::utf8_decode(letter);
        if (code && serviceFunctions::isArAlphabet(*code)) return "ar";
        if (code && serviceFunctions::isEnAlphabet(*code)) return "en";
    }
    return engine::language();
}
