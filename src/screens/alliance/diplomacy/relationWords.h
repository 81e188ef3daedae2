#pragma once
#include "base/constants/allianceDef.h"
#include "base/text/i18n.h"

inline constexpr int relationKinds[] = {gAllianceRelationType::ALLY, gAllianceRelationType::FRIENDLY, gAllianceRelationType::ENEMY};

/// The name of a gAllianceRelationType.
inline std::string relationName(int kind) {
    constexpr std::string_view keys[] = {"common_text_3076", "common_text_3077", "common_text_3078"};
    return i18n(keys[kind - 1]);
}
inline std::string relationExplanation(int kind) {
    constexpr std::string_view keys[] = {"common_text_3083", "common_text_3084", "common_text_3085"};
    return i18n(keys[kind - 1]);
}
