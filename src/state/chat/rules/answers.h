#pragma once
#include "state/realm/realm.h"

/// A player has written to a simulated lord, in a room, or to his alliance or kingdom: within half a minute somebody may answer.
void answerSoon(Realm& realm, Uid player, int chatChannel, int64_t target);
