#pragma once
#include "base/records/realm.h"

/// Tells the player what of his save is damaged, and ends the game if he can't play on.
void tellOfDamage(const MESSAGE_REALM_TROUBLE& trouble);
