#include "state/city/buffs.h"

#include <algorithm>

#include "app/constdef/buffDef.h"
#include "state/city/buffCtrl.h"

using engine::Value;

void Buffs::read(const Value& record) {
    for (const Value& saved : record.items()) {
        Running buff;
        buff.effectType = saved.value("effect", int64_t{0});
        buff.effect = saved.value("value", 1.0);
        buff.time = saved.value("time", int64_t{0});
        buff.endTime = saved.value("ends", int64_t{0});
        buff.buffid = saved.value("id", int64_t{0});
        buff.source = saved.value("source", 0);
        buff.bid = saved.value("bid", int64_t{0});
        buff.iid = saved.value("iid", int64_t{0});
        running.push_back(buff);
    }
}

Value Buffs::write() const {
    std::vector<Value> record;
    for (const Running& buff : running)
        record.push_back({{"effect", buff.effectType},
                          {"value", buff.effect},
                          {"time", buff.time},
                          {"ends", buff.endTime},
                          {"id", buff.buffid},
                          {"source", buff.source},
                          {"bid", buff.bid},
                          {"iid", buff.iid}});
    return Value::list(std::move(record));
}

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
    std::erase_if(realm.player<Buffs>().running, [&](const Buffs::Running& buff) {
        if (!ends(buff)) return false;
        realm.post(MESSAGE_MAINCITYVIEW_CITYBUFF_DISAPPEAR{buff.buffid});
        if (buff.source == gBuffSource::NEWBIE) realm.post(MESSAGE_MAINCITYVIEW_NEWPLAYER_BUFF_END{});
        return true;
    });
}
}  // namespace

void endBuffs(Realm& realm, int64_t effect) {
    endThose(realm, [=](const Buffs::Running& buff) { return buff.effectType == effect; });
}
void expireBuffs(Realm& realm, int64_t time) {
    endThose(realm, [=](const Buffs::Running& buff) { return buff.endTime <= time; });
}

int64_t nextBuffEnd(Realm& realm) {
    int64_t next = std::numeric_limits<int64_t>::max();
    for (const Buffs::Running& buff : realm.player<Buffs>().running) next = std::min(next, buff.endTime);
    return next;
}
