#include "screens/items/treasures/treasureMapPreView.h"

#include "base/records/items.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/layout/layout.h"
#include "screens/items/treasures/treasureMapPreAward.h"
#include "screens/items/treasures/treasureMapRequireHelp.h"
#include "screens/items/treasures/treasureMapRqSuccess.h"
#include "screens/items/treasures/treasureMapTask.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonScrollIndicatorNumber.h"

REGISTER_VIEW(treasureMapPreView)

treasureMapPreView::treasureMapPreView() : touchBaseView("treasureMapPreView"), dots_(*engine::create<commonScrollIndicatorNumber>()) {
    engine::Node& shown = child("Node_Map");
    const auto next = shown.clone();
    next->name = "Node_Map_Out";
    next->setVisible(false);
    child("Node_Pages").add(next, shown.z());
    const auto chosen = [this](int cell) {
        VeskDPlaySound();
        choose(cell, false);
    };
    for (engine::Node* page : {&shown, next.get()}) pages_.push_back(std::make_unique<treasureMapPage>(*page, chosen));

    child<engine::Text>("Text_MapInfo").setText(i18n("treasuremap_dec_01"));
    rewards_.setText(i18n("decrypt_text_03"));
    makeLink(rewards_, [this] { showRewards(); });
    left_.onClick([this] { turn(false); });
    right_.onClick([this] { turn(true); });
    sure_.onClick([this] { press(); });
    child("Center_Node").add(engine::Ref(&dots_));
}

/// The page's dots stand at the foot of the screen.
void treasureMapPreView::fitToScreen() {
    constexpr float foot = 20;
    engine::Node& centre = child("Center_Node");
    dots_.node().setPosition({centre.size().w / 2, foot - (engine::screenSize().h - centre.size().h) / 2});
}

void treasureMapPreView::open(const engine::Value& record) {
    const OtherData wish{record.value("uid", Uid{0}), record.value("nickName", ""), record.value("indexID", int64_t{0})};
    initData(wish.uid ? FROM_CHAT : FROM_BAG, record.value("id", collectSalaryRead::getTreasureMapInfo().front().treasureMapID), wish);
}

void treasureMapPreView::onMessageListener() {
    VeskDAddMessage<MESSAGE_COLLECT_RANK_MESSAGE>(this, [this](auto& change) {
        if (change.subMsg == CollectChange::showSuccess) {
            VeskDCloseLoading(&node());
            const auto success = engine::create<treasureMapRqSuccess>();
            success->initData(treasureMapRqSuccess::COMPOSE_SUCCESS, change.mapID);
            success->show();
            closePanel();
        } else if (change.subMsg == CollectChange::requestHelp) {  // the fragment's pause begins
            letPress(false);
            selectedFragmentID_ = change.fragmentID;
            choose(std::max(1, pages_.front()->cellOf(change.fragmentID.value_or(0))), false);
        }
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto& bag) {
        const bool came =
            std::ranges::any_of(bag.itemMap, [&](const auto& item) { return item.second > 0 && pages_.front()->cellOf(item.first); });
        if (!came || viewType_ != FROM_BAG) return;
        selectedFragmentID_.reset();
        draw(*pages_.front());
    });
}

void treasureMapPreView::initData(openViewType viewType, ItemId itemID, const OtherData& otherData) {
    viewType_ = viewType;
    otherData_ = otherData;
    curPage_ = std::max(1, collectSalaryRead::getTreasureMapIndexById(itemID));
    const int count = int(collectSalaryRead::getTreasureMapInfo().size());
    dots_.initData({.count = count, .intervalWidth = 40, .begin = curPage_});
    const bool isGift = viewType == FROM_CHAT;
    for (engine::Node* paging : std::initializer_list<engine::Node*>{&left_, &right_, &dots_.node()}) paging->setVisible(!isGift);
    draw(*pages_.front());
    if (isGift) {
        choose(std::max(1, pages_.front()->cellOf(itemID)), true);
        sure_.setTitle(i18n("common_text_3644"));
    }
    if (auto* timeline = layoutRoot()->timeline()) timeline->play();
    pages_.front()->ripple();
}

