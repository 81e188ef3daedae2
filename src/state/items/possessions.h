#pragma once
#include <set>

#include "base/records/items.h"
#include "state/realm/realm.h"

/// The items that a player has.
class Bag {
public:
    static constexpr std::string_view name = "bag";

    int64_t count(ItemId id, int64_t ends = 0) const;  // with `ends` only of the copies that end then
    const std::vector<BagItem>& cells() const { return cells_; }
    void give(ItemId id, int64_t count);
    /// One that lasts until then. No two copies of an item end in the same second, so its end names a copy: some last a little longer.
    void giveCopy(ItemId id, int64_t ends);
    /// The copy that ends then is in use from now on, until that time. Gives its new end.
    int64_t useCopy(ItemId id, int64_t ends, int64_t until);
    void take(ItemId id, int64_t count, int64_t ends = 0);  // copies that end first go first; never more than there are
    std::set<ItemId> removeEnded(int64_t now);
    KEPT(cells_)

private:
    int64_t freeEnd(ItemId id, int64_t ends) const;
    std::vector<BagItem> cells_;
};

/// What came into the bag.
struct BagHistory {
    static constexpr std::string_view name = "bagHistory";

    std::map<ItemId, int64_t> gained;  // in all
    std::set<ItemId> unseen;           // came since the player last looked
    KEPT(gained, unseen)
};

/// What an amount is kept with: protected resources and super-VIP points join the plain ones.
ItemId stockOf(ItemId id);

/// Amounts of everything that is no item: resources, gold, points.
class Holdings {
public:
    static constexpr std::string_view name = "holdings";

    int64_t count(ItemId id) const;
    void add(ItemId id, int64_t count);
    const std::map<ItemId, int64_t>& amounts() const { return amounts_; }
    KEPT(amounts_)

private:
    std::map<ItemId, int64_t> amounts_;
};

// Whatever an id stands for, of the lord who is named. A change of the player's posts what the screens refresh on.
int64_t countOf(const Realm& realm, Uid lord, ItemId id);
void gain(Realm& realm, Uid lord, const std::vector<ItemStack>& gained, int64_t times = 1);
void spend(Realm& realm, Uid lord, const std::vector<ItemStack>& spent, int64_t times = 1);
/// The same for what an item gave: it flies before the player's eyes. MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS.
void gainShown(Realm& realm, Uid lord, const std::vector<ItemStack>& gained, int64_t times = 1);
/// So much of what was paid comes back, of each thing rounded down.
void refund(Realm& realm, Uid lord, std::vector<ItemStack> paid, double share);
/// What the player has, for screens and queries.
int64_t ownCount(ItemId id);
/// Takes from an item whose copies last for a while the one that ends then; 0: any.
void spendCopy(Realm& realm, Uid lord, ItemId id, int64_t count, int64_t ends);
/// Bag::useCopy, told to the player.
int64_t putCopyToUse(Realm& realm, Uid lord, ItemId id, int64_t ends, int64_t until);

/// What using an item of a gItemEffectDef does, where it is more than giving something. The item is taken when the answer is Err_None.
struct ItemUseRule {
    using Use = ErrCode (*)(Realm& realm, ItemId id, int64_t count);
    /// Where it matters which copy it is, what was chosen or for whom. Such a rule itself takes what it uses up.
    using UseChosen = ErrCode (*)(Realm& realm, ItemId id, int64_t count, const ItemUse& how);
    ItemUseRule(int effect, Use use);
    ItemUseRule(int effect, UseChosen use);
};
ItemUseRule::Use itemUseOf(int effect);              // null: the item gives what the table says
ItemUseRule::UseChosen chosenItemUseOf(int effect);  // null: it has no such rule
bool isUsedAlone(ItemId id);                         // false: nothing would come of it, as of a speed-up without a work to shorten

/// Says why more of something would be of no use to a lord, as of tokens that pay nowhere.
struct UselessRule {
    using Why = ErrCode (*)(const Realm& realm, Uid lord, ItemId id);
    explicit UselessRule(Why why);
};
/// Says how many more of something he needs, as of a look that he may have for ever: one; and why none, once he has them.
struct NeededRule {
    using HowMany = std::optional<int64_t> (*)(const Realm& realm, Uid lord, ItemId id);  // none: there is no end to it
    NeededRule(HowMany howMany, ErrCode whyNone);
};
/// Points that lead to levels: of no use beyond what the highest one takes.
struct LevelPoints {
    LevelPoints(ItemId points, int64_t (*ofHighestLevel)());
};
/// Says why using a thing would do nothing now, though it may be worth having.
struct IdleRule {
    explicit IdleRule(UselessRule::Why why);
};

/// How many more of something are of use to a lord, and why none. A thing is of as much use as what it gives or merges into.
struct Usefulness {
    int64_t most = std::numeric_limits<int64_t>::max();
    ErrCode whyNone = 0;
};
Usefulness usefulnessOf(const Realm& realm, Uid lord, ItemId id);
/// How often he has a use for what comes together: one useful thing is enough.
Usefulness usefulnessOf(const Realm& realm, Uid lord, const std::vector<ItemStack>& gained);
/// Asked before anything is paid for it. Err_None: it is of use, also the last of so many times.
ErrCode whyUseless(const Realm& realm, Uid lord, const std::vector<ItemStack>& gained, int64_t times = 1);
inline ErrCode whyUseless(const Realm& realm, Uid lord, ItemId id) { return whyUseless(realm, lord, {{id, 1}}); }
/// Asked before it is used, or bought to be used at once.
ErrCode whyIdle(const Realm& realm, Uid lord, ItemId id);

/// Why an item is useless, beside the reasons that features have of their own.
namespace itemErrors {
inline constexpr ErrCode heroServes = 92501, highestLevel = 92502, vipBeginsLater = 92503, artifactHeld = 92504, scoutsAreDeceived = 92505,
                         nobodyAttacksYet = 92507, protectedAnyway = 92508, nothingRuns = 92509, wallIsWhole = 92514, hasEnough = 92515,
                         moreThanNeeded = 92516;
}
