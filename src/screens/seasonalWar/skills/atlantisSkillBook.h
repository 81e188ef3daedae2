#pragma once
#include <array>
#include <vector>

#include "engine/list/virtualList.h"
#include "ui/touchBaseView.h"

struct AtlantisSkill;

/// All skills of the season, by their quality or by their type.
class atlantisSkillBook : public touchBaseView {
public:
    atlantisSkillBook();

private:
    enum Mode { ByQuality = 1, ByType };
    static constexpr int perLine = 4;
    using Skills = std::vector<const AtlantisSkill*>;
    /// A heading, or up to four skills below it.
    struct Line {
        int group = 0;  // the quality or type
        Skills skills;
    };

    void toggleModes();
    void choose(Mode mode);
    void layOut();
    engine::Ref<engine::Node> makeLine(bool isHeading);
    void fillHeading(engine::Node& heading, int group) const;

    Mode mode_ = ByQuality;
    std::array<std::array<Skills, 3>, 2> groups_;  // by mode; the highest first
    std::vector<Line> lines_;
    engine::Node& modes_ = child("Node_modes");
    engine::Node& arrow_ = child("Image_arrow");
    engine::Node& choice_ = child("Image_choice");
    engine::Button& box_ = child<engine::Button>("Button_mode");
    engine::Node& heading_ = child("Node_titleSingle");
    engine::Node& single_ = child("Node_skillSingle");
    engine::VirtualList& list_ = child<engine::VirtualList>("ScrollView_skills");
};
