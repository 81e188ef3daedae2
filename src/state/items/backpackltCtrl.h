#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "base/records/itemStack.h"

/// What the tables say of each item.
namespace backpackltCtrl {
int64_t getItemType(ItemId id);                      // gItemType, 0 for an unknown item
int getResultType(ItemId id);                        // gItemEffectDef: what using it does
const std::vector<ItemStack>& getResult(ItemId id);  // what using one gives; of a speed-up its seconds (TIME), of a buff item the buff's id
std::vector<ItemId> allItems();
const std::vector<ItemId>& itemsWithEffect(int effect);

int getClassify(ItemId id);           // gItemClassifyType: its tab in the bag
int getOrder(ItemId id);              // of its kind in the bag
std::string_view getFlow(ItemId id);  // what the bag's use button begins; empty: it is used elsewhere
inline bool canUse(ItemId id) { return !getFlow(id).empty(); }
bool isChooseFull(ItemId id);                 // a use begins with all that are there
std::optional<int64_t> getUseMax(ItemId id);  // the most that can be used at once
std::optional<int64_t> getBuyMax(ItemId id);  // the most that can be bought at once
int64_t getLifetime(ItemId id);               // s that a copy lasts, 0 for ever

int getNeededCastleLv(ItemId id);  // for its use
int getUsefulCastleLv(ItemId id);  // before that nothing needs it
/// Other items that one use takes; `condition` is a gItemUseCondType.
const std::vector<ItemStack>& getUseCondition(ItemId id, int condition);

const std::vector<ItemStack>& getMaterialOfMergeItem(ItemId result);  // that are merged into one
ItemId getItemIDByMaterial(ItemId material);                          // 0: it is no part of anything

/// What a box may hold.
const std::vector<Reward>& getRandomGiftShowItems(ItemId id);

// Items that bring a dress, and chips that merge into one.
int isSkinShow(ItemId id);               // DRESS_PREVIEW_TYPE: how the dress is previewed; 0: it isn't
int64_t getDressOfItem(ItemId id);       // that it brings; 0: none
int64_t getPreviewDress(ItemId id);      // also of chips
ItemId getDressItemID(int64_t dressID);  // that brings it; 0: none

int getSpeedUpType(ItemId id);  // gAbbrSpeedUpType, 0 for what is no speed-up

// Presents to other players: some items may never be given, others from a castle level on.
bool canGive(ItemId id);          // by the player, now
int getPresentedType(ItemId id);  // 1: a level decides
int getPresentLv(ItemId id);
}  // namespace backpackltCtrl
