#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/records/ids.h"
#include "base/records/itemStack.h"
#include "base/records/tile.h"

// What an alliance owns: buildings, taxes, science, store, strongholds, treasure.

/// A main building or a flag of the alliance.
struct AllianceBuilding {
    /// Points that are missing, of so many; points each second; server time of the end.
    struct Work { int64_t surplusPoint = 0, totalPoint = 0; double buildSpeed = 0; int64_t buildFinishTime = 0; };

    int64_t id = 0;
    int64_t bid = 0;                      // gAllianceBuilding
    int status = 0;                       // gAllianceBuildingStatus
    Tile pos;
    int64_t currentHP = 0, HPMax = 0;
    std::optional<Work> buildingData;     // while it is being built
    int64_t remainCDTime = 0;             // s until a destroyed one may be built again
    int64_t createTime = 0;
    int64_t remainBurningTime = 0;              // s
    int64_t burningSpeed = 0, recoverSpeed = 0; // durability that it loses or regains in an hour
};

/// One that burns, or so many of a kind that wait for a new place.
struct BurningBuilding { int64_t bid = 0; Tile pos; };
struct RecycledBuilding { int64_t bid = 0, count = 0; };
/// What a resource building asks for: a gAllianceBuildCondition, how much of it, and how much there is.
struct BuildCondition { int64_t id = 0, aim = 0, cur = 0; };

/// At how many flags a member has worked.
struct FlagOwner { int64_t iconID = 1; std::string avatar, nickname; int64_t count = 0; };

/// What a member spent on a building.
struct CostRecord {
    int64_t time = 0;
    Uid uid = 0;
    std::string nickName;
    int64_t iconID = 1;
    std::string avatar;
    int64_t bid = 0, costBonus = 0;
    std::vector<ItemStack> costRes;
};

/// A tax that a player paid on the alliance's land.
struct TaxRecord {
    struct Payer { std::string nickname, allianceAbbr; int64_t userIcon = 1; std::string avatar; };

    Payer uInfo;
    int64_t t = 0;  // when
    ItemStack res;
};

struct Science {
    int64_t id = 0;
    int lv = 0, star = 0;   // stars filled at this level
    int64_t point = 0;      // towards the next star
    bool isRecommended = false;
};

/// A good of the alliance's store. The catalogue has no stock.
struct AllianceGood { ItemId itemID = 0; std::optional<int64_t> itemCount, endtime; };

/// Something bought, stocked or given back.
struct StoreLog {
    int64_t time = 0;
    std::string name;
    ItemId id = 0;
    int64_t count = 0;
    std::optional<int64_t> score;  // only what was given back has it
    bool system = false;           // given back by itself
};

struct Stronghold {
    struct Bonus { std::string des, val; };

    std::string png, name;
    bool isActive = false;
    Tile pos;                      // counted from 1
    std::vector<Bonus> bonus;
    int status = 0;                // gKingdomWarStatusType
    int64_t statusEndTime = 0;
};

/// A chest: on offer, being dug, or an ally's.
struct TreasureChest {
    int index = 0;
    int64_t teasureID = 0;
    int quality = 0;
    std::vector<ItemStack> award;
    int64_t openTime = 0;          // s
    Uid ownUid = 0;
    std::string nickName, avatar;  // the owner
    int64_t iconID = 1;
    std::string assistNickName;    // the ally who helped
};

/// What happened with a chest.
struct TreasureLog {
    struct Chest { int64_t teasureID = 0; int quality = 0; };

    int64_t time = 0;
    int event = 0;
    std::optional<Chest> treasure;
    std::string name;              // the other player
};

// --- Buildings and taxes ---

/// A building changed; one is gone.
struct MESSAGE_ALLIANCE_BUILDING_CHANGE { int64_t bid = 0, id = 0; };
struct MESSAGE_ALLIANCE_BUILDING_DESTROY { int64_t id = 0; };
/// What the mines made is known; the player took his share.
struct MESSAGE_ALLIANCE_RES_MINE_PROFIT_BACK {};
struct MESSAGE_ALLIANCE_GET_RES_MINE_PROFIT_BACK {};
/// What was spent is known; a stock of taxes was handed out; a page of taxes, `nextReqFlag` asks for the next one.
struct MESSAGE_ALLIANCE_COST_RECORD_BACK {};
struct MESSAGE_ALLIANCE_GIVETAX_SUCCESS {};
struct MESSAGE_ALLIANCE_GET_TAXRECORD_SUCCESS { std::vector<TaxRecord> data; int64_t nextReqFlag = 0; bool more = false; };
/// The guide through the territory went on; its reward was given.
struct MESSAGE_ALLIANCE_GUIDE_UPDATE {};
struct MESSAGE_ALLIANCEGUIDE_CLAIM_REWARD { std::vector<ItemStack> reward; };

// --- Science and prosperity ---

/// The player's honour or the alliance's points changed.
struct MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE {};
struct MESSAGE_ALLIANCE_SCIENCE_DATA_BACK {};
/// The player donated to that science; he may donate again at once.
struct MESSAGE_ALLIACNE_DONATE_SUCCESS { int64_t sciid = 0; };
struct MESSAGE_ALLIACNE_DONATE_CD_CLEAN_SUCCESS {};
/// The reward of a donation, for science or prosperity, was multiplied.
struct MESSAGE_ALLIANCE_CONTRIBUTE_DOUBLE { int bType = 0; };
/// A research began; ended.
struct MESSAGE_ALLIANCE_STUDY_BACK { int64_t sciid = 0; };
struct MESSAGE_ALLIANCE_STUDY_END { int64_t sciid = 0; };
struct MESSAGE_ALLIANCE_SCIENCE_ADD_RECOMMEND_SUCCESS {};
struct MESSAGE_ALLIANCE_SCIENCE_REMOVE_RECOMMEND_SUCCESS {};
/// The player donated for popularity; he may do so again at once; the values changed; the bar was full and began anew.
struct MESSAGE_ALLIANCE_PROSPERITY_REFRESH {};
struct MESSAGE_ALLIANCE_PROSPERITY_CLEAN_CD {};
struct MESSAGE_ALLIANCE_PROSPERITY_CHANGE {};
struct MESSAGE_ALLIANCE_POPULARITY_CHANGE {};
struct MESSAGE_ALLIANCE_POPULARITY_FULL {};

// --- Store, strongholds, treasure ---

struct MESSAGE_ALLIACNE_GET_STORE_LIST_SUCCESS {};
struct MESSAGE_ALLIACNE_SHOP_LOG_BACK { std::vector<StoreLog> log; };
struct MESSAGE_ALLIANCE_STRONTHOLD_BACK {};
/// The treasure is known; the offer changed (`isRefresh`: the player had it renewed, `forceFree`: the next dig is free by now).
struct MESSAGE_ALLIANCE_TREASURE_INIT_BACK {};
struct MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH { bool isRefresh = false, forceFree = false; };
/// The player's own chests changed; those of allies.
struct MESSAGE_ALLIANCE_TREASURE_DIGLIST_REFRESH {};
struct MESSAGE_ALLIANCE_TREASURE_HELPLIST_REFRESH {};
/// What happened with the player's chests (1), with help (2).
struct MESSAGE_ALLIANCE_TREASURE_REQ_INFO_BACK { int nType = 0; std::vector<TreasureLog> nData; };
