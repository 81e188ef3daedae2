/*
 * Keeps a short log in memory, which addToLog() fills and getLoginFailType() turns into a numbered
 * text, and reports faults with the calls that led to them.
 */
#include "base/loginLog.h"

#include <execinfo.h>

#include <deque>
#include <memory>

#include "engine/dev/log.h"
#include "engine/time/clock.h"

static std::deque<std::string> lines;

namespace serviceFunctions {
void addToLog(std::string line) {
    // Trimming comes before adding, so 201 lines can stand here.
    constexpr size_t most = 200;
    while (lines.size() > most) lines.pop_front();
    lines.push_back(std::to_string(int64_t(engine::wallSeconds())) + line);
}

std::string getLoginFailType(std::string_view failType) {
    std::string report = std::string(failType) + ":";
    for (size_t i = 0; i < lines.size(); ++i) report += " " + std::to_string(i + 1) + " " + lines[i] + "\r\n";
    return report;
}

std::string traceback() {
    void* calls[32];
    const int count = backtrace(calls, std::size(calls));
    // The names share one block, so a single free releases them all.
    const std::unique_ptr<char*, void (*)(void*)> names(backtrace_symbols(calls, count), std::free);
    std::string lines;
    // Starts at 1 to leave out traceback() itself. Without names the text stays empty.
    for (int i = 1; names && i < count; ++i) lines.append(names.get()[i]).append("\n");
    return lines;
}

void exception(std::string_view message) {
    const std::string frame(59, '=');
    engine::log(engine::LogLevel::Error, "fault", frame + "\nEXCEPTION: " + std::string(message) + "\n" + traceback() + frame);
}
}  // namespace serviceFunctions
