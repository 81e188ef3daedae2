#include "state/worldMap/warHall/queueRoot.h"

#include "base/constants/allianceDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/mapDef.h"
#include "base/lists.h"
#include "base/records/scenes.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/warHall/warFilters.h"
#include "state/worldMap/worldMapDefine.h"

using Stage = MarchRecord::Stage;
using namespace gAllianceQueueClassType;

namespace {
/// A single march that is part of a fight between lords.
bool isOfWar(const MarchRecord& march) {
    using namespace gMapMoveLineServerType;
    constexpr int kinds[] = {
        moveLineTypeAttackLord,   moveLineTypeNpcAttack,      moveLineTypeAttackTreasure,      moveLineTypeAttackCamp,
        moveLineTypeAtkTorchMine, moveLineTypeAttackResource, moveLineTypeAttackAllianceBuild, moveLineTypeOccupy,
        moveLineTypeATBuilding,   moveLineTypeArmyHelp,       moveLineTypeGuardAllianceBuild,  moveLineTypeAttackWarTreasure};
    return march.purpose != worldMapDefine::worldMapTipButtonType_jianzao && std::ranges::count(kinds, queueTypeOf(march));
}

bool isHelp(const MarchRecord& march) {
    using namespace gMapMoveLineServerType;
    const int kind = queueTypeOf(march);  // a place's guards share theirs with who attacks it
    return march.purpose == worldMapDefine::worldMapTipButtonType_xiefang || kind == moveLineTypeArmyHelp ||
           kind == moveLineTypeGuardAllianceBuild;
}

struct Place {
    int64_t indexID = 0;
    int classType = pvp;
    bool isMass = false;
};

/// Where a march stands in the war list of the player's alliance.
std::optional<Place> placeOf(const MarchRecord& march, int64_t ownAid) {
    if (!ownAid || march.stage == Stage::Back) return {};
    if (march.rally) {
        const MarchRecord* leader = findMarch(Realm::seen(), march.rally);
        return leader ? placeOf(*leader, ownAid) : std::nullopt;
    }
    if (whyInVain(Realm::seen(), march)) return {};
    const bool isMass = leadsRally(march);
    const bool isOurs = march.lord && allianceIdOf(Realm::seen(), march.lord) == ownAid;
    if (isMass && isBeast(march.goal.type)) {
        if (!isOurs) return {};
        const bool needsTroops = march.stage == Stage::Mustering && !isRallyFull(Realm::seen(), march);
        return Place{march.id, needsTroops ? pve : pve_moving, true};
    }
    if (!isMass && (march.stage != Stage::Out || !isOfWar(march))) return {};
    const MapObject goal = goalOf(Realm::seen(), march);
    if (!isOurs && !isOnSideOf(Realm::seen(), Realm::seen().uid(), goal)) return {};
    const bool helps = isHelp(march);
    const int classType = march.origin.type == gMapObjTypeDef::mapObjTypeRelics ? pve : isOurs && !helps ? pvp : pvp_def;
    if (isMass) return Place{march.id, classType, true};
    constexpr int sides = 4, helpers = 0;  // who helps a city shares no line with who attacks it
    return Place{-(march.goal.id * sides + (helps ? helpers : classType)), classType, false};
}

/// The leader stays in front of his members.
void sortMarches(WarHall& line) {
    if (!line.isMass)
        std::ranges::stable_sort(line.queues, {}, [](const March& march) { return std::pair(march.statusEndTime, march.id); });
}

QueueRoot* const roots[] = {&QueueRoot::at(false), &QueueRoot::at(true)};

/// What changes together is followed together: an absence holds hundreds of changes.
const MarchListener tellWarHalls([](Realm& realm, const MarchRecord& march, MarchListener::Change) {
    static std::map<int64_t, int64_t> changed;
    static std::optional<uint64_t> waiting;  // since which generation
    if (std::exchange(waiting, realm.generation()) != realm.generation()) {
        changed.clear();
        realm.afterSaving([] {
            waiting.reset();
            for (const auto marches = std::exchange(changed, {}); QueueRoot * root : roots) root->follow(marches);
        });
    }
    changed[march.id] = march.goal.id;
});

const AfterChange<AllianceRecord> renameInWarHalls([](Realm& realm, int64_t aid) {
    realm.afterSaving([aid] {
        for (QueueRoot* root : roots) root->rename(aid);
    });
});

/// He has come to another map.
const AfterChange<MapMode> showWarHallOfMap([](Realm& realm, Uid lord) {
    if (lord != realm.uid()) return;
    realm.afterSaving([] {
        for (QueueRoot* root : roots) root->refresh();
    });
});

const MembershipListener refreshWarHalls([](Realm& realm, const MembershipListener::Change& change) {
    if (change.aid != allianceIdOf(realm, realm.uid()) && change.lord != realm.uid()) return;
    realm.afterSaving([] {
        for (QueueRoot* root : roots) root->refresh();
    });
});
}  // namespace

