#pragma once
#include <optional>
#include <string>

#include "base/records/arena.h"
#include "state/ctrl.h"

/// The player in the arenas. `battleType` is a gArenaBattleType. A request that ends without its answer posts
/// MESSAGE_SERVER_ARENA_CLOSELOADING.
class arenaCtrl : public Ctrl {
public:
    struct Overview {
        ArenaInfo localArena, globalArena;
    };
    Overview getBattleInfo() const;
    ArenaInfo getBattleInfo(int battleType) const;       // with his name, picture and castle, as his own ArenaPlayer
    std::optional<int64_t> getGlobalQueueTimer() const;  // s until the global arena opens or closes
    int64_t getRewardTime(int battleType) const;         // s until ranks are rewarded; 0: not in this phase

    // --- News: a gArenaTipEnum

    struct Tip {
        int kind = 0;  // 0: none
        std::string icon;
    };
    Tip getTipState(int battleType) const;  // the greatest that he hasn't looked at
    bool getAllTipState(int kind, int battleType) const;
    /// He has seen an arena's banner; its records; its rewards.
    void clickTip(int battleType);
    void clickRecordTip(int battleType);
    void clickRewardTip(int battleType);

    // --- Looking

    void req4battleInfo(int battleType);  // enters the ladder, MESSAGE_SERVER_ARENA_BATTLEINFO
    void req2refreshEnemy(int battleType);
    void req4battleGrounds(int battleType);
    void req4battleRanks(int battleType, int blockID);
    /// Asks for the army of the player at that rank; `tag` comes back as `fromPanel`.
    void req4rankArmyInfo(int battleType, int blockID, int rank, const ArenaPlayer& player, const std::string& tag);
    void req4battleReport(int battleType);
    void req4detailReport(int battleType, int index);
    void req4BattleInfo(int battleType);  // the bonuses of his own team, MESSAGE_SERVER_ARENA_ATTRIBUTE

    // --- Acting

    void req2setMyArmy(int battleType, const std::vector<TroopCount>& dispatchArmyList, const HeroList& heroMergeList,
                       const ArmsInfo& armsInfo);
    /// MESSAGE_SERVER_ARENA_RESULTBACK or _FIGHTERR.
    void reqChallengePlayer(const ArenaChallenge& challenge);
    void req2buyCounts(int battleType);
    void req2gainReward(int battleType);
    void reqRefreshBuff(int battleType);

private:
    /// The first of `args` is the arena.
    void ask(std::string_view name, std::vector<int64_t> args, Realm::Work work);
    void lookedAt(std::string_view name, int battleType, std::vector<int> kinds);
};
