#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "base/settings.h"
#include "engine/object/fn.h"
#include "engine/scene/node.h"

namespace Config {
inline constexpr Setting<int64_t> LoginView_setKingdomID{"Game:LoginView:setKingdomID~integer"};
}  // namespace Config

namespace engine {
struct HttpReply;
}

// Services of the maker beside the game server: notices of maintenance, reports of gift bags, pictures of friends.
// Whoever installs the client names them: GAME_NOTICE_ADDRESS, GAME_NOTICE_TEST_ADDRESS, GAME_NOTICE_KEY, GAME_GIFT_BAG_ADDRESS,
// GAME_GIFT_BAG_KEY, GAME_PRODUCT_YUL, GAME_PRODUCT_WIB, GAME_PRODUCT_KOREA.

/// The page with the notice for a kingdom.
std::string VeskDGetWebMaintainURL(int64_t kid, std::string_view lang);
/// Shows it when there is one. Default: the kingdom logged in to, and now.
void VeskDHttpMaintainReq(std::optional<int64_t> kid = {}, std::optional<int64_t> time = {});
/// The same after asking the service whether there is one.
void VeskDPostCheckMaintain(std::optional<int64_t> kid = {}, std::optional<int64_t> time = {});
/// Only asks; `callBack` gets the answer as it came, the kingdom and the language.
void VeskDGetWebMaintainCheckURL(engine::Fn<const engine::HttpReply&, int64_t, const std::string&> callBack,
                                 std::optional<int64_t> kid = {}, std::string lang = {});
/// Reports that the player opened that gift bag.
void VeskDPostGiftUIOpen(int64_t rid);
/// Fetches a picture into the player's folder and shows it in the middle of `parent`, if that still exists.
void VeskDGetHTTPPic(std::string url, std::string fileName, engine::Node* parent, std::optional<engine::Size> size = {});
