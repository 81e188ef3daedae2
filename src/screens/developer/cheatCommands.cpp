/*
 * Carries out what a developer types into the console's rows: a grant, a jump to a battlefield, or
 * a command. Numbers go through typedNumber, and text that is no number becomes 0, which then
 * means a default or nothing to do. sendCommand runs two commands on the client and passes the
 * others to cheatCtrl as requests.
 */
#include <fmt/format.h>

#include <sstream>

#include "base/constants/gameDefines.h"
#include "base/records/scenes.h"
#include "engine/action/action.h"
#include "screens/developer/cheatView.h"
#include "screens/worldMap/worldMapView.h"
#include "state/alliance/strongholds/allianceStrontholdCtrl.h"
#include "state/developer/cheatCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/navigation.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"

// What the console's first three rows do.

void cheatView::grant(const Input& count) {
    VeskDPlaySound();
    const auto number = typedNumber(count.textField.text());
    // Needs a chosen item and a count other than 0. "12a" is no number, so nothing is sent for it.
    if (count.itemId() && number.value_or(0)) VeskDGetCtrl<cheatCtrl>().reqAddGameItem({{count.itemId(), *number}});
}

void cheatView::btnInPyramidClick(const Input& kingdom) {
    VeskDPlaySound();
    constexpr int64_t firstBattlefield = 10000;
    // An empty field, "abc", 0 and -3 lead to kingdom 10000 alike.
    const int64_t typed = typedNumber(kingdom.textField.text()).value_or(0), kid = typed > 0 ? typed : firstBattlefield;
    // The map opens at its centre: a largest coordinate of 1200 gives the tile 600, 600.
    const int middle = worldMapDefine::getMaxCoordinateByKid(kid) / 2;
    VeskDGotoWorldMapPoint({.kingdomID = kid, .tilePoint = Tile{middle, middle}}, {.inPyramid = true});
    closePanel();
}

void cheatView::sendCommand(const std::string& command, const std::string& param) {
    if (command == "jcjdwz") return local_jcjdwz(param);
    if (command == "djhd") return local_djhd(param);
    if (command.find(',') == std::string::npos) return VeskDGetCtrl<cheatCtrl>().reqCheat({command, param});
    // A comma marks a direct request. "hero,upgrade" gives module "hero" and request "upgrade"; a
    // third field would be ignored. The parameter is parsed into a value here, whereas reqCheat
    // gets it as text.
    std::istringstream fields(command);
    std::string module, request;
    std::getline(fields, module, ',');
    std::getline(fields, request, ',');
    VeskDGetCtrl<cheatCtrl>().Request(module, request, engine::Value::parse(param));
}

namespace {
void showStronghold(Tile tile, float zoom) {
    // The map is looked up at the moment of the move, because the stops of a tour run later, when
    // it may be gone.
    if (worldMapView* map = worldMapView::shown()) map->gotoTilePointNew({.toTilePos = tile, .isSelected = true, .toScale = zoom});
}

double pauseOfTour(const std::string& typed) {
    constexpr double usual = 3, longest = 100;
    std::istringstream text(typed);
    double seconds = 0;
    // The whole text must be a number of at most 100: "2.5" gives 2.5 s, while "", "2x" and "101"
    // give the usual 3 s.
    return text >> seconds && text.eof() && seconds <= longest ? seconds : usual;
}
}  // namespace

/// Shows one stronghold, or all of them in turn. From the city it only leads to the map.
void cheatView::local_jcjdwz(const std::string& param) {
    worldMapView* map = worldMapView::shown();
    if (!map) return VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_MAP});
    closePanel();
    const std::map<int64_t, Tile> strongholds = VeskDGetCtrl<allianceStrontholdCtrl>().getPlaces();
    // The parameter is tried as an id first and as a pause second: "5" shows stronghold 5 if there
    // is one, and otherwise starts a tour with 5 s at each stop.
    if (const auto one = strongholds.find(typedNumber(param).value_or(0)); one != strongholds.end())
        return showStronghold(one->second, 0.7501f);

    const auto pause = float(pauseOfTour(param));
    std::vector<engine::Action> tour;
    for (const auto& [id, tile] : strongholds) {
        // Each stop adds two actions, a call and a delay, so at the third stop the size is 4 and
        // the text starts with 4 / 2 + 1 = 3.
        const std::string progress = fmt::format("{}/{}", tour.size() / 2 + 1, strongholds.size());
        tour.push_back(engine::call([tile, progress] {
            VeskDSendMessage(MESSAGE_WORLD_MAP_REMOVE_SELECTSHOWPANEL{});
            showStronghold(tile, 0.6501f);
            VeskDShowMsgTip(progress);
        }));
        tour.push_back(engine::delay(pause));
    }
    // Takes away the panel of the last stop, which no further stop would do.
    tour.push_back(engine::call([] { VeskDSendMessage(MESSAGE_WORLD_MAP_REMOVE_SELECTSHOWPANEL{}); }));
    map->node().stopActions();  // of a tour that still runs
    // Runs on the map's node, as the console was closed above and could not carry the tour.
    map->node().run(engine::sequence(std::move(tour)));
}

/// Opens an activity as its card in the activity centre does.
void cheatView::local_djhd(const std::string& param) {
    if (const int64_t id = typedNumber(param).value_or(0); id > 0) clientEventMgr::singleClickEvent(id);
}
