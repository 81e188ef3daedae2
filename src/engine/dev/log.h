#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
enum class LogLevel { Debug, Info, Warning, Error };

/// One line on the error stream: [SCR:ERROR][tag] text; from another thread in the next step. `text` is never a format string.
void log(LogLevel level, std::string_view tag, std::string_view text);
/// The same, but only the first time for each tag and text: for what is missing and asked for again and again.
void logOnce(LogLevel level, std::string_view tag, std::string_view text);
/// What is written besides errors: 0 nothing, 1 information, 2 warnings too, 3 lines for debugging too, 4 those alone, 5 everything. With
/// `tags` only lines whose tag holds one of them.
void filterLog(int level, std::vector<std::string> tags = {});
/// Hears each line that is written, until another one does.
void followLog(std::function<void(const std::string& line)> follower);
/// The last lines that were written, newest last.
const std::vector<std::string>& recentLog();
/// How many lines told of an error since the start: a picture of a faulty screen is no proof.
int errorsLogged();
void forgetLog();  // also what logOnce() has written
}  // namespace engine
