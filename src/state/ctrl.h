#pragma once
#include <typeindex>

#include "state/realm/realm.h"

/// Base of all controllers: what the client asks about the player, and asks of the server. They keep no copy of what the realm knows.
class Ctrl {
public:
    virtual ~Ctrl() = default;

protected:
    /// All that a query may use.
    static const Realm& realm() { return Realm::seen(); }
    template <class Part>
    static const Part& read(int64_t owner) {
        return realm().read<Part>(owner);
    }
    template <class Part>
    static const Part& player() {
        return realm().player<Part>();
    }
    template <class Part>
    static const Part& kingdom() {
        return realm().kingdom<Part>();
    }
    /// `work` runs on the realm's side, in the next step: it captures values only.
    void request(std::string_view name, std::vector<int64_t> args, Realm::Work work) {
        Realm::running().request(name, std::move(args), std::move(work));
    }
};

Ctrl& controllerOf(std::type_index type, std::unique_ptr<Ctrl> (*make)());
void forgetControllers();  // with all that they remember: another player logs in

/// The one controller of that class. Before the login it is empty and refuses everything.
template <class C>
C& VeskDGetCtrl() {
    return static_cast<C&>(controllerOf(typeid(C), []() -> std::unique_ptr<Ctrl> { return std::make_unique<C>(); }));
}
