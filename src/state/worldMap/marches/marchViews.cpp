#include "state/worldMap/marches/marchViews.h"

#include "base/constants/armyDef.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/player/titles.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/warHall/warFilters.h"
#include "state/worldMap/worldMapDefine.h"

using Stage = MarchRecord::Stage;

namespace {
int statusOf(Stage stage) {
    using namespace gMapMoveLineStatusType;
    if (stage == Stage::Mustering) return moveLineStatusTypeRally;
    return stage == Stage::Waiting || stage == Stage::AtWork ? moveLineStatusTypeWorking : moveLineStatusTypeMoving;
}

int moveLineTypeOf(int queueType) {
    namespace server = gMapMoveLineServerType;
    namespace client = gMapMoveLineType;
    switch (queueType) {
        case server::moveLineTypeReturn:
            return client::moveLineTypeReturn;
        case server::moveLineTypeCollResource:
        case server::moveLineTypeOccupy:
            return client::moveLineTypecapture;
        case server::moveLineTypeRelicsExplore:
        case server::moveLineTypeDigTreasure:
            return client::moveLineTypeRelicsExplore;
        case server::moveLineTypeResourceHelp:
            return client::moveLineTypeResourceHelp;
        case server::moveLineTypeArmyHelp:
        case server::moveLineTypeGuardAllianceBuild:
        case server::moveLineTypeMassSlave:
            return client::moveLineTypeArmyHelp;
        case server::moveLineTypeSuperResource:
            return client::moveLineTypeSuperRes;
        default:
            return client::moveLineTypeAttackLord;
    }
}

int matrixTypeOf(const MarchRecord& march) {
    using namespace gMapMoveLineMatrixType;
    if (march.purpose == worldMapDefine::worldMapTipButtonType_zhencha) return moveLineMatrixTypeDetection;
    const bool isCaravan = march.troops.empty() && march.wounded.empty();
    return isCaravan ? moveLineMatrixTypeTrade : moveLineMatrixTypeTroop;
}

/// Tells the screens that list marches.
const MarchListener tellLists([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
    postOnceTo<MESSAGE_SERVER_WORLD_MAP_EVENT_LSIT_INFO_NEW>(realm, march.lord);
    const std::vector<MoveLine> line{{march.id, {.id = march.goal.id, .x = march.goal.x, .y = march.goal.y}}};
    const bool hasEnded = change == MarchListener::Change::Changed && (march.hasJustTurned() || march.stage == Stage::AtWork);
    if (change == MarchListener::Change::Started) realm.post(MESSAGE_SERVER_WORLD_MAP_MOVELINE_ADD{line});
    else if (hasEnded) realm.post(MESSAGE_SERVER_WORLD_MAP_MOVELINE_REMOVE{line});
});
}  // namespace

MapObject goalOf(const Realm& realm, const MarchRecord& march) { return findObject(realm, march.goal.id).value_or(march.goal); }

int queueTypeOf(const MarchRecord& march) {
    if (march.stage == Stage::Back) return gMapMoveLineServerType::moveLineTypeReturn;
    if (march.shownAs) return march.shownAs;
    if (march.rally) return gMapMoveLineServerType::moveLineTypeMassSlave;
    const Errand::Rules* errand = Errand::of(march.purpose, march.goal);
    return errand ? errand->queueType : 0;
}

bool isBeast(int type) {
    using namespace gMapObjTypeDef;
    constexpr int beasts[] = {mapObjTypeBoss, mapTypeWerewolf,        mapTypeWrathBeast,      mapTypeHuntFair,
                              wastelandBoss,  mapTypeHeroBattleBoss1, mapTypeHeroBattleBoss2, mapTypeAtlantisWarBoss};
    return std::ranges::count(beasts, type);
}

/// Its kind, as rows and cards tell it apart. An army from nowhere on the map has none.
static int64_t objIdOf(const MapObject& object) {
    using namespace gMapObjTypeDef;
    const bool isKnownByKind = object.type == mapObjTypeBoss || object.type == mapObjTypeAllianceBuild;
    if (object.isCity() || isKnownByKind) return object.isCity() ? object.holder : object.subType;
    return object.classId || !object.id ? object.classId : std::max(1, object.subType);
}

/// Many marches may begin or end at the same lord's.
class HolderCards {
public:
    explicit HolderCards(const Realm& realm) : realm_(realm) {}
    const PlayerCard& of(Uid holder) {
        const auto [card, isNew] = cards_.try_emplace(holder);
        if (isNew) card->second = cardOf(realm_, holder);
        return card->second;
    }

private:
    const Realm& realm_;
    std::map<Uid, PlayerCard> cards_;
};

