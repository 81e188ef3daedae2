// Starts and finishes marches for developers and scripts.
#include <ranges>

#include "base/constants/gameIDDef.h"
#include "state/developer/cheats.h"
#include "state/heroes/heroes.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
const std::map<std::string_view, int> purposesByWord = {
    {"attack", worldMapTipButtonType_gongji},   {"rally", worldMapTipButtonType_jijie},
    {"guard", worldMapTipButtonType_xiefang},   {"reinforce", worldMapTipButtonType_shibingYuabzhu},
    {"build", worldMapTipButtonType_jianzao},   {"gather", worldMapTipButtonType_caiji},
    {"explore", worldMapTipButtonType_tansuo},  {"dig", worldMapTipButtonType_wajue},
    {"occupy", worldMapTipButtonType_zhanling}, {"transport", worldMapTipButtonType_ziyuanYuanzhu},
};

/// Lords whom the word may mean, the nearest to the player first.
std::vector<Uid> sendersCalled(const Realm& realm, const std::string& word) {
    constexpr int wholeMap = 1800;
    if (word == "me") return {realm.uid()};
    if (word != "ally" && word != "stranger") return {lordNamed(realm, word).value_or(std::atoll(word.c_str()))};
    std::vector<Uid> lords = lordsNear(realm, realm.uid(), wholeMap);
    std::erase_if(lords, [&](Uid lord) { return !isSimulated(lord) || areAllies(realm, lord, realm.uid()) != (word == "ally"); });
    return lords;
}

ErrCode sendByCheat(Realm& realm, Uid lord, int purpose, const MapObject& goal) {
    MarchOrder order{.purpose = purpose, .goal = goal.id};
    if (purpose != worldMapTipButtonType_ziyuanYuanzhu) return sendBestTroops(realm, lord, order);
    order.resources = {{gIDDef::FOOD, marketLoadOf(realm, lord)}};
    return startMarch(realm, lord, order);
}

ErrCode sendAny(Realm& realm, const std::string& who, const std::string& purpose, const std::optional<MapObject>& goal) {
    ErrCode err = Cheat::misused;
    if (!goal || !purposesByWord.contains(purpose)) return err;
    for (const Uid lord : sendersCalled(realm, who))
        if (err && isLord(realm, lord)) err = sendByCheat(realm, lord, purposesByWord.at(purpose), *goal);
    return err;
}

/// The player's city, or the nearest object of a kind of mapObjects.csv.
std::optional<MapObject> goalCalled(const Realm& realm, const std::string& kind) {
    if (kind == "city") return cityObjectOf(realm, realm.uid());
    const MapObjectKind* wanted = findMapObjectKind(kind);
    const auto [mapId, tile] = cityPlaceOf(realm, realm.uid());
    return nearestObject(realm, mapId, tile, [=](const MapObject& object) {
        return wanted && object.type == wanted->type && object.subType == wanted->subType;
    });
}

const Cheat startOne("march", "me|ally|stranger|LORD attack|rally|reinforce|guard|build|gather|explore|dig|occupy|transport X Y",
                     "sends a lord's best troops to what stands on a tile; ally and stranger: the nearest who can",
                     [](Realm& realm, std::string who, std::string purpose, int x, int y) {
                         return sendAny(realm, who, purpose, objectAt(realm, cityPlaceOf(realm, realm.uid()).mapId, {x, y}));
                     });

const Cheat startTowards("marchTo", "me|ally|stranger|LORD PURPOSE city|KIND",
                         "the same to the player's city, or to the nearest object of a kind of mapObjects.csv",
                         [](Realm& realm, std::string who, std::string purpose, std::string kind) {
                             return sendAny(realm, who, purpose, goalCalled(realm, kind));
                         });

const Cheat stationAllies("station", "COUNT", "so many allies have sent small parties, which stand in the player's city now",
                          [](Realm& realm, int count) -> ErrCode {
                              constexpr double small = 0.02;
                              const MarchOrder help{.purpose = worldMapTipButtonType_shibingYuabzhu,
                                                    .goal = cityObjectOf(realm, realm.uid()).id};
                              for (const Uid ally : sendersCalled(realm, "ally")) {
                                  int64_t id = 0;
                                  if (count <= 0) break;
                                  if (sendBestTroops(realm, ally, help, small, &id)) continue;
                                  finishStage(realm, id);
                                  --count;
                              }
                              return count > 0 ? marchErrors::noRoom : Cheat::done;
                          });

