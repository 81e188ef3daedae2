#pragma once
#include <chrono>
#include <map>
#include <string_view>
#include <vector>

#include "state/realm/realm.h"

/// Simulated lords whom the player can see. A feature names a circle of its own, such as his war's, by a function like these.
namespace Circle {
std::vector<Uid> Allies(const Realm& realm);      // of his alliance
std::vector<Uid> Neighbours(const Realm& realm);  // within 20 tiles of his city
std::vector<Uid> Kingdom(const Realm& realm);
std::vector<Uid> Unallied(const Realm& realm);  // of his kingdom
}  // namespace Circle

/// Makes lords act, by the same function that the player's request calls:
///
///     const Habit donating("donateToBeast", {.who = Circle::Allies, .every = 5min},
///                          [](Realm& realm, Uid lord) { donateToBeast(realm, lord, realm.roll(1, 3)); });
///
/// Only the last two hours of an absence are played, and only the last sixty turns of a quick habit. In scripts and tests it rests until
/// `habits NAME` or `habits all` wakes it.
class Habit {
public:
    struct Rhythm {
        std::vector<Uid> (*who)(const Realm& realm);
        /// While the player is there, ONE lord of the circle takes a turn about so often, however large it is: one who is online, else one
        /// who was today.
        std::chrono::seconds every;
        /// It rests once nobody has been at the open game for two hours: he loses no more than if he had closed it.
        bool harmsHim = false;
    };
    using Act = void (*)(Realm& realm, Uid lord);
    Habit(std::string_view name, Rhythm rhythm, Act act);
    Habit(const Habit&) = delete;

    static const std::map<std::string_view, const Habit*>& all();  // by name
    void wake(Realm& realm) const;
    void rest(Realm& realm) const;
    bool isAwake(const Realm& realm) const { return turn_.when(realm, realm.uid()).has_value(); }

private:
    void takeTurn(Realm& realm) const;

    Rhythm rhythm_;
    Act act_;
    LordEvent turn_;  // the player's, whose circle it is
};
using namespace std::chrono_literals;
