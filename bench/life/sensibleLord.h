#pragma once
#include "base/records/city.h"
#include "state/guide/newPlayerTaskRead.h"
#include "state/realm/realm.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marchRecord.h"

/// Plays for whoever is logged in, as a sensible lord without money does: he follows the tasks of his chapter, saves for his castle's next
/// level, and lets what that can spare do the rest. He asks what the screens ask, and cheats nowhere.
/// A follower does what the tasks say and no more, as many newcomers do.
class SensibleLord {
public:
    /// One who doesn't heal leaves his wounded lying.
    explicit SensibleLord(bool heals, bool isFollower = false) : heals_(heals), isFollower_(isFollower) {}
    /// He looks after everything so many times, with a pause after each.
    void visit(int looks, int64_t pause);
    void rest(int64_t seconds);
    /// Of all buildings of a kind, in an hour.
    double yieldOf(int64_t bid) const;

private:
    using Goods = std::vector<ItemStack>;
    struct Work {
        int64_t bid = 0, site = 0;
        bool isNew = false;
        Requirement needs;
    };

    void lookAround();
    /// Whether the realm has accepted it.
    bool act(const Realm::Work& work) { return realm_.perform("sensibleLord", work) == 0; }
    /// Answers what the controllers were asked for.
    void await() { realm_.step(); }

    // His purse
    void unpack(ItemId id, int64_t wanted = std::numeric_limits<int64_t>::max());
    bool unpackFor(const Goods& costs);
    int64_t spareOf(ItemId id) const;
    bool canSpare(const Goods& costs) const;
    ItemId scarcestResource() const;
    static double worthOf(const Goods& goods);
    void trade();

    // His city
    void harvest();
    void takePresents();
    void build();
    bool begin(const Work& work);
    void buyTools(const Requirement& needs);
    const struct City& city() const;
    std::optional<Work> wayTo(int64_t bid) const;
    std::optional<Work> wayToAnother(int64_t bid) const;
    std::optional<Work> wayToSeveral(int64_t bid, int64_t level) const;
    std::vector<Work> possibleWorks() const;
    void addStars();
    void research();
    void train();
    void heal();
    void hurry(int64_t queue);

    // The tasks of his chapter
    std::vector<newPlayerTaskRead::Task> tasksLeft() const;
    bool isAsked(std::string_view ask, int64_t about = 0) const;
    std::optional<Work> wayToNext() const;
    void doTasks();
    void fightInArena();
    void buyCastle();

    void doTask(const newPlayerTaskRead::Task& task);  // in the simplest way
    void buyFromMerchant();
    void openFriendsChest();
    void promoteSomebody();
    void visitAlly(MarchOrder order);

    // Outside his walls
    void hunt();
    void gather();
    int idleMarches() const;
    bool send(int purpose, const ObjectTest& isGoal, double share);
    void joinAlliance();
    void serveAlliance();
    void mobilize();

    Realm& realm_ = Realm::running();
    const Uid me_ = realm_.uid();
    const bool heals_, isFollower_;
    std::map<ItemId, int64_t> saved_;  // for the castle's next level
};
