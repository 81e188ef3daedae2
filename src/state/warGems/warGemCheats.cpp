#include "base/constants/gameIDDef.h"
#include "base/constants/warGemDef.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/warGems/warGems.h"

using namespace warGemltCtrl;

namespace {
const Cheat giveGems("gems", "COUNT [LEVEL]", "so many war gems of each family, of that level or of all",
                     [](Realm& realm, int64_t count, std::optional<int> level) {
                         if (count < 1 || level.value_or(1) < 1 || level.value_or(1) > highestLevel()) return Cheat::misused;
                         std::vector<ItemStack> gems;
                         for (const Family& family : families())
                             for (int each = level.value_or(1); each <= level.value_or(highestLevel()); ++each)
                                 gems.push_back({family.family + each, count});
                         gain(realm, realm.uid(), gems);
                         return Cheat::done;
                     });

const Cheat giveStones("gemStones", "COUNT [ESSENCE]", "so many enchanting stones of each colour, and so much essence",
                       [](Realm& realm, int64_t count, std::optional<int64_t> essence) {
                           if (count < 0 || essence.value_or(0) < 0) return Cheat::misused;
                           std::vector<ItemStack> goods;
                           for (int colour = gWarGemColor::WHITE; count && colour <= gWarGemColor::ORANGE; ++colour)
                               goods.push_back({stoneOf(colour), count});
                           if (essence.value_or(0)) goods.push_back({gIDDef::STRONG_ESSENCE, *essence});
                           gain(realm, realm.uid(), goods);
                           return Cheat::done;
                       });

const Cheat inlayGems("inlayGems", "COUNT LEVEL", "so many sockets get the bag's best gems up to that level, and an enchantment",
                      [](Realm& realm, int count, int level) {
                          const Uid lord = realm.uid();
                          const int64_t panel = realm.read<WarGems>(lord).active;
                          for (int number = 1; number <= std::min(count, holeCount); ++number) {
                              const Hole hole = Hole::numbered(number);
                              const int colour = gemHoleColour(realm, lord, hole);
                              ItemId best = 0;
                              for (const auto& [gem, left] : gemsBeside(realm, lord, panel))
                                  if (fitsGemHole(colour, gem) && levelOf(gem) <= level && levelOf(gem) > levelOf(best)) best = gem;
                              if (best) moveGem(realm, lord, panel, hole, GemMove::Mount, best);
                              enchantHole(realm, lord, hole, 1);
                          }
                          return Cheat::done;
                      });
}  // namespace
