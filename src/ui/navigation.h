#pragma once
#include "base/records/mainCity.h"
#include "base/records/tile.h"
#include "base/records/worldmap.h"
#include "engine/object/value.h"
#include "state/descriptions/jumpDesRead.h"
#include "ui/baseView.h"

// Sends the player to a place: on the world map, in his city, or where an item is to be had.

struct MapJump {
    bool inPyramid = false;  // enters the map of a war anew
    bool isShowHand = false;
};
Tile ownCity();
/// False, and told to the player, when he may not go to that kingdom. Callers close their screens on true.
bool VeskDGotoWorldMapPoint(MapTarget target = {}, MapJump how = {});
/// The same for a place in his own kingdom, while the other means the map on which he is now.
bool VeskDGotoPlaceAtHome(Tile place);
/// Whether he broadcasts a war. On the desktop everybody does, except with `noDebug`.
bool VeskDIsAnchor(bool noDebug = false);

/// The nearest object of a kind on the shown map, and with `moveto` a jump to it.
std::optional<Tile> VeskDGetClosestInstanceInWorldMap(int instanceType, bool moveto, bool havePlayer = false,
                                                      const engine::Value& param = {});
/// The tile in the middle of the shown map; (0, 0) while none is shown.
Tile VeskDGetDisplayCenterWorldMapPoint();
/// Follows a march.
void VeskDGotoWorldMoveLine(int64_t moveLineID, bool isHideMenu = false, std::optional<March> queueData = {});

namespace worldMapFunction {
/// Follows the cart that the player's troops escort, or an ally's; `callback` clears the way. False: none is on its way.
bool GotoEscort(engine::Fn<> callback);
}  // namespace worldMapFunction

/// Points at a building.
void VeskDGotoCityBuild(const MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND& data);
/// Lets buildings change places.
void VeskDGotoCityBuildMove();
/// Posts a message now, or once the city is shown.
void VeskDGoToMainCityAndSendMsg(engine::Fn<> post);
/// The same for one message.
template <class M>
void VeskDGoToMainCityAndSendMsg(M message) {
    VeskDGoToMainCityAndSendMsg(engine::Fn<>([message = std::move(message)] { VeskDSendMessage(message); }));
}

/// Opens what yields the items of that source, or says why it can't: then false.
bool VeskDJumpBySource(const jumpDesRead::Source& source);
bool VeskDJumpBySourceId(int64_t sourceId);  // the same by its id
/// Why nobody gets there now; empty: he does.
std::string VeskDWhyNotToSource(const jumpDesRead::Source& source);
