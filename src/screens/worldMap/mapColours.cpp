#include "screens/worldMap/mapColours.h"

#include "state/alliance/allianceDesRead.h"

using engine::Colour;

Colour colourOfSide(kingdomMapCtrl::Side side) {
    using enum kingdomMapCtrl::Side;
    return Colour::hex(side == Own ? 0xa6ec5a : side == Allied ? 0x8fd4ff : side == Hostile ? 0xffa08c : 0xfff3d6);
}

Colour colourOfLand(int64_t aid) {
    const int relation = mapCtrl().getRelationTo(aid);
    const bool showsRelation = relation != gMapAllianceRelationType::SELF && relation != gMapAllianceRelationType::NORMAL;
    const auto chosen = mapCtrl().getTerritoryColorId(aid);
    return chosen && !showsRelation ? allianceDesRead::getTerritoryColor(*chosen)
                                    : worldMapDefine::getLeagueManorLineColor(false, relation);
}

Colour worldMapDefine::getLeagueManorLineColor(bool own, int relation) {
    switch (own ? gMapAllianceRelationType::SELF : relation) {
        case gMapAllianceRelationType::SELF:
            return Colour::hex(0x2f8bff);
        case gMapAllianceRelationType::ALLY:
            return Colour::hex(0x9a52e6);
        case gMapAllianceRelationType::FRIENDLY:
            return Colour::hex(0x2fb860);
        case gMapAllianceRelationType::ENEMY:
            return Colour::hex(0xe8303c);
        default:
            return Colour::hex(0xfffaf0);
    }
}
