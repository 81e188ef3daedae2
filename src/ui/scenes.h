#pragma once
#include <optional>
#include <string_view>

#include "base/records/scenes.h"
#include "engine/object/object.h"

class baseView;
class gainView;
class mainUI;
class switcherView;
class timerLabel;
namespace engine {
class Image;
class Node;
class Text;
}  // namespace engine

// What everybody asks of the main scene. Any other scene answers nothing.

/// The city ("mainCityView") or the map ("worldMapView"); with a name only the view of that name.
baseView* VeskDCurrentSceneShowView(std::string_view targetName = {});
mainUI* VeskDCurrentMainUI();  // what lies over the city or map
/// Does what was asked for from outside: now, or from the login view as soon as the city stands. Of several wishes the last one holds.
void whenInPlay(engine::Fn<> act);
/// Shows what the player asked for at the login.
void VeskDMainSceneShowView();
/// The step of the tutorial that runs now.
std::optional<int> VeskDIsGameGuide();
/// Hides or shows what lies under a panel, as long as the panel is open; without one until the next such call.
void VeskDHideCurrentSceneViewAndMainUI(HideData hideData, engine::Node* owner = nullptr);
/// The music of the shown view, after something else was heard.
void VeskDResetBackGroundMusic();

/// For developers: the views of the main scene hear no messages until they are resumed. What is posted meanwhile is lost to them.
void VeskDClearViewMessages();
void VeskDResumeViewMessage();  // who still hears some is left alone

// --- What stands above it. Each is made when it is first asked for.

/// The power or experience that was gained rolls up. Without a number only gives the node.
gainView* VeskDShowPowerChange(std::optional<int64_t> change = {});
gainView* VeskDShowEXPChange(int64_t addEXP);  // not while the last one still rolls
/// Points from the map's edge to the player's city; null while nobody has built it.
engine::Node* VeskDGetWorldMapFaceToDistanceNode();
/// A frame around the whole screen, hidden at first. Only in the main scene.
engine::Image* VeskDGetRedWarnning(std::string_view image = "frame_sheer_red_01.png");

/// The curtain while the scene changes; calls when nothing behind it can be seen.
void VeskDShowSwitcherView(engine::Fn<> covered = {});
void VeskDCloseSwitcherView();            // it opens and is gone
switcherView* VeskDGetCurSwitcherView();  // null while it is open

engine::Node* VesDShowWorldResourceMap();  // the whole world's resources; null outside the main scene
void VesDCloseWordResourceMap();           // back to the map

/// Counts down to the end of an activity, and then closes the view with all that stands above it.
timerLabel& VeskDSetTextTime(baseView& view, engine::Text& textTime, int64_t activityID);
