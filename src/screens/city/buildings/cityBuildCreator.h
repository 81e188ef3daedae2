#pragma once
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/buildings/cityBuildTop.h"

/// Makes buildings and the bubbles over them. The kind of a building is the class whose name is "cityBuild" + the alias that
/// res/tables/cityBuildConfig.csv gives its id; without one it is a plain building.
namespace cityBuildCreator {
using MakeBuild = engine::Ref<cityBuildBaseEntity> (*)();

engine::Ref<cityBuildBaseEntity> createBuild(int64_t bid, const ViewNodes& viewNodes = {}, engine::Vec2 basePos = {});
/// Null for another placement than those of cityBuildConstDef::uiType.
engine::Ref<cityBuildBaseEntity> createBuildByType(int64_t bid, int uiType, const ViewNodes& viewNodes = {}, engine::Vec2 basePos = {});
engine::Ref<cityBuildTop> createBuildTop(int topType, const ViewNodes& viewNodes, engine::Vec2 basePos = {});
MakeBuild getBuildClass(int64_t bid);

struct Kind {
    Kind(std::string_view className, MakeBuild make);
};
}  // namespace cityBuildCreator

/// Stands once in the source of every kind of building.
#define REGISTER_BUILD(name) \
    static const cityBuildCreator::Kind kind_##name(#name, []() -> engine::Ref<cityBuildBaseEntity> { return engine::create<name>(); });
