#include "screens/seasonalWar/battleResults.h"

#include "state/seasonalBattle/atlantisWarCtrl.h"

namespace {
BattleResult exampleResult() {
    BattleResult result;
    constexpr std::string_view names[] = {"Oasis", "Dunes", "Palms", "Falcons", "Pearls", "Lanterns"};
    for (int camp = 1; camp <= 6; ++camp)
        result.campRank.push_back({.rank = camp,
                                   .kingdom = {camp, std::string(names[camp - 1]), camp},
                                   .peopleNum = 60 - camp * 4,
                                   .killPlayerScore = 84000 / camp,
                                   .killBossScore = 51000 / camp,
                                   .occupyScore = 32000 / camp});
    const PointRank player{.rank = 1,
                           .kingdom = {1, "Oasis", 1},
                           .uid = 1,
                           .headid = 2,
                           .nickName = "Sami",
                           .killPlayerScore = 4200,
                           .killBossScore = 3100,
                           .occupyScore = 900};
    result.topScorePlayer = result.personalData = player;
    for (int title = 1; title <= 4; ++title) {
        result.titles[title] = player;
        result.titles[title].score = 4000 / title;
    }
    return result;
}
}  // namespace

BattleResult lastResult() { return VeskDGetCtrl<atlantisWarCtrl>().getBattleResult().value_or(exampleResult()); }
