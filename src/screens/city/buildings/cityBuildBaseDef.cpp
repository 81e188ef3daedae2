#include "screens/city/buildings/cityBuildBaseDef.h"

#include "engine/mesh/mesh.h"
#include "ui/nodes/effects.h"

using engine::Vec2;

namespace cityBuildBaseDef {
engine::Ref<engine::Node> showWaterFall() {
    struct Fall {
        const char *mesh, *program, *values;
        Vec2 pos;
        float scale;
    };
    static constexpr Fall falls[] = {{"bigWaterFallMeshData", "bigwaterfall", "bigWaterFallShaderCfg", {1584, 1869}, 0.33f},
                                     {"waterFallMeshData", "waterfall", "waterFallShaderCfg", {939, 992}, 1.57f}};
    auto all = engine::create<engine::Node>();
    for (const Fall& fall : falls) {
        auto& water = all->add(engine::MeshNode::load(fall.mesh, fall.program, fall.values), 1);
        water.setPosition(fall.pos);
        water.setScale(fall.scale);
    }
    return all;
}

engine::Ref<engine::Node> showWaterShade() {
    auto shade = engine::create<engine::Node>();
    shade->add(VeskDCreateEffectNode({{.plist = "pubu_smoke.plist", .pos = {1645.3f, 1624.2f}, .scale = Vec2(1.1574f), .rotate = -20.48f},
                                      {.plist = "et_shuihua1_01.plist", .pos = {685, 746}, .scale = Vec2(0.73f)},
                                      {.plist = "et_shuihua1_01.plist", .pos = {721, 741}, .scale = Vec2(0.73f)},
                                      {.plist = "et_shuihua1_01.plist", .pos = {762, 741}, .scale = Vec2(0.73f)},
                                      {.plist = "et_shuihua1_01.plist", .pos = {796, 742}, .scale = Vec2(0.73f)},
                                      {.plist = "et_shuihua1_02.plist", .pos = {733, 740}},
                                      {.plist = "et_shuihua1_02.plist", .pos = {1219, 961}, .rotate = -6}}),
               2);
    auto& mist = shade->add(engine::create<engine::Sprite>("BG_WaterFall_dh.png"), 3);
    mist.setPosition({1370.5f, 2033});
    return shade;
}
}  // namespace cityBuildBaseDef
