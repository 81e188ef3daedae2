#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include <glm/vec2.hpp>

#include "base/records/ids.h"
#include "base/records/tile.h"
#include "engine/object/fn.h"

namespace engine { class Node; }

/// The realm refused a request: whoever shows "waiting", or a change made in advance, ends it or takes it back.
struct MESSAGE_REQUEST_REFUSED {
    std::string request;        // the operation's name, as "reqUseItem"
    std::vector<int64_t> args;  // its numbers in order, the slot or id first
    ErrCode err = 0;
    bool isTold = false;  // the player reads why on the screen that asked
};

// --- MainScene: what it shows ---

/// Shows the city (viewType 1) or the map (2) and goes on there.
struct MESSAGE_MAINSCEN_ONSHOW { int viewType = 0; std::variant<std::monostate, MapTarget, engine::Fn<>> otherData; };
/// The city and the main interface are on the screen and listen, each time they come.
struct MESSAGE_CITY_STANDS { bool isFirstAfterLogin = false; };
/// A view went behind the curtain.
struct MESSAGE_MAINSCEN_CURRENT_SHOWVIEW_HIDED {};
/// Which of the two shall be hidden or shown; an absent one stays as it is.
struct HideData { std::optional<bool> isHideCurrentSceneView, isHideMainUI; };
/// Holds as long as the panel `owner` is open; without one until the next such wish.
struct MESSAGE_MAINSCEN_HIDE_SCENEVIEW_MAINUI { HideData hideData; engine::Node* owner = nullptr; };
/// Shows the name of an item at a point of the screen; without an id hides it.
struct MESSAGE_MAINSCEN_COMMON_ICON_TIP { std::optional<ItemId> id; glm::vec2 pos{}; };
/// Power or experience rolls up; the red frames of an attack come or go.
struct MESSAGE_MAINSCEN_POWER_UPDATE { int64_t change = 0; };
struct MESSAGE_MAINSCEN_EXP_UPDATE { int64_t addEXP = 0; };
struct MESSAGE_MAINSCEN_WARNING_UPDATE { bool isShow = false; };
/// Asks once whether notices may be sent.
struct MESSAGE_MAIN_AGREEMENT_BOX { bool showPush = false; };
/// Textures are loaded anew, in the chosen quality.
struct MESSAGE_MAINSCEN_CHANGE_IMG_QUALITY {};
/// The application came to the front (1) or went to the background (2).
struct MESSAGE_MAINSCEN_GOTO_FOREG_BACK_GROUD { int groudType = 1; };
/// A new day began by server time.
struct MESSAGE_MAINSCEN_NEWDAY {};
struct MESSAGE_GAME_FLOW_MEM_WARNING {};

// --- MainScene: login and connection ---

/// Begins a login: by asking the phone who plays; at the realm, once that is known.
struct MESSAGE_LOGIN_ASK_FOR_ACCOUNT {};
struct MESSAGE_LOGIN_ACCOUNT_KNOWN {};
/// For the login view: so many per cent of a stage, from gLoginRangeTbl, are done; nobody is logged in, and a touch tries again.
struct MESSAGE_LOGIN_PROGRESS { int stage = 0, amount = 0; };
struct MESSAGE_LOGIN_WAIT_FOR_TOUCH {};
/// The connection stands: loading goes on. All data has come.
struct MESSAGE_MAINSCEN_LOGINSUCCESS {};
struct MESSAGE_MAINSCEN_LOGINFINSH {};
struct MESSAGE_MAINSCEN_LOGINFAIL { ErrCode err = 0; };
/// Back to the login view, which leads to that view of that kind of kingdom; or through a new login without it.
struct MESSAGE_MAINSCEN_LOGINAGAIN { int viewType = 1; std::string kingdomClass; };
struct MESSAGE_MAINSCEN_LOGINAGAIN_QUICK {};
/// The server ended the session, for a reason of gUserKickOutTypeDef. Of a closed account it says why (gSealAccountType), and whether it
/// was closed during the play.
struct MESSAGE_MAINSCEN_SOCKET_KICKOUT { ErrCode err = 0; int kind = 0, sealType = 0; bool isOnline = false; };
/// A notice of the server to the player.
struct MESSAGE_MAINSCEN_MESSAGEINFO { std::string content; };

// --- Main interface ---

/// A badge changed; without a type all did. Without a count it asks the controller; justPoint: only the badge, no row.
struct MESSAGE_GREEN_POINT_UPDATE { int type = 0; std::optional<int64_t> count; bool justPoint = false; };
/// The badge of one entry of the alliance's menu changed.
struct MESSAGE_GREEN_POINT_UPDATE_BYTYPE { int type = 0; };
/// The player's power changed.
struct MESSAGE_MAINUI_POWER_UPDATE {};
/// The two offers at the upper left.
struct MESSAGE_MAINUI_TOP_LEFTNODE_1_REFRESH {};
struct MESSAGE_MAINUI_TOP_LEFTNODE_2_REFRESH {};
/// The activities on top; the row of buttons below.
struct MESSAGE_MAINSCEN_MAINUITOP_EVENT_REFRESH {};
struct MESSAGE_MAINSCEN_BOTTOM_SWITCH_UPDATE {};
/// Folds the overview of queues.
struct MESSAGE_MAINUI_CLOSE_PANDECT {};
/// All march queues are in use: unfolds the list of marches.
struct MESSAGE_MAIN_TROOPS_NUM {};
/// Opens the alliance, or the list to join one; `info` says who asks.
struct MESSAGE_CHAT_OPEN_UI_ALLIANCE { std::string info; };
/// The strips beside the safe area take the dimming of the panel on top; without fields they are clear.
struct MESSAGE_MAIN_IPHONEX_UPDATE { bool onEnter = false; std::optional<float> opacity; };
/// A panel came or went.
struct MESSAGE_PANELS_CHANGED {};
/// The ticker drops notices that are over.
struct MESSAGE_SYSTEM_NOTICE_UI_CLEAN_NOTICE {};

// --- Developers ---

/// The first buttons of the main interface, as many as are true.
struct MESSAGE_MAIN_BTN_UPDATE_TEST { std::array<bool, 6> test{}; };
/// The screen is being recorded.
struct MESSAGE_MAIN_RECORD_SCREEN {};

// --- Nothing posts these: they only keep their places in the list of names ---

struct MESSAGE_MAINSCEN_SCR_WILL_RELOAD {};
struct MY_NEWS {};
struct MESSAGE_STAR_ENERGY_CUBE {};
