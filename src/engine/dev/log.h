#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace engine {
enum class LogLevel { Debug, Info, Warning, Error };

/// One line on the error stream: [SCR:ERROR][tag] text. `text` is never a format string.
void log(LogLevel level, std::string_view tag, std::string_view text);
/// The same, but only the first time for each tag and text: for what is missing and asked for again and again.
void logOnce(LogLevel level, std::string_view tag, std::string_view text);
/// Lines below `level` are dropped, and when `tags` is not empty, those whose tag holds none of them.
void filterLog(LogLevel level, std::vector<std::string> tags = {});
/// The last lines that were written, newest last.
const std::vector<std::string>& recentLog();
/// How many lines told of an error since the start: a picture of a faulty screen is no proof.
int errorsLogged();
void forgetLog();  // also what logOnce() has written
}  // namespace engine
