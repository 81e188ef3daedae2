/*
 * Hands one fixed clip name to the engine's sound player.
 */
#include "app/common/sounds.h"

#include "engine/sound/sound.h"

void VeskDPlaySound() { engine::playSound("city_click"); }
