#pragma once
#include "base/records/seasonalWar.h"
#include "state/ctrl.h"
#include "state/seasonalWar/warSkills.h"

/// The seasonal war outside its battles: where the season stands, the kingdom's team, the player's skills, rankings and records.
class atlantisActivityCtrl : public Ctrl {
public:
    // --- Where it stands. MESSAGE_ATLANTISWAR_REFRESH (reqStateDataRsp) after each change, and only then.

    int getActivityCurState() const;  // ATLANTIS_WAR_STATE
    bool isTeamTime() const;          // the kingdom's war team is chosen, or fights
    int getSeason() const;
    int getNowRound() const;
    bool isFoughtOut() const;                                     // the last fight of the battle is over, but its field hasn't closed yet
    int64_t getStageEndTime() const, getActivityEndTime() const;  // server times; a stage is one of those states
    int64_t getNextEndTime() const;                               // the same, but in a battle first that of its last fight
    int64_t getBattleBeginTime() const;                           // of this round, or of the last one; 0 while it is closed
    std::string getBattleTimeStr() const;                         // when it is fought: "Saturday 15:00 - 16:50", by the player's clock
    int getKindomRank() const;                                    // of the own kingdom in the season; 0: none
    bool checkShowBtnPoint() const, checkShowRecordView() const;  // there was a battle, there are past seasons
    bool getIsTest() const;

    /// The alliance that led the last season's first kingdom, if that is this one: the palace there bears its name.
    std::optional<std::string> getChampionAlliance(int64_t kid) const;

    /// MESSAGE_ATLANTISWAR_REFRESH (reqMatchResultRsp): the kingdoms of the round.
    void reqMatchResult();
    /// MESSAGE_ATLANTISWAR_REFRESH (reqRankRsp), with the question: a page of twenty. `rankType` 1: of all kingdoms, 2: of the own one.
    void reqKindomRank(int64_t index);
    void reqPersonRank(int64_t index, int rankType);
    void reqTitleRank(int64_t index, int rankType, int titleType);
    /// MESSAGE_ATLANTISWAR_REFRESH (reqHistoryRsp): past seasons.
    void reqHistory();

    ErrCode checkEntry() const;                    // why he can't enter the battlefield now
    std::optional<int64_t> getReturnTime() const;  // when he may enter again after he has left it; none: no more
    /// A refusal is MESSAGE_ATLANTISWAR_REFRESH (errResetAnimation).
    void reqEnterBattlefield();
    void reqQuitBattlefield();

    // --- The kingdom's team

    bool isManager() const;   // he is its admin, who alone changes managers and flag
    bool mayCommand() const;  // he may call the team to a point
    WarManagers getManagerInfo() const;
    int64_t getKingdomFlag() const;
    std::vector<CampPlayer> getLv0List() const;  // who may not fight
    /// MESSAGE_ATLANTISWAR_REFRESH (reqGetManagerInfoRsp). With `isChange` it answers one of the two changes.
    void reqGetManagerInfo();
    void reqModifyManager(int index, Uid uid);
    void reqModifyFlag(int64_t flag);
    /// MESSAGE_ATLANTISWAR_LV0_REFRESH.
    void reqGetLv0List();
    void reqAddLv0User(Uid uid);
    void reqRemoveLv0User(Uid uid);

    // --- Skills

    struct SkillData {
        std::map<int, SkillSlot> skillSlot;     // by slots 1 to 5; an empty one has no entry
        std::map<int, int64_t> candidateSkill;  // drawn for a filled slot, not yet accepted
        int lotteryTimes = 0;
        std::optional<bool> isPrivilegeLock;  // false: slots 4 and 5 are locked
        std::vector<UsedAtlantisSkill> usedSkills;
    };
    SkillData getSkillData() const;
    bool areSkillsOfUse() const;     // the season still has a fight for them
    bool getSkillRedStatus() const;  // an open slot is empty, and he can draw
    /// MESSAGE_ATLANTISWAR_SKILL_LOTTERY.
    void reqSkillLottery(int index);
    /// MESSAGE_ATLANTISWAR_SKILL_REPLACE.
    void reqSkillReplace(int index);
    /// MESSAGE_ATLANTISWAR_SKILL_NOTIFY: `lastUseTime` has changed.
    void reqSkillUse(int index);
    /// MESSAGE_PURCHASE_ORDER; where there is no store the realm gives it at once. MESSAGE_ATLANTISWAR_BUYGIFT_SUCCESS when it is there.
    void reqBuySkillGift(int64_t rid);

    // --- What skills and boosts of the battle are called

    static const AtlantisSkill* getSkillConfig(int64_t skillId);
    static std::optional<int64_t> skillTypeToAttr(int type);  // the boost of the map that does the same
    static int attrToSkillType(int64_t attribute);
    static int getMapBufValueType(int64_t attribute);  // 1: its value is per mille
    static int64_t getSkillIdByTypeAndValue(int type, int64_t value);
    static std::string getMapBuffDescribe(int64_t attribute, int64_t plus);
    struct BuffConfig {
        std::string icon, name, describe, describe2;  // a frame and three keys
        int itemquality = 1;
    };
    static BuffConfig getBuffConfig(int64_t effect, int src = 0);
};
