#pragma once
#include <optional>
#include <string>
#include <string_view>

/// Hands links, texts and pictures to other apps. The answers come as messages. Pictures are files of the player's folder.
namespace userSDKManager {
void shareFacebookLinkContent(std::string_view url);
void shareWhatsappLinkContent(std::string_view url);
void shareToKakaoTalk(std::string_view content);
void sendTwitter(std::string_view text);
void openWithFacebook(std::string_view scheme, std::string_view webUrl);
void commonShare(std::string_view words, const std::string& fileName);
void saveShareImage(const std::string& fileName);
std::optional<std::string> getDeviceImageDocumentPath();
void openAlbumSetting();
}  // namespace userSDKManager
