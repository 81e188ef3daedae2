#pragma once

namespace engine {
/// What a developer sees above everything else: time of a frame, draw calls, nodes and memory, and with Outlines also the boxes and
/// names of nodes: texts yellow, clips red, what takes touches green. Marks: only links and pictures in texts have boxes. Also the
/// command "overlay".
enum class Overlay { Off, Numbers, Outlines, Marks };
void setOverlay(Overlay overlay);
Overlay overlay();
}  // namespace engine
