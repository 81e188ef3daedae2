#pragma once
#include <string>

#include "state/warGems/warGemCtrl.h"

namespace engine {
class Node;
class Value;
}  // namespace engine

/// A hole of a panel as its cell hands it on.
struct GemHoleRecord {
    int index = 0;   // its number
    ItemId tid = 0;  // its gem, 0 without one
    int lv = 0, idx = 1;
    bool lock = false, isActive = true;
    int64_t curIndex = 1;  // the panel
    bool change = false;   // activating the panel would leave it without this gem
    bool upgrade = false;  // its gem can be merged
};

inline warGemCtrl& gemCtrl() { return VeskDGetCtrl<warGemCtrl>(); }

// What the screens of war gems share.
namespace gemParts {
/// From plain data; without any the hole to which the guide leads.
GemHoleRecord holeIn(const engine::Value& record);
void openGemShop();  // gems and essence
void openMithrilShop(int64_t needed);
void tellError(ErrCode err, const std::string& errCode);
int miracleStars();
/// The three marks of a hole: which of its enchantments work with that gem.
void showEnchantments(engine::Node& marks, int lv, int idx, ItemId gem);
/// The running guide has nothing left to show here: its module is done.
void endGuide();
int64_t removalPrice(const GemHoleRecord& hole, ItemId gem);  // mithril; plans cost nothing
}  // namespace gemParts
