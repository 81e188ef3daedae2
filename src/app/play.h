#pragma once
#include "engine/object/value.h"
#include "engine/scene/node.h"

/// Plays the client as a player would: touches take the real path, time passes by steps. Play scripts, the developer's console and
/// tests all speak through it. tests/play/README.md says how targets are named; the modules stand in play/.
namespace play {
struct Answer {
    bool ok = true;
    std::string text;
};

engine::Node* find(std::string_view target);
/// Whether a press in its middle reaches it, or something in it.
bool canBeTouched(const engine::Node& node);
/// Scrolls the target into view, and waits up to two seconds of game time until it rests and can be touched.
Answer tap(std::string_view target);
Answer hold(std::string_view target, float seconds);
/// Along the longer side of a node, from its middle to that share of it: 0 is where reading starts.
Answer dragAlong(std::string_view target, float share);
Answer drag(engine::Vec2 from, engine::Vec2 to, float seconds = 0.3f);
void wait(float seconds);

/// With everything in it that takes a while to paint.
bool takePicture(const std::string& file);

/// One command, as "tap Button_use"; `help` names them all.
Answer command(std::string_view line);
/// The same for the console: it reads no files and sets up no services, and its pictures go into screenshots/ of the player's folder.
Answer consoleCommand(std::string_view line);
/// Leads the running client to the state of res/realm/starts/NAME.play, and logs in again.
Answer leadTo(std::string_view start);
}  // namespace play
