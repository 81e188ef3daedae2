#include "state/realm/salvage.h"

bool Salvage::add(const std::string& file, Database::Access how) {
    using Found = Database::Row;
    Database save;
    bool isWhole = save.open(file, how);
    const auto read = [&](const char* sql, const std::function<void(const Found&)>& take) {
        const bool isRead = save.run(sql, {}, take);
        isWhole &= isRead;
        return isRead;
    };
    const auto takePart = [this](const Found& found) {
        const Row row(found.text(0), found.number(1));
        if (!areNamesKnown || lost.contains(row)) parts.emplace(row, found.text(2));
    };
    const auto takeNamed = [&](const Found& name) {
        const Row row(name.text(0), name.number(1));
        if (parts.contains(row) || (areNamesKnown && !lost.contains(row))) return;
        if (!save.run("SELECT part, owner, fields FROM parts WHERE part = ? AND owner = ?", {name.text(0), name.number(1)}, takePart))
            lost.insert(row);
    };
    const auto takeEvent = [this](const Found& row) {
        agenda.emplace(DueEvent{std::string(row.text(0)), row.number(1), row.number(2)}, Due{row.number(3), row.number(4)});
    };
    const auto takeAccount = [this](const Found& row) { accounts.emplace(row.text(0), row.number(1)); };
    const auto takeKingdom = [this](const Found& row) {
        if (!kingdom) kingdom = {row.number(0), row.number(1), row.number(2)};
    };

    // What lies behind a damaged page is found from the other end, or by its name.
    const bool isRead = read("SELECT part, owner, fields FROM parts", takePart);
    if (!isRead) read("SELECT part, owner, fields FROM parts ORDER BY rowid DESC", takePart);
    const bool isNamed = read("SELECT part, owner FROM parts ORDER BY part, owner", takeNamed);
    if (!isNamed) read("SELECT part, owner FROM parts ORDER BY part DESC, owner DESC", takeNamed);
    areNamesKnown |= isRead || isNamed;
    // The agenda's index, which SQLite prefers, has all of it too.
    if (!isAgendaKnown)
        isAgendaKnown = read("SELECT event, lord, subject, time, turn FROM agenda", takeEvent) ||
                        read("SELECT event, lord, subject, time, turn FROM agenda INDEXED BY sqlite_autoindex_agenda_1", takeEvent);
    if (!areAccountsKnown) areAccountsKnown = read("SELECT name, uid FROM accounts", takeAccount);
    read("SELECT seed, founded, time FROM realm", takeKingdom);
    std::erase_if(lost, [this](const Row& row) { return parts.contains(row); });
    return isWhole;
}

void Salvage::forgetMisnamed(const std::string& file) {
    Database save, earlier;
    save.open(file, Database::Access::Read);
    earlier.open(file, Database::Access::ReadAlone);
    const auto isOlder = [&](const Row& row) {
        bool isThere = false;
        earlier.run("SELECT 1 FROM parts WHERE part = ? AND owner = ?", {row.first, row.second}, [&](auto&) { isThere = true; });
        return isThere;
    };
    const char* const namedTwice = R"(
        SELECT named.part, named.owner, parts.part, parts.owner FROM parts AS named INDEXED BY sqlite_autoindex_parts_1
        CROSS JOIN parts NOT INDEXED ON parts.rowid = named.rowid WHERE (parts.part, parts.owner) <> (named.part, named.owner))";
    save.run(namedTwice, {}, [&](const Database::Row& found) {
        const Row one(found.text(0), found.number(1)), other(found.text(2), found.number(3));
        if (isOlder(one) != isOlder(other)) parts.erase(isOlder(one) ? other : one);
    });
}

Save::Changes Salvage::changes() const {
    const Kingdom known = kingdom.value_or(Kingdom());
    Save::Changes changes{.accounts = {accounts.begin(), accounts.end()}, .seed = known.seed, .founded = known.founded, .time = known.time};
    for (const auto& [row, fields] : parts) changes.parts.push_back({row.first, row.second, fields});
    for (const auto& [what, due] : agenda) changes.agenda.emplace_back(what, due);
    return changes;
}
