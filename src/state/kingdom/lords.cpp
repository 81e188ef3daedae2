#include "state/kingdom/lords.h"

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "base/text/folding.h"
#include "engine/text/language.h"
#include "state/army/army.h"
#include "state/city/buffs.h"
#include "state/city/city.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/names.h"
#include "state/kingdom/simulated.h"
#include "state/kingdom/talents.h"
#include "state/player/lord.h"
#include "state/player/titles.h"
#include "state/player/vip.h"
#include "state/realm/postOnce.h"
#include "state/research/technologies.h"

namespace {
struct LastLogin {
    static constexpr std::string_view name = "lastLogin";
    int64_t time = 0;
    KEPT(time)
};
const AtLogin noteLogin("noteLogin", [](Realm& realm) { realm.player<LastLogin>().time = realm.present(); });

/// What a simulated lord is called instead of his seed's name.
struct NewName {
    static constexpr std::string_view name = "newName";
    std::string text;
    KEPT(text)
};

std::string_view nameOf(const Realm& realm, Uid lord) {
    if (!isSimulated(lord)) return realm.read<Lord>(lord).nickName;
    if (const NewName* chosen = realm.find<NewName>(lord)) return chosen->text;
    const SeededLord* seeded = populationOf(realm).lord(lord);
    return seeded ? std::string_view(seeded->name) : "";
}

PlayerCard cardOfAccount(const Realm& realm, Uid uid) {
    const Lord& lord = realm.read<Lord>(uid);
    return {.iconID = lord.imageId,
            .avatar = lord.avatar,
            .language = languageOfCode(engine::language()),
            .official = isKing(realm, uid) ? std::optional<int64_t>(gKingOfficialType::king) : std::nullopt};
}

PlayerCard cardOfSimulated(const SimulatedLord& lord) {
    const SeededLord& seeded = lord.seeded();
    return {.iconID = seeded.head, .avatar = seeded.avatar, .sourceKid = seeded.sourceKid, .language = seeded.language};
}
}  // namespace

bool isSimulated(Uid uid) { return uid >= Population::firstUid; }
bool isLord(const Realm& realm, Uid uid) { return isSimulated(uid) ? populationOf(realm).lord(uid) != nullptr : realm.hasAccount(uid); }

std::vector<Uid> lordsOf(const Realm& realm, int64_t kid) {
    std::vector<Uid> lords = kid == homeKingdom ? realm.players() : std::vector<Uid>();
    for (const SeededLord& lord : populationOf(realm).lordsOf(kid)) lords.push_back(lord.uid);
    return lords;
}

std::optional<Uid> lordNamed(const Realm& realm, std::string_view name) {
    const std::string wanted = foldedText(name);
    for (int64_t kid = 1; kid <= kingdomCount; ++kid)
        for (const Uid lord : lordsOf(realm, kid))
            if (foldedText(nameOf(realm, lord)) == wanted) return lord;
    return {};
}

std::vector<Uid> searchLords(const Realm& realm, std::string_view text, int64_t kid) {
    const std::string wanted = foldedText(text);
    std::vector<Uid> lords = lordsOf(realm, kid);
    std::erase_if(lords, [&](Uid lord) { return foldedText(nameOf(realm, lord)).find(wanted) == std::string::npos; });
    return lords;
}

std::vector<Uid> lordsOfSize(const Realm& realm, int castleLevel, size_t count, int64_t kid) {
    std::vector<std::pair<int, Uid>> byDistance;
    for (const SeededLord& lord : populationOf(realm).lordsOf(kid))
        byDistance.emplace_back(std::abs(castleLevelOf(realm, lord.uid) - castleLevel), lord.uid);
    std::ranges::sort(byDistance);
    std::vector<Uid> lords;
    for (const auto& [distance, lord] : std::span(byDistance).first(std::min(count, byDistance.size()))) lords.push_back(lord);
    return lords;
}

PlayerCard introductionOf(const Realm& realm, Uid lord) {
    if (!isLord(realm, lord)) return {};
    const auto simulated = SimulatedLord::find(realm, lord);
    PlayerCard card = simulated ? cardOfSimulated(*simulated) : cardOfAccount(realm, lord);
    card.uid = lord;
    card.nickName = nameOf(realm, lord);
    card.kid = kingdomOf(realm, lord);
    card.cityLevel = castleLevelOf(realm, lord);
    if (const int64_t mapId = cityPlaceOf(realm, lord).mapId; mapId != card.kid && GAME_KINGDOM_ID_ASSIGN::GAME.contains(mapId))
        card.sourceKid = std::exchange(card.kid, mapId);
    if (const AllianceRecord* alliance = findAlliance(realm, allianceIdOf(realm, lord))) {
        card.aid = alliance->aid;
        card.allianceAbbr = alliance->abbr;
    }
    return card;
}

