#pragma once
#include <string_view>

#include "engine/layout/layout.h"
#include "engine/object/value.h"
#include "ui/baseView.h"

class basePanel;
class touchBaseView;

/// The screen of that module, made but not shown. Null, with a line in the log, when nobody knows the name.
engine::Ref<baseView> VeskDCreatePanel(std::string_view name);
/// The same class around a node that stands already, such as a copied row; over the layout that is called like the class, whichever
/// the class would take by itself.
engine::Ref<baseView> VeskDCreatePanelByCloneNode(engine::Node& node, std::string_view name);
engine::Ref<baseView> VeskDCreatePanelByFixName(std::string_view name);  // the class over the layout of its own name

/// A screen without a class of its own, over that layout. Null when nobody knows it.
engine::Ref<basePanel> VeskDCreateBasePanel(const std::string& layout);
engine::Ref<touchBaseView> VeskDCreateTouchPanel(const std::string& layout);  // the same as a pop-up
/// A screen of that name around a node.
engine::Ref<basePanel> VeskDCreateCloneBasePanel(const engine::Ref<engine::Node>& node, std::string_view name);
/// What stands in a layout, without a view. Null, with a line in the log, when nobody knows the name.
inline engine::Ref<engine::Node> VeskDCreateCSBNode(std::string_view layout) { return engine::loadLayout(layout); }
/// Makes it, fills it with the record and shows it.
engine::Ref<baseView> VeskDOpenPanel(std::string_view name, const engine::Value& record = {});
