#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "state/warGems/warGemltCtrl.h"

/// How war gems, enchanting stones and enchantments are called and look. Pictures are names of frames.
namespace wargemResRead {
std::string getName(ItemId id);
std::string getIcon(ItemId id);
std::string getBg(ItemId id);
std::string getDes(ItemId id);
std::optional<int> getLevel(ItemId id);  // none for what is no gem
int getGemType(ItemId id);               // gWarGemColor, of a stone that of its holes
inline ItemId getGemID(ItemId gem) { return warGemltCtrl::familyOf(gem); }
std::string levelText(int level);

struct Attribute {
    int64_t type = 0, value = 0;  // gBuffEffect; 0: none
};
Attribute getAttrValueByID(ItemId gem);
std::string getAttrByID(ItemId gem);
struct Words {
    std::string name, value;
};
Words getAttrName(int64_t effect, int64_t total);

std::string getColorBgRound(int colour);     // what an empty hole shows
std::string_view getColorTitle(int colour);  // text key

inline warGemltCtrl::EnchantedValue getEnchantmentAttrValue(int64_t enchantmentID, int amount, int level) {
    return warGemltCtrl::enchantedValue(enchantmentID, amount, level);
}
std::string getEnchantmentAttr(int64_t enchantmentID, int amount, int level);
Words getEnchantmentAttrName(int64_t enchantmentID, int amount, int64_t value, int kind);
std::string enchantedAmount(int64_t value, int kind);  // "+12.5%", "+1,200"

/// What the gem bag can be limited to: each family, and the enchanting stones.
struct Filter {
    std::string name;   // text key
    ItemId family = 0;  // 0: the stones
    bool lets(ItemId id) const { return family ? getGemID(id) == family : warGemltCtrl::isEnchantedItem(id); }
};
std::vector<Filter> getGemBgFiler();
}  // namespace wargemResRead
