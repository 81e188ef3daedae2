/*
 * Shows one enchantment slot of a gem hole, with what it costs to set, change or strengthen it,
 * and sends the requests for that. updateView stores the gem, the slot and the hole; refreashView
 * then reads the enchantment into info, works out state from it and paints everything from these
 * two. Messages run the same path again, so a button never alters info itself: it sends a request
 * or asks the player, and a later message brings the new picture.
 */
#include "screens/warGems/wargemEnchantedSingle.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/dailyRemindManager.h"
#include "base/records/items.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/warGems/wargemInlayStrength.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"

REGISTER_VIEW(wargemEnchantedSingle)

static constexpr ItemId stoneBox = 722901;

wargemEnchantedSingle::wargemEnchantedSingle(engine::Body body) : baseView(furnished(std::move(body), "wargemEnchantedSingle")) {
    enchant_.setTitle(i18n("gemEnchant_text_16"));
    forget_.setTitle(i18n("gemEnchant_text_52"));
    upgrade_.setTitle(i18n("common_text_1340"));
    enchant_.onClick([this] { btnEnchantedCallback(); });
    forget_.onClick([this] { btnForgetCallback(); });
    upgrade_.onClick([this] { btnUpgradeCallback(); });
    // Just the flag turns here; nothing is redrawn until updateArrow or a refresh runs. The
    // callback gets the slot's number, and getCellHeight already gives the new height when it is
    // called.
    child<engine::Button>("btn_detail_arrow").onClick([this] {
        isDetailShow = !isDetailShow;
        if (funcCallBack) funcCallBack(storeIdx);
    });
}

void wargemEnchantedSingle::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_WARGEM_REFREASH_ENCHANTED>(this, [this](auto& change) { refreashViewByMsg(change); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_CHANGE_COLOR>(this, [this](auto&) { refreashView(); });
    // Essence has no part in info or state, so redrawing the costs is enough.
    VeskDAddMessage<MESSAGE_UI_WARGEM_REFREASH_ESSENCE>(this, [this](auto&) { updateDetail(); });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { refreashView(); });
}

void wargemEnchantedSingle::updateView(ItemId gem, int posIdx, const GemHoleRecord& hole) {
    gemItemID = gem;
    storeIdx = posIdx;
    otherData = hole;
    refreashView();
}

void wargemEnchantedSingle::refreashViewByMsg(const MESSAGE_UI_WARGEM_REFREASH_ENCHANTED& change) {
    refreashView();
    // Each slot refreshes on this message, but the animation plays just where the slot number
    // matches.
    if (change.pos == storeIdx) showAni(change.aniType);
}

void wargemEnchantedSingle::refreashView() {
    // The order matters: stateOf reads info, and the three updates read both.
    info = gemCtrl().getEnchantedInfo(otherData.idx, otherData.lv, storeIdx);
    state = stateOf();
    updateDetail();
    updateAttr();
    updateArrow(isDetailShow);
}

// The first test that holds wins: a closed Miracle hides all else, and a wrong colour counts
// before a low level. A slot that needs level 5 under a gem of level 4 gives ENCHANT_NOT_ACTIVE
// with an enchantment and ENCHANT_EMPTY_LOCK without one. A gemItemID of 0 means no gem, and
// levelOf is then not asked.
wargemEnchantedSingle::WARGEM_ENCHANTED_STATE wargemEnchantedSingle::stateOf() const {
    if (gemParts::miracleStars() == 0) return ENCHANTED_NOT_OPEN;
    if (info && !gemCtrl().isEnchantColorValidByInfo(*info)) return ENCHANT_COLOR_ERROR;
    const bool works = gemItemID && warGemltCtrl::levelOf(gemItemID) >= warGemltCtrl::slotGemLevel(storeIdx);
    if (info) return works ? ENCHANT_ACTIVE : ENCHANT_NOT_ACTIVE;
    return works ? ENCHANT_EMPTY : ENCHANT_EMPTY_LOCK;
}

// --- Closed

