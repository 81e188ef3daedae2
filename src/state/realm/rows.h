#pragma once
#include <array>
#include <set>
#include <unordered_map>

#include "state/realm/part.h"
#include "state/realm/save.h"

/// The parts that were asked for. Each remembers the text that it was saved as: that tells whether it changed, and takes a change back.
class Rows {
public:
    struct Name {
        std::string_view part;
        int64_t owner;
    };
    Rows(const Realm& realm, Save& save) : realm_(realm), save_(save) {}

    const void* look(const PartKind& kind, int64_t owner) { return row(shelf(kind), owner).part.get(); }
    void* change(const PartKind& kind, int64_t owner);
    void drop(const PartKind& kind, int64_t owner);
    bool exists(const PartKind& kind, int64_t owner);
    std::vector<int64_t> owners(const PartKind& kind, int64_t least, int64_t most);

    /// Calls `tell` for each row that was taken or dropped since the last time, also by `tell` itself, unless it is the same row.
    void announce(const std::function<void(Name)>& tell);

    bool isChanged() const { return !taken_.empty(); }
    void collect(Save::Changes& changes);
    void accept();
    /// In place. Gives those that were not as they had been saved.
    std::vector<Name> takeBack();
    /// Once nobody can hold a reference to them.
    void freeDropped() { dropped_.clear(); }

    /// Rows that were found damaged since the last call.
    std::vector<Name> takeDamaged() { return std::exchange(newlyDamaged_, {}); }
    int64_t rowsRead() const { return rowsRead_; }

private:
    using Part = std::unique_ptr<void, void (*)(void*)>;
    struct Shelf;
    struct Row {
        Shelf& shelf;
        int64_t owner;
        Part part;
        Part beforeDrop{nullptr, nullptr};
        std::optional<std::string> saved;  // without a row in the save: what it held when it was first taken
        std::string collected;
        bool isThere = false, isSaved = false, isTaken = false, isAnnounced = true;
    };
    /// All rows of one part.
    struct Shelf {
        const PartKind& kind;
        std::set<int64_t> owners;  // those whose row is there, also if it was never asked for
        std::unordered_map<int64_t, Row> rows;
        std::array<Row*, 64> atHand{};       // the last ones asked for, by their owners
        std::optional<engine::Value> start;  // res/realm/<name>.json
    };

    Shelf& shelf(const PartKind& kind);
    Shelf& searchShelf(const PartKind& kind);
    static Row*& atHand(Shelf& shelf, int64_t owner) { return shelf.atHand[size_t(owner) % shelf.atHand.size()]; }
    /// Null: it wasn't asked for yet.
    static Row* known(Shelf& shelf, int64_t owner);
    Row& row(Shelf& shelf, int64_t owner);
    void load(Row& row);
    void found(Row& row);
    void take(Row& row);
    static void mark(Row& row, bool isThere);
    bool takeBack(Row& row);
    static std::string textOf(const Row& row);
    static std::optional<std::string> readInto(Row& row, const std::string& text);

    const Realm& realm_;
    Save& save_;
    std::map<std::string_view, Shelf> shelves_;
    std::unordered_map<const PartKind*, Shelf*> byKind_;
    std::array<std::pair<const PartKind*, Shelf*>, 512> atHand_{};  // found without a search, wherever two kinds don't clash
    std::vector<Row*> taken_, unannounced_;
    std::vector<Part> dropped_;
    std::vector<Save::Changes::Damaged> damaged_;  // until the save has set them aside
    std::vector<Name> newlyDamaged_;
    int64_t rowsRead_ = 0;
};
