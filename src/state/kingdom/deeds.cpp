#include "state/kingdom/deeds.h"

#include "state/kingdom/lords.h"

namespace {
struct Deeds {
    static constexpr std::string_view name = "deeds";
    std::map<std::string, std::map<int64_t, int64_t>> counts;  // by kind, and by what it was about
    KEPT(counts)
};

struct Listener {
    Deed deed;  // without a name: all
    DeedListener::Hear hear;
};
std::vector<Listener>& listeners() {
    static std::vector<Listener> all;
    return all;
}
}  // namespace

DeedListener::DeedListener(Deed deed, Hear hear) { listeners().push_back({deed, hear}); }

void countDeed(Realm& realm, Uid lord, Deed deed, int64_t about, int64_t count) {
    if (count <= 0) return;
    if (!isSimulated(lord)) realm.of<Deeds>(lord).counts[std::string(deed.name)][about] += count;
    for (const Listener& listener : listeners())
        if (listener.deed.name.empty() || listener.deed == deed) listener.hear(realm, {lord, deed, about, count});
}

int64_t deedCount(const Realm& realm, Uid lord, Deed deed, std::optional<int64_t> about) {
    const auto& counts = realm.read<Deeds>(lord).counts;
    const auto ofKind = counts.find(std::string(deed.name));
    if (ofKind == counts.end()) return 0;
    int64_t sum = 0;
    for (const auto& [subject, count] : ofKind->second)
        if (!about || about == subject) sum += count;
    return sum;
}
