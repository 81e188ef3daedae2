#pragma once
#include "base/calendar.h"
#include "base/records/chat.h"
#include "state/chat/rules/conversations.h"
#include "state/realm/realm.h"

// Talks of the kingdom, of alliances and their boards, of rooms and the live room, by their ids.

/// What his own clock shows then, if the player's shows that: for a few it is day while most sleep.
LocalDate ownDate(const Realm& realm, Uid lord, int64_t time);
/// At that hour of his own clock.
bool isAsleep(Uid lord, int hour);
/// That time, or if he sleeps then, when he wakes.
int64_t whenAwake(const Realm& realm, Uid lord, int64_t time);
/// Those of them who talk at that time: simulated lords who play every day and are awake.
std::vector<Uid> whoTalkAt(const Realm& realm, std::vector<Uid> lords, int64_t time);
/// Who may speak there now: who is online or always talks, or where nobody is, who was today.
std::vector<Uid> speakersIn(const Realm& realm, int64_t talk);
/// Those of them who haven't written much there in the day before: where only one or two are awake, it is rather quiet than always them.
std::vector<Uid> whoSaidLittle(const Realm& realm, int64_t talk, std::vector<Uid> lords, int64_t time);
/// One of them: mostly who talks a lot, so that a few are known to all and others are hardly ever heard.
Uid whoSpeaksUp(Realm& realm, const std::vector<Uid>& lords);
/// Who begins: half of the time one who speaks the player's language.
Uid someSpeaker(Realm& realm, const std::vector<Uid>& lords);
/// In the evening always, by day half of the time, and seldom at night.
bool haveTimeAt(Realm& realm, int64_t time);
ErrCode sayWords(Realm& realm, int64_t talk, Uid lord, const ChatWords& words);
/// The same, and others go on with it after a while. Who has left meanwhile says nothing, and that ends it.
void converse(Realm& realm, int64_t talk, const std::optional<Remark>& remark);
