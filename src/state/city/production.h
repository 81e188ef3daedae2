#pragma once
#include "state/realm/realm.h"

/// Fills the fields up to that time.
void fillFields(Realm& realm, int64_t time);
