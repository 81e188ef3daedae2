#include "state/wardrobe/dresses.h"

#include <algorithm>

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/wardrobe.h"
#include "engine/object/valueIn.h"
#include "engine/store/table.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/player/titles.h"
#include "state/realm/lasting.h"
#include "state/realm/passingNews.h"
#include "state/realm/postOnce.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressltCtrl.h"

using castleSkinRead::findLook;
using castleSkinRead::Look;

namespace {
constexpr int64_t fromDresses = 1001;  // our own number, clear of those of gBuffSource
constexpr int kinds = 8;               // of gDressType

/// What can be had without a title, and what everybody has.
struct ByKind {
    std::vector<int64_t> common[kinds + 1];
    int64_t classic[kinds + 1] = {};
    std::map<int64_t, std::vector<ItemId>> forEver;  // by look: the items that give it so
    int generation = -1;
};
const ByKind& byKind() {
    static ByKind made;
    if (made.generation == engine::tableGeneration()) return made;
    made = {};
    for (const auto& dress : dressltCtrl::dresses()) {
        const Look* look = findLook(dress.subType);
        if (!look || look->kind < 1 || look->kind > kinds || dress.lasts) continue;
        made.forEver[dress.subType].push_back(backpackltCtrl::getDressItemID(dress.id));
        if (look->classic) made.classic[look->kind] = dress.id;
        else if (look->title.empty() && !look->hidden) made.common[look->kind].push_back(dress.id);
    }
    made.generation = engine::tableGeneration();
    return made;
}
int numberOf(std::string_view kind) { return kind.size() == 1 ? std::clamp(kind.front() - '0', 0, kinds) : 0; }

/// A simulated lord holds what he wears, until something happens to his wardrobe.
bool isSeeded(const Realm& realm, Uid lord) { return isSimulated(lord) && !realm.has<Wardrobe>(lord); }
/// Not every lord's dresses are of the same places in their lists.
int64_t seededDress(Uid lord, int kind) {
    const auto& dresses = byKind().common[kind];
    return lord % 3 || dresses.empty() ? 0 : dresses[size_t(lord / 3 + kind) % dresses.size()];
}

void tell(Realm& realm, Uid lord, bool isWornNew) {
    postOnceTo<MESSAGE_ITEM_CASTLE_DRESS_CHANGE>(realm, lord);
    if (isWornNew) postOnceTo<MESSAGE_UI_CASTLE_CHANGE>(realm, lord);
}

const EffectSource effects([](const Realm& realm, Uid lord, EffectSum& sum) {
    const auto held = [&](int64_t subType) { sum.add(fromDresses, castleSkinRead::getOwnAttrBySubType(subType)); };
    const auto worn = [&](int64_t subType) { sum.add(fromDresses, castleSkinRead::getUseAttrBySubType(subType)); };
    if (isSeeded(realm, lord)) {
        for (int kind = 1; kind <= kinds; ++kind)
            if (const int64_t dress = seededDress(lord, kind)) held(dressltCtrl::getSubType(dress)), worn(dressltCtrl::getSubType(dress));
        return;
    }
    const Wardrobe& wardrobe = realm.read<Wardrobe>(lord);
    for (const auto& [subType, holding] : wardrobe.held) held(subType);
    for (const auto& [kind, subType] : wardrobe.worn) worn(subType);
});

const ItemUseRule putOn(gItemEffectDef::DRESS, [](Realm& realm, ItemId id, int64_t count) -> ErrCode {
    const auto& brings = backpackltCtrl::getResult(id);
    return brings.empty() ? gErrDef::ERR_ITEM_INVALID : holdDress(realm, realm.uid(), brings.front().id, count);
});

/// For ever he needs a look once, and then no days of it.
std::optional<int64_t> stillNeeded(int64_t dress, bool isForEver) {
    if (isForEver) return 0;
    return dressltCtrl::getDressLifetime(dress) ? std::nullopt : std::optional(1);
}
const NeededRule itemsOfLooks(
    [](const Realm& realm, Uid lord, ItemId id) {
        const int64_t dress = backpackltCtrl::getDressOfItem(id);
        return dress ? stillNeeded(dress, isOwnedForEver(realm, lord, dress)) : std::nullopt;
    },
    dressErrors::heldForEver);
const NeededRule looks(
    [](const Realm& realm, Uid lord, ItemId id) {
        return dressltCtrl::findDress(id) ? stillNeeded(id, isHeldForEver(realm, lord, id)) : std::nullopt;
    },
    dressErrors::heldForEver);

const Lasting looksForAWhile(
    "dressEnds",
    +[](const Wardrobe& wardrobe) {
        std::vector<Temporary> looks;
        for (const auto& [subType, holding] : wardrobe.held)
            if (holding.ends) looks.push_back({castleSkinRead::getNameBySubType, subType, holding.ends});
        return looks;
    },
    [](Realm& realm, Uid lord) {
        std::vector<Temporary> unworn;
        for (const auto& [subType, holding] : std::map(realm.read<Wardrobe>(lord).held))
            if (holding.ends && holding.ends <= realm.now() && !endDress(realm, lord, subType))
                unworn.push_back({castleSkinRead::getNameBySubType, subType});
        return unworn;
    });

/// The dresses of a title come and go with it.
const AfterChange<LordTitles> dressForTitles([](Realm& realm, Uid lord) {
    const LordTitles& titles = realm.read<LordTitles>(lord);
    const std::pair<std::string_view, bool> bearing[] = {
        {"king", titles.isKing}, {"legend", titles.isLegendKing}, {"star", titles.isKingStar}, {"hegemon", titles.isHegemon}};
    for (const auto& dress : dressltCtrl::dresses()) {
        const Look* look = findLook(dress.subType);
        const auto title = look ? std::ranges::find(bearing, look->title, &std::pair<std::string_view, bool>::first) : std::end(bearing);
        if (title == std::end(bearing) || dress.lasts) continue;
        const bool isHeld = realm.read<Wardrobe>(lord).held.contains(dress.subType);
        if (title->second && !isHeld) holdDress(realm, lord, dress.id);
        if (!title->second && isHeld) endDress(realm, lord, dress.subType);
    }
});
}  // namespace

