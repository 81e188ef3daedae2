#pragma once
#include <functional>
#include <memory>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

#include "base/gameMessageManager.h"
#include "base/records/ids.h"
#include "state/realm/dice.h"
#include "state/realm/part.h"

/// The kingdom that plays the game server. In each step it runs the events that are due, then answers the requests in the order in which
/// they were sent. Each request, and all events of a step, are saved as one, before their messages go out.
class Realm {
public:
    struct Options {
        std::string folder = "realm";  // below the player's folder
        bool clockByHand = false;      // time passes with the engine's steps and by moveClock() only
        uint64_t seed = 1;             // of a new kingdom
    };
    enum class Opening {
        Opened,
        InUse,
        Newer,  // a later version has saved it
        Unreadable,
        NoRoom,  // it is damaged, and the disk too full to keep it aside
    };
    using Work = std::function<ErrCode(Realm&)>;

    static Realm& running();
    /// The same, for whoever only looks.
    static const Realm& seen() { return running(); }
    /// Opens the save, or founds a new kingdom. Whoever was logged in is so no more. A realm that didn't open is empty and saves nothing.
    Opening start(Options options);
    void stop();  // lets go of the save
    void step();

    // --- Who plays ---

    /// An unknown account gets a city of its own.
    void login(std::string_view account);
    void logout();
    Uid uid() const;                   // 0 = nobody is logged in
    std::vector<Uid> players() const;  // all who have an account
    bool hasAccount(Uid lord) const;

    // --- What it keeps: one row for each part (part.h) and owner, which is any id. A reference holds until its row is dropped. ---

    /// To change it; from now on the row exists. Ask anew in each request: what is changed through an older reference is not saved.
    template <class Part>
    Part& of(int64_t owner) {
        return *static_cast<Part*>(change(kindOfPart<Part>, owner));
    }
    /// Without a row: what the part holds at first.
    template <class Part>
    const Part& read(int64_t owner) const {
        return *static_cast<const Part*>(look(kindOfPart<Part>, owner));
    }
    template <class Part>
    bool has(int64_t owner) const {
        return exists(kindOfPart<Part>, owner);
    }
    /// Null without a row.
    template <class Part>
    const Part* find(int64_t owner) const {
        return has<Part>(owner) ? &read<Part>(owner) : nullptr;
    }
    /// Owners who have a row, in rising order.
    template <class Part>
    std::vector<int64_t> owners(int64_t least = INT64_MIN, int64_t most = INT64_MAX) const {
        return ownersOf(kindOfPart<Part>, least, most);
    }
    /// All that was saved, as text, for whoever looks for what should never be there.
    void forEachSaved(const std::function<void(std::string_view part, int64_t owner, std::string_view fields)>& visit) const;
    /// References to it stay good until the step ends.
    template <class Part>
    void drop(int64_t owner) {
        erase(kindOfPart<Part>, owner);
    }
    /// 1, 2, 3 and so on for each series, never twice.
    int64_t newId(std::string_view series);

    /// The owner of what there is only once.
    static constexpr int64_t wholeKingdom = 1;
    // Short for of() and, on a const realm, for read(): of whoever is logged in, and of the whole kingdom.
    template <class Part>
    Part& player() {
        return of<Part>(uid());
    }
    template <class Part>
    const Part& player() const {
        return read<Part>(uid());
    }
    template <class Part>
    Part& kingdom() {
        return of<Part>(wholeKingdom);
    }
    template <class Part>
    const Part& kingdom() const {
        return read<Part>(wholeKingdom);
    }

    // --- Requests and messages ---

    /// Every check before the first change: what answers with an error must have changed nothing.
    void request(std::string_view name, std::vector<int64_t> args, Work work);
    /// The same at once, for marks that need no answer, tests and tools; never from within a request or an event.
    ErrCode perform(std::string_view name, const Work& work);
    /// The running request was paid for with money: its answer waits until the disk itself has it.
    void forceToDisk();

    /// To the client, when the running request or event is saved.
    template <class M>
    void post(M message) {
        afterSaving([message = std::move(message)] { VeskDSendMessage(message); });
    }
    /// The same, if that lord is the one who is logged in.
    template <class M>
    void postTo(Uid lord, M message) {
        if (lord == uid()) post(std::move(message));
    }
    void afterSaving(std::function<void()> call);
    /// Rises whenever changes are taken back or another save is opened: an index that is kept beside the parts is then built anew.
    uint64_t generation() const;

