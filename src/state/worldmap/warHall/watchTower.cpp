/*
 * Keeps the list of marches that come at the player and tells the screens when one is added,
 * changed or gone. tellTower hears of each change to a march and, once it is saved, has follow
 * bring the list up to date. The list is only a cache built from the realm, while the marks of
 * what he ignores are kept in the realm itself and written through change. What he gets to see of
 * a march is cut down to the level of his tower by getFilterDataByWatchTower.
 */
#include "state/worldmap/warHall/watchTower.h"

#include "app/constdef/buildDef.h"
#include "app/constdef/mapDef.h"
#include "app/constdef/watchTowerDef.h"
#include "state/kingdom/lords.h"
#include "state/worldmap/marches/errand.h"
#include "state/worldmap/marches/limits.h"
#include "state/worldmap/marches/marchViews.h"

using Stage = MarchRecord::Stage;
using namespace gMapMoveLineServerType;

namespace {
bool isSoul(const March& march) { return march.from.objType == gMapObjTypeDef::mapObjTypeRelics; }

/// It goes to his city, to his troops, or joins his rally.
bool comesTo(Uid lord, const MarchRecord& march) {
    // Marches that have turned back or stay somewhere come to nobody, and neither do his own.
    const bool isComing = march.stage == Stage::Out || march.stage == Stage::Mustering;
    if (!isComing || march.lord == lord) return false;
    return march.goal.holder == lord || std::ranges::count(marchesAt(Realm::seen(), march.goal.id), lord, &MarchRecord::lord);
}

bool threatens(int queueType) {
    // Whatever is not named here is a threat, so a new peaceful kind of march has to be added or
    // it will raise the alarm.
    constexpr int friendly[] = {moveLineTypeResourceHelp, moveLineTypeArmyHelp, moveLineTypeMassSlave, moveLineTypeGuardAllianceBuild,
                                moveLineTypeEscort};
    return !std::ranges::count(friendly, queueType);
}

int armyFromTypeOf(const MapEnd& from) {
    using namespace gMapObjTypeDef;
    switch (from.objType) {
        case mapObjTypeRelics:
            return gArmyFromType::rome;
        case mapObjTypeBattlefieldSite:
            return gArmyFromType::allianceWar;
        case mapObjTypeRemainsWar:
            return gArmyFromType::ruinsWar;
        case mapObjNewTrialCity:
            return gArmyFromType::devilValley;
        default:
            return gArmyFromType::castle;
    }
}

/// Of one that still gathers: how long it will then march.
int64_t moveSecondsOf(const March& march) {
    const MarchRecord* record = findMarch(Realm::seen(), march.id);
    // While a rally gathers, its status times span the waiting, not the way, so the march is
    // reckoned anew from troops, heroes and arms. If its record is gone, the status times have to
    // do.
    if (march.status != gMapMoveLineStatusType::moveLineStatusTypeRally || !record) return march.statusEndTime - march.statusStartTime;
    return MarchBonus(Realm::seen(), record->lord, record->heroes, record->arms).secondsFor(record->way, record->troops, record->goal.type);
}

// It takes a plain function pointer, so the lambdas given to it cannot capture anything; the id is
// passed along for them instead.
void change(void (*change)(WatchMarks&, int64_t), int64_t id = 0) {
    Realm::running().perform("watchMarks", [=](Realm& realm) {
        change(realm.player<WatchMarks>(), id);
        return ErrCode{};
    });
}

const MarchListener tellTower([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
    // The mark of a march that is home has no more use and would stay in the set for good. It is
    // looked up by reading first, so the marks are opened for writing only if there is one to
    // erase.
    if (change == MarchListener::Change::Home && realm.read<WatchMarks>(realm.uid()).ignored.contains(march.id))
        realm.of<WatchMarks>(realm.uid()).ignored.erase(march.id);
    // Only the id is kept, as the march itself may be gone by then. follow reads the realm as it
    // is seen, so it has to wait for the saving.
    realm.afterSaving([id = march.id] { WatchTower::ofPlayer().follow(id); });
});
}  // namespace

WatchTower& WatchTower::ofPlayer() {
    // Never destroyed, so late callers at the end of the program still find it.
    static WatchTower& tower = *new WatchTower;
    return tower;
}

WatchTower::Queue& WatchTower::queue() const {
    const Viewer viewer{Realm::seen().generation(), Realm::seen().uid(), Realm::seen().player<MarchFilters>()};
    // The list is rebuilt only for another realm generation, player or set of filters. A change to
    // a single march does not show here; follow has to enter it.
    if (viewer_ == viewer) return queue_;
    viewer_ = viewer;
    queue_.clear();
    for (const MarchRecord* march : marchesThat(Realm::seen(), [&](const MarchRecord& march) { return comesTo(viewer.uid, march); }))
        queue_[march->id] = marchViewOf(Realm::seen(), *march);
    return queue_;
}

