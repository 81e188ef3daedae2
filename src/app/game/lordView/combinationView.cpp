#include "app/game/lordView/combinationView.h"

#include "app/common/core/prices.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/sound.h"
#include "app/common/phone/paymentManager.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/common/text/richText.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/rechargeDef.h"
#include "app/game/buildPanels/buildCreateResBuy.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/commonUIWidget/controls/commonDropDownBox.h"
#include "app/game/viewClass.h"
#include "app/records/city.h"
#include "engine/scene/part.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(combinationView)
REGISTER_VIEW(combinationCostView)

static constexpr int noSet = -1;  // in a list, where 0 would be an entry's place

/// Tells the player when one of the sets is still closed.
static bool allUnlocked(const Combination& sets, int lastKind) {
    const auto& combinations = VeskDGetCtrl<combinationCtrl>();
    for (int kind = combinationCtrl::WAR_GEM; kind <= lastKind; ++kind) {
        if (combinations.checkSetUnLock(kind, combinationCtrl::setOf(sets, kind))) continue;
        VeskDShowMsgTip(i18n("privilege_text_128"));
        return false;
    }
    return true;
}

combinationView::combinationView() : touchBaseView("combinationView") {
    save_.setTitle(i18n("common_text_204"));
    save_.onClick([this] { onClickSave(); });
    child<engine::Button>("Button_rename").onClick([this] { onClickRename(); });
    engine::Node& single = child("Node_cell");
    for (int kind = combinationCtrl::WAR_GEM; kind <= combinationCtrl::DEFEND; ++kind) {
        const engine::Ref<engine::Node> cell = kind == 1 ? engine::Ref<engine::Node>(&single) : single.clone();
        if (kind > 1) single.parent()->add(cell);
        cell->setPosition({single.position().x, single.position().y - float(kind - 1) * single.size().h});
        cell->setZ(float(-kind));  // an open list covers the rows below
        initItem(*cell, kind);
    }
}

void combinationView::initItem(engine::Node& cell, int kind) {
    static constexpr std::string_view tiles[] = {"frame_zxtq_bg_zi_01", "frame_zxtq_bg_h_01", "frame_zxtq_bg_g_01", "frame_zxtq_bg_r_01"};
    static constexpr std::string_view names[] = {"combination_text_kindGems", "combination_text_kindSkills",
                                                 "combination_text_kindEquipment", "combination_text_kindDefence"};
    engine::part<engine::Image>(cell, "Image_bg").setFrame(tiles[kind - 1]);
    engine::part<engine::Image>(cell, "Image_icon").setFrame("icon_zxtq_0" + std::to_string(kind));
    engine::part<engine::Text>(cell, "Text_kind").setText(i18n(names[kind - 1]));
    auto& box = engine::part(cell, "CCS_commonDropDownBox_sel").attach<commonDropDownBox>();
    boxes_[size_t(kind) - 1] = &box;
    box.setSelectSingleTarget("Image_select");
    box.setTouchClose();
    const bool isLow = kind >= combinationCtrl::EQUIPMENT;  // its list opens upwards
    box.setDir(!isLow);
    box.setFlipArrow(isLow);
    box.setIsCustom(true);
    box.setCustomParam({.scrollOffsetY = isLow ? 8.f : -8.f, .borderPadding = {16, box.node().size().h + 8, 16, 12}});
    box.addEventListener([this, kind](int tag) { refreshItemSetID(kind, tag == noSet ? 0 : tag); });
}

void combinationView::open(const engine::Value& record) { initData(record.value("index", int64_t{1})); }

void combinationView::onMessageListener() {
    VeskDAddMessage<MESSAGE_REFRESH_COMBINATION>(this, [this](auto&) { updateConbination(); });
}

void combinationView::initData(int64_t index) {
    index_ = index;
    updateConbination();
    const auto& combinations = VeskDGetCtrl<combinationCtrl>();
    const Combination sets = combinations.getCombinationData(index).value_or(Combination{});
    for (int kind = combinationCtrl::WAR_GEM; kind <= combinationCtrl::DEFEND; ++kind) {
        std::vector<commonDropDownBox::Entry> offered;
        for (int set = 1; set <= combinationCtrl::mostSets(kind); ++set)
            if (combinations.checkSetUnLock(kind, set)) offered.push_back({combinations.getSetName(kind, set), set});
        offered.push_back({i18n("common_text_480"), noSet});
        const int64_t chosen = combinationCtrl::setOf(sets, kind);
        commonDropDownBox& box = *boxes_[size_t(kind) - 1];
        box.setChooseTag(chosen > 0 ? int(chosen) : noSet);
        box.initData({.maxHeight = 250, .childSize = {0, 44}, .childData = std::move(offered)});
        refreshItemSetID(kind, chosen);
    }
}

/// What the player has chosen meanwhile stays.
void combinationView::updateConbination() {
    frame_.setTitleName(VeskDGetCtrl<combinationCtrl>().getSetName(combinationCtrl::COMBINATION, index_));
}

void combinationView::refreshItemSetID(int kind, int64_t set) {
    chosen_[size_t(kind) - 1] = set;
    const bool any = std::ranges::any_of(chosen_, [](int64_t each) { return each > 0; });
    save_.setEnabled(any);
    save_.setBright(any);
}

