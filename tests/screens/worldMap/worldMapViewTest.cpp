#include "screens/worldMap/worldMapView.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "app/play/targets.h"
#include "app/testClient.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/worldMapDef.h"
#include "base/settings.h"
#include "engine/input/touch.h"
#include "engine/loop/window.h"
#include "engine/render/render.h"
#include "engine/text/text.h"
#include "screens/wardrobe/castleChangeSettingView.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/mapColours.h"
#include "screens/worldMap/mapOverlay.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/marches/worldMapMarchTip.h"
#include "screens/worldMap/objects/worldMapBuildingPreview.h"
#include "screens/worldMap/worldMapFaceToDistance.h"
#include "screens/worldMap/worldMapMiniMapBase.h"
#include "screens/worldMap/worldMapTipMenu.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/placing.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/player/gametop.h"
#include "state/realm/realm.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/geometry.h"
#include "ui/scenes.h"

using engine::Vec2;
using mapProjection::middleOf;

namespace {
struct WorldMap : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();

    WorldMap() {
        client.tap("Button_map");
        client.wait(2);
    }
    ~WorldMap() override { gEnableWorldMap3D = false; }
    static worldMapView& map() { return *worldMapView::shown(); }
    static MapCamera& camera() { return *map().viewScrollView; }
    void jump(MapTarget target, MapJump how = {}) {
        ASSERT_TRUE(VeskDGotoWorldMapPoint(target, how));
        client.wait(2);
    }
    void tapAt(Vec2 at) { client.command(fmt::format("tap {} {}", at.x, at.y)); }
    void dragTile(Tile from, Tile to) {
        const Vec2 a = camera().onScreen(middleOf(from)), b = camera().onScreen(middleOf(to));
        client.command(fmt::format("drag {} {} {} {}", a.x, a.y, b.x, b.y));
    }
    std::string offered() const {
        std::string names;
        for (const char* name : {"profile", "enter", "attack", "rally", "reinforce", "resources", "occupy"})
            if (client.sees(fmt::format("worldMapTipMenu/Button_{}", name))) names += fmt::format("{} ", name);
        return names;
    }
};

TEST_F(WorldMap, EveryJumpLandsOnItsTileFromNearFromFarAndFromTheCity) {
    for (const Tile tile : {Tile{503, 498}, {501, 501}, {0, 0}, {1200, 0}, {0, 1200}, {1200, 1200}, {599, 601}}) {
        jump({.tilePoint = tile});
        EXPECT_EQ(VeskDGetDisplayCenterWorldMapPoint(), tile);
    }
    client.tap("Button_map");
    client.wait(2);
    jump({.tilePoint = Tile{595, 595}, .isSelected = true});
    EXPECT_EQ(client.text("Text_coordinates"), "X:595 Y:595");
    EXPECT_EQ(client.text("Text_title"), "Battery");

    // Ground beside a city, where his own has no room.
    client.command("cheat mapCity me 300 300");
    client.command("cheat mapCity 200007 306 304");
    jump({.tilePoint = Tile{305, 304}, .isSelected = true});
    EXPECT_EQ(client.text("Text_tile"), "X:305 Y:304");
}

TEST_F(WorldMap, KeepsItsBordersAndItsZoomAndHasNodesOnlyForWhatIsInSight) {
    jump({.tilePoint = Tile{2, 700}});
    for (int i = 0; i < 4; ++i) client.command("drag 200 650 500 350 0.1");
    client.wait(3);
    EXPECT_EQ(map().getDisplayCenterTilePoint().x, 0);

    map().gotoTilePointNew({.toTilePos = {500, 500}, .toScale = 0.6501f});
    EXPECT_FLOAT_EQ(camera().zoom(), 0.6501f);
    client.command("pinch 320 480 3");
    EXPECT_FLOAT_EQ(camera().zoom(), MapCamera::mostZoom);
    client.command("pinch 320 480 0.3");
    EXPECT_FLOAT_EQ(camera().zoom(), MapCamera::leastZoom);
    for (const auto& node : map().layer(worldMapView::Layer::Objects).children())
        EXPECT_TRUE(mapProjection::grown(map().sight(), 2 * mapProjection::tileWidth).contains(node->position()));
}

