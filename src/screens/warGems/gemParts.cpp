#include "screens/warGems/gemParts.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/guide.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/descriptions/msgNotice.h"
#include "state/guide/guideCtrl.h"
#include "state/warGems/warGemCtrl.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"

GemHoleRecord gemParts::holeIn(const engine::Value& record) {
    const warGemCtrl& gems = gemCtrl();
    GemHoleRecord hole{.lv = record.value("lv", 0),
                       .idx = record.value("idx", 2),
                       .curIndex = record.value("curIndex", gems.getEditPanelId().value_or(gems.getActPanelId()))};
    hole.index = warGemltCtrl::Hole{hole.lv, hole.idx}.number();
    hole.isActive = hole.curIndex == gems.getActPanelId();
    hole.tid = gems.getGemID(hole.curIndex, hole.lv, hole.idx);
    return hole;
}

void gemParts::openGemShop() {
    VeskDOpenPanel("vipBuyView", {{"itemTypes", engine::Value::list({gItemType::WAR_GEM, gItemType::POWERFUL_ESSENCE})}});
}

void gemParts::openMithrilShop(int64_t needed) {
    const auto shop = engine::create<resourceBuyView>();
    shop->initData(gIDDef::MITHRIL, {{gIDDef::MITHRIL, needed}});
    shop->show();
}

void gemParts::tellError(ErrCode err, const std::string& errCode) {
    const std::string key = msgNotice::getTipCode(err);
    VeskDShowMsgTip(hasText(key) ? i18n(key) : errCode);
}

int gemParts::miracleStars() { return VeskDGetBuildStarLv(BUILDID::MIRACLE); }

void gemParts::showEnchantments(engine::Node& marks, int lv, int idx, ItemId gem) {
    const warGemCtrl& gems = gemCtrl();
    for (int slot = 1; slot <= warGemltCtrl::enchantedSlots; ++slot) {
        const auto enchanted = gems.getEnchantedInfo(idx, lv, slot);
        engine::part(engine::part(marks, "sub_enchanted_" + std::to_string(slot)), "enchanted_in")
            .setVisible(enchanted && enchantmentCounts(*enchanted, slot, gem, gems.getGemHoleColor(lv, idx)));
    }
}

int64_t gemParts::removalPrice(const GemHoleRecord& hole, ItemId gem) { return hole.isActive ? gemRemovalPrice(gem) : 0; }

void gemParts::endGuide() {
    auto& guide = VeskDGetCtrl<guideCtrl>();
    const auto step = guide.getCurForceGuideStep();
    if (!step) return;
    guide.stepDone(*step);
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_STEP_END{*step});
    VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
}
