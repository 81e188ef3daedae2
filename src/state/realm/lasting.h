#pragma once
#include "state/realm/realm.h"

/// Something that a lord has for a while.
struct Temporary {
    std::string (*nameOf)(int64_t id);
    int64_t id = 0, ends = 0;   // which one, or how many
    int64_t lasts = 24 * 3600;  // in all; 0: he needn't hear before it ends
    int64_t warns = 4 * 3600;   // so long before, but not sooner than in its last third
};

/// What a lord has for a while, as boosts, looks or boxes: he reads that it ends while he can still use it, and then that it is over. One
/// for each part that keeps such things.
class Lasting {
public:
    /// Ends all whose time is over, and says which he reads of: not what has told him more already.
    using End = std::vector<Temporary> (*)(Realm& realm, Uid lord);
    template <class Part>
    Lasting(std::string_view event, std::vector<Temporary> (*all)(const Part& part), End end,
            std::source_location where = std::source_location::current())
        : Lasting(
              event, end, [all](const Realm& realm, Uid lord) { return all(realm.read<Part>(lord)); }, where) {
        followPart(Part::name, plan);
    }
    /// Whatever he has for a while.
    static std::vector<Temporary> allOf(const Realm& realm, Uid lord);

private:
    using Of = std::function<std::vector<Temporary>(const Realm& realm, Uid lord)>;
    Lasting(std::string_view event, End end, Of of, std::source_location where);
    static void plan(Realm& realm, Uid lord);

    LordEvent ends_;
    Of of_;
};