QueueRoot& QueueRoot::at(bool isWar) {
    static QueueRoot &home = *new QueueRoot(false), &war = *new QueueRoot(true);
    return isWar ? war : home;
}

// --- The lines

/// What happens on another map he can't join.
bool QueueRoot::lists(const MarchRecord& march) const {
    const bool isRadiance = kingdomClassOf(march.goal.mapId) == gKingdomClassType::radiance;
    return isWar_ ? isRadiance : !isRadiance && march.goal.mapId == viewer_->mapId;
}

QueueRoot::Lines& QueueRoot::lines() const {
    const Viewer viewer{Realm::seen().generation(), Realm::seen().uid(), getOwnTeamID(), worldMapDefine::ownMapId(),
                        Realm::seen().player<MarchFilters>()};
    if (viewer_ == viewer) return lines_;
    viewer_ = viewer;
    lines_.clear();
    lineOfMarch_.clear();
    for (const MarchRecord* march : marchesThat(Realm::seen(), [this](const MarchRecord& march) { return lists(march); })) put(*march);
    return lines_;
}

/// Where it belongs, as it is now.
void QueueRoot::put(const MarchRecord& march) const {
    const auto place = placeOf(march, viewer_->aid);
    if (!place) return;
    WarHall& line = lines_[place->indexID];
    if (line.queues.empty() || march.id == place->indexID) line.newClassType = place->classType;
    line.isMass = place->isMass;
    const auto known = std::ranges::find(line.queues, march.id, &March::id);
    if (known == line.queues.end()) line.queues.push_back(marchViewOf(Realm::seen(), march));
    else *known = marchViewOf(Realm::seen(), march);
    sortMarches(line);
    line.isFilter = line.queues.front().isFilter;
    lineOfMarch_[march.id] = place->indexID;
}

static void tellBadges() { VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::ALLIANCE_WAR}); }

void QueueRoot::follow(const std::map<int64_t, int64_t>& changed) {
    std::map<int64_t, int64_t> goals;  // with the line that has heard of it already, if it is only one
    bool isListed = false;
    for (const auto& [marchId, goalId] : changed) {
        const auto [before, now] = follow(marchId);
        isListed |= before || now;
        for (const int64_t line : std::set{before, now}) refile(line);
        const auto [goal, isNew] = goals.emplace(goalId, now);
        if (!isNew && goal->second != now) goal->second = 0;
    }
    // Whoever held the goal may have left it: then it is no longer ours, and nobody's defence.
    const auto isMisplaced = [&](const MarchRecord& march) {
        if (!goals.contains(march.goal.id) || changed.contains(march.id) || !lists(march)) return false;
        const auto place = placeOf(march, viewer_->aid);
        return (place ? place->indexID : 0) != valueIn(lineOfMarch_, march.id);
    };
    for (const MarchRecord* march : marchesThat(Realm::seen(), isMisplaced)) follow(march->id), isListed = true;
    for (const auto& [goalId, line] : goals) refreshGoal(goalId, line);
    told_ = lineOfMarch_;
    if (isListed) tellBadges();
}

