#pragma once
#include <string>

#include "state/realm/realm.h"

/// One letter to all members of an alliance. Lengths as the phone counts: a letter outside the common plane, such as an emoji, is two.
namespace groupMail {
inline constexpr size_t longestTitle = 30, longestText = 500;
size_t lengthOf(std::string_view text);
std::string shortened(std::string text, size_t longest);

/// Each member finds it among his private chats, its title in the first line. Needs the right to it: MESSAGE_ALLIANCE_MAIL_ALL_SENT.
ErrCode send(Realm& realm, Uid officer, const std::string& title, const std::string& text);
}  // namespace groupMail
