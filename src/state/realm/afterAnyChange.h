#pragma once
#include "state/realm/realm.h"

/// Runs at the end of every request and event: for what follows from more parts than one could name.
struct AfterAnyChange {
    explicit AfterAnyChange(void (*follower)(Realm& realm));
};
