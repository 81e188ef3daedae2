#pragma once
#include <functional>
#include <span>
#include <string>
#include <string_view>

namespace engine {
/// What a developer may ask for by name. The answer is a text for the developer.
using Command = std::function<std::string(std::span<const std::string> arguments)>;
void addCommand(std::string name, std::string help, Command run);  // again: the newer one holds
bool hasCommand(std::string_view name);
/// A line is a name and its arguments, parted by blanks; one in double quotes may hold some. From a "{" or "[" on, the rest is
/// one argument as it stands: JSON. "help" lists what there is.
std::string runCommand(std::string_view line);

/// Takes commands from this machine only, one a line, after a first line that is the secret; whoever begins otherwise is hung up on. A port
/// that is taken is no failure: one line in the log says so. Again: the newer secret holds.
bool openConsole(std::string secret, int port);
void closeConsole();
}  // namespace engine
