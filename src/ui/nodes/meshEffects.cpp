#include "ui/nodes/meshEffects.h"

#include "engine/dev/log.h"
#include "engine/particle/particles.h"
#include "engine/store/table.h"

void VeskDSetProgramStateParam(engine::Node& node, const ShaderParam& param, const engine::Sprite* mesh) {
    for (const auto& [name, value] : param) {
        if (const auto* known = std::get_if<engine::Uniform>(&value)) engine::setEffectValue(node, name, *known);
        else if (const auto* workedOut = std::get_if<WorkedOut>(&value)) engine::setEffectValue(node, name, (*workedOut)());
        else if (mesh) engine::setEffectValue(node, name, std::get<PictureOfMesh>(value)(mesh->frame()));
    }
}

engine::Ref<engine::MeshNode> VeskDCreateMeshNode(engine::Mesh mesh, const engine::ShaderCode& shader, const ShaderParam& param,
                                                  engine::Size size, engine::Ref<engine::MeshNode> node) {
    if (shader.fragment.empty()) return nullptr;
    if (!node) node = engine::create<engine::MeshNode>();
    node->setSize(size);
    node->setProgram(shader);
    VeskDSetProgramStateParam(*node, param);
    node->setCull(mesh.bounds.has_value());
    node->setMesh(std::move(mesh));
    return node;
}

void VeskDStartUvAnimation(engine::Node& node, const std::vector<TimeKuv>& timeKuvs) {
    for (const auto& [name, kU, kV] : timeKuvs) engine::setEffectValue(node, name, engine::Scroll{kU, kV});
}

void ShaderEffect::read(const engine::Cells& cells) {
    cells("meshName", meshData), cells("shaderName", shader), cells("paramName", param);
    cells("x", position.x), cells("y", position.y);
    cells("scaleX", scale.x), cells("scaleY", scale.y);
    cells("rotationX", rotation.x), cells("rotationY", rotation.y), cells("rotationZ", rotation.z);
}

engine::MeshNode& VeskDCreateShaderEffect(const ShaderEffect& cfg, engine::Node& target, float zOrder) {
    auto& mesh = target.add(engine::MeshNode::load(cfg.meshData, cfg.shader, cfg.param), zOrder);
    mesh.setPosition(cfg.position);
    mesh.setScale(cfg.scale);
    mesh.setRotation3D(cfg.rotation);
    return mesh;
}

static const engine::Table<ShaderEffect> shaderEffects("shaderEffects");
engine::MeshNode& VeskDCreateShaderEffect(std::string_view name, engine::Node& target, float zOrder) {
    return VeskDCreateShaderEffect(shaderEffects.at(name), target, zOrder);
}

engine::Particles* VeskDCreateOnePu(engine::Node& target, const std::string& boneName, const PuEffect& cfg) {
    engine::Node* bone = target.find(boneName);
    if (!bone) {
        engine::log(engine::LogLevel::Warning, "effects", target.name + " has no part " + boneName);
        return nullptr;
    }
    auto& particles = bone->add(engine::Particles::load(cfg.pu));
    particles.setScale(cfg.scale);
    particles.setPosition(cfg.pos);
    particles.setRotation3D(cfg.rotation);
    if (!cfg.shader.empty()) {
        engine::setEffect(particles, cfg.shader);
        VeskDSetProgramStateParam(particles, cfg.param);
    }
    return &particles;
}

/// What hangs on a figure, by group. It lives as long as the figure.
class PuGroups : public engine::Behaviour {
public:
    using Behaviour::Behaviour;
    std::map<std::string, std::vector<engine::Ref<engine::Particles>>> groups;
};

void VeskDCreatePuEffect(engine::Node& target, const std::string& group, const PuEffects& cfg) {
    auto& made = target.attach<PuGroups>().groups[group];
    for (auto& each : made) each->setVisible(true);
    if (!made.empty()) return;
    for (const auto& [bone, effects] : cfg)
        for (const PuEffect& effect : effects)
            if (auto* particles = VeskDCreateOnePu(target, bone, effect)) made.emplace_back(particles);
}

void VeskDCreatePuEffectGroups(engine::Node& target, const std::vector<std::string>& groups, const std::map<std::string, PuEffects>& cfg) {
    for (const std::string& group : groups)
        if (const auto found = cfg.find(group); found != cfg.end()) VeskDCreatePuEffect(target, group, found->second);
}

void VeskHidePuEffect(engine::Node& target, const std::vector<std::string>& groups, bool bDelete) {
    auto* have = target.attached<PuGroups>();
    if (!have) return;
    for (const std::string& group : groups) {
        const auto found = have->groups.find(group);
        if (found == have->groups.end()) continue;
        for (auto& each : found->second) bDelete ? each->remove() : each->setVisible(false);
        if (bDelete) have->groups.erase(found);
    }
}
