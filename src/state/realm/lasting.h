#pragma once
#include <optional>
#include <string>

#include "state/realm/realm.h"

/// He reads that what he had for a while is over, at the latest when he logs in again.
void tellOver(Realm& realm, Uid lord, const std::vector<std::string>& names);

/// What a lord has for a while, as boosts, looks or boxes: its time ends it, and he reads so. One for each part that keeps such things.
template <class Part>
struct Lasting {
    using FirstEnd = std::optional<int64_t> (*)(const Part& part);
    /// Ends all whose time is over, and names it, but for what has told him more already.
    using End = std::vector<std::string> (*)(Realm& realm, Uid lord);
    Lasting(std::string_view event, FirstEnd firstEnd, End end, std::source_location where = std::source_location::current()) {
        static const LordEvent ends(
            event, [end](Realm& realm, Uid lord, int64_t) { tellOver(realm, lord, end(realm, lord)); }, where);
        static const FirstEnd first = firstEnd;
        followPart(Part::name, [](Realm& realm, Uid lord) { ends.follow(realm, first(realm.read<Part>(lord)), lord); });
    }
};