TEST_F(WorldMap, TapsHitTheirTileAlsoWhenItIsTilted) {
    jump({.tilePoint = Tile{1100, 1100}});
    for (const bool tilted : {false, true}) {
        gEnableWorldMap3D = tilted;
        VeskDSendMessage(MESSAGE_WORLD_MAP_TOGGLE_3D{});
        for (const Tile tile : {Tile{1099, 1097}, {1101, 1099}, {1102, 1103}}) {
            std::optional<Tile> hit;
            map().takeNextTap([&](Tile tapped) { hit = tapped; });
            tapAt(camera().world().toWorld(middleOf(tile) + Vec2(0, 30)));
            EXPECT_EQ(hit, tile) << tilted;
            EXPECT_FALSE(client.sees("worldMapTipMenu"));
        }
    }
}

TEST_F(WorldMap, OneSelectsWhatOneTouchesAndNotTheGroundBehindIt) {
    client.command("habits none");
    client.command("cheat mapCity me 300 300");
    jump({.tilePoint = Tile{300, 300}});
    const MapObject city = VeskDGetCtrl<kingdomMapCtrl>().getOwnCity();
    mapObjectView& view = *map().viewOf(city.id);
    const std::string name = view.signs.find<engine::Text>("Text_name")->text();
    client.command("cheat shield me 3600");
    client.wait(1.1f);
    const Vec2 dome(0, 70), shield(40, 125), nextTile(0, -mapProjection::tileHeight * 2);
    for (const auto& [at, title] : {std::pair(view.node().toWorld(dome), name),
                                    {view.node().toWorld(shield), name},
                                    {view.signs.find("Image_level")->toWorld({17, 17}), name},
                                    {view.node().toWorld(nextTile), std::string()}}) {
        tapAt(at);
        EXPECT_EQ(client.text("Text_title") == name, !title.empty()) << client.text("Text_title") << at.x << " " << at.y;
        client.command("back");
    }
}

struct WorldMapNames : WorldMap {
    struct Name {
        engine::Node& signs;
        engine::Node& figure;
        Vec2 fromCity;
    };
    /// Of the cities whose name is shown.
    static std::map<int64_t, Name> names() {
        std::map<int64_t, Name> shown;
        for (const MapObject& city : mapCtrl().getObjects(map().mapId(), mapProjection::tilesUnder(camera().view())))
            if (mapObjectView* view = city.isCity() ? map().viewOf(city.id) : nullptr; view && view->signs.opacity())
                shown.emplace(city.id, Name{view->signs, view->figure(), view->signs.position() - view->node().position()});
        return shown;
    }
    /// Along the edges of its plate, its level and its flag.
    static std::vector<Vec2> edgesOf(const Name& name) {
        constexpr float rim = 4;
        std::vector<Vec2> points;
        for (const char* part : {"Image_name", "Image_level", "Image_flag"}) {
            const engine::Node& plate = *name.signs.find(part);
            for (float across = 0; across <= 1; across += 0.125f)
                for (const float y : {rim, plate.size().h - rim})
                    if (plate.visible()) points.push_back(plate.toWorld({rim + across * (plate.size().w - 2 * rim), y}));
        }
        return points;
    }
    void settleAround(Tile tile) {
        client.command(fmt::format("cheat mapCity me {} {}", tile.x, tile.y));
        int lord = 200002;
        for (const Vec2 by : {Vec2(2, 0), {0, 2}, {2, 2}, {-2, 0}, {0, -2}, {4, 0}, {-2, 2}})
            client.command(fmt::format("cheat mapCity {} {} {}", lord++, tile.x + by.x, tile.y + by.y));
        jump({.tilePoint = tileOf(realm, realm.uid())});
    }
};

TEST_F(WorldMapNames, LieOnNoOtherCastleAndStayWhereTheyAreWhileTheMapMoves) {
    settleAround({540, 540});
    const auto before = names();
    EXPECT_TRUE(before.contains(mapCtrl().getOwnCity().id));
    EXPECT_GE(before.size(), 4);
    for (const auto& [id, name] : before)
        for (const auto& [other, castle] : before)
            for (const Vec2 at : edgesOf(name))
                EXPECT_FALSE(id != other && castle.figure.contains(at) && engine::alphaAt(castle.figure, at) > 0.8f)
                    << name.signs.find<engine::Text>("Text_name")->text() << " on the castle of " << other;
    const engine::Size screen = engine::screenSize();
    const Vec2 finger(screen.w / 2, screen.h / 2);
    engine::input::press(finger);
    for (int i = 1; i <= 6; ++i) {
        engine::input::move(finger + float(i) * Vec2(12, 6));
        client.frames(2);
        const Name own = names().at(mapCtrl().getOwnCity().id);
        EXPECT_EQ(own.fromCity, before.at(mapCtrl().getOwnCity().id).fromCity);
    }
    engine::input::lift(finger);
}

