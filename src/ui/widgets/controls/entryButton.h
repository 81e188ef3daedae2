#pragma once
#include <cstdint>
#include <string>

#include "engine/object/fn.h"

namespace engine {
class Button;
}

/// The way into a battle. Who has just left it finds the button grey, with the time until he may come back.
void showEntry(engine::Button& enter, std::string_view title, int64_t opens, engine::Fn<> waited = {});
/// Tells him that time. False: he may enter.
bool tellReturn(int64_t opens);
