/*
 * Shows one war technology type as locked, open or being researched, and opens its tree at a tap.
 * initData sets the name and pictures, then updateData picks the tint, lock and effect from the
 * running research and the building gate. A failed gate leaves its reason in tip_, which tapped
 * shows.
 */
#include "screens/research/war/warTechTypeSingle.h"

#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/city/buildLogic.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/research/technologyCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/sound.h"

warTechTypeSingle::warTechTypeSingle() : baseView("warTechTypeSingle") {
    Button_touch.onClick([this] { tapped(); });
}

void warTechTypeSingle::initData(std::string_view type) {
    // warTechView compares this node name with the guide's item name, so it must stay the bare
    // type.
    node().name = type_ = type;
    child<engine::Text>("Text_name").setText(i18n(collegeDesRead::getTechTypeName(type)));
    child<engine::Image>("Image_icon").setFrame(collegeDesRead::getTechTypeIcon(type));
    child<engine::Image>("Image_frm").setFrame(collegeDesRead::getTypeTitleIcon(type).base);
    updateData();
}

void warTechTypeSingle::updateData() {
    constexpr engine::Colour plain{255, 255, 255}, dimmed{155, 155, 155};
    const auto studying = VeskDGetCtrl<technologyCtrl>().studyingTechnology(gQueueTypeDef::war_tech_research);
    // A type under research skips the gate, so it stays open even if a building falls short.
    const bool isStudying = studying && studying->category == type_, isLocked = !isStudying && !checkIsUnlock();
    for (const char* name : {"Image_icon", "Text_name", "Image_frm", "frame_fight"})
        engine::part(node(), name).setColour(isLocked ? dimmed : plain);
    lock_.setVisible(isLocked);
    effect_.setVisible(isStudying);
    // The animation is made at the first need; later updates only show or hide its parent.
    if (isStudying && effect_.children().empty()) effect_.add(VeskDCreatAnimation("animationWarTechType")).setPosition({0, 7});
}

// Building levels come before stars, so a tip about stars means that the levels are met. A need of
// level 10 passes at 10 and fails at 9; a type without needs passes.
bool warTechTypeSingle::checkIsUnlock() {
    for (const auto& [bid, level] : collegeDesRead::getTechTypeBuild(type_)) {
        if (VeskDGetBuildLv(bid) >= level) continue;
        tip_ = i18n("common_text_327", {{"name", buildDescribeRead::getName(bid)}, {"lv", buildLogic::getBuildLvStr(int(level))}});
        return false;
    }
    for (const auto& [bid, stars] : collegeDesRead::getTechTypeStarBuild(type_)) {
        if (VeskDGetBuildStarLv(bid) >= stars) continue;
        tip_ = i18n("gemEnchant_text_13", {{"build", buildDescribeRead::getName(bid)}, {"lv", stars}});
        return false;
    }
    return true;
}

void warTechTypeSingle::tapped() {
    VeskDPlaySound();
    // Buildings may have changed since the last update. Checking again makes the lock and the tip
    // match the moment of the tap.
    updateData();
    if (lock_.visible()) VeskDShowMsgTip(tip_);
    else VeskDOpenPanel("warTechnologyView", {{"type", type_}});
}
