#pragma once

// For headers that only name a touch. Whoever listens to one includes touch.h.
namespace engine {
enum class Phase { Began, Moved, Ended, Cancelled };
class Touch;
}  // namespace engine
