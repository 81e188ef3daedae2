/*
 * Builds a name plate from a mirrored background and a text, and fills the text from a record or
 * directly through init.
 */
#include "app/game/cityBuild/cityBuildName.h"

#include "app/game/viewClass.h"
#include "app/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"

REGISTER_VIEW(cityBuildName)

cityBuildName::cityBuildName()
    : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), name_(node().add(engine::create<engine::Text>(), 2)) {
    // Depth 1 keeps the plate beneath the text, which was added at depth 2.
    auto& plate = node().add(engine::create<engine::Sprite>("title_main_build_01.png"), 1);
    plate.name = "nameBg";
    plate.setAnchor({0.5f, 0.5f});
    plate.setPosition({4, 0});
    plate.setFlip(true, false);
    name_.name = "name";
    name_.setStyle({.size = 20, .colour = {220, 215, 180}, .align = engine::Align::Centre, .font = "heading", .outline = 1.5f});
    name_.setAnchor({0.5f, 0.5f});
}

void cityBuildName::open(const engine::Value& record) { init(record.value("name", i18n("buildDes_name_101"))); }
void cityBuildName::init(std::string_view name) {
    // An empty name leaves the present text standing.
    if (!name.empty()) name_.setText(name);
}
