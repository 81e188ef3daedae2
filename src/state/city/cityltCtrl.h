#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// What a building gives at a level: the numbers of the column "gains".
namespace gBuildGain {
inline constexpr int OUTPUT = 1,  // of a resource, in an hour
    CAPACITY = 2,                 // produce a field holds; wounded a hospital holds
    PROTECTED = 3,                // of each resource, from plunder
    TRAIN_COUNT = 4,              // soldiers or traps at once
    TRAIN_SPEED = 5,              // per mille
    MARCH_TROOPS = 6,             // soldiers in one march
    MARCHES = 7,                  // at the same time
    REINFORCEMENTS = 8,           // soldiers of allies
    RALLY_TROOPS = 9,
                     RESEARCH_SPEED = 10,  // per mille
    MARKET_LOAD = 11,
                     MARKET_TAX = 12,  // per mille
    WALL_DEFENCE = 13, TRAPS = 14, ATTACK = 15, DEFENSE = 16, LIFE = 17,
                     FORGE_SPEED = 18,  // per mille
    WISHES = 19,                        // a day, free
    HELP_TIME = 20,                     // s that one help of an ally takes off
    HERO_LEVELS = 21;                   // on top of what the castle gives each hero
}

/// What the tables say of the buildings.
namespace cityltCtrl {
using Levels = std::vector<std::pair<int64_t, int64_t>>;  // building, level
inline constexpr int64_t marchesEffect = 5101;            // our own number: more marches at once, by research and VIP level

struct Building {
    int64_t bid = 0;
    int btype = 0;      // BUILD_TYPE
    int bmaxcount = 1;  // how many may stand
    int opens = 1;      // castle level from which it may be built
    int initlv = 1, maxlv = 0;
    bool openwl = false, openstar = false;
    int maxstarlv = 0, addmaxstarlv = 0;
    bool isbuild = false;  // the player chooses a site for it; the others stand from the beginning
    bool isdemolish = false, isexchange = false, isupgrade = false;
    bool empty = false;       // nothing happens there: it is announced to nobody
    ItemId yields = 0;        // resource that it produces
    int64_t boost = 0;        // gold for a day's double yield
    int64_t queue = 0;        // type of the queue of its work, 0 for none
    std::string image, icon;  // frames, without ".png"; most use their picture as icon

    COLUMNS(bid, btype, bmaxcount, opens, initlv, maxlv, openwl, openstar, maxstarlv, addmaxstarlv, isbuild, isdemolish, isexchange,
            isupgrade, empty, yields, boost, queue, image, icon)
};
struct Level {
    int64_t id = 0;                                     // building * 1000 + level
    Levels preCond, prestart;                           // levels and star levels that other buildings need first
    std::vector<ItemStack> costRes, costItems, costWE;  // resources; tools, or the items of a star; war emblems
    int64_t costTime = 0, exp = 0, power = 0;
    int kingdomLv = 0, nebulatower = 0;
    std::vector<std::pair<int64_t, int64_t>> gains;  // gBuildGain

    int64_t gain(int kind) const;  // 0 when it gives none
    COLUMNS(id, preCond, prestart, costRes, costItems, costWE, costTime, exp, power, kingdomLv, nebulatower, gains)
};
struct Area {
    int64_t areaid = 0;
    Levels preCond;
    std::vector<ItemStack> costRes;
    std::vector<int64_t> sites;  // that it opens

    COLUMNS(areaid, preCond, costRes, sites)
};

const std::vector<Building>& buildings();
const Building* building(int64_t bid);    // null for what is no building of the city
const Level* level(int64_t bid, int lv);  // null outside its levels
const Level* starLevel(int64_t bid, int starLv);
const std::vector<Area>& areas();
const Area* getOpenGoundInfo(int64_t areaid);

/// By the name of a column, for tables and tools: BUILD_ATTR, BUILD_LVINFO. 0 for what is not there.
int64_t buildAttr(int64_t bid, std::string_view column);
int64_t buildLvInfo(int64_t bid, int lv, std::string_view column);
int64_t buildStarLvInfo(int64_t bid, int starLv, std::string_view column);

bool isOpenWL(int64_t bid);                             // it has war levels
bool isOpenStar(int64_t bid);                           // it has stars
int64_t getBoostGold(int64_t bid, int lv, int starLv);  // price of a field's boost

// The brave statue's stars are shown as a quality and a level within it.
struct Quality {
    int quality = 1, level = 1;
};
Quality getQualityByStarLv(int starLv);
std::string getStarBraveStatueLvStr(int starLv);

// Stars shine in five colours: step 0 is unlit.
int getBuildStarColor(int starLv, int64_t bid);
int getBuildStarLv(int step, int64_t bid);        // at which a step begins
std::string getBuildStarImageByColor(int image);  // of a lamp; 1 is unlit
std::string getBuildStarImage(int starLv);
std::string getBuildStarLight(int starLv, int64_t bid);
}  // namespace cityltCtrl
