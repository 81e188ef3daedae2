/*
 * Ties button names of the developer console to what they do, by CheatAction constants that are
 * constructed at start-up. inCity() and onMap() wrap an action that needs its view and look that
 * view up when the button is pressed. The other actions send messages, call the console or search
 * the running scene for nodes to hide.
 */
#include "base/constants/wholeDefineInterface.h"
#include "screens/city/mainCityView.h"
#include "screens/developer/cheatAction.h"
#include "screens/developer/cheatView.h"
#include "screens/mainUI/mainUI.h"
#include "screens/mainUI/MainUITop.h"
#include "screens/worldMap/ground/MapLayer.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/worldMapComDebugInfo.h"
#include "screens/worldMap/worldMapView.h"
#include "ui/mainScene.h"
#include "ui/scenes.h"

// Buttons of the console for the city, the map and the main interface. Those for a view that isn't shown do nothing, and what they hid
// stays hidden.

namespace {
using OnCity = void (*)(mainCityView& city);
// The action is a plain function pointer, so the lambdas passed in can't capture anything; what
// they need has to come from the city. Looking it up at each press avoids keeping a pointer to a
// view that may be gone by then.
CheatAction::Run inCity(OnCity act) {
    return [act](cheatView&, std::string_view) {
        // A dynamic_cast of null gives null, so a missing view and one of another type both end
        // here.
        if (auto* city = dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView("mainCityView"))) act(*city);
    };
}
using OnMap = void (*)(worldMapView& map);
CheatAction::Run onMap(OnMap act) {
    return [act](cheatView&, std::string_view) {
        if (worldMapView* map = worldMapView::shown()) act(*map);
    };
}
// Passes the present centre back in, so just the scale changes.
void zoom(engine::ScrollView& view, float scale) { view.lookAt(view.centre(), scale); }

const CheatAction smallCity("btnMainCitySmall", inCity([](mainCityView&city) { zoom(*city.viewScrollView, city.minScale); })),
    bigCity("btnMainCityBig", inCity([](mainCityView&city) { zoom(*city.viewScrollView, city.maxScale); })),
    hiddenCity("btnHideMainCity", inCity([](mainCityView&city) { city.viewScrollView->setVisible(false); }));

// The map's limits are constants of MapCamera, whereas the city carries its own.
const CheatAction smallMap("btnWorldMapSmall", onMap([](worldMapView&map) { zoom(*map.viewScrollView, MapCamera::leastZoom); })),
    bigMap("btnWorldMapBig", onMap([](worldMapView&map) { zoom(*map.viewScrollView, MapCamera::mostZoom); })),
    hiddenMap("btnHideWorldView", onMap([](worldMapView&map) { map.viewScrollView->setVisible(false); })),
    stillWater("btnToggleWorldWater", onMap([](worldMapView&map) { map.mapLayer->setIsFilterEnable(!map.mapLayer->getIsFilterEnable()); })),
    detail("btnScaleConfig", onMap([](worldMapView&map) { map.getDebugInfo().initDebugView(); }));

// Needs no view at hand: the message goes out whether or not a map is shown.
const CheatAction coordinates("btnToggleMapDebug",
                              [](cheatView&, std::string_view) { VeskDSendMessage(MESSAGE_WORLD_MAP_TOGGLE_DEBUG{}); });
const CheatAction tilt("btn3DClick", [](cheatView&, std::string_view) {
    // Turned round before the message, so that a receiver who reads the flag finds the new value.
    gEnableWorldMap3D = !gEnableWorldMap3D;
    VeskDSendMessage(MESSAGE_WORLD_MAP_TOGGLE_3D{});
});

const CheatAction hiddenInterface("btnHideMainUI", [](cheatView& console, std::string_view) { console.hideMainUI(); });

const CheatAction hiddenOpeners("btnHideCheatBtns", [](cheatView&, std::string_view) {
    MainScene* scene = MainScene::running();
    // Without a running scene or a main interface the openers are skipped, and so is each button
    // that isn't found.
    if (mainUI* interface = scene ? scene->currentMainUI() : nullptr)
        for (const char* opener : {"Button_cheat", "Button_test"})
            if (engine::Node* button = interface->getMainUITop().getTarget(opener)) button->setVisible(false);
    // Searched for in the scene and not in the interface, so it is hidden even when there is no
    // main interface.
    if (engine::Node* trace = scene ? scene->find("_displayStatusLayout", true) : nullptr) trace->setVisible(false);
});

/// The main interface shows its first six buttons, then one less with each press, down to none.
const CheatAction fewerButtons("btnMainUITest", [](cheatView& console, std::string_view) {
    constexpr int all = 6;
    MESSAGE_MAIN_BTN_UPDATE_TEST message;
    // With testIndex 4 the first four entries are true and the last two false.
    for (int i = 0; i < all; ++i) message.test[size_t(i)] = i < console.testIndex;
    // Counts down after the message is filled, so the new value serves the next press. After 0,
    // which shows none, it would be -1 and goes back to 6. The count is kept in the console, as
    // this function has no state of its own.
    if (--console.testIndex < 0) console.testIndex = all;
    VeskDSendMessage(message);
});
}  // namespace
