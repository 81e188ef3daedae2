#include "screens/purchases/rechargeView.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/itemStack.h"
#include "base/records/storePurchases.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "engine/widget/widgets.h"
#include "state/descriptions/publicRead.h"
#include "state/items/itemLogic.h"
#include "state/purchases/rechargeTables.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(rechargeView)

namespace {
struct Pack {
    int64_t rid = 0;
    ItemStack goods;                // by which it is compared with others
    std::vector<ItemStack> things;  // all of it, unless it is gold
    double dollars = 0;
    int place = 0;  // among the packs, the smallest first
    int more = 0;   // per cent for the same money than in the smallest
};

bool isOfUse(const PaymentBullet& offer) { return offer.goods.empty() || itemLogic::getUselessReason(offer.goods.front().first).empty(); }

std::vector<Pack> packsForSale() {
    std::vector<Pack> packs;
    for (const PaymentBullet& offer : recharge_client_config().rows()) {
        const StoreProduct* product = recharge_products().find(offer.pid);
        if (!product || !paymentManager::judgeGiftExclusive(offer.rid) || !isOfUse(offer)) continue;
        std::vector<ItemStack> things;
        for (const auto& [id, count] : offer.goods) things.push_back({id, count});
        if (offer.isActive == gBuyType::RECHARGE) packs.push_back({offer.rid, {gIDDef::GOLD, offer.gold}, {}, product->dollars()});
        else if (!things.empty()) packs.push_back({offer.rid, things.front(), things, product->dollars()});
    }
    std::ranges::sort(packs, {}, [](const Pack& pack) { return std::pair(pack.goods.id, pack.goods.count); });
    for (Pack& pack : packs) {
        const Pack& least = *std::ranges::find(packs, pack.goods.id, [](const Pack& each) { return each.goods.id; });
        pack.place = int(&pack - &least) + 1;
        pack.more = int(std::lround((double(pack.goods.count) / pack.dollars / (double(least.goods.count) / least.dollars) - 1) * 100));
    }
    return packs;
}

void buy(int64_t rid, bool isGold) {
    VeskDPlaySound();
    advertiseCollect::TriggerEvent(gSDKDef::TDonEvent::advertise_recharge_btn);
    const auto button = isGold ? paymentManager::BuyButton::Gold : paymentManager::BuyButton::Gift;
    paymentManager::QarvoReadyBuy(rid, {.from = gRechargeActiveFromEnum::ROAD07}, button);
    paymentManager::ready2Pay(rid);
}

/// Gold is known to everybody. Whatever else is sold has its name, and tells what it is good for when it is touched.
void fill(engine::Node& screen, engine::Node& cell, const Pack& pack) {
    const bool isGold = pack.things.empty();
    engine::part<engine::Image>(cell, "Image_pack")
        .setFrame(isGold ? "gold_pack_" + std::to_string(std::min(pack.place, 6)) : "gold_ground");
    engine::part(cell, "Node_gold").setVisible(isGold);
    engine::part<engine::Text>(cell, "Text_gold").setText(formatnumberthousands(pack.goods.count));
    VeskDToCenter(engine::part(cell, "Node_gold"), 6, VeskDFIsRA());
    engine::part<engine::Text>(cell, "Text_name").setText(isGold ? "" : publicRead::getName(pack.goods.id));
    showRewardTiles(engine::part(cell, "Node_things"), pack.things, {.scale = pack.things.size() > 1 ? 0.8f : 0.95f, .screen = &screen});
    engine::part(cell, "Node_more").setVisible(pack.more > 0);
    engine::part<engine::Text>(cell, "Text_more").setText("+" + std::to_string(pack.more) + "%");
    auto& button = engine::part<engine::Button>(cell, "Button_buy");
    button.setTitle(paymentManager::judgePrice(pack.rid, pack.dollars).text);
    button.onClick([rid = pack.rid, isGold] { buy(rid, isGold); });
}
}  // namespace

rechargeView::rechargeView() : basePanel("rechargeView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_rechargeView"));
    auto& own = widget<commonGoldTop>("CCS_commonGoldTop_gold");
    own.closeTouch();
    for (const char* plus : {"Image_btn", "sptite_btn"}) engine::part(own.node(), plus).setVisible(false);
    engine::Node& single = child("Node_single");
    single.setVisible(false);
    packs_.setSingleCreate([&single] { return shownCopy(single); });
    showPacks();
}

void rechargeView::showPacks() {
    const std::vector<Pack> packs = packsForSale();
    packs_.updateScrollView(child("Node_single").size(), packs, [this](engine::Node& cell, const Pack& pack) { fill(node(), cell, pack); },
                            {.widthNum = 2});
    for (const int64_t wanted : wanted_)
        if (const auto found = std::ranges::find(packs, wanted, &Pack::rid); found != packs.end())
            return packs_.jumpIndexToCenter(int(found - packs.begin()));
}

void rechargeView::open(const engine::Value& record) {
    if (!record["gift"].isNothing()) jumpToLimitNode(record.value("category", 0), record.value("gift", int64_t{0}));
}

void rechargeView::jumpToLimitNodeByList(int, std::vector<int64_t> ids) {
    wanted_ = std::move(ids);
    showPacks();
}

void rechargeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_STORE_PRICES>(this, [this](auto&) { showPacks(); });
}
