#include "ui/dialogs/buildCreateResBuy.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/prices.h"
#include "base/records/city.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "state/items/possessions.h"
#include "ui/costs.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/buildCreateResBuySingle.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(buildCreateResBuy)

namespace {
struct Wording {
    int kind;
    std::string_view text, button;
};
constexpr Wording wordings[] = {
    {RESBUYVIEW_TYPE::BUILD, "common_text_756", "common_text_042"},
    {RESBUYVIEW_TYPE::UPGRADE, "common_text_757", "common_text_055"},
    {RESBUYVIEW_TYPE::TRAIN_ARMY, "common_text_758", "common_text_061"},
    {RESBUYVIEW_TYPE::TRAIN_TRAP, "common_text_759", "common_text_042"},
    {RESBUYVIEW_TYPE::HEAL_ARMY, "common_text_760", "common_text_065"},
    {RESBUYVIEW_TYPE::STUDY_SCIENCE, "common_text_761", "common_text_062"},
    {RESBUYVIEW_TYPE::EQUIP_BAPTIZE, "common_text_1365", "common_text_1341"},
    {RESBUYVIEW_TYPE::EQUIP_INTENSIFY, "common_text_1364", "common_text_1340"},
    {RESBUYVIEW_TYPE::PROMOTE_ARMY, "arms_promotion_text_05", "arms_promotion_btn_01"},
    {RESBUYVIEW_TYPE::UPGRADE_STAR, "Glory_text_21", "Glory_text_10"},
    {RESBUYVIEW_TYPE::WARFRAME_FORG, "common_text_topUpGold", "common_text_1339"},
    {RESBUYVIEW_TYPE::BUILD_STATUE_BRAVE, "Soldiers_armor_text_66", "ice_carnival_text03"},
    {RESBUYVIEW_TYPE::WAR_GEM_REPLACE, "common_text_4625", "common_text_1417"},
};
}  // namespace

MissingCosts WholeCosts::missing() const {
    MissingCosts missing{.resToGold = others.resToGold};
    for (const auto& [resid, count] : resources)
        if (const int64_t lack = count - ownCount(resid); lack > 0) {
            missing.retCostRes.push_back({resid, lack});
            missing.resToGold += serviceFunctions::resConvertToGold(resid, lack);
        }
    missing.retCostRes.insert(missing.retCostRes.end(), others.retCostRes.begin(), others.retCostRes.end());
    return missing;
}

std::string withPriceOfMissing(std::string question, int64_t goldForMissing) {
    if (goldForMissing <= 0) return question;
    return std::move(question) + "\n" + i18n("common_text_missingInPrice", {{"gold", formatnumberthousands(goldForMissing)}});
}

buildCreateResBuy::buildCreateResBuy() : touchBaseView("buildCreateResBuy") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_762"));
    standAdviserBehind(child("Node_girl"));
    button_.getBtnInstance().onClick([this] { pay(); });
    onPress(items_, [this] {
        const auto resources = lacking();
        if (resources.empty()) return;
        const auto shop = engine::create<resourceBuyView>();
        shop->initData(resources.front().resid, resources);
        shop->show();
    });
}

void buildCreateResBuy::open(const engine::Value& record) {
    const int kind = record.value("kind", RESBUYVIEW_TYPE::UPGRADE);
    if (!std::ranges::count(wordings, kind, &Wording::kind)) return refuseRecord("no kind " + std::to_string(kind));
    WholeCosts example;
    for (const auto& [id, lack] : {ItemStack{gIDDef::FOOD, 125000}, ItemStack{gIDDef::WOOD, 98000}, ItemStack{gIDDef::IRON, 4200}})
        example.resources.push_back({id, ownCount(id) + lack});
    initData(example, kind);
}

void buildCreateResBuy::initData(const WholeCosts& costs, int kind) {
    costs_ = costs;
    const Wording& wording = *std::ranges::find(wordings, kind, &Wording::kind);
    description_.setText(i18n(wording.text));
    button_.initData({.title = i18n(wording.button), .gold = 0});
    showMissing();
}

void buildCreateResBuy::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { showMissing(); });
}

void buildCreateResBuy::showMissing() {
    const MissingCosts missing = costs_.missing();
    if (missing.retCostRes.empty()) return closePanel();
    price_ = missing.resToGold;
    button_.showPrice(price_);
    constexpr float aside = 134;  // the two stand side by side
    items_.setVisible(!lacking().empty());
    button_.node().setPosition({middle_ + (items_.visible() ? VeskDFSign(aside) : 0), button_.node().position().y});
    cells_.removeChildren();
    for (const ItemStack& cost : missing.retCostRes) {
        auto& cell = cells_.add(engine::create<buildCreateResBuySingle>());
        cell.node().setAnchor({0.5f, 0.5f});
        cell.initData(cost, true);
    }
    VeskDautoSortPos(cells_, 5, GridAlign::Centred, engine::Size{90, 76}, !VeskDFIsRA());
}

std::vector<resourceBuyView::ResNeed> buildCreateResBuy::lacking() const {
    auto needs = costs_.resources;
    std::erase_if(needs, [](const auto& need) { return ownCount(need.resid) >= need.rescount; });
    return needs;
}

void buildCreateResBuy::onlyAt(std::function<WholeCosts()> costs) {
    closeWithPrice(*this, [this, costs = std::move(costs)] { return costs().missing().resToGold <= costs_.missing().resToGold; });
}

void buildCreateResBuy::pay() {
    VeskDPlaySound();
    if (closesAsEnded() || !VeskDEnoughGold(price_)) return;
    paid_();
    closePanel();
}

buildCreateResBuy& offerTopUp(const WholeCosts& costs, int kind, engine::Fn<> paid) {
    auto dialog = engine::create<buildCreateResBuy>();
    dialog->initData(costs, kind);
    dialog->setBuyResCallBack(std::move(paid));
    dialog->show();
    return *dialog;
}
