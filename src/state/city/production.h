#pragma once
#include "base/records/city.h"

class Realm;

// Fields grow without being saved: a cell holds what it had when the fields were last filled, the rest follows from the time since.

/// One of the player's buildings, with all that it has produced by now.
BuildCell withHarvest(const Realm& realm, BuildCell cell);
/// Of what a field yields, as every screen tells it: sums of shares may miss a whole number by a hair.
int64_t wholeOutput(double amount);
/// What a field of that capacity holds: the produce of as many hours, whatever raises its yield.
int64_t heldByField(int64_t capacity, const Output& yield);
/// The same of one of the player's fields; 0 for what is none.
int64_t roomInField(const Realm& realm, int64_t bid, int64_t iid);
/// Writes that into the cells: before something is taken from them.
void fillFields(Realm& realm);
