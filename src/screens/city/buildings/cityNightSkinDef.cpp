#include "screens/city/buildings/cityNightSkinDef.h"

#include "base/chance.h"
#include "base/constants/factionDef.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "ui/nodes/effects.h"
#include "ui/playerFacts.h"

using cityNightSkinDef::Lamp;

namespace {
struct LampRow {
    std::string place;  // building, or building-look
    Lamp normal, byzantine;
    void read(const engine::Cells& cells) {
        cells("place", place);
        cells("png", normal.png), cells("x", normal.pos.x), cells("y", normal.pos.y);
        cells("bztPng", byzantine.png), cells("bztX", byzantine.pos.x), cells("bztY", byzantine.pos.y);
    }
};
const engine::Table<LampRow> lamps("cityLamps");

const Lamp* lampAt(const std::string& place) {
    const auto* row = findIn(lamps.rows(), place, &LampRow::place);
    if (!row) return nullptr;
    const Lamp& lamp = VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE ? row->byzantine : row->normal;
    return lamp.png.empty() ? nullptr : &lamp;
}

/// The light on the walls stands still. Only the small flame in it flickers, so that few pixels have to be drawn anew.
cityNightSkinDef::Lamplight light(const Lamp* lamp) {
    if (!lamp) return {};
    auto sprite = engine::create<engine::Sprite>(lamp->png + ".png");
    sprite->setAnchor({0.5f, 0.5f});
    sprite->setOpacity(180);
    VeskDMixtureGLONE(*sprite);
    auto& flame = sprite->add(engine::create<engine::Sprite>("dh_lantern.png"));
    flame.setPosition({sprite->size().w / 2, sprite->size().h / 2});
    VeskDMixtureGLONE(flame);
    const auto seconds = [](int least, int most) { return float(std::uniform_int_distribution(least, most)(randomSource())) / 100; };
    VeskDFadeINOUT(
        flame,
        {.fadeOut = seconds(80, 160), .fadeIn = seconds(100, 150), .delay = seconds(50, 100), .beginOpacity = 0, .endOpacity = 0.6f});
    return {sprite, lamp->pos};
}
}  // namespace

namespace cityNightSkinDef {
const Lamp* getInnerBuildLamplightDef(int64_t bid) { return lampAt(std::to_string(bid)); }
const Lamp* getOuterBuildLamplightDef(int64_t bid, int model) { return lampAt(std::to_string(bid) + "-" + std::to_string(model)); }
Lamplight getInnerLamplightByBid(int64_t bid) { return light(getInnerBuildLamplightDef(bid)); }
Lamplight getOuterLamplightByBid(int64_t bid, int model) { return light(getOuterBuildLamplightDef(bid, model)); }

std::optional<WallLight> getWallLightDef(int model) {
    if (model < 1 || model > 8) return {};
    const std::string level = "LV" + std::to_string(model);
    return WallLight{level + "_chengmen.png", level + "_jianta_base.png", level + "_chengqiang.png"};
}
}  // namespace cityNightSkinDef
