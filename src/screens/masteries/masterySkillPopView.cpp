/*
 * Fills a table with the value of one skill at each level, one cloned row per level, and marks the
 * player's level by cloning a different template. open puts defaults in place of what the record
 * lacks and hands over to initData, which clears and rebuilds the whole table.
 */
#include "screens/masteries/masterySkillPopView.h"

#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/masteries/specializationRead.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(masterySkillPopView)

void masterySkillPopView::open(const engine::Value& record) {
    const int64_t mid = record.value("mid", int64_t{1});
    initData({mid, record.value("buffID", specializationRead::getMasteryBuffID(mid, 1)), record.value("buffLv", 3)});
}

void masterySkillPopView::initData(const Skill& skill) {
    constexpr float rowHeight = 37, margin = 10;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(specializationRead::getMasteryName(specializationRead::getBuildID(skill.mid)));
    child<engine::Image>("Sprite_icon").setFrame(specializationRead::getBuffIcon(skill.buffID));
    child<engine::Text>("Text_name").setText(specializationRead::getSkillPopViewBuffDes(skill.buffID));

    const auto values = specializationRead::getMasteryBuffInfo(skill.mid, skill.buffID);
    const int levels = int(values.size());
    const engine::Node &plain = child("Node_single"), &own = child("Node_self");
    auto& table = child<engine::ScrollView>("ScrollView_up");
    table.content().removeChildren();
    // Five levels give a height of 37 * 5 + 10 = 195.
    table.setContentSize({table.size().w, rowHeight * float(levels) + margin});
    for (int level = 1; level <= levels; ++level) {
        const bool isOwn = level == skill.buffLv;
        engine::Node& row = table.content().add((isOwn ? own : plain).clone());
        row.setVisible(true);
        // Level 1 gets the largest y. With five levels its centre is at 37 * 4.5 = 166.5 and that
        // of level 5 at 18.5, which leaves the margin beyond level 1.
        row.setPosition({table.size().w / 2, rowHeight * (float(levels - level) + 0.5f)});
        engine::part<engine::Text>(row, "Text_lv").setText(std::to_string(level));
        engine::part<engine::Text>(row, "Text_value").setText(values[size_t(level - 1)]);
        // Odd levels get a base, which stripes the table; the player's own row has one at an even
        // level too.
        engine::part(row, "Image_base").setVisible(isOwn || level % 2 == 1);
    }
}
