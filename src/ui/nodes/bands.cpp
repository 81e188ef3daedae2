/*
 * Turns a closed way into a strip of point pairs and draws it with a repeating pattern; it also
 * builds waving pictures and sets a water effect. Band goes round the way edge by edge, adding the
 * straight stretch between two corners and then the curve into the next edge. CurveNode makes two
 * vertices from each pair and lets the texture advance with the distance covered.
 */
#include "ui/nodes/bands.h"

#include <numbers>

#include "base/curves.h"

using engine::Node, engine::Vec2;

namespace {
constexpr float segmentLength = 130, jitter = 30, none = 0.001f;
constexpr int smoothSteps = 10, cornerSteps = 6;

struct Edge {
    Vec2 from, to, normal, along;
    float length;
    Edge(Vec2 from, Vec2 to) : from(from), to(to), length(glm::distance(from, to)) {
        // Points that coincide give a length of 0; along then stays zero instead of dividing by
        // it, and the next line still yields a normal of length 1.
        along = length > 0 ? (to - from) / length : Vec2(0);
        // The normal points to the left of the direction of travel: going right it is (0, 1),
        // going left (0, -1). Nearly level edges get exactly these values.
        normal = std::abs(to.y - from.y) < none ? Vec2(0, to.x > from.x ? 1 : -1) : Vec2(-along.y, along.x);
    }
    // Both ends give up a corner's length. With a corner of 60, an edge of 120 has no stretch
    // left.
    bool hasStretch(float corner) const { return 2 * corner < length; }
};

class Band {
public:
    Band(float height, const BandOptions& options) : height_(height), options_(options) {}

    void addEdge(const Edge& edge, const Edge& next) {
        const float corner = options_.disCross;
        // An edge too short for a stretch is passed at its middle, where the corner before it also
        // ended, so the two curves meet.
        BandPair from = pairAt(edge, edge.length / 2);
        if (edge.hasStretch(corner)) {
            addStretch(edge);
            // The corner sets out from the pair added last, which leaves no hole between stretch
            // and curve.
            from = pairs.back();
        }
        if (corner > 0) addCorner(from, pairAt(next, next.hasStretch(corner) ? corner : next.length / 2), edge, next);
    }
    std::vector<BandPair> pairs;

private:
    BandPair pairAt(const Edge& edge, float way) const {
        const Vec2 bottom = edge.from + edge.along * way;
        return {bottom, bottom + edge.normal * height_};
    }

    void addStretch(const Edge& edge) {
        const float begin = options_.disCross, length = edge.length - 2 * begin;
        // Rounding down keeps the parts at least segmentLength long. An edge of 520 with corners
        // of 60 leaves 400, which makes 3 parts of about 133 and so 4 samples.
        const int parts = int(length / segmentLength);
        if (parts <= 1) return pairs.push_back(pairAt(edge, begin));
        std::vector<BandPair> samples;
        for (int i = 0; i <= parts; ++i) {
            const float share = float(i) / float(parts);
            samples.push_back(pairAt(edge, begin + length * share));
            // The ends of a stretch are never shaken, since the corners are computed from unshaken
            // places and must join there.
            if (options_.isDisablePerlin || i == 0 || i == parts) continue;
            const Vec2 shaken = edge.normal * (jitter * noiseAt(edge.from + (edge.to - edge.from) * share));
            // Bottom and top move by the same amount, so the band keeps its height at each sample.
            samples.back().bottom += shaken;
            samples.back().top += shaken;
        }
        if (options_.isDisablePerlin) pairs.insert(pairs.end(), samples.begin(), samples.end());
        else smooth(edge, samples);
    }

    /// Equal places on the map are shaken alike, whatever node draws them.
    float noiseAt(Vec2 point) const {
        const Node* node = options_.node;
        // Without a node or a parent the point is used as it is. A curve that is given a parent or
        // moved later takes up the new place only with the next updateData.
        if (node && node->parent()) point = glm::floor(node->parent()->toLocal(node->toWorld(point)));
        return float(PerlinNoise(point.x, point.y, 0.025, 2));
    }

    void smooth(const Edge& edge, const std::vector<BandPair>& samples) {
        // At least 3 samples arrive here, because addStretch returns early for one part or none.
        const size_t last = samples.size() - 1;
        for (size_t i = 0; i < last; ++i) {
            // The interpolation needs a neighbour on either side of the two samples. At the ends
            // of the stretch the unshaken ends of the whole edge stand in for them.
            const BandPair before = i > 0 ? samples[i - 1] : pairAt(edge, 0),
                           after = i + 2 <= last ? samples[i + 2] : pairAt(edge, edge.length);
            const BandPair &a = samples[i], &b = samples[i + 1];
            // Each part adds its first sample and 10 steps, so 3 parts make 33 pairs.
            pairs.push_back(a);
            for (int step = 1; step <= smoothSteps; ++step) {
                const float share = float(step) / smoothSteps;
                pairs.push_back({VeskDCubicInterpolate(before.bottom, a.bottom, b.bottom, after.bottom, share),
                                 VeskDCubicInterpolate(before.top, a.top, b.top, after.top, share)});
            }
        }
    }

    void addCorner(const BandPair& from, const BandPair& to, const Edge& edge, const Edge& next) {
        // The outer curve is drawn towards the direction halfway between both normals. When the
        // way turns straight back they cancel out, and a sum near zero can't be normalized, so the
        // edge's own normal is used.
        const Vec2 sum = edge.normal + next.normal, middle = glm::length(sum) > none ? glm::normalize(sum) : edge.normal;
        // Starts at 1 because the pair at share 0 is the one the curve sets out from. The last
        // step, at share 1, lands on the next edge.
        for (int step = 1; step <= cornerSteps; ++step) {
            const float share = float(step) / cornerSteps;
            pairs.push_back({VeskDCalcQuadBezier(from.bottom, edge.to, to.bottom, share),
                             VeskDCalcQuadBezier(from.top, edge.to + middle * height_, to.top, share)});
        }
    }

