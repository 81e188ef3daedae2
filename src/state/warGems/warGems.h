#pragma once
#include <map>
#include <set>

#include "state/realm/realm.h"
#include "state/warGems/warGemltCtrl.h"

/// What a stone put into a slot of a hole.
struct GemEnchantment {
    int64_t enchantmentID = 0;
    int amount = 1, strengthenLv = 1;  // grade, strength
    KEPT(enchantmentID, amount, strengthenLv)
    bool operator==(const GemEnchantment&) const = default;
};

/// The gems in a lord's panels, and what became of the holes, which all panels share. Loose gems, enchanting stones and essence are kept
/// with his goods (items/possessions.h).
struct WarGems {
    static constexpr std::string_view name = "warGems";

    using Panel = std::map<int, ItemId>;  // by hole; an empty one is missing
    std::map<int64_t, Panel> panels;      // the active one holds its gems, the others are plans over all that he owns
    int64_t active = 1;
    std::map<int, int> colours;                              // of the holes that were changed
    std::map<int, std::map<int, GemEnchantment>> enchanted;  // by hole and slot
    std::set<ItemId> unseen;                                 // came into the bag since he last looked
    bool hasFirstGems = false;
    KEPT(panels, active, colours, enchanted, unseen, hasFirstGems)

    const Panel& panel(int64_t index) const;
    std::optional<GemEnchantment> enchantmentIn(warGemltCtrl::Hole hole, int slot) const;
};

using warGemltCtrl::Hole;

// --- What there is

bool isGemHoleOpen(const Realm& realm, Uid lord, Hole hole);  // by the Miracle's war level
int gemHoleColour(const Realm& realm, Uid lord, Hole hole);   // gWarGemColor
bool fitsGemHole(int colour, ItemId gem);
bool enchantmentCounts(const GemEnchantment& enchantment, int slot, ItemId gem, int holeColour);
/// The panel as it would be in use: without the gems that he no longer has.
WarGems::Panel panelInUse(const Realm& realm, Uid lord, int64_t index);
/// What is left beside that panel, by id.
std::map<ItemId, int64_t> gemsBeside(const Realm& realm, Uid lord, int64_t index);
int64_t gemRemovalPrice(ItemId gem);                                 // mithril, for one of the active panel
int64_t gemPanelPrice(const Realm& realm, Uid lord, int64_t index);  // mithril, for putting it to use

// --- What he can do. Every check comes first; a refusal changes nothing.

/// Without its price, which gemPanelPrice() names.
void usePanel(Realm& realm, Uid lord, int64_t index);
ErrCode activatePanel(Realm& realm, Uid lord, int64_t index);
ErrCode clearPanel(Realm& realm, Uid lord, int64_t index);
/// Into an empty hole, or in place of the gem there; without a gem it only takes that one out.
enum class GemMove { Mount, Dismount, Replace };
ErrCode moveGem(Realm& realm, Uid lord, int64_t index, Hole hole, GemMove move, ItemId gem);
ErrCode mergeGems(Realm& realm, Uid lord, ItemId toMid, int64_t most);
ErrCode mergeGemInHole(Realm& realm, Uid lord, Hole hole);
ErrCode enchantHole(Realm& realm, Uid lord, Hole hole, int slot);
ErrCode strengthenEnchantment(Realm& realm, Uid lord, Hole hole, int slot, int64_t levels);
inline constexpr int64_t holeColourPrice = 200;  // gold
ErrCode changeHoleColour(Realm& realm, Uid lord, Hole hole, int colour);
