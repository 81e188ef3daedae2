#pragma once
#include "engine/dev/log.h"
#include "engine/scene/node.h"

namespace engine {
/// What is called `name` below `whole`, for code that can't go on without it: a missing one is named in the log, and a hidden stand-in
/// takes its place.
template <class T = Node>
T& part(Node& whole, std::string_view name) {
    if (T* found = whole.find<T>(name)) return *found;
    logOnce(LogLevel::Error, "layout", whole.name + " has no child " + std::string(name) + " of the class that its code expects");
    Ref<T> standIn = create<T>();
    standIn->name = name;
    standIn->setVisible(false);
    return whole.add(std::move(standIn));
}
}  // namespace engine
