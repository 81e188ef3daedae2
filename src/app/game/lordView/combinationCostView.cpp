#include "app/game/lordView/combinationCostView.h"

#include "app/common/helpers/panels.h"
#include "app/common/helpers/press.h"
#include "app/common/helpers/sound.h"
#include "app/common/helpers/uiManager.h"
#include "app/common/phone/paymentManager.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/rechargeDef.h"
#include "app/constdef/wholeDefineInterface.h"
#include "app/game/buildPanels/buildCreateResBuy.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/lordView/combinationView.h"
#include "app/game/viewClass.h"
#include "app/records/city.h"
#include "app/text/format.h"
#include "app/text/i18n.h"
#include "app/text/richText.h"
#include "engine/scene/part.h"
#include "state/texts/publicRead.h"

REGISTER_VIEW(combinationCostView)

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
    setUsable(use_, payable);
}

/// Leads to more of what is missing.
static void onClickJump(const combinationCtrl::Price& cost) {
    VeskDPlaySound();
    if (cost.id == gIDDef::GOLD) {
        VeskDOpenPanel("rechargeView");
        paymentManager::openRechargeView(gRechargeActiveFromEnum::ROAD09);
    } else {
        VeskDOpenPanel("resourceBuyView",
                       {{"resid", cost.id}, {"missing", engine::Value::list({{{"resid", cost.id}, {"rescount", cost.count}}})}});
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
        .setMarkup(i18n_html("common_text_1641", {{"total", cost.count, {.colour = enough ? quiet : missing}}, {"cur", cost.held}},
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

/// Offers what the bag has of missing mithril, else gold; the combination is put on when the player has agreed.
bool combinationCostView::checkEnough() {
    for (const combinationCtrl::Price& cost : VeskDGetCtrl<combinationCtrl>().getUseCost(set_)) {
        const int64_t missing = cost.missing();
        if (missing == 0) continue;
        if (cost.id != gIDDef::MITHRIL) return false;
        if (uiManager::offerQuickAdd({{cost.id, missing}})) return false;
        const WholeCosts costs{.resources = {{cost.id, cost.count}}};
        offerTopUp(costs, RESBUYVIEW_TYPE::WAR_GEM_REPLACE, [view = engine::WeakRef<combinationCostView>(this), set = set_, costs] {
            VeskDGetCtrl<combinationCtrl>().reqCombinationUse(set, costs.missing().resToGold);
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
