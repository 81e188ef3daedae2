/*
 * Lists the records of one kind of the alliance store's log. initData() picks the kind from the
 * currency and asks for the page; the answer arrives as a message, and showScroll() fills a list
 * with copies of one hidden row. wordsOf() chooses the sentence for a record from its score, its
 * system mark and the kind asked for.
 */
#include "screens/alliance/store/allianceShopLogView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/alliance/store/allianceStore.h"
#include "state/descriptions/itemDesRead.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceShopLogView)

allianceShopLogView::allianceShopLogView() : touchBaseView("allianceShopLogView"), kind_(gAllianceStoreRecordType::ITEMSHOP) {
    scaleActTarget = &child("Center_Node");
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_836"));
    // Set on the pattern before any copy is made, so that the rows inherit the size of the text.
    VeskDSetTextWidthHeight(engine::part<engine::Text>(row_, "Text_log"), {250, 50});
    row_.setVisible(false);
}

void allianceShopLogView::open(const engine::Value&) { initData(gIDDef::ALLIANCE_HONOR); }

void allianceShopLogView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_SHOP_LOG_BACK>(this, [this](auto& answer) { showScroll(answer.log); });
}

void allianceShopLogView::initData(ItemId currency) {
    // Must be set before the request, since wordsOf() reads it when the answer is shown. Any
    // currency other than the alliance's honour means the item shop.
    kind_ = currency == gIDDef::ALLIANCE_HONOR ? gAllianceStoreRecordType::STORE : gAllianceStoreRecordType::ITEMSHOP;
    VeskDAskForPage(node(), [kind = kind_] { VeskDGetCtrl<allianceStore>().reqStoreRecord(kind); });
}

void allianceShopLogView::showScroll(const std::vector<StoreLog>& log) {
    constexpr float rowHeight = 66, margins = 8;
    // Three records need 3 * 66 + 8 = 206; an empty log takes no height at all, not even the
    // margins.
    fitList(list_.node(), log.empty() ? 0 : rowHeight * float(log.size()) + margins);
    list_.setSingleCreate([this] { return shownCopy(row_); });
    list_.updateScrollView({list_.node().size().w, rowHeight}, log, [this](engine::Node& row, const StoreLog& record) {
        // A record stamped slightly ahead of the present server time counts as 0 seconds old and
        // not as a negative age.
        const int64_t ago = std::max<int64_t>(0, serverTime() - record.time);
        engine::part<engine::Text>(row, "Text_time").setText(VeskDConverSecondToDate(ago, {.appendPostfix = true}));
        engine::part<engine::Text>(row, "Text_log").setText(wordsOf(record));
    });
}

std::string allianceShopLogView::wordsOf(const StoreLog& record) const {
    const std::string item = itemDesRead::getName(record.id), count = std::to_string(record.count);
    // A score marks goods given back. This case is tested before the next one, which would also
    // catch it, because a return made by the system names no member.
    if (record.score && record.system) return i18n("allianceShop_autoReturn_desc", {{"var1", item}, {"var2", count}});
    if (record.score) return i18n("alliance_store_returns_description_4", {{"var1", record.name}, {"var2", item}, {"var3", count}});
    const bool isStore = kind_ == gAllianceStoreRecordType::STORE;
    return i18n(isStore ? "common_text_1953" : "common_text_1960", {{"name", record.name}, {"item", item}, {"count", count}});
}
