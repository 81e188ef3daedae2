#pragma once
#include <typeindex>

#include "ui/baseView.h"

/// What the registry knows of a view's class, so that screens, tables and layouts reach it by name.
struct ViewClass {
    std::string_view name;
    std::type_index type;
    bool isScreen;  // opens by itself: a screen, dialog or pop-up, no row and no widget
    bool isDialog;  // a dialog or pop-up
    engine::Ref<baseView> (*make)();
    engine::Ref<baseView> (*makeAround)(engine::Node& node);  // null for a class that takes none
    void* (*cast)(baseView* view);                            // to its own class; null when it is another
};

void registerView(const ViewClass& view);  // again: the newer one holds
const ViewClass* findView(std::string_view name);
std::vector<std::string_view> registeredScreens();  // in alphabetical order

class basePanel;
class touchBaseView;
template <class T>
struct ViewRegistration {
    explicit ViewRegistration(std::string_view name) {
        engine::Ref<baseView> (*around)(engine::Node&) = nullptr;
        if constexpr (std::is_constructible_v<T, engine::Node&>)
            around = [](engine::Node& node) -> engine::Ref<baseView> { return engine::create<T>(node); };
        registerView({name, typeid(T), std::is_base_of_v<basePanel, T>, std::is_base_of_v<touchBaseView, T>,
                      [] { return engine::Ref<baseView>(engine::create<T>()); }, around,
                      [](baseView* view) -> void* { return dynamic_cast<T*>(view); }});
    }
};
/// Stands once in the source of every view that is reached by its name.
#define REGISTER_VIEW(name) static const ViewRegistration<name> registered_##name(#name);
