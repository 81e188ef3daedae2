#include "screens/league/pyramidBattleStoreView.h"

#include "base/constants/activityDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/activities.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/items/shops/shopSingleBuy.h"
#include "screens/league/leagueEntry.h"
#include "screens/league/pyramidBattleScorePopView.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/league/pyramidwarShopCtrl.h"
#include "ui/itemUse.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/itemTips.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(pyramidBattleStoreView)

using engine::part;
using engine::Text;

namespace {
const pyramidwarShopCtrl& leagueShop() { return VeskDGetCtrl<pyramidwarShopCtrl>(); }

struct SeasonShop {
    const char *description, *icon;
    ItemId currency;
};
const SeasonShop& shopOf(int seasonType) {
    static const SeasonShop regular{"allianceWar_regularSeason_desc", "icon_regularSeason_point.png", gIDDef::PYRAMID_REGULAR_SCORE},
        peak{"allianceWar_peakSeason_desc", "icon_peakSeason_point.png", gIDDef::PYRAMID_PEAK_SCORE};
    return seasonType == gSeasonType::PINNACLE_SEASON ? peak : regular;
}
}  // namespace

pyramidBattleStoreView::pyramidBattleStoreView()
    : basePanel("pyramidBattleStoreView"),
      tabs_(widget<commonTabBtn>("Top_CCS_commonTabBtn_tab")),
      list_(child<engine::VirtualList>("Top_Size_scrollTask")) {
    isHideCurrentSceneView = true;
    template_.setVisible(false);
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .measure = [this](int) { return template_.size(); },
                     .make = [this](int) { return makeRow(); },
                     .fill = [this](engine::Node& node, int index) { fillRow(node, rows_[size_t(index)]); }});
    initControls();
}

void pyramidBattleStoreView::initControls() {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_event").setTitle(i18n("allianceWar_shop_title02"));
    constexpr engine::Size textBox{600, 60};
    for (const char* text : {"Text_ins", "Text_diff"}) VeskDSetTextWidthHeight(child<Text>(text), textBox);
    onPress(child<engine::Button>("btnHelpTip"), [this] { buttonHelpCallBack(); });

    auto& reset = VeskDCreateTimerLabel(child<Text>("Text_reset"));
    reset.setTimeLast([](const std::string& time, double) { return i18n("allianceWar_point_reset_name", {{"time", time}}); });
    reset.beginTimeNode([] { return double(leagueShop().getRemainTime()); });  // with a month it begins anew

    tabs_.initView(
        {.defaultClick = 1,
         .tabsetArray = {
             {.title = i18n("allianceWar_regularSeason_title"), .handle = [this](int, auto&) { choose(gSeasonType::REGULAR_SEASON); }},
             {.title = i18n("allianceWar_peakSeason_title"), .handle = [this](int, auto&) { choose(gSeasonType::PINNACLE_SEASON); }}}});
    updateBadges();
}

void pyramidBattleStoreView::onMessageListener() {
    VeskDAddMessage<MESSAGE_PYRAMID_SHOP_EXCHANGE_REFRESH>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        VeskDShowMsgTip(i18n("allianceWar_exchange_success_tips"));
        initData();
    });
    VeskDAddMessage<MESSAGE_PYRAMID_SHOP_NOTICE_REFRESH>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        initScroll(seasonType_);
    });
    VeskDAddMessage<MESSAGE_PYRAMID_SHOP_COMMON_REFRESH>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        initData();
    });
    VeskDAddMessage<MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH>(this, [this](auto&) { updateBadges(); });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto&) { initScroll(seasonType_); });  // a switch goes back
}

