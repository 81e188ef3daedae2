#include "app/play/script.h"

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <iostream>

#include "app/MyApp.h"
#include "app/play/command.h"
#include "app/play/pace.h"
#include "app/play/sight.h"
#include "engine/phone/phone.h"
#include "engine/store/files.h"

namespace play {
namespace {
constexpr std::string_view startsFolder = "realm/starts", ending = ".play";

Answer playLines(const Script& script) {
    for (const Script::Line& line : script.lines)
        if (const Answer answer = line.isHead ? Answer() : command(line.text); !answer.ok)
            return error(fmt::format("{}:{}: {}: {}", script.file, line.number, line.text, answer.text));
    return {};
}

/// A start may begin with another.
Answer playStart(std::string_view name, std::set<std::string> begun = {}) {
    if (name.empty() || name == freshStart || name == newcomerStart) return {};
    const std::string file = fmt::format("{}/{}{}", startsFolder, name, ending);
    const auto text = engine::readFile(file);
    if (!text) return error(fmt::format("no start is called {}; there are {}", name, fmt::join(startNames(), ", ")));
    if (!begun.emplace(name).second) return error(file + " begins with itself");
    const Script script("res/" + file, *text);
    if (const Answer before = playStart(script.start, begun); !before.ok) return before;
    return playLines(script);
}

void tell(Answer answer) {
    std::ranges::replace(answer.text, '\n', ' ');
    fmt::print("{}{}{}\n", answer.ok ? "ok" : "error", answer.text.empty() ? "" : " ", answer.text);
    std::fflush(stdout);
}

const ScriptCommand playing("play", "FILE", [](Words& words) {
    const std::string file = words.rest();
    std::ifstream in(file);
    return in ? playLines(Script(file, std::string(std::istreambuf_iterator<char>(in), {}))) : error("can't read " + file);
});
const Command starting("start", "NAME", [](Words&) { return error("start stands at the top of a script"); });
const Command choosingThePhone("phone", "android or ios",
                               [](Words&) { return error("phone stands at the top of a script, before start"); });
}  // namespace

Script::Script(std::string name, std::string_view text) : file(std::move(name)) {
    bool atTop = true;
    for (int number = 1; !text.empty(); ++number) {
        const size_t end = std::min(text.find('\n'), text.size());
        const std::string line = Words(text.substr(0, end)).rest();
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.empty() || line.starts_with('#')) continue;
        Words words(line);
        const std::string first = words.word();
        atTop = atTop && start.empty() && !words.isEmpty() && (first == "phone" || first == "start");
        if (atTop) (first == "phone" ? phone : start) = words.rest();
        lines.push_back({number, line, atTop});
    }
}

bool Script::play() const {
    std::optional<Pace> pace;  // a tour sets it too
    if (!Pace::isSet()) pace.emplace();
    for (const Line& line : lines) {
        const Answer answer = line.isHead ? Answer() : command(line.text);
        tell(answer);
        if (!answer.ok) {
            fmt::print(stderr, "{}:{}: {}\n  {}\n{}", file, line.number, line.text, answer.text, describeScreen());
            return false;
        }
        if (line.text == "quit") break;
    }
    return true;
}

void playAsTold() {
    const Pace pace;
    for (std::string line; std::getline(std::cin, line) && line != "quit";) {
        const Answer answer = command(line);
        tell(answer);
        if (!answer.ok) fmt::print(stderr, "{}", describeScreen());
    }
}

std::vector<std::string> startNames() {
    std::vector<std::string> names{std::string(freshStart), std::string(newcomerStart)};
    for (const std::string& file : engine::resourceFiles(startsFolder, ending)) names.push_back(std::filesystem::path(file).stem());
    return names;
}

Answer leadTo(std::string_view start) {
    if (start == freshStart || start == newcomerStart) return {};
    const engine::Build build = engine::build();
    engine::setBuild(engine::Build::Developer);  // cheats lead there, whoever plays on
    const Answer answer = playStart(start);
    engine::setBuild(build);
    if (answer.ok) MyApp::login(std::string(MyApp::account()));  // what the cheats have stirred up on the screen goes
    return answer;
}
}  // namespace play