static MapEnd mapEndOf(const Realm& realm, const MapObject& object, const PlayerCard& holder) {
    const AllianceRecord* alliance = findAlliance(realm, object.aid ? object.aid : holder.aid.value_or(0));
    return {.uid = object.holder,
            .id = object.id,
            .name = object.holder ? holder.nickName : mapObjUtil::getBuildName(object.type, object.subType, object.classId),
            .headid = holder.iconID,
            .avatar = holder.avatar,
            .totalFc = holder.totalFc,
            .allianceAbb = alliance ? alliance->abbr : "",
            .allianceFlag = alliance ? alliance->flag : 0,
            .allianceRank = holder.aid ? std::optional(membershipOf(realm, object.holder).rank) : std::nullopt,
            .aid = alliance ? alliance->aid : 0,
            .objType = object.type,
            .objId = objIdOf(object),
            .mapObjId = object.id,
            .subMapType = object.subType,
            .bossType = isBeast(object.type) ? object.subType : 0,
            .lv = object.level,
            .castleLv = holder.cityLevel,
            .isKing = object.isCity() && isKing(realm, object.holder),
            .x = object.x,
            .y = object.y,
            .helpCount = int(marchesAt(realm, object.id).size())};
}

MapEnd mapEndOf(const Realm& realm, const MapObject& object) { return mapEndOf(realm, object, cardOf(realm, object.holder)); }

static March marchViewOf(const Realm& realm, const MarchRecord& march, HolderCards& cards) {
    const MapObject goal = goalOf(realm, march), origin = march.origin.type ? march.origin : cityObjectOf(realm, march.lord);
    const RallyTerms& terms = leaderOf(realm, march).terms;
    March view{.id = march.id,
               .uid = march.lord,
               .from = mapEndOf(realm, origin, cards.of(origin.holder)),
               .to = mapEndOf(realm, goal, cards.of(goal.holder)),
               .heroInfo = march.heroes,
               .armsInfo = march.arms,
               .status = statusOf(march.stage),
               .statusStartTime = march.began,
               .statusEndTime = march.ends,
               .initMoveTime = march.began,
               .totalNum = battle::countOf(march.troops),
               .queueType = queueTypeOf(march),
               .moveLineType = leadsRally(march) ? gMapMoveLineType::moveLineTypeMass : moveLineTypeOf(queueTypeOf(march)),
               .matrixType = matrixTypeOf(march),
               .isMainQueue = !march.rally,
               .isForbidSpeed = terms.forbidsSpeedUps,
               .maxMassNum = leadsRally(march) ? rallyRoomOf(realm, march.lord) : 0,
               .maxHelpNum = goal.isCity() ? embassyRoomOf(realm, goal.holder) : 0,
               .moveTimeSpan = {{1, std::max<int64_t>(0, march.ends - march.began)}},
               .forbidArmyClass = terms.barredClasses,
               .armyMinLv = terms.lowestLevel,
               .mapId = goal.mapId,
               .canSpeedUp = checkSpeedUp(realm, realm.uid(), march) != marchErrors::noSpeedUp};
    if (const int drums = effectOf(realm, march.lord, gAttributeEnum::MASS_SLAVE_ATTACK_RATE); drums && (march.rally || leadsRally(march)))
        view.attr[gAttributeEnum::MASS_SLAVE_ATTACK_RATE] = drums;
    view.aid = view.from.aid, view.toAid = view.to.aid;
    view.targetCaptured = !goal.isCity() && goal.type != gMapObjTypeDef::mapObjTypeAllianceBuild && !marchesAt(realm, goal.id).empty();
    if (march.stage == Stage::AtWork) view.guardBeginTime = march.began;
    for (const auto& [id, count] : march.troops) view.army.push_back({id, count});
    view.isFilter = isFilteredOut(realm, march);
    return view;
}

March marchViewOf(const Realm& realm, const MarchRecord& march) {
    HolderCards cards(realm);
    return marchViewOf(realm, march, cards);
}

std::vector<March> marchViewsOf(const Realm& realm, const Marches& marches) {
    HolderCards cards(realm);
    std::vector<March> views;
    views.reserve(marches.size());
    for (const MarchRecord* march : marches) views.push_back(marchViewOf(realm, *march, cards));
    return views;
}
