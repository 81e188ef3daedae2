/*
 * Draws one hole of the inlay screen and opens its details on a tap. initData keeps a copy of the
 * hole's record, and updateView paints lock, gem or empty colour, upgrade arrow and enchantments
 * from it. Messages repaint from the same copy, so a changed record has to come in through
 * initData.
 */
#include "screens/warGems/wargemInlaySingle.h"

#include "base/records/heroes.h"
#include "base/records/research.h"
#include "base/text/i18n.h"
#include "screens/warGems/wargemRemove.h"
#include "state/commonCheck.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(wargemInlaySingle)

wargemInlaySingle::wargemInlaySingle(engine::Body body) : baseView(furnished(std::move(body), "wargemInlaySingle")) {
    btnBg.onClick([this] { tapped(); });
    child<engine::Text>("Text_change_tip").setText(i18n("gem_text_04"));
}

void wargemInlaySingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY>(this, [this](auto&) { updateView(); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_REFREASH_ENCHANTED>(this, [this](auto&) { updateEnchanted(); });
}

void wargemInlaySingle::initData(const GemHoleRecord& hole) {
    singleData = hole;
    // Depends on the hole's level and index alone, so it is set here and not at each repaint.
    colourChange_.setVisible(!warGemltCtrl::getGemHoleChange(hole.lv, hole.idx).empty());
    updateView();
}

void wargemInlaySingle::updateView() {
    lock_.setVisible(singleData.lock);
    open_.setVisible(!singleData.lock);
    empty_.setVisible(!singleData.tid);
    tips_.setVisible(singleData.tid != 0);
    if (singleData.tid) showGem();
    else
        child<engine::Image>("iconColor")
            .setFrame(wargemResRead::getColorBgRound(gemCtrl().getGemHoleColor(singleData.lv, singleData.idx)));
    upgrade_.setVisible(singleData.upgrade && !singleData.change);
    // The arrow is created when first needed and kept; the test for children prevents a second one
    // on later repaints.
    if (upgrade_.visible() && upgrade_.children().empty()) upgrade_.add(VeskDCreatAnimation("aniArrowUp"));
    updateEnchanted();
}

// Needs a gem in the hole. With change set, the other icon is used and greyed, and the normal node
// is hidden.
void wargemInlaySingle::showGem() {
    normal_.setVisible(!singleData.change);
    change_.setVisible(singleData.change);
    auto& icon = child<engine::Image>(singleData.change ? "change_Image_icon" : "Sprite_icon");
    icon.setFrame(wargemResRead::getIcon(singleData.tid));
    VeskDSetNodeGray(icon, singleData.change);
    child<engine::Text>("Text_name").setText(wargemResRead::getName(singleData.tid));
    child<engine::Text>("Text_lv").setText(wargemResRead::levelText(warGemltCtrl::levelOf(singleData.tid)));
}

void wargemInlaySingle::updateEnchanted() {
    enchanted_.setVisible(commonCheck::isOn("WAR_ENCHANTED") && !singleData.lock);
    // Filled just when visible; a locked hole shows no enchantments.
    if (enchanted_.visible()) gemParts::showEnchantments(enchanted_, singleData.lv, singleData.idx, singleData.tid);
}

// The VIP check comes first, then the lock, which merely names the level needed. An open hole
// leads to the details even without a gem.
void wargemInlaySingle::tapped() {
    if (!gemCtrl().checkVip(singleData.curIndex, true)) return;
    if (singleData.lock) {
        VeskDPlaySound();
        return VeskDShowMsgTip(i18n("common_text_3881", {{"level", singleData.lv}}));
    }
    VeskDPlaySound("warGem", 2);
    const auto details = engine::create<wargemRemove>();
    details->initData(singleData);
    details->show();
}
