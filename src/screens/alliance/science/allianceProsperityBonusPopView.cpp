/*
 * Lists the bonuses of the next prosperity level, if there is one, and below them those that hold
 * now. getShowList gathers headings and bonuses as plain rows, and initData rebuilds the whole
 * list from them with createSingleItem. The bonuses last shown are kept in propertyList_, so news
 * of prosperity causes a rebuild just when they differ.
 */
#include "screens/alliance/science/allianceProsperityBonusPopView.h"

#include "base/records/territory.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/science/allianceScience.h"
#include "state/descriptions/buffDesRead.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceProsperityBonusPopView)

allianceProsperityBonusPopView::allianceProsperityBonusPopView() : touchBaseView("allianceProsperityBonusPopView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("alliance_prosperity_text_09"));
    child("Node_single").setVisible(false);
    initData();
}

void allianceProsperityBonusPopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_PROSPERITY_CHANGE>(this, [this](auto&) {
        if (VeskDGetCtrl<allianceScience>().getPropertyList() != propertyList_) initData();
    });
}

// Besides building the rows this stores the current bonuses in propertyList_, which the message
// handler compares with later.
std::vector<allianceProsperityBonusPopView::Row> allianceProsperityBonusPopView::getShowList() {
    const auto& science = VeskDGetCtrl<allianceScience>();
    const auto next = science.getProsperityNextProperty(science.getProsperity());
    propertyList_ = science.getPropertyList();
    std::vector<Row> rows;
    if (next) {
        rows.push_back({.title = i18n("alliance_prosperity_text_11", {{"num", next->from}})});
        // A level may add something for the member, for the alliance or for both; a missing part
        // gives no row.
        for (const auto& property : {next->member, next->alliance})
            if (property) rows.push_back({.property = *property});
    }
    if (!propertyList_.empty()) rows.push_back({.title = i18n("alliance_prosperity_text_10")});
    // std::exchange hands out the old value, so the first bonus has no ground, the second has one,
    // the third none. The rows of the next level keep the default and have none.
    for (bool showBg = false; const ProsperityBonus& property : propertyList_)
        rows.push_back({.property = property, .showBg = std::exchange(showBg, !showBg)});
    return rows;
}

void allianceProsperityBonusPopView::initData() {
    constexpr float rowHeight = 40;
    const std::vector<Row> rows = getShowList();
    fitList(list_, rowHeight * float(rows.size()));
    list_.content().removeChildren();
    const engine::Size view = list_.size();
    list_.setContentSize({view.w, rowHeight * float(rows.size())});
    for (float number = 0.5f; const Row& row : rows) {
        const auto item = createSingleItem(row);
        // Rows are placed by their middle, from the top: in a content 200 high they stand at 180,
        // 140, 100 and so on.
        item->setPosition({view.w / 2, list_.contentSize().h - number++ * rowHeight});
        list_.content().add(item);
    }
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

engine::Ref<engine::Node> allianceProsperityBonusPopView::createSingleItem(const Row& row) const {
    // An empty title is what marks a row as a bonus, so a heading with empty text would be drawn
    // as one.
    const auto item = (row.title.empty() ? cell_ : heading_).clone();
    if (!row.title.empty()) {
        engine::part<engine::Text>(*item, "Text_title").setText(row.title);
        return item;
    }
    // The alliance's own effects take their name and value from another table than the member's,
    // though the icon comes from buffDesRead for both.
    const auto& [effect, value, isTheAlliances] = row.property;
    const auto name = isTheAlliances ? allianceDesRead::getTitleBase(int(effect)) : buffDesRead::getTitleBase(effect);
    engine::part<engine::Image>(*item, "Image_buff").setFrame(buffDesRead::getIcon(effect));
    engine::part<engine::Text>(*item, "Text_name").setText(buffDesRead::checkColon(name.value_or("")));
    engine::part<engine::Text>(*item, "Text_value")
        .setText(isTheAlliances ? allianceDesRead::getTitleWithValue(int(effect), value)
                                : buffDesRead::getTitleValueWithValue(effect, value));
    engine::part(*item, "Image_bg").setVisible(row.showBg);
    return item;
}
