#pragma once
#include <array>
#include <string>
#include <vector>

#include "base/records/arena.h"
#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// What the tables say of the arena, and how it words things. It keeps nothing.
namespace arenaltCtrl {
/// Lords of like castles, who compete for ranks of their own.
struct Section {
    int index = 0, grading = 0;  // its place in the list, from 1; its id, a single digit
    std::string name;            // a text key
    std::array<int, 2> level{};  // of the castle: the lowest and the highest
    std::string image;
    void read(const engine::Cells& cells);
};
const std::vector<Section>& getSubSectionList();
const Section* getSubSectionList(int index);  // null for none
const Section* sectionGraded(int grading);    // the same by its id

std::string showGroupServer();  // the kingdoms of the player's group
/// The kingdoms that meet in that gArenaBattleType.
std::vector<int64_t> kingdomsIn(int battleType);
/// With its kingdom where players of several meet.
std::string specialCreateName(const ArenaPlayer& player, bool acrossKingdoms);
std::string robotName(int64_t number);  // from 1

bool judgeIsStar(const std::vector<int64_t>& arenaBuff, ItemId troop);
inline constexpr int64_t favouredBonus = 200;  // per mille more attack for those troops

/// A bonus that can be drawn.
struct Blessing {
    int64_t effectType = 0;       // gBuffEffect
    std::string effectName;       // a text key
    int64_t least = 0, most = 0;  // per mille
    COLUMNS(effectType, effectName, least, most)
};
const std::vector<Blessing>& blessings();
const Blessing* getArmyBuff(int64_t effectType);  // null for none
/// By how much more a class hurts the one that it beats.
struct Restraint {
    std::string effectName;  // a text key with the parameter `num`
    int64_t Buffdigit = 0;   // per mille
    int64_t effectType = 0;
};
std::vector<Restraint> getRestraintList(int battleType);  // infantry, cavalry, archers

int64_t getBuyCon(int buyTimes);  // gold for the next challenge after so many were bought today
struct Cost {
    int64_t Gold = 0;
};
Cost getCostGoldByTypeAndTimes(int battleType, int times);  // of the day's first, second... draw of blessings

/// What a range of ranks earns each day.
struct Prize {
    int battleType = 0, section = 0;
    std::array<int, 2> ranking{};  // the first and the last
    std::vector<ItemStack> award;
    void read(const engine::Cells& cells);
};
std::vector<Prize> getRewardByType(int battleType, int blockID);
/// The first row whose range holds that rank; nothing without one.
std::vector<ItemStack> awardOfRank(const std::vector<Prize>& prizes, int rank);

/// A reward card of a fight.
struct Card {
    bool forVictory = false;
    ItemStack award;
    int64_t weight = 1;
    void read(const engine::Cells& cells);
};
const std::vector<Card>& cards();

MailFightReport reportReMake(const FightReport& report, int battleType);
}  // namespace arenaltCtrl
