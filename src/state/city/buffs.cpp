#include "state/city/buffs.h"

#include <algorithm>

#include "app/constdef/buffDef.h"
#include "state/city/buffCtrl.h"

const Buffs::Running* Buffs::find(int64_t effect, std::optional<int> source, int64_t bid, int64_t iid) const {
    const auto found = std::ranges::find_if(running, [&](const Running& buff) {
        return buff.effectType == effect && (!source || buff.source == *source) && buff.bid == bid && buff.iid == iid;
    });
    return found == running.end() ? nullptr : &*found;
}

void startBuff(Realm& realm, Buffs::Running buff) {
    auto& running = realm.player<Buffs>().running;
    const auto same = std::ranges::find_if(running, [&](const Buffs::Running& other) {
        return other.effectType == buff.effectType && other.source == buff.source && other.bid == buff.bid && other.iid == buff.iid;
    });
    if (same == running.end()) {
        buff.endTime = realm.now() + buff.time;
        running.push_back(buff);
    } else {
        same->effect = std::max(same->effect, buff.effect);
        same->endTime += buff.time;
        same->time = same->endTime - realm.now();
    }
    realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_ADD{});
    realm.post(MESSAGE_MAINCITYVIEW_UPDATE_CITY_BUFF_VIEW{});
}

namespace {
template <class Ends>
void endThose(Realm& realm, Ends ends) {
    const auto ended = std::erase_if(realm.player<Buffs>().running, [&](const Buffs::Running& buff) {
        if (!ends(buff)) return false;
        realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR{buff.buffid});
        if (buff.source == gBuffSource::NEWBIE) realm.post(MESSAGE_MAINCITYVIEW_NEWPLAYER_BUFF_END{});
        return true;
    });
    if (ended) realm.post(MESSAGE_MAINCITYVIEW_UPDATE_CITY_BUFF_VIEW{});
}
}  // namespace

void endBuffs(Realm& realm, int64_t effect) {
    endThose(realm, [=](const Buffs::Running& buff) { return buff.effectType == effect; });
}

static const LordEvent buffEnds("buffEnds", [](Realm& realm, Uid, int64_t) {
    endThose(realm, [now = realm.now()](const Buffs::Running& buff) { return buff.endTime <= now; });
});
static const AfterChange<Buffs> planBuffEnd([](Realm& realm, Uid lord) {
    const auto& running = realm.read<Buffs>(lord).running;
    if (running.empty()) buffEnds.cancel(realm, lord);
    else buffEnds.follow(realm, std::ranges::min(running, {}, &Buff::endTime).endTime, lord);
});
