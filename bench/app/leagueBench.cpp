/*
 * Measures four league screens: three while they move and one while it opens. The two rankings are
 * filled by messages built here, so their length doesn't depend on how many legions or alliances
 * the realm has. The score board gets its rows the same way, but it also needs a battle that
 * really runs, which cheats prepare step by step. Each benchmark with a list or a board checks at
 * the end that it was still there, as an empty screen would look fast.
 */
#include "base/constants/lordDef.h"
#include "base/records/league.h"
#include "opening.h"
#include "screens/league/pyramidBattleFieldIntegral.h"
#include "state/league/battlefield.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panels.h"

/// The pinnacle season's bracket with all of its legions and ways. At most 2 ms a frame.
static void showFullBracket(benchmark::State& state) {
    TestClient client;
    // Opening the panel falls into the separately counted first frame. Nothing is done between the
    // later ones, so they show what the bracket costs by itself.
    measureMovement(
        state, client, [] { VeskDOpenPanel("alliancePBLMatchView"); }, [] {});  // of the last season, which is over
}
BENCHMARK(showFullBracket)->Apply(firstMovement);

/// The ranks of 2,000 legions. At most 2 ms a frame.
static void scrollLegionRanks(benchmark::State& state) {
    constexpr int legions = 2000;
    TestClient client;
    client.open("allianceGroupRankView");
    client.frames(30);
    LegionRanking ranking;
    // The values fall by one from row to row, so the list arrives in order: 1,000,000 for the
    // first legion, 998,001 for the last.
    for (int i = 0; i < legions; ++i)
        ranking.data.push_back(
            {.allianceAbbr = "SUN", .legionName = "Legion " + std::to_string(i), .flag = i % 9 + 1, .ranking = 1'000'000 - i});
    VeskDSendMessage(MESSAGE_RANKINGS_SUCCESS{lordRankingsDef::allianceLegionPower, ranking});
    measureFling(state, client, "Size_ScrollView_list");
    expectRows(state, "Size_ScrollView_list", legions);
}
BENCHMARK(scrollLegionRanks)->Apply(firstMovement);

/// The same for the earlier league's ranking of 2,000 alliances.
static void scrollAllianceRanks(benchmark::State& state) {
    constexpr int alliances = 2000;
    TestClient client;
    VeskDOpenPanel("pyramidBattleFieldRank");
    MESSAGE_SERVER_PYRAMIDBATTLE_RANKINFOBACK answer{{.myRank = 90, .totalRank = alliances}};
    // Counts from 1, as rank and aid do. Alliance 12, for example, gets kid 1, flag 4 and honor
    // 1,988.
    for (int i = 1; i <= alliances; ++i)
        answer.info.rankData.push_back({.aid = i,
                                        .kid = i % 12 + 1,
                                        .abbr = "SUN",
                                        .name = "Alliance " + std::to_string(i),
                                        .flag = i % 9 + 1,
                                        .rank = i,
                                        .honor = alliances - i,
                                        .winrate = 0.456});
    VeskDSendMessage(answer);
    measureFling(state, client, "Top_Size_ScrollView_rank");
    expectRows(state, "Top_Size_ScrollView_rank", alliances);
}
BENCHMARK(scrollAllianceRanks)->Apply(firstMovement);

/// The battlefield's score board with all who fight. At most 8 ms.
static void openScoreBoard(benchmark::State& state) {
    constexpr int fighters = 60;
    TestClient client;
    for (const char* cheat : {"cheat city 30", "cheat alliance OAS 5"}) client.command(cheat);
    client.command("cheat legionSignUp 1");
    client.command("cheat leagueBattle prepare");
    client.command("cheat leagueBattle run");
    const Realm& realm = Realm::running();
    const int64_t legion = legionOf(realm, realm.uid());
    // Must be set before the board is shown: it closes again when no battle runs on the current
    // map.
    worldMapDefine::currentMapKindomID = realm.read<LegionRecord>(legion).mapId;
    MESSAGE_SERVER_PYRAMIDBATTLE_FIELDINTEGRAL answer;
    for (int i = 0; i < fighters; ++i)
        answer.retdate.push_back({i + 1, "SUN", "Lord " + std::to_string(i), 50'000'000 - i, 1000 - i, i % 2 + 1, 3, 250'000});
    // Declared outside the lambda, so that the board outlives the measured opening and can be
    // asked below whether it stayed.
    engine::Ref<pyramidBattleFieldIntegral> board;
    measureOpening(state, client, [&] {
        board = engine::create<pyramidBattleFieldIntegral>();
        board->show();
        // Sent right after the board is shown, so that the single frame measured already has the
        // fighters to lay out.
        VeskDSendMessage(answer);
    });
    if (!board->node().inScene()) state.SkipWithError("it closed: no battle runs there");
}
BENCHMARK(openScoreBoard)->Apply(firstOpening);
