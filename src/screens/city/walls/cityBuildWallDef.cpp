#include "screens/city/walls/cityBuildWallDef.h"

#include <vector>

#include "base/constants/buildDef.h"
#include "base/constants/factionDef.h"
#include "screens/city/buildings/cityBuildViewDef.h"
#include "screens/city/buildings/cityNightSkinDef.h"
#include "state/city/cityCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/playerFacts.h"

using engine::Vec2;

int cityBuildWallDef::getWallModel(int level) {
    const bool isNormal = VeskDGetFactionType() == FACTION_TYPE::FACTION_NORMAL;
    return cityBuildViewDef::getViewModelByLv(level, isNormal ? cityBuildViewDef::tblViewModelWall : cityBuildViewDef::tblViewBZTModelWall);
}
int cityBuildWallDef::getOwnWallModel() { return getWallModel(VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::WALLS).lv); }

namespace {
struct Sides {
    Vec2 left, right;
    Vec2 of(std::string_view dir) const { return dir == "left" ? left : dir == "right" ? right : Vec2(0); }
};
template <class Row, size_t count>
const Row* rowOf(const Row (&rows)[count], int wallModel) {
    return 1 <= wallModel && wallModel <= int(count) ? &rows[wallModel - 1] : nullptr;
}
bool isByzantine() { return VeskDGetFactionType() == FACTION_TYPE::FACTION_BYZANTINE; }

constexpr Sides bases[] = {{{3021.49f, 764.67f}, {3734.5f, 1120}},
                           {{3018.49f, 765.67f}, {3735.5f, 1119}},
                           {{3020.49f, 765.67f}, {3734.5f, 1119}},
                           {{3018.98f, 765.67f}, {3732.94f, 1119}},
                           {{3020.54f, 767.67f}, {3735.5f, 1121}}};
constexpr Sides normalOffset{{-7, 27}, {-10, 32}};
constexpr Sides byzantineOffsets[] = {{{0, -38}, {2, -33}},     {{-5, -39}, {2, -30}},  {{-21, -45}, {0, -30}}, {{-19, -44}, {0, -32}},
                                      {{-21, -45}, {-10, -36}}, {{-25, -49}, {0, -33}}, {{-20, -45}, {3, -27}}, {{0, 0}, {0, 0}}};
constexpr Vec2 segments[] = {{4027.65f, 1390.57f}, {3739.15f, 1246.41f}, {3265.12f, 1013.69f}, {2899.31f, 834.64f}};
constexpr Vec2 richSegments[] = {{4027.65f, 1395.57f}, {3739.15f, 1254.41f}, {3265.12f, 1013.69f}, {2899.31f, 833.64f}};

// --- Lights

constexpr Vec2 normalShift{200, 197};  // of the normal faction's drawing against the other one
struct Gate {
    int frame;
    Vec2 at;
};
constexpr Gate normalGates[] = {{1, {3350.8f, 952.8f}}, {2, {3347, 943.8f}}, {0, {}}, {4, {3355.8f, 958.3f}}, {0, {}}};

struct ByzantineLights {
    int frame;
    Vec2 gate;
    Sides towers;
};
constexpr ByzantineLights byzantineLights[] = {
    {1, {3365, 1019}, {{3045.3f, 805.8f}, {3754, 1145.9f}}}, {2, {3382, 995}, {{3005.3f, 878.8f}, {3721, 1222.9f}}},
    {3, {3382, 1000}, {{3013.3f, 878.8f}, {3742, 1228.9f}}}, {4, {3410, 1015}, {{3007.3f, 897}, {3737, 1243.9f}}},
    {5, {3413, 1015}, {{3013.3f, 880}, {3733, 1224.9f}}},    {6, {3403, 1030}, {{3003.3f, 912}, {3738, 1261.9f}}},
    {8, {3415, 968}, {{3005.3f, 840}, {3738, 1192.9f}}},     {8, {3415, 968}, {{3005.3f, 840}, {3738, 1192.9f}}}};

constexpr Vec2 wallRight{3967.5f, 1255.7f}, wallLeft{2604.8f, 582.5f};
constexpr float gateFrom = 3204.8f, gateTo = 3483.5f;  // nothing hangs between
constexpr Vec2 towers[] = {{2909.5f, 758.8f}, {3746.8f, 1172.2f}, {3435.9f, 1018.8f}, {3275.2f, 938.2f}};

/// Evenly along the wall, on both sides of the gate.
std::vector<Vec2> alongWall(int count, float above) {
    const float right = wallRight.x - gateTo, left = gateFrom - wallLeft.x;
    const int rightCount = int(std::lround(float(count) * right / (right + left))), leftCount = count - rightCount;
    const float slope = (wallRight.y - wallLeft.y) / (wallRight.x - wallLeft.x);
    std::vector<Vec2> places;
    const auto hang = [&](float from, float to, int lamps) {
        for (int i = 0; i < lamps; ++i) {
            const float x = from + (to - from) * float(i) / float(lamps - 1);
            places.push_back({x, wallRight.y + (x - wallRight.x) * slope + above});
        }
    };
    hang(wallRight.x, gateTo, rightCount);
    hang(gateFrom, wallLeft.x, leftCount);
    return places;
}

void light(engine::Node& lights, const std::string& frame, Vec2 at) {
    auto& lamp = lights.add(engine::create<engine::Sprite>(frame));
    if (!frame.starts_with("dh_qiang")) lamp.setScale(cityNightSkinDef::glowScale);  // all but torches
    lamp.setAnchor({0.5f, 0.5f});
    lamp.setPosition(at);
    VeskDFadeINOUT(lamp, {.beginOpacity = 0.6f, .endOpacity = 1});
}

void lightNormal(engine::Node& lights, int model) {
    const std::string number = "0" + std::to_string(model);
    const auto hang = [&](const std::string& frame, const std::vector<Vec2>& places) {
        for (const Vec2 at : places) light(lights, frame, at + normalShift);
    };
    if (const Gate& gate = normalGates[model - 1]; gate.frame) hang("dh_men" + number + ".png", {gate.at});
    if (model == 5) {
        hang("dh_qiang05_01.png", alongWall(14, 0));
        hang("dh_qiang05_02.png", alongWall(11, 40));
    } else {
        hang("dh_qiang" + number + ".png", alongWall(model == 2 ? 14 : 21, 0));
    }
    for (const int part : {1, 2})
        for (const Vec2 tower : towers)
            light(lights, "dh_ta" + number + "_0" + std::to_string(part) + ".png", tower + normalShift + Vec2(0, part == 2 ? 110 : 0));
}
}  // namespace

