#include "ui/nodes/ornaments.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "base/constants/gameConstantVarDef.h"
#include "base/records/mainCity.h"
#include "engine/action/action.h"
#include "engine/render/render.h"
#include "engine/scene/part.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/panels.h"

using engine::Node, engine::Ref, engine::Sprite, engine::Vec2;

static std::string twoDigits(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

Ref<Node> VeskDGetAllianceFlagByFid(int64_t fid, bool isGray) {
    auto flag = VeskDCreatAnimation("allianceFlagNode");
    auto* picture = &engine::part<engine::Image>(*flag, "Image_flag");
    picture->setFrame("alliance_flag_" + twoDigits(std::max<int64_t>(1, fid)));  // 0: none was chosen
    if (isGray) {
        for (const Ref<Node>& child : flag->children()) child->setVisible(child == picture);
        VeskDSetNodeGray(*picture, true);
    }
    return flag;
}

// --- Chests

namespace {
struct ChestStyle {
    float scale;
    Vec2 box, glow;  // where the light of the lid and the glow stand
};
constexpr ChestStyle chestStyles[] = {
    {1.47f, {75.94f, 76.94f}, {82.47f, 74.77f}},   {1.47f, {75.12f, 78.26f}, {83.47f, 78.77f}},
    {1.47f, {71.35f, 83.72f}, {83.47f, 78.77f}},   {1.613f, {71.22f, 80.56f}, {82.48f, 74.77f}},
    {1.613f, {61.74f, 95.21f}, {82.48f, 74.77f}},  {1.613f, {74.97f, 105.74f}, {81.55f, 86.04f}},
    {1.613f, {70.65f, 104.83f}, {81.55f, 86.04f}}, {1.613f, {72.73f, 107.08f}, {81.55f, 86.04f}},
};

/// The child of that name, made when it is missing, shown and shining.
Node& light(Sprite& chest, std::string_view name, float z, Vec2 at, const std::function<Ref<Node>()>& make) {
    Node* child = chest.find(name, true);
    if (!child) {
        child = &chest.add(make(), z);
        child->name = name;
    }
    child->setVisible(true);
    child->setPosition(at);
    VeskDMixtureGLONE(*child);
    return *child;
}

void shake(Sprite& chest) {
    constexpr Vec2 pivot{0.47f, 0.36f};
    const Vec2 size{chest.size().w, chest.size().h};
    chest.setPosition(chest.position() + (pivot - chest.anchor()) * size * chest.scale());
    chest.setAnchor(pivot);
    using engine::rotateTo;
    chest.run(engine::forever(engine::sequence({rotateTo(0.25f, 12), rotateTo(0.2f, -8), rotateTo(11 / 60.f, 6), rotateTo(0.15f, -3),
                                                rotateTo(0.15f, 1), rotateTo(0.15f, 0), engine::delay(0.25f)})));
}
}  // namespace

void VeskDGetCommonBox(int style, int status, Sprite& target) {
    const bool canOpen = status == gBtnTargetStatusDef::GET;
    const char* state = canOpen ? "_open" : status == gBtnTargetStatusDef::GOT ? "_FullyOpen" : "_closed";
    target.setFrame("icon_lshs_common_" + twoDigits(style) + state);
    target.stopActions();
    target.setRotation(0);
    if (canOpen) {
        const ChestStyle& looks = chestStyles[std::clamp(style, 1, 8) - 1];
        light(target, "et_box", 1, looks.box, [] { return VeskDCreateEffectNode({{.plist = "twinkle"}}); }).setScale(looks.scale / 2);
        light(target, "et_glow", 2, looks.glow, [] { return engine::create<Sprite>("dh_lshs_glow.png"); });
        shake(target);
    } else {
        for (const auto name : {"et_box", "et_glow"})
            if (Node* child = target.find(name, true)) child->setVisible(false);
    }
}

Ref<Sprite> VeskDGetCommonBox(int style, int status) {
    auto chest = engine::create<Sprite>();
    VeskDGetCommonBox(style, status, *chest);
    return chest;
}

// --- VIP badges

namespace {
struct VipLight {
    int fromLevel;
    std::vector<EffectPiece> behind, above;
};
const VipLight& vipLight(int level) {
    static const auto& lights = *new std::vector<VipLight>{
        {MIN_VIP_LV_EFFECT, {}, {{.plist = "et_vip_04_07", .scale = Vec2(0.66f)}}},
        {VIP_LV8_EFFECT, {}, {{.plist = "et_vip_08_01", .scale = {0.88f, 0.32f}}, {.plist = "et_vip_08_02", .scale = {0.754f, 0.787f}}}},
        {VIP_LV9_EFFECT,
         {{.plist = "et_vip_09_01", .scale = {1.24f, 0.53f}}},
         {{.plist = "et_vip_09_02", .scale = {0.858f, 0.625f}}, {.plist = "et_vip_09_03", .scale = Vec2(0.655f)}}},
        {VIP_LV10_EFFECT,
         {},
         {{.plist = "et_shengdancb_01", .scale = {0.364f, 1.48f}, .rotate = -80.4f},
          {.plist = "et_vip_10_01", .scale = {0.67f, 0.92f}},
          {.plist = "et_vip_08_02", .scale = Vec2(0.67f)}}},
        {SVIP_LV1_EFFECT,
         {{.plist = "et_svip_01_01", .scale = {1.55f, 0.68f}}},
         {{.plist = "et_svip_01_02", .scale = Vec2(0.645f)}, {.plist = "et_svip_01_03", .scale = {1.11f, 0.83f}}}},
        {SVIP_LV4_EFFECT,
         {{.plist = "et_vip_09_01", .scale = {1.24f, 0.53f}}},
         {{.plist = "et_svip_02_01", .scale = Vec2(0.716f)}, {.plist = "et_shengdancb_01", .scale = {0.39f, 1.8f}, .rotate = -80.4f}}},
        {SVIP_LV7_EFFECT,
         {{.plist = "et_svip_01_01", .scale = {1.56f, 0.51f}}},
         {{.plist = "et_svip_03_01", .scale = {0.687f, 0.678f}, .rotate = 180.75f},
          {.plist = "et_svip_03_02", .scale = {1.01f, 0.9f}},
          {.plist = "et_svip_03_03", .scale = Vec2(1.44f)},
          {.plist = "et_shengdancb_01", .scale = {0.39f, 2.06f}, .rotate = -80.4f}}},
    };
    return *std::prev(std::ranges::upper_bound(lights, level, {}, &VipLight::fromLevel));
}
}  // namespace

void VeskDGetVIPEffectByLv(Node& target, int vipLv) {
    if (vipLv < MIN_VIP_LV_EFFECT) return;
    const auto replace = [&](std::string_view name, const std::vector<EffectPiece>& pieces, float z) {
        if (Node* old = target.find(name, true)) old->remove();
        if (pieces.empty()) return;
        Node& light = target.add(VeskDCreateEffectNode(pieces), z);
        light.name = name;
        light.setPosition({target.size().w / 2, target.size().h / 2});
    };
    const VipLight& light = vipLight(vipLv);
    replace("effect_vip_bling_bg", light.behind, -2);
    replace("effect_vip_bling_top", light.above, 2);
}

namespace {
class NameOnTouch : public baseView {
public:
    NameOnTouch(Node& building, NamePlateOptions options) : baseView(building), options_(std::move(options)) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_SHOW_NAME_ON_TOUCH>(id(), [this](const auto&) { show(); });
        VeskDAddMessage<MESSAGE_HIDE_NAME_ON_TOUCH>(id(), [this](const auto&) {
            if (plate_) plate_->node().setVisible(false);
        });
    }

    void onExitOther() override {
        if (const auto plate = std::exchange(plate_, nullptr)) plate->node().remove();
    }

private:
    void show() {
        if (options_.isBusy()) return;
        Node& layer = options_.layer ? *options_.layer : node();
        if (!plate_) {
            plate_ = VeskDCreatePanel("cityBuildName");
            if (!plate_) return;
            plate_->open({{"name", options_.name}});
            layer.add(plate_, 10000);
        }
        Node& plate = plate_->node();
        const float zoom = glm::distance(layer.toWorld({1, 0}), layer.toWorld({0, 0}));
        plate.setScale(options_.scale / zoom);
        plate.setVisible(false);
        plate.setPosition(freePlace(layer, plate, layer.toLocal(node().toWorld(options_.place()))));
        plate.setVisible(true);
    }
    /// The nearest above or below that place where it covers no other plate.
    static Vec2 freePlace(const Node& layer, const Node& plate, Vec2 wanted) {
        const auto covers = [&](const Ref<Node>& other, Vec2 at) {
            const Vec2 away = glm::abs(other->position() - at);
            return other->visible() && away.x < (plate.size().w * plate.scale().x + other->size().w * other->scale().x) / 2 &&
                   away.y < (plate.size().h * plate.scale().y + other->size().h * other->scale().y) / 2;
        };
        const float step = plate.size().h * plate.scale().y / 4;
        for (int i = 0;; ++i) {
            const Vec2 at = wanted + Vec2(0, step * float(i % 2 ? -(i + 1) / 2 : i / 2));
            if (std::ranges::none_of(layer.children(), [&](const Ref<Node>& other) { return covers(other, at); })) return at;
        }
    }
    NamePlateOptions options_;
    Ref<baseView> plate_;
};
}  // namespace

void VeskDShowNameOnTouchEvent(Node& building, NamePlateOptions options) {
    if (!building.attached<NameOnTouch>()) engine::create<NameOnTouch>(building, std::move(options));
}

static engine::Ref<engine::Node> drawPoint(float radius, engine::Colour colour, const char* name) {
    auto disc = engine::create<engine::Shapes>();
    disc->name = name;
    disc->circle({0, 0}, radius, colour);
    return disc;
}

engine::Ref<engine::Node> drawRedPoint(float radius) {
    auto dot = engine::create<engine::Node>();
    dot->add(drawPoint(radius + 0.5f, {0, 0, 0}, "Point_bg"));
    dot->add(drawPoint(radius, {210, 11, 11}, "Point_body"));
    return dot;
}

void clearDrawNode(engine::Node& dot) {
    for (const char* name : {"Point_bg", "Point_body"}) engine::part<engine::Shapes>(dot, name).clear();
}
