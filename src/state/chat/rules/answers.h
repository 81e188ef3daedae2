#pragma once
#include "state/realm/realm.h"

/// A player has written to a simulated lord, in a room, or to his alliance or kingdom: within half a minute somebody may answer.
/// Who isn't online takes some minutes, and who has gone for good never answers.
void answerSoon(Realm& realm, Uid player, int chatChannel, int64_t target);
