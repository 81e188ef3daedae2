/*
 * Declares the card that shows one boost in a list, and the record handed from it to the boost's
 * own screen. One init method is called to fill the card, and it can be filled again for another
 * boost, as each one starts from a reset look. Whether time runs decides the card's height.
 */
#pragma once
#include "base/records/city.h"
#include "engine/widget/widgets.h"
#include "state/city/legendMCtrl.h"
#include "ui/baseView.h"

class citybuffProgressBar;
class intetiorTrickSkill;
struct AtlantisBoost;
struct UsedAtlantisSkill;

/// What a boost's own screen needs of it.
struct CityBuffRecord {
    int64_t bid = 0;  // gBuffEffect
    std::string buffname, bufdes, buftip, icon;
    int clashType = 0, quaitly = 1;
    ItemId itemID = 0;  // of an event, the item that gives it
};

/// A boost of the city, of any source. Most lead somewhere.
class citybuffSingle : public baseView {
public:
    // Static, so a list can measure a row before any card exists: 160 high with a bar, 128
    // without.
    static constexpr engine::Size sizeOf(bool isRunning) { return {640, isRunning ? 160.f : 128.f}; }
    explicit citybuffSingle(engine::Body body = "citybuffSingle");

    void initData(int64_t effect);
    void initNewPlayerBuffData(int64_t buffID);
    void initLegendMBuffData(const legendMCtrl::Achievement& achievement);
    void initLegendPersonalOfficial(int64_t titleID, int64_t mapId = 0);
    void initLegendWorldOfficial(int64_t titleID, int64_t mapId = 0);
    void initHegemonOfficial(int64_t titleID);
    void initKingBattleData();
    void initAttackMonsterData(ItemId itemID);
    void initHalloweenData(ItemId itemID);
    void initIntetiorTrickData(const intetiorTrickSkill& skill);
    void initAtlantisOutWarBuff(const UsedAtlantisSkill& skill);
    struct MapBuff {
        int64_t skillId = 0, buffId = 0, plus = 0;
    };
    void initAtlantisMapBuff(const MapBuff& buff);
    void initAtlantisInWarBuff(const AtlantisBoost& boost);

private:
    struct Look {
        std::string name, icon, des;
        int level = 1;  // of the frame
        // If this is empty, the frame is chosen by `level`.
        std::string frame;
    };
    void resetSingle(const Look& look, engine::Fn<> tapped = {});
    void setRunning(bool isRunning);
    citybuffProgressBar& showBar();
    void showIfRuns(const std::optional<Buff>& buff);

    engine::Text& description_ = child<engine::Text>("Text_des");
    engine::Text& source_ = child<engine::Text>("Text_newPlayer");
    // Its class is only declared here, so it is bound in the constructor, where the full type is
    // known.
    citybuffProgressBar& bar_;
};
