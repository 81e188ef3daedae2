#include "state/realm/registry.h"

#include "state/realm/afterAnyChange.h"

namespace {
/// The same source may come again: a developer has reloaded it.
template <class Handler>
void add(RealmRegistry::ByName<Handler>& all, std::string_view name, Handler handler, std::source_location where) {
    const std::string file = where.file_name();
    const auto [place, isNew] = all.try_emplace(std::string(name), std::move(handler), file);
    if (!isNew && place->second.file != file)
        realmRegistry().clashes.push_back(place->second.file + " and " + file + " both use the name " + place->first);
}
}  // namespace

RealmRegistry& realmRegistry() {
    static RealmRegistry registry;
    return registry;
}

LordEvent::LordEvent(std::string_view name, Handler handler, std::source_location where) : name_(name) {
    add(realmRegistry().events, name, std::move(handler), where);
}

Event::Event(std::string_view name, Handler handler, std::source_location where)
    : event_(
          name, [handler = std::move(handler)](Realm& realm, Uid, int64_t subject) { handler(realm, subject); }, where) {}

AtLogin::AtLogin(std::string_view name, std::function<void(Realm&)> handler, std::source_location where) {
    add(realmRegistry().logins, name, std::move(handler), where);
}

void followPart(std::string_view part, PartFollower follower) { realmRegistry().followers.emplace(part, follower); }
AfterAnyChange::AfterAnyChange(void (*follower)(Realm&)) { realmRegistry().followersOfAll.push_back(follower); }
