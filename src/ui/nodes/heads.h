#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace engine {
class Sprite;
}

// Players' pictures. Who has one of his own is named by its path on the picture host; the small one's file begins with "108x108_".

/// Shows the built-in head at once, and the player's own picture as soon as it is there. The last call for a sprite holds.
void VeskDGetHeadFromManager(engine::Sprite& picture, int64_t imageId, std::string_view avatar = {}, bool isBig = false);
/// The same for any picture of the web; until it is there the sprite stays as it is.
void VeskDGetPictureFromManager(engine::Sprite& picture, std::string_view picUrl);
/// Fetches a picture, to ask for it later. MESSAGE_LORDINFO_BIG_HEAD tells of a big one.
void VeskDPlayerHeadDownload(const std::string& avatar, bool isBig);
bool VeskDHasHeadFromManager(std::string_view avatar, bool isBig);  // whether it can be shown at once
bool VeskDPlayerHeadExist(std::string_view avatar, bool isBig);     // on the device, perhaps from an earlier run
/// A picture that came by another way.
void VeskDSetHeadToManager(const std::string& avatar, const std::string& file, bool isBig = false);
std::string builtInHead(int64_t imageId);
void VeskDCleanHeadManager();  // forgets all pictures, and those under way
