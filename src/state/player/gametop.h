#pragma once
#include "state/realm/realm.h"

/// Whose session it is. MyApp begins and ends it.
namespace gametop {
inline Uid getPlayerID() { return Realm::running().uid(); }  // 0 before the login
inline int64_t getKingdomID() { return 1; }                  // to which he belongs
int64_t getMapID();                                          // on which he is, or the battlefield that he watches
}  // namespace gametop
