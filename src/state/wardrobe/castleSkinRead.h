#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// The looks of castles, nameplates, marches and chats, by their sub types: res/tables/dressLooks.csv. A look has variants, the dresses of
/// dressltCtrl.h, which last for different times.
namespace castleSkinRead {
using Attributes = std::vector<std::pair<int64_t, int64_t>>;  // gBuffEffect, value

struct Look {
    int64_t subType = 0;
    int kind = 0;                  // gDressType as a number
    int quality = 0;               // gSkinQuality
    int64_t sort = 0;              // the highest stands first
    std::string icon, title;       // title: king, legend, star or hegemon, who alone has it
    int model = 0;                 // BUILD_CASTLE_MODEL
    Attributes own, use;           // while it is held; while it is worn
    std::vector<int64_t> sources;  // of jumpDesRead
    bool classic = false;          // everybody has it
    bool collection = false, hidden = false, mapless = false;
    COLUMNS(subType, kind, quality, sort, icon, title, model, own, use, sources, classic, collection, hidden, mapless)
};
const std::vector<Look>& looks();
const Look* findLook(int64_t subType);  // null for an unknown one

// By sub type. Of an unknown one all is empty or 0.
int64_t getSortIndexBySubType(int64_t subType);
std::string getNameBySubType(int64_t subType);
int getSkinQualityBySubType(int64_t subType);
const Attributes& getOwnAttrBySubType(int64_t subType);
const Attributes& getUseAttrBySubType(int64_t subType);
const std::vector<int64_t>& getSourceBySubType(int64_t subType);
int getDressTypeBySubType(int64_t subType);
std::string getIconBySubType(int64_t subType);
int isAvailableBySubType(int64_t subType);  // 1: the collection lists it

// By dress.
int64_t getSubType(int64_t dressID);    // 0: none
int getCastleType(int64_t dressID);     // BUILD_CASTLE_MODEL; 0 for what is no castle
bool isWorldDress(int64_t dressID);     // the map shows that castle
int64_t getMarchType(int64_t dressID);  // what marches wear: its sub type, 0 for the plain formation
std::string getIcon(int64_t dressID);
std::string getName(int64_t dressID);
std::string getDes(int64_t dressID);

/// Badges of a quality, for right-to-left layouts and for the others. Null: it has none.
struct QualityCfg {
    std::string ar, en;
};
const QualityCfg* getSkinQualityCfg(int quality);

/// The collection's stages, in their order.
struct Stage {
    int64_t stage = 0, skins = 0;
    ItemStack reward;
    void read(const engine::Cells& cells);
};
const std::vector<Stage>& stages();
ItemStack getStageInfo(int64_t stage);
}  // namespace castleSkinRead
