#include "state/city/buildFacts.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/i18n.h"

int warLevelOf(int buildLv) { return std::max(0, (buildLv - CASTLE_MAXLV_NOWAR) / 10); }

ShownLevel VeskDGetBuildWarLv(int buildLv) {
    if (buildLv < CASTLE_MAXLV_NOWAR) return {false, buildLv, std::to_string(buildLv)};
    const int war = warLevelOf(buildLv), shown = war ? war : CASTLE_MAXLV_NOWAR, progress = buildLv % 10 * 10;
    std::string des = std::to_string(shown);
    if (progress) des = i18n("common_text_2482", {{"title", shown}, {"des", i18n("common_text_1470", {{"num", progress}, {"char", "%"}})}});
    return {war > 0, shown, des};
}
