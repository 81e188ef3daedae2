#include "state/items/festive/pranks.h"

#include <chrono>
#include <set>

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "engine/input/touch.h"
#include "state/developer/cheats.h"
#include "state/items/festive/propCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"

const PrankItem* findPrankItem(ItemId id) {
    static const engine::Table<PrankItem> items("pranks");
    return items.find(id);
}

namespace {
constexpr size_t crowd = 5;  // from so many on it is a warning

/// Pranks that he hasn't seen yet.
struct PranksOnPlayer {
    static constexpr std::string_view name = "pranksOnPlayer";
    static constexpr size_t most = 100;
    std::vector<Uid> from;
    bool isAway = false;  // when one of them came
    KEPT(from, isAway)
};

/// Pranks of an absence are kept until he has looked at his city.
const LordEvent pranksAreSeen("pranksAreSeen", [](Realm& realm, Uid lord, int64_t) {
    const PranksOnPlayer pranks = realm.read<PranksOnPlayer>(lord);
    if (pranks.from.empty()) return;
    if (!pranks.isAway) realm.drop<PranksOnPlayer>(lord);
    MESSAGE_ITEM_PRANK_BACK news{.isAFK = pranks.isAway, .isShowWarning = pranks.from.size() >= crowd};
    for (const Uid from : pranks.from) news.fromData.push_back(cardOf(realm, from).nickName);
    realm.postTo(lord, std::move(news));
});
const AtLogin tellOfPranks("unseenPranks", [](Realm& realm) {
    if (realm.has<PranksOnPlayer>(realm.uid())) pranksAreSeen.at(realm, realm.present(), realm.uid());
});

ErrCode checkPrankOn(const Realm& realm, Uid by, Uid target, const PrankItem& item) {
    if (kingdomOf(realm, target) != kingdomOf(realm, by)) return gErrDef::Err_UID_NOT_LEGAL;
    if (target == by && !item.own) return gErrDef::Err_UID_NOT_LEGAL;
    return castleLevelOf(realm, target) < item.castle ? gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED : gErrDef::Err_None;
}

/// One item for each of them.
const ItemUseRule sendPranks(gItemEffectDef::ANIMATION, [](Realm& realm, ItemId id, int64_t count, const ItemUse& extra) -> ErrCode {
    const PrankItem* item = findPrankItem(id);
    const std::set<Uid> targets(extra.targets.begin(), extra.targets.end());
    if (!item || std::ssize(targets) != count || std::ssize(extra.targets) != count) return gErrDef::Err_ILLEGAL_PARAMS;
    if (item->most && count > item->most) return gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT;
    for (const Uid target : targets)
        if (const ErrCode err = checkPrankOn(realm, realm.uid(), target, *item)) return err;
    for (const Uid target : targets) playPrank(realm, realm.uid(), target);
    spendCopy(realm, realm.uid(), id, count, extra.time);
    return gErrDef::Err_None;
});

/// Every few days, now and then with friends; those of a long absence too. More often, each return would begin under spiders.
const LordEvent lordsPrank("lordsPrank", [](Realm& realm, Uid lord, int64_t) {
    const int64_t lords = realm.roll(1, 5) == 1 ? realm.roll(2, 8) : 1;
    const std::vector<Uid> kingdom = Circle::Kingdom(realm);
    std::set<Uid> friends;
    for (int64_t i = 0; i < lords; ++i) friends.insert(realm.dice().pick(kingdom));
    for (const Uid each : friends) playPrank(realm, each, lord);
    lordsPrank.at(realm, realm.now() + realm.roll(2 * span::day, 5 * span::day), lord);
});
const AtLogin beginPranks("pranks", [](Realm& realm) {
    if (!realm.isClockByHand() && !lordsPrank.when(realm, realm.uid())) lordsPrank.at(realm, realm.now() + 8 * span::hour, realm.uid());
});

/// In the last week of October.
bool isHalloween(int64_t time) {
    using namespace std::chrono;
    const year_month_day day{floor<days>(sys_seconds{seconds{time}})};
    return day.month() == October && unsigned(day.day()) >= 25;
}

/// The candy that lies in his bag on each of these days.
struct PumpkinCandy {
    static constexpr std::string_view name = "pumpkinCandy";
    Renewed<int, Period::Day> found;
    KEPT(found)
};
bool isCandyThere(const Realm& realm, Uid lord) {
    return isHalloween(realm.now()) && !realm.read<PumpkinCandy>(lord).found.at(realm.now());
}

const Cheat prankMe("prank", "[COUNT|NAME...] [away] [noNames] [warning]",
                    "so many lords, or players of these names, play a prank on the player; without any, they begin to do so every few days",
                    [](Realm& realm, std::vector<std::string> words) -> ErrCode {
                        if (words.empty()) return lordsPrank.at(realm, realm.now() + 1, realm.uid()), Cheat::done;
                        const std::vector<Uid> kingdom = Circle::Kingdom(realm);
                        MESSAGE_ITEM_PRANK_BACK news;
                        for (std::string& word : words) {
                            const int64_t count = std::atoll(word.c_str());
                            if (word == "away") news.isAFK = true;
                            else if (word == "noNames") news.noShowName = true;
                            else if (word == "warning") news.isShowWarning = true;
                            else if (count < 0 || count > int64_t(PranksOnPlayer::most)) return Cheat::misused;
                            else if (!count) news.fromData.push_back(std::move(word));
                            for (int64_t i = 0; i < count; ++i) news.fromData.push_back(cardOf(realm, realm.dice().pick(kingdom)).nickName);
                        }
                        realm.post(std::move(news));
                        return Cheat::done;
                    });
}  // namespace

size_t propCtrl::getUnseenPranks() const { return player<PranksOnPlayer>().from.size(); }
void propCtrl::pranksSeen() {
    Realm::running().perform("pranksSeen", [](Realm& realm) {
        realm.drop<PranksOnPlayer>(realm.uid());
        return gErrDef::Err_None;
    });
}

void propCtrl::getPumpkinCandy() {
    if (!isCandyThere(realm(), realm().uid())) return;
    request("getPumpkinCandy", {}, [](Realm& realm) -> ErrCode {
        constexpr ItemId candy = 827901;
        if (!isCandyThere(realm, realm.uid())) return gErrDef::Err_None;  // asked twice
        realm.player<PumpkinCandy>().found.change(realm.now()) = 1;
        gainShown(realm, realm.uid(), {{candy, 1}});
        return gErrDef::Err_None;
    });
}

/// Pranks that come together are seen together.
void playPrank(Realm& realm, Uid from, Uid on) {
    constexpr int64_t moment = 2;  // s
    if (!realm.hasAccount(on)) return;
    PranksOnPlayer& pranks = realm.of<PranksOnPlayer>(on);
    if (pranks.from.size() >= PranksOnPlayer::most) return;
    pranks.from.push_back(from);
    pranks.isAway |= on != realm.uid() || realm.now() + moment < realm.present() || !engine::input::isPlayerThere();
    if (!pranksAreSeen.when(realm, on)) pranksAreSeen.at(realm, realm.present() + moment, on);
}
