/*
 * Fills one row with a value of a building, and a whole list with such rows. The static list()
 * throws away the old rows, sizes the content and creates one row per entry, and initData() sets
 * its texts. The bid and key are kept because the help button chooses its text by them when
 * tapped.
 */
#include "screens/city/construction/buildInfoSingle.h"

#include "base/constants/buildDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "state/descriptions/publicRead.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildInfoSingle)

buildInfoSingle::buildInfoSingle(engine::Body body) : baseView(furnished(std::move(body), "buildInfoSingle")) {
    help_.onClick([this] { btnHelpCallBack(); });
}

void buildInfoSingle::initData(const buildMoreInfoRead::InfoRow& row, int64_t bid) {
    bid_ = bid;
    key_ = row.key;
    // For this type the title holds an item id as text, so "1001" becomes 1001, which gives both
    // icon and name.
    const bool resource = row.moreInfoType == 4;
    const ItemId id = resource ? std::strtoll(row.title.c_str(), nullptr, 10) : 0;
    icon_.setFrame(resource ? publicRead::getIcon(id) : "icon_building_research.png");
    title_.setText(resource ? publicRead::getName(id) : row.title);
    value_.setText(row.value.value_or(""));
    plus_.setText(row.plusValue.value_or(""));
    // The sign in the text decides: "-5" is red, while "+5" or "5" is green.
    plus_.setColour(plus_.text().starts_with('-') ? COLOR3::RED : COLOR3::GREEN);
    help_.setVisible(row.infoDesType == 1);
    std::vector<engine::Node*> reading{&value_, &plus_};
    Gaps gaps{10, 0};
    // The help button joins the line only if visible, with a gap of 15 before it.
    if (help_.visible()) reading.push_back(&help_), gaps = {10, 15};
    constexpr float edge = 10;  // a long bonus moves its value instead of leaving the row
    VeskDAlignNodeArrayOnLimitX(reading, VeskDFIsRA(), gaps, !VeskDFIsRA(), VeskDFPosX(edge, node().size().w));
}

void buildInfoSingle::list(engine::ScrollView& list, const std::vector<buildMoreInfoRead::InfoRow>& rows, int64_t bid) {
    list.content().removeChildren();
    // Three rows of 46 make a content of 138, and the rows stand at 92, 46 and 0, so the first is
    // on top.
    list.setContentSize({list.size().w, height * float(rows.size())}, engine::ScrollView::Hold::Top);
    // A list whose rows all fit does not bounce.
    list.setBounce(list.contentSize().h > list.size().h);
    float top = list.contentSize().h;
    for (const auto& row : rows) {
        auto& single = list.content().add(engine::create<buildInfoSingle>());
        single.initData(row, bid);
        single.node().setPosition({(list.size().w - single.node().size().w) / 2, top -= height});
    }
}

void buildInfoSingle::btnHelpCallBack() {
    VeskDPlaySound();
    const auto text = [this] {
        switch (bid_) {
            case BUILDID::HOSTPITAL:
                return "common_text_749";
            case BUILDID::MILITARY_TENT:
                return "common_text_750";
            case BUILDID::MARKET:
                return "common_text_751";
            case BUILDID::ELITE_PALACE:
                // Here and in the default case the bid alone does not settle it, and the row's key
                // decides.
                return key_ == "ElitePointLimit" ? "common_text_3294" : "common_text_3295";
            default:
                return key_ == "legendSoldiers" ? "legend_of_soldiers" : "common_text_752";
        }
    };
    VeskDShowHelpMsgTip(i18n(text()));
}
