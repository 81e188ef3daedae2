#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"

namespace engine { class Value; }

// --- Downloads and pictures ---

/// A file is on its way; it has arrived; a whole pack has arrived.
struct MESSAGE_FILE_DOWNLOAD_PROGRESS { std::string file; };
struct MESSAGE_FILE_DOWNLOAD_SUCCESS { std::string file; };
struct MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY { std::string key; };
/// What the downloader of the expansion file says; read it before returning.
struct MESSAGE_RECEIVE_OBB_MSG { const engine::Value* data = nullptr; };
/// A player's big picture has arrived, or could not be had.
struct MESSAGE_LORDINFO_BIG_HEAD { std::string avatar; bool ret = false; };
/// The player's own picture changed; it was uploaded.
struct MESSAGE_LORDINFO_AVATAR_UPDATE {};
struct MESSAGE_LORDINFO_AVATAR_UPLOAD_SUCCESS {};

// --- Sharing ---

struct MESSAGE_FACEBOOK_SHARE_SUCCESS {};
struct MESSAGE_FACEBOOK_SHARE_FAIL {};
struct MESSAGE_FACEBOOK_SHARE_CANCEL {};
struct MESSAGE_WHATSAPP_SHARE_SUCCESS {};
struct MESSAGE_WHATSAPP_SHARE_FAIL {};
struct MESSAGE_WHATSAPP_SHARE_CANCEL {};
/// How the sharing of a picture ended, in the phone's own word.
struct MESSAGE_TOP_COMMON_SHARE_BACK { std::string result; };
/// A picture of the screen is about to be taken (false) or was taken.
struct MESSAGE_SERVER_OPTION_SHARE_BTN_UPDATE { bool otherPic = false; };

// --- Friends of the social network ---

struct SocialFriend { std::string fID, fName, fHead; Uid fUserID = 0; };
struct SocialFriends { int flag = 0; std::vector<SocialFriend> friendList; };  // flag: whether the player is connected
/// Friends who play the game; all friends; the next page of all.
struct MESSAGE_FACEBOOK_FLAGBACK_MSGARRIVED { SocialFriends redata; };
struct MESSAGE_FACEBOOK_FLAGBACK_ALLFRIENDS { SocialFriends redata; };
struct MESSAGE_FACEBOOK_FLAGBACK_ALLNEXTFRIENDS { SocialFriends redata; };
/// The game is in front again, perhaps after a login to the network.
struct MESSAGE_FACEBOOK_FLAGBACK_TREASUREREAUTHORIZE {};

/// The chest that friends help to open.
struct FriendChest {
    struct Help { int64_t time = 0; std::string name; };

    int state = 0;  // may be opened 1, refused 2, else helps are missing
    int cur = 0, total = 0, lv = 0;
    int64_t cdTime = 0;  // s
    std::vector<Uid> help;
    std::vector<Help> history;
};
struct MESSAGE_FACEBOOK_FLAGBACK_OPENVIEWDATA { std::optional<FriendChest> retdate; };
struct MESSAGE_FACEBOOK_FLAGBACK_REFRESHVIEWDATA { std::optional<FriendChest> retdate; std::optional<std::vector<ItemStack>> getReward; };
struct MESSAGE_FACEBOOK_FLAGBACK_TREASUREERROR { ErrCode err = 0; };

// --- The phone ---

/// The player answered whether he may be tracked.
struct MESSAGE_IOS_ATT_GRANTED_FIN {};
/// The phone's keyboard came or went.
struct MESSAGE_IME_EVENT {};
