/*
 * Shows the collectable castles as a grid in three columns, along with the number held for ever
 * and a stage's reward. The constructor takes the collection into curTableData_ once; each
 * category tab filters it into listData_, which feeds the cells and the detail view that a tap
 * opens. initData handles only the number and the reward: it runs with no reward while the panel
 * is built, and again with what was claimed whenever MESSAGE_CASTLE_DRESS_STAGE_CHANGE arrives.
 */
#include "screens/wardrobe/castleChangeIllustrated.h"

#include "base/constants/wholeDefineInterface.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/wardrobe/castleChangeDetailView.h"
#include "screens/wardrobe/castleFilterView.h"
#include "screens/wardrobe/castleWheelNode.h"
#include "state/descriptions/publicRead.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "state/wardrobe/dressltCtrl.h"
#include "ui/animations/animationMailGainItems.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(castleChangeIllustrated)

/// What he doesn't own stands in the dark: its colours can still be told.
static constexpr engine::Colour missingColour{140, 134, 172};

castleChangeIllustrated::castleChangeIllustrated()
    : basePanel("castleChangeIllustrated"),
      curTableData_(VeskDGetCtrl<dressCtrl>().getIllustratedCastle()),
      list_(child("ScrollView_Size").attach<commonAutoScrollList>()) {
    caption_.setText(i18n("skin_text_12"));
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_castle");
    title.setTitle(i18n("skin_text_11"));
    title.setBtnHelpClickCallBack(
        [] { VeskDShowHelpMsgTip(i18n("skin_text_21"), {.align = VeskDFLabelR(), .title = i18n("skin_text_20")}); });
    auto& totals = child<engine::Button>("Button_Attr");
    totals.setTitle(i18n("skin_text_14"));
    onPress(totals, [] { VeskDOpenPanel("castleChangeAttrView"); });
    auto& tasks = child<engine::Button>("Button_Task");
    tasks.setTitle(i18n("pray_text_11"));
    onPress(tasks, [] { VeskDOpenPanel("castleChangeTaskView"); });

    // Serves only as the pattern for the cells: the list gets visible copies, so the original
    // stays hidden.
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
    commonTabBtn::Tabs categories;
    using namespace gSkinFilterType;
    for (const int filter : {ALL, HOLIDAY, LIMIT, SUPREME, NORMAL})
        categories.tabsetArray.push_back({.title = skinFilters::captionOf(filter),
                                          .tag = filter + 1,  // 0 would mean its place
                                          .handle = [this, filter](int, auto&) { showCategory(filter); },
                                          .fontSize = 20});
    auto& tabs = widget<commonTabBtnEX>("Top_CCS_commonTabBtnEX");
    tabs.setNewStyle();
    tabs.initView(categories);
    VeskDCreatAnimation("castleChangeIllustrated", node());
    initData({});
}

void castleChangeIllustrated::onMessageListener() {
    VeskDAddMessage<MESSAGE_CASTLE_DRESS_STAGE_CHANGE>(this, [this](auto& claimed) { initData(claimed.reward); });
}

void castleChangeIllustrated::initData(const std::vector<ItemStack>& reward) {
    std::vector<GainedItem> gained;
    for (const ItemStack& item : reward) gained.push_back({.iid = item.id, .itemCount = item.count});
    // The constructor passes an empty reward, and then nothing is announced as gained.
    if (!gained.empty()) VeskDMailGainItems(std::move(gained));

    const auto& wardrobe = VeskDGetCtrl<dressCtrl>();
    number_.setText(formatnumberthousands(wardrobe.getPermanentCastleDressNum()));
    constexpr float gap = 10;
    // Has to follow the number's new text, whose drawn width decides where the caption starts. For
    // a number drawn 60 wide, VeskDFPosX gets 70.
    caption_.setPosition({number_.position().x + VeskDFPosX(number_.drawnSize().w + gap, 0), caption_.position().y});

    const auto [claimable, stage, areAllClaimed] = wardrobe.getLastCanGet();
    // The glow depends on the claimable count alone. The tile and its count are filled from the
    // stage in either case, so a reward is also shown while there is nothing to claim.
    for (const char* glow : {"Node_Effect_Bg", "Node_Effect"}) child(glow).setVisible(claimable > 0);
    const ItemStack next = castleSkinRead::getStageInfo(stage);
    rewardCount_.setText(std::to_string(next.count));
    rewardTile_.setFrame(publicRead::getBg(next.id));
    rewardIcon_.setFrame(publicRead::getIcon(next.id));
    child("Image_claimed").setVisible(areAllClaimed);
}

void castleChangeIllustrated::showCategory(int filter) {
    // A castle has to pass three tests: the category by its quality, its availability, and
    // isShowDress for its dress. The index counts only those that passed, from 1: if the second
    // and the fifth castle are the first to pass, they get 1 and 2.
    listData_.clear();
    for (const CollectionRecord& castle : curTableData_)
        if (skinFilters::passes(castleSkinRead::getSkinQualityBySubType(castle.subType), filter) &&
            castleSkinRead::isAvailableBySubType(castle.subType) == 1 && dressltCtrl::isShowDress(castle.dressID))
            listData_.push_back({int(listData_.size()) + 1, castle});
    constexpr engine::Size cell{180, 150};
    list_.updateScrollView(cell, listData_, [this](engine::Node& cell, const CollectionEntry& entry) { fill(cell, entry); },
                           {.widthNum = 3});
    // The tab before may have been scrolled down, and its offset means nothing in the new list.
    list_.jumpIndexToTop();
}

void castleChangeIllustrated::fill(engine::Node& cell, const CollectionEntry& entry) {
    auto& tile = engine::part(cell, "CCS_castleWheelNode").attach<castleWheelNode>();
    tile.initData({.index = entry.index, .subType = entry.data.subType});
    if (!entry.data.isOwn) tile.iconItem.setColour(missingColour);
    engine::Node& detail = engine::part(cell, "Button_Detail");
    engine::setTouch(detail, engine::Touch::Pass);
    // The index is copied, as the entry is only a reference, while listData_ is read at the time
    // of the tap. The two fit together because showCategory refills the cells whenever it rebuilds
    // the list.
    engine::onTap(detail, [this, index = entry.index](engine::Touch&) {
        VeskDPlaySound();
        const auto view = engine::create<castleChangeDetailView>();
        view->initData(listData_, index);
        view->show();
    });
}