namespace cityBuildWallDef {
Vec2 getJiantaOffset(int wallModel, std::string_view dir) {
    if (!isByzantine()) return 1 <= wallModel && wallModel <= 5 ? normalOffset.of(dir) : Vec2(0);
    const Sides* row = rowOf(byzantineOffsets, wallModel);
    return row ? row->of(dir) : Vec2(0);
}
Vec2 getJiantaBasePos(int wallModel, std::string_view dir) {
    const Sides* row = rowOf(bases, wallModel);
    return row ? row->of(dir) : Vec2(0);
}
std::optional<Vec2> getChengqiangPos(int wallModel, int index) {
    if (wallModel < 1 || wallModel > 5 || index < 1 || index > 4) return {};
    return (wallModel == 5 ? richSegments : segments)[index - 1];
}

engine::Ref<engine::Node> getChengqiangLight(int wallModel) {
    auto lights = engine::create<engine::Node>();
    if (!isByzantine()) {
        if (1 <= wallModel && wallModel <= 5) lightNormal(*lights, wallModel);
    } else if (const auto* row = rowOf(byzantineLights, wallModel)) {
        const std::string number = "_0" + std::to_string(row->frame) + ".png";
        light(*lights, "light_chengmen" + number, row->gate);
        for (const Vec2 at : {row->towers.left, row->towers.right}) light(*lights, "light_jianta" + number, at);
    }
    return lights;
}
}  // namespace cityBuildWallDef
