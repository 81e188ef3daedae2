/*
 * Loads several resources into one shared capacity and sends them to an ally. initView builds a
 * locked row for each resource and asks about the receiver; the answers come as messages, and
 * showReceiver unlocks what his castle's level permits. Slider changes go through
 * singleSliderChange, which shares out the remaining weight again, while a timer keeps the rows in
 * step with the player's stock. The button leads through deal, which may ask about the receiver's
 * allowance, to dispatch, which checks the war rules and passes on the order. A second panel
 * serves players without an alliance.
 */
#include "screens/trade/marketView.h"

#include <cmath>

#include "base/constants/mapDef.h"
#include "base/records/player.h"
#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/trade/marketResSingle.h"
#include "screens/worldMap/worldMapFunction.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/memberMgr.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/resDesRead.h"
#include "state/player/lordInfoCtrl.h"
#include "state/remains/remainsWarUtil.h"
#include "state/trade/resourceAid.h"
#include "state/wars/conquestWarCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(marketView)
REGISTER_VIEW(marketNoAlliance)

static constexpr int aid = worldMapDefine::worldMapTipButtonType_ziyuanYuanzhu;

/// What stands for a resource among the player's own, and among what the ally gets.
static std::string ownItem(ItemId resource) { return "Node_own_" + std::to_string(resource); }
static std::string hisItem(ItemId resource) { return "Node_get_" + std::to_string(resource); }

/// Copies the pattern for each resource that the player has unlocked, evenly across its panel.
static void furnishItems(engine::Node& pattern, std::string (*nameOf)(ItemId resource)) {
    constexpr float start = 12, across = 616;
    std::vector<engine::Node*> items;
    for (const TradedResource& traded : tradedResources()) {
        // A true result keeps the resource, whatever the name suggests. initView filters in the
        // same way, so that each row finds its two nodes by name.
        if (!VeskDResIsLock(traded.id)) continue;
        items.push_back(&pattern.parent()->add(pattern.clone()));
        items.back()->name = nameOf(traded.id);
        engine::part<engine::Image>(*items.back(), "Image_res").setFrame(resDesRead::getMIcon(traded.id));
    }
    VeskDAlignHNodesOnCenterX(items, start, across, VeskDFIsRA());
    // This comes last, since the copies are made from the pattern and added to its parent.
    pattern.remove();
}

marketView::marketView() : basePanel("marketView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_221"));
    child<engine::Text>("Text_loadTitle").setText(i18n("common_text_324") + ":");
    child<engine::Text>("Text_taxTitle").setText(i18n("bulidDyf_title_1122") + ":");
    deal_.setTitle(i18n("common_text_044"));
    setUsable(deal_, false);
    deal_.onClick([this] { deal(); });
    furnishItems(child("Node_own"), ownItem);
    furnishItems(child("Node_get"), hisItem);
}

/// The example is sent to an ally.
void marketView::open(const engine::Value& record) {
    const auto members = VeskDGetCtrl<memberMgr>().getMemberList();
    Uid first = 0;
    for (const AllianceMember& member : members)
        if (member.card.uid != Realm::seen().uid()) first = member.card.uid;
    // A uid in the record goes before the ally found above; with neither, the uid is 0.
    initView(record.value("uid", first));
}

void marketView::onMessageListener() {
    constexpr float often = 0.15f;
    VeskDAddMessage<MESSAGE_MARKET_GETUSERINFO>(this, [this](auto& answer) {
        // The rows appear even if the answer has no data, but stay locked then, since only
        // showReceiver unlocks them.
        list_.content().setVisible(true);
        if (answer.data) showReceiver(*answer.data);
    });
    // An error empties the allowances, and exceedsAllowance then objects to nothing.
    VeskDAddMessage<MESSAGE_MARKET_REQ_OTHERINFO_BACK>(
        this, [this](auto& answer) { leftCanGetRes_ = answer.err ? std::nullopt : std::optional(answer.leftCanGetRes); });
    VeskDAddMessage<MESSAGE_LORDINFO_ISBETRAYBYUID>(this, [this](auto& answer) { isBetray_ = answer.result; });
    // The allowance is asked for again when the day changes while the panel is open.
    VeskDAddMessage<MESSAGE_MAINSCEN_NEWDAY>(this, [this](auto&) { VeskDGetCtrl<cityCtrl>().sendLeftCanGetResByUid(uid_); });
    VeskDCreateTimerEx(
        id(), [this](float) { refreshHoldings(); }, often);
}

