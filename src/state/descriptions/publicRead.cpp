#include "state/descriptions/publicRead.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/army/armyltCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/itemDesRead.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/timeLimitedItemCtrl.h"
#include "state/kingdom/periods.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressltCtrl.h"
#include "state/warGems/wargemResRead.h"

namespace {
struct Look {
    ItemId id = 0;
    std::string icon{gDefaultPNG::ITEM}, figure;
    int quality = gQualityDef::WHITE;

    COLUMNS(id, icon, quality, figure)
};

const engine::Table<Look> looks("looks");

/// What ends by itself tells how long it lasts.
std::string figureOf(int64_t lifetime) {
    if (lifetime >= span::day) return std::to_string(lifetime / span::day) + "d";
    return lifetime ? std::to_string(lifetime / span::hour) + "h" : "";
}

/// What brings a dress looks like it.
Look lookOfDress(int64_t dress) {
    constexpr int qualities[] = {gQualityDef::GREEN, gQualityDef::BLUE, gQualityDef::PURPLE, gQualityDef::ORANGE, gQualityDef::GREEN};
    const int quality = castleSkinRead::getSkinQualityBySubType(dressltCtrl::getSubType(dress));
    return {.icon = castleSkinRead::getIcon(dress),
            .figure = figureOf(dressltCtrl::getDressLifetime(dress)),
            .quality = qualities[std::clamp(quality, 0, int(std::size(qualities)) - 1)]};
}
Look lookOf(ItemId id) {
    if (const int64_t dress = backpackltCtrl::getDressOfItem(id)) return lookOfDress(dress);
    const Look* found = looks.find(id);
    Look look = found ? *found : Look();
    if (const int64_t lifetime = backpackltCtrl::getLifetime(id)) look.figure = figureOf(lifetime);
    return look;
}

std::string nameOfDress(int64_t dress) {
    const std::string name = castleSkinRead::getName(dress);
    const int64_t days = dressltCtrl::getDressLifetime(dress) / span::day;
    return days ? i18n("dress_item_timed", {{"name", name}, {"count", days}}) : name;
}

std::string textOf(std::string_view what, ItemId id) {
    constexpr ItemId currencies = 9999;  // up to here, also those of single activities
    const std::string key = (id <= currencies ? "res_" : "item_") + std::string(what) + "_" + std::to_string(id);
    if (!hasText(key)) return "";
    const std::vector<ItemStack>& gives = backpackltCtrl::getResult(id);
    return i18n(key, {{"num", gives.empty() ? 0 : gives.front().count}});
}

/// Fragments only call a hero earlier than he would come.
std::string whenHeroJoins(ItemId fragment) {
    const auto hero = heroltCtrl::getHeroIDByItemID(fragment);
    if (!hero) return "";
    if (VeskDGetCtrl<heroCtrl>().getHeroInfoByID(*hero)) return i18n("hero_text_serves");
    const int castle = heroltCtrl::getHeroInfo(*hero)->castle;
    return i18n("hero_text_joinsAnyway", {{"castle", buildDescribeRead::getNameAndLevel(BUILDID::CASTLE, castle)}});
}
}  // namespace

std::string publicRead::getName(ItemId id) {
    if (warGemltCtrl::gemFamily(id)) return wargemResRead::getName(id);
    if (cityltCtrl::building(id)) return buildDescribeRead::getName(id);
    if (const int64_t dress = backpackltCtrl::getDressOfItem(id)) return nameOfDress(dress);
    return armyltCtrl::isArmyID(id) ? armyDesRead::getName(id) : textOf("name", id);
}

std::string publicRead::getDes(ItemId id) {
    std::string des = getPurpose(id);
    for (const std::string& more : {getLifetime(id), whenHeroJoins(id)})
        if (!more.empty()) des += " " + more;
    return des;
}

std::string publicRead::getLifetime(ItemId id) {
    const int64_t lifetime = backpackltCtrl::getLifetime(id);
    if (!lifetime) return "";
    const auto ends = VeskDGetCtrl<timeLimitedItemCtrl>().getLimitedItem(id);
    const std::string whatHeHas = ends ? " " + i18n("bag_text_yoursEnds", {{"time", durationInWords(*ends - serverTime())}}) : "";
    return i18n("bag_text_lasts", {{"time", durationInWords(lifetime)}}) + whatHeHas;
}

std::string publicRead::getPurpose(ItemId id) {
    if (warGemltCtrl::gemFamily(id)) return wargemResRead::getDes(id);
    if (cityltCtrl::building(id)) return buildDescribeRead::getDes(id);
    if (const int64_t dress = backpackltCtrl::getDressOfItem(id)) return castleSkinRead::getDes(dress);
    return armyltCtrl::isArmyID(id) ? armyDesRead::getDes(id) : textOf("des", id);
}

std::string publicRead::getIcon(ItemId id) {
    if (warGemltCtrl::gemFamily(id)) return wargemResRead::getIcon(id);
    if (cityltCtrl::building(id)) return buildDescribeRead::getIcon(id);
    if (armyltCtrl::isArmyID(id)) return armyDesRead::getIcon(id);
    if (backpackltCtrl::getDressOfItem(id)) return lookOf(id).icon;
    return id ? looks.at(id).icon : lookOf(id).icon;  // 0 is an empty place
}

std::string publicRead::getBg(ItemId id) { return getBgByQuality(itemDesRead::getQuality(id)); }

std::string publicRead::getBgByQuality(int quality) {
    static constexpr std::string_view tiles[] = {"tile_grey",   "tile_green", "tile_blue", "tile_purple",
                                                 "tile_orange", "tile_gold",  "tile_red"};
    return std::string(tiles[std::clamp(quality, 0, int(std::size(tiles)) - 1)]);
}

int itemDesRead::getQuality(ItemId id) { return warGemltCtrl::gemFamily(id) ? warGemltCtrl::getGemQuality(id) : lookOf(id).quality; }
std::string itemDesRead::getNumByID(ItemId id) {
    if (warGemltCtrl::gemFamily(id)) return wargemResRead::levelText(warGemltCtrl::levelOf(id));
    const std::string figure = lookOf(id).figure;
    const bool isTime = figure.size() > 1 && std::string_view("dhm").find(figure.back()) != figure.npos;
    return isTime ? i18n(std::string("time_short_") + figure.back(), {{"count", figure.substr(0, figure.size() - 1)}}) : figure;
}
std::string itemDesRead::getJokeDes(int64_t jokeID) { return i18n("joke_text_" + std::to_string(jokeID)); }
