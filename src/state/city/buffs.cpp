#include "state/city/buffs.h"

#include <algorithm>

#include "base/calendar.h"
#include "base/constants/buffDef.h"
#include "base/lists.h"
#include "base/records/army.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/city/buffCtrl.h"
#include "state/descriptions/buffDesRead.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/lasting.h"
#include "state/realm/passingNews.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/marches/limits.h"

bool Buffs::Running::isLike(const Running& other) const {
    return std::tie(effectType, source, bid, iid) == std::tie(other.effectType, other.source, other.bid, other.iid);
}

const Buffs::Running* Buffs::find(int64_t effect, std::optional<int> source, int64_t bid, int64_t iid) const {
    return findIf(running, [&](const Running& buff) {
        return buff.effectType == effect && (!source || buff.source == *source) && buff.bid == bid && buff.iid == iid;
    });
}

namespace {
auto thoseLike(const Buffs::Running& buff) {
    return [&buff](const Buffs::Running& other) { return other.isLike(buff); };
}

void putInLine(std::vector<Buffs::Running>& waiting, const Buffs::Running& buff) {
    auto* equal = findIf(waiting, [&](const auto& other) { return other.isLike(buff) && other.effect == buff.effect; });
    if (!equal) waiting.push_back(buff);
    else equal->time += buff.time;
}

/// Its turn begins where that of the one before has ended, also during an absence. False: none waits.
bool startNextBuff(Realm& realm, const Buffs::Running& ended) {
    Buffs& buffs = realm.player<Buffs>();
    const auto like = std::ranges::partition(buffs.waiting, std::not_fn(thoseLike(ended)));
    if (like.empty()) return false;
    const auto next = std::ranges::max_element(like, {}, &Buff::effect);
    next->endTime = ended.endTime + next->time;
    buffs.running.push_back(*next);
    buffs.waiting.erase(next);
    realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_ADD{});
    return true;
}

template <class Ends>
std::vector<Buffs::Running> endThose(Realm& realm, Ends ends) {
    std::vector<Buffs::Running>& running = realm.player<Buffs>().running;
    std::vector<Buffs::Running> ended;
    std::ranges::copy_if(running, std::back_inserter(ended), ends);
    std::erase_if(running, ends);
    for (const Buffs::Running& buff : ended) {
        realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR{buff.buffid});
        if (buff.source == gBuffSource::NEWBIE) realm.post(MESSAGE_MAINCITYVIEW_NEWPLAYER_BUFF_END{});
    }
    if (!ended.empty()) realm.post(MESSAGE_MAINCITYVIEW_UPDATE_CITY_BUFF_VIEW{});
    return ended;
}
}  // namespace

void startBuff(Realm& realm, Buffs::Running buff) {
    Buffs& buffs = realm.player<Buffs>();
    auto* same = findIf(buffs.running, thoseLike(buff));
    buff.endTime = realm.now() + buff.time;
    if (!same) {
        buffs.running.push_back(buff);
    } else if (same->effect == buff.effect) {
        same->endTime += buff.time;
        same->time = same->endTime - realm.now();
    } else {
        if (same->effect < buff.effect) std::swap(*same, buff);
        buff.time = buff.endTime - realm.now();
        putInLine(buffs.waiting, buff);
    }
    realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_ADD{});
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_CITY_BUFF_VIEW{});
}

void endBuffs(Realm& realm, int64_t effect) {
    const auto isOne = [=](const Buffs::Running& buff) { return buff.effectType == effect; };
    endThose(realm, isOne);
    std::erase_if(realm.player<Buffs>().waiting, isOne);
}

/// Some are called otherwise than the value that they change: soldiers go on eating when the boost of their upkeep is over.
static std::string nameOfBoost(int64_t effect) {
    const std::string own = "buff_name_boost" + std::to_string(effect);
    return hasText(own) ? i18n(own) : buffDesRead::getTitleBase(effect).value_or("");
}
static const Lasting boosts(
    "buffEnds",
    +[](const Buffs& buffs) {
        std::vector<Temporary> boosts;
        for (const Buffs::Running& each : buffs.running) {
            const bool isToldElse = each.effectType == gBuffEffect::PEACE_SHIELD || findIf(buffs.waiting, thoseLike(each));
            boosts.push_back({nameOfBoost, each.effectType, each.endTime, isToldElse ? 0 : each.time});
        }
        return boosts;
    },
    [](Realm& realm, Uid lord) {
        std::vector<Temporary> over;
        for (const Buffs::Running& ended :
             endThose(realm, [now = realm.now()](const Buffs::Running& buff) { return buff.endTime <= now; })) {
            if (startNextBuff(realm, ended)) continue;
            if (ended.effectType != gBuffEffect::PEACE_SHIELD) over.push_back({nameOfBoost, ended.effectType});
            else if (!isSafe(realm, lord)) tellInPassing(realm, lord, "map_text_shieldOver");
        }
        return over;
    });
/// He reads it while there is time for another one, unless nobody could attack him anyway.
static const LordEvent shieldFades("shieldFades", [](Realm& realm, Uid lord, int64_t) {
    const int64_t ends = shieldEndOf(realm, lord);
    if (ends && !isNewLord(realm, lord)) tellInPassing(realm, lord, "map_text_shieldFades", {{"time", dateText("%H:%M", ends)}}, 1, ends);
});
static const AfterChange<Buffs> buffsChange([](Realm& realm, Uid lord) {
    constexpr int64_t toldBefore = 4 * span::hour;
    if (const int64_t tells = shieldEndOf(realm, lord) - toldBefore; tells > realm.now()) shieldFades.at(realm, tells, lord);
});
