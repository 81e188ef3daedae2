#include "state/realm/remains.h"

bool Remains::add(const std::string& file) {
    using Found = Database::Row;
    const auto takePart = [this](const Found& row) { parts.emplace(Row(row.text(0), row.number(1)), row.text(2)); };
    const auto takeEvent = [this](const Found& row) {
        agenda.emplace(DueEvent{std::string(row.text(0)), row.number(1), row.number(2)}, Due{row.number(3), row.number(4)});
    };
    const auto takeAccount = [this](const Found& row) { accounts.emplace(row.text(0), row.number(1)); };
    const auto takeKingdom = [this](const Found& row) {
        if (!kingdom) kingdom = {row.number(0), row.number(1), row.number(2)};
    };

    Database save;
    bool isWhole = save.open(file, Database::Access::Read);
    const auto read = [&](const char* sql, const std::function<void(const Found&)>& take) {
        const bool isRead = save.run(sql, {}, take);
        isWhole &= isRead;
        return isRead;
    };
    const auto takeNamed = [&](const Found& name) {
        if (!save.run("SELECT part, owner, fields FROM parts WHERE part = ? AND owner = ?", {name.text(0), name.number(1)}, takePart))
            lost.emplace(name.text(0), name.number(1));
    };
    // What lies behind a damaged page is found from the other end, or by its name.
    if (!read("SELECT part, owner, fields FROM parts", takePart)) {
        read("SELECT part, owner, fields FROM parts ORDER BY rowid DESC", takePart);
        read("SELECT part, owner FROM parts ORDER BY part, owner", takeNamed);
        read("SELECT part, owner FROM parts ORDER BY part DESC, owner DESC", takeNamed);
    }
    // The agenda's index, which SQLite prefers, has all of it too.
    if (!read("SELECT event, lord, subject, time, turn FROM agenda", takeEvent))
        read("SELECT event, lord, subject, time, turn FROM agenda INDEXED BY sqlite_autoindex_agenda_1", takeEvent);
    read("SELECT name, uid FROM accounts", takeAccount);
    read("SELECT seed, founded, time FROM realm", takeKingdom);
    std::erase_if(lost, [this](const Row& row) { return parts.contains(row); });
    return isWhole;
}

Save::Changes Remains::changes() const {
    const Kingdom known = kingdom.value_or(Kingdom());
    Save::Changes changes{.accounts = {accounts.begin(), accounts.end()}, .seed = known.seed, .founded = known.founded, .time = known.time};
    for (const auto& [row, fields] : parts) changes.parts.push_back({row.first, row.second, fields});
    for (const auto& [what, due] : agenda) changes.agenda.emplace_back(what, due);
    return changes;
}