    /// What a bad connection would do to a request.
    struct Mishap {
        std::string request;  // the next one of this name; empty: of any but reqCheat
        ErrCode refusal = 0;
        int64_t delay = 0;  // s; later requests overtake it
        bool isLost = false;
    };
    void befallNextRequest(Mishap mishap);

    // --- Chance: each request and event has dice of its own, from the seed, its name, its subject and how often it has rolled ---

    Dice& dice();
    int64_t roll(int64_t least, int64_t most) { return dice().roll(least, most); }
    /// For the rest of an event that acts for others.
    void useDiceOf(std::string_view name, int64_t subject);
    uint64_t seed() const;

    // --- Time, in seconds since 1970 ---

    /// Within an event: the time for which it was set.
    int64_t now() const;
    /// What the clock shows, also while the events of an absence are caught up.
    int64_t present() const;
    int64_t founded() const;  // when this kingdom began
    /// Events of a long absence are still to come. In a window they come in parts, so that it stays alive; requests wait for them.
    bool isCatchingUp() const;
    void moveClock(int64_t seconds);
    bool isClockByHand() const;

    /// Since the start.
    struct Statistics {
        int64_t transactions = 0, rowsWritten = 0, rowsRead = 0, events = 0;
    };
    Statistics statistics() const;

private:
    friend class LordEvent;
    struct Inside;

    Realm();
    ~Realm();
    void* change(const PartKind& kind, int64_t owner);
    const void* look(const PartKind& kind, int64_t owner) const;
    bool exists(const PartKind& kind, int64_t owner) const;
    std::vector<int64_t> ownersOf(const PartKind& kind, int64_t least, int64_t most) const;
    void erase(const PartKind& kind, int64_t owner);

    std::unique_ptr<Inside> inside_;
};

/// Stands in main(): whatever ends the client, the save is left as one whole file.
struct RealmEnd {
    ~RealmEnd() { Realm::running().stop(); }
};

// What a feature adds to the realm, as constants beside its rules. Events are saved by their names, and run in the order of their times,
// those of one second in the order in which they were set. The agenda rests while nobody is logged in.

/// Something that happens to one lord at a set time. If he has an account, it waits for his login.
class LordEvent {
public:
    using Handler = std::function<void(Realm& realm, Uid lord, int64_t subject)>;
    LordEvent(std::string_view name, Handler handler, std::source_location where = std::source_location::current());

    /// A second time for the same lord and subject moves it.
    void at(Realm& realm, int64_t time, Uid lord, int64_t subject = 0) const;
    void cancel(Realm& realm, Uid lord, int64_t subject = 0) const;
    /// For an AfterChange: sets it for that time, but not into the past; without a time cancels it.
    void follow(Realm& realm, std::optional<int64_t> time, Uid lord, int64_t subject = 0) const;
    /// Nothing when it is not set, as within its own handler.
    std::optional<int64_t> when(const Realm& realm, Uid lord, int64_t subject = 0) const;

private:
    std::string name_;
};

/// Something that happens at a set time, whoever is logged in.
class Event {
public:
    using Handler = std::function<void(Realm& realm, int64_t subject)>;
    Event(std::string_view name, Handler handler, std::source_location where = std::source_location::current());

    /// A second time for the same subject moves it.
    void at(Realm& realm, int64_t time, int64_t subject = 0) const { event_.at(realm, time, 0, subject); }
    void cancel(Realm& realm, int64_t subject = 0) const { event_.cancel(realm, 0, subject); }
    std::optional<int64_t> when(const Realm& realm, int64_t subject = 0) const { return event_.when(realm, 0, subject); }

private:
    LordEvent event_;
};

/// Runs in the first step after each login, before the events of the absence: the place to set an event for the first time. now() is still
/// the time when the absence began; what means the player who is back asks present().
struct AtLogin {
    AtLogin(std::string_view name, std::function<void(Realm& realm)> handler, std::source_location where = std::source_location::current());
};

using PartFollower = void (*)(Realm& realm, int64_t owner);
void followPart(std::string_view part, PartFollower follower);
/// Runs at the end of each request and event that took this part with of() or dropped it: an event follows what it depends on.
template <class Part>
struct AfterChange {
    explicit AfterChange(PartFollower follower) { followPart(Part::name, follower); }
};