TEST_F(WorldMapNames, AreSeenWholeBesideButtonsAndTheScreensEdge) {
    const mapObjectView& city = *map().viewOf(mapCtrl().getOwnCity().id);
    const engine::Node &plate = *city.signs.find("Image_name"), &button = *engine::scene().find("Button_questView");
    const engine::Size screen = engine::screenSize();
    const Vec2 underButton = button.toWorld({32, 32}) + Vec2(0, 90);
    int shown = 0;
    for (const Vec2 at : {underButton, Vec2(60, screen.h / 2), Vec2(screen.w - 60, screen.h / 2), Vec2(screen.w / 2, 300)}) {
        camera().moveMiddleTo(camera().middle() + (city.node().toWorld({0, 0}) - at) / camera().zoom());
        client.wait(2);
        if (!city.signs.opacity()) continue;
        ++shown;
        for (const Vec2 corner : {plate.toWorld({0, 0}), plate.toWorld({plate.size().w, plate.size().h})}) {
            EXPECT_FALSE(button.contains(corner));
            EXPECT_TRUE((engine::Rect{0, 0, screen.w, screen.h}).contains(corner)) << at.x << " " << at.y;
        }
    }
    EXPECT_GE(shown, 3);
}

TEST_F(WorldMap, ACitysMenuGoesByWhatItsLordIsToThePlayer) {
    client.command("cheat alliance OAS 2");
    const auto menuOf = [&](bool ally) {
        const auto lords = lordsOf(realm);
        const auto fits = [&](Uid lord) { return lord != realm.uid() && areAllies(realm, lord, realm.uid()) == ally; };
        jump({.tilePoint = tileOf(realm, *std::ranges::find_if(lords, fits)), .isSelected = true});
        return offered();
    };
    EXPECT_EQ(menuOf(false), "profile attack rally ");
    EXPECT_EQ(menuOf(true), "profile reinforce resources ");
    client.tap("Button_reinforce");
    client.command("expect panel reinforcementsMsgBox");
}

TEST_F(WorldMap, TheMenuGoesWithItsObjectAndTheGuidePointsAtItsButton) {
    const Tile field = VeskDGetClosestInstanceInWorldMap(gMapObjTypeDef::mapObjTypeResource, true, false, {{"subType", 3}}).value();
    client.wait(1);
    mildGuideManager::starToOccupy();
    client.frames(3);
    EXPECT_TRUE(client.sees("Button_gather/hand"));
    EXPECT_TRUE(client.text("Text_title").starts_with("Palm Grove"));
    client.command(fmt::format("cheat mapRemove {} {}", field.x, field.y));
    client.frames(3);
    EXPECT_FALSE(client.sees("worldMapTipMenu"));
}

TEST_F(WorldMap, ATapOnTheGuidesHandMeansItsButtonNotWhatLiesThere) {
    client.command("cheat army");
    for (const bool atButton : {true, false}) {
        VeskDGetClosestInstanceInWorldMap(gMapObjTypeDef::mapObjTypeResource, true, false, {{"subType", 3}});
        client.wait(1);
        mildGuideManager::starToOccupy();
        client.frames(3);
        ASSERT_TRUE(client.sees("Button_gather/hand")) << atButton << client.panels();
        const engine::Node& hand = *play::find("Button_gather/hand");
        const Vec2 palm = hand.toWorld({hand.size().w / 2, hand.size().h / 5});
        client.command(atButton ? "tap Button_gather" : fmt::format("tap {} {}", palm.x, palm.y));
        client.command("expect panel worldDispatchArmyView");
        client.command("back");
        client.wait(1);
    }
}

