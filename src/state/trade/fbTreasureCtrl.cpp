#include "state/trade/fbTreasureCtrl.h"

#include <sstream>

#include "base/constants/errDef.h"
#include "engine/store/table.h"
#include "state/city/grownHarvest.h"
#include "state/developer/cheats.h"
#include "state/items/backpackCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/answers.h"

namespace gDeed {
constexpr Deed FRIEND_CHEST{"friendChest"};  // the level of a chest that he opened
}

namespace {
constexpr int64_t coolsFor = 8 * span::hour, friendsComeWithin = 10 * span::minute;
constexpr size_t friendCount = 40, playingFriends = 6, friendsOnAPage = 15, historyKept = 50;

struct ChestLevel {
    int64_t level = 0;
    std::vector<std::pair<int64_t, int64_t>> rewards;
    COLUMNS(level, rewards)
    std::vector<ItemStack> goods() const {
        std::vector<ItemStack> goods;
        for (const auto& [id, count] : rewards) goods.push_back({id, count});
        return goods;
    }
};
const engine::Table<ChestLevel> chestLevels("friendChests");

struct FriendTreasure {
    static constexpr std::string_view name = "friendTreasure";
    struct Help {
        Uid lord = 0;
        int64_t time = 0;
        KEPT(lord, time)
    };
    int network = friendNetwork::NotLoggedIn;
    int64_t level = 1, coolsUntil = 0;
    std::set<Uid> called, helpers;               // for this chest
    std::vector<Help> history;                   // the latest last
    Renewed<std::set<Uid>, Period::Day> helped;  // by the player
    KEPT(network, level, coolsUntil, called, helpers, history, helped)
};

/// The same lords whenever they are asked for; the first of them play.
std::vector<Uid> friendsOf(const Realm& realm, Uid lord) {
    std::vector<Uid> all = lordsOf(realm);
    std::erase_if(all, [](Uid each) { return !isSimulated(each); });
    Dice dice(realm.seed(), "friends", lord);
    std::vector<Uid> friends;
    while (friends.size() < std::min(friendCount, all.size()))
        if (const Uid next = dice.pick(all); !std::ranges::count(friends, next)) friends.push_back(next);
    return friends;
}
bool isPlayingFriend(const Realm& realm, Uid lord, Uid other) {
    const std::vector<Uid> friends = friendsOf(realm, lord);
    return size_t(std::ranges::find(friends, other) - friends.begin()) < playingFriends;
}

FriendChest chestOf(const Realm& realm, Uid lord) {
    const FriendTreasure& treasure = realm.read<FriendTreasure>(lord);
    const auto& helped = treasure.helped.at(realm.now());
    FriendChest chest{.cur = int(treasure.helpers.size()), .total = fbTreasureCtrl::helpsNeeded, .lv = int(treasure.level)};
    chest.cdTime = std::max<int64_t>(0, treasure.coolsUntil - realm.now());
    chest.state = chest.cdTime ? 2 : chest.cur >= chest.total ? 1 : 0;
    chest.help.assign(helped.begin(), helped.end());
    for (const auto& [helper, time] : treasure.history) chest.history.push_back({time, cardOf(realm, helper).nickName});
    return chest;
}

void tellChest(Realm& realm, Uid lord, std::optional<std::vector<ItemStack>> reward = {}) {
    realm.postTo(lord, MESSAGE_FACEBOOK_FLAGBACK_REFRESHVIEWDATA{chestOf(realm, lord), std::move(reward)});
}
ErrCode tellRefusal(Realm& realm, ErrCode err) {
    realm.post(MESSAGE_FACEBOOK_FLAGBACK_TREASUREERROR{err});
    return toldByItsScreen(err);
}

/// Each friend can be helped again.
const Turn newDayOfHelp(Period::Day, [](Realm& realm) { tellChest(realm, realm.uid()); });
const LordEvent chestHasCooled("chestHasCooled", [](Realm& realm, Uid lord, int64_t) { tellChest(realm, lord); });

ErrCode openChest(Realm& realm, Uid lord) {
    if (chestOf(realm, lord).state != 1) return tellRefusal(realm, gErrDef::Err_FB_TREASURE_STATUS_ERROR);
    if (isBagFull(realm, lord)) return tellRefusal(realm, gErrDef::Err_BACKPACK_IS_FULL);
    FriendTreasure& treasure = realm.of<FriendTreasure>(lord);
    const std::vector<ItemStack> reward = grownReward(realm, lord, chestLevels.at(treasure.level).goods(), smallCastle);
    gainShown(realm, lord, reward);
    countDeed(realm, lord, gDeed::FRIEND_CHEST, treasure.level);
    treasure.level = std::min<int64_t>(treasure.level + 1, std::ssize(chestLevels.rows()));
    treasure.coolsUntil = realm.now() + coolsFor;
    chestHasCooled.at(realm, treasure.coolsUntil, lord);
    treasure.helpers.clear();
    treasure.called.clear();
    tellChest(realm, lord, reward);
    return gErrDef::Err_None;
}

ErrCode helpFriend(Realm& realm, Uid lord, Uid other) {
    if (!isPlayingFriend(realm, lord, other)) return tellRefusal(realm, gErrDef::Err_FB_TREASURE_QAMRID_ERROR);
    if (realm.read<FriendTreasure>(lord).helped.at(realm.now()).contains(other)) return tellRefusal(realm, gErrDef::Err_FB_TREASURE_HELPED);
    realm.of<FriendTreasure>(lord).helped.change(realm.now()).insert(other);
    tellChest(realm, lord);
    return gErrDef::Err_None;
}

void receiveHelp(Realm& realm, Uid lord, Uid helper) {
    FriendTreasure& treasure = realm.of<FriendTreasure>(lord);
    if (treasure.helpers.size() >= size_t(fbTreasureCtrl::helpsNeeded) || !treasure.helpers.insert(helper).second) return;
    if (treasure.history.size() >= historyKept) treasure.history.erase(treasure.history.begin());
    treasure.history.push_back({helper, realm.now()});
    tellChest(realm, lord);
}
const LordEvent friendHelps("friendHelps", receiveHelp);

const Cheat networkCheat("friendsNetwork", "STATE", "the friends' network: 1 connected, 2 no account bound, 3 not logged in, 4 failed",
                         [](Realm& realm, int state) -> ErrCode {
                             if (state < friendNetwork::Connected || state > friendNetwork::Failed) return Cheat::misused;
                             realm.player<FriendTreasure>().network = state;
                             realm.post(MESSAGE_FACEBOOK_FLAGBACK_TREASUREREAUTHORIZE{});
                             return Cheat::done;
                         });
const Cheat helpCheat("friendHelps", "COUNT", "so many friends help with your chest now", [](Realm& realm, int count) -> ErrCode {
    if (count < 1) return Cheat::misused;
    for (const Uid helper : friendsOf(realm, realm.uid()))
        if (!realm.player<FriendTreasure>().helpers.contains(helper) && count-- > 0) receiveHelp(realm, realm.uid(), helper);
    return Cheat::done;
});
}  // namespace

