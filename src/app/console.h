#pragma once
#include <span>
#include <string>

/// Takes a developer's commands from this machine: those of the play scripts as "done COMMAND", and the engine's own. The first line is the
/// text of console.secret in the player's folder.
void VeskDOpenConsole(int port = 6666);
/// A command of the play scripts, from outside. What goes wrong is its answer.
std::string VeskDDebugDone(std::span<const std::string> words);
