/*
 * Treats a lord's time-limited treasure maps as numbered pages and keeps a lead for a page once he
 * has looked at it. Looking draws a quality and begins the lead; a later move gives that lead a
 * place on the world map; the getter reads bag, lead and clock together for the screen. So a page
 * must be looked at before it can be moved or read. Requests name the page, and both paths find
 * the lead by the map's item id and end time.
 */
#include "state/items/treasures/treasureMapCtrl.h"

#include <numbers>

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/items.h"
#include "engine/store/table.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/treasures/fragmentWishes.h"
#include "state/items/treasures/mapLeads.h"
#include "state/kingdom/cities.h"
#include "state/realm/lots.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"

namespace {
constexpr int64_t pauseBetweenMoves = 10 * span::minute;

/// How good a treasure is.
struct TreasureQuality {
    int quality = 1, weight = 0;
    int64_t digTime = 0;  // s
    std::vector<std::pair<int64_t, int64_t>> rewards;
    COLUMNS(quality, weight, digTime, rewards)
};
const engine::Table<TreasureQuality> qualities("treasureQualities");

/// The maps of one lord, those that end first on the first pages.
std::vector<BagItem> mapsOf(const Realm& realm, Uid lord) {
    std::vector<BagItem> maps;
    // Maps without an end time are left out, so the sort below and the callers may dereference
    // isLimitedItem.
    for (const BagItem& item : realm.read<Bag>(lord).cells())
        if (item.isLimitedItem && backpackltCtrl::getItemType(item.id) == gItemType::TREASUREMAP) maps.push_back(item);
    std::ranges::sort(maps, {}, [](const BagItem& map) { return *map.isLimitedItem; });
    return maps;
}

const MapLead* leadOnPage(const Realm& realm, Uid lord, int page) {
    const std::vector<BagItem> maps = mapsOf(realm, lord);
    // A page is only a position in the sorted list, counted from 1, so the same number can mean
    // another map once the bag changes.
    if (page < 1 || page > std::ssize(maps)) return nullptr;
    const BagItem& map = maps[size_t(page) - 1];
    return findLead(realm, lord, map.id, *map.isLimitedItem);
}

int drawQuality(Dice& dice) { return drawLot(dice, qualities.rows(), &TreasureQuality::weight).quality; }

ErrCode lookAtMaps(Realm& realm, Uid lord, int first, int last) {
    const std::vector<BagItem> maps = mapsOf(realm, lord);
    // The whole range is checked before the first draw, so a bad range begins no leads.
    if (first < 1 || last < first || last > std::ssize(maps)) return gErrDef::Err_ILLEGAL_PARAMS;
    for (int page = first; page <= last; ++page) {
        const BagItem& map = maps[size_t(page) - 1];
        // A map that already has a lead keeps it; without this, asking again would draw a new
        // quality.
        if (findLead(realm, lord, map.id, *map.isLimitedItem)) continue;
        const int quality = drawQuality(realm.dice());
        beginLead(realm, lord, {.item = map.id, .ends = *map.isLimitedItem, .kind = quality, .aim = qualities.at(quality).digTime});
    }
    realm.postTo(lord, MESSAGE_ITEM_TREASUREMAP_INFO_BACK{});
    return gErrDef::Err_None;
}

ErrCode moveTreasure(Realm& realm, Uid lord, int page) {
    const MapLead* lead = leadOnPage(realm, lord, page);
    if (!lead) return gErrDef::ERR_ITEM_INVALID;
    if (isSought(realm, lead->objId)) return treasureErrors::isSought;
    if (realm.now() < lead->changed + pauseBetweenMoves) return gErrDef::ERR_REQ_FREQUENTLY;
    MapLead moved = *lead;
    // Giving a map its first place doesn't start the pause, so it can be moved once soon after.
    // From then on a move at time t blocks the next until t plus ten minutes.
    if (lead->objId) moved.changed = realm.now();
    if (const ErrCode err = layLead(realm, lord, moved, newMapObject(gMapObjTypeDef::mapObjTypeTreasure))) return err;
    realm.postTo(lord, MESSAGE_ITEM_TREASUREMAP_REFRESH_BACK{});
    return gErrDef::Err_None;
}

/// As the map shows it: its x runs to the lower right, its y to the lower left, and tiles are twice as wide as high.
int directionOf(Tile from, Tile to) {
    // A step of (5, 5) gives across 0 and up -10, which is straight down: a turn of -0.25, then
    // 0.75, times 8 is 6, so direction 7. A step of (5, 0) gives 10 and -5 and ends as direction
    // 8.
    const double across = 2. * ((to.x - from.x) - (to.y - from.y)), up = -(to.x - from.x) - (to.y - from.y);
    const double turn = std::atan2(up, across) / (2 * std::numbers::pi);
    // The remainder catches a tiny negative turn that rounds to a full 1 when 1 is added: 8
    // becomes 0, so direction 1.
    return 1 + int((turn < 0 ? turn + 1 : turn) * 8) % 8;
}

const LeadReward treasureOfMap(gItemType::TREASUREMAP, [](Realm&, Uid, const MapLead& lead) {
    std::vector<ItemStack> found;
    for (const auto& [id, count] : qualities.at(lead.kind).rewards) found.push_back({id, count});
    return found;
});
/// How many there were, also of those that he never looked at.
struct FoundMaps {
    static constexpr std::string_view name = "foundMaps";
    int64_t count = 0;
    KEPT(count)
};
const AfterChange<Bag> tellOfLostMaps([](Realm& realm, Uid lord) {
    const int64_t count = std::ssize(mapsOf(realm, lord)), before = realm.read<FoundMaps>(lord).count;
    if (count == before) return;
    // The count is stored when it rises too, so a later loss is measured from it: 2 to 3 is stored
    // silently, 3 to 2 posts the message.
    realm.of<FoundMaps>(lord).count = count;
    if (count < before) realm.postTo(lord, MESSAGE_ITEM_TREASUREMAP_DELETE_BACK{});
});
}  // namespace

std::optional<treasureMapCtrl::Data> treasureMapCtrl::getTreasureMapDataByIndex(int page) const {
    const MapLead* lead = leadOnPage(realm(), realm().uid(), page);
    if (!lead) return {};
    const int64_t now = realm().now(), movable = lead->changed + pauseBetweenMoves;
    Data data{.quality = lead->kind, .disappearLeftTime = std::max<int64_t>(0, lead->ends - now)};
    data.isEndCD = now >= movable;
    data.refreshLeftTime = std::max<int64_t>(0, movable - now);
    // Without a map object there is no place: x and y stay at noPlace and the direction at its
    // default.
    if (!lead->objId) return data;
    data.x = lead->x, data.y = lead->y;
    data.isMarch = isSought(realm(), lead->objId);
    data.treasureMapType = directionOf(homeTileOf(realm(), realm().uid()), {lead->x, lead->y});
    return data;
}

void treasureMapCtrl::sendTreasureMapByRange(int first, int last) {
    request("sendTreasureMapByRange", {first, last}, [=](Realm& realm) { return lookAtMaps(realm, realm.uid(), first, last); });
}
void treasureMapCtrl::sendRefresh(int page) {
    request("sendRefresh", {page}, [=](Realm& realm) { return moveTreasure(realm, realm.uid(), page); });
}
