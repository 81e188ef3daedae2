// Boxes that hold one of several things. A clown box holds one or two, or only the clown.
#include "state/items/boxes.h"

#include <array>
#include <map>

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/items.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "state/descriptions/goodsInWords.h"
#include "state/descriptions/publicRead.h"
#include "state/developer/cheats.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/realm/lots.h"

namespace {
constexpr std::array<std::string_view, 3> outcomes{"empty", "one", "two"};  // as likely as each other

/// What a developer wants to find in the next one.
struct NextClownBox {
    static constexpr std::string_view name = "nextClownBox";
    int things = -1;
    KEPT(things)
};
const Cheat nextBox("clownBox", "empty|one|two", "what the next clown box holds", [](Realm& realm, std::string word) -> ErrCode {
    const auto outcome = std::ranges::find(outcomes, word);
    if (outcome == outcomes.end()) return Cheat::misused;
    realm.player<NextClownBox>().things = int(outcome - outcomes.begin());
    return Cheat::done;
});

const Reward& drawFrom(Realm& realm, const std::vector<Reward>& contents) {
    return drawLot(realm.dice(), contents, [](const Reward& each) { return each.weight.value_or(1); });
}

ErrCode openBox(Realm& realm, ItemId id, int64_t count) {
    const auto contents = usefulContents(realm, realm.uid(), backpackltCtrl::getRandomGiftShowItems(id));
    if (contents.empty()) return gErrDef::ERR_ITEM_INVALID;
    std::map<const Reward*, int64_t> drawn;
    for (int64_t i = 0; i < count; ++i) ++drawn[&drawFrom(realm, contents)];
    std::vector<std::pair<const Reward*, int64_t>> found(drawn.begin(), drawn.end());
    std::ranges::stable_sort(found, {}, [](const auto& each) { return each.first->weight.value_or(1); });  // the rarest comes first
    std::vector<ItemStack> gained;
    for (const auto& [what, times] : found) gained.push_back({what->id, what->count * times});
    gainShown(realm, realm.uid(), gained);
    if (count == 1)  // what is in several stands in a list; a single thing flies past before one can read what it is
        realm.post(
            MESSAGE_MAINSCEN_MESSAGEINFO{i18n("realm_text_received", {{"why", publicRead::getName(id)}, {"goods", goodsInWords(gained)}})});
    return gErrDef::Err_None;
}

const ItemUseRule openGift(gItemEffectDef::RANDOM_GIFT, openBox), openChest(gItemEffectDef::CHEST, openBox);

const ItemUseRule openClownBox(gItemEffectDef::RANDOM_GIFT_OR_EFFECT, [](Realm& realm, ItemId id, int64_t count) -> ErrCode {
    const auto contents = usefulContents(realm, realm.uid(), backpackltCtrl::getRandomGiftShowItems(id));
    if (count != 1 || contents.empty()) return gErrDef::Err_ILLEGAL_PARAMS;
    int64_t things = realm.roll(0, std::ssize(outcomes) - 1);
    if (realm.read<NextClownBox>(realm.uid()).things >= 0) things = std::exchange(realm.player<NextClownBox>().things, -1);
    MESSAGE_ITEM_CLOWN_BOX_BACK opened;
    for (int64_t i = 0; i < things; ++i) {
        const Reward& found = drawFrom(realm, contents);
        opened.result.push_back({found.id, found.count});
    }
    gain(realm, realm.uid(), opened.result);
    realm.post(std::move(opened));
    return gErrDef::Err_None;
});
}  // namespace

std::vector<Reward> usefulContents(const Realm& realm, Uid lord, std::vector<Reward> contents) {
    const auto isUseful = [&](const Reward& each) { return !whyUseless(realm, lord, {{each.id, each.count}}); };
    const auto useless = std::ranges::stable_partition(contents, isUseful);
    if (useless.begin() != contents.begin()) contents.erase(useless.begin(), useless.end());
    return contents;
}
