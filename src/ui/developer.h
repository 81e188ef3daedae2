#pragma once
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/settings.h"
#include "engine/object/value.h"
#include "engine/scene/node.h"

namespace Config {
inline constexpr Setting<bool> GameDevelopMode{"System:GameDevelopMode~bool"};
}  // namespace Config

// For developers. What has a result is also a command of the console (console.h).

/// Runs what may throw, and says whether it went well. A fault is reported to `trackback`, else in the log.
bool VeskDSafeCall(const std::function<void()>& func, const std::function<void(const std::string&)>& trackback = {});

/// A record in the log, between lines of stars.
void VeskDPrint(const engine::Value& param, std::string_view text = {});
/// What raises the output of a kind of field, and by how much, in a box of the system's.
void VeskDPrintAllBuffInfo(int64_t bid);

/// Which panels came and went. In developing mode the last ones stand at the top of the screen; a touch shows one or five.
void VeskDShowCurrentViewName(std::string_view viewName, bool isOpen, std::string_view name = {});
/// The view of the scene and all panels over it: "mainCityView/allianceMainView"; "empty".
std::string VeskDGetPanelStackStr();

/// Where the meshes of the city begin and end, as text; a file for each in meshData/ of the player's folder.
std::string VeskDGetMeshBounds();
/// The outline of all that stands in a node.
void VeskDrawBoundingBox(engine::Node& target, engine::Colour color = {255, 0, 0});
/// A curve with four points to drag, and a picture that runs along it.
engine::Ref<engine::Node> VeskDBezierTest(std::string_view picture = "icon_fight_add.png", engine::Vec2 starPos = {5, 5},
                                          std::optional<engine::Vec2> endPos = {}, float delay = 1);

/// For the map's projection: the place in the world of a point of its texture, from 0 to 1; the tile there, on 1201 by 1201 of them; both
/// for the texture's corners and middle.
engine::Vec2 uvToWp(engine::Vec2 uv, engine::Vec2 wpCenter, engine::Vec2 scale);
engine::Vec2 testTile(engine::Vec2 wp);
std::string testUVSample(engine::Vec2 cp, engine::Vec2 scale);

/// Forgets what was fetched beside the installed client, and goes on with that.
void VeskDFixUpdateData();
void VeskDClearUpdatePacker();  // the same, and ends the game
