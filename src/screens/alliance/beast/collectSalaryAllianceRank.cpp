/*
 * Shows a ranking of alliance members by the points they gave to the beast. The constructor asks
 * for the ranking, the answer comes back as a message, and its donors become rows cloned from a
 * template in the layout. Headings come from the record passed to open and are independent of that
 * answer.
 */
#include "base/records/allianceEvents.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/alliance/beast/alliancePetCtrl.h"
#include "state/player/gametop.h"
#include "ui/basePanel.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/rankMarks.h"

using engine::part;
using engine::Text;

/// Which members gave most to the alliance's beast, since it was summoned.
class collectSalaryAllianceRank : public basePanel {
public:
    collectSalaryAllianceRank();
    void open(const engine::Value& record) override;  // {title, score}: the heading of the screen and of its points
    void onMessageListener() override;

private:
    void showDonors(const std::vector<PetDonor>& donors);
    // The template is never shown itself: it is cloned for the rows and gives them their size.
    engine::Node &template_ = child("Node_single"), &list_ = child("Top_Size_ScrollView_rank");
};
REGISTER_VIEW(collectSalaryAllianceRank)

collectSalaryAllianceRank::collectSalaryAllianceRank() : basePanel("collectSalaryAllianceRank") {
    isHideCurrentSceneView = true;
    template_.setVisible(false);
    // Only sends the request; the rows are filled by showDonors when the message arrives.
    VeskDAskForPage(list_, [] { VeskDGetCtrl<alliancePetCtrl>().sendReqWorshipRank(); });
}

void collectSalaryAllianceRank::open(const engine::Value& record) {
    // A record without a title or score falls back to the default headings.
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(record.value("title", i18n("god_beast_text_45")));
    child<Text>("Text_headPoints").setText(record.value("score", i18n("god_beast_text_46")));
}

void collectSalaryAllianceRank::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_PET_WORSHIP_RANK>(this, [this](auto& answer) { showDonors(answer.donors); });
}

void collectSalaryAllianceRank::showDonors(const std::vector<PetDonor>& donors) {
    std::vector<std::pair<int, PetDonor>> rows;  // with their places
    // Nothing is sorted here: the place is the position in the answer, counted from 1. Two donors
    // with equal points still get different places, such as 4 and 5.
    for (const PetDonor& donor : donors) rows.emplace_back(int(rows.size()) + 1, donor);
    auto& list = list_.attach<commonAutoScrollList>();
    list.setSingleCreate([this] {
        const auto row = template_.clone();
        // The clone comes from a template that the constructor has hidden, so it has to be made
        // visible.
        row->setVisible(true);
        return row;
    });
    // The list takes over the rows, which are copies, so it doesn't depend on the message's donors
    // after this call.
    list.updateScrollView(template_.size(), std::move(rows), [](engine::Node& row, const std::pair<int, PetDonor>& entry) {
        const auto& [place, donor] = entry;
        showRankMark(part<engine::Sprite>(row, "Sprite_rank"), part<Text>(row, "Text_rank"), place);
        // The plate depends on the place and on whether the row is the player's own, matched by
        // uid and not by name.
        part<engine::Image>(row, "Image_ground").setFrame(rankPlate(place, donor.card.uid == gametop::getPlayerID()));
        auto& head = part(row, "CCS_commonHead_head").attach<commonHead>();
        head.setHeadSprite(donor.card.iconID, donor.card.avatar);
        head.setPlayerID(donor.card.uid);
        part<Text>(row, "Text_name").setText(donor.card.nickName);
        part<Text>(row, "Text_points").setText(formatnumberthousands(donor.points));
    });
}
