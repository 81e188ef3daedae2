#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

namespace {
/// By these a view or manager says which messages it hears.
const std::set<std::string, std::less<>> hearing{
    "VeskDAddMessage", "VeskDRemoveMessageFromTargetByName", "on", "onAnyOf", "refreshOn", "hear", "listen"};
/// What only screens bring about that this client doesn't have.
const std::set<std::string, std::less<>> fromElsewhere{"MESSAGE_CHAT_SERVER_SDK_VOICE_INVITATION", "MESSAGE_SERVER_GODEQUIP_AWAKE_BACK"};

bool isOfName(char letter) { return std::isalnum(uint8_t(letter)) || letter == '_'; }

std::string withoutComments(const std::filesystem::path& path) {
    std::ifstream file(path);
    std::string text;
    for (std::string line; std::getline(file, line);) text += line.substr(0, line.find("//")) + "\n";
    return text;
}

/// The function in whose template arguments the place lies; empty elsewhere.
std::string_view functionBefore(std::string_view text, size_t place) {
    while (place > 0 && (isOfName(text[place - 1]) || std::isspace(uint8_t(text[place - 1])) || text[place - 1] == ',')) --place;
    if (place == 0 || text[place - 1] != '<') return {};
    const size_t end = --place;
    while (place > 0 && isOfName(text[place - 1])) --place;
    return text.substr(place, end - place);
}

struct Uses {
    std::set<std::string, std::less<>> heard, sent;
};
void collect(std::string_view text, Uses& uses) {
    constexpr std::string_view start = "MESSAGE_";
    for (size_t at = text.find(start); at != text.npos; at = text.find(start, at + 1)) {
        if (at > 0 && isOfName(text[at - 1])) continue;
        size_t end = at;
        while (end < text.size() && isOfName(text[end])) ++end;
        const bool isDefined = text.substr(0, at).ends_with("struct "), isReceived = text.substr(end).starts_with("&");
        if (isDefined || isReceived) continue;
        (hearing.contains(functionBefore(text, at)) ? uses.heard : uses.sent).emplace(text.substr(at, end - at));
    }
}
}  // namespace

/// A message that is heard and never sent leaves a screen as it was when something has changed.
TEST(Messages, WhatIsHeardIsSent) {
    Uses uses;
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src"))
        if ((entry.path().extension() == ".cpp" || entry.path().extension() == ".h") && entry.path().filename() != "gameMessageDefine.cpp")
            collect(withoutComments(entry.path()), uses);
    EXPECT_GT(uses.heard.size(), 500);
    for (const std::string& message : uses.heard)
        EXPECT_TRUE(uses.sent.contains(message) || fromElsewhere.contains(message)) << message << " is heard, but nobody sends it";
}
