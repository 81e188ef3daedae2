/*
 * Shows two sets of bonuses: what each official post gives, in rows fixed in the layout, and what
 * the alliance's effects give, in a scrolling list. Both are filled once by the constructor. No
 * message is listened to, so a change made while the panel is open doesn't appear in it.
 */
#include "screens/alliance/members/allianceAttributeView.h"

#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceDesRead.h"
#include "state/descriptions/buffDesRead.h"
#include "state/kingdom/allianceEffects.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(allianceAttributeView)

namespace {
struct AllianceBonus {
    std::string icon, des, addValue;
};

// Turns the alliance's effects into texts ready to show, in the order ownAllianceEffects gives
// them. An effect without a title or with a value of 0 is left out, so the list may be shorter
// than the effects, or empty.
std::vector<AllianceBonus> allianceBonuses() {
    std::vector<AllianceBonus> bonuses;
    for (const auto& [effect, value] : ownAllianceEffects())
        if (const auto name = buffDesRead::getTitleBase(effect); name && value)
            bonuses.push_back({buffDesRead::getIcon(effect), *name, buffDesRead::getTitleValueWithValue(effect, value)});
    return bonuses;
}
}  // namespace

allianceAttributeView::allianceAttributeView() : basePanel("allianceAttributeView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("alliance_office_title_05"));
    onPress(child<engine::Button>("Button_goScience"), [] { VeskDOpenPanel("allianceScienceView"); });
    initOfficial();
    initScience();
}

void allianceAttributeView::initOfficial() {
    // Relies on the posts from LEADER to RECRUITER being consecutive numbers and on the layout
    // having a Node_ with each of them. A post added in between needs its own node, with the same
    // three parts inside.
    for (int post = gAllianceOfficial::LEADER; post <= gAllianceOfficial::RECRUITER; ++post) {
        engine::Node& row = child("Node_" + std::to_string(post));
        engine::part<engine::Image>(row, "Image_official").setFrame(allianceDesRead::getOfficialBg(post));
        engine::part<engine::Text>(row, "Text_officialName").setText(allianceDesRead::getOfficialName(post));
        engine::part<engine::Text>(row, "Text_attribute").setText(allianceDesRead::getOfficialAttribute(post));
    }
}

void allianceAttributeView::initScience() {
    const std::vector<AllianceBonus> bonuses = allianceBonuses();
    // Serves as the model for the rows: its size is the row height and width, and each row is a
    // clone of it. It belongs to the panel, so the list's functions can hold a reference to it
    // after this method ends.
    engine::Node& pattern = child("Node_detail");
    auto& list = child<engine::VirtualList>("Top_Size_ScrollView_attribute");
    // The count is stored as a number and fill keeps its own copy of the bonuses, because the
    // local vector is gone when the list asks for rows. Both come from the same vector, so an
    // index below the count is valid in fill.
    list.setSource({.count = [count = int(bonuses.size())] { return count; },
                    .measure = [&pattern](int) { return pattern.size(); },
                    .make = [&pattern](int) { return pattern.clone(); },
                    .fill =
                        [bonuses](engine::Node& row, int index) {
                            engine::part<engine::Image>(row, "Image_buff").setFrame(bonuses[size_t(index)].icon);
                            engine::part<engine::Text>(row, "Text_des").setText(bonuses[size_t(index)].des);
                            engine::part<engine::Text>(row, "Text_des_value").setText(bonuses[size_t(index)].addValue);
                        }});
    list.refresh();
}