void pyramidBattleStoreView::choose(int seasonType) {
    seasonType_ = seasonType;
    const SeasonShop& shop = shopOf(seasonType);
    child<Text>("Text_diff").setText(i18n(shop.description));
    child<engine::Image>("icon_activity_gold_gift2_215").setFrame(shop.icon);
    initData();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

void pyramidBattleStoreView::initData() {
    const bool isPeak = seasonType_ == gSeasonType::PINNACLE_SEASON;
    child<Text>("Text_ins").setText(leagueEntry::monthlyPoints(seasonType_));
    child<Text>("Text_item").setText(formatnumberthousands(isPeak ? leagueShop().getPeakScore() : leagueShop().getRegularScore()));
    initScroll(seasonType_);
    updateBadges();
}

void pyramidBattleStoreView::updateBadges() {
    const auto waiting = leagueShop().getReceiveStatusAndNum(gActivityCenterUIEnum::PYRAMID_BATTLE);
    tabs_.setBigRedPointCount(1, waiting.regular);
    tabs_.setBigRedPointCount(2, waiting.peak);
}

// --- The offers

void pyramidBattleStoreView::initScroll(int seasonType) {
    const auto offers = allianceWarltCtrl::getShopItemInfo(seasonType);
    if (offers.empty()) return;
    balance_ = seasonType == gSeasonType::PINNACLE_SEASON ? leagueShop().getPeakScore() : leagueShop().getRegularScore();
    rows_.clear();
    for (const auto& offer : offers)
        rows_.push_back({.offer = offer,
                         .left = offer.limit - leagueShop().getExchangedTimes(seasonType, offer.shopId),
                         .isWanted = leagueShop().getNoticeByShopId(offer.shopId)});
    list_.refresh();
}

engine::Ref<engine::Node> pyramidBattleStoreView::makeRow() {
    const auto node = template_.clone();
    node->setVisible(true);
    const auto shown = [this, row = node.operator->()]() -> const Row& { return rows_[size_t(row->tag)]; };
    auto& item = part<engine::Button>(*node, "Button_to");
    engine::setTouch(item, engine::Touch::Pass);
    engine::observeTouch(item, [shown, &item](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Moved) return;
        if (phase != engine::Phase::Began) return VeskDCloseCommonTips();
        VeskDPlaySound();
        VeskDShowCommonTips(item, shown().offer.item.id);
    });
    onPress(part<engine::Button>(*node, "Button_exchange"), [this, shown] { exchange(shown()); });
    part<engine::CheckBox>(*node, "CheckBox_notify").onChange([this, shown](bool on) {
        VeskDPlaySound();
        VeskDShowLoading(&this->node());
        VeskDGetCtrl<pyramidwarShopCtrl>().reqSetNotice(shown().offer.shopId, on);
    });
    return node;
}

void pyramidBattleStoreView::fillRow(engine::Node& node, const Row& row) const {
    const auto& [seasonType, shopId, item, limit, point] = row.offer;
    const bool isAffordable = point <= balance_, mayHave = row.left > 0 && itemLogic::getUselessReason(item.id).empty();
    node.name = "offer_" + std::to_string(shopId);
    part<engine::Image>(node, "Image_itemBg").setFrame(publicRead::getBg(item.id));
    part<engine::Image>(node, "Image_item").setFrame(publicRead::getIcon(item.id));
    part<Text>(node, "Text_item_name").setText(publicRead::getName(item.id));
    part<Text>(node, "Text_figure").setText(itemDesRead::getNumByID(item.id));
    part<Text>(node, "Text_num").setText(formatnumberthousands(item.count));
    part<Text>(node, "Text_limit").setText(i18n("pray_text_13", {{"left", row.left}, {"total", limit}}));
    part<engine::Image>(node, "icon_building_gold_speedup_17").setFrame(shopOf(seasonType).icon);
    part<Text>(node, "Text_cost").setText(formatnumberthousands(point));
    part<Text>(node, "Text_cost").setColour(isAffordable ? COLOR3::YELLOW : COLOR3::RED);
    part<Text>(node, "Text_warn").setText(i18n("exchange_btn_01"));
    part<engine::Button>(node, "Button_exchange").setBright(mayHave);
    part<engine::CheckBox>(node, "CheckBox_notify").setChecked(row.isWanted);
    part(node, "icon_liaotian_red_265").setVisible(row.isWanted && isAffordable && mayHave);
}

void pyramidBattleStoreView::exchange(const Row& row) {
    const auto& offer = row.offer;
    if (balance_ < offer.point) return itemLogic::tellMissing(offer.item.id, i18n("tips_exchange_point_noEnough"));
    if (row.left <= 0) return VeskDShowMsgTip(i18n("tips_exchange_num_limit"));
    const auto dialog = engine::create<shopSingleBuy>();
    dialog->initExchangeData({.targetID = offer.item.id,
                              .exchangeID = shopOf(seasonType_).currency,
                              .singCount = offer.point,
                              .curNum = std::min(double(row.left), double(balance_) / double(offer.point)),
                              .singleGet = offer.item.count});
    dialog->setExchangeHandler([screen = engine::WeakRef(this), shopId = offer.shopId](int64_t count) {
        if (const engine::Ref<pyramidBattleStoreView> open = screen.get()) VeskDShowLoading(&open->node());
        VeskDGetCtrl<pyramidwarShopCtrl>().reqShopBuy(shopId, int(count));
    });
    dialog->show();
}

void pyramidBattleStoreView::buttonHelpCallBack() {
    const auto sources = engine::create<pyramidBattleScorePopView>();
    sources->initData(seasonType_);
    sources->show();
}
