#pragma once
#include "engine/object/value.h"
#include "engine/scene/node.h"

/// Plays the client as a player would: touches take the real path, time passes by steps. Play scripts, the developer's console and
/// tests all speak through it. A node is named by its name; "panel/name" looks inside one panel, "name#2" takes the second.
namespace play {
struct Answer {
    bool ok = true;
    std::string text;
};

engine::Node* find(std::string_view path);
/// Whether a press in its middle reaches it, or something in it.
bool canBeTouched(const engine::Node& node);
/// Waits up to two seconds of game time until the node can be touched.
Answer tap(std::string_view path);
Answer hold(std::string_view path, float seconds);
/// Along the longer side of a node, from its middle to that share of it: 0 is where reading starts.
Answer dragAlong(std::string_view path, float share);
Answer drag(engine::Vec2 from, engine::Vec2 to, float seconds = 0.3f);
void wait(float seconds);

/// With everything in it that takes a while to paint.
bool takePicture(const std::string& file);

/// One command, as "tap Button_use"; `help` names them all.
Answer command(std::string_view line);
/// Commands line by line, their answers on the standard output; false after the first error.
bool script(std::string_view text);
}  // namespace play