const Cheat joinNewest("joinRally", "COUNT", "so many allies set out to join the newest rally that gathers",
                       [](Realm& realm, int count) -> ErrCode {
                           const Marches rallies =
                               marchesThat(realm, [](const MarchRecord& march) { return march.stage == MarchRecord::Stage::Mustering; });
                           return !rallies.empty() && callAlliesTo(realm, *rallies.back(), count, true) ? Cheat::done
                                                                                                        : marchErrors::rallyGone;
                       });

const Cheat finishAll("finishMarches", "[mine|others]", "ends the stage of every march that has an end: it arrives, has gathered, is home",
                      [](Realm& realm, std::optional<std::string> whose) -> ErrCode {
                          using enum MarchRecord::Stage;
                          if (whose && whose != "mine" && whose != "others") return Cheat::misused;
                          std::vector<std::pair<int64_t, MarchRecord::Stage>> due;
                          for (const MarchRecord* march : marchesThat(realm, [](const MarchRecord& march) { return march.ends != 0; }))
                              if (march->stage != Waiting && march->stage != Carried &&
                                  (!whose || (whose == "mine") == (march->lord == realm.uid())))
                                  due.emplace_back(march->id, march->stage);
                          std::ranges::stable_partition(due, [](const auto& each) { return each.second != Mustering; });  // members first
                          for (const auto& [id, stage] : due)
                              if (const MarchRecord* march = findMarch(realm, id); march && march->stage == stage) finishStage(realm, id);
                          return Cheat::done;
                      });

const Cheat shieldCity("shield", "me|LORD SECONDS", "puts a city under a shield for so long; 0 takes it away",
                       [](Realm& realm, std::string who, int64_t seconds) -> ErrCode {
                           const std::vector<Uid> lords = sendersCalled(realm, who);
                           if (lords.empty() || !isLord(realm, lords.front()) || seconds < 0) return Cheat::misused;
                           setShield(realm, lords.front(), seconds);
                           return Cheat::done;
                       });

/// As if it had set out so much earlier that it now passes the tile.
void advanceTo(Realm& realm, MarchRecord& march, Tile tile) {
    constexpr int steps = 4000;
    const auto away = [&](int step) { return distanceBetween(march.way.placeAfter(double(step) / steps).tile(), tile); };
    const double share = double(std::ranges::min(std::views::iota(0, steps), {}, away)) / steps;
    march.pacedFrom = share;
    hastenMarch(realm, march, std::llround(double(march.ends - march.began) * (1 - share)));
}

const Cheat crowd("marchCrowd", "COUNT [X Y]", "so many lords attack others: anywhere, or so that they pass that tile now",
                  [](Realm& realm, int count, std::optional<int> x, std::optional<int> y) -> ErrCode {
                      constexpr int mostTries = 400'000, passing = 2;
                      if (x.has_value() != y.has_value()) return Cheat::misused;
                      const std::vector<Uid> lords = Circle::Kingdom(realm);
                      const auto middleOf = [&](Uid lord) { return MapPlace::middleOf(TileArea::square(tileOf(realm, lord), gCitySize)); };
                      const Tile across{x.value_or(0), y.value_or(0)};
                      for (int tries = 0; count > 0 && tries < mostTries; ++tries) {
                          const Uid lord = realm.dice().pick(lords), other = realm.dice().pick(lords);
                          if (x && !MarchWay{middleOf(lord), middleOf(other)}.crosses(TileArea{across, across}.grown(passing))) continue;
                          int64_t id = 0;
                          const MarchOrder attack{.purpose = worldMapTipButtonType_gongji, .goal = cityObjectOf(realm, other).id};
                          count -= !sendBestTroops(realm, lord, attack, 1, &id);
                          if (id && x) advanceTo(realm, changeMarch(realm, id), across);
                      }
                      return Cheat::done;
                  });
}  // namespace
