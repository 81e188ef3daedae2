#include "screens/warGems/wargemInlayView.h"

#include <glm/trigonometric.hpp>

#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "base/records/city.h"
#include "base/records/heroes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/overlaps.h"
#include "screens/warGems/wargemTotalInfo.h"
#include "state/city/buildLogic.h"
#include "state/commonCheck.h"
#include "state/player/combinationCtrl.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonSetTitle.h"

REGISTER_VIEW(wargemInlayView)

using warGemltCtrl::Hole;

static int warLevel() { return buildLogic::transformBuildLvToWarLv(VeskDGetBuildLv(BUILDID::MIRACLE)); }

wargemInlayView::wargemInlayView(engine::Body body)
    : baseView(std::move(body)), title_(widget<commonSetTitle>("CCS_commonSetTitle_skill")) {
    reset_.setTitle(i18n("common_text_4152"));
    onPress(reset_, [this] { clear(); });
    child<engine::Text>("Text_select").setText(i18n("common_btn_05"));
    onPress(select_, [this] { activate(); });
    info_.setTitle(i18n("gemEnchant_text_01"));
    onPress(info_, [this] {
        const auto totals = engine::create<wargemTotalInfo>();
        totals->initData(curIndex);
        totals->show();
    });
    onPress(child<engine::Button>("Button_help"), [] { VeskDShowFixWindow(i18n("common_text_3878"), {i18n("common_text_4038")}); });

    const bool enchants = commonCheck::isOn("WAR_ENCHANTED");
    auto& help = child<engine::Text>("Text_help");
    help.setText(i18n("common_text_4037"));
    help.setVisible(!enchants);
    essence_.setVisible(enchants);
    onPress(child<engine::Button>("Image_essence"), [] { VeskDShowMsgTip(i18n("gemEnchant_text_43")); });
    updateEssence();

    engine::setOverlaps(tree_);
    for (const engine::Node* place : scroll_.content().findSeries("CCS_collegeScrollSingle_", 1, warGemltCtrl::holeCount))
        arrTechnologyIcon.push_back({place->position()});
    scroll_.onMoved([this] { initCollegeList(); });
    curIndex = gemCtrl().getActPanelId();
    gemCtrl().setEditPanelId(curIndex);
    initData();
}

