#pragma once
#include <string>

#include "base/constants/gameDefines.h"
#include "ui/phone/userSDKManager.h"

/// The steps of a login and a logout: the account, the realm, the player's data, the city. Screens ask for them through
/// ui/login.h; who has something to do once the player is in hears MESSAGE_CITY_STANDS.
namespace loginFlow {
/// As players come in: behind the login view, which leads to that view of that kind of kingdom and to the pop-ups of the day.
void showLoginView(int viewType = VIEW_TYPE_CITY, const std::string& kingdomClass = {});
/// For scripts and tests: the same steps without that view and those pop-ups. It returns when the city stands.
void logInAtOnce(const userSDKManager::Account& account);
}  // namespace loginFlow

/// Asks for the player's data.
void VeskDStartGetLoginData();
/// Before the login view: ends timers, subscriptions, waiting pop-ups and what else belongs to the player.
void VeskDReleaseManagerData();
/// Before a login within the game: subscriptions and pop-ups stay.
void VeskDReloginReleaseManagerData();
