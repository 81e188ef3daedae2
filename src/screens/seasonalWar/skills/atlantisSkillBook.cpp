#include "screens/seasonalWar/skills/atlantisSkillBook.h"

#include "base/constants/atlantisWarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/seasonalWar/skills/atlantisSkillDetail.h"
#include "screens/seasonalWar/skills/skillLooks.h"
#include "state/seasonalWar/warSkills.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(atlantisSkillBook)

using engine::part;

namespace {
constexpr int highestGroup = 3;
constexpr float headingHeight = 40, headingGap = 10, cellWidth = 120, lineHeight = 150;
constexpr const char* modeNames[] = {"atlantiswar_skill_text_016", "atlantiswar_skill_text_017"};
}  // namespace

atlantisSkillBook::atlantisSkillBook() : touchBaseView("atlantisSkillBook") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("atlantiswar_skill_text_003"));
    heading_.setVisible(false);
    single_.setVisible(false);

    Skills all;
    for (const AtlantisSkill& skill : atlantisSkills()) all.push_back(&skill);
    std::ranges::sort(all, {}, &AtlantisSkill::skillID);
    Skills byQuality = all;
    std::ranges::stable_sort(byQuality, std::greater(), &AtlantisSkill::quality);
    for (int group = highestGroup; group > 0; --group) {
        const size_t place = size_t(highestGroup - group);
        std::ranges::copy_if(all, std::back_inserter(groups_[0][place]), [=](auto* skill) { return skill->quality == group; });
        std::ranges::copy_if(byQuality, std::back_inserter(groups_[1][place]), [=](auto* skill) { return skill->sort == group; });
    }

    onPress(box_, [this] { toggleModes(); });
    for (const Mode mode : {ByQuality, ByType}) {
        auto& option = child<engine::Button>("Button_mode_" + std::to_string(mode));
        option.setTitle(i18n(modeNames[mode - 1]));
        onPress(option, [this, mode] {
            toggleModes();
            if (mode != mode_) choose(mode);
        });
    }
    modes_.setVisible(true);
    toggleModes();

    list_.setSource({.count = [this] { return int(lines_.size()); },
                     .kind = [this](int index) { return int(lines_[size_t(index)].skills.empty()); },
                     .measure =
                         [this](int index) {
                             const bool isHeading = lines_[size_t(index)].skills.empty();
                             return engine::Size{list_.size().w, isHeading ? headingHeight + 2 * headingGap : lineHeight};
                         },
                     .make = [this](int kind) { return makeLine(kind); },
                     .fill =
                         [this](engine::Node& node, int index) {
                             const Line& line = lines_[size_t(index)];
                             if (line.skills.empty()) return fillHeading(node, line.group);
                             for (size_t column = 0; column < perLine; ++column) {
                                 engine::Node& cell = *node.children()[column];
                                 cell.setVisible(column < line.skills.size());
                                 if (!cell.visible()) continue;
                                 cell.tag = line.skills[column]->skillID;
                                 skillLooks::show(cell, skillLooks::faceOf(*line.skills[column]));
                             }
                         }});
    choose(ByQuality);
}

void atlantisSkillBook::toggleModes() {
    modes_.setVisible(!modes_.visible());
    arrow_.setFlip(false, !modes_.visible());
}

void atlantisSkillBook::choose(Mode mode) {
    mode_ = mode;
    box_.setTitle(i18n(modeNames[mode - 1]));
    choice_.setPosition(child("Button_mode_" + std::to_string(mode)).position());
    layOut();
}

void atlantisSkillBook::layOut() {
    lines_.clear();
    for (int group = highestGroup; group > 0; --group) {
        const Skills& skills = groups_[size_t(mode_ - 1)][size_t(highestGroup - group)];
        lines_.push_back({group, {}});
        for (size_t first = 0; first < skills.size(); first += perLine)
            lines_.push_back(
                {group, Skills(skills.begin() + ptrdiff_t(first), skills.begin() + ptrdiff_t(std::min(first + perLine, skills.size())))});
    }
    list_.refresh(engine::ScrollView::Hold::Start);
}

engine::Ref<engine::Node> atlantisSkillBook::makeLine(bool isHeading) {
    constexpr float headingBelowTop = 20, cellBelowTop = 50;
    const float middle = list_.size().w / 2;
    const auto line = engine::create<engine::Node>();
    line->setSize({list_.size().w, isHeading ? headingHeight + 2 * headingGap : lineHeight});
    if (isHeading) {
        engine::Node& heading = line->add(heading_.clone());
        heading.setVisible(true);
        heading.setPosition({middle, line->size().h - headingBelowTop});
        return line;
    }
    for (int column = 0; column < perLine; ++column) {
        engine::Node& cell = line->add(single_.clone());
        cell.setPosition({middle + VeskDFSign(cellWidth * (1.5f - float(column))), lineHeight - cellBelowTop});
        onPress(part<engine::Button>(cell, "Button_skill"), [&cell] {
            const auto detail = engine::create<atlantisSkillDetail>();
            detail->initData(cell.tag);
            detail->show();
        });
    }
    return line;
}

void atlantisSkillBook::fillHeading(engine::Node& heading, int group) const {
    constexpr const char* grounds[] = {"frame_zqlz_rankbg_04.png", "frame_zqlz_rankbg_03.png", "frame_zqlz_rankbg_01.png"};
    const AtlantisQuality names = gAtlantisQualityConfig(group);
    const bool isQuality = mode_ == ByQuality;
    part<engine::Image>(heading, "Image_ground").setFrame(grounds[isQuality ? group - 1 : 0]);
    auto& title = part<engine::Text>(heading, "Text_title");
    title.setText(i18n(isQuality ? names.qName : names.tName));
    title.setColour(isQuality ? skillLooks::colourOf(group) : colours::quiet);
}
