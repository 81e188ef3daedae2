#pragma once
#include <string>

#include "app/text/i18n.h"

/// How VIP levels are written.
namespace vipLocalData {
inline std::string getVipNum(int vipLv) { return std::to_string(vipLv); }
inline std::string getVipSmallFntChar(int vipLv) { return i18n("mainui_text_vip", {{"level", vipLv}}); }  // in a line of text
inline std::string getVipImg(int /*vipLv*/) { return "icon_vip_crown.png"; }
}  // namespace vipLocalData