void wargemInlayView::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_WARGEM_DATA>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        initData(true);
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>(this, [this](auto& work) {
        if (work.bid == BUILDID::MIRACLE) initData(true);  // its next level may open holes
    });
    VeskDAddMessage<MESSAGE_UI_WARGEM_DATA_INLAY, MESSAGE_UI_WARGEM_DATA_BAG>(this, [this](auto&) { updateData(); });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { updateMithrilConst(); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_RENAME>(this, [this](auto&) { updateBtnStatus(); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_REFREASH_ESSENCE>(this, [this](auto&) { updateEssence(); });
    VeskDAddMessage<MESSAGE_UI_WARGEM_CHANGE_COLOR>(this, [this](auto& changed) {
        const Hole hole{changed.lv, changed.idx};
        if (hole.exists() && holeOf(hole.number())) initSingleView(hole.number());
    });
}

void wargemInlayView::onExitOther() { gemCtrl().setEditPanelId({}); }

/// The tree stands on the ground: the lowest holes open first.
void wargemInlayView::fitToScreen() {
    constexpr float header = 180, lines = 112, bar = 84;
    const float height = getPanelOffsetHeight() - header;
    scroll_.setSize({scroll_.size().w, height - lines - bar});
    scroll_.setPosition({scroll_.position().x, bar - height});
    operations_.setPosition({operations_.position().x, -height});
    scroll_.scrollTo(engine::ScrollView::Edge::Bottom);
    initCollegeList();
}

// --- The panel

void wargemInlayView::initData(bool update) {
    activeIndex = gemCtrl().getActPanelId();
    isActive = activeIndex == curIndex;
    growTree();
    if (update) updateCollegeList();
    else initCollegeList();
    updateBtnStatus();
}

void wargemInlayView::updateData() {
    updateCollegeList();
    updateMithrilConst();
}

bool wargemInlayView::isHasEmptyPanel() const {
    const int level = warLevel();
    for (int number = 1; number <= warGemltCtrl::holeCount; ++number) {
        const Hole hole = Hole::numbered(number);
        if (hole.lv > level) return false;
        if (!gemCtrl().getGemID(curIndex, hole.lv, hole.idx)) return true;
    }
    return false;
}

int64_t wargemInlayView::getActivePanelCost() const {
    const auto cost = isActive ? std::map<ItemId, int64_t>() : gemCtrl().getActivePanelCost(curIndex);
    return -valueIn(cost, gIDDef::MITHRIL);
}

void wargemInlayView::updateBtnStatus() {
    reset_.setVisible(!isActive);
    select_.setVisible(!isActive);
    info_.setVisible(isActive);
    updateMithrilConst();
    title_.initData(
        {.setID = curIndex, .ctype = combinationCtrl::WAR_GEM, .rtype = 3, .handle = [this](int64_t index) { choosePanel(index); }});
}

void wargemInlayView::updateMithrilConst() {
    setUsable(reset_, !gemCtrl().getGemPanel(curIndex).empty());
    if (isActive) return;
    const int64_t cost = getActivePanelCost();
    price_.setText(formatnumberthousands(cost));
    showPayable(price_, VeskDEnoughRes(gIDDef::MITHRIL, cost).enough, COLOR3::WHITE);
    VeskDToCenter(child("Node_select_price"), 6, VeskDFIsRA());
}

void wargemInlayView::updateEssence() {
    if (!essence_.visible()) return;
    child<engine::Text>("Text_essence").setText(formatnumberthousands(gemCtrl().getEssenceCount()));
    VeskDToCenter(essence_, 10, VeskDFIsRA());
}

void wargemInlayView::choosePanel(int64_t index) {
    curIndex = index;
    gemCtrl().setEditPanelId(index);
    initData(true);
}

void wargemInlayView::activate() {
    if (!gemCtrl().checkVip(curIndex, true)) return;
    VeskDShowMsgBox(i18n(isHasEmptyPanel() ? "gem_text_01" : "gem_text_02"), i18n("common_text_204"), {},
                    [self = engine::WeakRef(this)](int answer, commonPromptBox&) {
                        const auto* view = self.get();
                        if (answer != MSGBOX_CALLBACK_YES || !view) return;
                        const int64_t cost = view->getActivePanelCost();
                        if (VeskDEnoughRes(gIDDef::MITHRIL, cost).enough) gemCtrl().reqActivePanel(view->curIndex);
                        else gemParts::openMithrilShop(cost);
                    });
}

void wargemInlayView::clear() {
    VeskDShowBuyBox({.msg = i18n("gem_text_05")}, [self = engine::WeakRef(this)](int answer, bool) {
        auto* view = self.get();
        if (answer != MSGBOX_CALLBACK_YES || !view) return;
        VeskDShowLoading(&view->node());
        gemCtrl().reqClearPanel(view->curIndex);
    });
}

// --- Its holes

void wargemInlayView::initCollegeList() {
    const float view = scroll_.size().h, foot = -scroll_.offset().y;
    const auto isNear = [&](const Placeholder& place) {
        return std::max(0.f, foot - 0.5f * view) <= place.place.y && place.place.y <= foot + 1.5f * view;
    };
    for (Placeholder& place : arrTechnologyIcon) {  // first, so that a jump makes no more cells than a scroll
        if (!place.single || isNear(place)) continue;
        place.single->node().setVisible(false);
        tableSpare.push_back(std::exchange(place.single, {}));
    }
    for (size_t i = 0; i < arrTechnologyIcon.size(); ++i) {
        Placeholder& place = arrTechnologyIcon[i];
        if (place.single || !isNear(place)) continue;
        if (tableSpare.empty()) {
            scroll_.content().add(place.single = engine::create<wargemInlaySingle>());
            place.single->node().setAnchor({0.5f, 0.5f});
        } else {
            place.single = std::move(tableSpare.back());
            tableSpare.pop_back();
        }
        const int number = int(i) + 1;
        place.single->node().name = "hole_" + std::to_string(number);
        place.single->node().setPosition(place.place);
        place.single->node().setZ(float(number));
        place.single->node().setVisible(true);
        initSingleView(number);
    }
}

void wargemInlayView::updateCollegeList() {
    for (int number = 1; number <= int(arrTechnologyIcon.size()); ++number)
        if (holeOf(number)) initSingleView(number);
}

void wargemInlayView::initSingleView(int number) {
    const Hole hole = Hole::numbered(number);
    const ItemId gem = gemCtrl().getGemID(curIndex, hole.lv, hole.idx);
    GemHoleRecord record{.index = number, .tid = gem, .lv = hole.lv, .idx = hole.idx, .lock = warLevel() < hole.lv};
    record.isActive = isActive;
    record.curIndex = curIndex;
    record.change = gem && !isActive && !gemCtrl().getInActGemPanelAfterAct(curIndex).contains(number);
    record.upgrade = gem && isActive && gemCtrl().canGemComposite(gem, true);
    holeOf(number)->initData(record);
    if (number <= int(foliage_.size())) foliage_[size_t(number - 1)]->setFrame(foliageOf(number));
}

wargemInlaySingle* wargemInlayView::holeOf(int number) const {
    const bool exists = 1 <= number && number <= int(arrTechnologyIcon.size());
    return exists ? arrTechnologyIcon[size_t(number - 1)].single.get() : nullptr;
}

/// A trunk with a bough to each hole. The Miracle has woken as much of it as has open holes; those are in leaf, and a gem brings blossoms.
void wargemInlayView::growTree() {
    using engine::Vec2;
    const int open = std::min(warLevel(), warGemltCtrl::holeLevels - 1);
    if (arrTechnologyIcon.size() < size_t(warGemltCtrl::holeCount) || std::exchange(grownTo_, open) == open) return;
    tree_.removeChildren();
    foliage_.clear();
    const auto grow = [&](const std::string& frame, Vec2 at, Vec2 anchor, engine::Size size) -> engine::Image& {
        auto& part = tree_.add(engine::create<engine::Image>());
        part.setFrame(frame);
        part.setAnchor(anchor);
        part.setPosition(at);
        part.setSize(size);
        return part;
    };
    const auto placeOf = [&](Hole hole) { return arrTechnologyIcon[size_t(hole.number() - 1)].place; };
    Vec2 below = placeOf({0, 2}) * Vec2(1, 0);
    for (int lv = 0; lv < warGemltCtrl::holeLevels; ++lv) {
        const std::string state = lv <= open ? "" : "_shut";
        const Vec2 middle = placeOf({lv, 2}), fork = (below + middle) / 2.f, up = middle - below;
        constexpr float widest = 44;
        const float narrower = 1 - 0.05f * float(lv);  // by its scale: so one picture does for all of the trunk
        for (const int side : {1, 3}) {
            const Vec2 way = placeOf({lv, side}) - fork;
            grow("gem_bough" + state, fork, {way.x < 0 ? 1 : 0, 0}, {std::abs(way.x), way.y}).setFlip(way.x < 0, false);
        }
        auto& trunk = grow("gem_trunk" + state, below, {0.5f, 0}, {widest, glm::length(up)});
        trunk.setRotation(glm::degrees(std::atan2(up.x, up.y)));
        trunk.setScale({narrower, 1});
        below = middle;
    }
    grow("gem_meadow", {scroll_.size().w / 2, 0}, {0.5f, 0}, {640, 64});
    for (int number = 1; number <= Hole{open, 3}.number(); ++number) {
        constexpr float ring = 25;  // stands so much above the middle of its cell
        foliage_.push_back(&grow(foliageOf(number), arrTechnologyIcon[size_t(number - 1)].place + Vec2(0, ring), {0.5f, 0.5f}, {200, 180}));
    }
}

std::string wargemInlayView::foliageOf(int number) const {
    const Hole hole = Hole::numbered(number);
    return gemCtrl().getGemID(curIndex, hole.lv, hole.idx) ? "gem_foliage_2" : "gem_foliage_1";
}

engine::Node* wargemInlayView::gameGuide_getTarget(std::string_view itemName) {
    constexpr int guided = 2;  // on the lowest level
    if (itemName != "gemSingle") return node().find(itemName);
    wargemInlaySingle* single = holeOf(guided);
    return single ? &single->node() : nullptr;
}
