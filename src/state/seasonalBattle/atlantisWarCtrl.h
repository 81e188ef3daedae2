#pragma once
#include "base/records/seasonalWar.h"
#include "state/ctrl.h"
#include "state/seasonalBattle/battleBoosts.h"

/// The seasonal war's battle: its stages, the camps' points, the player's camp and what helps him there.
class atlantisWarCtrl : public Ctrl {
public:
    // --- The battle. MESSAGE_ATLANTISWAR_STAGE and MESSAGE_ATLANTISWAR_POINTS when that changes.

    struct Stage {
        int stage = 0;       // gAtlantisWarStageType; 0: no battle runs
        int64_t remain = 0;  // s
    };
    Stage getWarStage() const;
    /// s until that stage ends; 0 or less when it is past.
    int64_t getWarStageRemainTime(int stage) const;
    struct WarData {
        int64_t warEndTime = 0;
    };
    std::optional<WarData> getWarData() const;  // none: no battle runs
    /// That building may be attacked now.
    bool checkInWarStatus(int64_t siteClassID) const;

    struct Taking {
        PlayerCard lord;
        int64_t time = 0;
    };
    /// Who took that building in this battle, the latest first. MESSAGE_ATLANTISWAR_BUILD_UPDATE when that changes.
    std::vector<Taking> getTakings(int64_t siteClassID) const;

    std::optional<int> getSelfCamp() const;
    int64_t getCampKid(int camp) const;
    std::vector<WarCamp> getCampMap() const;  // camp 1 first

    // --- Points

    std::vector<PointRank> getKindomPointRank() const;
    std::optional<double> getScoreWeight() const { return {}; }  // of a player's points: all rounds count alike in the season
    /// MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK (reqWarPeopleNumRsp).
    void reqWarPeopleNum();
    /// MESSAGE_ATLANTISWAR_REFRESH_WARDATA.
    void reqWarData(int64_t kid);
    /// MESSAGE_ATLANTISWAR_REFRESH_POINT_RANK (reqRankDataRsp), with the question.
    void reqPlayerRankData(int64_t index, std::optional<int64_t> kid = {});
    void reqTitleRankData(int titleType, int64_t index, std::optional<int64_t> kid = {});
    /// How the last fight against bosses of that kind went.
    BossFightResult getBossResult(int bossType) const;
    /// How the last battle went. MESSAGE_ATLANTISWAR_RESULT when it waits to be shown.
    std::optional<BattleResult> getBattleResult() const;
    void battleResultShown();

    // --- Command posts

    /// MESSAGE_ATLANTISWAR_FORTCMDPOSTDATA.
    void reqFortCmdPostData();
    int64_t getMarshalTime() const;  // s until they are given again; 0: not now

    // --- The camp

    int getSelfMemberClass() const;  // gAtlantisRankType
    /// MESSAGE_ATLANTISWAR_CAMPPLAYERLIST.
    void reqCampPlayerList();
    std::vector<CampPlayer> getCampPlayerList() const;
    std::optional<CampPlayer> getCampPlayerByUid(Uid uid) const;
    /// MESSAGE_ATLANTISWAR_MEMBERCLASS.
    void reqSetMemberClass(Uid uid, int toLv, int memberClass);
    int getOccupyQueueArmyMinLv() const;  // of troops that may hold a place
    void reqSetArmyMinLv(int fromLv, int toLv);
    /// Calls his camp to a tile, counted from 0. MESSAGE_ATLANTISWAR_FOCUS_POS.
    void reqNotifyFocusPos(int x, int y, int64_t mapId);
    int64_t getFocusCallTime() const;  // when he last did; 0: not in this battle

    // --- Boosts and skills won in the battle. MESSAGE_ATLANTISWAR_BUFF_NOTIFY.

    std::vector<AtlantisBoost> getPlayerBuffList() const;
    std::vector<AtlantisBoost> getAtlentisWarData() const;  // of his camp
    /// The judge's verdict.
    void reqUsePostSkill();
    /// A boss's skill (gBuffEffect), for or against the lord of that city.
    void reqUseBossSkill(int64_t effect, Uid target);
};

class mapBuffCtrl : public Ctrl {
public:
    struct MaxBuff {
        int64_t plus = 0;
    };
    std::vector<int64_t> getMapBuff(int64_t mapId) const;
    std::optional<MaxBuff> getMaxBuff(int64_t mapId, int64_t buffId) const;  // the strongest of his team
};
