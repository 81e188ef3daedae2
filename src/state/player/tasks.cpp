/*
 * Keeps how often a lord did each counted deed and which ids were rewarded to him. The counts grow
 * through countDeed.
 */
#include "state/player/tasks.h"

using engine::Value;

// Adds to what is already held without clearing it; of two entries for the same deed and subject
// the later one wins.
void Tasks::read(const Value& record) {
    for (const Value& deed : record["deeds"].items())
        deeds[{deed.value("deed", 0), deed.value("about", int64_t{0})}] = deed.value("count", int64_t{0});
    for (const Value& id : record["rewarded"].items()) rewarded.insert(id.whole().value_or(0));
}

Value Tasks::write() const {
    Value::List done, paid;
    for (const auto& [what, count] : deeds) done.push_back({{"deed", what.first}, {"about", what.second}, {"count", count}});
    for (const int64_t id : rewarded) paid.push_back(id);
    return {{"deeds", Value::list(std::move(done))}, {"rewarded", Value::list(std::move(paid))}};
}

// A pair not yet counted starts at 0.
void countDeed(Realm& realm, Uid lord, int deed, int64_t about, int64_t count) {
    realm.playerOf<Tasks>(lord).deeds[{deed, about}] += count;
}
