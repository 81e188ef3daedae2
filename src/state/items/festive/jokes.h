#pragma once
#include "base/records/items.h"
#include "state/realm/realm.h"

// Jokes that players tell each other, and vote on. The votes are the whole kingdom's.

Joke jokeOf(const Realm& realm, int64_t jokeID);
/// On the joke that he was told last, and once.
ErrCode voteOnJoke(Realm& realm, Uid lord, int64_t jokeID, bool isGood);