TEST_F(WorldMap, CastlesFollowTheSwitchesAtOnce) {
    client.command("cheat wear 1 9002104");
    client.command("cheat mapLook me 1");
    client.wait(1.1f);
    engine::Node& city = map().viewOf(VeskDGetCtrl<kingdomMapCtrl>().getOwnCity().id)->node();
    const auto look = [&] { return std::pair(city.find<engine::Sprite>("Sprite_castle")->frame(), city.find("Image_prison")->visible()); };
    EXPECT_EQ(look(), std::pair(std::string("map_skin_50"), true));
    VeskDConfigSet(Config::castleChangeSetting_ShowCastle, false);
    VeskDConfigSet(Config::castleChangeSetting_PrisonHeroIcon, false);
    VeskDSendMessage(MESSAGE_WORLD_MAP_CASTLE_SHOW{});
    client.frames(2);
    EXPECT_EQ(look(), std::pair(std::string("map_castle_1"), false));
}

TEST_F(WorldMap, APreviewIsDraggedToAllowedTilesAndPlacedAfterAQuestion) {
    for (const char* cheat : {"alliance OAS 4", "allianceBuilding 3721 destroy", "mapPut fort 45 40"})
        client.command(std::string("cheat ") + cheat);
    const Tile free = freeTileNear(realm, homeKingdom, {45, 40}, 2, 4).value();
    jump({.tilePoint = Tile{45, 40},
          .layInstance = worldMapLayInstanceTypeDef::layInstanceAllianceResource,
          .layInstanceData = {.allianceResourceBid = 3722, .allianceResourceIiD = 3722}});
    MapObject sawmill = newLandObject(allianceIdOf(realm, realm.uid()), 3722);
    sawmill.mapId = homeKingdom, sawmill.x = 45, sawmill.y = 40;
    const Tile begins = nearestPlaceFor(realm, sawmill).value();
    const Tile onFort{44, 40};
    dragTile(begins, onFort);
    client.wait(0.5f);  // until the map has followed
    client.tap("Button_confirm");
    EXPECT_FALSE(client.sees("commonPromptBox"));

    dragTile(onFort, free);
    client.wait(0.5f);
    EXPECT_LT(glm::distance(camera().middle(), middleOf(free, 2)), 1);
    client.tap("Button_confirm");
    client.tap("commonPromptBox/Button_yes");
    client.wait(1);
    const MapObject mine = objectAt(realm, homeKingdom, free).value();
    EXPECT_EQ(std::tuple(mine.getTilePoint(), mine.classId, mine.iid), std::tuple(free, 3722, 3722));
    EXPECT_TRUE(map().viewOf(mine.id));
    EXPECT_FALSE(client.sees("Button_confirm"));

    jump({.tilePoint = freeTileNear(realm, homeKingdom, {80, 80}, 3),
          .layInstance = worldMapLayInstanceTypeDef::layInstanceAllianceManor,
          .layInstanceData = {.buildClassID = gAllianceBuilding::PALACE}});
    client.tap("Button_confirm");
    client.command("expect panel allianceBuildMainPopView");
}

TEST_F(WorldMap, WhoWatchesABattlefieldHasItsOverlaysSendsNoMarchAndGetsHomeByTheMapButton) {
    const MapOverlay bar(worldMapDefine::isWatching, [](worldMapView&) {
        const auto view = engine::create<baseView>(engine::Body(engine::create<engine::Node>()));
        view->node().name = "watchersBar";
        return view;
    });
    for (const char* mode : {"remains", "home"}) client.command(std::string("cheat mapMode ") + mode);
    const int64_t battlefield = GAME_KINGDOM_ID_ASSIGN::RUINS.START;
    jump({.kingdomID = battlefield, .tilePoint = Tile{34, 34}, .isSelected = true});
    EXPECT_EQ(map().tiles().last, (Tile{69, 69}));
    EXPECT_EQ(gametop::getMapID(), battlefield);
    EXPECT_TRUE(client.sees("watchersBar"));
    EXPECT_EQ(client.text("Text_title"), "Old Temple");
    EXPECT_EQ(offered(), "");

    for (int i = 0; i < 2; ++i) client.tap("Button_map"), client.wait(2);
    EXPECT_EQ(map().mapId(), homeKingdom);
    EXPECT_FALSE(client.sees("watchersBar"));

    // His alliance's places, or his treasures, are at home.
    jump({.kingdomID = battlefield, .tilePoint = Tile{34, 34}});
    jump({.tilePoint = Tile{300, 400}});
    EXPECT_EQ(map().mapId(), homeKingdom);
}

