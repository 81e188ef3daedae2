#pragma once
#include "base/records/chat.h"
#include "state/realm/realm.h"

// What simulated lords show each other besides words.

ChatWords clipOf(Realm& realm);
ChatWords emoticonOf(Realm& realm);
/// Where he lives, whom he leads, or a report.
void shareSomething(Realm& realm, Uid lord, int chatChannel);