void WatchTower::follow(int64_t marchId) {
    Queue& all = queue();
    const MarchRecord* record = findMarch(Realm::seen(), marchId);
    // Asked before all[marchId] below, which would create the entry and make every march look
    // known.
    const bool isKnown = all.contains(marchId);
    // One branch for a march that has ended, turned back or no longer aims at him. The message
    // goes out only if it was listed, so the many marches of others stay silent.
    if (!record || !comesTo(Realm::seen().uid(), *record)) {
        if (all.erase(marchId)) VeskDSendMessage(MESSAGE_SERVER_WATCHTOWER_REMOVEINFO{marchId});
        return;
    }
    const March march = all[marchId] = marchViewOf(Realm::seen(), *record);
    if (isKnown) VeskDSendMessage(MESSAGE_SERVER_WATCHTOWER_EDITINFO{marchId, march});
    else VeskDSendMessage(MESSAGE_SERVER_WATCHTOWER_ADDINFO{marchId, march});
}

const WatchTower::Queue& WatchTower::getAllWatchTowerQueue() const { return queue(); }
const March* WatchTower::getWatchTowerData(int64_t id) const {
    const auto found = queue().find(id);
    // The pointer leads into the cache: it is good only until the march is removed or the list is
    // rebuilt, so it must not be kept.
    return found == queue_.end() ? nullptr : &found->second;
}
WatchTower::Queue WatchTower::getRomanWatchTowerQueue() const {
    // A copy, since the others are erased from it and the shared list must stay whole.
    Queue souls = queue();
    std::erase_if(souls, [](const auto& each) { return !isSoul(each.second); });
    return souls;
}

bool WatchTower::judgeCouldWarning(const WatchView& view) { return threatens(view.queueType); }
bool WatchTower::judgeCouldWarning(const March& march) { return threatens(march.queueType); }
int WatchTower::getRedFrmCount() const {
    return int(std::ranges::count_if(queue(), [this](const auto& each) {
        // Souls are left out here whatever their marks say; for them there is the separate
        // ignoresSouls.
        return !isSoul(each.second) && judgeCouldWarning(each.second) && !isRedFrmIgnore(each.first);
    }));
}
bool WatchTower::isRedFrmIgnore(int64_t id) const { return Realm::seen().player<WatchMarks>().ignored.contains(id); }
bool WatchTower::isIgnoreRomanSoul() const { return Realm::seen().player<WatchMarks>().ignoresSouls; }

void WatchTower::addRecordQ() {
    change([](WatchMarks& marks, int64_t) {
        // Marks everything now listed, friendly marches and souls included. Marches that come
        // later are not covered.
        for (const auto& [id, march] : WatchTower::ofPlayer().getAllWatchTowerQueue()) marks.ignored.insert(id);
    });
}
void WatchTower::controlRecordQ(int64_t id, IgnoreMark mark) {
    if (mark == IgnoreMark::add) change([](WatchMarks& marks, int64_t id) { marks.ignored.insert(id); }, id);
    else change([](WatchMarks& marks, int64_t id) { marks.ignored.erase(id); }, id);
}
void WatchTower::ignoreRomanSoul() {
    change([](WatchMarks& marks, int64_t) { marks.ignoresSouls = true; });
}

WatchView getFilterDataByWatchTower(const March& march) {
    using namespace gWatchTowerAuthType;
    const int tower = buildingLevelOf(Realm::seen(), Realm::seen().uid(), BUILDID::WATCH_TOWER);
    const auto reveals = [=](int detail) { return watchTowerReveals(tower, detail); };
    // These fields are filled at any level of the tower. Those below keep their defaults until the
    // tower reveals them, so a screen must take an empty one as unknown, not as none.
    WatchView view{.id = march.id,
                   .from = march.from,
                   .queueType = march.queueType,
                   .status = march.status,
                   .armyFromType = armyFromTypeOf(march.from),
                   .statusTotalTime = march.statusEndTime - march.statusStartTime,
                   .moveTotalTime = moveSecondsOf(march),
                   .isFilter = march.isFilter,
                   .isRedFrmIgnore = WatchTower::ofPlayer().isRedFrmIgnore(march.id)};
    if (reveals(target)) view.to = march.to;
    if (reveals(targetPos)) view.fromTile = Tile{march.from.x, march.from.y};
    if (reveals(reciveTime)) view.statusEndTime = march.statusEndTime;
    if (reveals(totalArmy)) view.totalNum = march.totalNum;
    if (reveals(allLordLevel)) view.level = lordLevelOf(Realm::seen(), march.uid);
    if (reveals(detailArmy)) view.army = march.army;
    if (reveals(heroAll)) view.heroInfo = march.heroInfo;
    if (reveals(godArms_march)) view.armsInfo = march.armsInfo;
    return view;
}
