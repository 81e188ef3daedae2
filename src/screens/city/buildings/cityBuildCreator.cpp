/*
 * Makes building entities by id. Kind objects enter their factories in a map by class name;
 * getBuildClass joins the id's alias to a class name and looks the factory up, and
 * createBuildByType runs it and sets the new building up in a fixed order.
 */
#include "screens/city/buildings/cityBuildCreator.h"

#include "base/constants/cityBuildConstDef.h"
#include "engine/dev/log.h"
#include "engine/store/table.h"

using namespace cityBuildConstDef::uiType;

namespace {
struct ConfigRow {
    std::string aliasName;
    COLUMNS(aliasName)
};
const engine::Table<ConfigRow> config("cityBuildConfig");

// Kind objects are static and fill this map before main, in no set order between source files. A
// static inside the function exists from its first use, which a global map would not guarantee.
std::map<std::string, cityBuildCreator::MakeBuild, std::less<>>& kinds() {
    static std::map<std::string, cityBuildCreator::MakeBuild, std::less<>> all;
    return all;
}
}  // namespace

namespace cityBuildCreator {
Kind::Kind(std::string_view className, MakeBuild make) { kinds()[std::string(className)] = make; }

MakeBuild getBuildClass(int64_t bid) {
    const ConfigRow* row = config.find(bid);
    // An alias "Foo" looks for "cityBuildFoo". An id without a row and an unregistered class both
    // end at the plain entity below.
    const auto known = row ? kinds().find("cityBuild" + row->aliasName) : kinds().end();
    return known != kinds().end() ? known->second : [] { return engine::create<cityBuildBaseEntity>(); };
}

engine::Ref<cityBuildBaseEntity> createBuildByType(int64_t bid, int uiType, const ViewNodes& viewNodes, engine::Vec2 basePos) {
    if (uiType != UI_TYPE_ALONE && uiType != UI_TYPE_RELYON) {
        engine::log(engine::LogLevel::Warning, "city", "no such placement of a building: " + std::to_string(uiType));
        return {};
    }
    auto build = getBuildClass(bid)();
    if (uiType == UI_TYPE_ALONE) build->initWithUIType(bid, uiType);
    else build->initWithUIType(bid, uiType, viewNodes.empty() ? nullptr : &viewNodes, basePos);
    build->setBuildBid(bid);
    // Comes last, so the placement and the id are already set when the view loads.
    build->loadView();
    return build;
}
engine::Ref<cityBuildBaseEntity> createBuild(int64_t bid, const ViewNodes& viewNodes, engine::Vec2 basePos) {
    return createBuildByType(bid, UI_TYPE_ALONE, viewNodes, basePos);
}

engine::Ref<cityBuildTop> createBuildTop(int topType, const ViewNodes& viewNodes, engine::Vec2 basePos) {
    auto bubble = engine::create<cityBuildTop>();
    bubble->initWithTopType(topType, viewNodes, basePos);
    return bubble;
}
}  // namespace cityBuildCreator
