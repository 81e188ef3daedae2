#include "screens/warGems/wargemCompositeView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(wargemCompositeView)

static constexpr float cellWidth = 105;
static constexpr int maxIndex = 10;  // levels above are shut

wargemCompositeView::wargemCompositeView() : basePanel("wargemCompositeView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_compound").setTitle(i18n("common_text_3892"));
    auto& shop = child<engine::Button>("Top_Button_help");
    shop.setTitle(i18n("common_text_3882"));
    VeskDAutoSizeButtonText(shop, engine::Size{140, 55});
    onPress(shop, [] { gemParts::openGemShop(); });
    merge_.setTitle(i18n("common_text_1352"));
    mergeAll_.setTitle(i18n("common_text_1754"));
    onPress(merge_, [this] { merge(false); });
    onPress(mergeAll_, [this] { merge(true); });
    onPress(left_, [this] { btnDirClickCallBack(1); });
    onPress(right_, [this] { btnDirClickCallBack(-1); });
    scroll_.setInertia(0.8f);
    scroll_.onMoved([this] { updateArrows(); });
    for (const std::string side : {"right", "top", "left", "bottom"})
        tableShowMaterialSinge.push_back(&widget<wargemCompositeSingle>("CCS_wargemCompositeSingle_" + side));
    constexpr size_t left = 2;
    tableShowMaterialSinge[left]->toggleTipsPos();
    arm_ = tableShowMaterialSinge.front()->getSingleW();
}

void wargemCompositeView::open(const engine::Value& record) { initData(record.value("gemID", ItemId{12000101})); }

void wargemCompositeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_WARGEM_MERGE_RSP>(this, [this](auto& answer) { onMsgRsp(answer); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_DATA_BAG>(this, [this](auto&) {
        if (VeskDCurrentTopPanelFromManager() != this) setToMid(curMid);  // gems were bought; its own merges have an answer
    });
}

void wargemCompositeView::onEnterPanel() {
    constexpr float delay = 0.5f;
    for (wargemCompositeSingle* single : tableShowMaterialSinge) single->enterAction(delay);
}

void wargemCompositeView::fitToScreen() {
    constexpr float usual = 960, share = 0.4f, largestRings = 1.25f;
    const float height = engine::screenSize().h, more = height - usual;
    for (const size_t upright : {1, 3}) tableShowMaterialSinge[upright]->setSingleW(arm_ + (more > 0 ? share * more : more));
    child("Center_Sprite_bigGear").setScale(std::clamp(height / usual, 1.f, largestRings));
}

void wargemCompositeView::initData(ItemId mid, bool isInHole, const GemHoleRecord& hole) {
    if (!warGemltCtrl::gemFamily(mid)) return refuseRecord("no gem " + std::to_string(mid));
    inlay = isInHole;
    otherData = hole;
    initBtnStatus();
    initScroll();
    if (inlay) setToMid(mid);
    else itemClickCallBack(mid, warGemltCtrl::levelOf(mid));
}

void wargemCompositeView::initBtnStatus() {
    mergeAll_.setVisible(!inlay);
    if (inlay) merge_.setPosition({320, merge_.position().y});
}

void wargemCompositeView::setToMid(ItemId mid) {
    curMid = mid;
    toMid = warGemltCtrl::getGemMaterialIDAfterMerge(mid);
    setMaterialItemInfo();
    setBaseItemInfo();
    updateScroll();
}

/// As many arms are shown as the merge takes copies.
void wargemCompositeView::setMaterialItemInfo() {
    using Look = wargemCompositeSingle::Look;
    const int64_t count = warGemltCtrl::getGemMaterialCount(toMid, curMid).value_or(0), held = gemCtrl().getItemCount(curMid) + inlay;
    enable = count > 0 && held >= count;
    for (engine::Button* button : {&merge_, &mergeAll_}) {
        setUsable(*button, enable);
    }
    for (int64_t i = 1; i <= std::ssize(tableShowMaterialSinge); ++i)
        tableShowMaterialSinge[size_t(i - 1)]->initData(curMid,
                                                        i > count  ? Look::Locked
                                                        : i > held ? Look::Missing
                                                                   : Look::Filled,
                                                        inlay ? std::optional(held) : std::nullopt);
}

void wargemCompositeView::setBaseItemInfo() {
    result_.setVisible(toMid != 0);
    child<engine::Text>("Text_name").setText(wargemResRead::getName(curMid));
    child<engine::Text>("Text_attr").setText(toMid ? wargemResRead::getAttrByID(toMid) : i18n("common_text_3900"));
    child("Text_lv_select").setVisible(toMid != 0);
    child("Node_num_select").setVisible(inlay && toMid);
    if (!toMid) return;
    engine::part<engine::Image>(result_, "Sprite_icon").setFrame(wargemResRead::getIcon(toMid));
    child<engine::Text>("Text_lv_select").setText(wargemResRead::levelText(warGemltCtrl::levelOf(toMid)));
    child<engine::Text>("Text_num_select").setText(formatnumberthousands(gemCtrl().getItemCount(toMid)));
}

// --- The levels of the family

bool wargemCompositeView::getLockStatus(int level) const { return level > maxIndex; }

void wargemCompositeView::initScroll() {
    list_.setVisible(!inlay);
    if (inlay || !tableItemSingle.empty()) return;
    const int levels = gemCtrl().getGemListMax();
    const float width = std::max(cellWidth * float(levels), scroll_.size().w);
    scroll_.setContentSize({width, scroll_.size().h});
    for (int level = 1; level <= levels; ++level) {
        auto& single = tableItemSingle.emplace_back(engine::create<wargemCompositeListSingle>());
        single->setClickCallBack([this](ItemId gem, int chosen) { itemClickCallBack(gem, chosen); });
        scroll_.content().add(single);
        single->node().setPosition({VeskDFIsRA() ? width - cellWidth * float(level) : cellWidth * float(level - 1), 0});
    }
    updateArrows();
}

void wargemCompositeView::updateScroll() {
    auto& describe = child<engine::Text>("Text_des");
    describe.setVisible(inlay && toMid);  // no copies help a gem of the highest level
    describe.setText(i18n(enable ? "common_text_4090" : "common_text_4091"));
    for (int level = 1; level <= int(tableItemSingle.size()); ++level)
        tableItemSingle[size_t(level - 1)]->initData(warGemltCtrl::familyOf(curMid) + level, level, getLockStatus(level));
}

void wargemCompositeView::itemClickCallBack(ItemId gem, int level) {
    constexpr float inView = 5, seconds = 0.3f;
    if (curIndex) tableItemSingle[size_t(curIndex - 1)]->setLightShow(false);
    curIndex = level;
    tableItemSingle[size_t(level - 1)]->setLightShow(true);
    const float percent = std::min(100.f, 100 * float(level - 1) / inView);
    scroll_.scrollToPercent(VeskDFIsRA() ? 100 - percent : percent, seconds);
    setToMid(gem);
}

void wargemCompositeView::btnDirClickCallBack(float cells) {
    const float at = std::floor(scroll_.offset().x / cellWidth) * cellWidth;
    scroll_.scrollToOffset({at + cells * cellWidth, 0}, 0.3f);
}

void wargemCompositeView::updateArrows() {
    const float hidden = scroll_.contentSize().w - scroll_.size().w, at = -scroll_.offset().x;
    left_.setVisible(at > 1);
    right_.setVisible(at < hidden - 1);
}

// --- Merging

void wargemCompositeView::merge(bool all) {
    playTap();
    if (VeskDGetLoading(&node())) return;
    VeskDShowLoading(&node());
    const auto request = [=, this] {
        if (inlay) gemCtrl().reqMergeInPanel(otherData.lv, otherData.idx);
        else if (all) gemCtrl().reqMergeAllInBag(toMid);
        else gemCtrl().reqMergeInBag(toMid);
    };
    askOr(request, [this] { endMerge(); });
}

void wargemCompositeView::endMerge() {
    VeskDCloseLoading(&node());
    setFreeEffects(true);  // the tap hid them
}

void wargemCompositeView::onMsgRsp(const MESSAGE_UI_WARGEM_MERGE_RSP& answer) {
    endMerge();
    if (answer.err) return gemParts::tellError(answer.err, answer.errCode);
    playSuccess();
    setToMid(inlay ? gemCtrl().getGemID(otherData.curIndex, otherData.lv, otherData.idx) : curMid);  // the new gem stays in the hole
}

void wargemCompositeView::setFreeEffects(bool visible) {
    for (wargemCompositeSingle* single : tableShowMaterialSinge) single->setFreeEffectVisible(visible);
}

void wargemCompositeView::playTap() {
    setFreeEffects(false);
    for (wargemCompositeSingle* single : tableShowMaterialSinge) single->addMEffect_1();
    if (shine_) shine_->remove();
    shine_ = VeskDCreatAnimation("baoshihecheng", false);
    if (shine_) child("Node_shine").add(shine_);
}

/// The arms flash, and the new gem jumps out of the press.
void wargemCompositeView::playSuccess() {
    VeskDPlaySound("warGem", 5);
    constexpr int tag = 1;
    node().stop(tag);
    node().run(engine::sequence({engine::call([this] { setFreeEffects(false); }), engine::delay(0.1f), engine::call([this] {
                                     for (wargemCompositeSingle* single : tableShowMaterialSinge) single->addMEffect_1();
                                 }),
                                 engine::delay(0.5f), engine::call([this] {
                                     result_.stopActions();
                                     result_.run(engine::sequence({engine::scaleTo(0.1f, 1), engine::scaleTo(0.3f, 1.2f),
                                                                   engine::scaleTo(0.1f, 0.3f), engine::scaleTo(0.1f, 1),
                                                                   engine::scaleTo(0.1f, 0.74f)}));
                                 }),
                                 engine::delay(1.2f), engine::call([this] { setFreeEffects(true); })}),
               tag);
}