void marketView::initView(Uid uid) {
    uid_ = uid;
    // Rounded to whole per mille: a rate of 0.125 becomes 125 and is shown below as 12.5 per cent.
    tax_ = std::llround(buildLogic::getMarketRate().total * 1000);
    overWeight_ = buildLogic::getMarketWeight().total;
    VeskDAskForPage(list_, [uid] {
        mapCtrl().reqGetCastleMapInfo(uid);
        VeskDGetCtrl<lordInfoCtrl>().checkBetrayByUidReq(uid);
        VeskDGetCtrl<cityCtrl>().sendLeftCanGetResByUid(uid);
    });
    list_.content().setVisible(false);  // his castle decides what he can be sent

    list_.content().removeChildren();
    // rows_ points to the list's children, so it has to be emptied together with them.
    rows_.clear();
    for (const TradedResource& traded : tradedResources()) {
        if (!VeskDResIsLock(traded.id)) continue;
        engine::part<engine::Button>(child(ownItem(traded.id)), "Button_buy").onClick([this, id = traded.id] { buy(id); });
        auto& row = list_.content().add(engine::create<marketResSingle>());
        // Stock is turned into weight before it meets the capacity: 300 units of weight 5 weigh
        // 1500, and with a capacity of 1000 the row's limit is 1000.
        const int64_t most = std::min(VeskDGetCtrl<cityCtrl>().getNormalRes(traded.id) * traded.weight, overWeight_);
        row.initData({traded.id, most, most, traded.weight}, false);
        row.setSliderCallBack([this](bool isReleased) { singleSliderChange(isReleased); });
        rows_.push_back(&row);
    }
    if (!rows_.empty()) rows_.back()->setBottomLineVisible(true);
    placeRows();
    child<engine::Text>("Text_tax").setText(numberText(double(tax_) / 10) + "%");
    refreshHoldings();
    singleSliderChange(false);
}