TEST_F(WorldMap, ANewcomersFirstLookAloneShowsMarchesThatNobodySent) {
    const auto seen = [] {
        return std::ranges::count_if(map().layer(worldMapView::Layer::Objects).children(),
                                     [](const auto& node) { return node->name == "Node_sampleMarch" && node->visible(); });
    };
    EXPECT_EQ(seen(), 8) << "three troops and five carts";
    client.wait(gGuideQueueTime);
    EXPECT_EQ(seen(), 5);
    client.tap("Button_map");
    client.wait(2);
    client.tap("Button_map");
    client.wait(2);
    EXPECT_EQ(seen(), 0);
}

TEST_F(WorldMap, SoldiersComeOutOfWallsAndGoInOneRankAfterTheOther) {
    for (const char* cheat : {"mapCity 200003 300 300", "shield 200003 0", "mapCity 200005 304 300", "march 200005 attack 300 300"})
        client.command(fmt::format("cheat {}", cheat));
    jump({.tilePoint = Tile{302, 300}});
    const engine::Node& ground = map().layer(worldMapView::Layer::Objects);
    int64_t seen = 0, most = 0, all = 0;
    for (int look = 0; look < 300; ++look) {
        client.wait(0.1f);
        const auto march = std::ranges::find(ground.children(), "Node_march", &engine::Node::name);
        const int64_t before = std::exchange(seen, 0);
        if (march != ground.children().end()) {
            const auto& soldiers = (*march)->children().front()->children();
            seen = std::ranges::count_if(soldiers, [](const auto& soldier) { return soldier->opacity() > 0; });
            all = int64_t(soldiers.size());
        }
        EXPECT_LE(std::abs(seen - before), 3) << "after " << look;
        most = std::max(most, seen);
    }
    EXPECT_GT(all, 0);
    EXPECT_EQ(most, all);
}

TEST_F(WorldMap, AnArmysCardHoldsItsHeroesAlsoWhenAllSoldiersHaveFallen) {
    MarchRecord beaten;
    beaten.lord = realm.uid();
    beaten.stage = MarchRecord::Stage::Back;
    beaten.heroes = {{.heroID = 1710}};
    const auto card = engine::create<worldMapMarchTip>(beaten, true);
    const auto boxOf = [&](const char* name) {
        const engine::Node& part = *card->node().find(name);
        return boxOnScreen(part, {0, 0, part.size().w, part.size().h});
    };
    EXPECT_TRUE(VeskDRectFullInRect(boxOf("Image_plate"), boxOf("heroTile")));
    EXPECT_EQ(areaOf(commonPart(boxOf("ProgressBar_time"), boxOf("heroTile"))), 0);
}

TEST_F(WorldMap, TheSignThatPointsHomeHidesNoArmyOnThatWayAndNeverHopsOverIt) {
    constexpr float signAndArmy = 70, hop = 60, arrowsEnd = 65;
    engine::Node& sign = *VeskDGetWorldMapFaceToDistanceNode();
    for (const int height : {853, 1136}) {
        client.command(fmt::format("resize {}", height));
        std::optional<Vec2> before;
        for (int degrees = 0; degrees <= 360; ++degrees) {
            const Vec2 way{std::cos(glm::radians(float(degrees))), std::sin(glm::radians(float(degrees)))};
            sign.attached<worldMapFaceToDistance>()->playAct(way * 900.f, 7);
            const Vec2 place = sign.position() - Vec2(engine::screenSize().w, engine::screenSize().h) / 2.f;
            EXPECT_GT(std::abs(way.x * place.y - way.y * place.x), signAndArmy) << degrees;
            EXPECT_LT(glm::distance(before.value_or(place), place), hop) << degrees;
            const float end = sign.position().x + arrowsEnd * way.x;  // covers no march in the list, and no icon
            EXPECT_FLOAT_EQ(heldBetweenSides(end, 0), end) << degrees;
            before = place;
        }
    }
}

TEST_F(WorldMap, TheSignThatPointsHomeLeavesASpectatorsWayToTheBattlesFree) {
    client.command("cheat spectator 1");
    jump({.tilePoint = Tile{520, 520}});
    const auto boxOf = [](const char* name) {
        const engine::Node& button = *engine::scene().find(name);
        return boxOnScreen(button, {0, 0, button.size().w, button.size().h});
    };
    ASSERT_TRUE(client.sees("Button_home"));
    EXPECT_EQ(areaOf(commonPart(boxOf("Button_home"), boxOf("Button_match"))), 0);
}

