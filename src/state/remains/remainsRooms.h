#pragma once
#include <array>
#include <map>
#include <optional>
#include <vector>

#include "base/constants/remainsWarDef.h"
#include "base/records/seasonalWar.h"
#include "base/text/textRules.h"
#include "state/realm/realm.h"

// The remains war, which other kingdoms fight all the time in rooms of two camps of eight. A spectator finds them and watches one: only
// that one is fought on its map. Everything else follows from seed and time.

inline constexpr int remainsRoomCount = 25, remainsCamps = 2;

struct RemainsRoom {
    int64_t mapId = 0;
    int64_t battle = 0;  // which of the battles on that map
    int segment = RUINS_WAR_SEGMENT::RUINS_WAR_SEGMENT_6;
    bool isXianXia = false;  // whose lists leave out grades and monsters
    int status = 0;          // gKingdomWarStatusType
    int64_t starts = 0;
    std::array<std::vector<Uid>, remainsCamps> teams;  // the south's first; the leader first

    static constexpr int64_t lasts = 3600;
    Tile placeOf(Uid lord) const;  // where his city stands when the battle begins
};
std::optional<RemainsRoom> findRemainsRoom(const Realm& realm, int64_t mapId);
std::vector<RemainsRoom> remainsRooms(const Realm& realm);
/// Battles that fit: first those in which somebody has exactly the wanted name, then battles that run.
std::vector<RemainsRoom> searchRemainsRooms(const Realm& realm, const AnchorRoomQuery& query);
/// How near anybody there comes to that name.
serviceFunctions::NameMatch findLordCalled(const Realm& realm, const RemainsRoom& room, std::string_view name);

/// Now and then a lord doesn't come to his battle.
bool staysAway(const Realm& realm, const RemainsRoom& room, Uid lord);

/// As screens show them.
AnchorRoom describeRoom(const Realm& realm, const RemainsRoom& room);
RemainsPlayer describePlayer(const Realm& realm, const RemainsRoom& room, Uid lord);
int64_t remainsPointsOf(const Realm& realm, const RemainsRoom& room, int camp);
