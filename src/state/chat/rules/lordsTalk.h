#pragma once
#include "app/records/chat.h"
#include "state/realm/realm.h"

// Talks of the kingdom, of alliances and rooms, by their ids.

/// The simulated lords who may speak there: who is online, or where nobody is, who was today.
std::vector<Uid> speakersIn(const Realm& realm, int64_t talk);
/// Who begins: half of the time one who speaks the player's language.
Uid someSpeaker(Realm& realm, const std::vector<Uid>& lords);
void sayWords(Realm& realm, int64_t talk, Uid lord, const ChatWords& words);