void wargemEnchantedSingle::updateAttr() {
    // Exactly one of the three nodes shows. An enchantment that does not work at present goes to
    // the empty node too, where its bonus stands in place of the usual tip, with the reason as a
    // warning.
    lock_.setVisible(state == ENCHANTED_NOT_OPEN);
    attr_.setVisible(state == ENCHANT_ACTIVE);
    empty_.setVisible(!lock_.visible() && !attr_.visible());
    const int gemLevel = warGemltCtrl::slotGemLevel(storeIdx);
    const bool isHighest = gemLevel >= warGemltCtrl::highestLevel();
    // An empty slot is shown with strength level 1.
    const std::string strength = wargemResRead::levelText(info ? info->strengthenLv : 1);
    const std::string bonus = info ? wargemResRead::getEnchantmentAttr(info->enchantmentID, info->amount, info->strengthenLv) : "";
    const auto needs = [&](std::string_view other, std::string_view highest) {
        // A slot that needs the highest gem level has a wording of its own.
        return i18n(isHighest ? highest : other, {{"num", gemLevel}});
    };
    std::string warning;
    if (state == ENCHANT_EMPTY_LOCK) warning = needs("gemEnchant_text_30", "gemEnchant_text_32");
    if (state == ENCHANT_NOT_ACTIVE) warning = needs("gemEnchant_text_31", "gemEnchant_text_33");
    if (state == ENCHANT_COLOR_ERROR) warning = i18n("gemEnchant_text_51");
    child<engine::Text>("unlock_tips")
        .setText(i18n("gemEnchant_text_13", {{"build", buildDescribeRead::getName(BUILDID::MIRACLE)}, {"lv", 1}}));
    engine::part<engine::Text>(attr_, "text_attr").setText(bonus);
    engine::part<engine::Text>(attr_, "text_lv").setText(strength);
    engine::part<engine::Text>(empty_, "text_lv").setText(strength);
    engine::part<engine::Text>(empty_, "txt_warn").setText(warning);
    constexpr float middle = -34, upper = -22;
    auto& tips = engine::part<engine::Text>(empty_, "txt_tips");
    tips.setText(info ? bonus : i18n("gemEnchant_text_14"));
    // Alone, the tip stands at -34; with a warning in the same node it moves to -22.
    tips.setPosition({tips.position().x, warning.empty() ? middle : upper});
}

void wargemEnchantedSingle::updateArrow(bool isOpen) {
    isDetailShow = isOpen;
    arrow_.setVisible(state != ENCHANTED_NOT_OPEN);
    arrowImage_.setRotation(isOpen ? 0 : VeskDFSign(-90.f));
    // The details need the arrow as well, so they stay hidden while the Miracle is closed, even if
    // the flag says open.
    detail_.setVisible(isOpen && arrow_.visible());
}

// --- Open

static engine::Markup costText(int64_t held, const std::string& needed, bool isEnough) {
    // The needed amount comes as text because it may be a word for the maximum instead of a
    // number. The colour applies to the held amount alone.
    return i18n_html("common_text_1641",
                     {{"cur", held, {.colour = isEnough ? colours::cardHeading : colours::cardMissing}}, {"total", needed}});
}

// The price is one stone, so holding a single one is enough. The stone depends on the hole, not on
// the slot, and the caller names the row to fill.
void wargemEnchantedSingle::showStoneCost(std::string_view row, std::string_view icon, std::string_view text) {
    const ItemId stone = gemCtrl().getEnchantedItemID(otherData.idx, otherData.lv);
    const int64_t held = gemCtrl().getEnchantedItemInBag(stone);
    child<engine::Image>(icon).setFrame(wargemResRead::getIcon(stone));
    child<engine::Text>(text).setMarkup(costText(held, "1", held > 0));
    VeskDToCenter(child(row), 5, VeskDFIsRA());
}

// An empty slot has one cost row, the stone for enchanting. A filled one uses that same row for
// the essence of the next strength level and opens a second row for the stone that a change takes.
void wargemEnchantedSingle::updateDetail() {
    if (state == ENCHANTED_NOT_OPEN) return;
    enchant_.setVisible(!info);
    forget_.setVisible(info.has_value());
    upgrade_.setVisible(info.has_value());
    child("Node_Icon_Num_Change").setVisible(info.has_value());
    constexpr float overButton = -92, besideButton = -122;
    engine::Node& cost = child("Node_Icon_Num");
    cost.setPosition({cost.position().x, info ? overButton : besideButton});
    if (!info) return showStoneCost("Node_Icon_Num", "icon_attr_cast", "txt_attr_gold");
    // Strength levels count from 1 and the table from 0: level 1 reads entry 0, which holds the
    // price of leaving level 1. A level of 0 would read outside the table.
    const auto& step = warGemltCtrl::strengthSteps()[size_t(info->strengthenLv - 1)];
    // Too few Miracle stars for the step count as the maximum here as well; the row then shows a
    // word instead of a price and is coloured as payable.
    const bool isAtMost = info->strengthenLv >= std::ssize(warGemltCtrl::strengthSteps()) || gemParts::miracleStars() < step.starlv;
    child<engine::Image>("icon_attr_cast").setFrame(publicRead::getIcon(gIDDef::STRONG_ESSENCE));
    child<engine::Text>("txt_attr_gold")
        .setMarkup(costText(essence(), isAtMost ? i18n("common_text_max") : formatnumberthousands(step.expend),
                            isAtMost || essence() >= step.expend));
    VeskDToCenter(cost, 10, VeskDFIsRA());
    showStoneCost("Node_Icon_Num_Change", "icon_attr_cast_change", "txt_attr_gold_change");
}

