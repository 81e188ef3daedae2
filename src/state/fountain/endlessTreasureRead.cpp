#include "state/fountain/endlessTreasureRead.h"

#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/city/grownHarvest.h"

namespace {
struct Treasure {
    int64_t id = 0, weight = 0, hours = 1;
    std::string icon, effect;
    std::vector<std::vector<ItemStack>> rewards;

    void read(const engine::Cells& cells) {
        cells(NAMED(id, weight, hours, icon, effect));
        for (const char* choice : {"first", "second", "third"}) cells(choice, rewards.emplace_back());
    }
};
const engine::Table<Treasure> treasures("endlessTreasures");
}  // namespace

namespace endlessTreasureRead {
std::string getTreasureName(int64_t tID) { return i18n("endless_treasures_name_" + std::to_string(tID)); }
std::string getTreasureIcon(int64_t tID) { return treasures.at(tID).icon; }
int64_t getTreasureTime(int64_t tID) { return treasures.at(tID).hours * 3600; }
std::vector<std::vector<ItemStack>> getTreasureAward(int64_t tID) {
    constexpr int largeCastle = 20;
    const Realm& realm = Realm::seen();
    auto choices = treasures.at(tID).rewards;
    for (auto& choice : choices) choice = grownReward(realm, realm.uid(), std::move(choice), largeCastle);
    return choices;
}
std::string getTreasureEffect(int64_t tID) { return treasures.at(tID).effect; }

std::vector<Chance> chances() {
    std::vector<Chance> chances;
    for (const Treasure& treasure : treasures.rows()) chances.push_back({treasure.id, treasure.weight});
    return chances;
}
}  // namespace endlessTreasureRead
