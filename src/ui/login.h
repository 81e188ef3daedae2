#pragma once
#include <optional>
#include <string>

#include "base/constants/gameDefines.h"
#include "base/records/tile.h"
#include "engine/text/text.h"
#include "ui/phone/userSDKManager.h"

class commonPromptBox;

// Asking for a login or a logout, and the boxes that end the play. The steps themselves are taken by app/loginFlow.h.

/// The node's name of every box about a lost connection: they go when it stands again.
inline constexpr std::string_view connectionBox = "SocketFailedMsgBox";

/// Asks the phone who plays; on the desktop it is this machine's account. The rest of the login follows by itself.
void VeskDAskForAccount();
/// Logs in to the realm, once the account is known.
void VeskDStartLoginServer();
void VeskDStartLoginServerAndCheckVersion();  // a failed login may mean that the client is too old
/// Logs in again, without the login view, and goes to the map: by default to the player's city.
bool VeskDQuickLogin(MapTarget to = {});

/// Back to the login view, which leads to that view of that kind of kingdom. Nothing of the player remains.
void VeskDShowLoginView(int viewType = VIEW_TYPE_CITY, const std::string& kingdomClass = {});
void VeskDCloseLoginView();  // the player is in
/// The login view waits for a touch, and then asks for the account again.
void VeskDLoginWhenTouched();
/// So many per cent of a stage, from gLoginRangeTbl, are done.
void VeskDAddLoginViewProgress(int stage, int amount);

/// The account service lets go of what it holds of the player.
inline void VeskDRelseSDKData() { userSDKManager::releaseRes(); }

/// The login failed: try again, by default the login itself. From the third failure on the player may also write to us.
commonPromptBox& VeskDShowLoginFailBox(const engine::Markup& message, std::string_view failType = "loginFail", bool haveCancelBtn = true,
                                       engine::Fn<> again = {});
struct ClosedAccount {
    int sealType = 0;
    bool isOnline = false;
};
/// The server ended the play: nothing is left but to leave, or with a closed account to choose another.
commonPromptBox& VesdDShowExitGameBox(const engine::Markup& message, int kind = 0, const ClosedAccount& account = {});
/// The player wants to leave.
void VeskDAskToLeave();

struct UpdateQuestion {
    bool showBox = false, canClose = false;
    std::string content;
};
/// Leads to the store for a newer client: at once, or after a question, which a forced update does not let pass.
void VeskDUpdateDownload(const UpdateQuestion& question = {});
