#include "app/play/belongings.h"

#include "engine/object/value.h"
#include "state/realm/realm.h"

namespace play {
bool Belongings::hasMoreThan(const Belongings& other) const {
    return std::ranges::any_of(goods, [&](const auto& good) { return good.second > other.amount(good.first); });
}

Belongings belongings() {
    // They change with every purchase, beside what was bought.
    static const std::set<std::string_view> books = {"counter", "deeds", "dailyTasks", "bagHistory", "shop", "discounts", "fields"};
    Belongings found;
    Realm::seen().forEachSaved([&](std::string_view part, int64_t owner, std::string_view fields) {
        if (books.contains(part)) return;
        if (owner != Realm::seen().uid()) return void(found.others += std::hash<std::string_view>()(fields) ^ std::hash<int64_t>()(owner));
        const engine::Value saved = engine::Value::parse(fields).value_or(engine::Value());
        if (part == "holdings")
            for (const auto& [id, amount] : saved["amounts"].fields()) found.goods[std::atoll(id.c_str())] += amount.whole().value_or(0);
        else if (part == "bag")
            for (const engine::Value& cell : saved["cells"].items())
                found.goods[cell.value("id", int64_t{0})] += cell.value("count", int64_t{0});
        else found.parts.emplace(part, fields);
    });
    return found;
}
}  // namespace play