FriendChest fbTreasureCtrl::getData() const { return chestOf(realm(), realm().uid()); }

void fbTreasureCtrl::sendOpenPage() {
    request("openFriendTreasure", {}, [](Realm& realm) {
        realm.post(MESSAGE_FACEBOOK_FLAGBACK_OPENVIEWDATA{chestOf(realm, realm.uid())});
        return gErrDef::Err_None;
    });
}
void fbTreasureCtrl::sendGetReward() {
    request("openFriendChest", {}, [](Realm& realm) { return openChest(realm, realm.uid()); });
}
void fbTreasureCtrl::sendHelp(Uid uid) {
    request("helpFriend", {uid}, [=](Realm& realm) { return helpFriend(realm, realm.uid(), uid); });
}

// --- The network

friendNetwork::State friendNetwork::stateOf(const Realm& realm) { return State(realm.player<FriendTreasure>().network); }

static SocialFriend asFriend(const Realm& realm, Uid lord, bool plays) {
    return {std::to_string(lord), cardOf(realm, lord).nickName, "", plays ? lord : 0};
}

SocialFriends friendNetwork::joinedFriends(const Realm& realm) {
    SocialFriends joined{.flag = stateOf(realm)};
    const std::vector<Uid> friends = friendsOf(realm, realm.uid());
    for (size_t place = 0; joined.flag == Connected && place < std::min(playingFriends, friends.size()); ++place)
        joined.friendList.push_back(asFriend(realm, friends[place], true));
    return joined;
}

SocialFriends friendNetwork::friendsPage(const Realm& realm, int page) {
    const std::vector<Uid> friends = friendsOf(realm, realm.uid());
    const size_t first = size_t(page) * friendsOnAPage;
    if (first >= friends.size()) return {};
    SocialFriends listed{.flag = stateOf(realm)};
    for (size_t place = first; place < std::min(first + friendsOnAPage, friends.size()); ++place)
        listed.friendList.push_back(asFriend(realm, friends[place], place < playingFriends));
    return listed;
}

void friendNetwork::connect() {
    Realm::running().request("connectFriends", {}, [](Realm& realm) {
        realm.player<FriendTreasure>().network = Connected;
        realm.post(MESSAGE_FACEBOOK_FLAGBACK_TREASUREREAUTHORIZE{});
        return gErrDef::Err_None;
    });
}

void friendNetwork::callForHelp(std::string_view ids) {
    Realm::running().request("callFriends", {}, [ids = std::string(ids)](Realm& realm) {
        const std::vector<Uid> friends = friendsOf(realm, realm.uid());
        std::istringstream words(ids);
        for (std::string id; std::getline(words, id, ',');) {
            const Uid called = std::strtoll(id.c_str(), nullptr, 10);
            if (!std::ranges::count(friends, called) || !realm.player<FriendTreasure>().called.insert(called).second) continue;
            friendHelps.at(realm, realm.now() + realm.roll(span::minute / 2, friendsComeWithin), realm.uid(), called);
        }
        return gErrDef::Err_None;
    });
}
