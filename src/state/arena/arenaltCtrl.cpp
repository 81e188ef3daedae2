#include "state/arena/arenaltCtrl.h"

#include <algorithm>
#include <numeric>

#include "base/constants/arenaDef.h"
#include "base/constants/mailDef.h"
#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/store/table.h"
#include "state/army/armyltCtrl.h"
#include "state/kingdom/lords.h"

namespace arenaltCtrl {
namespace {
const engine::Table<Section> sections("arenaSections");
const engine::Table<Blessing> blessingTable("arenaBlessings");
const engine::Table<Prize> prizes("arenaPrizes");
const engine::Table<Card> cardTable("arenaCards");

struct RestraintRow {
    int battleType = 0;
    Restraint restraint;
    COLUMNS(battleType, restraint.effectType, restraint.effectName, restraint.Buffdigit)
};
const engine::Table<RestraintRow> restraints("arenaRestraints");

/// Gold for the first, second... of a day. What lies beyond the last row costs as much as that.
struct PriceRow {
    int64_t challenge = 0, localBlessing = 0, globalBlessing = 0;
    COLUMNS(challenge, localBlessing, globalBlessing)
};
const engine::Table<PriceRow> prices("arenaPrices");

int64_t priceOf(int times, int64_t PriceRow::*what) { return prices.at(std::clamp<int64_t>(times, 1, std::ssize(prices.rows()))).*what; }

}  // namespace

void Section::read(const engine::Cells& cells) {
    cells(NAMED(index, grading, name, image));
    cells("lowest", level[0]), cells("highest", level[1]);
}
void Prize::read(const engine::Cells& cells) {
    cells(NAMED(battleType, section, award));
    cells("first", ranking[0]), cells("last", ranking[1]);
}
void Card::read(const engine::Cells& cells) { cells(NAMED(forVictory, award.count, weight)), cells("item", award.id); }

const std::vector<Section>& getSubSectionList() { return sections.rows(); }
const Section* getSubSectionList(int index) { return sections.find(index); }
const Section* sectionGraded(int grading) { return findIn(sections.rows(), grading, &Section::grading); }

std::vector<int64_t> kingdomsIn(int battleType) {
    constexpr int64_t groupSize = 3;
    std::vector<int64_t> kingdoms(size_t(battleType == gArenaBattleType::ARENA_LOCAL ? groupSize : kingdomCount));
    std::iota(kingdoms.begin(), kingdoms.end(), homeKingdom);
    return kingdoms;
}

std::string showGroupServer() {
    std::string names;
    for (const int64_t kid : kingdomsIn(gArenaBattleType::ARENA_LOCAL))
        names += (names.empty() ? "" : " ") + std::string("#") + std::to_string(kid);
    return names;
}

std::string robotName(int64_t number) {
    constexpr int64_t names = 60;
    const std::string name = i18n("arena_robot_" + std::to_string((number - 1) % names + 1));
    const int64_t namesake = (number - 1) / names;
    return namesake == 0 ? name : i18n("arena_text_namesake", {{"name", name}, {"num", std::string(size_t(namesake) % 4 + 1, 'I')}});
}

std::string specialCreateName(const ArenaPlayer& player, bool acrossKingdoms) {
    const std::string name = player.robotFlag ? robotName(-player.uid % 1000) : player.nickName;
    return formatPlayerName(player.abbr, acrossKingdoms ? serviceFunctions::getKingdomFormatName(name, player.kid) : name);
}

bool judgeIsStar(const std::vector<int64_t>& arenaBuff, ItemId troop) {
    return std::ranges::find(arenaBuff, armyltCtrl::getSoldierType(troop)) != arenaBuff.end();
}

const std::vector<Blessing>& blessings() { return blessingTable.rows(); }
const Blessing* getArmyBuff(int64_t effectType) { return blessingTable.find(effectType); }

std::vector<Restraint> getRestraintList(int battleType) {
    std::vector<Restraint> list;
    for (const RestraintRow& row : restraints.rows())
        if (row.battleType == battleType) list.push_back(row.restraint);
    return list;
}

int64_t getBuyCon(int buyTimes) { return priceOf(buyTimes + 1, &PriceRow::challenge); }
Cost getCostGoldByTypeAndTimes(int battleType, int times) {
    return {priceOf(times, battleType == gArenaBattleType::ARENA_LOCAL ? &PriceRow::localBlessing : &PriceRow::globalBlessing)};
}

std::vector<Prize> getRewardByType(int battleType, int blockID) {
    std::vector<Prize> table = prizes.rows();
    std::erase_if(table, [&](const Prize& prize) { return prize.battleType != battleType || prize.section != blockID; });
    return table;
}

std::vector<ItemStack> awardOfRank(const std::vector<Prize>& table, int rank) {
    const auto* found = findIf(table, [&](const Prize& row) { return row.ranking[0] <= rank && rank <= row.ranking[1]; });
    return found ? found->award : std::vector<ItemStack>();
}

const std::vector<Card>& cards() { return cardTable.rows(); }

MailFightReport reportReMake(const FightReport& report, int battleType) {
    const auto nameOf = [&](const ArenaPlayer& player) { return specialCreateName(player, battleType != gArenaBattleType::ARENA_LOCAL); };
    return {gMailReportType::ARENA, nameOf(report.atk.player), nameOf(report.def.player), report};
}
}  // namespace arenaltCtrl
