#pragma once
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class changeAllianceLanguageSingle;

/// Narrows the list of alliances by language, room and conditions.
class allianceOptionsView : public basePanel {
public:
    allianceOptionsView();
    void onMessageListener() override;

private:
    /// A question with two boxes, of which one or none is ticked.
    struct Choice {
        std::optional<bool> answer;
        std::map<bool, engine::CheckBox*> boxes;
        void set(std::optional<bool> to);
    };
    struct Answer {
        std::string_view text;
        bool value;
    };

    void initTabs();
    engine::Node& addSection(std::string_view titleKey, float top, float height);
    void initLanguage(engine::Node& section);
    void initChoice(engine::Node& section, Choice& choice, Answer first, Answer second);
    void cancelAllButton();

    std::vector<int> tempTable_;  // the languages, as they were ticked
    std::vector<changeAllianceLanguageSingle*> tableLan_;
    Choice isFullMember_, isAllianceClaim_;
    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_language");
    engine::CheckBox& option_ = child<engine::CheckBox>("CheckBox_others");
};
