/*
 * Draws the alliance's chests on three tabs and passes what the player does there to
 * allianceTreasureCtrl. A press usually shows the loading cover and sends a request; the
 * controller's message then comes in through onMessageListener() and the matching tab is drawn
 * anew. The tabs share one scroll list, so each tab's drawing method first passes beginDraw(),
 * which turns it away when another tab is open. The chests become CellData records, each with a
 * handler that leads back to one of the onBtn methods.
 */
#include "screens/alliance/treasure/allianceStoreHouseView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/alliance/treasure/allianceStoreHouseRecordView.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/treasure/allianceTreasureCtrl.h"
#include "state/alliance/treasure/digs.h"
#include "state/descriptions/msgNotice.h"
#include "ui/costs.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceStoreHouseView)

using ButtonLook = allianceStoreHouseSingle::ButtonLook;
using Style = allianceStoreHouseSingle::Style;

static allianceTreasureCtrl& treasure() { return VeskDGetCtrl<allianceTreasureCtrl>(); }

// The tab is chosen near the end because select() already draws or asks for data: by then the
// buttons are wired and the contents hidden.
allianceStoreHouseView::allianceStoreHouseView()
    : basePanel("allianceStoreHouseView"), list_(widget<commonAutoScrollList>("Size_ScrollView_list")) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_storeHouse").setTitle(i18n("allitreas_title_01"));
    onPress(child<engine::Button>("Button_FAQ"), [] {
        if (!IsArClient()) userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::ALLIANCE_TREASURE);
    });
    auto& record = child<engine::Button>("Button_record");
    record.setTitle(i18n("common_text_836"));
    onPress(record, [this] {
        const auto view = engine::create<allianceStoreHouseRecordView>();
        // The tab is read at the press, so the record opened fits the tab chosen by then.
        view->setRecordType(tabTag_ == Mine ? TreasureRecord::Own : TreasureRecord::Help);
        view->show();
    });
    onPress(refresh_, [this] { onBtnRefreshClick(); });
    for (engine::Node* content : contents_) {
        content->setVisible(false);
        if (auto* find = content->find<engine::Button>("Button_find")) {
            find->setTitle(i18n("allitreas_btn_08"));
            onPress(*find, [this] { select(Offer); });
        }
    }
    for (engine::Node* hidden : std::initializer_list<engine::Node*>{&joinNotice_, &joinTime_, &records_}) hidden->setVisible(false);
    select(Offer);
    refreshGreenPoint();
    VeskDPlaySound("uicontrol", 51);
}

// Without a `tab` the value is 0, which gotoBtn() ignores, so the offer chosen in the constructor
// stays.
void allianceStoreHouseView::open(const engine::Value& record) { gotoBtn(record.value("tab", 0)); }