/// The line in which it stood, and the one in which it stands.
std::pair<int64_t, int64_t> QueueRoot::follow(int64_t marchId) {
    Lines& all = lines();
    const MarchRecord* march = findMarch(Realm::seen(), marchId);
    const auto place = march && lists(*march) ? placeOf(*march, viewer_->aid) : std::nullopt;
    const int64_t before = valueIn(lineOfMarch_, marchId);
    if (before && (!place || place->indexID != before)) drop(before, marchId);
    if (place) {
        const bool wasFiltered = all.contains(place->indexID) && all.at(place->indexID).isFilter;
        put(*march);
        const WarHall line = all.at(place->indexID);
        const bool isNew = before != place->indexID;
        if (isNew) VeskDSendMessage(MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW{this, place->indexID, line, marchId});
        else if (wasFiltered != line.isFilter) VeskDSendMessage(MESSAGE_ALLIACNE_WAR_MAIN_FILER_STATUS{this, place->indexID, line});
        else VeskDSendMessage(MESSAGE_ALLIACNE_WAR_UPDATE_STATUS_NEW{this, place->indexID, line});
        if (line.isMass && isNew) VeskDSendMessage(MESSAGE_ALLIACNE_WAR_RALLY_ADD_NEW{this, place->indexID});
        else if (line.isMass) VeskDSendMessage(MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE_NEW{this, place->indexID});
    }
    return {before, place ? place->indexID : 0};
}

void QueueRoot::drop(int64_t indexID, int64_t marchId) {
    lineOfMarch_.erase(marchId);
    const auto found = lines_.find(indexID);
    if (found == lines_.end()) return;
    std::erase_if(found->second.queues, [=](const March& march) { return march.id == marchId; });
    MESSAGE_ALLIACNE_WAR_MAIN_DELETE_NEW gone{
        .queueRoot = this, .indexID = indexID, .newClassType = found->second.newClassType, .queueID = marchId};
    const bool isMass = found->second.isMass;
    if (found->second.queues.empty()) lines_.erase(found);
    else gone.data = found->second;
    VeskDSendMessage(gone);
    if (isMass) VeskDSendMessage(MESSAGE_ALLIACNE_WAR_RALLY_DELETE_NEW{this, indexID});
}

/// A rally against monsters that is full, or no longer is, stands in another list.
void QueueRoot::refile(int64_t indexID) {
    const auto line = lines_.find(indexID);
    const MarchRecord* leader = line == lines_.end() ? nullptr : findMarch(Realm::seen(), indexID);
    const auto place = leader ? placeOf(*leader, viewer_->aid) : std::nullopt;
    if (!place || place->classType == line->second.newClassType) return;
    line->second.newClassType = place->classType;
    VeskDSendMessage(MESSAGE_ALLIACNE_WAR_UPDATE_STATUS_NEW{this, indexID, line->second});
}

/// Its guards may be others now, which the other lines that lead there show.
void QueueRoot::refreshGoal(int64_t goalId, int64_t exceptLine) {
    std::vector<int64_t> changed;
    for (const auto& [indexID, line] : lines())
        if (indexID != exceptLine && line.queues.front().to.id == goalId) changed.push_back(indexID);
    renew(changed);
}

void QueueRoot::rename(int64_t aid) {
    const AllianceRecord* alliance = findAlliance(Realm::seen(), aid);
    if (!alliance) return;
    const auto isOutdated = [&](const MapEnd& end) { return end.aid == aid && end.allianceAbb != alliance->abbr; };
    std::vector<int64_t> changed;
    for (const auto& [indexID, line] : lines())
        if (std::ranges::any_of(line.queues, [&](const March& march) { return isOutdated(march.from) || isOutdated(march.to); }))
            changed.push_back(indexID);
    renew(changed);
}

void QueueRoot::renew(const std::vector<int64_t>& changed) {
    for (const int64_t indexID : changed)
        for (March& march : lines_.at(indexID).queues)
            if (const MarchRecord* record = findMarch(Realm::seen(), march.id)) march = marchViewOf(Realm::seen(), *record);
    for (const int64_t indexID : changed) {
        const WarHall* line = getWarHallData(indexID);
        if (!line) continue;
        const bool isMass = line->isMass;
        VeskDSendMessage(MESSAGE_ALLIACNE_WAR_UPDATE_STATUS_NEW{this, indexID, *line});
        if (isMass) VeskDSendMessage(MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE_NEW{this, indexID});
    }
}

