#include "state/realm/rows.h"

#include <fmt/format.h>

#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "engine/store/record.h"
#include "state/realm/realm.h"

using engine::LogLevel;
using engine::Value;

namespace {
std::string startPath(const PartKind& kind) { return fmt::format("realm/{}.json", kind.name); }

std::optional<std::string> faultOfReading(const PartKind& kind, void* part, const Value& saved) {
    engine::keeping::Fault fault;
    if (kind.codec.read(part, saved, fault)) return {};
    return fmt::format("{}{} {}", kind.name, fault.path, fault.reason);
}
}  // namespace

Rows::Shelf& Rows::shelf(const PartKind& kind) {
    auto& [kindAtHand, shelfAtHand] = atHand_[reinterpret_cast<uintptr_t>(&kind) / alignof(PartKind) % atHand_.size()];
    if (kindAtHand != &kind) {
        shelfAtHand = &searchShelf(kind);
        kindAtHand = &kind;
    }
    return *shelfAtHand;
}

Rows::Shelf& Rows::searchShelf(const PartKind& kind) {
    Shelf*& known = byKind_[&kind];
    if (known) return *known;
    const auto [place, isNew] = shelves_.try_emplace(kind.name, Shelf{kind});
    known = &place->second;
    if (std::string_view(known->kind.type.name()) != kind.type.name()) {
        engine::log(LogLevel::Error, "realm", fmt::format("two parts are named {}", kind.name));
        std::abort();
    }
    if (isNew)
        for (const int64_t owner : save_.owners(kind.name)) known->owners.insert(known->owners.end(), owner);
    return *known;
}

Rows::Row* Rows::known(Shelf& shelf, int64_t owner) {
    Row*& row = atHand(shelf, owner);
    if (row && row->owner == owner) return row;
    const auto found = shelf.rows.find(owner);
    return found == shelf.rows.end() ? nullptr : row = &found->second;
}

Rows::Row& Rows::row(Shelf& shelf, int64_t owner) {
    if (Row* row = known(shelf, owner)) return *row;
    Row& row = shelf.rows.try_emplace(owner, Row{shelf, owner, Part(shelf.kind.make(), shelf.kind.destroy)}).first->second;
    row.isThere = shelf.owners.contains(owner);
    if (row.isThere) load(row);
    if (!row.isSaved) found(row);
    return row;
}

void Rows::load(Row& row) {
    const PartKind& kind = row.shelf.kind;
    auto text = save_.fields(kind.name, row.owner);
    if (!text) return;
    ++rowsRead_;
    if (const auto fault = readInto(row, *text)) {
        engine::log(
            LogLevel::Error, "realm",
            fmt::format("{}: the row {} of {} is set aside in the table 'damaged': {}", save_.path(), kind.name, row.owner, *fault));
        damaged_.push_back({kind.name, row.owner, std::move(*text), *fault});
        newlyDamaged_.push_back({kind.name, row.owner});
        mark(row, false);
        kind.clear(row.part.get());
        return;
    }
    row.isSaved = true;
}

void Rows::found(Row& row) {
    Shelf& shelf = row.shelf;
    if (row.owner == Realm::wholeKingdom || realm_.hasAccount(row.owner)) {
        const auto path = [&] { return startPath(shelf.kind); };
        if (!shelf.start) shelf.start = engine::findFile(path()).empty() ? Value() : engine::readRecord(path()).value_or(Value());
        const auto fault = shelf.start->isNothing() ? std::nullopt : faultOfReading(shelf.kind, row.part.get(), *shelf.start);
        if (fault) engine::logOnce(LogLevel::Error, "realm", path() + ": " + *fault);
    }
    shelf.kind.found(row.part.get(), realm_, row.owner);
}

void Rows::take(Row& row) {
    if (!row.saved) row.saved = textOf(row);
    if (!std::exchange(row.isTaken, true)) taken_.push_back(&row);
    if (std::exchange(row.isAnnounced, false)) unannounced_.push_back(&row);
}

