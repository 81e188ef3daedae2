#pragma once
#include "base/constants/legendDef.h"
#include "base/text/i18n.h"

// What the offices are called that the victors of the great wars give away.

/// The key of an office's name; one without a name of its own is just an officer.
inline std::string officeNameKey(std::string_view court, int64_t office) {
    const std::string key = "office_name_" + std::string(court) + "_" + std::to_string(office);
    return hasText(key) ? key : "office_name_" + std::string(court);
}

namespace legendKingRead {
/// `kind` is a gLegendBuffType: lords and whole kingdoms bear titles. The Star King's court stands on a map of its own.
inline std::string getOfficialName(int kind, int64_t title, int64_t mapId = 0) {
    if (kind == gLegendBuffType::KINGDOM) return i18n(mapId ? "office_name_kingStarVassal" : "office_name_legendVassal");
    return i18n(officeNameKey(mapId ? "kingStar" : "legend", title));
}
struct Official {
    std::string name, img;
};
inline Official getOfficialInfo(int kind, int64_t title, int64_t mapId = 0) {
    return {getOfficialName(kind, title, mapId), mapId ? "icon_office_kingStar.png" : "icon_office_legend.png"};
}
}  // namespace legendKingRead
namespace hegemonRead {
inline std::string getOfficialName(int64_t title) { return i18n(officeNameKey("hegemon", title)); }
/// The emperor's reaches beyond its frame: screens show it smaller.
inline std::string getOfficialIcon(int64_t titleID) { return titleID == 1 ? "icon_office_emperor.png" : "icon_office_hegemon.png"; }
}  // namespace hegemonRead

// Both give keys of texts.
namespace atlantisActivityRead {
inline std::string getOfficialName(int64_t type) { return officeNameKey("atlantis", type); }
}  // namespace atlantisActivityRead
namespace nebulaPrivilegelRead {
inline std::string getOfficialName(int64_t officer) { return officeNameKey("nebula", officer); }
}  // namespace nebulaPrivilegelRead