/// The first and the last play each other's: the players know them so.
void wargemEnchantedSingle::showAni(Enchanting kind) {
    // Indexed by the number of the kind, so the order here must follow the enum's. An empty name
    // means no animation.
    static constexpr std::string_view layouts[] = {"", "animationGemStrenge", "animationGemForget", "animationGemEnchanted"};
    const std::string_view layout = layouts[size_t(kind)];
    if (layout.empty()) return;
    const auto animation = VeskDCreatAnimation(layout, false);
    if (!animation) return;
    engine::Node& cell = child("node_cell");
    // The layout's name marks the node, so an animation of the same kind that is still there is
    // replaced instead of piling up.
    if (engine::Node* before = cell.find(layout)) before->remove();
    animation->name = layout;
    cell.add(animation).setPosition({271, 22});
}

// --- Buttons

bool wargemEnchantedSingle::hasStone() const {
    // On false the player has already been told why, so callers simply return. Without a stone but
    // with boxes he is offered to open them; this does not resume the enchanting, and he has to
    // press the button again.
    const ItemId stone = gemCtrl().getEnchantedItemID(otherData.idx, otherData.lv);
    if (gemCtrl().getEnchantedItemInBag(stone) > 0) return true;
    const int64_t boxes = VeskDGetCtrl<backpackCtrl>().getItemCount(stoneBox);
    if (boxes == 0) {
        VeskDShowMsgTip(i18n("gemEnchant_text_17"));
        return false;
    }
    VeskDShowMsgBox(i18n("friend_return_text_13", {{"name", wargemResRead::getName(stone)}, {"num", boxes}}), i18n("common_text_314"), {},
                    [](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES) VeskDOpenPanel("commonSelectResourceBox", {{"itemID", stoneBox}});
                    });
    return false;
}

void wargemEnchantedSingle::btnEnchantedCallback() {
    if (!hasStone()) return;
    // Hole and slot are copied, so an answer given later still concerns what was shown at the
    // question and does not need this view.
    const auto send = [idx = otherData.idx, lv = otherData.lv, slot = storeIdx] { gemCtrl().reqEnchantedAdd(idx, lv, slot); };
    // A gem that is missing or too low would leave the enchantment without effect, so the player
    // confirms that first.
    if (gemItemID && warGemltCtrl::levelOf(gemItemID) >= warGemltCtrl::slotGemLevel(storeIdx)) return send();
    VeskDShowMsgBox(i18n("gemEnchant_text_44"), i18n("common_text_204"), {}, [send](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) send();
    });
}

void wargemEnchantedSingle::btnForgetCallback() {
    if (!info || !hasStone()) return;
    const bool costsEssence = info->strengthenLv > 1;  // then he is asked each time
    // At strength level 1 he can tick the question away, and then the change goes straight on.
    // From level 2 there is no box to tick, and an earlier tick does not count.
    if (!costsEssence && !dailyRemindManager::checkNeedRemind(REMIND_TYPE::wargemEnchantChange)) return btnEnchantedCallback();
    VeskDShowBuyBox({.msg = i18n("gemEnchant_text_26",
                                 {{"buff", wargemResRead::getEnchantmentAttr(info->enchantmentID, info->amount, info->strengthenLv)},
                                  {"LV", info->strengthenLv}}),
                     .checkTip = costsEssence ? "" : i18n("coffeeCraftsman_text_27")},
                    [self = engine::WeakRef(this)](int answer, bool isTicked) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        if (isTicked) dailyRemindManager::addRemindToManager(REMIND_TYPE::wargemEnchantChange);
                        // The tick is stored even if the view is gone by now; the weak reference
                        // guards this call. btnEnchantedCallback checks the stone again and may
                        // ask about the gem's level.
                        if (auto* view = self.get()) view->btnEnchantedCallback();
                    });
}

// The order of the checks decides which message appears: missing stars come before the highest
// level, and that before missing essence.
void wargemEnchantedSingle::btnUpgradeCallback() {
    if (!info) return;
    const auto& steps = warGemltCtrl::strengthSteps();
    const auto& step = steps[size_t(info->strengthenLv - 1)];
    if (gemParts::miracleStars() < step.starlv) return VeskDShowMsgTip(i18n("gemEnchant_text_25"));
    if (info->strengthenLv >= std::ssize(steps)) return VeskDShowMsgTip(i18n("gemEnchant_text_24"));
    if (essence() < step.expend) {
        VeskDShowMsgBox(i18n("gemEnchant_text_23"), i18n("common_text_477"), {}, [](int answer, commonPromptBox&) {
            if (answer == MSGBOX_CALLBACK_YES) gemParts::openGemShop();
        });
        return;
    }
    // If at most one step can be paid, there is nothing to choose and it is requested at once;
    // otherwise a panel asks how many.
    if (warGemltCtrl::affordableSteps(info->strengthenLv, essence(), gemParts::miracleStars()).size() <= 1)
        return gemCtrl().reqEnchantedStrength(otherData.idx, otherData.lv, storeIdx, 1);
    const auto choice = engine::create<wargemInlayStrength>();
    choice->initData(storeIdx, otherData);
    choice->show();
}
