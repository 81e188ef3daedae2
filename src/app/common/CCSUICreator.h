#pragma once
#include "engine/object/value.h"
#include "engine/scene/node.h"

/// Builds nodes from a description held in memory, as a layout editor writes it: {classname, options, children}. Screens are built from
/// res/layouts/.
class CCSUICreator {
public:
    /// Null for a description without a kind, or of an unknown one; what stands around it is built all the same.
    engine::Ref<engine::Node> generateUINode(const engine::Value& description) const;
    engine::Ref<engine::Node> createUINode(std::string_view kind, const engine::Value& options) const;
};
