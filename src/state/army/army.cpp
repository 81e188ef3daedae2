#include "state/army/army.h"

#include "state/army/armyltCtrl.h"

using engine::Value;

namespace {
Value countsToValue(const Army::Counts& counts) {
    Value record;
    for (const auto& [id, count] : counts) record.set(std::to_string(id), count);
    return record;
}

Army::Counts countsFrom(const Value& record) {
    Army::Counts counts;
    for (const auto& [id, count] : record.fields()) counts[std::strtoll(id.c_str(), nullptr, 10)] = count.whole().value_or(0);
    return counts;
}

Value lineUp(const HeroList& heroes, const ArmsInfo& arms) {
    std::vector<Value> written;
    for (const TroopHero& hero : heroes)
        written.push_back({{"hero", hero.heroID}, {"lieutenant", hero.lieutenantID}, {"level", hero.level}, {"quality", hero.quality}});
    return {{"heroes", Value::list(std::move(written))}, {"arms", Value::list({arms.begin(), arms.end()})}};
}

void readLineUp(const Value& record, HeroList& heroes, ArmsInfo& arms) {
    for (const Value& hero : record["heroes"].items())
        heroes.push_back(
            {hero.value("hero", int64_t{0}), hero.value("lieutenant", int64_t{0}), hero.value("level", 1), hero.value("quality", 0)});
    for (const Value& weapon : record["arms"].items()) arms.push_back(weapon.whole().value_or(0));
}
}  // namespace

void Army::read(const Value& record) {
    healthy = countsFrom(record["healthy"]);
    wounded = countsFrom(record["wounded"]);
    for (const auto& [bid, troops] : record["trained"].fields())
        trained[std::strtoll(bid.c_str(), nullptr, 10)] = {troops.value("id", ItemId{0}), troops.value("count", int64_t{0})};
    for (const auto& [index, saved] : record["presets"].fields()) {
        Preset& preset = presets[std::atoi(index.c_str())];
        preset.troops = countsFrom(saved["troops"]);
        readLineUp(saved, preset.heroList, preset.armsList);
    }
    for (const auto& [index, text] : record["presetNames"].fields())
        if (text.text()) presetNames[std::atoi(index.c_str())] = *text.text();
    for (const auto& [slot, saved] : record["defences"].fields())
        readLineUp(saved, defences[std::atoi(slot.c_str())].heroList, defences[std::atoi(slot.c_str())].armsID);
    activeDefence = record.value("activeDefence", 0);
    boostedTrainings = record.value("boostedTrainings", int64_t{0});
}

Value Army::write() const {
    Value waiting, lineUps, names, walls;
    for (const auto& [bid, troops] : trained) waiting.set(std::to_string(bid), {{"id", troops.id}, {"count", troops.num}});
    for (const auto& [index, preset] : presets) {
        Value saved = lineUp(preset.heroList, preset.armsList);
        saved.set("troops", countsToValue(preset.troops));
        lineUps.set(std::to_string(index), saved);
    }
    for (const auto& [index, text] : presetNames) names.set(std::to_string(index), text);
    for (const auto& [slot, defence] : defences) walls.set(std::to_string(slot), lineUp(defence.heroList, defence.armsID));
    return {{"healthy", countsToValue(healthy)},
            {"wounded", countsToValue(wounded)},
            {"trained", waiting},
            {"presets", lineUps},
            {"presetNames", names},
            {"defences", walls},
            {"activeDefence", activeDefence},
            {"boostedTrainings", boostedTrainings}};
}

int64_t armyPower(const Realm& realm, Uid lord) {
    int64_t power = 0;
    for (const auto& [id, count] : realm.read<Army>(lord).healthy)
        if (const auto* troop = armyltCtrl::troop(id)) power += troop->power * count;
    return power / 10;
}
