#pragma once
#include "base/records/platform.h"
#include "state/ctrl.h"

/// The chest that friends of the social network help to open.
class fbTreasureCtrl : public Ctrl {
public:
    static constexpr int helpsNeeded = 5;
    FriendChest getData() const;
    void sendOpenPage();  // MESSAGE_FACEBOOK_FLAGBACK_OPENVIEWDATA
    // MESSAGE_FACEBOOK_FLAGBACK_REFRESHVIEWDATA, or ..._TREASUREERROR.
    void sendGetReward();
    void sendHelp(Uid uid);  // each friend once a day
};

/// The network itself, as the kingdom plays it where no phone brings a real one: the player's friends there are lords.
namespace friendNetwork {
enum State { Connected = 1, NotBound, NotLoggedIn, Failed };
State stateOf(const Realm& realm);
/// Friends who play the game.
SocialFriends joinedFriends(const Realm& realm);
/// All, by pages from 0; past the last one the flag is 0.
SocialFriends friendsPage(const Realm& realm, int page);

void connect();  // MESSAGE_FACEBOOK_FLAGBACK_TREASUREREAUTHORIZE
/// By their fID, with commas between. They come within ten minutes, each once a chest.
void callForHelp(std::string_view ids);
}  // namespace friendNetwork
