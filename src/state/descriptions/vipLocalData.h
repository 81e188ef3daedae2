#pragma once
#include <string>

#include "base/constants/gameConstantVarDef.h"
#include "base/text/i18n.h"

/// How VIP levels are written. Those above 15 count anew, as SVIP.
namespace vipLocalData {
inline std::string getVipSmallFntChar(int vipLv) {  // in a line of text
    const bool isSuper = vipLv > MAX_NORMAL_VIP_LV;
    return i18n(isSuper ? "mainui_text_svip" : "mainui_text_vip", {{"level", isSuper ? vipLv - MAX_NORMAL_VIP_LV : vipLv}});
}
inline std::string getVipNum(int vipLv) {  // after the word "VIP"
    return vipLv > MAX_NORMAL_VIP_LV ? getVipSmallFntChar(vipLv) : std::to_string(vipLv);
}
inline std::string getVipImg(int /*vipLv*/) { return "icon_vip_crown.png"; }
}  // namespace vipLocalData
