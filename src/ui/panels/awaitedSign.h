#pragma once

/// The waiting sign over the panel, or else the scene, where the player has asked for something by a touch, if nothing else shows that he
/// waits. Until the answer it takes the touches there, so that a second tap asks for nothing. For the main scene, each step.
void updateAwaitedSign();
