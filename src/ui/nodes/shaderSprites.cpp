#include "ui/nodes/shaderSprites.h"

#include <glm/gtc/matrix_access.hpp>
#include <glm/trigonometric.hpp>

#include "ui/nodes/util.h"
#include "ui/phone/device.h"

using engine::Node, engine::Vec2, engine::Vec3;

/// Parts from 0 to 255.
static Vec3 parts(engine::Colour colour) { return {colour.r, colour.g, colour.b}; }

void VeskDCreateGaussianBlur(Node& sprite, const BlurOptions& options) {
    const engine::Size size = options.size.value_or(engine::screenSize());
    engine::setEffect(sprite, "blur",
                      {{"resolution", Vec2(size.w, size.h)}, {"blurRadius", options.blurRadius}, {"sampleNum", options.sampleNum}});
}

void VeskDAddBlurBg(Node& panel) {
    const engine::Size screen = engine::screenSize();
    auto picture = VeskDCreateScreenShot();
    VeskDCreateLinearGaussianBlurPre(*picture);
    float shrunk = 1;
    for (const bool isLast : {false, true}) {
        shrunk *= 2;
        auto smaller = engine::create<engine::Capture>();
        smaller->setSize({screen.w / shrunk, screen.h / shrunk});
        smaller->draw(*picture);
        if (!isLast) VeskDCreateLinearGaussianBlur(*smaller);
        picture = smaller;
    }
    picture->setAnchor({0.5f, 0.5f});
    picture->setScale(shrunk);
    const Vec2 middle = Vec2(screen.w, screen.h) / 2.f;
    picture->setPosition(panel.inScene() ? panel.toLocal(middle) : Vec2(panel.size().w, panel.size().h) / 2.f);
    panel.add(picture, -9);
}

void VeskDCreateStrokeSprite(Node& sprite, const OutlineOptions& options) {
    engine::setEffect(sprite, "stroke",
                      {{"u_outlineColor", parts(options.color)}, {"u_threshold", options.threshold}, {"u_radius", options.radius}});
}
void VeskDCreateStrokeSprite2(Node& sprite, const OutlineOptions& options) {
    engine::setEffect(sprite, "stroke2",
                      {{"u_outlineColor", parts(options.color) / 255.f},
                       {"u_threshold", options.threshold},
                       {"u_radius", options.radius},
                       {"u_ignore_alpha", options.ignoreAlpha ? 1.f : 0.f}});
}
void VeskDCreateShadowSprite(Node& sprite, const ShadowOptions& options) {
    engine::setEffect(sprite, "shadow",
                      {{"u_shadowColor", parts(options.shadowColor)}, {"u_threshold", options.threshold}, {"u_offset", options.offset}});
}

void setHue(Node& sprite, float angle) {
    const glm::mat3 turned = util::hueMatrix(glm::radians(angle));
    for (int row = 0; row < 3; ++row) engine::setEffectValue(sprite, "mat3_" + std::to_string(row + 1), glm::row(turned, row));
}
void VeskDCreateHueSprite(Node& sprite, float angle) {
    engine::setEffect(sprite, "hue");
    setHue(sprite, angle);
}
void VeskDCreateIntensitySprite(Node& sprite, float intensity) { engine::setEffect(sprite, "intensity", {{"intensity", intensity}}); }

void VeskDCreateLightSprite(Node& sprite, const LightOptions& options) {
    engine::setEffect(sprite, "light", {{"LightPos", options.pos}, {"LightColor", options.color}, {"LightRange", options.range}});
}
void VeskDCreateGodRaySprite(Node& sprite) { engine::setEffect(sprite, "godRay"); }
void setLightPos(Node& sprite, Vec2 worldPos) {
    const Vec2 place = sprite.toLocal(worldPos), share = place / Vec2(sprite.size().w, sprite.size().h);
    engine::setEffectValue(sprite, "LightPos", place);  // each effect takes the one that it knows
    engine::setEffectValue(sprite, "u_lightPos", Vec2(share.x, 1 - share.y));
}

engine::Ref<engine::Sprite> VeskDcreateUVSprite(std::string_view fileName, float xSpeed, float ySpeed) {
    auto sprite = engine::create<engine::Sprite>(fileName);
    engine::setEffect(*sprite, "uvMove", {{"offset", Vec2(xSpeed, ySpeed)}});
    return sprite;
}
engine::Ref<engine::Sprite> VeskDcreateMarchSprite(std::string_view fileName, float moveSpeed) {
    auto sprite = engine::create<engine::Sprite>(fileName);
    engine::setEffect(*sprite, "marchMove");
    setMoveSpeed(*sprite, moveSpeed);
    return sprite;
}

void VeskDCreateDissolveSprite(Node& sprite) { engine::setEffect(sprite, "dissolve"); }
void setDissColor(Node& sprite, engine::Colour color) { engine::setEffectValue(sprite, "_DissColor", parts(color) / 255.f); }
void setDissTexture(Node& sprite, std::string_view pattern) {
    engine::setEffectValue(sprite, "_DissolveSrc", std::string(pattern));
    engine::setEffectValue(sprite, "_HasPattern", 1.f);
}