PlayerCard cardOf(const Realm& realm, Uid lord) {
    PlayerCard card = introductionOf(realm, lord);
    if (!card.uid) return card;
    const auto simulated = SimulatedLord::find(realm, lord);
    const BuildCell* castle = simulated ? nullptr : realm.read<City>(lord).highest(BUILDID::CASTLE);
    card.starLv = simulated ? simulated->stature().stars : castle ? castle->starLv : 0;
    card.totalFc = powerOf(realm, lord);
    return card;
}

void renameLord(Realm& realm, Uid lord, std::string name) {
    (isSimulated(lord) ? realm.of<NewName>(lord).text : realm.of<Lord>(lord).nickName) = std::move(name);
}

int64_t kingdomOf(const Realm& realm, Uid lord) {
    if (!isSimulated(lord)) return realm.hasAccount(lord) ? homeKingdom : 0;
    const SeededLord* seeded = populationOf(realm).lord(lord);
    return seeded ? seeded->kid : 0;
}

int lordLevelOf(const Realm& realm, Uid lord) { return isLord(realm, lord) ? lordLevelFor(countOf(realm, lord, gIDDef::EXP)).level : 0; }

Vip vipOf(const Realm& realm, Uid lord) {
    if (const auto simulated = SimulatedLord::find(realm, lord)) return {simulated->seeded().vip, simulated->seeded().vip > 0};
    return {vipLevelFor(countOf(realm, lord, gIDDef::VIP_POINT)), realm.read<Lord>(lord).vipUntil > realm.now()};
}

int64_t powerOf(const Realm& realm, Uid lord) {
    const auto simulated = SimulatedLord::find(realm, lord);
    return simulated ? simulated->power() : powerOfAccount(realm, lord);
}

int64_t awayFor(const Realm& realm, Uid lord) {
    if (const auto simulated = SimulatedLord::find(realm, lord)) return simulated->awayFor();
    if (lord == realm.uid() || !realm.hasAccount(lord)) return 0;
    return std::max<int64_t>(1, realm.now() - realm.read<LastLogin>(lord).time);
}

int castleLevelOf(const Realm& realm, Uid lord) { return buildingLevelOf(realm, lord, BUILDID::CASTLE); }

int buildingLevelOf(const Realm& realm, Uid lord, int64_t bid) {
    const auto simulated = SimulatedLord::find(realm, lord);
    if (!simulated) return realm.read<City>(lord).levelOf(bid);
    return bid == BUILDID::CASTLE ? simulated->castle() : simulated->stature().levelOf(bid);
}

const LevelsById& researchOf(const Realm& realm, Uid lord) {
    const auto simulated = SimulatedLord::find(realm, lord);
    return simulated ? simulated->stature().research : realm.read<Technologies>(lord).levels;
}

LevelsById talentsOf(const Realm& realm, Uid lord) {
    const int lordLevel = lordLevelOf(realm, lord);
    LevelsById levels;
    for (const Talent& talent : talents())
        if (const int level = talent.levelAt(lordLevel)) levels[talent.id] = level;
    return levels;
}

TroopCounts troopsOf(const Realm& realm, Uid lord) {
    const auto simulated = SimulatedLord::find(realm, lord);
    return simulated ? simulated->troops() : realm.read<Army>(lord).healthy;
}

void changeTroops(Realm& realm, Uid lord, const TroopCounts& changes) {
    if (isSimulated(lord)) return SimulatedLord::changeTroops(realm, lord, changes);
    auto& healthy = realm.of<Army>(lord).healthy;
    for (const auto& [id, change] : changes)
        if ((healthy[id] += change) <= 0) healthy.erase(id);
    postOnceTo<MESSAGE_ARMY_INFO_UPDATE>(realm, lord);
}

int64_t shieldEndOf(const Realm& realm, Uid lord) {
    if (const auto simulated = SimulatedLord::find(realm, lord)) return simulated->shieldEnd();
    int64_t end = 0;
    for (const Buffs::Running& buff : realm.read<Buffs>(lord).running)
        if (buff.effectType == gBuffEffect::PEACE_SHIELD && buff.endTime > realm.now()) end = std::max(end, buff.endTime);
    return end;
}

void setShield(Realm& realm, Uid lord, int64_t seconds) {
    if (isSimulated(lord)) return SimulatedLord::setShieldEnd(realm, lord, realm.now() + seconds);
    Buffs::Running shield;
    shield.effectType = gBuffEffect::PEACE_SHIELD;
    shield.effect = 1;
    shield.time = seconds;
    shield.source = gBuffSource::CITY;
    shield.endTime = realm.now() + seconds;
    if (lord == realm.uid()) {  // his screens are told
        endBuffs(realm, shield.effectType);
        if (seconds > 0) startBuff(realm, shield);
        return;
    }
    auto& running = realm.of<Buffs>(lord).running;
    std::erase_if(running, [&](const Buffs::Running& buff) { return buff.effectType == shield.effectType; });
    if (seconds > 0) running.push_back(shield);
}
