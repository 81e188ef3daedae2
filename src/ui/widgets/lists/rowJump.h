#pragma once

namespace engine {
class ScrollView;
}

/// Brings what stands that far below the list's top into the middle of the view, as "my rank" does: from nearby at once, from afar a little
/// past it and back.
void bringToMiddle(engine::ScrollView& list, float fromTop);
