/*
 * Lists the buildings and bosses of the battlefield in two columns under a small map that marks
 * each of them. The constructor sorts builds_ by id and adds a row for each in that order, so
 * index i means the same building in builds_ and among the children of rows_. That pairing must
 * hold, because showOwners and fitToScreen rely on it. War messages refresh the marks and the
 * holders' texts, while names, pictures and buttons are set once.
 */
#include "screens/seasonalBattle/atlantisWarBuildingView.h"

#include <algorithm>

#include "base/constants/atlantisWarDef.h"
#include "base/constants/mapDef.h"
#include "base/text/colours.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"
#include "screens/seasonalBattle/atlantisWarMiniMap.h"
#include "screens/seasonalBattle/warPlaces.h"
#include "screens/worldMap/mapColours.h"
#include "screens/worldMap/mapProjection.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/navigation.h"
#include "ui/nodes/copies.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(atlantisWarBuildingView)

using engine::part;
using engine::Text;

namespace {
bool isBoss(const AtlantisBuild& build) { return build.mapType == gMapObjTypeDef::mapTypeAtlantisWarBoss; }

std::string nameOf(const AtlantisBuild& build) {
    if (isBoss(build)) return i18n(worldMapDefine::getWorldBossName(build.type));
    const AtlantisPlace* place = atlantisMap::findPlace(build.id);
    return place ? i18n(place->name) : std::string();
}

void showPicture(engine::Sprite& picture, const AtlantisBuild& build) {
    constexpr engine::Size room{70, 56};
    const AtlantisPlace* place = atlantisMap::findPlace(build.id);
    // Places are looked up by the subtype from their table; a build without a place, such as a
    // boss, goes by its own type.
    const MapObjectKind* kind = findMapObjectKind(build.mapType, place ? place->subType : build.type);
    if (!kind) return;
    picture.setFrame(kind->frame);
    const engine::Size size = engine::frameSize(kind->frame);
    // The smaller ratio keeps the whole frame inside the room without distorting it: 140 by 80
    // gives 0.5 and 0.7, so 0.5 is used.
    picture.setScale(std::min(room.w / size.w, room.h / size.h));
}

std::string kingdomOf(int camp) { return isolated("#" + std::to_string(seasonalWar().getCampKid(camp))); }

/// A boss is fought by two camps while its stage runs.
void showFoes(Text& text, const AtlantisBuild& boss) {
    using namespace gAtlantisWarStageType;
    const bool isOurs = std::ranges::count(boss.camp, seasonalWar().getSelfCamp().value_or(0)) > 0;
    const bool isPast = seasonalWar().getWarStageRemainTime(boss.type == gBossType::atlantisWarWlyn ? wlynIng : sdIng) <= 0;
    // A boss that stands on the map is shown as fought over, whatever the clock says. Otherwise
    // the stage's remaining time decides between gone and still awaited.
    const char* key = standingAt(boss) ? "atlantiswar_text_foes" : isPast ? "atlantiswar_text_gone" : "atlantiswar_text_awaited";
    text.setText(i18n(key, {{"first", kingdomOf(boss.camp.front())}, {"second", kingdomOf(boss.camp.back())}}));
    text.setColour(isOurs && !isPast ? colours::good : colours::quiet);
}

/// A building is held by one.
void showHolder(Text& text, const AtlantisBuild& build) {
    const auto place = standingAt(build);
    // Both a building that isn't on the map and one with camp 0 count as unheld.
    const bool isHeld = place && place->camp;
    text.setText(isHeld ? i18n("map_text_heldBy", {{"name", kingdomOf(place->camp)}}) : i18n("atlantiswar_text_0069"));
    text.setColour(isHeld ? colourOfSide(mapCtrl().getSideOf(*place)) : colours::quiet);
}

void markOnMap(engine::Node& marks, const AtlantisBuild& build) {
    constexpr int64_t plainMark = 1;
    const auto [first, last] = atlantisWarMiniMap::campsAndBetween();
    const Tile tile = atlantisMap::tileOf(build);
    // The map shows just a section of the world, so the tile is first counted from that section's
    // first corner.
    const engine::Vec2 at = mapProjection::middleOf({tile.x - first.x, tile.y - first.y}, build.size);
    // The section is taken as square, its side read from x alone: corners at 100 and 139 make 40
    // tiles.
    const float tiles = float(last.x - first.x + 1), across = tiles * mapProjection::tileWidth, down = tiles * mapProjection::tileHeight;
    const auto place = standingAt(build);
    const std::string_view colour = colourOfMark(place ? mapCtrl().getSideOf(*place) : kingdomMapCtrl::Side::Nobody);
    const bool isPlain = getSpriteImageName(build.id).empty();
    // Builds without an image of their own share the plain mark. The flag doubles as the depth, 1
    // for plain marks and 0 for the rest, so plain ones lie on top.
    auto& mark = marks.add(engine::create<engine::Sprite>(getSpriteImageName(isPlain ? plainMark : build.id, colour)), isPlain);
    // The projection's origin falls on the middle of the top edge, hence the half added to x and
    // the one added to y.
    mark.setPosition({marks.size().w * (0.5f + at.x / across), marks.size().h * (1 + at.y / down)});
}
}  // namespace

