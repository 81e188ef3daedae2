#include "screens/city/buildings/cityBuildName.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/widget/widgets.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildName)

cityBuildName::cityBuildName()
    : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())),
      plate_(node().add(engine::create<engine::Image>(), 1)),
      name_(node().add(engine::create<engine::Text>(), 2)) {
    node().setAnchor({0.5f, 0.5f});
    plate_.setFrame("title_main_build_01.png");
    plate_.name = "nameBg";
    name_.name = "name";
    name_.setStyle({.size = 20, .colour = {220, 215, 180}, .align = engine::Align::Centre, .font = "heading", .outline = 1.5f});
    for (engine::Node* piece : std::initializer_list<engine::Node*>{&plate_, &name_}) piece->setAnchor({0.5f, 0.5f});
}

void cityBuildName::open(const engine::Value& record) { init(record.value("name", i18n("buildDes_name_101"))); }
void cityBuildName::init(std::string_view name) {
    if (name.empty()) return;
    constexpr float aside = 18, height = 34;
    name_.setText(name);
    const engine::Size size{name_.drawnSize().w + 2 * aside, height};
    node().setSize(size);
    plate_.setSize(size);
    for (engine::Node* piece : std::initializer_list<engine::Node*>{&plate_, &name_}) piece->setPosition({size.w / 2, size.h / 2});
}
