#include "engine/dev/log.h"

#include <cstdio>

namespace engine {
namespace {
constexpr size_t keptLines = 500;
LogLevel lowest = LogLevel::Info;
std::vector<std::string> wantedTags, lines;
std::set<std::string> written;
int errors = 0;
}  // namespace

void log(LogLevel level, std::string_view tag, std::string_view text) {
    static constexpr std::string_view names[] = {"DEBUG", "INFO", "WARNING", "ERROR"};
    if (level == LogLevel::Error) ++errors;
    if (level < lowest) return;
    const auto holds = [&](const std::string& wanted) { return tag.find(wanted) != tag.npos; };
    if (!wantedTags.empty() && std::none_of(wantedTags.begin(), wantedTags.end(), holds)) return;
    std::string line = "[SCR:" + std::string(names[static_cast<int>(level)]) + "][" + std::string(tag) + "] " + std::string(text);
    std::fprintf(stderr, "%s\n", line.c_str());
    if (lines.size() >= keptLines) lines.erase(lines.begin(), lines.begin() + keptLines / 2);
    lines.push_back(std::move(line));
}

void logOnce(LogLevel level, std::string_view tag, std::string_view text) {
    if (written.insert(std::string(tag) + '\n' + std::string(text)).second) log(level, tag, text);
}

void filterLog(LogLevel level, std::vector<std::string> tags) {
    lowest = level;
    wantedTags = std::move(tags);
}

const std::vector<std::string>& recentLog() { return lines; }

int errorsLogged() { return errors; }

void forgetLog() {
    lines.clear();
    written.clear();
}
}  // namespace engine
