#include "state/items/treasures/fragmentWishes.h"

#include "base/constants/chatClientDef.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/errDef.h"
#include "base/records/items.h"
#include "state/chat/rules/posting.h"
#include "state/chat/rules/speaking.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/items/presents.h"
#include "state/items/treasures/collectSalaryRead.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"

namespace {
/// Lords who hear the player, and whom he hears.
std::vector<Uid> hearers(const Realm& realm) {
    const std::vector<Uid> allies = Circle::Allies(realm);
    return allies.empty() ? Circle::Kingdom(realm) : allies;
}

const Event lordGrants("lordGrantsFragment", [](Realm& realm, int64_t wish) {
    const std::vector<Uid> lords = hearers(realm);
    if (!lords.empty()) grantWish(realm, realm.dice().pick(lords), wish);
});

ItemId someFragment(Realm& realm) { return realm.dice().pick(realm.dice().pick(collectSalaryRead::getTreasureMapInfo()).fragment); }
const Habit lordsAsk("askForFragment", {.who = hearers, .every = 3h},
                     [](Realm& realm, Uid lord) { askForFragment(realm, lord, someFragment(realm)); });

const Cheat letAsk("fragmentWish", "[FRAGMENT]", "lets a lord ask for a fragment of a treasure map",
                   [](Realm& realm, std::optional<ItemId> fragment) -> ErrCode {
                       const std::vector<Uid> lords = hearers(realm);
                       if (lords.empty()) return Cheat::misused;
                       return askForFragment(realm, realm.dice().pick(lords), fragment ? *fragment : someFragment(realm));
                   });

void forgetOldWishes(Realm& realm) {
    for (const int64_t wish : realm.owners<FragmentWish>())
        if (realm.read<FragmentWish>(wish).time < realm.now() - span::day) realm.drop<FragmentWish>(wish);
}
}  // namespace

ErrCode askForFragment(Realm& realm, Uid lord, ItemId fragment) {
    const auto* map = collectSalaryRead::find(fragment);
    if (!map || map->treasureMapID == fragment) return gErrDef::Err_ILLEGAL_PARAMS;
    if (const ErrCode err = checkAtHome(realm, lord)) return err;
    const int64_t aid = allianceIdOf(realm, lord);
    const int chatChannel = aid ? gChatChannel::ALLIANCE : gChatChannel::KINGDOM;
    if (const ErrCode err = checkVoice(realm, lord, chatChannel)) return err;
    const FragmentAsking& before = realm.read<FragmentAsking>(lord);
    if (before.wishes.at(realm.now()) >= FragmentAsking::mostPerDay) return treasureErrors::wishesUsedUp;
    const auto last = before.lastTimes.find(fragment);
    if (last != before.lastTimes.end() && realm.now() < last->second + FragmentAsking::pause) return gErrDef::ERR_REQ_FREQUENTLY;

    forgetOldWishes(realm);
    FragmentAsking& asking = realm.of<FragmentAsking>(lord);
    ++asking.wishes.change(realm.now());
    asking.lastTimes[fragment] = realm.now();
    const int64_t wish = realm.newId("fragmentWishes");
    realm.of<FragmentWish>(wish) = {.asker = lord, .fragment = fragment, .aid = aid, .time = realm.now()};
    postToChat(realm,
               {.chatChannel = chatChannel,
                .group = aid,
                .from = lord,
                .content = noticeOf(gChatSysMsgType::collect_torch_require,
                                    {{"reqUid", lord}, {"fragmentID", fragment}, {"indexID", wish}, {"mapID", map->treasureMapID}})});
    constexpr int64_t soonest = 40, latest = 300;
    if (!isSimulated(lord) && realm.roll(0, 1)) lordGrants.at(realm, realm.now() + realm.roll(soonest, latest), wish);
    realm.postTo(lord, MESSAGE_COLLECT_RANK_MESSAGE{CollectChange::requestHelp, fragment});
    realm.postTo(lord, MESSAGE_COLLECT_RANK_MESSAGE{CollectChange::notify});
    return gErrDef::Err_None;
}

bool isOpenWish(const Realm& realm, int64_t id) {
    const FragmentWish* wish = realm.find<FragmentWish>(id);
    return wish && !wish->giver;
}

ErrCode checkWish(const Realm& realm, Uid lord, int64_t id) {
    if (!isOpenWish(realm, id)) return treasureErrors::wishGranted;
    const FragmentWish& wish = realm.read<FragmentWish>(id);
    const bool hears = wish.aid ? allianceIdOf(realm, lord) == wish.aid : kingdomOf(realm, lord) == kingdomOf(realm, wish.asker);
    return hears && lord != wish.asker ? gErrDef::Err_None : gErrDef::ERR_NO_PERMISSION;
}

ErrCode grantWish(Realm& realm, Uid giver, int64_t id) {
    if (const ErrCode err = checkWish(realm, giver, id)) return err;
    if (const ErrCode err = checkAtHome(realm, giver)) return err;
    const auto [asker, fragment, aid, time, nobody] = realm.read<FragmentWish>(id);
    if (countOf(realm, giver, fragment) < 1) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    realm.of<FragmentWish>(id).giver = giver;
    spend(realm, giver, {{fragment, 1}});
    presents::receive(realm, asker, giver, {{fragment, 1}});
    realm.post(MESSAGE_CHAT_WISH_GRANTED{id});
    return gErrDef::Err_None;
}