void Rows::mark(Row& row, bool isThere) {
    if (std::exchange(row.isThere, isThere) == isThere) return;
    if (isThere) row.shelf.owners.insert(row.owner);
    else row.shelf.owners.erase(row.owner);
}

void* Rows::change(const PartKind& kind, int64_t owner) {
    Row& changing = row(shelf(kind), owner);
    take(changing);
    mark(changing, true);
    return changing.part.get();
}

void Rows::drop(const PartKind& kind, int64_t owner) {
    if (!exists(kind, owner)) return;
    Row& going = row(shelf(kind), owner);
    take(going);
    mark(going, false);
    Part old = std::exchange(going.part, Part(kind.make(), kind.destroy));
    if (going.beforeDrop) dropped_.push_back(std::move(old));
    else going.beforeDrop = std::move(old);
    found(going);
}

bool Rows::exists(const PartKind& kind, int64_t owner) {
    Shelf& its = shelf(kind);
    if (const Row* row = known(its, owner)) return row->isThere;
    return its.owners.contains(owner) && row(its, owner).isThere;  // it may turn out damaged
}

std::vector<int64_t> Rows::owners(const PartKind& kind, int64_t least, int64_t most) {
    const auto& owners = shelf(kind).owners;
    if (most < least) return {};
    return {owners.lower_bound(least), owners.upper_bound(most)};
}

void Rows::announce(const std::function<void(Name)>& tell) {
    constexpr int mostRounds = 8;  // followers that keep changing each other's parts
    for (int round = 0; round < mostRounds && !unannounced_.empty(); ++round) {
        for (Row* row : std::exchange(unannounced_, {})) {
            tell({row->shelf.kind.name, row->owner});
            row->isAnnounced = true;
        }
    }
    for (Row* row : std::exchange(unannounced_, {})) row->isAnnounced = true;
}

void Rows::collect(Save::Changes& changes) {
    changes.damaged = damaged_;
    for (Row* row : taken_) {
        const std::string_view name = row->shelf.kind.name;
        if (row->isThere) {
            row->collected = textOf(*row);
            if (!row->isSaved || row->collected != row->saved) changes.parts.push_back({name, row->owner, row->collected});
        } else if (row->isSaved) {
            changes.parts.push_back({name, row->owner, std::nullopt});
        }
    }
}

void Rows::accept() {
    damaged_.clear();
    for (Row* row : std::exchange(taken_, {})) {
        row->isTaken = false;
        row->isSaved = row->isThere;
        row->saved = std::move(row->collected);
        if (row->beforeDrop) dropped_.push_back(std::move(row->beforeDrop));
        if (row->isSaved) continue;
        dropped_.push_back(std::move(row->part));
        atHand(row->shelf, row->owner) = nullptr;
        row->shelf.rows.erase(int64_t(row->owner));
    }
}

std::vector<Rows::Name> Rows::takeBack() {
    std::vector<Name> changed;
    unannounced_.clear();
    for (Row* row : std::exchange(taken_, {}))
        if (takeBack(*row)) changed.push_back({row->shelf.kind.name, row->owner});
    return changed;
}

bool Rows::takeBack(Row& row) {
    const bool wasDropped = bool(row.beforeDrop);
    if (wasDropped) dropped_.push_back(std::exchange(row.part, std::move(row.beforeDrop)));
    mark(row, row.isSaved);
    row.isTaken = false;
    row.isAnnounced = true;
    if (textOf(row) == row.saved) return wasDropped;
    row.shelf.kind.clear(row.part.get());
    readInto(row, *row.saved);
    return true;
}

std::string Rows::textOf(const Row& row) {
    std::string text;
    if (row.saved) text.reserve(row.saved->size());
    row.shelf.kind.codec.write(row.part.get(), text);
    return text;
}

std::optional<std::string> Rows::readInto(Row& row, const std::string& text) {
    const auto saved = Value::parse(text);
    return saved ? faultOfReading(row.shelf.kind, row.part.get(), *saved) : Value::faultOf(text);
}
