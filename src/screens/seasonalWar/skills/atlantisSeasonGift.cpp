#include "screens/seasonalWar/skills/atlantisSeasonGift.h"

#include "base/constants/gameIDDef.h"
#include "base/constants/rechargeDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/scene/part.h"
#include "screens/seasonalWar/skills/atlantisSkillSingle.h"
#include "screens/seasonalWar/skills/skillLooks.h"
#include "state/commonCheck.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/press.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/outAppPurchaseButtons.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(atlantisSeasonGift)

using engine::Text;

static const atlantisActivityRead::SeasonGift& giftOfSeason() { return atlantisActivityRead::getSeasonGift(); }

atlantisSeasonGift::atlantisSeasonGift() : touchBaseView("atlantisSeasonGift") {
    constexpr float giftNodeScale = 0.7f;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("rechare_activename_14361"));
    for (const char* slot : {"CCS_atlantisSkillSingle_1", "CCS_atlantisSkillSingle_2"}) widget<atlantisSkillSingle>(slot).initSeasonGift();
    child<Text>("Text_lock").setText(i18n("atlantiswar_skill_text_011", {{"var", VeskDGetCtrl<atlantisActivityCtrl>().getSeason()}}));
    child<Text>("Text_rewards").setText(i18n("atlantiswar_skill_text_012"));
    showRewards();
    showPrice();
    paymentManager::QarvoOpenGiftUI(giftOfSeason().rechargeID, {.from = gRechargeActiveFromEnum::ROAD36});
    VeskDCreateRechargeGiftNode({giftOfSeason().rechargeID}, child("Node_gift"), {.scale = giftNodeScale});
    if (engine::Timeline* light = layoutRoot()->timeline()) light->play(true);
}

void atlantisSeasonGift::onMessageListener() {
    skillLooks::closeWithLastFight(*this);
    VeskDAddMessage<MESSAGE_ATLANTISWAR_BUYGIFT_SUCCESS>(this, [this](auto&) {
        if (!paymentManager::hasStore()) VeskDShowMsgTip(i18n("purchase_text_given"));
        closePanel();
    });
}

void atlantisSeasonGift::showRewards() {
    constexpr float top = 10;
    std::vector<ItemStack> rewards{{gIDDef::GOLD, giftOfSeason().gold}};
    rewards.insert(rewards.end(), giftOfSeason().rewards.begin(), giftOfSeason().rewards.end());
    engine::Node& place = rewards_.content().add(engine::create<engine::Node>());
    const float height = showRewardTiles(place, rewards, {.pitch = {90, 95}, .scale = 0.85f, .screen = &node()});
    const engine::Size view = rewards_.size(), content{view.w, std::max(view.h, height + top)};
    rewards_.setContentSize(content, engine::ScrollView::Hold::Start);
    place.setPosition({view.w / 2, content.h - top - height / 2});
}

/// Where no store takes money, the realm gives the gift.
void atlantisSeasonGift::showPrice() {
    onPress(buy_, [this] { buy(); });
    if (!paymentManager::hasStore()) {
        buy_.setFrames(buttonFrames::doIt);
        buy_.setTitle(i18n("purchase_text_take"));
        return child("Node_price").setVisible(false);
    }
    const auto& gift = giftOfSeason();
    const std::string nowPrice = paymentManager::judgePrice(gift.rechargeID, gift.price).text;
    const std::string oriPrice =
        paymentManager::calculateDiscount(gift.rechargeID, nowPrice, gift.originalPrice / gift.price, gift.originalPrice);
    engine::part<Text>(buy_, "Text_price").setText(nowPrice);
    auto& former = engine::part<Text>(buy_, "Text_oriPrice");
    former.setText(oriPrice);
    engine::Node& strike = engine::part(buy_, "Panel_strike");
    strike.setSize({former.drawnSize().w + 8, strike.size().h});
    if (!commonCheck::isOn("OUTAPPPURCHASE")) return;
    buy_.setVisible(false);
    purchase_ = engine::create<outAppPurchaseButtons>();
    child("Node_buy").add(purchase_);
    purchase_->initData({.rid = gift.rechargeID,
                         .nowPrice = nowPrice,
                         .oriPrice = oriPrice,
                         .handlePurchaseBack = [this] { closePanel(); },
                         .handleBuyClick = [this] { buy(); },
                         .fromCenter = gRechargeActiveFromEnum::ROAD36});
}

void atlantisSeasonGift::buy() {
    const int64_t rid = giftOfSeason().rechargeID;
    if (paymentManager::hasStore()) {
        paymentManager::normalGiftBuyClassify(rid);
    } else {
        VeskDShowLoading(&node());
        VeskDGetCtrl<atlantisActivityCtrl>().reqBuySkillGift(rid);
    }
    paymentManager::QarvoReadyBuy(rid, {.from = gRechargeActiveFromEnum::ROAD36});
}
