#pragma once
#include "state/realm/realm.h"

/// A player has written to a simulated lord or in a room: within half a minute somebody answers.
void answerSoon(Realm& realm, Uid player, int chatChannel, int64_t target);
