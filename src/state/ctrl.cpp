#include "state/ctrl.h"

namespace {
std::unordered_map<std::type_index, std::unique_ptr<Ctrl>> controllers;
}

Ctrl& controllerOf(std::type_index type, std::unique_ptr<Ctrl> (*make)()) {
    auto found = controllers.find(type);
    if (found == controllers.end()) found = controllers.emplace(type, make()).first;
    return *found->second;
}

void forgetControllers() { controllers.clear(); }
