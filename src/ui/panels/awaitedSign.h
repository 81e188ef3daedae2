#pragma once

/// The waiting sign over the panel, or else the scene, where the player has asked for something by a touch, if nothing else shows that he
/// waits. Until a purchase is answered it takes the panel's touches too, but not those of what he opens meanwhile. For the main scene, each
/// step.
void updateAwaitedSign();
