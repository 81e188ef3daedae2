#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/object/fn.h"

namespace engine {
class Button;
}

/// The way into a battle. Who has just left it finds the button grey, with the time until he may come back. It is also grey for whom it
/// never opens again; a tap tells him why.
void showEntry(engine::Button& enter, std::string_view title, std::optional<int64_t> opens, engine::Fn<> waited = {});
/// Tells him that time. False: he needn't wait.
bool tellReturn(std::optional<int64_t> opens);
