/*
 * Asks the player whether to put on a saved combination and settles the mithril it costs. initData
 * reads name, gem set and cost from combinationCtrl and keeps the number in set_, with which later
 * taps read cost and sets anew. A tap on use passes allUnlocked and checkEnough before the request
 * goes out. When mithril is missing, checkEnough hands over to an offer from the bag or for gold,
 * and the gold offer sends the request itself.
 */
#include "screens/player/combinationCostView.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/city.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/scene/part.h"
#include "screens/player/combinationView.h"
#include "state/warGems/warGemCtrl.h"
#include "ui/dialogs/buildCreateResBuy.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(combinationCostView)

combinationCostView::combinationCostView() : touchBaseView("combinationCostView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_676"));
    use_.setTitle(i18n("common_text_204"));
    auto& getMore = engine::part<engine::Button>(cost_, "Button_jump");
    getMore.setTitle(i18n("Secret_explore_text_14"));
    // set_ gets its number in initData, after this handler is made, so the cost is asked for at
    // the tap.
    getMore.onClick([this] {
        VeskDPlaySound();
        const int64_t needed = VeskDGetCtrl<combinationCtrl>().getUseCost(set_).count;
        VeskDOpenPanel("resourceBuyView", {{"resid", gIDDef::MITHRIL},
                                           {"missing", engine::Value::list({{{"resid", gIDDef::MITHRIL}, {"rescount", needed}}})}});
    });
    use_.onClick([this] { onClickUse(); });
    child<engine::Button>("Button_edit").onClick([this] {
        VeskDPlaySound();
        closePanel();
        VeskDOpenPanel("combinationView", {{"index", set_}});
    });
}

void combinationCostView::open(const engine::Value& record) { initData(record.value("index", int64_t{1})); }

void combinationCostView::onMessageListener() {
    // Mithril gained or spent meanwhile changes the tick, the colours and the button for more, so
    // everything is read again for the same set.
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { initData(set_); });
}

void combinationCostView::initData(int64_t setID) {
    const auto& combinations = VeskDGetCtrl<combinationCtrl>();
    set_ = setID;
    const auto sets = combinations.getCombinationData(setID);
    const bool isSaved = sets.has_value();
    showQuestion(combinations.getSetName(combinationCtrl::COMBINATION, setID), isSaved ? sets->warGemSetId : 0);
    const combinationCtrl::Mithril cost = combinations.getUseCost(setID);
    cost_.setVisible(cost.count > 0);
    showCost(cost);
    free_.setVisible(cost.count == 0);
    constexpr float aLine = 52, aRow = 100;
    engine::Node& well = child("Image_well");
    // The well holds either the cost row, 100 high, or one line of text, 52 high, which says that
    // the use is free or that nothing is saved here yet.
    well.setSize({well.size().w, cost.count > 0 ? aRow : aLine});
    free_.setText(i18n(isSaved ? "combination_text_free" : "combination_text_unsaved"));
    setUsable(use_, isSaved);  // gold replaces missing mithril
}

/// Who would have fewer war gems in use reads so.
void combinationCostView::showQuestion(const std::string& name, int64_t gemPanel) {
    const auto& gems = VeskDGetCtrl<warGemCtrl>();
    const size_t now = gems.getGemPanel(gems.getActPanelId()).size();
    // Without a war gem set the gems stay as they are, so then equals now and the plain question
    // is asked. With 12 gems now and 9 after, the warning appears instead.
    const size_t then = gemPanel > 0 ? gems.getInActGemPanelAfterAct(gemPanel).size() : now;
    tip_.setText(i18n(then < now ? "combination_text_fewerGems" : "privilege_text_106", {{"name", name}, {"then", then}, {"now", now}}));
}

void combinationCostView::showCost(const combinationCtrl::Mithril& cost) {
    const bool enough = cost.missing() == 0;
    engine::part<engine::Image>(cost_, "Image_state").setFrame(enough ? "icon_yes" : "icon_no");
    engine::part<engine::Text>(cost_, "Text_des")
        .setMarkup(i18n_html("common_text_1641",
                             {{"total", cost.count, {.colour = enough ? colours::quiet : colours::missing}}, {"cur", cost.held}},
                             {.colour = colours::quiet}));
    engine::part(cost_, "Button_jump").setVisible(!enough);
}

/// Offers what the bag has of missing mithril, else gold; the combination is put on when the player has agreed.
bool combinationCostView::checkEnough() {
    const combinationCtrl::Mithril cost = VeskDGetCtrl<combinationCtrl>().getUseCost(set_);
    if (cost.missing() == 0) return true;
    // The bag comes first. Once that offer is made this tap ends here, and the player taps use
    // again after adding the mithril.
    if (uiManager::offerQuickAdd({{gIDDef::MITHRIL, cost.missing()}})) return false;
    const WholeCosts costs{.resources = {{gIDDef::MITHRIL, cost.count}}};
    // The answer comes later, when this view may be gone: set and costs are copied and the view is
    // held weakly. The request then still goes out, and just the closing is left out.
    offerTopUp(costs, RESBUYVIEW_TYPE::WAR_GEM_REPLACE, [view = engine::WeakRef<combinationCostView>(this), set = set_, costs] {
        VeskDGetCtrl<combinationCtrl>().reqCombinationUse(set, costs.missing().resToGold);
        if (view.get()) view.get()->closePanel();
    });
    // The gold offer sends its own request; true would make onClickUse send another one without
    // gold.
    return false;
}

void combinationCostView::onClickUse() {
    VeskDPlaySound();
    const auto sets = VeskDGetCtrl<combinationCtrl>().getCombinationData(set_);
    if (!sets) return;
    // A combination with a war gem set is checked by that set alone, any other by all its sets.
    const Combination needed = sets->warGemSetId > 0 ? Combination{.warGemSetId = sets->warGemSetId} : *sets;
    if (!allUnlocked(needed) || !checkEnough()) return;
    VeskDGetCtrl<combinationCtrl>().reqCombinationUse(set_);
    closePanel();
}
