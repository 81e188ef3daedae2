#include "app/game/bagView/itemSingleUse.h"

#include "app/common/dialogs.h"
#include "app/common/i18n.h"
#include "app/common/sound.h"
#include "app/constdef/gameDefines.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/commonSlider.h"
#include "app/game/viewClass.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/itemLogic.h"

REGISTER_VIEW(itemSingleUse)

namespace {
std::string nameOf(ItemId id) { return i18n("item_name_" + std::to_string(id)); }

void confirmLowCastle(ItemId id, int64_t count) {
    VeskDShowMsgBox(i18n("common_text_3500", {{"food", "500K"}, {"wood", "500K"}}), i18n("common_text_204"), i18n("common_text_185"),
                    [=](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<backpackCtrl>().reqUseItem(id, count);
                    });
}
}  // namespace

itemSingleUse::itemSingleUse() : touchBaseView("itemSingleUse") {
    widget<commonPopBox>("CCS_commonPopBox_bg");
    useButton_.setTitle(i18n("common_text_314"));
    useButton_.onClick([this] { use(); });
    slider_.setSliderCallBack([this](int64_t count) { countChanged(count); });
}

void itemSingleUse::open(const engine::Value& record) {
    initData({record.value("id", ItemId{500501}), record.value("count", int64_t{20}), record["bestNum"].whole()});
}

void itemSingleUse::initData(const Item& item, std::optional<std::string> notice) {
    item_ = item;
    notice_ = std::move(notice);
    const int64_t most = itemLogic::getItemUseCount(item.id, item.count);
    const int64_t first = item.bestNum.value_or(backpackltCtrl::isChooseFull(item.id) ? most : 1);
    mostText_.setText("/" + std::to_string(most));
    slider_.initData({.maxValue = double(most), .minValue = 1, .curValue = double(first)});
}

void itemSingleUse::countChanged(int64_t count) {
    useButton_.setEnabled(count > 0);
    useButton_.setBright(count > 0);
    noticeText_.setText(count > 0 ? notice_.value_or(i18n("common_text_315", {{"name", nameOf(item_.id)}})) : i18n("common_text_1862", {{"item", nameOf(item_.id)}}));
}

void itemSingleUse::use() {
    VeskDPlaySound();
    const ItemId id = item_.id;
    const int64_t count = slider_.getSliderCurValue();
    if (useHandler_) {
        useHandler_(*this, id, count);
    } else if (!itemLogic::checkItemSpecial(id, count)) {
        if (itemLogic::checkResUseLowCastle(id, count)) VeskDGetCtrl<backpackCtrl>().reqUseItem(id, count);
        else confirmLowCastle(id, count);
    }
    node().remove();
}
