#pragma once

namespace engine {
/// What a developer sees above everything else: time of a frame, draw calls, nodes and memory, and with Outlines also the boxes and
/// names of nodes: texts yellow, clips red, what takes touches green. Also the command "overlay".
enum class Overlay { Off, Numbers, Outlines };
void setOverlay(Overlay overlay);
Overlay overlay();
}  // namespace engine
