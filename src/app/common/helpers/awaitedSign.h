#pragma once

/// The waiting sign over the whole scene, for what the player has asked for by a touch where nothing else shows that he waits. Until a
/// purchase is answered it takes the touches too. For the main scene, each step.
void updateAwaitedSign();
