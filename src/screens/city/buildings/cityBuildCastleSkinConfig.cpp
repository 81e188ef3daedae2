/*
 * Turns rows of the castle skin table into layout names, offsets and an optional spine figure, and
 * answers which of them suits the player. SkinInfo::read builds the names of the usual, Byzantine
 * and wib looks up front. The getters choose among them only when asked, by faction and edition,
 * so the stored rows don't depend on who is playing.
 */
#include "screens/city/buildings/cityBuildCastleSkinConfig.h"

#include <sstream>

#include "base/constants/buildDef.h"
#include "base/constants/edition.h"
#include "base/constants/factionDef.h"
#include "engine/store/table.h"
#include "ui/playerFacts.h"

using engine::Vec2;

namespace cityBuildCastleSkinConfig {
static const engine::Table<SkinInfo> tbSkinInfo("castleSkins");

// Expects two numbers parted by white space: "12 -5" gives (12, -5). An empty cell or a single
// number gives nothing, which callers can tell from a real (0, 0).
static std::optional<Vec2> pointIn(const engine::Cells& cells, std::string_view column) {
    std::string text;
    cells(column, text);
    std::istringstream in(text);
    Vec2 point;
    return in >> point.x >> point.y ? std::optional(point) : std::nullopt;
}

void SkinInfo::read(const engine::Cells& cells) {
    bool bzt = false, wib = false, nightBzt = false;
    cells("model", model), cells("bzt", bzt), cells("wib", wib), cells("nightBzt", nightBzt);
    const std::string number = std::to_string(model);
    // The castle of the war levels is the usual one in the Byzantine city.
    const std::string byzantine = std::to_string(model == BUILD_CASTLE_MODEL::WARLV ? BUILD_CASTLE_MODEL::CLASSICAL : model) + "_bzt";
    csb = "castleSkin_" + number, night = "castleSkinNight_" + number;
    // A name left empty means that the look lacks this variant; named() tests for just that.
    if (bzt) csb_bzt = "castleSkin_" + byzantine;
    if (nightBzt) night_bzt = "castleSkinNight_" + byzantine;
    // One flag covers day and night here, while the Byzantine night layout has its own.
    if (wib) csb_wib = csb + "_wib", night_wib = night + "_wib";
    offset = pointIn(cells, "offset"), offset_bzt = pointIn(cells, "offsetBzt"), offset_wib = pointIn(cells, "offsetWib");
    cells("isLoop", isLoop), cells("ownTexture", ownTexture), cells("isHideNpc", isHideNpc);
    lvBaseOffset = pointIn(cells, "lvBaseOffset"), previewOffset = pointIn(cells, "previewOffset");
    Spine spine;
    std::string file;
    cells("spine", file), cells("dayModel", spine.dayModel), cells("nightModel", spine.nightModel);
    // Columns that a look without a figure needs must be read above this return.
    if (file.empty()) return;
    spine.skel = "spine/" + file + ".skel", spine.atlas = "spine/" + file + ".atlas",
    spine.offset = pointIn(cells, "spineOffset").value_or(Vec2(0));
    spineInfo = spine;
}

// The reference points into the table or to a static empty SkinInfo, so it is never null.
const SkinInfo& getSkinInfo(int model) {
    static const SkinInfo none;
    for (const int wanted : {model, BUILD_CASTLE_MODEL_DEFAULT})
        if (const SkinInfo* info = tbSkinInfo.find(wanted)) return *info;
    return none;
}
int getOwnTexture(int model) {
    // Asks the table directly, so an unknown model gets 1 and not the texture of the default
    // castle.
    const SkinInfo* info = tbSkinInfo.find(model);
    return info ? info->ownTexture : 1;
}
LvPos getCastleLvPos(int model) {
    const SkinInfo* info = tbSkinInfo.find(model);
    const Vec2 shift = info ? info->lvBaseOffset.value_or(Vec2(0)) : Vec2(0);
    // One shift moves all three together: with lvBaseOffset (10, 4) the mark stands at (181, -2),
    // the badge at (135, -29) and the text at (156, -28).
    return {Vec2(171, -6) + shift, Vec2(125, -33) + shift, Vec2(146, -32) + shift};
}

/// The first that the look has.
template <class T>
static T variant(const T& usual, const T& byzantine, const T& wib, auto has) {
    if (VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE) return has(byzantine) ? byzantine : has(wib) ? wib : usual;
    return !IsArClient() && has(wib) ? wib : usual;
}
static bool named(const std::string& layout) { return !layout.empty(); }

std::string getSkinCsb(const SkinInfo& info) {
    return "ccsCommonFiles/castleSkin/" + variant(info.csb, info.csb_bzt, info.csb_wib, named) + ".csb";
}
std::string getSkinNightCsb(const SkinInfo& info) {
    return "ccsCommonFiles/castleSkinNight/" + variant(info.night, info.night_bzt, info.night_wib, named) + ".csb";
}
Vec2 getSkinOffset(const SkinInfo& info) {
    // Goes by the offsets alone, so a look with a Byzantine layout but no offset for it borrows
    // another variant's offset.
    return variant(info.offset, info.offset_bzt, info.offset_wib, [](const auto& point) { return point.has_value(); }).value_or(Vec2(0));
}
}  // namespace cityBuildCastleSkinConfig

std::optional<Vec2> castleSkinConfigRead::getSkinPreViewOffset(int castleModel) {
    return cityBuildCastleSkinConfig::getSkinInfo(castleModel).previewOffset;
}
