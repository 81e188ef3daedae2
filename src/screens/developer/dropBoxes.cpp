/*
 * Puts named drop-down lists into a form and reads the choice back by that name, so a caller need
 * not keep the box.
 */
#include "screens/developer/dropBoxes.h"

#include "engine/scene/part.h"

engine::Ref<commonDropBox> addDropBox(engine::Node& form, const DropBoxPlace& place, std::vector<commonDropBox::Entry> entries) {
    const auto box = engine::create<commonDropBox>();
    form.add(box, 9);  // its list covers what stands below it
    // chosenIn finds the box by this name, so two boxes in one form need different names.
    box->node().name = place.name;
    box->initConfig(place.sizes);
    if (!place.hasSlider) box->hideSlider();
    box->node().setAnchor({0.5f, 0.5f});
    box->node().setPosition(place.at);
    box->initData(std::move(entries));
    box->initView();
    return box;
}

const commonDropBox::Entry* chosenIn(engine::Node& form, std::string_view name) {
    return engine::part(form, name).attach<commonDropBox>().getSelectedItem();
}
