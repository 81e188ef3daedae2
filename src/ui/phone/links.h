#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Links that leave the client. Each is a setting of the installation. A platform without a link gives an empty text.

/// The page that a player shows to friends.
std::string VeskDGetShareURL();
std::string VeskDGetDownLoadURL();  // the store that sells this client
/// News of the game; callers add the kingdom and the language.
std::string VeskDGetNoticeURL();
std::string newsHomePage();  // of the English edition
std::string termsPage();     // what every player agrees to

using LinkParameters = std::vector<std::pair<std::string, std::string>>;
/// The player's invitation to the game, on a page of that kind, shared through that platform. GAME_INVITATION, in test builds
/// GAME_INVITATION_BETA, may name another page, with a %s for kind, code, name, platform, language, channel and the parameters.
std::string VeskGetGameShareUrl(std::string_view urlType, std::string_view source, const LinkParameters& params = {});
/// The same for the number of a platform.
std::string VeskGetGameShareUrl(std::string_view urlType, int source, const LinkParameters& params = {});

/// Asks for a rating, or opens the page where this client is sold.
void VeskDGoToAppStore();
std::string_view VeskDGetInAppPlatformName();  // of the shop in which this phone pays
/// The gift that a player chose in the App Store, before he opened the game. False when there is none.
bool VeskDJumpToBuyGift();
