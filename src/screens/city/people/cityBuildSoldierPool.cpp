#include "screens/city/people/cityBuildSoldierPool.h"

#include "ui/nodes/soldierPictures.h"

using engine::Ref;
using engine::Sprite;
using namespace worldMapDefine;

std::string_view CityBuildSoldierPool::standingDirection(int soldierType) { return soldierType == soldierType_JingYing ? "n" : "wn"; }

static Ref<Sprite> takeLast(std::vector<Ref<Sprite>>& pool) {
    Ref<Sprite> last = std::move(pool.back());
    pool.pop_back();
    return last;
}

CityBuildSoldierPool::Taken CityBuildSoldierPool::getSoldierSprite(int soldierType, std::string_view direction, std::string_view index) {
    if (Pool& own = tblSoldierTypePool[soldierType]; direction == standingDirection(soldierType) && !own.empty())
        return {takeLast(own), true};
    std::string frame(getSoliderImageNameByType(soldierType));
    frame.append("_gj_").append(direction).append("_").append(index).append(".png");
    Pool& any = soldierType == soldierType_JingYing ? tblSoldierPoolElite : tblSoldierPool;
    if (any.empty()) return {engine::create<Sprite>(frame), false};
    Ref<Sprite> sprite = takeLast(any);
    sprite->setFrame(frame);
    return {sprite, true};
}

void CityBuildSoldierPool::addToSoldierPool(int soldierType, std::string_view direction, Ref<Sprite> sprite) {
    const bool stands = direction == standingDirection(soldierType);
    Pool& pool = stands ? tblSoldierTypePool[soldierType] : soldierType == soldierType_JingYing ? tblSoldierPoolElite : tblSoldierPool;
    pool.push_back(std::move(sprite));
}

void CityBuildSoldierPool::removeAll() { *this = {}; }