atlantisWarBuildingView::atlantisWarBuildingView() : basePanel("atlantisWarBuildingView"), builds_(atlantisMap::builds()) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_1").setTitle(i18n("activity_name_9001366"));
    // Sorted before the rows are made, because rows and builds are matched by index from here on.
    std::ranges::sort(builds_, {}, &AtlantisBuild::id);
    for (const AtlantisBuild& build : builds_) addRow(build);
    showOwners();
}

void atlantisWarBuildingView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ATLANTISWAR_BUILD_UPDATE, MESSAGE_ATLANTISWAR_STAGE>(this, [this](auto&) { showOwners(); });
}

void atlantisWarBuildingView::addRow(const AtlantisBuild& build) {
    engine::Node& row = rows_.add(shownCopy(child("Node_single")));
    row.setAnchor({0, 0.5f});  // in every language
    const Tile tile = atlantisMap::tileOf(build);
    showPicture(part<engine::Sprite>(row, "Sprite_picture"), build);
    part<Text>(row, "Text_name").setText(nameOf(build));
    part<Text>(row, "Text_tile").setText(coordinatesText(tile));
    auto& go = part<engine::Button>(row, "Button_go");
    go.setTitle(i18n("common_text_382"));
    // The tile is captured by value, as the local is gone by the time of the tap.
    go.onClick([this, tile] {
        VeskDPlaySound();
        VeskDGotoWorldMapPoint({.tilePoint = tile, .isSelected = true});
        closePanel();
    });
}

// The marks are made anew each time, while the rows stay and just get a new text and colour.
void atlantisWarBuildingView::showOwners() {
    marks_.removeChildren();
    for (size_t i = 0; i < builds_.size(); ++i) {
        markOnMap(marks_, builds_[i]);
        (isBoss(builds_[i]) ? showFoes : showHolder)(part<Text>(*rows_.children()[i], "Text_owner"), builds_[i]);
    }
}

/// Map and rows share what the title leaves.
void atlantisWarBuildingView::fitToScreen() {
    constexpr float title = 84, margin = 8, column = 320, mostLine = 96, partOfLine = 0.085f;
    // On a screen 1084 high, 1000 are free and a line takes 85; from about 1130 free upwards it
    // stays at 96.
    const float free = engine::screenSize().h - title, line = std::min(mostLine, partOfLine * free);
    // An odd last build takes a line of its own: 9 builds need 5 lines, and with lines of 85 the
    // list is 441 high.
    const float top = line * float((builds_.size() + 1) / 2) + 2 * margin;
    for (size_t i = 0; i < builds_.size(); ++i)  // the first stands left in every language
        rows_.children()[i]->setPosition({column * float(i % 2), top - margin - line * (float(i / 2) + 0.5f)});
    child("Image_list").setSize({child("Image_list").size().w, top});
    const float room = free - top - 2 * margin;
    // The tighter of height and width decides, so the map fits in both directions.
    map_.setScale(std::min(room / map_.size().h, (engine::screenSize().w - 2 * margin) / map_.size().w));
    map_.setPosition({map_.position().x, top + (free - top) / 2});
}
