#pragma once

/// Takes a developer's commands from this machine: those of the play scripts as "done COMMAND", and the engine's own.
void VeskDOpenConsole();
