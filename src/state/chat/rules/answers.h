#pragma once
#include "state/realm/realm.h"

/// A player has written where simulated lords read it: within half a minute somebody may answer, on an alliance's board within three.
/// To whom he wrote alone, and who isn't online, takes some minutes more, or answers when he wakes; who has gone for good never does.
/// Despair is answered at once, whoever reads it.
/// Short lines that follow each other are one message until somebody answers; but what has a subject of its own gets its own answer.
void answerSoon(Realm& realm, Uid player, int chatChannel, int64_t target);
