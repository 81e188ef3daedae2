/*
 * Answers three separate questions about an id from fixed tables, without shared state: whether it
 * is a currency, which kind it is, and where it sorts.
 */
#include "base/constants/gameIDDef.h"

#include <algorithm>
#include <iterator>

bool gIDDef::contains(ItemId id) {
    // Both ends count and gaps stay out: 1043 lies between the runs that end at 1042 and start at
    // 1044, so it is refused.
    static constexpr ItemId runs[][2] = {
        {GOLD, CRYSTAL_SAFE}, {DECORATE_POINT, ALLIANCE_CRYSTAL_MINE}, {GODBEAST_GEM, SIEVE}, {CAT_EXP, GIFT_ROLL},
        {GOLDBAR, JADE_STONE}, {ARENA_VOUCHER, STRONG_ESSENCE}, {RADIANCE_WAR_AMBER_POINT, ANCIENT_REEL_EXCHANGE},
        {PYRAMID_RAFFLE_TICKET, PYRAMID_PEAK_SCORE}, {CAVALRY_RISE_EXP, CAVALRY_RISE_UNLOCK},
        {MAGIC_HERB_NOURISHMENT, MAGIC_HERB_NOURISHMENT}, {LEGEND_CRYSTAL, NEW_YEAR_PRESENT_GOLD}, {INHERIT_POINT, INHERIT_POINT},
        {GOLD_SOUK, METEOR_EXP}, {HERO_DIARY_POINT, DECREE_EXP},
    };
    return std::ranges::any_of(runs, [id](auto& run) { return run[0] <= id && id <= run[1]; });
}

int idTypeOf(ItemId id) {
    // The ranges ascend without overlap, so the first END not below the id is the only candidate.
    // For 1021 that is 1022 to 1025, which starts too late, giving 0.
    const auto row = std::ranges::lower_bound(ID_RANGE, id, {}, &IdRange::END);
    return row != std::end(ID_RANGE) && row->START <= id ? row->IDTYPE : 0;
}

int gIDSortMap(ItemId id) {
    switch (id) {
        // In ascending order negative places precede the 0 of unlisted ids; wood precedes food
        // although its id is higher.
        case gIDDef::MILITARY_POINT: return -2;
        case gIDDef::MILITARY_EXPLOIT: return -1;
        case gIDDef::GOLD: return 1;
        case gIDDef::WOOD: return 2;
        case gIDDef::FOOD: return 3;
        case gIDDef::IRON: return 4;
        case gIDDef::MITHRIL: return 5;
        case gIDDef::STEEL: return 6;
        case gIDDef::STAMINA: return 7;
        case gIDDef::EXP: return 8;
        case gIDDef::VIP_POINT: return 9;
        case gIDDef::FREE_WISH_TIMES: return 10;
        case gIDDef::ALLIANCE_SCORE: return 11;
        case gIDDef::ALLIANCE_HONOR: return 12;
        case gIDDef::COPPER: return 13;
        case gIDDef::DRAGON_COIN: return 14;
        case gIDDef::TIME: return 15;
        case gIDDef::HT_POINT: return 16;
        case gIDDef::VIP_30_DAY: return 17;
        case gIDDef::ELITE_POINT: return 20;
        default: return 0;
    }
}