// List news can come in while another tab is open. beginDraw() then stops the drawing, and nothing
// is lost, as select() draws from the controller when that tab is chosen.
void allianceStoreHouseView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_TREASURE_INIT_BACK>(this, [this](auto&) { showTreasureListView(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH>(this,
                                                            [this](auto& news) { showTreasureListView(news.isRefresh, news.forceFree); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TREASURE_DIGLIST_REFRESH>(this, [this](auto&) { showMyTreasureView(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_TREASURE_HELPLIST_REFRESH>(this, [this](auto&) { showHelpListView(); });
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto&) { refreshGreenPoint(); });
}

// The list takes the screen's height less 350, so a screen 1136 high gives it 786. The foot is
// turned into the parent's coordinates by toLocal(), since positions are set in those.
void allianceStoreHouseView::fitToScreen() {
    constexpr float aboveAndBelow = 350, foot = 65;
    list_.node().setSize({list_.node().size().w, engine::screenSize().h - aboveAndBelow});
    engine::Node& refresh = child("Bottom_node");
    refresh.setPosition({refresh.position().x, refresh.parent()->toLocal({0, foot}).y});
}

// --- Tabs

void allianceStoreHouseView::gotoBtn(int tag) {
    if (tag >= Offer && tag <= Help) select(tag);
}

void allianceStoreHouseView::select(int tag) {
    // Set before anything is drawn: beginDraw() compares with it and showEmpty() picks the content
    // by it.
    tabTag_ = tag;
    tabs_.choose(tag - 1);
    list_.resetScroll();
    // Only the offer tab uses up isInit_. Its first choice puts up the loading cover and asks for
    // the data; later ones draw at once from what the controller has. The comma keeps await() and
    // askOr() both under the last else.
    if (tag == Mine) showMyTreasureView();
    else if (tag == Help) showHelpListView();
    else if (!std::exchange(isInit_, false)) showTreasureListView();
    else await(), askOr([] { treasure().reqInitData(); }, [this] { showTreasureListView(); });
    list_.jumpIndexToTop();
}

void allianceStoreHouseView::refreshGreenPoint() {
    // Tabs count from 1 and tabs_ from 0, so the badge of Mine is at index 1 and that of Help at
    // 2.
    for (const auto& [tab, count] : {std::pair(Mine, treasure().getDigRewardCount()), std::pair(Help, treasure().getHelpRewardCount())}) {
        engine::Node& badge = engine::part(tabs_[tab - 1], "Sprite_green");
        badge.setVisible(count > 0);
        auto& number = engine::part<engine::Text>(badge, "Text_num");
        number.setText(VeskDConvertNum(count));
        widenBadge(badge, number);
    }
}

/// The wait ends with the answer to what was asked, not with other news. False when another tab is chosen.
bool allianceStoreHouseView::beginDraw(Tab tab) {
    // Stands before the tab check because the answer may be for a tab the player has left, and the
    // cover must go all the same.
    if (!treasure().isAwaitingAnswer()) VeskDCloseLoading(&node());
    if (tabTag_ != tab) return false;
    for (int each = Offer; each <= Help; ++each) contents_[size_t(each) - 1]->setVisible(each == tab);
    records_.setVisible(tab != Offer);
    return !showsJoinHour();
}

/// In his first hour a member sees only a notice.
bool allianceStoreHouseView::showsJoinHour() {
    const int64_t left = treasure().getJoin1hourTime();
    joinNotice_.setVisible(left > 0);
    joinTime_.setVisible(left > 0 && tabTag_ == Offer);
    engine::Node& content = *contents_[size_t(tabTag_) - 1];
    // After the first hour this shows each direct part of the content again, so a caller that
    // wants a part hidden must hide it after beginDraw().
    for (const auto& part : content.children()) part->setVisible(left <= 0);
    // The loop may just have shown this part too; it stays hidden until showEmpty() decides.
    engine::part(content, "Node_none").setVisible(false);
    list_.node().setVisible(left <= 0);
    if (left <= 0) return false;
    joinNotice_.setText(i18n(tabTag_ == Help ? "allitreas_text_22" : "allitreas_text_23"));
    if (tabTag_ == Offer) VeskDCreateTimerLabel(joinTime_).beginTime(double(left));
    return true;
}

// An empty key means there are chests: the list shows and the notice goes. Any other key names the
// notice's text and swaps the two. Call it after beginDraw(), which resets both.
void allianceStoreHouseView::showEmpty(std::string_view key) {
    list_.node().setVisible(key.empty());
    engine::Node& none = engine::part(*contents_[size_t(tabTag_) - 1], "Node_none");
    none.setVisible(!key.empty());
    if (!key.empty()) engine::part<engine::Text>(none, "Text_noTreasure").setText(i18n(key));
}

void allianceStoreHouseView::fill(std::vector<Cell> cells) {
    for (Cell& cell : cells) cell.view = &node();
    list_.updateScrollView<allianceStoreHouseSingle>(allianceStoreHouseSingle::size, std::move(cells));
}

// --- The chests on offer

void allianceStoreHouseView::showTreasureListView(bool isRefresh, bool forceFree) {
    if (!beginDraw(Offer)) return;
    showFreeTip();
    child<engine::Text>("Text_tips").setText(i18n("allitreas_text_11"));
    showRefreshTime();
    showRefreshButton();

    constexpr float untilFolded = 1.f / 3;
    // Stops a fill still waiting from an earlier refresh, which would otherwise run after this one
    // and fill the list again.
    node().stopActions();
    const auto cells = list_.getAllChildren();
    // Without a refresh, or with no cells to fold, there is nothing to wait for.
    if (!isRefresh || cells.empty()) return fillOffer(isRefresh, forceFree);
    for (engine::Node* cell : cells) cell->attach<allianceStoreHouseSingle>().doFilpAction();
    // The old cells get a third of a second to fold before they are replaced. The tab is checked
    // again because the player may have moved on meanwhile, and the shared list then belongs to
    // another tab.
    node().run(engine::sequence({engine::delay(untilFolded), engine::call([this, forceFree] {
                                     if (tabTag_ == Offer) fillOffer(true, forceFree);
                                 })}));
}

void allianceStoreHouseView::showFreeTip() {
    const int chance = treasure().getLeftChance();
    child<engine::Text>("Text_chance").setText(i18n("allitreas_text_08", {{"num", chance}}));
    auto& tip = child<engine::Text>("Text_freeTip");
    // The timer below keeps a copy of this lambda after the method returns. That works because tip
    // refers to the text node itself, not to a local object.
    const auto say = [this, &tip](int64_t left) {
        tip.setText(left > 0 ? i18n("allitreas_text_10", {{"time", VeskDConvertSecondToString(double(left))}}) : i18n("allitreas_text_09"));
        VeskDToCenter(child("Node_chance"), 5, VeskDFIsRA());
    };
    // There is a wait only with a chance left and a dig under way. With 3 chances and no dig, left
    // is 0 and the text without a time is used.
    const int64_t left = chance > 0 && treasure().isDigging() ? treasure().getNextFreeTime() : 0;
    // A running timer is dropped when no time is left and otherwise kept, so redrawing does not
    // add a second one.
    if (left <= 0 && nextAutoTimer_) VeskDManagerRemoveTimer(id(), *std::exchange(nextAutoTimer_, {}));
    tip.setVisible(chance > 0);
    say(left);
    if (left <= 0 || nextAutoTimer_) return;
    nextAutoTimer_ = VeskdCreateTimer(id(), [this, say](float) {
        const int64_t still = treasure().getNextFreeTime();
        say(still);
        if (still > 0) return;
        // The id is cleared before the message goes out, so the redraw that follows finds no timer
        // and can start a new one.
        VeskDManagerRemoveTimer(id(), *std::exchange(nextAutoTimer_, {}));
        VeskDSendMessage(MESSAGE_ALLIANCE_TREASURE_LIST_REFRESH{.forceFree = true});
    });
}

void allianceStoreHouseView::showRefreshTime() {
    const auto tick = [this] {
        const int64_t next = treasure().getNextAutoRefreshTime();
        auto& line = child<engine::Text>("Text_autoFreshTime");
        line.setVisible(next > 0);
        line.setText(i18n("allitreas_text_12", {{"time", VeskDConvertSecondToString(double(next))}}));
    };
    // Called directly so that the line is right before the timer first fires. The timer is made
    // once and kept through later redraws.
    tick();
    if (!autoTimer_) autoTimer_ = VeskdCreateTimer(id(), [tick](float) { tick(); });
}

void allianceStoreHouseView::showRefreshButton() {
    const int64_t price = treasure().getRefreshCostGold();
    // With a chance left and a price of 100, the title is blank and Node_info shows text and gold.
    // At price 0, or without a chance, the plain title stands instead.
    const bool isOpen = treasure().getLeftChance() > 0, hasPrice = isOpen && price > 0;
    setUsable(refresh_, isOpen);
    refresh_.setTitle(hasPrice ? "" : i18n("allitreas_btn_06"));
    engine::part(refresh_, "Node_info").setVisible(hasPrice);  // the chests' buttons have parts of the same names
    engine::part<engine::Text>(refresh_, "Text_refresh").setText(i18n("allitreas_btn_06"));
    engine::part<engine::Text>(refresh_, "Text_gold").setText(formatnumberthousands(price));
    VeskDToCenter(engine::part(refresh_, "Node_gold"), 6, VeskDFIsRA());
}

void allianceStoreHouseView::fillOffer(bool isRefresh, bool forceFree) {
    auto [status, digGold] = treasure().getDigBtnStatus();
    // Overrides the controller's status: COST_GOLD becomes FREE, so the cells get the Title look
    // and not the price.
    if (forceFree) status = gTreasureBtnStatus::FREE;
    const bool isFree = status == gTreasureBtnStatus::FREE, costs = status == gTreasureBtnStatus::COST_GOLD;
    std::vector<Cell> cells;
    for (const TreasureChest& chest : treasure().getTreasureList()) {
        Cell& cell = cells.emplace_back(Cell{.style = Style::Offer, .data = chest});
        cell.btnStyle = isFree ? ButtonLook::Title : costs ? ButtonLook::Price : ButtonLook::Off;
        cell.text = i18n(isFree ? "allitreas_btn_04" : "allitreas_btn_05");
        cell.gold = digGold;
        cell.handle = [this](const TreasureChest& chosen) { onBtnDigClick(chosen); };
    }
    showEmpty(cells.empty() ? "allitreas_text_27" : "");
    fill(std::move(cells));
    if (!isRefresh) return;
    // Runs after fill(), as it is the new cells that unfold.
    for (engine::Node* cell : list_.getAllChildren()) cell->attach<allianceStoreHouseSingle>().doShowAction();
}

// --- His own chests

void allianceStoreHouseView::showMyTreasureView() {
    using namespace gTreasureDigStatus;
    if (!beginDraw(Mine)) return;
    child<engine::Text>("Text_mineTips").setText(i18n("allitreas_text_13"));
    std::vector<Cell> cells;
    for (const TreasureChest& chest : treasure().getDigList()) {
        const auto [status, time] = treasure().getDigedBtnStatus(chest.index);
        Cell& cell = cells.emplace_back(Cell{.style = Style::Own, .data = chest, .status = status, .time = time});
        const bool isOpen = status == REWARD;
        // BE_HELPED shows no button, CALLED_HELP one that is off, and other statuses a titled one.
        // REWARD is among these, but its button is green and its handler collects instead of
        // calling for help.
        cell.btnStyle = status == BE_HELPED ? ButtonLook::None : status == CALLED_HELP ? ButtonLook::Off : ButtonLook::Title;
        cell.text = i18n(isOpen ? "common_text_854" : "allitreas_btn_07");
        cell.isReward = isOpen;
        cell.handle = [this, isOpen](const TreasureChest& chosen) { isOpen ? onBtnReceiveClick(chosen) : onBtnCallHelpClick(chosen); };
    }
    showEmpty(cells.empty() ? "allitreas_text_25" : "");
    fill(std::move(cells));
}

// --- Those of his allies

void allianceStoreHouseView::showHelpListView() {
    using namespace gTreasureHelpStatus;
    if (!beginDraw(Help)) return;
    // showFreeTip() and showTreasureListView() look up parts of the same names, so these are
    // sought inside this tab's own node.
    engine::Node& tips = engine::part(*contents_[Help - 1], "Node_tips");
    engine::part<engine::Text>(tips, "Text_chance").setText(i18n("allitreas_text_18", {{"num", treasure().getHelpCount()}}));
    engine::part<engine::Text>(tips, "Text_tips").setText(i18n("allitreas_text_31"));
    std::vector<Cell> cells;
    for (const TreasureChest& chest : treasure().getHelpList()) {
        const auto [status, gold, openLeftTime, openTime] = treasure().getHelpDigStatus(chest.ownUid, chest.index);
        Cell& cell = cells.emplace_back(Cell{.style = Style::Ally, .data = chest, .status = status, .time = openLeftTime, .gold = gold});
        cell.btnStyle = status == HELPED ? ButtonLook::Price : status == CANNOT_HELP ? ButtonLook::Off : ButtonLook::Title;
        cell.text = i18n(status == REWARD ? "common_text_854" : status == HELPED ? "common_text_018" : "common_text_037");
        cell.isReward = status == REWARD || status == HELPED;
        // The same three values give the price in onBtnHelpOtherByGoldClick(), so cell and prompt
        // start from the same data.
        if (status == HELPED) cell.timeData = PriceTimer{double(gold), double(openLeftTime), double(openTime)};
        const auto act = status == REWARD   ? &allianceStoreHouseView::onBtnReceiveClick
                         : status == HELPED ? &allianceStoreHouseView::onBtnHelpOtherByGoldClick
                                            : &allianceStoreHouseView::onBtnHelpOtherClick;
        cell.handle = [this, act](const TreasureChest& chosen) { (this->*act)(chosen); };
    }
    showEmpty(cells.empty() ? "allitreas_text_26" : "");
    fill(std::move(cells));
}

// --- What he does

void allianceStoreHouseView::await() { VeskDShowLoading(&node()); }

/// Asks before gold is spent. What is asked of the realm then waits for its answer here.
static commonPromptBox& confirmPrice(allianceStoreHouseView& view, std::string_view key, int64_t price, engine::Fn<> agreed) {
    return VeskDShowMsgBox(
        i18n(key, {{"num", price}}), i18n("common_text_204"), {},
        [agreed = std::move(agreed), view = engine::WeakRef<allianceStoreHouseView>(&view)](int answer, commonPromptBox&) {
            if (answer != MSGBOX_CALLBACK_YES) return;
            // The box may outlast the view, so the view is held weakly: once it is gone there is
            // no cover to show, but the request still goes out. What is passed as agreed must
            // therefore not use the view.
            if (view.get()) VeskDShowLoading(&view.get()->node());
            agreed();
        });
}

void allianceStoreHouseView::onBtnRefreshClick() {
    const int64_t price = treasure().getRefreshCostGold();
    if (!VeskDEnoughGold(price)) return;
    // Only this one price is confirmed first; at any other the request goes out at once.
    if (price == ALLIANCE_TREASURE_GOLD_REFRESH)
        return void(confirmPrice(*this, "allitreas_text_29", price, [] { treasure().reqReFresh(); }));
    await();
    treasure().reqReFresh();
}

void allianceStoreHouseView::onBtnDigClick(const TreasureChest& chest) {
    if (treasure().getDigRewardCount() >= ALLIANCE_TREASURE_AWARD_MAX_COUNT) return VeskDShowMsgTip(i18n("alliance_treasure_tip_01"));
    const int64_t gold = treasure().getDigBtnStatus().gold;
    if (!VeskDEnoughGold(gold)) return;
    if (gold > 0) {
        // Index and id are copied because the list can be replaced while the box is open. The
        // index alone would not do, as another chest may stand at the same place after a refresh.
        const auto isThere = [index = chest.index, id = chest.teasureID] {
            return std::ranges::any_of(treasure().getTreasureList(),
                                       [=](const TreasureChest& other) { return other.index == index && other.teasureID == id; });
        };
        return confirmPrice(*this, "allitreas_text_30", gold, [index = chest.index] { treasure().reqDig(index); })
            .onlyWhile(isThere, msgNotice::getTipCode(allianceErrors::noChestLeft));
    }
    await();
    treasure().reqDig(chest.index);
}

void allianceStoreHouseView::onBtnCallHelpClick(const TreasureChest& chest) {
    await();
    treasure().reqCallHelp(chest.index);
}

void allianceStoreHouseView::onBtnHelpOtherClick(const TreasureChest& chest) {
    if (treasure().getHelpRewardCount() >= ALLIANCE_TREASURE_AWARD_MAX_COUNT) return VeskDShowMsgTip(i18n("alliance_treasure_tip_02"));
    await();
    treasure().reqHelpAlies(chest.ownUid, chest.index);
}

void allianceStoreHouseView::onBtnHelpOtherByGoldClick(const TreasureChest& chest) {
    if (treasure().getHelpRewardCount() >= ALLIANCE_TREASURE_AWARD_MAX_COUNT) return VeskDShowMsgTip(i18n("alliance_treasure_tip_02"));
    // Read again at the press, because the price falls with time and the one from the last drawing
    // may be out of date.
    const auto state = treasure().getHelpDigStatus(chest.ownUid, chest.index);
    const int64_t price = priceToHurry(state.gold, state.openLeftTime, state.openTime);
    if (!VeskDEnoughGold(price)) return;
    commonPromptBox& box = confirmPrice(*this, "allitreas_text_28", price,
                                        [owner = chest.ownUid, index = chest.index] { treasure().reqHelpAliesByGold(owner, index); });
    // The box gets the values behind the price so that its text can follow the fall. The request
    // carries only owner and index, not the price shown.
    box.setTimerText("allitreas_text_28", {double(state.gold), double(state.openLeftTime), double(state.openTime)});
    // With no time left there is nothing to hurry, so the box depends on openLeftTime being above
    // 0.
    box.onlyWhile([owner = chest.ownUid, index = chest.index] { return treasure().getHelpDigStatus(owner, index).openLeftTime > 0; },
                  "common_text_nothingToStop");
}

void allianceStoreHouseView::onBtnReceiveClick(const TreasureChest& chest) {
    await();
    // Cells of Mine and Help share this handler, so the open tab tells which kind of reward is
    // meant.
    treasure().reqReceive(tabTag_ == Help ? TreasureRecord::Help : TreasureRecord::Own, chest.ownUid, chest.index);
}
