#pragma once
#include "base/records/city.h"
#include "state/ctrl.h"

/// The player's city: its buildings and resources, and what he asks of the builders.
class cityCtrl : public Ctrl {
public:
    /// The building of that kind; `iid` tells several apart.
    std::optional<BuildCell> getBuildCell(int64_t bid, int64_t iid = 0) const;
    std::optional<BuildCell> getBuildCellByIndex(int64_t index) const;
    /// The buildings of one kind; all without one.
    std::vector<BuildCell> getBuildCellList(int64_t bid = 0) const;
    struct Highest {
        int lv = 0;
        int64_t iid = 0;
    };  // 0 without such a building
    Highest getBuildMaxLv(int64_t bid) const;
    Highest getBuildMaxStarLv(int64_t bid) const;
    int64_t getBuildCount(int64_t bid) const;
    int getCastleLevel() const { return getBuildMaxLv(101).lv; }
    int getCastleLv() const { return getCastleLevel(); }
    int64_t getResCount(ItemId resource) const;
    int64_t getNormalRes(ItemId resource) const;  // that may be sent to allies
    void sendLeftCanGetResByUid(Uid lord);        // MESSAGE_MARKET_REQ_OTHERINFO_BACK: what he may still be sent today
    int64_t getDailyResLimit() const;             // that may be bought in a day, and held
    int64_t getResMaxTotal() const;
    int getDemolishCount() const;  // demolitions begun today; ten are allowed
    struct Place {
        int x = 0, y = 0;
    };
    Place getCurCityPos() const;             // on the world map
    bool getCastleUpgradePopStatus() const;  // what the castle's last level unlocked was not yet shown
    bool isAreaOpen(int64_t areaid) const;

    // `mode` is an OPERATE_MODE. MESSAGE_CHEAT_BUILD_SUCCESS, at the end of the work the two messages of the queue.
    void addBuildReq(int64_t index, int mode, int64_t bid);
    void upgradeBuildReq(int64_t index, int mode, int64_t bid);
    void upgradeBuildStarReq(int64_t index, int mode, int64_t bid);
    void demolishBuildReq(int64_t index);
    /// Two buildings of the fields change places; one may also move to a free field.
    void exchangeBuildReq(int64_t from, int64_t to);
    /// MESSAGE_MAINCITYVIEW_ADD_HARVEST_FLOATING with the amount, and MESSAGE_RESOURCE_UPDATE.
    void collectResReq(int64_t bid, int64_t iid);
    /// Doubles what a field yields for a day; `mode` is a BUILD_EXCHANGE_MODE, the item one that boosts that field.
    void speedUpResReq(int64_t bid, int64_t iid, int mode, ItemId item = 0);
    /// MESSAGE_SERVER_MAINCITYVIEW_UNLOCK_AREA_SUCCESS.
    void openGroundReq(int64_t areaid);
    /// Rents the second builder for so many periods of two days. MESSAGE_BUILDER_OPEN.
    void openChargeQueueReq(int64_t count);

    // Masteries. MESSAGE_MASTERY_VIEW_REFRESH.
    std::optional<Mastery> getMasteryByMid(int64_t mid) const;  // none while it is locked
    void sendReqMasteryUnlock(int64_t mid);
    void sendReqMasteryUpgrade(int64_t mid, int mode);
    void sendReqMasteryStars(int64_t mid, int64_t buffId);
    void sendReqMasteryReset(int64_t mid);
    // Construction drawings. MESSAGE_UPDATE_MASTERY_DRAWING_VIEW.
    std::optional<DrawingRun> getDrawingData() const;
    bool hasEverDrawn() const;
    void sendReqMasteryDrawStart(int64_t seconds, const std::map<ItemId, int64_t>& tools);
    void sendReqMasteryDrawReceive();

    void sendPopCastleLv();  // it was shown
};
