#pragma once
#include <string>

/// How VIP levels are written.
namespace vipLocalData {
inline std::string getVipNum(int vipLv) { return std::to_string(vipLv); }
inline std::string getVipSmallFntChar(int vipLv) { return "VIP" + getVipNum(vipLv); }  // in a line of text
inline std::string getVipImg(int /*vipLv*/) { return "icon_vip_crown.png"; }
}  // namespace vipLocalData
