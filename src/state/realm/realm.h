#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "app/common/core/gameMessageManager.h"
#include "app/records/ids.h"
#include "engine/object/value.h"

/// What the realm keeps of one player, or of the kingdom: parts such as the bag, each read when it is first asked for. A part has
///     static constexpr std::string_view name = "bag";
///     void read(const engine::Value& record);    // from the save, else from res/realm/
///     engine::Value write() const;
class RealmRecord {
public:
    enum Start { Founded, Empty };  // what a part holds that was never saved: the content of res/realm/, or nothing
    explicit RealmRecord(engine::Value saved = {}, Start start = Founded) : saved_(std::move(saved)), start_(start) {}
    template <class Part>
    Part& part() {
        return *static_cast<Part*>(find(Part::name, [](const engine::Value& record) {
            auto made = std::make_shared<Part>();
            made->read(record);
            return Held{made, [](const void* part) { return static_cast<const Part*>(part)->write(); }};
        }));
    }
    engine::Value write() const;

private:
    struct Held {
        std::shared_ptr<void> part;
        engine::Value (*write)(const void* part);
    };
    void* find(std::string_view name, Held (*read)(const engine::Value& record));
    engine::Value saved_;
    Start start_;
    std::unordered_map<std::string_view, Held> parts_;
};

/// The kingdom that plays the game server. It answers requests in the next step, in the order in which they were sent, obeys its
/// own clock, and is saved at the end of every step that accepted one.
class Realm {
public:
    struct Options {
        std::string folder = "realm";  // below the player's folder
        bool clockByHand = false;      // time passes with the engine's steps and by moveClock() only
    };
    using Work = std::function<ErrCode(Realm&)>;

    static Realm& running();
    /// Reads the save, or founds a new kingdom. Whoever was logged in is so no more.
    void start(Options options);

    /// An unknown account gets a city of its own.
    void login(std::string_view account);
    void logout() { player_ = 0; }
    Uid uid() const { return player_; }  // 0 = nobody is logged in
    std::vector<Uid> players() const;

    template <class Part>
    Part& player() {
        return record(player_).part<Part>();
    }
    template <class Part>
    Part& playerOf(Uid uid) {
        return record(uid).part<Part>();
    }
    template <class Part>
    Part& kingdom() {
        return kingdom_.part<Part>();
    }

    /// Every check before the first change: what answers with an error must have changed nothing.
    void request(std::string_view name, std::vector<int64_t> args, Work work);
    /// To the client, when the running request is done.
    template <class M>
    void post(M message) {
        posts_.push_back([message = std::move(message)] { VeskDSendMessage(message); });
    }

    int64_t now() const;
    void moveClock(int64_t seconds) { moved_ += seconds; }
    /// Runs in the first step of each new second, also after a jump: ends what has run out. It must stand a jump over several ends.
    using Rule = void (*)(Realm& realm, int64_t now);
    static void addRule(Rule rule);

    void step();
    bool save();

private:
    struct Request {
        std::string name;
        std::vector<int64_t> args;
        Work work;
    };
    RealmRecord& record(Uid uid);
    void deliver();
    void load();

    Options options_;
    RealmRecord kingdom_, nobody_{{}, RealmRecord::Empty};
    std::map<Uid, RealmRecord> players_;
    std::map<std::string, Uid, std::less<>> accounts_;
    Uid player_ = 0;
    std::deque<Request> requests_;
    std::vector<std::function<void()>> posts_;
    int64_t moved_ = 0, founded_ = 0, lastSecond_ = 0;
    uint64_t firstStep_ = 0;
    bool changed_ = false;
};

struct RealmRule {
    explicit RealmRule(Realm::Rule rule) { Realm::addRule(rule); }
};
