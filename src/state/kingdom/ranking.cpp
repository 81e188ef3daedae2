#include "state/kingdom/ranking.h"

#include <algorithm>
#include <limits>

#include "base/lists.h"

// A list is kept in order, cut into sheets that are saved one by one: a new score writes two sheets, however long the list is.

namespace {
using Entry = Leaderboard::Entry;
using Sheets = std::vector<uint64_t>;  // ids, which are hashes
constexpr ptrdiff_t sheetSize = 64;    // one is cut in two at twice that

struct Sheet {
    static constexpr std::string_view name = "rankingSheet";
    std::vector<Entry> entries;  // never none
    KEPT(entries)
};

/// The lists of one kind and scope.
struct Shelf {
    static constexpr std::string_view name = "rankingShelf";
    std::map<int64_t, Sheets> lists;  // by period
    int64_t sheetsMade = 0;
    KEPT(lists, sheetsMade)
};

/// An owner's id from several things, the same in every run.
int64_t idOf(std::string_view name, int64_t first, int64_t second = 0) {
    uint64_t hash = 14695981039346656037u;
    const auto mix = [&](uint64_t byte) { hash = (hash ^ (byte & 0xff)) * 1099511628211u; };
    for (const char letter : name) mix(uint64_t(letter));
    for (const int64_t number : {first, second})
        for (int shift = 0; shift < 64; shift += 8) mix(uint64_t(number) >> shift);
    return int64_t(hash >> 1);
}

const Sheets& sheetsOf(const Realm& realm, int64_t shelf, int64_t period) {
    const auto& lists = realm.read<Shelf>(shelf).lists;
    return valueIn(lists, period);
}
const std::vector<Entry>& entriesOf(const Realm& realm, uint64_t sheet) { return realm.read<Sheet>(sheet).entries; }

struct Position {
    uint64_t sheet = 0;
    ptrdiff_t line = 0;
    int place = 0;
};
std::optional<Position> positionOf(const Realm& realm, const Sheets& sheets, int64_t who) {
    ptrdiff_t above = 0;
    for (const uint64_t sheet : sheets) {
        const auto& entries = entriesOf(realm, sheet);
        const ptrdiff_t line = std::ranges::find(entries, who, &Entry::who) - entries.begin();
        if (line < std::ssize(entries)) return Position{sheet, line, int(above + line + 1)};
        above += std::ssize(entries);
    }
    return {};
}

uint64_t makeSheet(Realm& realm, int64_t shelf, std::vector<Entry> entries) {
    const uint64_t sheet = idOf("sheet", shelf, ++realm.of<Shelf>(shelf).sheetsMade);
    realm.of<Sheet>(sheet).entries = std::move(entries);
    return sheet;
}

void dropSheets(Realm& realm, Sheets& sheets) {
    for (const uint64_t sheet : std::exchange(sheets, {})) realm.drop<Sheet>(sheet);
}

/// To be changed. A new list pushes the oldest others off the shelf.
Sheets& openList(Realm& realm, int64_t shelf, int64_t period, int pastKept) {
    auto& lists = realm.of<Shelf>(shelf).lists;
    while (!lists.contains(period) && std::ssize(lists) > pastKept && lists.begin()->first < period) {
        dropSheets(realm, lists.begin()->second);
        lists.erase(lists.begin());
    }
    return lists[period];
}

void insert(Realm& realm, int64_t shelf, Sheets& sheets, Entry entry) {
    if (sheets.empty()) return sheets.push_back(makeSheet(realm, shelf, {entry}));
    const auto allAbove = [&](uint64_t sheet) { return entriesOf(realm, sheet).back().score >= entry.score; };
    const auto sheet = std::partition_point(sheets.begin(), sheets.end() - 1, allAbove);
    auto& entries = realm.of<Sheet>(*sheet).entries;
    entries.insert(std::ranges::upper_bound(entries, entry.score, std::greater{}, &Entry::score), entry);
    if (std::ssize(entries) < 2 * sheetSize) return;
    std::vector<Entry> lower(entries.begin() + sheetSize, entries.end());
    entries.resize(sheetSize);
    sheets.insert(sheet + 1, makeSheet(realm, shelf, std::move(lower)));
}
}  // namespace

