#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/object/value.h"

/// The phone's own board of achievements.
namespace achievementModule {
bool isBound();
void init();
void unlockAchi(std::string_view id);
void showAchiBoard();
void upLoadList();  // all that the player has reached
}  // namespace achievementModule

/// Links from outside that open the game at a place: scheme://host/param?arguments.
namespace deepLinking {
struct Link {
    std::string scheme, host, param, argList;
};
Link readLink(std::string_view url);
std::map<std::string, std::string> splitTheArgList(std::string_view argList);
void init();
void req4Link(bool needWaiting = false);  // with it, the next link that comes is followed at once
void getUrlAndRun();
void handlURL(std::string url);
void log2server(std::string_view host, std::string_view event, std::string_view eventID, const engine::Value& otherArg = {});
}  // namespace deepLinking

/// Friends of the social network. The lists come as messages.
namespace facebookFriendModule {
void init();
void getJoinedFriends();
void getFBAllFriends(bool isNext = false);
void authorize4FB();
void call4HelpFB(std::string_view message, std::string_view ids);  // ids with commas between
void onEnterForeground();
void recordInfo(const engine::Value& record);
}  // namespace facebookFriendModule
