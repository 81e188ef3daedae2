#pragma once
#include "state/worldmap/mapObject.h"

// What happens in an alliance, told in its chat by the rules that let it happen.

/// A member calls the others to follow him; a tap on the line joins his march.
void tellOfRally(Realm& realm, Uid leader, const MapObject& goal, int64_t march);
void tellOfPost(Realm& realm, int64_t aid, Uid member, int post);
/// A place where members gather was laid out.
void tellOfPlacing(Realm& realm, Uid officer, const MapObject& building);
