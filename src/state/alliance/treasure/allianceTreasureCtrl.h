#pragma once
#include "base/records/territory.h"
#include "state/ctrl.h"

/// What the player digs for in the alliance's treasure, and whom he helps there. Every request, refused or not, is followed by the
/// messages of the lists that it concerns.
class allianceTreasureCtrl : public Ctrl {
public:
    int64_t getJoin1hourTime() const;  // seconds left of his first hour in the alliance, in which all is closed

    // --- The offer

    std::vector<TreasureChest> getTreasureList() const;
    int getLeftChance() const;        // digs left today
    int64_t getNextFreeTime() const;  // seconds; 0: a dig is free now. Far off for who may not dig at all
    int64_t getNextAutoRefreshTime() const;
    int64_t getRefreshCostGold() const;  // 0: free
    struct DigButton {
        int status = 0;    // gTreasureBtnStatus
        int64_t gold = 0;  // that the next dig costs
    };
    DigButton getDigBtnStatus() const;

    // --- His own chests

    std::vector<TreasureChest> getDigList() const;
    struct DigState {
        int status = 0;    // gTreasureDigStatus
        int64_t time = 0;  // seconds until it opens
    };
    DigState getDigedBtnStatus(int index) const;
    bool isDigging() const;
    int getDigRewardCount() const;  // open chests that wait for him

    // --- Those of his allies

    std::vector<TreasureChest> getHelpList() const;
    int getHelpCount() const;  // helps left today
    struct HelpState {
        int status = 0;                                    // gTreasureHelpStatus
        int64_t gold = 0, openLeftTime = 0, openTime = 0;  // to open it at once from the start; seconds left, of so many
    };
    HelpState getHelpDigStatus(Uid ownUid, int index) const;
    bool isHelping() const;
    int getHelpRewardCount() const;

    /// The last request has no answer yet: what is told meanwhile comes of something else.
    bool isAwaitingAnswer() const { return awaited_ != 0; }
    void reqInitData();                                // MESSAGE_ALLIANCE_TREASURE_INIT_BACK
    void reqReFresh();                                 // MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH
    void reqDig(int index);                            // the same, and ..._DIGLIST_REFRESH
    void reqCallHelp(int index);                       // ..._DIGLIST_REFRESH
    void reqHelpAlies(Uid ownUid, int index);          // ..._HELPLIST_REFRESH
    void reqHelpAliesByGold(Uid ownUid, int index);    // the same
    void reqReceive(int kind, Uid ownUid, int index);  // 1 his own, 2 a share of an ally's
    void reqRecord(int kind);                          // 1 his own, 2 help: MESSAGE_ALLIANCE_TREASURE_REQ_INFO_BACK

private:
    void ask(std::string_view name, std::vector<int64_t> args, Realm::Work work);
    int64_t asked_ = 0, awaited_ = 0;  // 0: none
};
