#pragma once
#include "state/realm/realm.h"

// Once a week the souls of Roman soldiers attack the player's alliance, in ever stronger bouts. Each member is attacked until he has lost
// twice. Nobody dies in it.

bool areSoulsAttacking(const Realm& realm);