void QueueRoot::refresh() {
    viewer_.reset();
    lines();
    if (std::exchange(told_, lineOfMarch_) == lineOfMarch_) return;
    VeskDSendMessage(MESSAGE_ALLIACNE_WAR_MAIN_REFRESH{this, {}});
    for (const auto& [marchId, indexID] : std::map(lineOfMarch_))  // for who counts them
        if (const WarHall* line = getWarHallData(indexID))
            VeskDSendMessage(MESSAGE_ALLIACNE_WAR_MAIN_ADD_NEW{this, indexID, *line, marchId});
    tellBadges();
}

// --- Questions

const QueueRoot::Lines& QueueRoot::getAllWarHallQueue() const { return lines(); }
const WarHall* QueueRoot::getWarHallData(int64_t indexID) const {
    const auto found = lines().find(indexID);
    return found == lines_.end() ? nullptr : &found->second;
}
std::vector<March> QueueRoot::getSortWarHallQueues(int64_t indexID) const {
    const WarHall* line = getWarHallData(indexID);
    return line ? line->queues : std::vector<March>();
}

int QueueRoot::getWarHallCountByClassType(int classType) const {
    return int(std::ranges::count_if(lines(), [=](const auto& line) { return line.second.newClassType == classType; }));
}
int QueueRoot::getWarHallAttackCount() const { return getWarHallCountByClassType(pvp); }
int QueueRoot::getWarHallDefendCount() const { return getWarHallCountByClassType(pvp_def); }
int QueueRoot::getWarHallActivityCount() const { return getWarHallCountByClassType(pve) + getWarHallCountByClassType(pve_moving); }

std::vector<March> QueueRoot::getMassQueuesAttackQueues(const March& rally) const {
    const MarchRecord* leader = findMarch(Realm::seen(), rally.id);
    if (!leader) return {rally};
    Marches marches = membersOfRally(Realm::seen(), rally.id);
    marches.insert(marches.begin(), leader);
    return marchViewsOf(Realm::seen(), marches);
}

std::vector<March> QueueRoot::getMassQueuesDefendQueues(const March& rally) const {
    std::vector<March> marches = marchViewsOf(Realm::seen(), helpersOf(Realm::seen(), rally.to.id));
    marches.insert(marches.begin(), March{.uid = rally.to.uid, .from = rally.to, .to = rally.to, .status = 2, .aid = rally.toAid});
    return marches;
}

namespace {
/// Each once. Marches without a lord have no face.
std::vector<PlayerCard> lordsBehind(Uid first, const Marches& marches) {
    std::vector<Uid> uids{first};
    for (const MarchRecord* march : marches) uids.push_back(march->lord);
    std::vector<PlayerCard> lords;
    for (const Uid uid : uids)
        if (uid && !std::ranges::count(lords, uid, &PlayerCard::uid)) lords.push_back(cardOf(Realm::seen(), uid));
    return lords;
}
}  // namespace

std::vector<PlayerCard> QueueRoot::getMassQueuesAttacker(const March& rally) const {
    return lordsBehind(rally.uid, membersOfRally(Realm::seen(), rally.id));
}
std::vector<PlayerCard> QueueRoot::getMassQueuesDefender(const March& rally) const {
    return lordsBehind(rally.to.uid, helpersOf(Realm::seen(), rally.to.id));
}

std::optional<March> QueueRoot::getWorkingCaptainQueue(const March& march) const {
    const Marches guards = marchesAt(Realm::seen(), march.to.id);
    if (!march.targetCaptured || guards.empty()) return {};
    const auto* captain = findIn(guards, march.to.uid, &MarchRecord::lord);
    return marchViewOf(Realm::seen(), captain ? **captain : *guards.front());
}

int64_t QueueRoot::getOwnTeamID() const { return allianceIdOf(Realm::seen(), Realm::seen().uid()); }

bool QueueRoot::isOurs(const MapEnd& end) const {
    if (end.aid && end.aid == getOwnTeamID()) return true;
    const auto object = findObject(Realm::seen(), end.mapObjId);
    return object && isOnSideOf(Realm::seen(), Realm::seen().uid(), *object);
}

bool QueueRoot::isBlock(const March& march) const {
    const int64_t own = getOwnTeamID(), other = march.aid == own ? march.toAid : march.aid;
    const auto& listed = Realm::seen().read<AllianceLists>(own).listed;
    return own && other && listed.contains(other) && listed.at(other) == gAllianceBWListType::BLACK;
}
