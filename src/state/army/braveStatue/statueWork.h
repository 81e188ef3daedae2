#pragma once
#include "base/records/queues.h"
#include "state/realm/realm.h"

// The brave statue does one thing at a time: it rises, a craft is studied there, or warframes are forged.

/// What it does now; null when it is free. Whoever begins one of these works asks first.
const Queue* statueWorkOf(const Realm& realm);
/// It began or ended one: the city shows it anew.
void tellStatueWork(Realm& realm);

/// Each of its stars makes all soldiers stronger, in attack, defence and life.
inline constexpr int statueBoostPerStar = 2;  // per mille
