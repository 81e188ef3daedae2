#include "screens/warGems/wargemInlayStrength.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(wargemInlayStrength)

wargemInlayStrength::wargemInlayStrength()
    : touchBaseView("wargemInlayStrength"), slider_(widget<commonSlider>("CCS_commonSlider_slider")) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_1340"));
    child<engine::Text>("Text_btn_name").setText(i18n("common_text_1340"));
    onPress(use_, [this] { btnClickCallBack(); });
    slider_.setSliderCallBack([this](int64_t levels) {
        curValue = levels;
        refreshView();
    });
}

void wargemInlayStrength::open(const engine::Value& record) { initData(record.value("slot", 1), gemParts::holeIn(record)); }

void wargemInlayStrength::initData(int posIdx, const GemHoleRecord& hole) {
    const warGemCtrl& gems = gemCtrl();
    storeIdx = posIdx;
    otherData = hole;
    info = gems.getEnchantedInfo(hole.idx, hole.lv, posIdx).value_or(warGemCtrl::Enchanted{{1, 1, 1}, posIdx, hole.lv, hole.idx});
    itemNum = gems.getEssenceCount();
    costValues = warGemltCtrl::affordableSteps(info.strengthenLv, itemNum, gemParts::miracleStars());
    const auto cfg = warGemltCtrl::getEnchantedCfg(info.enchantmentID, info.amount);
    child<engine::Text>("Text_notice").setText(cfg ? i18n(cfg->stoneName) : "");
    child<engine::Text>("Text_cur").setText(strengthText(info.strengthenLv));
    child<engine::Text>("Text_denominator").setText(i18n("common_text_outOf", {{"most", std::ssize(costValues)}}));
    slider_.initData({.maxValue = double(costValues.size()), .minValue = 1, .curValue = 1});
}

std::string wargemInlayStrength::strengthText(int level) const {
    const auto given = wargemResRead::getEnchantmentAttrValue(info.enchantmentID, info.amount, level);
    return wargemResRead::levelText(level) + "  " + wargemResRead::enchantedAmount(given.value, given.kind);
}

void wargemInlayStrength::refreshView() {
    const bool canPay = 1 <= curValue && curValue <= std::ssize(costValues);
    setUsable(use_, canPay);
    child<engine::Text>("Text_next").setText(strengthText(info.strengthenLv + int(curValue)));
    VeskDToCenter(child("Node_next"), 30, VeskDFIsRA());
    child<engine::Text>("Text_resNeed")
        .setText(formatnumberthousands(itemNum) + "/" + formatnumberthousands(canPay ? costValues[size_t(curValue - 1)] : 0));
    VeskDToCenter(child("Node_need"), 5, VeskDFIsRA());
}

void wargemInlayStrength::btnClickCallBack() {
    gemCtrl().reqEnchantedStrength(otherData.idx, otherData.lv, storeIdx, curValue);
    closePanel();
}
