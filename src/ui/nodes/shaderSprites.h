#pragma once
#include <optional>
#include <string_view>

#include "engine/mesh/mesh.h"

// Sprites drawn in another way: blurred, outlined, greyed, lit, eaten away. One way at a time; VeskDNormalSprite() ends it.

inline void VeskDNormalSprite(engine::Node& sprite) { engine::setEffect(sprite, ""); }          // as it was
inline void VeskDCreateGraySprite(engine::Node& sprite) { engine::setEffect(sprite, "gray"); }  // without colours

struct BlurOptions {
    std::optional<engine::Size> size;  // on which the radius counts; default: the screen's
    float blurRadius = 20, sampleNum = 10;
};
void VeskDCreateGaussianBlur(engine::Node& sprite, const BlurOptions& options = {});  // soft, but slow on large pictures
/// A quicker blur in two steps: this one before a picture is drawn at half its size.
inline void VeskDCreateLinearGaussianBlurPre(engine::Node& sprite) { engine::setEffect(sprite, "blur_shader_pre"); }
/// The second one, after that.
inline void VeskDCreateLinearGaussianBlur(engine::Node& sprite, float _DownSampleValue = 1) {
    engine::setEffect(sprite, "blur_shader", {{"_DownSampleValue", _DownSampleValue}});
}
/// Puts the running scene behind a panel, blurred.
void VeskDAddBlurBg(engine::Node& panel);

struct OutlineOptions {
    engine::Colour color{255, 255, 255};
    float threshold = 0.01f, radius = 0.001f;  // from which opacity on; in widths of the picture, at least a thin line
    bool ignoreAlpha = false;                  // of the second kind: it stays while the picture fades
};
void VeskDCreateStrokeSprite(engine::Node& sprite, const OutlineOptions& options = {});   // an outline
void VeskDCreateStrokeSprite2(engine::Node& sprite, const OutlineOptions& options = {});  // one that may stay when the picture fades
struct ShadowOptions {
    engine::Colour shadowColor{0, 0, 0};
    float threshold = 0.001f;
    engine::Vec2 offset{-0.0005f, -0.0008f};  // in widths and heights of the picture
};
void VeskDCreateShadowSprite(engine::Node& sprite, const ShadowOptions& options = {});  // the shadow that it casts

/// Turns all colours round the wheel, by degrees; greys stay.
void VeskDCreateHueSprite(engine::Node& sprite, float angle = 0);
void setHue(engine::Node& sprite, float angle);
/// Brighter above 1, darker below.
void VeskDCreateIntensitySprite(engine::Node& sprite, float intensity = 1);
inline void setIntensity(engine::Node& sprite, float intensity) { engine::setEffectValue(sprite, "intensity", intensity); }

struct LightOptions {
    engine::Vec2 pos{0};
    engine::Vec3 color{1, 1, 1};
    float range = 100;
};
/// A light on it, in its own points.
void VeskDCreateLightSprite(engine::Node& sprite, const LightOptions& options = {});
inline void setLightColor(engine::Node& sprite, engine::Vec3 color) { engine::setEffectValue(sprite, "LightColor", color); }
inline void setLightRange(engine::Node& sprite, float range) { engine::setEffectValue(sprite, "LightRange", range); }
/// Rays that come from a point.
void VeskDCreateGodRaySprite(engine::Node& sprite);
/// Moves the light, or where the rays come from, to a point of the world.
void setLightPos(engine::Node& sprite, engine::Vec2 worldPos);

/// A picture that runs through its frame, so many widths and heights a second.
engine::Ref<engine::Sprite> VeskDcreateUVSprite(std::string_view fileName, float xSpeed, float ySpeed);
inline void setUVSpeed(engine::Node& sprite, float xSpeed, float ySpeed) {
    engine::setEffectValue(sprite, "offset", engine::Vec2(xSpeed, ySpeed));
}
/// The arrows of a march: their speed stands in the opacity, 0 to 255, so that they are all drawn at once.
engine::Ref<engine::Sprite> VeskDcreateMarchSprite(std::string_view fileName, float moveSpeed);
inline void setMoveSpeed(engine::Node& sprite, float speed) { sprite.setOpacity(speed); }

/// Burns away from 0 (whole) to 1 (gone): by its own picture, the dark parts first, or by a pattern.
void VeskDCreateDissolveSprite(engine::Node& sprite);
inline void setAmount(engine::Node& sprite, float amount) { engine::setEffectValue(sprite, "_Amount", amount); }
void setDissColor(engine::Node& sprite, engine::Colour color);
void setDissTexture(engine::Node& sprite, std::string_view pattern);
