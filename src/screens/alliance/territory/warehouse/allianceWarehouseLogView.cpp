/*
 * Shows the tax records in a pop-up and fetches them page by page. The constructor sets up the
 * list and calls load, whose answer comes back as a message; that appends the page to records_,
 * keeps the index for the next request and refreshes the list. The list holds no records itself
 * but asks records_ for their number and for the one at an index.
 */
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/descriptions/resDesRead.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/LoadMoreLine.h"

/// Who paid which tax, the newest first. It comes in pages.
class allianceWarehouseLogView : public touchBaseView {
public:
    allianceWarehouseLogView();
    void onMessageListener() override;

private:
    void load();
    void fill(engine::Node& row, const TaxRecord& record) const;

    std::vector<TaxRecord> records_;
    // Empty until a page has come, so the first request carries no index.
    std::optional<int64_t> nextIndex_;
    engine::VirtualList& list_ = child<engine::VirtualList>("Top_Size_ScrollView_log");
    // Declared after list_, which it takes in its initializer; members are made in the order of
    // their declaration.
    LoadMoreLine more_{list_, child<engine::Text>("Text_notice"), {.top = 5}, [this] { load(); }};
};
REGISTER_VIEW(allianceWarehouseLogView)

allianceWarehouseLogView::allianceWarehouseLogView() : touchBaseView("allianceWarehouseLogView") {
    constexpr engine::Size rowSize{470, 90};
    scaleActTarget = &child("Center_Panel_touch");
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("common_text_3019"));
    frame.showCard(24);
    auto& empty = child<engine::Text>("Center_no_tip");
    empty.setText(i18n("god_beast_text_16"));
    empty.setVisible(false);
    engine::Node& pattern = child("Image_single");
    // The pattern itself stays hidden and must outlive the list's use of it, because make copies
    // it through a reference.
    pattern.setVisible(false);
    list_.setSource({.count = [this] { return int(records_.size()); },
                     .measure = [rowSize](int) { return rowSize; },
                     .make = [&pattern](int) { return shownCopy(pattern); },
                     .fill = [this](engine::Node& row, int index) { fill(row, records_[size_t(index)]); }});
    load();
}

void allianceWarehouseLogView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_GET_TAXRECORD_SUCCESS>(this, [this](auto& page) {
        nextIndex_ = page.nextReqFlag;
        // Pages are appended in the order of their arrival, and this comes before the refresh,
        // since the list counts its rows from records_.
        records_.insert(records_.end(), page.data.begin(), page.data.end());
        child("Center_no_tip").setVisible(records_.empty());
        more_.setMore(page.more);
        list_.refresh();
    });
}

void allianceWarehouseLogView::load() {
    constexpr int64_t pageSize = 10;
    // The last argument is true only as long as no record has come, so it tells the first page
    // from later ones.
    VeskDAskForPage(
        list_, [this] { VeskDGetCtrl<allianceTerritoryAPI>().loadTaxRecordList(nextIndex_, pageSize); }, records_.empty());
}

void allianceWarehouseLogView::fill(engine::Node& row, const TaxRecord& record) const {
    constexpr float gap = 5;
    // Taken apart by position: the order of the four fields in uInfo counts, not their names.
    const auto& [nickname, abbr, userIcon, avatar] = record.uInfo;
    engine::part<engine::Text>(row, "Text_name").setText(formatPlayerName(abbr, nickname));
    engine::part<engine::Text>(row, "Text_time").setText(VeskDConvertTimeToDate(record.t, {.appendPostfix = true}));
    VeskDGetHeadFromManager(engine::part<engine::Sprite>(row, "Image_head"), userIcon, avatar);

    auto &title = engine::part<engine::Text>(row, "Text_valueTitle"), &value = engine::part<engine::Text>(row, "Text_value");
    auto& icon = engine::part<engine::Image>(row, "Image_icon");
    title.setText(i18n("common_text_3020"));
    value.setText(formatnumberthousands(record.res.count));
    icon.setFrame(resDesRead::getIcon(record.res.id));
    // The title's width is read after its text is set, so the icon keeps its gap of 5 in every
    // language. The value then stands off from the icon's new place by the icon's width and the
    // same gap.
    const float afterTitle = title.position().x - VeskDFSign(title.size().w + gap);
    icon.setPosition({afterTitle, icon.position().y});
    value.setPosition({afterTitle - VeskDFSign(icon.size().w + gap), value.position().y});
}
