#include "state/worldMap/watchTower.h"

#include "base/constants/buildDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/watchTowerDef.h"
#include "state/army/armyCtrl.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/escorts.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/marches/prospects.h"

using Stage = MarchRecord::Stage;
using namespace gMapMoveLineServerType;

namespace {
bool isSoul(const March& march) { return march.from.objType == gMapObjTypeDef::mapObjTypeRelics; }

/// It goes to his city, to his troops, or joins his rally; or its lord asks him to escort it.
bool comesTo(Uid lord, const MarchRecord& march) {
    if (!march.isComing() || march.lord == lord || whyInVain(Realm::seen(), march)) return false;
    const MapObject& goal = march.goal;
    return (goal.isCity() && goal.holder == lord) || isInvitedTo(Realm::seen(), lord, march) ||
           std::ranges::count(marchesAt(Realm::seen(), goal.id), lord, &MarchRecord::lord);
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

/// How long it marches; if it still gathers, how long it then will.
int64_t moveSecondsOf(const March& march) {
    const MarchRecord* record = findMarch(Realm::seen(), march.id);
    if (march.status != gMapMoveLineStatusType::moveLineStatusTypeRally || !record) return march.statusEndTime - march.statusStartTime;
    return arrivalOf(Realm::seen(), *record) - record->ends;
}

void change(void (*change)(WatchMarks&, int64_t), int64_t id = 0) {
    Realm::running().perform("watchMarks", [=](Realm& realm) {
        change(realm.player<WatchMarks>(), id);
        return ErrCode{};
    });
}

const MarchListener tellTower([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
    if (change == MarchListener::Change::Home && realm.read<WatchMarks>(realm.uid()).ignored.contains(march.id))
        realm.of<WatchMarks>(realm.uid()).ignored.erase(march.id);
    // With the player's own troops come and go those who march against them.
    std::vector<int64_t> concerned{march.id};
    if (march.lord == realm.uid())
        for (const MarchRecord* other : marchesThat(realm, [&](const MarchRecord& other) { return other.goal.id == march.goal.id; }))
            if (other->lord != march.lord) concerned.push_back(other->id);
    realm.afterSaving([concerned] {
        for (const int64_t id : concerned) WatchTower::ofPlayer().follow(id);
    });
});

const MembershipListener renewTower([](Realm& realm, const MembershipListener::Change& change) {
    if (change.lord == realm.uid()) realm.afterSaving([] { WatchTower::ofPlayer().renew(); });
});

/// As much of them as is known: their number, who they are, all.
HeroList revealedHeroes(const HeroList& heroes, int tower) {
    using namespace gWatchTowerAuthType;
    HeroList revealed;
    if (watchTowerReveals(tower, heroAll)) return heroes;
    for (const TroopHero& hero : heroes) {
        if (watchTowerReveals(tower, heroType)) revealed.push_back({hero.heroID, 0, 0, hero.quality});
        else if (watchTowerReveals(tower, heroNum)) revealed.push_back({});
    }
    return revealed;
}

std::optional<std::vector<TroopCount>> revealedArmy(std::vector<TroopCount> army, int tower) {
    constexpr int64_t hidden = -1;
    if (!watchTowerReveals(tower, gWatchTowerAuthType::armyType)) return {};
    if (!watchTowerReveals(tower, gWatchTowerAuthType::detailArmy))
        for (TroopCount& troop : army) troop.num = hidden;
    return army;
}

std::vector<WatchView::Skill> skillsIn(const LevelsById& levels) {
    std::vector<WatchView::Skill> skills;
    for (const auto& [id, level] : levels)
        if (level > 0) skills.push_back({id, level});
    return skills;
}
}  // namespace

WatchTower& WatchTower::ofPlayer() {
    static WatchTower& tower = *new WatchTower;
    return tower;
}

WatchTower::Queue& WatchTower::queue() const {
    const Uid lord = Realm::seen().uid();
    const Viewer viewer{Realm::seen().generation(), lord, Realm::seen().player<MarchFilters>()};
    if (viewer_ == viewer) return queue_;
    viewer_ = viewer;
    queue_.clear();
    souls_.clear();
    for (const MarchRecord* march : marchesThat(Realm::seen(), [&](const MarchRecord& march) { return comesTo(viewer.uid, march); })) {
        const March view = marchViewOf(Realm::seen(), *march);
        (isSoul(view) ? souls_ : queue_)[march->id] = view;
    }
    return queue_;
}

void WatchTower::follow(int64_t marchId) {
    Queue& marches = queue();
    const MarchRecord* record = findMarch(Realm::seen(), marchId);
    if (!record || !comesTo(Realm::seen().uid(), *record)) {
        if (marches.erase(marchId)) VeskDSendMessage(MESSAGE_SERVER_WATCHTOWER_REMOVEINFO{marchId});
        if (souls_.erase(marchId)) VeskDSendMessage(MESSAGE_SERVER_WATCHSOULTOWER_REMOVEINFO{marchId});
        return;
    }
    const March march = marchViewOf(Realm::seen(), *record);
    const bool isNew = (isSoul(march) ? souls_ : marches).insert_or_assign(marchId, march).second;
    if (isSoul(march) && isNew) VeskDSendMessage(MESSAGE_SERVER_WATCHSOULTOWER_ADDINFO{marchId, march});
    else if (isSoul(march)) VeskDSendMessage(MESSAGE_SERVER_WATCHSOULTOWER_EDITINFO{marchId, march});
    else if (isNew) VeskDSendMessage(MESSAGE_SERVER_WATCHTOWER_ADDINFO{marchId, march});
    else VeskDSendMessage(MESSAGE_SERVER_WATCHTOWER_EDITINFO{marchId, march});
}

void WatchTower::renew() {
    viewer_.reset();
    VeskDSendMessage(MESSAGE_SERVER_WATCHTOWER_REFRESHALL{});
}

const WatchTower::Queue& WatchTower::getAllWatchTowerQueue() const { return queue(); }
const March* WatchTower::getWatchTowerData(int64_t id) const {
    const auto found = queue().find(id);
    return found == queue_.end() ? nullptr : &found->second;
}
const WatchTower::Queue& WatchTower::getRomanWatchTowerQueue() const {
    queue();
    return souls_;
}

bool WatchTower::judgeCouldWarning(int64_t marchId) {
    const MarchRecord* march = findMarch(Realm::seen(), marchId);
    return march && isThreat(Realm::seen(), *march);
}
int WatchTower::getRedFrmCount() const {
    return int(
        std::ranges::count_if(queue(), [this](const auto& each) { return judgeCouldWarning(each.first) && !isRedFrmIgnore(each.first); }));
}
bool WatchTower::isAlarmed() const { return getRedFrmCount() > 0 || (!isIgnoreRomanSoul() && !getRomanWatchTowerQueue().empty()); }
BedsForFallen WatchTower::getBedsForAttacked() const { return bedsForAttacked(Realm::seen(), Realm::seen().uid()); }
bool WatchTower::isRedFrmIgnore(int64_t id) const { return Realm::seen().player<WatchMarks>().ignored.contains(id); }
bool WatchTower::isIgnoreRomanSoul() const { return Realm::seen().player<WatchMarks>().ignoresSouls; }

void WatchTower::addRecordQ() {
    change([](WatchMarks& marks, int64_t) {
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

std::optional<double> getStatusRemainTime(const WatchView& march) {
    return march.statusEndTime ? std::optional(double(*march.statusEndTime - Realm::seen().now())) : std::nullopt;
}

WatchView getFilterDataByWatchTower(const March& march) {
    using namespace gWatchTowerAuthType;
    const int tower = buildingLevelOf(Realm::seen(), Realm::seen().uid(), BUILDID::WATCH_TOWER);
    const auto reveals = [=](int detail) { return watchTowerReveals(tower, detail); };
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
    if (reveals(godArms_march)) view.armsInfo = march.armsInfo;
    if (reveals(tech)) view.technology = skillsIn(researchOf(Realm::seen(), march.uid));
    if (reveals(skill)) view.ability = skillsIn(talentsOf(Realm::seen(), march.uid));
    view.army = revealedArmy(march.army, tower);
    view.heroInfo = revealedHeroes(march.heroInfo, tower);
    view.cartLv = Realm::seen().read<Cart>(march.id).level;
    if (const MarchRecord* record = findMarch(Realm::seen(), march.id); record && march.queueType == moveLineTypeResourceHelp) {
        view.resources = record->load;
        view.taxRate = int(marketTaxOf(Realm::seen(), march.uid));
    }
    return view;
}
