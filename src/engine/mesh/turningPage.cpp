#include "engine/mesh/turningPage.h"

#include <glm/common.hpp>
#include <glm/gtc/constants.hpp>

#include "engine/render/batch.h"
#include "engine/render/canvas.h"

namespace engine {
TurningPage::TurningPage() : layer_(std::make_shared<Layer>()) {
    Node& content = add(create<Node>());
    content.setInherit(false);  // the page itself takes its parents' colour and opacity, once
    content.setVisible(false);  // it is seen on the page only
    setProgram({.fragment = "void main() { gl_FragColor = tint * texture2D(picture, captured(place)); }"});
}

void TurningPage::setGrid(Rect sheet, int columns, int rows) {
    sheet_ = sheet;
    columns_ = std::clamp(columns, 1, 100), rows_ = std::clamp(rows, 1, 100);
}

void TurningPage::visit(Canvas& canvas) {
    if (!visible()) return;
    content().setVisible(true);
    canvas.capture(*layer_, content());
    content().setVisible(false);
    setPicture(layer_->texture());
    setMesh(bent());
    MeshNode::visit(canvas);
}

/// Each row of the sheet is a strip that keeps its length; its slope grows from the bound edge to the loose one.
Mesh TurningPage::bent() const {
    constexpr float pi = glm::pi<float>(), dimmed = 0.35f;
    const Vec2 bound{sheet_.x, sheet_.y + sheet_.h / 2};
    Mesh mesh;
    std::vector<float> heights;
    for (int row = 0; row <= rows_; ++row) {
        const float up = float(row) / float(rows_), piece = sheet_.w / float(columns_);
        float x = 0, height = 0;
        for (int column = 0; column <= columns_; ++column) {
            const float along = float(column) / float(columns_);
            const float behind = shape_.x * (1 - along) + shape_.y * up;
            const float slope = pi * glm::smoothstep(0.f, 1.f, turned_ * (1 + shape_.x + shape_.y) - behind);
            if (column > 0) x += piece * std::cos(slope), height += piece * std::sin(slope);
            const float y = sheet_.y + sheet_.h * up, nearer = eyeDistance() / std::max(1.f, eyeDistance() - height);
            mesh.vertices.push_back(bound + Vec2(x, y - bound.y) * nearer);
            const float shown = side_ == Side::Front ? along : 1 - along;  // the back can be read once it lies open
            const Vec2 seen = toWorld({sheet_.x + sheet_.w * shown, y});
            mesh.uv.push_back({seen.x / screenSize().w, seen.y / screenSize().h});
            mesh.colours.push_back(Vec4(Vec3(1 - dimmed * std::sin(slope)), 1));
            heights.push_back(height);
        }
    }
    std::vector<std::array<uint16_t, 3>> faces;
    const auto addFace = [&](uint16_t a, uint16_t b, uint16_t c) {
        const Vec2 one = mesh.vertices[b] - mesh.vertices[a], two = mesh.vertices[c] - mesh.vertices[a];
        if ((one.x * two.y - one.y * two.x > 0) == (side_ == Side::Front)) faces.push_back({a, b, c});
    };
    for (int row = 0; row < rows_; ++row)
        for (int column = 0; column < columns_; ++column) {
            const auto corner = uint16_t(row * (columns_ + 1) + column), above = uint16_t(corner + columns_ + 1);
            addFace(corner, uint16_t(corner + 1), uint16_t(above + 1));
            addFace(corner, uint16_t(above + 1), above);
        }
    std::ranges::stable_sort(faces, {}, [&](const auto& face) { return heights[face[0]] + heights[face[1]] + heights[face[2]]; });
    if (faces.empty()) return {};  // all of it is turned away
    for (const auto& face : faces) mesh.triangles.insert(mesh.triangles.end(), face.begin(), face.end());
    return mesh;
}

Ref<Node> TurningPage::blank() const { return create<TurningPage>(); }
void TurningPage::copyFrom(const Node& other) {
    MeshNode::copyFrom(other);
    const auto& from = static_cast<const TurningPage&>(other);
    sheet_ = from.sheet_, columns_ = from.columns_, rows_ = from.rows_;
    turned_ = from.turned_, shape_ = from.shape_, side_ = from.side_;
}
}  // namespace engine
