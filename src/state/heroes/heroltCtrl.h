#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/troops.h"
#include "engine/store/columns.h"
#include "state/kingdom/effects.h"

/// What the tables say of heroes, and what some of the player's give together.
namespace heroltCtrl {
using EffectList = std::vector<std::pair<int64_t, int64_t>>;  // gBuffEffect, value

struct HeroInfo {
    int64_t id = 0;
    std::string herName, herIcon;    // a text key; his portrait's frame
    int armyClass = 0, rarity = 1;   // gArmyClass, gHeroRarity
    int castle = 0;                  // level at which he joins a lord
    int64_t troops = 0;              // more in his march, for each of his levels
    EffectList skills;               // for each level
    int hunting = 0;                 // per mille more points in a hunt, for each level
    int64_t dressTroops = 0;         // more in the dress that he wears at the highest quality; 0: he has none
    ItemId fragment = 0, token = 0;  // fragments merge into the token, whose holder has him earlier,
    int fromDay = 0;                 // once the kingdom is so many days old
    void read(const engine::Cells& cells);
};
const std::vector<HeroInfo>& heroes();
const HeroInfo* getHeroInfo(int64_t id);  // null for what is no hero

/// A lieutenant, an artifact or a piece of equipment.
struct Aid {
    int64_t id = 0;
    int castle = 0;  // level at which a lord gets it; 0: not by itself
    EffectList effects;
    COLUMNS(id, castle, effects)
};
const std::vector<Aid>& lieutenants();
const std::vector<Aid>& artifacts();
const std::vector<Aid>& equipment();

// --- Looks. Names and portraits are there for lieutenants too.

std::string getHeroName(int64_t id);  // a text key
std::string getHeroIcon(int64_t id);  // without a background: it stands on getBg()
std::string getBg(int quality);
int getRarity(int64_t id);
std::string getCardRareImg(int64_t id);
struct ClassInfo {
    int armyClass = 0;
    std::string icon;
};
ClassInfo getHeroClassTypeInfo(int64_t id);
std::string getHeroQuality2Word(int quality);

/// A hero's plain look has his own id.
struct Dress {
    int64_t heroID = 0, dressID = 0;
};
std::vector<Dress> getAllHeroAndDressID();
struct SpineCfg {
    bool isUsm = false;  // a film, no figure
    std::string path;
};
std::optional<SpineCfg> getHeroSpineCfg(int64_t dressID);

// --- Fragments

std::optional<int64_t> getHeroIDByItemID(ItemId fragment);
struct Fragments {
    int64_t owned = 0, needed = 0;
    ItemId item = 0;
};
std::optional<Fragments> judgeUpgradeItem(int64_t id);    // none: he has no fragments
std::optional<int64_t> getUpgradeActiveTime(int64_t id);  // server time from which they summon him; none: at any time

// --- Of any line-up, at the levels that stand in it

Effects skillsOf(const HeroList& heroes, const ArmsInfo& arms = {});
/// Soldiers that they add to a march.
int64_t capacityOf(const HeroList& heroes, const ArmsInfo& arms = {});
}  // namespace heroltCtrl
