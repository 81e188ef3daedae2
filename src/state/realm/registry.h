#pragma once
#include <map>

#include "state/realm/realm.h"

/// What the features have added to the realm, each from its own folder.
struct RealmRegistry {
    template <class Handler>
    struct Entry {
        Handler handler;
        std::string file;
    };
    template <class Handler>
    using ByName = std::map<std::string, Entry<Handler>, std::less<>>;

    ByName<LordEvent::Handler> events;
    ByName<std::function<void(Realm&)>> logins;
    std::multimap<std::string_view, PartFollower> followers;
    std::vector<void (*)(Realm&)> followersOfAll;
    std::vector<std::string> clashes;  // names that two sources use; there is no log yet when they register
};
RealmRegistry& realmRegistry();
