#pragma once
#include "engine/scene/node.h"

/// Another one of what a layout holds as a hidden pattern, such as a list's row. This one shows.
inline engine::Ref<engine::Node> shownCopy(const engine::Node& pattern) {
    const engine::Ref<engine::Node> copy = pattern.clone();
    copy->setVisible(true);
    return copy;
}
