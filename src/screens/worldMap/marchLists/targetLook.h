#pragma once
#include <optional>
#include <string>

#include "base/records/worldmap.h"
#include "engine/object/types.h"

namespace engine {
class Sprite;
class Text;
}  // namespace engine

/// How the lists of marches show a goal or an origin that is no player: res/tables/targetLooks.csv. Pictures are names of frames.
struct TargetLook {
    std::string name;

    // The card of the goal.
    std::string picture;
    float scale = 1;
    engine::Vec2 offset{0, 0};
    int64_t flag = 0;  // laid on the picture

    // In a rally's card.
    std::string head;      // empty: the members' heads stand there
    bool isAlone = false;  // it counts as one, whoever defends it

    // A row of single marches. Without a picture it is called like a player.
    std::string rowName, rowPicture;
};
/// `mapId`: where it stands. `isDefender`: and is shown as the march's goal. None for a player and for what no list names.
std::optional<TargetLook> targetLookOf(const MapEnd& end, int64_t mapId, bool isDefender = true);

/// Its name and face in a row of single marches. A place that no lord holds shows itself.
void showMarchEnd(const MapEnd& end, int64_t mapId, bool isDefender, engine::Text& name, engine::Sprite& face);
