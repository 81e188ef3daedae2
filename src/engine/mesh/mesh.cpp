#include "engine/mesh/mesh.h"

#include "engine/mesh/program.h"
#include "engine/store/files.h"
#include "engine/store/record.h"
#include "engine/store/table.h"

namespace engine {
namespace {
std::vector<float> numbers(const Value& list) {
    std::vector<float> numbers;
    for (const Value& item : list.items()) numbers.push_back(float(item.number().value_or(0)));
    return numbers;
}
std::vector<Vec2> points(const Value& list) {
    const std::vector<float> flat = numbers(list);
    std::vector<Vec2> points(flat.size() / 2);
    for (size_t i = 0; i < points.size(); ++i) points[i] = {flat[i * 2], flat[i * 2 + 1]};
    return points;
}

/// Lists that don't fit each other are made to: what is missing is filled, a triangle with a corner that isn't there is left out.
void mend(Mesh& mesh) {
    const size_t count = std::min<size_t>(mesh.vertices.size(), 60000);
    mesh.vertices.resize(count);
    mesh.uv.resize(count);
    if (!mesh.colours.empty()) mesh.colours.resize(count, Vec4(1));
    if (mesh.triangles.empty())
        for (size_t i = 2; i < count; ++i) mesh.triangles.insert(mesh.triangles.end(), {uint16_t(i - 2), uint16_t(i - 1), uint16_t(i)});
    std::vector<uint16_t> whole;
    for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3)
        if (std::max({mesh.triangles[i], mesh.triangles[i + 1], mesh.triangles[i + 2]}) < count)
            whole.insert(whole.end(), &mesh.triangles[i], &mesh.triangles[i] + 3);
    mesh.triangles = std::move(whole);
}

std::shared_ptr<const Mesh> findMesh(const std::string& name) {
    static std::map<std::string, std::shared_ptr<const Mesh>> known;
    static int read = tableGeneration();
    if (read != tableGeneration()) known.clear(), read = tableGeneration();
    const auto [place, fresh] = known.try_emplace(name);
    if (!fresh) return place->second;
    const auto file = readRecord("shaders/" + name + ".json");
    Mesh mesh;
    if (file) {
        mesh.vertices = points((*file)["vertices"]), mesh.uv = points((*file)["uv"]);
        for (const float index : numbers((*file)["triangles"])) mesh.triangles.push_back(uint16_t(index));
        const std::vector<float> colours = numbers((*file)["colors"]);
        for (size_t i = 0; i + 3 < colours.size(); i += 4)
            mesh.colours.push_back({colours[i], colours[i + 1], colours[i + 2], colours[i + 3]});
        const std::vector<float> low = numbers((*file)["bounds"]["minPos"]), size = numbers((*file)["bounds"]["size"]);
        if (low.size() >= 2 && size.size() >= 2) mesh.bounds = Rect{low[0], low[1], size[0], size[1]};
    }
    mend(mesh);
    return place->second = std::make_shared<const Mesh>(std::move(mesh));
}

Effect& effectOf(Node& node) {
    auto* have = dynamic_cast<Effect*>(node.effect.get());
    if (!have || have->node.get() != &node) {  // none yet, or the one of the node that this was copied from
        const auto own = std::make_shared<Effect>();
        if (have) own->values = have->values, own->use(have->program);
        own->node = &node;
        have = own.get();
        node.effect = own;
    }
    return *have;
}
}  // namespace

Ref<MeshNode> MeshNode::load(std::string_view mesh, std::string_view program, std::string_view values) {
    const Ref<MeshNode> node = create<MeshNode>();
    node->mesh_ = findMesh(std::string(mesh));
    node->setProgram({.vertex = std::string(program), .fragment = std::string(program)});
    if (!values.empty())
        for (auto& [name, value] : readValues(values)) node->set(name, std::move(value));
    return node;
}

void MeshNode::setMesh(Mesh mesh) {
    mend(mesh);
    mesh_ = std::make_shared<const Mesh>(std::move(mesh));
}

bool MeshNode::setProgram(const ShaderCode& code) {
    Effect& effect = effectOf(*this);
    effect.use(findProgram(code));
    return effect.program != 0;
}
void MeshNode::setPicture(Ref<Texture> texture) { picture_ = std::move(texture); }
void MeshNode::set(std::string_view uniform, Uniform value) {
    effectOf(*this).values.insert_or_assign(std::string(uniform), std::move(value));
}

void MeshNode::draw(Canvas& canvas) {
    if (!mesh_ || mesh_->triangles.empty()) return;
    if (mesh_->bounds && culls() && !canvas.shows(*this, *mesh_->bounds)) return;
    const bool plain = !picture_ && !effectOf(*this).program;  // then no place in a texture is meant
    static std::vector<Canvas::Vertex> vertices;
    vertices.clear();
    for (size_t i = 0; i < mesh_->vertices.size(); ++i) {
        const Vec4 colour = mesh_->colours.empty() ? Vec4(1) : mesh_->colours[i];
        vertices.push_back({mesh_->vertices[i],
                            plain ? Vec2(0) : mesh_->uv[i],
                            {uint8_t(colour.r * 255), uint8_t(colour.g * 255), uint8_t(colour.b * 255)},
                            colour.a});
    }
    canvas.draw(*this, picture_.get(), vertices, mesh_->triangles);
}

Ref<Node> MeshNode::blank() const { return create<MeshNode>(); }
void MeshNode::copyFrom(const Node& other) {
    Node::copyFrom(other);
    const auto& from = static_cast<const MeshNode&>(other);
    mesh_ = from.mesh_, picture_ = from.picture_;
}

void setEffect(Node& sprite, std::string_view effect, std::map<std::string, Uniform> values) {
    sprite.effect.reset();
    if (effect.empty()) return;
    Effect& own = effectOf(sprite);
    if (readFile("shaders/" + std::string(effect) + ".json"))
        for (auto& [name, value] : readValues(effect)) own.values.insert_or_assign(name, std::move(value));
    for (auto& [name, value] : values) own.values.insert_or_assign(name, std::move(value));
    own.use(findProgram({.vertex = std::string(effect), .fragment = std::string(effect)}));
}
void setEffectValue(Node& node, std::string_view uniform, Uniform value) {
    effectOf(node).values.insert_or_assign(std::string(uniform), std::move(value));
}
}  // namespace engine
