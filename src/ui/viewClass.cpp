#include "ui/viewClass.h"

namespace {
std::map<std::string_view, ViewClass>& views() {
    static std::map<std::string_view, ViewClass> views;  // filled before main()
    return views;
}
}  // namespace

void registerView(const ViewClass& view) { views().insert_or_assign(view.name, view); }

const ViewClass* findView(std::string_view name) {
    const auto found = views().find(name);
    return found == views().end() ? nullptr : &found->second;
}

std::vector<std::string_view> registeredScreens() {
    std::vector<std::string_view> names;
    for (const auto& [name, view] : views())
        if (view.isScreen) names.push_back(name);
    return names;
}
