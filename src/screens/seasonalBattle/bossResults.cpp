/*
 * Makes up boss results for a screen that has no real ones: the first and last camp of each
 * matching boss, with the first as winner.
 */
#include "screens/seasonalBattle/bossResults.h"

#include "base/constants/mapDef.h"
#include "state/seasonalBattle/battleMap.h"

BossFightResult exampleFight() {
    constexpr std::string_view names[] = {"Oasis", "Dunes", "Palms", "Falcons", "Pearls", "Lanterns"};
    BossFightResult result;
    for (const AtlantisBuild& boss : atlantisMap::builds()) {
        if (boss.mapType != gMapObjTypeDef::mapTypeAtlantisWarBoss || boss.type != gBossType::atlantisWarWlyn) continue;
        for (const int camp : {int(boss.camp.front()), int(boss.camp.back())}) {
            // The names are indexed by camp - 1, so camps must lie within 1 to 6.
            const Kingdom kingdom{camp, std::string(names[camp - 1]), camp};
            const bool isWinner = camp == boss.camp.front();
            // Keyed by camp, so a boss with a single camp gets one entry. Camp 4 gets 1240000 / 4
            // = 310000 and 1240 / 4 = 310.
            result[boss.id][camp] = {.camp = camp,
                                     .kingdom = kingdom,
                                     .isWinCamp = isWinner,
                                     .topPlayer = isWinner ? std::optional(PlayerCard{.uid = camp, .nickName = "Sami"}) : std::nullopt,
                                     .killBossCount = isWinner ? 3 : 1,
                                     .killBossFc = 1240000 / camp,
                                     .killBossScore = 1240 / camp};
        }
    }
    return result;
}
