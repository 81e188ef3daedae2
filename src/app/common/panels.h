#pragma once
#include <string_view>

#include "app/game/baseView.h"
#include "engine/object/value.h"

class basePanel;
class touchBaseView;

/// The screen of that module, made but not shown. Null, with a line in the log, when nobody knows the name.
engine::Ref<baseView> VeskDCreatePanel(std::string_view name);
/// Without a class of its own, over that layout: a screen; a pop-up.
engine::Ref<basePanel> VeskDCreateBasePanel(const std::string& layout);
engine::Ref<touchBaseView> VeskDCreateTouchPanel(const std::string& layout);
/// Makes it, fills it with the record and shows it.
engine::Ref<baseView> VeskDOpenPanel(std::string_view name, const engine::Value& record = {});