TEST_F(WorldMap, AWaitingSkillTakesTheNextTapAlsoOnTheChosenTileOrOnAMarch) {
    std::vector<Tile> targets;
    const auto await = [&] { map().takeNextTap([&](Tile tile) { targets.push_back(tile); }); };
    jump({.tilePoint = Tile{450, 450}, .isSelected = true});
    await();
    tapAt(camera().onScreen(middleOf({450, 450})));
    EXPECT_EQ(targets, (std::vector<Tile>{{450, 450}}));
    EXPECT_FALSE(client.sees("worldMapTipMenu"));

    client.command("cheat marchCrowd 20 450 450");
    client.frames(3);
    await();
    const auto& things = map().layer(worldMapView::Layer::Objects).children();
    const auto group = std::ranges::min(things, {}, [](const auto& node) {
        return node->name == "Node_march" ? glm::distance(node->position(), camera().middle()) : 1e9f;
    });
    ASSERT_EQ(group->name, "Node_march");
    tapAt(camera().onScreen(group->position()));
    EXPECT_EQ(targets.size(), 2);
    EXPECT_FALSE(client.sees("worldMapMarchTip"));
}

TEST_F(WorldMap, AResizeKeepsTheMiddleAndTheMenuAtItsTile) {
    const Tile tile{450, 450};
    jump({.tilePoint = tile, .isSelected = true});
    const engine::Node& plate = *map().node().find("worldMapTipMenu")->find("Image_plate");
    const auto fromTile = [&] { return plate.toWorld({0, 0}) - camera().onScreen(middleOf(tile)); };
    const Vec2 before = fromTile();
    const engine::Size pixels = engine::windowPixels();
    engine::resizeWindow({pixels.w, pixels.w * 1386 / 640});
    client.wait(1);
    EXPECT_EQ(map().getDisplayCenterTilePoint(), tile);
    EXPECT_NEAR(camera().onScreen(camera().middle()).y, 1386 / 2, 2);
    EXPECT_LT(glm::distance(fromTile(), before), 2);
}

TEST_F(WorldMap, LandHasItsAlliancesColourUnlessARelationShows) {
    client.command("cheat alliance OAS 5");
    const int64_t own = mapCtrl().getOwnAid();
    const auto [other, relation] = *findAlliance(realm, own)->relations.begin();
    EXPECT_EQ(colourOfLand(own), worldMapDefine::getLeagueManorLineColor(true));
    realm.perform("test", [&, other = other](Realm&) {
        for (const int64_t aid : {own, other}) realm.of<AllianceStanding>(aid).territoryColor = 3;
        return 0;
    });
    EXPECT_EQ(colourOfLand(own), allianceDesRead::getTerritoryColor(3));
    EXPECT_EQ(colourOfLand(other), worldMapDefine::getLeagueManorLineColor(false, relation));
}

TEST_F(WorldMap, TheMiniMapLeadsToATileOrCallsTheTeamThereOnceInAWhile) {
    struct WarMiniMap : worldMapMiniMapBase {
        std::vector<Tile> calls;
        int refusals = 0;
        WarMiniMap() { focusPosCdTime = 30; }
        void reqNotifyFocusPos(Tile tile, int64_t) override {
            calls.push_back(tile);
            Realm::running().request("testCall", {}, [](Realm&) { return ErrCode{0}; });
        }
        void showFocusPosInCdMsgTip() override { ++refusals; }
        Vec2 onScreen(Tile tile) {
            engine::Node& mark = nodeWar.add(engine::create<engine::Node>());
            setNodePos(mark, tile);
            return mark.toWorld({0, 0});
        }
    };
    client.command("cheat mapMode pyramid");
    const auto mini = engine::create<WarMiniMap>();
    mini->show();
    client.wait(1);
    mini->setOpType(WarMiniMap::OP_TYPE_TIPS);
    for (int i = 0; i < 2; ++i) {
        tapAt(mini->onScreen({20, 110}));
        client.wait(1);
    }
    EXPECT_EQ(mini->calls, (std::vector<Tile>{{20, 110}}));
    EXPECT_EQ(mini->refusals, 1);
    mini->setOpType(WarMiniMap::OP_TYPE_JUMP);
    tapAt(mini->onScreen({120, 30}));
    client.wait(1);
    EXPECT_EQ(map().getDisplayCenterTilePoint(), (Tile{120, 30}));
}
}  // namespace
