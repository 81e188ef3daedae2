#pragma once
#include "app/constdef/dressDef.h"
#include "state/realm/realm.h"

/// What a lord wears, by gDressType; 0: nothing of that kind.
int64_t dressOf(const Realm& realm, Uid lord, std::string_view kind);
void putOn(Realm& realm, Uid lord, std::string_view kind, int64_t dress);