int64_t classicDress(int kind) { return kind < 1 || kind > kinds ? 0 : byKind().classic[kind]; }

int64_t dressOf(const Realm& realm, Uid lord, std::string_view kind) {
    if (isSeeded(realm, lord)) return seededDress(lord, numberOf(kind));
    const Wardrobe& wardrobe = realm.read<Wardrobe>(lord);
    const auto worn = wardrobe.worn.find(std::string(kind));
    const auto holding = worn == wardrobe.worn.end() ? wardrobe.held.end() : wardrobe.held.find(worn->second);
    return holding == wardrobe.held.end() ? 0 : holding->second.dress;
}

bool isHeldForEver(const Realm& realm, Uid lord, int64_t dress) {
    const int64_t subType = dressltCtrl::getSubType(dress);
    const auto& held = realm.read<Wardrobe>(lord).held;
    const auto holding = held.find(subType);
    const Look* look = findLook(subType);
    return (look && look->classic) || (holding != held.end() && !holding->second.ends);
}

bool isOwnedForEver(const Realm& realm, Uid lord, int64_t dress) {
    return isHeldForEver(realm, lord, dress) || std::ranges::any_of(engine::valueIn(byKind().forEver, dressltCtrl::getSubType(dress)),
                                                                    [&](ItemId item) { return countOf(realm, lord, item) > 0; });
}

ErrCode holdDress(Realm& realm, Uid lord, int64_t id, int64_t times) {
    const auto* dress = dressltCtrl::findDress(id);
    const Look* look = dress ? findLook(dress->subType) : nullptr;
    if (!look || times < 1) return gErrDef::ERR_ITEM_INVALID;
    if (isHeldForEver(realm, lord, id)) return dressErrors::heldForEver;
    Wardrobe::Holding& holding = realm.of<Wardrobe>(lord).held[dress->subType];
    if (!holding.dress || !dress->lasts) holding.dress = id;
    holding.ends = dress->lasts ? std::max(holding.ends, realm.now()) + dress->lasts * times : 0;
    tell(realm, lord, false);
    return gErrDef::Err_None;
}

ErrCode wearDress(Realm& realm, Uid lord, int64_t id) {
    const int64_t subType = dressltCtrl::getSubType(id);
    const Look* look = findLook(subType);
    if (!look) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!look->classic && !realm.read<Wardrobe>(lord).held.contains(subType)) return dressErrors::notHeld;
    Wardrobe& wardrobe = realm.of<Wardrobe>(lord);
    const std::string kind = std::to_string(look->kind);
    const auto ends = [&](int64_t held) { return wardrobe.held.contains(held) && wardrobe.held.at(held).ends != 0; };
    const int64_t before = wardrobe.worn[kind];
    if (ends(subType) && !ends(before)) wardrobe.own[kind] = before;
    if (look->classic) wardrobe.worn.erase(kind);
    else wardrobe.worn[kind] = subType;
    tell(realm, lord, true);
    return gErrDef::Err_None;
}

bool endDress(Realm& realm, Uid lord, int64_t subType) {
    Wardrobe& wardrobe = realm.of<Wardrobe>(lord);
    if (!wardrobe.held.erase(subType)) return false;
    const auto worn = std::ranges::find(wardrobe.worn, subType, [](const auto& each) { return each.second; });
    tell(realm, lord, worn != wardrobe.worn.end());
    if (worn == wardrobe.worn.end()) return false;
    const std::string kind = worn->first;
    const int64_t own = wardrobe.own[kind];
    if (wardrobe.held.contains(own)) worn->second = own;
    else wardrobe.worn.erase(worn);
    const int64_t next = dressOf(realm, lord, kind);
    tellInPassing(realm, lord, "dress_text_ended",
                  {{"name", keptText(castleSkinRead::getNameBySubType, subType)},
                   {"next", keptText(castleSkinRead::getName, next ? next : classicDress(numberOf(kind)))}});
    return true;
}

bool isKing(const Realm& realm, Uid lord) { return realm.read<LordTitles>(lord).isKing; }
