#pragma once
#include <cstdint>
#include <string_view>

namespace engine { class Sprite; }

/// Shows a player's built-in head.
void VeskDGetHeadFromManager(engine::Sprite& picture, int64_t imageId, std::string_view avatar = {});
