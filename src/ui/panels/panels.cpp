#include "ui/panels/panels.h"

#include "engine/dev/log.h"
#include "ui/mainScene.h"
#include "ui/panels/plainPanel.h"
#include "ui/viewClass.h"

engine::Ref<baseView> VeskDCreatePanel(std::string_view name) {
    if (const ViewClass* view = findView(name)) return view->make();
    if (const auto toCome = plainPanel::make(name)) return toCome;
    engine::log(engine::LogLevel::Warning, "panels", "no screen is called " + std::string(name));
    return nullptr;
}

engine::Ref<baseView> VeskDCreatePanelByCloneNode(engine::Node& node, std::string_view name) {
    const ViewClass* view = findView(name);
    if (view && view->makeAround) return view->makeAround(node);
    engine::log(engine::LogLevel::Warning, "panels", "no view goes around a node as " + std::string(name));
    return nullptr;
}
engine::Ref<baseView> VeskDCreatePanelByFixName(std::string_view name) {
    const auto layout = VeskDCreateCSBNode(name);
    return layout ? VeskDCreatePanelByCloneNode(*layout, name) : nullptr;
}

engine::Ref<basePanel> VeskDCreateCloneBasePanel(const engine::Ref<engine::Node>& node, std::string_view name) {
    node->name = name;
    return engine::create<basePanel>(node);
}
template <class Panel>
static engine::Ref<Panel> panelOver(std::string_view layout) {
    const auto root = VeskDCreateCSBNode(layout);
    return root ? engine::create<Panel>(root) : nullptr;
}
engine::Ref<basePanel> VeskDCreateBasePanel(const std::string& layout) { return panelOver<basePanel>(layout); }
engine::Ref<touchBaseView> VeskDCreateTouchPanel(const std::string& layout) { return panelOver<touchBaseView>(layout); }

engine::Ref<baseView> VeskDOpenPanel(std::string_view name, const engine::Value& record) {
    engine::Ref<baseView> view = VeskDCreatePanel(name);
    if (!view) return nullptr;
    view->open(record);
    if (view->hasRefusedRecord()) return nullptr;
    engine::Node& node = view->node();
    if (auto* panel = dynamic_cast<basePanel*>(view.get())) {
        panel->show();
    } else if (engine::Node* layer = MainScene::panelLayer(); layer && !node.parent()) {
        // A part of screens, looked at by itself.
        node.setAnchor({0.5f, 0.5f});
        node.setPosition({layer->size().w / 2, layer->size().h / 2});
        layer->add(view, 1);
    }
    return view;
}