Leaderboard Ranking::past(const Realm& realm, int64_t scope, int periodsAgo) const {
    return ofSeason(numberOf(period, realm.now()) - periodsAgo, scope);
}
Leaderboard Ranking::ofSeason(int64_t season, int64_t scope) const { return {idOf(name, scope), season, pastKept}; }

int Leaderboard::size(const Realm& realm) const {
    size_t count = 0;
    for (const uint64_t sheet : sheetsOf(realm, shelf_, period_)) count += entriesOf(realm, sheet).size();
    return int(count);
}

std::vector<Ranked> Leaderboard::page(const Realm& realm, int firstPlace, int count) const {
    std::vector<Ranked> rows;
    if (firstPlace < 1) return rows;
    int above = 0;
    for (const uint64_t sheet : sheetsOf(realm, shelf_, period_)) {
        if (std::ssize(rows) >= count) break;
        const auto& entries = entriesOf(realm, sheet);
        for (int line = std::max(0, firstPlace - 1 - above); line < std::ssize(entries) && std::ssize(rows) < count; ++line)
            rows.push_back({above + line + 1, entries[line].who, entries[line].score});
        above += int(entries.size());
    }
    return rows;
}

std::optional<Ranked> Leaderboard::at(const Realm& realm, int place) const {
    const auto rows = page(realm, place, 1);
    return rows.empty() ? std::nullopt : std::optional(rows.front());
}

std::optional<Ranked> Leaderboard::find(const Realm& realm, int64_t who) const {
    const auto position = positionOf(realm, sheetsOf(realm, shelf_, period_), who);
    if (!position) return {};
    return Ranked{position->place, who, entriesOf(realm, position->sheet)[position->line].score};
}

std::vector<Ranked> Leaderboard::search(const Realm& realm, const std::function<bool(int64_t)>& wanted) const {
    std::vector<Ranked> rows = page(realm, 1, std::numeric_limits<int>::max());
    std::erase_if(rows, [&](const Ranked& row) { return !wanted(row.who); });
    return rows;
}

void Leaderboard::add(Realm& realm, int64_t who, int64_t points) const {
    set(realm, who, find(realm, who).value_or(Ranked{}).score + points);
}

void Leaderboard::set(Realm& realm, int64_t who, int64_t score) const {
    if (const auto now = find(realm, who); now && now->score == score) return;
    remove(realm, who);
    insert(realm, shelf_, openList(realm, shelf_, period_, pastKept_), {who, score});
}

void Leaderboard::remove(Realm& realm, int64_t who) const {
    const auto position = positionOf(realm, sheetsOf(realm, shelf_, period_), who);
    if (!position) return;
    auto& entries = realm.of<Sheet>(position->sheet).entries;
    entries.erase(entries.begin() + position->line);
    if (!entries.empty()) return;
    realm.drop<Sheet>(position->sheet);
    std::erase(realm.of<Shelf>(shelf_).lists[period_], position->sheet);
}

void Leaderboard::fill(Realm& realm, std::vector<Entry> entries) const {
    std::ranges::stable_sort(entries, std::greater{}, &Entry::score);
    Sheets& sheets = openList(realm, shelf_, period_, pastKept_);
    dropSheets(realm, sheets);
    for (auto first = entries.begin(); first != entries.end();) {
        const auto last = first + std::min(sheetSize, entries.end() - first);
        sheets.push_back(makeSheet(realm, shelf_, {std::exchange(first, last), last}));
    }
}

void Leaderboard::join(Realm& realm, int64_t who) const {
    if (!find(realm, who)) set(realm, who, 0);
}

void Leaderboard::swap(Realm& realm, int64_t one, int64_t other) const {
    const Sheets& sheets = sheetsOf(realm, shelf_, period_);
    const auto first = positionOf(realm, sheets, one), second = positionOf(realm, sheets, other);
    if (!first || !second) return;
    realm.of<Sheet>(first->sheet).entries[first->line].who = other;
    realm.of<Sheet>(second->sheet).entries[second->line].who = one;
}
