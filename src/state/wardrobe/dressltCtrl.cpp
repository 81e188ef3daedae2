#include "state/wardrobe/dressltCtrl.h"

#include "base/constants/dressDef.h"
#include "engine/store/table.h"
#include "state/kingdom/periods.h"
#include "state/wardrobe/castleSkinRead.h"

namespace dressltCtrl {
namespace {
const engine::Table<Dress> dressTable("dresses");

bool isOfTitle(int64_t dressID, std::string_view title) {
    const auto* look = castleSkinRead::findLook(getSubType(dressID));
    return look && look->title == title;
}
}  // namespace

void Dress::read(const engine::Cells& cells) {
    int64_t days = 0;
    cells("id", id), cells("subType", subType);
    if (!IsArClient()) cells("wib", subType);  // the look's number in that edition, where it is another
    cells("days", days), cells("price", price);
    lasts = days * span::day;
}

const std::vector<Dress>& dresses() { return dressTable.rows(); }
const Dress* findDress(int64_t dressID) { return dressTable.find(dressID); }

int64_t getSubType(int64_t dressID) {
    const Dress* dress = findDress(dressID);
    return dress ? dress->subType : 0;
}
int getDressKind(int64_t dressID) { return castleSkinRead::getDressTypeBySubType(getSubType(dressID)); }
std::string getDressType(int64_t dressID) {
    const int kind = getDressKind(dressID);
    return kind ? std::to_string(kind) : "";
}
bool isShowDress(int64_t dressID) {
    const auto* look = castleSkinRead::findLook(getSubType(dressID));
    return look && !look->hidden;
}
int64_t getDressLifetime(int64_t dressID) {
    const Dress* dress = findDress(dressID);
    return dress ? dress->lasts : 0;
}
bool isForever(int64_t dressID) { return findDress(dressID) && !getDressLifetime(dressID); }
int getDressLifeType(int64_t dressID) { return getDressLifetime(dressID) ? gDressLifeType::TIMING : gDressLifeType::FOREVER; }
bool isLegendaryKingDress(int64_t dressID) { return isOfTitle(dressID, "legend"); }
bool isKingStarDress(int64_t dressID) { return isOfTitle(dressID, "star"); }
bool isHegemonDress(int64_t dressID) { return isOfTitle(dressID, "hegemon"); }
bool isKingDress(int64_t dressID) { return isOfTitle(dressID, "king"); }
}  // namespace dressltCtrl