/// The caravans' road takes the room that a tall screen has below them.
void marketView::placeRows() {
    constexpr float pitch = 85, margins = 20, leastRoad = 220;
    const float rows = pitch * float(rows_.size()), road = list_.size().h - rows - margins;
    const float height = std::max(list_.size().h, rows);
    // Five rows take 425; in a list 700 high that leaves 255 after the margins, enough for the
    // road. At 650 only 205 is left and it is hidden. Without rows it is hidden too.
    road_.setVisible(!rows_.empty() && road >= leastRoad);
    if (road_.visible()) road_.setSize({road_.size().w, road});
    list_.setContentSize({list_.size().w, height});
    // Heights count from the bottom, so the first row gets the highest position: 615 in a content
    // of 700.
    for (size_t place = 0; place < rows_.size(); ++place) rows_[place]->node().setPosition({0, height - pitch * float(place + 1)});
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

void marketView::showReceiver(const CastleInfo& castle) {
    castle_ = castle;
    child<engine::Text>("Text_name").setText(castle.nickName);
    const int64_t seconds = mapCtrl().getArmyMoveTime(gMapObjTypeDef::mapObjTypePlayer, aid, {}, {castle.x, castle.y});
    child<engine::Text>("Text_time").setText(VeskDConvertSecondToString(double(seconds)));
    for (marketResSingle* row : rows_) {
        // The search finds an entry for each row, because initView makes the rows from the same
        // tradedResources().
        const auto traded = std::ranges::find(tradedResources(), row->control().resid, &TradedResource::id);
        row->meLock(castle.level < traded->receiver);
    }
    // meLock empties a row without reporting it, so the load, the limits and the button are worked
    // out again here.
    singleSliderChange(false);
}

// --- What the carts load

/// What is spent meanwhile can't be sent any more, what he buys can.
void marketView::refreshHoldings() {
    const auto& city = VeskDGetCtrl<cityCtrl>();
    // Runs with each tick of the timer, so a row whose stock has not changed is passed over. The
    // others report through their callback, which brings the limits of all rows up to date.
    for (marketResSingle* row : rows_) {
        const auto& [resid, max, canMax, perWeight] = row->control();
        engine::part<engine::Text>(child(ownItem(resid)), "Text_count")
            .setText(VeskDConvertNumberWithUnit(double(city.getNormalRes(resid))));
        const int64_t held = std::min(city.getNormalRes(resid) * perWeight, overWeight_);
        if (held == max && canMax <= max) continue;
        if (held > max) {
            row->raiseMax(held);
            continue;
        }
        // The new maximum goes in first, because correctSlider measures against it. The percentage
        // is kept where the limit allows, so the load shrinks with the stock: 500 of 1000 becomes
        // 400 of 800.
        row->setMax(held);
        row->correctSlider();
    }
}

void marketView::singleSliderChange(bool isReleased) {
    int64_t left = overWeight_;
    // The sum over all rows must be complete before any limit is set, since each limit depends on
    // what is left.
    for (const marketResSingle* row : rows_) left -= row->getFinalWeight();
    for (marketResSingle* row : rows_) {
        // A row may keep its own load and add what is free. With a capacity of 1000 and loads of
        // 600 and 300, 100 is left, so the limits are 700 and 400, unless a row's own maximum is
        // lower.
        row->setCanMax(std::min(row->getFinalWeight() + left, row->control().max));
        engine::part<engine::Text>(child(hisItem(row->control().resid)), "Text_count")
            .setText(formatnumberthousands(afterTax(int64_t(row->getFinalCount()), tax_)));
    }
    showLoad(overWeight_ - left, isReleased && left == 0);
    // The test is for whole units, so a load lighter than one unit leaves the button off.
    setUsable(deal_, !chosen().empty());
}

void marketView::showLoad(int64_t load, bool pulses) {
    using namespace engine;
    load_.setText(formatnumberthousands(load) + "/" + formatnumberthousands(overWeight_));
    if (!pulses) return;
    // A pulse that still runs is stopped first, so that two don't work on the same text. Both
    // parts of the new one end at scale 1 and in the colour stored when the panel was made, even
    // if the old one broke off halfway.
    load_.stopActions();
    load_.run(together(
        {sequence({scaleTo(0.2f, 1.2f), scaleTo(0.2f, 1)}), sequence({tintTo(0.2f, colours::cardMissing), tintTo(0.2f, loadColour_)})}));
}

void marketView::buy(ItemId resource) {
    static const std::map<ItemId, int> sounds = {
        {gIDDef::WOOD, 28}, {gIDDef::FOOD, 24}, {gIDDef::IRON, 26}, {gIDDef::MITHRIL, 27}, {gIDDef::CRYSTAL, 23}};
    // at() throws for a resource without an entry, so each one that gets a buy button needs its
    // sound in the map.
    VeskDPlaySound("uicontrol", sounds.at(resource));
    const auto shop = engine::create<resourceBuyView>();
    shop->initData(resource);
    shop->show();
}

// --- Sending them

std::vector<ItemStack> marketView::chosen() const {
    std::vector<ItemStack> resources;
    // Weight is cut down to whole units: 1003 at 5 a unit gives 200. Rows that come to 0 are left
    // out.
    for (const marketResSingle* row : rows_)
        if (const int64_t count = int64_t(row->getFinalCount()); count > 0) resources.push_back({row->control().resid, count});
    return resources;
}

bool marketView::exceedsAllowance(const std::vector<ItemStack>& resources) const {
    // The allowance is compared with the amount after tax, not with what is loaded. A resource
    // that has no entry is not limited, and without an answer from the server nothing is.
    return leftCanGetRes_ && std::ranges::any_of(resources, [this](const ItemStack& sent) {
               const auto left = leftCanGetRes_->find(sent.id);
               return left != leftCanGetRes_->end() && left->second < afterTax(sent.count, tax_);
           });
}

void marketView::deal() {
    VeskDPlaySound();
    if (!VeskDEnoughTroops()) return;
    if (!exceedsAllowance(chosen())) return dispatch();
    VeskDShowMsgBox(i18n("common_text_3502"), i18n("common_text_204"), i18n("common_text_185"),
                    [view = engine::WeakRef(this)](int answer, commonPromptBox&) {
                        // The box may outlive the panel, so it holds only a weak reference and
                        // does nothing once the panel is gone.
                        if (const engine::Ref<marketView> open = view.get(); open && answer == MSGBOX_CALLBACK_YES) open->dispatch();
                    });
}

void marketView::dispatch() {
    const bool othersFight = VeskDGetCtrl<conquestWarCtrl>().isConquestWarOpenningAndNotInWar();
    if (othersFight && VeskDGetCtrl<lordInfoCtrl>().getIsTraitor()) return VeskDShowMsgTip(i18n("worldwar_text_06"));
    if (remainsWarUtil::isForbitWarByInBorn()) return VeskDShowMsgTip(i18n("remains_text_142"));
    if (othersFight && isBetray_) return VeskDShowMsgTip(i18n("worldwar_text_02"));
    // The load is read again rather than handed over from deal, since the timer can change it
    // while the question is open.
    const std::vector<ItemStack> resources = chosen();
    // castle_ is empty until the receiver's data has come, and without it there is no destination.
    if (!castle_ || resources.empty()) return;
    DispatchOrder order{.toPoint = {castle_->x, castle_->y}, .dispatchType = aid, .instanceID = castle_->id};
    order.otherData.resourceList = resources;
    worldMapFunction::gotoDispatch(order, true);
    VeskDRemoveAllPanelFromManager();
}

// --- Without an alliance

marketNoAlliance::marketNoAlliance() : basePanel("marketNoAlliance") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_180"));
    child<engine::Text>("Text_msg").setText(i18n("common_text_856"));
    auto& join = child<engine::Button>("Button_join");
    join.setTitle(i18n("common_text_857"));
    join.onClick([] {
        VeskDPlaySound();
        uiManager::show("AllianceJoinView");
    });
}

void marketNoAlliance::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) {
        // The message also comes for other changes of members, so the panel closes only once the
        // player really belongs to an alliance.
        if (VeskDGetCtrl<allianceMgr>().hasJoinAlliance()) closePanel();
    });
}
