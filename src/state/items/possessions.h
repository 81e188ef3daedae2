#pragma once
#include "app/records/items.h"
#include "state/realm/realm.h"

/// The items that a player has.
class Bag {
public:
    static constexpr std::string_view name = "bag";
    void read(const engine::Value& record);
    engine::Value write() const;

    int64_t count(ItemId id) const;
    const std::vector<BagItem>& cells() const { return cells_; }
    void give(ItemId id, int64_t count);
    void take(ItemId id, int64_t count);  // copies that end first go first; never more than there are

private:
    std::vector<BagItem> cells_;
};

/// Amounts of everything that is no item: resources, gold, points.
class Holdings {
public:
    static constexpr std::string_view name = "holdings";
    void read(const engine::Value& record);
    engine::Value write() const;

    int64_t count(ItemId id) const;
    void add(ItemId id, int64_t count);

private:
    std::map<ItemId, int64_t> amounts_;
};

// Whatever an id stands for. Each change posts what the screens refresh on.
int64_t countOf(Realm& realm, ItemId id);
void gain(Realm& realm, const std::vector<ItemStack>& gained, int64_t times = 1);
void spend(Realm& realm, const std::vector<ItemStack>& spent, int64_t times = 1);

/// What using an item of a gItemEffectDef does, where it is more than giving something. The item is taken when the answer is Err_None.
struct ItemUseRule {
    using Use = ErrCode (*)(Realm& realm, ItemId id, int64_t count);
    ItemUseRule(int effect, Use use);
};
ItemUseRule::Use itemUseOf(int effect);  // null: the item gives what the table says
