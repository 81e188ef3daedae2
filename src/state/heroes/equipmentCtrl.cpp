#include "state/heroes/equipmentCtrl.h"

#include <algorithm>

#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/cheatTypeDef.h"
#include "state/city/city.h"
#include "state/developer/cheats.h"
#include "state/heroes/heroltCtrl.h"
#include "state/kingdom/lords.h"

namespace {
constexpr int bestQuality = 6, castleLevelsAQuality = 20;

struct Equipment {
    static constexpr std::string_view name = "equipment";
    std::map<int64_t, int> qualities;  // of pieces that didn't come with the castle
    std::optional<EquipmentPiece> forged;
    KEPT(qualities, forged)
};

/// 0: he hasn't got it.
int qualityOf(const Equipment& own, int castle, const heroltCtrl::Aid& piece) {
    const int byCastle = castle < piece.castle ? 0 : std::min(bestQuality, 1 + (castle - piece.castle) / castleLevelsAQuality);
    const auto given = own.qualities.find(piece.id);
    return given == own.qualities.end() ? byCastle : std::max(byCastle, given->second);
}

const EffectSource worn([](const Realm& realm, Uid lord, EffectSum& sum) {
    const auto isWanted = [&](const auto& effect) { return sum.wants(effect.first); };
    for (const auto& piece : heroltCtrl::equipment())
        if (std::ranges::any_of(piece.effects, isWanted))
            sum.add(gBuffSource::EQUIPMENT, piece.effects, qualityOf(realm.read<Equipment>(lord), castleLevelOf(realm, lord), piece));
});

bool exists(EquipmentPiece piece) {
    return std::ranges::count(heroltCtrl::equipment(), piece.eid, &heroltCtrl::Aid::id) && 1 <= piece.quality &&
           piece.quality <= bestQuality;
}

void wear(Realm& realm, EquipmentPiece piece) {
    int& quality = realm.player<Equipment>().qualities[piece.eid];
    quality = std::max(quality, piece.quality);
}

void setForged(Realm& realm, std::optional<EquipmentPiece> piece) {
    realm.player<Equipment>().forged = piece;
    if (const BuildCell* smith = realm.player<City>().highest(BUILDID::BLACK_SMITH)) realm.post(MESSAGE_CITY_CELL_CHANGED{smith->index});
}

const Cheat addEquipment(gCheatTypeDef::ADD_EQUIPMENT, "EID QUALITY", "gives a piece of equipment (6000101 to 6000801) of quality 1 to 6",
                         [](Realm& realm, int64_t eid, int quality) -> ErrCode {
                             if (!exists({eid, quality})) return Cheat::misused;
                             wear(realm, {eid, quality});
                             return Cheat::done;
                         });
const Cheat forged("forged", "EID QUALITY", "lets a piece of equipment wait at the blacksmith",
                   [](Realm& realm, int64_t eid, int quality) -> ErrCode {
                       if (!exists({eid, quality})) return Cheat::misused;
                       setForged(realm, EquipmentPiece{eid, quality});
                       return Cheat::done;
                   });
}  // namespace

std::vector<EquipmentPiece> equipmentOf(const Realm& realm, Uid lord) {
    const int castle = castleLevelOf(realm, lord);
    std::vector<EquipmentPiece> pieces;
    for (const auto& piece : heroltCtrl::equipment())
        if (const int quality = qualityOf(realm.read<Equipment>(lord), castle, piece)) pieces.push_back({piece.id, quality});
    return pieces;
}

bool equipmentCtrl::canGetEquipment() const { return player<Equipment>().forged.has_value(); }

std::optional<EquipmentPiece> equipmentCtrl::getEquipment() {
    if (!canGetEquipment()) return {};
    request("getEquipment", {}, [](Realm& realm) -> ErrCode {
        const auto piece = realm.read<Equipment>(realm.uid()).forged;
        if (!piece) return gErrDef::Err_ILLEGAL_PARAMS;
        wear(realm, *piece);
        setForged(realm, {});
        return gErrDef::Err_None;
    });
    return player<Equipment>().forged;
}
