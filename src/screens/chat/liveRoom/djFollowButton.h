#pragma once
#include <string_view>

#include "base/records/ids.h"

namespace engine {
class Button;
}

/// Follow, or no longer. Nobody follows himself. `size` as its pictures are named: small, normal.
void showFollowState(engine::Button& button, Uid anchor, std::string_view size);
/// Asks for the other state; the button changes with the answer.
void toggleFollowing(Uid anchor);
