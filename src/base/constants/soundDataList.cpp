/*
 * Turns a group name and an index into the name of a sound cue, by tables fixed at compile time. A
 * lookup finds the table through groups, walks its rows in order, passes over those that this
 * edition lacks and returns the first whose index covers the wanted one. A numeric index becomes
 * text first, so both overloads share one search. The preload list is built straight from two of
 * the tables and doesn't go through the search.
 */
#include "base/constants/soundDataList.h"

#include <algorithm>
#include <charconv>
#include <span>
#include <string>

#include "base/constants/edition.h"

// clang-format off

namespace {

/// A cue by its index: a name, a number, or all numbers from one to another ("401-413").
/// One cue is for both editions; null: not in this one.
struct Cue {
    // Compared as text before anything else, so a single number must be written as std::to_string
    // writes it: "7", not "07".
    std::string_view index;
    TextValue yul, wib;
    // Delegates with the same text twice, so a row such as {"1", "city_click"} sounds alike in
    // both editions.
    constexpr Cue(std::string_view index, TextValue both) : Cue(index, both, both) {}
    constexpr Cue(std::string_view index, TextValue yul, TextValue wib) : index(index), yul(yul), wib(wib) {}
};

constexpr Cue normalcontrol[] = {
    {"1", "city_click"}, {"2", "click_failure"}, {"3", "harvest_light"}, {"4", "object_gain"}, {"5", "Food_Mix"},
};

// The numbers have gaps, and a gap gives none rather than a neighbour's cue: 28 gives gain_wood,
// 29 nothing.
constexpr Cue uicontrol[] = {
    {"1", "click_close"},
    {"4", "object_gain"},           // a mail's goods laid out
    {"7", "halloween_butterfly"},
    {"8", "halloween_pumpkin"},
    {"17", "city_click"},           // a building put down, the line of chat tapped
    {"23", "gain_crystal"},
    {"24", "gain_farm"},
    {"25", "click_gold"},           // the gold bar
    {"26", "gain_iron"},
    {"27", "gain_mithril"},
    {"28", "gain_wood"},
    {"32", "click_help"},
    {"39", "click_dress"},          // an appearance put on or used
    {"40", "object_gain"},          // a timed reward claimed
    {"41", "click_wish"},
    {"47", "city_college"},         // research opens
    {"51", "treasure_open"},        // the alliance's treasure opens
    {"53", "chapter_open"},         // a chapter's first picture
    {"57", "pyramid_ambience"},     // while the pyramid's shop is open
    {"58", "water_ambience"},       // while the wishing fountain is open
};

constexpr Cue innercontrol[] = {{"7", "gift_open"}, {"10", "click_lock"}};
constexpr Cue innercityTop[] = {{"10", "click_port"}};

// Rows 109 and 110 hold an empty name instead of being left out: without a row the answer would be
// none, and the common click would be heard. The table is also preloaded, so a row added here adds
// to what is loaded ahead.
constexpr Cue innerbuildsound[] = {     // a building tapped, by its kind
    {"101", "city_castle"},                           {"102", "city_walls"},
    {"103", "city_turret"},                           {"104", "city_watchtower"},
    {"105", "city_depot"},                            {"106", "city_activity"},
    {"107", "city_businessman"},                      {"108", "city_port"},
    {"109", ""},                                      {"110", ""},
    {"111", "city_embassy"},                          {"112", "city_market"},
    {"113", "city_college"},                          {"114", "city_wishing"},
    {"115", "city_blacksmith"},                       {"116", "city_stable"},
    {"117", "city_range"},                            {"118", "city_barrack"},
    {"119", "city_chariot", "City_Chariot"},          {"120", "city_fortress"},
    {"121", "click_tinker"},                          {"122", "city_hall"},
    {"123", "evilPalace_elite", "click_slodierhelp"}, {"124", "city_businessman"},
    {"125", "city_prison", "City_Chariot"},           {"201", "city_farm"},
    {"202", "city_wood"},                             {"203", "city_iron"},
    {"204", "city_mithril"},                          {"205", "click_marchtent", "city_military"},
    {"206", "city_hospital"},                         {"207", "city_crystal"},
    {"210", "city_alchemy"},                          {"301", "city_miracle"},
    {"302", "city_elitehall"},                        {"30001", "click_leisure"},
    {"30002", "city_ship"},                           {"30003", "click_pethorse", "pet_horse"},
    {"30004", "city_spring"},                         {"30006", "city_epicbattle"},
};

// These indexes are words, so only an exact match finds them, case included. Rows that end in
// nullptr belong to Yul; in Wib the search passes over them and ends with none.
constexpr Cue buildopsound[] = {        // an operation of a building
    {"OpForging", "city_forge"},               {"OpWish", "city_huntreasure"},            {"OpAuction", "click_auction"},
    {"OpBadgeBourse", "click_badge"},          {"OpPet", "click_pethorse"},               {"OpPetMap", "click_petmap"},
    {"OpTrade", "click_trading"},              {"OpWarGem", "click_wargem"},              {"OpWarTechnology", "click_warscience"},
    {"OpCollect201", "gain_farm"},             {"OpCollect202", "gain_wood"},             {"OpCollect203", "gain_iron"},
    {"OpCollect204", "gain_mithril"},          {"OpCollect207", "gain_crystal"},          {"OpSpringOfLife", "click_lifewater"},
    {"OpPyramid", "click_pyramid"},            {"OpDailyReward", "click_activetask"},     {"OpGodEquipment", "click_warscience", nullptr},
    {"OpTrainHall", "click_tinker", nullptr},  {"OpPrison", "Equip_Forge", nullptr},      {"OpMonument", "city_wishing", nullptr},
    {"OpArtifact", "artifact_rukou", nullptr}, {"OpDiscuss", "click_community", nullptr},
};

// Kinds 201 to 204 and 207 give the same cues as OpCollect201 to OpCollect204 and OpCollect207 in
// buildopsound, so a harvest cue changed in one table has to be changed in the other to stay
// alike.
constexpr Cue trainsoilder[] = {        // what is taken from a building, by its kind: soldiers, equipment, material, a harvest
    {"116", "train_cavalry"}, {"117", "train_archer"}, {"118", "train_infantry"}, {"119", "train_chariot"}, {"120", "train_trap"},
    {"201", "gain_farm"},     {"202", "gain_wood"},    {"203", "gain_iron"},      {"204", "gain_mithril"},  {"207", "gain_crystal"},
    {"302", "soldier_elite"}, {"115", "Equip_Forge"},  {"210", "material_refine"},
};

// Both ends of a range count: 413 is still a sword, 414 has no cue. The ranges don't overlap, so
// the order of the rows doesn't matter.
constexpr Cue checkedSoldier[] = {      // a soldier chosen, by his id below 1000
    {"401-413", "soldier_sword"},   {"501-513", "soldier_horse"}, {"601-613", "soldier_bow"}, {"701-713", "soldier_chariot"},
    {"801-825", "soldier_trap"},    {"906-910", "soldier_elite"},
};

// The Wib name is null in every row, so in Wib the whole group answers none.
constexpr Cue maincityABM[] = {         // the city's background
    {"Waterfall", "Waterfall", nullptr}, {"Desert", "Amb_desert", nullptr}, {"Beach", "Amb_beach", nullptr},
    {"Bird", "Amb_Bird", nullptr},       {"Pyramids_gold", "Amb_pyramids_gold", nullptr},
};

// Here the Yul name is null in every row, so the group answers in Wib alone. Some indexes are
// themselves names of groups, such as uicontrol; others, such as headClick, are not.
constexpr Cue defaultSound[] = {        // by what sounds
    {"innerbuildsound", nullptr, "city_turret"},      {"buildopsound", nullptr, "city_turret"},
    {"headClick", nullptr, "click_lordman1"},         {"worldMapMonster", nullptr, "world_monster8"},
    {"harvest_mithril", nullptr, "harvest_mithril"},  {"worldmap", nullptr, "city_click"},
    {"uicontrol", nullptr, "city_click"},             {"checkedSoldier", nullptr, "soldier_sword"},
    {"petSound", nullptr, "pet_horse"},               {"complete_fortress", nullptr, "harvest_mithril"},
    {"complete_barrack", nullptr, "harvest_mithril"}, {"complete_stable", nullptr, "harvest_mithril"},
    {"complete_chariot", nullptr, "harvest_mithril"}, {"complete_range", nullptr, "harvest_mithril"},
    {"Equip_Forge", nullptr, "harvest_mithril"},      {"collect_gold", nullptr, "harvest_mithril"},
    {"harvest_farm", nullptr, "harvest_mithril"},     {"harvest_wood", nullptr, "harvest_mithril"},
    {"harvest_iron", nullptr, "harvest_mithril"},     {"harvest_steel", nullptr, "harvest_mithril"},
    {"harvest_crystal", nullptr, "harvest_mithril"},  {"knock_cornucopia", nullptr, "harvest_mithril"},
};

constexpr Cue huntSound[] = {           // the alliance hunt; its animals cry by their kind
    {"hunt_into", "hunt_into"},             {"hunt_forestAmb", "hunt_forestAmb"},
    {"hunt_star_time", "hunt_star_time"},   {"hunt_star_war", "hunt_star_war"},
    {"hunt_shoot_long", "hunt_shoot_long"}, {"hunt_shoot_short", "hunt_shoot_short"},
    {"hunt_hit_once", "hunt_hit_once"},     {"hunt_CrossBow_impact", "hunt_CrossBow_impact"},
    {"hunt_win", "hunt_win"},               {"hunt_lost", "hunt_lost"},
    {"1100", "hunt_cry_hare"},              {"1200", "hunt_cry_gazelle"},
    {"1300", "hunt_cry_ostrich"},           {"1400", "hunt_cry_boar"},
    {"1500", "hunt_cry_lion"},              {"1600", "hunt_cry_bustard"},
};

constexpr Cue warGem[] = {
    {"1", "gem_choose"}, {"2", "gem_hole"}, {"3", "gem_inlay"}, {"4", "gem_remove"}, {"5", "gem_success"},
};

constexpr Cue pyramidBattle[] = {
    {"2", "pyramid_open"}, {"3", "pyramid_cards"}, {"4", "pyramid_draw"}, {"5", "pyramid_legion"}, {"6", "pyramid_shop"},
};

constexpr Cue epicControl[] = {{"2", "battle_lost"}, {"5", "battle_won"}};
constexpr Cue firstWar[] = {{"1", "first_battle"}};
// One range answers alike for each number from 1 to 999999; 0 gives none.
constexpr Cue materialFactory[] = {{"1-999999", "material_refine"}};

struct Group {
    std::string_view name;
    std::span<const Cue> cues;
};
// A table can be looked up only if it has a row here. The spans point at the constexpr arrays
// above, which last as long as the program, so nothing is copied.
constexpr Group groups[] = {
    {"normalcontrol", normalcontrol}, {"uicontrol", uicontrol},             {"innercontrol", innercontrol},
    {"innercityTop", innercityTop},   {"innerbuildsound", innerbuildsound}, {"buildopsound", buildopsound},
    {"trainsoilder", trainsoilder},   {"checkedSoldier", checkedSoldier},   {"maincityABM", maincityABM},
    {"defaultSound", defaultSound},   {"huntSound", huntSound},             {"warGem", warGem},
    {"pyramidBattle", pyramidBattle}, {"epicControl", epicControl},         {"firstWar", firstWar},
    {"materialFactory", materialFactory},
};

// Reads the whole text as a decimal number, or gives none. from_chars stops at the first character
// that doesn't fit, so the test of read.ptr refuses "12a", while the error code refuses empty text
// and numbers beyond int64_t.
std::optional<int64_t> number(std::string_view text) {
    int64_t value = 0;
    const auto end = text.data() + text.size();
    const auto read = std::from_chars(text.data(), end, value);
    if (read.ec != std::errc{} || read.ptr != end) return {};
    return value;
}

// Equal text wins before any parsing, which lets words and single numbers share a column with
// ranges. Otherwise "405" against "401-413" is split at the dash and passes, as 405 lies between
// 401 and 413, while "OpWish" isn't a number and fails.
bool covers(std::string_view index, std::string_view wanted) {
    if (index == wanted) return true;
    const auto dash = index.find('-');
    if (dash == index.npos) return false;
    const auto value = number(wanted);
    // The bounds are optionals, and a number never counts as at most an empty one, so a range
    // needs plain digits after its dash to match at all.
    return value && *value >= number(index.substr(0, dash)) && *value <= number(index.substr(dash + 1));
}

}

std::optional<std::string_view> gSoundDataList(std::string_view group, std::string_view index) {
    const auto found = std::ranges::find(groups, group, &Group::name);
    if (found == std::end(groups)) return {};
    for (const Cue& cue : found->cues) {
        const auto name = byEdition(cue.yul, cue.wib);
        // A null name is passed over, not returned, so a later row with the same index could still
        // answer.
        if (name && covers(cue.index, index)) return name;
    }
    return {};
}

std::optional<std::string_view> gSoundDataList(std::string_view group, int64_t index) {
    // The temporary text serves only for comparing; what comes back is the cue's name, not a view
    // of this string.
    return gSoundDataList(group, std::to_string(index));
}

std::vector<std::string_view> gSoundPreload() {
    std::vector<std::string_view> names;
    for (const std::span<const Cue> cues : {std::span<const Cue>(innerbuildsound), std::span<const Cue>(normalcontrol)}) {
        for (const Cue& cue : cues) {
            // Leaves out the silent rows 109 and 110, as they name nothing to load. Names can
            // repeat: city_businessman stands under both 107 and 124, so the list holds it twice.
            if (const std::string_view name = byEdition(cue.yul, cue.wib); !name.empty()) names.push_back(name);
        }
    }
    return names;
}
// clang-format on
