#pragma once

namespace engine {
class Object;
}

/// Tells the player how each purchase ended, on whatever screen he is: also one of an earlier run that is made good only now.
void tellPurchaseEnds(const engine::Object* listener);
