#include "app/play/command.h"

#include <fmt/format.h>

#include <charconv>
#include <filesystem>

#include "app/play/steps.h"
#include "base/constants/edition.h"
#include "engine/loop/loop.h"
#include "engine/store/files.h"

namespace play {
namespace {
constexpr std::string_view blanks = " \t\r";
bool isFromConsole = false;

std::string_view trimmed(std::string_view text) {
    const size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

struct Entry {
    std::string_view takes;
    Command::Run run;
    bool isForScriptsOnly = false;
};
std::map<std::string_view, Entry>& commands() {
    static std::map<std::string_view, Entry> all;  // filled before main()
    return all;
}

std::string usageOf(std::string_view name, const Entry& entry) {
    return entry.takes.empty() ? std::string(name) : fmt::format("{} {}", name, entry.takes);
}

const Command help("help", "", [](Words&) {
    std::string text;
    for (const auto& [name, entry] : commands()) text += usageOf(name, entry) + " | ";
    return Answer{true, text +
                            "yul: or wib: before a command keeps it to that edition | a TARGET is NAME, NAME#2, PANEL/NAME, build:BID, "
                            "tile:X,Y, key:TEXT_KEY, text:WORDS, LIST/row:N or hand | x runs from the left, y runs upwards"};
});

const Command repeating("repeat", "COUNT COMMAND", [](Words& words) {
    const auto count = words.number();
    const std::string line = words.rest();
    if (!count || line.empty()) return misused();
    for (int round = 1; round <= *count; ++round)
        if (const Answer answer = command(line); !answer.ok) return error(fmt::format("{} (in round {})", answer.text, round));
    return Answer();
});

/// For `until` and `repeat`, whose turns take more than one command.
const Command inTurn("all", "COMMAND; COMMAND...", [](Words& words) {
    for (std::string left = words.rest(); !left.empty();) {
        const size_t end = std::min(left.find(';'), left.size());
        const std::string line = left.substr(0, end);
        if (const Answer answer = command(line); !answer.ok) return error(fmt::format("{}: {}", line, answer.text));
        left.erase(0, end + 1);
    }
    return Answer();
});
}  // namespace

Words::Words(std::string_view line) : left_(trimmed(line)) {}

std::string Words::word() {
    const std::string_view word = left_.substr(0, left_.find_first_of(blanks));
    left_ = trimmed(left_.substr(word.size()));
    return std::string(word);
}

std::optional<double> Words::number() {
    Words ahead = *this;
    const std::string text = ahead.word();
    double value = 0;
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (fault != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) return {};
    *this = ahead;
    return value;
}

std::optional<engine::Vec2> Words::point() {
    Words ahead = *this;
    const auto x = ahead.number(), y = ahead.number();
    if (!x || !y) return {};
    *this = ahead;
    return engine::Vec2(*x, *y);
}

std::string Words::rest() { return std::string(std::exchange(left_, {})); }

Command::Command(std::string_view name, std::string_view takes, Run run) { commands()[name] = {takes, run}; }
ScriptCommand::ScriptCommand(std::string_view name, std::string_view takes, Run run) : Command(name, takes, run) {
    commands()[name].isForScriptsOnly = true;
}

Answer command(std::string_view line) {
    line = trimmed(line);
    constexpr std::string_view yul = "yul:", wib = "wib:";
    if (const auto own = byEdition(yul, wib); line.starts_with(own)) return command(line.substr(own.size()));
    if (line.starts_with(byEdition(wib, yul))) return {};

    Words words(line);
    std::string name = words.word();
    if (name == "expect") name += " " + words.word();
    const auto found = commands().find(name);
    if (found == commands().end()) return error("no command is called " + name + "; see help");
    const Entry& entry = found->second;
    if (isFromConsole && entry.isForScriptsOnly) return error(name + " is for scripts only");
    onlooker().beforeCommand(line);
    const bool lacksWords = words.isEmpty() && !entry.takes.empty() && !entry.takes.starts_with('[');
    Answer answer = lacksWords ? misused() : entry.run(words);
    if (!answer.ok && answer.text.empty()) answer.text = usageOf(name, entry);
    return engine::isToldToEnd() ? error("the client was told to end") : answer;  // it may have been cut short
}

Answer consoleCommand(std::string_view line) {
    struct Scope {
        ~Scope() { isFromConsole = before; }
        bool before = std::exchange(isFromConsole, true);
    } const scope;
    return command(line);
}

std::optional<std::string> placeToWrite(const std::string& file) {
    if (!isFromConsole) return file;
    const std::filesystem::path folder = std::filesystem::path(engine::playerFolder()) / "screenshots";
    const std::filesystem::path place = (folder / file).lexically_normal();
    if (place.parent_path() != folder) return {};
    std::error_code none;
    std::filesystem::create_directories(folder, none);
    return place;
}
}  // namespace play
