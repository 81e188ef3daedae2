#include "base/constants/allianceTerritoryDef.h"
#include "base/settings.h"
#include "engine/list/virtualList.h"
#include "opening.h"
#include "state/alliance/territory/buildings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObjects.h"
#include "ui/panels/panels.h"

/// 200 flags, four of which are being built, and 100 members who have worked at them.
static void spreadLand(TestClient& client) {
    constexpr int64_t flags = 200, atWork = 4, members = 100;
    play::leadTo("veteran");
    client.command("cheat members " + std::to_string(members));
    Realm& realm = Realm::running();
    const int64_t aid = allianceIdOf(realm, realm.uid());
    realm.perform("spreadLand", [&](Realm&) -> ErrCode {
        for (int64_t i = flagCountOf(realm, aid); i < flags; ++i) {
            const auto tile = freeTileNear(realm, homeKingdom, {200 + int(i % 20) * 5, 200 + int(i / 20) * 5}, 1);
            (i < flags - atWork ? standBuilding : beginBuilding)(realm, aid, gAllianceBuilding::FLAG, homeKingdom, *tile);
        }
        for (const Uid member : membersOf(realm, aid)) realm.of<Territory>(aid).flagsBuilt[member] = 1 + member % 50;
        return 0;
    });
    const char* letters[] = {"isFirst", "ishasFirst", "isnotFirst", "isGet"};  // the guide's: they would unfold other buildings
    engine::Value read;
    for (const char* letter : letters) read.set(letter, true);
    VeskDConfigSet(Setting<engine::Value>{"Game:allianceGuideCtrl:isEnterFirsr~table", engine::Scope::Player}, read);
}

static void openLand() { VeskDOpenPanel("allianceBuildView", {{"buildClass", gAllianceBuildUIListType::FLAG}}); }

/// The alliance's buildings with the flags unfolded: three steps. At most 8 ms.
static void openTerritory(benchmark::State& state) {
    TestClient client;
    spreadLand(client);
    measureOpening(state, client, openLand, 3);
    expectRows(state, "ScrollView_member", 100);
}
BENCHMARK(openTerritory)->Apply(firstOpening);

/// Both the sections and the ranking in them scroll fast. At most 2 ms a frame.
static void scrollTerritory(benchmark::State& state) {
    TestClient client;
    spreadLand(client);
    openLand();
    measureFling(state, client, "Top_Size_ScrollView_build", [] {
        auto* list = engine::scene().find<engine::VirtualList>("ScrollView_member");
        if (!list) return;
        list->setOffset({0, list->offset().y + 45});
        if (list->offset().y >= 0) list->scrollTo(engine::ScrollView::Edge::Top);
    });
}
BENCHMARK(scrollTerritory)->Apply(firstMovement);
