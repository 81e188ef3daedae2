#pragma once
#include "engine/object/value.h"
#include "engine/scene/node.h"

/// Builds nodes from a description held in memory, as a layout editor writes it: {classname, options, children}. Screens are built from
/// res/layouts/.
class CCSUICreator {
public:
    /// What has no kind is left out. What can't be made gives null for the whole: half a layout would pass for all of it.
    engine::Ref<engine::Node> generateUINode(const engine::Value& description) const;
    engine::Ref<engine::Node> createUINode(std::string_view kind, const engine::Value& options) const;
};
