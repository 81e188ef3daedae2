#include "engine/dev/log.h"

#include <cstdio>

#include "engine/loop/crew.h"
#include "engine/loop/loop.h"

namespace engine {
namespace {
constexpr size_t keptLines = 500;
int chosenLevel = 2;
std::vector<std::string> wantedTags, lines;
std::set<std::string> written;
int errors = 0;
std::function<void(const std::string&)> follower;
bool following = false;  // what the follower itself has to say, it is not told

bool isWanted(LogLevel level, std::string_view tag) {
    static constexpr int from[] = {3, 1, 2};
    if (level == LogLevel::Error) return true;
    if (chosenLevel < from[int(level)] || (chosenLevel == 4 && level != LogLevel::Debug)) return false;
    return wantedTags.empty() || std::ranges::any_of(wantedTags, [&](const std::string& wanted) { return tag.find(wanted) != tag.npos; });
}
}  // namespace

void log(LogLevel level, std::string_view tag, std::string_view text) {
    if (!isOnLoop()) return postToLoop([=, tag = std::string(tag), text = std::string(text)] { log(level, tag, text); });
    static constexpr std::string_view names[] = {"DEBUG", "INFO", "WARNING", "ERROR"};
    if (level == LogLevel::Error) ++errors;
    if (!isWanted(level, tag)) return;
    std::string line = "[SCR:" + std::string(names[static_cast<int>(level)]) + "][" + std::string(tag) + "] " + std::string(text);
    std::fprintf(stderr, "%s\n", line.c_str());
    if (follower && !std::exchange(following, true)) {
        const auto hear = follower;  // it may be the last line for it
        hear(line);
        following = false;
    }
    if (lines.size() >= keptLines) lines.erase(lines.begin(), lines.begin() + keptLines / 2);
    lines.push_back(std::move(line));
}

void logOnce(LogLevel level, std::string_view tag, std::string_view text) {
    if (!isOnLoop()) return postToLoop([=, tag = std::string(tag), text = std::string(text)] { logOnce(level, tag, text); });
    if (written.insert(std::string(tag) + '\n' + std::string(text)).second) log(level, tag, text);
}

void filterLog(int level, std::vector<std::string> tags) {
    chosenLevel = level;
    wantedTags = std::move(tags);
}

void followLog(std::function<void(const std::string&)> next) { follower = std::move(next); }

const std::vector<std::string>& recentLog() { return lines; }

int errorsLogged() { return errors; }

void forgetLog() {
    lines.clear();
    written.clear();
}
}  // namespace engine