void combinationView::onClickSave() {
    VeskDPlaySound();
    const Combination sets{chosen_[0], chosen_[1], chosen_[2], chosen_[3]};
    if (!allUnlocked(sets, combinationCtrl::DEFEND)) return;
    VeskDGetCtrl<combinationCtrl>().reqCombinationSet(index_, sets);
    closePanel();
}

void combinationView::onClickRename() {
    VeskDPlaySound();
    VeskDOpenPanel("lordEquipRename", {{"setID", index_}, {"renameType", 4}});
}

combinationCostView::combinationCostView() : touchBaseView("combinationCostView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_676"));
    single_.setVisible(false);
    use_.setTitle(i18n("common_text_204"));
    use_.onClick([this] { onClickUse(); });
    child<engine::Button>("Button_edit").onClick([this] {
        VeskDPlaySound();
        closePanel();
        VeskDOpenPanel("combinationView", {{"index", set_}});
    });
}

void combinationCostView::open(const engine::Value& record) { initData(record.value("index", int64_t{1})); }

void combinationCostView::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { initData(set_); });
}

void combinationCostView::initData(int64_t setID) {
    const auto& combinations = VeskDGetCtrl<combinationCtrl>();
    set_ = setID;
    tip_.setText(i18n("privilege_text_106", {{"name", combinations.getSetName(combinationCtrl::COMBINATION, setID)}}));
    rows_.removeChildren();
    const bool saved = combinations.getCombinationData(setID).has_value();
    bool payable = saved;
    for (const combinationCtrl::Price& cost : combinations.getUseCost(setID)) {
        payable &= cost.missing() == 0 || cost.id == gIDDef::MITHRIL;  // gold replaces missing mithril
        const auto row = makeRow(cost);
        row->setPosition({0, -single_.size().h * float(rows_.children().size() + 1)});
        rows_.add(row);
    }
    free_.setVisible(rows_.children().empty());
    free_.setText(i18n(saved ? "combination_text_free" : "combination_text_unsaved"));
    use_.setEnabled(payable);
    use_.setBright(payable);
}

/// Leads to more of what is missing.
static void onClickJump(const combinationCtrl::Price& cost) {
    VeskDPlaySound();
    if (cost.id == gIDDef::GOLD) {
        VeskDOpenPanel("rechargeView");
        paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD09);
    } else {
        VeskDOpenPanel("resourceBuyView",
                       {{"missing", engine::Value::list({{{"resid", cost.id}, {"rescount", cost.count}, {"curcount", cost.held}}})}});
    }
}

engine::Ref<engine::Node> combinationCostView::makeRow(const combinationCtrl::Price& cost) const {
    constexpr engine::Colour quiet = engine::Colour::hex(0xc8c8c8), missing = engine::Colour::hex(0xfe2e2e);
    const bool enough = cost.missing() == 0;
    const engine::Ref<engine::Node> row = single_.clone();
    row->setVisible(true);
    engine::part<engine::Image>(*row, "Image_icon").setFrame(publicRead::getIcon(cost.id));
    engine::part<engine::Image>(*row, "Image_state").setFrame(enough ? "icon_yes" : "icon_no");
    engine::part<engine::Text>(*row, "Text_des")
        .setMarkup(i18n_html(
            "common_text_1641",
            {{"total", formatnumberthousands(cost.count), {.colour = enough ? quiet : missing}}, {"cur", formatnumberthousands(cost.held)}},
            {.colour = quiet}));
    auto& getMore = engine::part<engine::Button>(*row, "Button_jump");
    getMore.setVisible(!enough);
    getMore.setTitle(i18n("Secret_explore_text_14"));
    getMore.onClick([cost] { onClickJump(cost); });
    return row;
}

bool combinationCostView::checkSetUnLock() const {
    const auto sets = VeskDGetCtrl<combinationCtrl>().getCombinationData(set_);
    return sets && allUnlocked(*sets, combinationCtrl::EQUIPMENT);
}

/// Offers gold for missing mithril; the combination is put on when the player has agreed.
bool combinationCostView::checkEnough() {
    for (const combinationCtrl::Price& cost : VeskDGetCtrl<combinationCtrl>().getUseCost(set_)) {
        const int64_t missing = cost.missing();
        if (missing == 0) continue;
        if (cost.id != gIDDef::MITHRIL) return false;
        const int64_t gold = serviceFunctions::resConvertToGold(cost.id, missing);
        offerTopUp({gold, {{cost.id, missing}}}, RESBUYVIEW_TYPE::WAR_GEM_REPLACE,
                   [view = engine::WeakRef<combinationCostView>(this), set = set_, gold] {
                       VeskDGetCtrl<combinationCtrl>().reqCombinationUse(set, gold);
                       if (view.get()) view.get()->closePanel();
                   });
        return false;
    }
    return true;
}

void combinationCostView::onClickUse() {
    VeskDPlaySound();
    if (!checkSetUnLock() || !checkEnough()) return;
    VeskDGetCtrl<combinationCtrl>().reqCombinationUse(set_);
    closePanel();
}