    float height_;
    // Held by reference: the options must outlive the band, which here lives for one call of
    // VeskDConvertBoundaryData.
    const BandOptions& options_;
};
}  // namespace

std::vector<BandPair> VeskDConvertBoundaryData(std::span<const Vec2> posArray, float boundaryHeight, const BandOptions& options) {
    // Wraps round to close the way: with 4 points, the last turn takes the edge from 3 to 0 and
    // the next one from 0 to 1. An empty list never gets here, so there is no remainder by zero.
    const auto at = [&](size_t i) { return posArray[i % posArray.size()]; };
    Band band(boundaryHeight, options);
    for (size_t i = 0; i < posArray.size(); ++i) band.addEdge({at(i), at(i + 1)}, {at(i + 1), at(i + 2)});
    return std::move(band.pairs);
}

// --- The nodes

CurveNode::CurveNode(std::string_view img, float height, BandOptions options) : height_(height), options_(options) {
    const auto pattern = engine::findPattern(img);
    // The length one repetition covers when the pattern is scaled to the band's height: 256 by 64
    // pixels at a height of 30 give 120.
    patternWidth_ = height * pattern->pixels().w / pattern->pixels().h;
    // Replaces whatever node the caller put into the options, so the noise goes by this curve's
    // own place.
    options_.node = this;
    setPicture(pattern);
    setProgram({.fragment = "curve"});
    setColor({255, 255, 255});
}

void CurveNode::setColor(engine::Colour color, float opacity) {
    // The colour is multiplied by its opacity beforehand: full red at an opacity of 51 becomes
    // (0.2, 0, 0, 0.2).
    const float alpha = opacity / 255;
    set("line_color", engine::Vec4(engine::Vec3(color.r, color.g, color.b) / 255.f * alpha, alpha));
}

void CurveNode::updateData(std::span<const Vec2> posArray) { setBoundary(VeskDConvertBoundaryData(posArray, height_, options_)); }

void CurveNode::setBoundary(const std::vector<BandPair>& boundaryData) {
    engine::Mesh mesh;
    float way = 0;
    for (size_t i = 0; i < boundaryData.size(); ++i) {
        const BandPair& pair = boundaryData[i];
        // Measured along the top edge and counted in repetitions: tops 60 apart with a
        // patternWidth_ of 120 advance the texture by 0.5. The value grows past 1, so the pattern
        // has to repeat.
        if (i > 0) way += glm::distance(pair.top, boundaryData[i - 1].top) / patternWidth_;
        mesh.vertices.insert(mesh.vertices.end(), {pair.bottom, pair.top});
        mesh.uv.insert(mesh.uv.end(), {{way, 0}, {way, 1}});
    }
    setMesh(std::move(mesh));
}

engine::Ref<CurveNode> VeskDCreateCurveNode(std::string_view img, float height, std::span<const Vec2> posArray, engine::Colour color,
                                            const BandOptions& options) {
    auto curve = engine::create<CurveNode>(img, height, options);
    curve->setColor(color);
    curve->updateData(posArray);
    return curve;
}

engine::Ref<engine::MeshNode> VeskDCreateWaveNode(std::string_view img, const WaveNodeOptions& options) {
    const engine::Picture picture = engine::findPicture(img);
    const auto [width, height] = picture.size;
    engine::Mesh mesh;
    for (int i = 0; i <= options.segments; ++i) {
        // The picture may fill only a part of its texture, so the share is mapped into its uv box.
        // Upright cuts at equal steps give the wave points to bend: 20 segments make 21 cuts.
        // segments must be at least 1, as it divides.
        const float share = float(i) / float(options.segments), u = picture.uv.x + picture.uv.w * share;
        mesh.vertices.insert(mesh.vertices.end(), {{width * share, 0}, {width * share, height}});
        mesh.uv.insert(mesh.uv.end(), {{u, picture.uv.y}, {u, picture.uv.y + picture.uv.h}});
    }
    auto wave = engine::create<engine::MeshNode>();
    wave->setSize(picture.size);
    wave->setMesh(std::move(mesh));
    wave->setPicture(picture.texture);
    wave->setProgram({.vertex = "wave", .fragment = "wave"});
    // Defaults follow the picture's size: w times the width is 3 pi, one and a half periods of a
    // sine, and Amax is a tenth of the height.
    const std::pair<const char*, float> values[] = {{"w", options.w.value_or(3 * std::numbers::pi_v<float> / width)},
                                                    {"phi", options.phi},
                                                    {"Amin", 0},
                                                    {"Amax", options.A.value_or(0.1f * height)},
                                                    {"width", width},
                                                    {"speed", options.speed}};
    for (const auto& [name, value] : values) wave->set(name, value);
    return wave;
}

void VeskDCreateWaterNode(Node& sprite, const WaterOptions& options) {
    engine::setEffect(sprite, "water2",
                      {{"timeFactorU", options.timeFactorU},
                       {"texFactorU", options.texFactorU},
                       {"ampFactorU", options.ampFactorU},
                       {"timeFactorV", options.timeFactorV},
                       {"texFactorV", options.texFactorV},
                       {"ampFactorV", options.ampFactorV}});
}
