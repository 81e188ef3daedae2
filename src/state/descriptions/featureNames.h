#pragma once
#include <algorithm>
#include <cstdint>
#include <optional>

#include "base/records/tile.h"
#include "base/text/i18n.h"

// What belongs to features that this client doesn't have. The chat speaks of it all the same: res/texts/feature_name.csv.

/// Empty for what nobody has named.
inline std::string featureName(std::string_view kind, std::string_view id) {
    const std::string key = "feature_name_" + std::string(kind) + "_" + std::string(id);
    return hasText(key) ? i18n(key) : std::string();
}
inline std::string featureName(std::string_view kind, int64_t id) { return featureName(kind, std::to_string(id)); }

namespace hegemonRead {
inline std::string getName(int64_t building) { return featureName("hegemon", building); }
inline std::string getNameBySubMaptype(int64_t subMapType) { return getName(subMapType); }
/// Each building has a battle of its own, whose activity ends in its number.
inline std::optional<int64_t> getBuildIdByActivityID(int64_t activity) {
    return activity % 10 ? std::optional(activity % 10) : std::nullopt;
}
inline std::optional<Tile> getBuildCoordinateByType(int64_t subMapType) {
    if (getNameBySubMaptype(subMapType).empty()) return {};
    return Tile{int(100 + 50 * subMapType), 150};
}
}  // namespace hegemonRead

namespace remainsWarRead {
inline std::string getCampName(int64_t camp) { return featureName("remainsCamp", camp); }
inline std::string getScoreName(int64_t grade) { return featureName("remainsGrade", grade); }
inline std::string getDanName(int64_t division) { return featureName("remainsDivision", division); }
}  // namespace remainsWarRead
namespace remainsWarltCtrl {
/// The grade of so many points: one for each thousand, five at most.
inline int64_t getRuinsWarGrade(int64_t points) { return std::clamp<int64_t>(1 + points / 1000, 1, 5); }
}  // namespace remainsWarltCtrl

namespace nebulaWarRead {
/// Its buildings are numbered by kind and side.
struct ServerBuild {
    int64_t buildtype = 0, camp = 0;
};
inline ServerBuild getServerBuildConfig(int64_t building) { return {building / 10, building % 10}; }
inline std::string getWarCampName(int64_t camp) { return featureName("nebulaCamp", camp); }
}  // namespace nebulaWarRead

namespace allianceStrongholdMineRead {
inline std::string getMineName(int64_t subMapType) { return featureName("mine", subMapType); }
}  // namespace allianceStrongholdMineRead

namespace newTrialRead {
/// The challenges of the Devil's Valley.
inline std::string getName(int64_t challenge) { return featureName("valley", challenge); }
}  // namespace newTrialRead

namespace talentSkillCtrl {
inline std::string getSkillIcon(int64_t skill) { return "icon_talent_skill_" + std::to_string(skill); }
}  // namespace talentSkillCtrl

namespace petDesRead {
inline std::string getName(int64_t pet) { return featureName("pet", pet); }
/// Its figure, and the pictures in which it rests.
struct PetCfg {
    std::string file;
    struct {
        int startFrame = 0, endFrame = 0;
    } idle;
};
inline PetCfg getPetCfg(int64_t pet, int rank) {
    constexpr int64_t eagle = 1253;
    return pet == eagle ? PetCfg{"3d/pet/eagle/et_eagle0" + std::to_string(rank) + ".c3b", {0, 85}} : PetCfg{};
}
}  // namespace petDesRead

namespace langAbbrRead {
/// A language's name by its code; the code itself for one that has none.
inline std::string getAbbrName(const std::string& code) {
    const std::string name = featureName("language", code);
    return name.empty() ? code : name;
}
}  // namespace langAbbrRead
