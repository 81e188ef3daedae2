#pragma once
#include "state/league/legions.h"

// What the league's earlier screens do: for them an alliance is its first legion, and members of rank 4 and above act for it.

/// Founds the legion if there is none yet, named like the alliance.
ErrCode signUpAlliance(Realm& realm, Uid officer, int number);
/// Also when it has.
bool maySignUpAlliance(const Realm& realm, int64_t aid);

/// All members. Whoever is appointed belongs to the legion.
std::vector<Appointment> appointmentsOf(const Realm& realm, int64_t aid);
Appointment appointmentOf(const Realm& realm, Uid lord);
ErrCode appointFighter(Realm& realm, Uid officer, Uid member);
ErrCode dismissFighter(Realm& realm, Uid officer, Uid member);

/// Its name or abbreviation holds the text; capitals don't matter.
bool isNamedLike(const AllianceRecord& alliance, std::string_view text);