void treasureMapPreView::draw(treasureMapPage& page) {
    isComplete_ = page.show(map(), viewType_ == FROM_CHAT);
    title_.setText(itemDesRead::getName(map().treasureMapID));
    sure_.setTitle(i18n(isComplete_ ? "treasuremap_text_10" : "treasuremap_text_09"));
    letPress(isComplete_);
    constexpr float explainWidth = 600, rewardsHome = 190, explainHome = 142, tickBoxes = 44;
    const bool fades = isComplete_ && viewType_ == FROM_BAG;
    explain_.setText(fades ? fadingText(map()) : i18n(viewType_ == FROM_CHAT ? "treasuremap_text_13" : "treasuremap_text_08"));
    VeskDGetAutoHeightLabel(explain_, explainWidth);
    const float spare = fades ? tickBoxes : 0;  // no fragment is left to be ticked: the words come nearer to the map
    rewards_.setPosition({rewards_.position().x, rewardsHome + spare});
    explain_.setPosition({explain_.position().x, explainHome + spare / 2});
}

void treasureMapPreView::letPress(bool on) { setUsable(sure_, on); }

void treasureMapPreView::choose(int cell, bool lock) {
    const auto choice = pages_.front()->choose(cell, lock);
    if (!choice) return;
    selectedFragmentID_ = choice->fragment;
    letPress(choice->canBeTicked);
}

// --- Turning pages

void treasureMapPreView::turn(bool toRight) {
    if (!std::exchange(canClick_, false)) return;
    VeskDPlaySound();
    constexpr float across = 640, slide = 0.2f, rest = 0.3f;
    const int count = int(collectSalaryRead::getTreasureMapInfo().size());
    const int step = toRight == !VeskDFIsRA() ? 1 : count - 1;
    curPage_ = (curPage_ - 1 + step) % count + 1;
    selectedFragmentID_.reset();

    engine::Node &shown = pages_[0]->node(), &next = pages_[1]->node();
    std::swap(pages_[0], pages_[1]);  // whoever taps while they slide means the new one
    draw(*pages_.front());
    next.setVisible(true);
    next.setPosition({toRight ? across : -across, 0});
    next.run(engine::moveTo(slide, {0, 0}));
    shown.run(engine::moveTo(slide, {toRight ? -across : across, 0}));
    dots_.setCurLight(curPage_);
    VeskDDelayCallOnce(
        id(), "turn",
        [this] {
            pages_[1]->node().setVisible(false);
            canClick_ = true;
        },
        rest);
}

// --- Its buttons

void treasureMapPreView::press() {
    VeskDPlaySound();
    const char* const notInWar = "common_text_3302";
    if (worldMapDefine::isInWar() || worldMapDefine::isInKingdomBattle()) return VeskDShowMsgTip(i18n(notInWar));
    if (viewType_ == FROM_CHAT) return askToGive();
    if (isComplete_) return VeskDGetCtrl<collectSalaryCtrl>().reqGetComposeData(map().treasureMapID);
    if (!worldMapDefine::checkCurrentKingdomIsMyKingdom()) return VeskDShowMsgTip(i18n(notInWar));
    if (!selectedFragmentID_) return;
    const auto help = engine::create<treasureMapRequireHelp>();
    help->initData(map(), *selectedFragmentID_);
    help->show();
}

void treasureMapPreView::askToGive() {
    if (!selectedFragmentID_) return;
    const ItemId fragment = *selectedFragmentID_;
    VeskDShowMsgBox(i18n("treasuremap_text_14", {{"name1", otherData_.nickName}, {"name2", itemDesRead::getName(fragment)}}),
                    i18n("common_text_204"), i18n("common_text_185"),
                    [screen = engine::WeakRef(this), fragment, to = otherData_](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        if (!worldMapDefine::checkCurrentKingdomIsMyKingdom()) return VeskDShowMsgTip(i18n("common_text_3302"));
                        VeskDGetCtrl<collectSalaryCtrl>().reqGetSendData(to.uid, fragment, to.indexID);
                        if (const engine::Ref<treasureMapPreView> open = screen.get()) open->closePanel();
                    });
}

void treasureMapPreView::showRewards() {
    const auto rewards = engine::create<treasureMapPreAward>();
    rewards->initData(map());
    rewards->show();
}
