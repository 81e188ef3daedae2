#pragma once
#include <cstdint>

namespace engine {
class Node;
}

int64_t ownFoundingPrice();  // in gold
/// Fills the layout "allianceFoundingPrice": free, or the gold and the castle level that would make it free.
void showFoundingPrice(engine::Node& condition);
