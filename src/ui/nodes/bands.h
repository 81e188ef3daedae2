#pragma once
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/mesh/mesh.h"

// Bands along borders, pictures that wave, pictures under water.

struct BandPair {
    engine::Vec2 bottom, top;
};
struct BandOptions {
    const engine::Node* node = nullptr;  // whose place in its parent decides how the band is shaken
    bool isDisablePerlin = false;        // straight stretches stay straight
    float disCross = 60;                 // from each point, where its corner begins
};
/// The band along a closed way, on its left side; the bottom lies on the way.
std::vector<BandPair> VeskDConvertBoundaryData(std::span<const engine::Vec2> posArray, float boundaryHeight,
                                               const BandOptions& options = {});

/// Draws such a band with a pattern that repeats.
class CurveNode : public engine::MeshNode {
public:
    CurveNode(std::string_view img, float height, BandOptions options);
    void setColor(engine::Colour color, float opacity = 255);
    void updateData(std::span<const engine::Vec2> posArray);
    void setBoundary(const std::vector<BandPair>& boundaryData);

private:
    float height_, patternWidth_;
    BandOptions options_;
};
/// Such a band along a path, `height` wide, with that picture.
engine::Ref<CurveNode> VeskDCreateCurveNode(std::string_view img, float height, std::span<const engine::Vec2> posArray,
                                            engine::Colour color = {255, 255, 255}, const BandOptions& options = {});

struct WaveNodeOptions {
    int segments = 20;
    std::optional<float> A, w;  // height of the waves; how close they follow each other
    float phi = 0, speed = 70;
};
/// A picture that waves like cloth.
engine::Ref<engine::MeshNode> VeskDCreateWaveNode(std::string_view img, const WaveNodeOptions& options = {});

struct WaterOptions {
    float timeFactorU = 1, texFactorU = 10, ampFactorU = 0.01f, timeFactorV = 1, texFactorV = 10, ampFactorV = 0.01f;
};
/// Bends a sprite as water would.
void VeskDCreateWaterNode(engine::Node& sprite, const WaterOptions& options = {});
