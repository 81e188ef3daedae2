#pragma once
#include "base/records/alliance.h"
#include "state/realm/realm.h"

// An alliance's log. It always holds exactly one notice, however old.

/// The one way into the log. It sets the time; the player hears of it if the alliance is his.
///
///     writeAllianceLog(realm, aid, {.tp = gALogType::TECHNOLOGY_REACH, .user = cardOf(realm, lord).nickName, .tech = tech});
///
/// A new kind has a number in gALogType, its words in logLine.cpp, its tap in allianceMainScroll.cpp, and an example in founders.cpp, which
/// the cheat `allianceLog` shows. A new field is kept by chronicle.cpp.
void writeAllianceLog(Realm& realm, int64_t aid, AllianceLog entry);
/// The newest first.
std::vector<AllianceLogRef> allianceLogOf(const Realm& realm, int64_t aid);
