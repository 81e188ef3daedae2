#pragma once
#include <optional>

#include "base/records/ids.h"
#include "base/records/worldmap.h"
#include "engine/object/value.h"

/// The steps behind links in chats. The game's own chat and the phone's take them in their own order, and each says when it closes.
/// What is refused is told here.
namespace chatLinks {
bool goToMap(const MapTarget& target);  // closes all panels, if the player may go there
bool hasRally(int64_t queueId);         // the war hall lists it
void joinRally(int64_t queueId);        // or whatever else the player may do about it
void showReport(const engine::Value& mid);
bool showPet(const engine::Value& values);   // false: nobody knows that pet
bool showHero(const engine::Value& values);  // false: there is none
bool mayOpenStorehouse();                    // the alliance's treasure
void openStorehouse();
bool joinParty();
/// Nothing while his alliance has no altar.
std::optional<Tile> altarOfAlliance();
std::optional<Tile> placeOf(const engine::Value& x, const engine::Value& y);
/// Asks to join that team; in his own it leads on.
void followValleyTeam(const engine::Value& data);

/// The war list knows what follows a tap on a rally's link.
struct RallyFollower {
    explicit RallyFollower(void (*follow)(int64_t queueId));
};
}  // namespace chatLinks
