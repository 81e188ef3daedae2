/*
 * Shows the treasure log of one kind in a pop-up that is as high as its rows need. open picks the
 * kind, 1 if the record names none, and setRecordType asks for its log. The answer comes as a
 * message to reqInfoBack, which stores it newest first, fits the frame and tells the list its new
 * length. The rows are worded from log_ and kind_ together, so the two must belong to the same
 * request.
 */
#include "screens/alliance/treasure/allianceStoreHouseRecordView.h"

#include <algorithm>

#include "base/calendar.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/object/bounded.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/alliance/treasure/allianceTreasureCtrl.h"
#include "state/alliance/treasure/allianceTreasureltCtrl.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/GridScrollView.h"

REGISTER_VIEW(allianceStoreHouseRecordView)

namespace {
// Used for the list's rows and for the sum in fitToScreen, which must agree.
constexpr float rowHeight = 74;

std::string wordsOf(int kind, const TreasureLog& entry) {
    // Keyed by kind and event. A pair that is not here, such as 2 and 3, gives an empty line.
    static const std::map<std::pair<int, int>, const char*> keys = {{{1, 1}, "allitreas_text_32_wib"}, {{1, 2}, "allitreas_text_33_wib"},
                                                                    {{1, 3}, "allitreas_text_34_wib"}, {{1, 4}, "allitreas_text_35_wib"},
                                                                    {{2, 1}, "allitreas_text_36_wib"}, {{2, 2}, "allitreas_text_37_wib"}};
    const auto key = keys.find({kind, entry.event});
    const std::string treasure =
        entry.treasure ? allianceTreasureltCtrl::getTreasureName(entry.treasure->teasureID, entry.treasure->quality) : "";
    return key == keys.end() ? "" : i18n(key->second, {{"treasure", treasure}, {"name", entry.name}});
}
}  // namespace

allianceStoreHouseRecordView::allianceStoreHouseRecordView()
    : touchBaseView("allianceStoreHouseRecordView"), list_(widget<GridScrollView>("ScrollView_record")) {
    isAddToPopManager = true;
    scaleActTarget = &child("Center_Node");
    widget<commonPopBox>("CCS_commonPopBox_record").setTitleName(i18n("common_text_836"));
    auto& close = child<engine::Button>("Button_close");
    close.setTitle(i18n("allitreas_text_38_wib"));
    // Starts with no rows; reqInfoBack sets their number once log_ is filled, since the filler
    // reads log_ by index.
    list_.init(
        {.col = 1, .h = rowHeight}, 0, [] { return VeskDCreateCSBNode("allianceStoreHouseRecordSingle"); },
        [this](engine::Node& row, int index) {
            const TreasureLog& entry = log_[size_t(index)];
            engine::part<engine::Text>(row, "Text_time").setText(dateText("%m-%d %H:%M", entry.time));
            engine::part<engine::Text>(row, "Text_des").setText(wordsOf(kind_, entry));
        });
}

void allianceStoreHouseRecordView::open(const engine::Value& record) { setRecordType(record.value("kind", 1)); }

void allianceStoreHouseRecordView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_TREASURE_REQ_INFO_BACK>(this, [this](auto& answer) { reqInfoBack(answer); });
}

/// As high as its rows, which have more room on a higher screen.
void allianceStoreHouseRecordView::fitToScreen() {
    constexpr float least = 230, margins = 8;
    // On a screen 960 high the list may grow to its height in the layout, and every further unit
    // of screen adds one.
    const float room = listHeight_ + engine::screenSize().h - 960;
    // Measured from the heights of the layout, not the current ones, so repeated calls do not add
    // up. With a list of 500 on a screen of 1136, room is 676: 5 rows need 378 and more is -122,
    // while 20 rows would need 1488, are held at 676 and more is 176.
    const float more = engine::bounded(rowHeight * float(log_.size()) + margins, least, room) - listHeight_;
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_record");
    scaleActTarget->setSize({scaleActTarget->size().w, frameHeight_ + more});
    frame.setSize({frame.getSize().w, frameHeight_ + more});
    list_.node().setSize({list_.node().size().w, listHeight_ + more});
}

void allianceStoreHouseRecordView::setRecordType(int kind) {
    // Set before the request, because reqInfoBack compares the answer with it.
    kind_ = kind;
    VeskDAskForPage(list_.node(), [kind] { VeskDGetCtrl<allianceTreasureCtrl>().reqRecord(kind); });
}

void allianceStoreHouseRecordView::reqInfoBack(const MESSAGE_ALLIANCE_TREASURE_REQ_INFO_BACK& answer) {
    // A late answer for a kind chosen earlier is dropped; its events would be worded with the keys
    // of the wrong kind.
    if (answer.nType != kind_) return;
    log_.assign(answer.nData.rbegin(), answer.nData.rend());
    engine::setEmptyNotice(list_.node(), i18n("common_text_1464"));
    // Needs the new log_ for its height, and goes before updateNum so that the rows are laid out
    // in a list of the final size.
    fitToScreen();
    list_.updateNum(int(log_.size()));
}
