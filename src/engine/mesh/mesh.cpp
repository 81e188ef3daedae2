#include "engine/mesh/mesh.h"

namespace engine {
Ref<MeshNode> MeshNode::load(std::string_view, std::string_view) { return create<MeshNode>(); }
void MeshNode::set(std::string_view, Uniform) {}
void MeshNode::draw(Canvas&) {}
void setEffect(Node&, std::string_view, std::map<std::string, Uniform>) {}
}  // namespace engine
