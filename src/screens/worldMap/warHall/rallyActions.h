#pragma once
#include "base/records/worldmap.h"
#include "engine/object/fn.h"
#include "engine/object/object.h"

class basePanel;
class QueueRoot;
class worldDispatchArmyView;

/// What the player does about a rally: from its card, its detail and links in chats. Whatever refuses says so itself.
namespace rallyActions {
/// He may send troops to others' fights, and to that place.
bool mayFightAt(const MapEnd& place);

struct Joining {
    bool countsWastelandBosses = true;  // among those of which he is told that they give no more rewards today
    engine::Fn<worldDispatchArmyView&> opened;
};
/// Lets him choose troops for a rally that gathers, after a question if there is need for one. Once `asker` is gone an answer does nothing.
void join(engine::Object& asker, const March& rally, Joining how = {});

/// The question closes when that rally has left or was dissolved.
void endWithRally(basePanel& question, int64_t id);

/// Sends help to a lord, or does `guards` for an alliance's building to which he may send some.
void reinforce(const MapEnd& target, const engine::Fn<>& guards);
/// Lets him choose troops for that building, against a rally.
void guardBuilding(const MapEnd& building, const March& rally, std::optional<int64_t> room = {});

void openDetail(int64_t indexID, const March& rally, QueueRoot& root);
}  // namespace rallyActions
