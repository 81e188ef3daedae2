#pragma once
#include <string>

#include "base/records/worldmap.h"

namespace engine {
class Cells;
class Sprite;
class Text;
}  // namespace engine

/// How the watch tower tells of marches of one type: res/tables/marchKinds.csv.
struct MarchKind {
    int64_t type = 0;         // gMapMoveLineServerType
    bool isOwn = false;       // only from the player's own alliance
    std::string aim;          // a text key
    bool isFriendly = false;  // it comes to help
    std::string bar;          // what its row counts down: "one", "rally", "invitation"
    std::string army;         // what its detail lists: "one", "rally", "goods"
    bool canSendBack = false;
    void read(const engine::Cells& cells);

    /// Null for a type that the table doesn't know.
    static const MarchKind* of(const WatchView& march);
    /// In red or green.
    void showAim(engine::Text& text, const std::string& words) const;
};

/// The sender's picture and name; of an army that no lord sends, its own.
struct MarchSender {
    std::string name, emblem;  // without an emblem the lord's head
    bool isLord() const { return emblem.empty(); }
};
MarchSender senderOf(const WatchView& march);
void showSender(const WatchView& march, engine::Text& name, engine::Sprite& head);
