/*
 * Shows the amounts of the city's resources, one plate for each button, and keeps them current.
 * The constructor binds the plates and writes the first amounts; after that a resource message
 * runs refresh(), which compares each amount with the one last recorded and rolls the number only
 * when it differs. A tap opens the purchase panel for that plate's resource.
 */
#include "ui/widgets/commonResourcesMenu.h"

#include "base/lists.h"
#include "base/records/city.h"
#include "base/text/format.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/descriptions/publicRead.h"
#include "ui/costs.h"
#include "ui/nodes/labels.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonResourcesMenu)

commonResourcesMenu::commonResourcesMenu(engine::Body body) : baseView(furnished(std::move(body), "commonResourcesMenu")) {
    static constexpr std::pair<ItemId, const char*> shown[] = {{gIDDef::FOOD, "Button_food"},
                                                               {gIDDef::WOOD, "Button_wood"},
                                                               {gIDDef::IRON, "Button_iron"},
                                                               {gIDDef::MITHRIL, "Button_mithril"},
                                                               {gIDDef::CRYSTAL, "Button_crystal"}};
    for (const auto& [id, name] : shown) {
        if (id == gIDDef::CRYSTAL && !node().find(name)) continue;  // only some layouts have room for it
        auto& button = child<engine::Button>(name);
        if (auto* icon = button.find<engine::Image>("Image_icon")) icon->setFrame(publicRead::getIcon(id));
        // The id is captured by value, as the loop's variable is gone by the time of a tap.
        button.onClick([id] {
            VeskDPlaySound();
            VeskDOpenPanel("resourceBuyView", {{"resid", id}});
        });
        // The plate holds bare pointers and does not itself keep the button or its text alive.
        plates_.push_back({.id = id, .node = &button, .count = &engine::part<engine::Text>(button, "Text_num")});
    }
    refresh();
}

void commonResourcesMenu::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { refresh(); });
}

void commonResourcesMenu::refresh() {
    for (Plate& plate : plates_) {
        // Asked with a need of 0, as only the amount held matters here.
        const int64_t held = VeskDEnoughRes(plate.id, 0).held;
        // The first pass has nothing recorded and writes the number at once. Later a change from
        // 1000 to 1500 rolls between the two, and an equal amount leaves the text alone.
        if (plate.shown && held != *plate.shown) roll(plate, *plate.shown, held);
        else if (!plate.shown) plate.count->setText(VeskDConvertNumberWithUnit(double(held)));
        plate.shown = held;
    }
}

void commonResourcesMenu::roll(const Plate& plate, int64_t from, int64_t to) {
    auto& rolling = VeskDCreateScoreLabel(*plate.count);
    // Takes the text's pointer by value, because the handler runs on after this call while plate
    // is only a reference. Each step is formatted like a resting number, so the last one matches
    // what refresh() would write.
    rolling.setUpdateHandler([count = plate.count](int64_t number) { count->setText(VeskDConvertNumberWithUnit(double(number))); });
    rolling.runScoreAnimation(from, to, 0.8f);
}

void commonResourcesMenu::setNeedScale(bool on) {
    constexpr float natural = 620;
    // A node 310 wide gets a scale of 0.5.
    node().setScale(on ? node().size().w / natural : 1);
}

void commonResourcesMenu::runAnimation() {
    // Starts from 0 whatever the plates show, and leaves their recorded amounts as they are.
    for (const Plate& plate : plates_) roll(plate, 0, VeskDEnoughRes(plate.id, 0).held);
}

std::optional<engine::Vec2> commonResourcesMenu::getResWorldPos(int64_t resid) const {
    // Gives nothing for a resource without a plate, which includes crystal in layouts that lack
    // its button. Otherwise it is the middle of the icon, or the button's origin when there is no
    // icon.
    const auto* plate = findIn(plates_, resid, &Plate::id);
    if (!plate) return {};
    const engine::Node* icon = plate->node->find("Image_icon");
    return icon ? icon->toWorld({icon->size().w / 2, icon->size().h / 2}) : plate->node->toWorld({0, 0});
}
