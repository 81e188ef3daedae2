/*
 * Gives the shared technology node the look and the research conditions of a war tree.
 * technologyNode calls canStudy while it works out the state, then passes the state to showState,
 * which greys two more pictures and sets or clears the gear.
 */
#include "screens/research/war/warTechnologyScrollSingle.h"

#include "engine/scene/part.h"
#include "ui/nodes/effects.h"

// Static, because the base keeps a reference to it for the node's whole life.
const technologyNode::Look warTechnologyScrollSingle::look{
    "warTechnologyScrollSingle", "Button_bg", "Image_bg2", {220, 180, 90}, {210, 210, 110}};

warTechnologyScrollSingle::warTechnologyScrollSingle() : technologyNode(look.layout, look) {}

bool warTechnologyScrollSingle::canStudy() const {
    const auto isMet = [](const auto& need) { return need.isContentmented; };
    // Empty lists count as met, so a technology without needs or costs can be studied.
    return std::ranges::all_of(details_.build, isMet) && std::ranges::all_of(details_.tech, isMet) && canPayResources();
}

void warTechnologyScrollSingle::showState(State state) {
    for (const char* name : {"Image_bg1", "Image_bg3"}) engine::part(node(), name).setGrey(state == State::Closed);
    showGear(state == State::Studying);
}

void warTechnologyScrollSingle::showGear(bool on) {
    // Cleared in both cases, so that repeated updates don't stack gears and a reused node loses
    // its old one.
    front_.removeChildren();
    behind_.removeChildren();
    clock_.setVisible(on);
    if (!on) return;
    front_.add(VeskDCreateEffectNode({{.plist = "et_zhanzhengkeji_04.plist", .scale = engine::Vec2(2.8f), .rotate = 180},
                                      {.plist = "et_zhanzhengkeji_05.plist", .scale = engine::Vec2(2.86f)}}));
    behind_.add(VeskDCreateEffectNode({{.plist = "et_zhanzhengkeji_03.plist", .scale = {2.92f, 2.96f}}}));
}
