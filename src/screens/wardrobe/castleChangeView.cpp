#include "screens/wardrobe/castleChangeView.h"

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameDefines.h"
#include "base/lists.h"
#include "base/records/items.h"
#include "base/records/mainCity.h"
#include "base/records/platform.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/city/mainCityView.h"
#include "screens/wardrobe/castleChangeInfo.h"
#include "screens/wardrobe/castleChangePreview.h"
#include "screens/wardrobe/castleChangeSettingView.h"
#include "screens/wardrobe/castleFilterView.h"
#include "screens/wardrobe/dressKinds.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/worldMapView.h"
#include "state/items/backpackCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/wardrobe/castleSkinRead.h"
#include "state/wardrobe/dressCtrl.h"
#include "state/wardrobe/dressltCtrl.h"
#include "ui/navigation.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/controls/commonBtnInstance.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonScrollView.h"

REGISTER_VIEW(castleChangeView)

namespace {
constexpr int64_t castleSite = cityBuildConstDef::buildIndexDef::index_Castle;

bool isNewItem(const DressRecord& dress) { return dress.itemID && VeskDGetCtrl<backpackCtrl>().getNewItemInfo(dress.itemID); }

void showMap(bool shown) {
    if (auto* map = dynamic_cast<worldMapView*>(VeskDCurrentSceneShowView("worldMapView"))) map->viewScrollView->setVisible(shown);
}

/// For ever before timed, the shorter before the longer; of the same dress the one that is held.
void sortVariants(std::vector<DressRecord>& variants) {
    std::ranges::stable_sort(variants, {}, [](const DressRecord& each) {
        return std::tuple(dressltCtrl::getDressLifetime(each.dressID), each.dressID, !each.isOwn);  // 0: for ever
    });
}
}  // namespace

castleChangeView::castleChangeView()
    : basePanel("castleChangeView_new"),
      info_(layoutRoot()->attach<castleChangeInfo>()),
      preview_(layoutRoot()->attach<castleChangePreview>()) {
    needCallBack2SDK = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_castle").setTitle(i18n("ring_op_OpCityDecorate"));
    widget<commonGoldTop>("CCS_commonGoldTop_gold");
    child<engine::Text>("Text_illustrated").setText(i18n("skin_text_11"));

    auto& collection = child<engine::Button>("Button_illustrated");
    onPress(collection, [] { VeskDOpenPanel("castleChangeIllustrated"); });
    onPress(child<engine::Button>("Button_basket"), [] { VeskDOpenPanel("castleChangeFloorHost"); });
    auto& settings = child<engine::Button>("Button_set");
    engine::Node& unseen = engine::part(settings, "red_Icon");
    unseen.setVisible(!VeskDConfigGet(Config::castleChangeSetting_ShowLight) ||
                      !VeskDConfigGet(Config::castleChangeSetting_PrisonHeroIcon));
    onPress(settings, [&unseen] {
        VeskDOpenPanel("castleChangeSettingView");
        unseen.setVisible(false);
    });
    onPress(filter_, [this] { openFilter(); });
    preview_.onJump = [this] { leaveWorld(); };

    initWheel();
    initMenu();
    updateRewardRed();
    setDressType(DressKind::Castle);
    VeskDCreatAnimation("castleChangeView_new", node());
}

void castleChangeView::open(const engine::Value& record) {
    initData({.toShop = record.value("toShop", true),
              .dressID = record.value("dressID", int64_t{0}),
              .backToChat = record.value("backToChat", false)});
}

void castleChangeView::initData(const Opening& data) {
    isBackToChat_ = data.backToChat;
    selType_ = data.toShop ? WheelEntry::shop : WheelEntry::bag;
    initTabs();
    readSource();
    const int kind = dressltCtrl::getDressKind(data.dressID);
    setDressType(findIn(dressKinds, kind, &DressKind::kind) ? kind : DressKind::Castle);
    updateMenuRed();
    refreshWheelScroll();
    updateFilterBtn();
    if (isFromWorld_) {
        showMap(false);
        preview_.showWorldScene(data.dressID);
    }
    int position = getDefaultSelIndex();
    if (data.dressID) {
        info_.targetDressID = data.dressID;
        const auto wanted = std::ranges::find(dressListData_, castleSkinRead::getSubType(data.dressID), &WheelEntry::subType);
        if (wanted == dressListData_.end()) VeskDShowMsgTip(i18n("common_text_3828"));
        else position = int(wanted - dressListData_.begin());
    }
    begin(position);
}

/// Marks the tab, and calls nobody.
void castleChangeView::initTabs() {
    const auto tab = [this](std::string_view title, int tag) {
        return commonTabBtn::Tab{.title = i18n(title), .tag = tag, .handle = [this](int chosen, auto&) { btnTabClick(chosen); }};
    };
    tabs_.initView({.defaultClick = selType_,
                    .unDefaultClick = true,
                    .tabsetArray = {tab("common_text_270", WheelEntry::shop), tab("common_text_3456", WheelEntry::bag)}});
}

void castleChangeView::initMenu() {
    engine::Node& pattern = child("Node_ClassSingle");
    pattern.setVisible(false);
    for (const auto& [kind, title, icon] : dressKinds) {
        const auto cell = pattern.clone();
        cell->setVisible(true);
        cell->setAnchor({0, 0});
        cell->setPosition({0, 0});
        child("Node_Class_" + std::to_string(kind)).add(cell);
        auto& button = engine::part<engine::Button>(*cell, "Button_class");
        button.setPressZoom(false);
        engine::part<engine::Image>(button, "Image_ClassIcon").setFrame(icon);
        engine::part<engine::Text>(button, "Text_class").setText(i18n(title));
        onPress(button, [this, kind] { btnMenuClick(kind); });
        kinds_[kind] = {&button, &engine::part(*cell, "et_dixintanxian_02"), &engine::part(*cell, "Node_Effect"),
                        &engine::part(*cell, "Sprite_red")};
    }
    auto& menu = child<engine::ScrollView>("ScrollView_class");
    menu.scrollTo(VeskDFIsRA() ? engine::ScrollView::Edge::Right : engine::ScrollView::Edge::Left);
}

void castleChangeView::initWheel() {
    constexpr float half = castleWheelNode::nodeWidth / 2;
    const float padding = wheel_.node().size().w / 2 - half;  // the first and the last can stand in the middle
    wheel_.init({.nodeDirection = gScrollViewNodeDirection::right,
                 .scrollViewType = gScrollViewType::wheel,
                 .nodeSize = {castleWheelNode::nodeWidth, castleWheelNode::nodeHeight},
                 .paddingBefore = padding,
                 .paddingAfter = padding,
                 .createNodeHandler =
                     [this, pattern = engine::loadLayout("castleWheelNode")] {
                         auto cell = pattern->clone();
                         engine::setTouch(*cell, engine::Touch::Pass);
                         engine::onTap(*cell, [this, tile = cell.get()](engine::Touch&) {
                             if (tile->tag == selIndex_) return;
                             VeskDPlaySound();
                             wheel_.scrollToWheelIndex(int(tile->tag));
                         });
                         return cell;
                     },
                 .selWheelNodeHandler = [this](int position) { refreshWheelNode(position); },
                 .handler = [this](engine::Node& cell, float past) { updateWheelDressScaleAndPos(cell, past); },
                 .traverseHandler = [this] { checkArrowVisible(); }});
    const int right = VeskDFIsRA() ? -1 : 1;
    onPress(arrowR_, [this, right] { step(right, arrowR_); });
    onPress(arrowL_, [this, right] { step(-right, arrowL_); });
}

void castleChangeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) {
        updateView();
        updateMenuRed();
    });
    VeskDAddMessage<MESSAGE_ITEM_CASTLE_DRESS_CHANGE>(this, [this](auto&) { updateView(); });
    VeskDAddMessage<MESSAGE_CASTLE_DRESS_STAGE_CHANGE>(this, [this](auto&) { updateRewardRed(); });
    VeskDAddMessage<MESSAGE_CASTLE_SKIN_CHANGE>(this, [this](auto& wish) {
        if (wish.isEnd) announcedLook_ = 0;
    });
    VeskDAddMessage<MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY>(this, [this](auto& arrived) {
        constexpr std::string_view pack = "mainCitySkin_";
        const size_t at = arrived.key.find(pack);
        const DressRecord* dress = info_.chosen();
        if (at == std::string::npos || !dress) return;
        if (std::atoi(arrived.key.c_str() + at + pack.size()) == castleSkinRead::getCastleType(dress->dressID)) announce();
    });
    VeskdCreateTimer(id(), [this](float) { info_.openTimeUp(); });
}

// --- What is listed

void castleChangeView::btnTabClick(int tab) {
    skinFilterType_ = gSkinFilterType::ALL;
    selType_ = tab;
    readSource();
    updateMenuRed();
    refreshWheelScroll();
    updateFilterBtn();
    begin(getDefaultSelIndex());
}

void castleChangeView::btnMenuClick(int kind) {
    skinFilterType_ = gSkinFilterType::ALL;
    setDressType(kind);
    refreshWheelScroll();
    updateFilterBtn();
    begin(getDefaultSelIndex());
}

void castleChangeView::setDressType(int kind) {
    if (kind == dressType_) return;
    dressType_ = kind;
    for (const auto& [each, parts] : kinds_) {
        const bool isShown = each == kind;
        setUsable(*parts.button, !isShown);
        for (engine::Node* effect : {parts.glow, parts.effect}) effect->setVisible(isShown);
    }
    preview_.setDressType(kind);
}

void castleChangeView::readSource() {
    curTableData_ =
        selType_ == WheelEntry::shop ? VeskDGetCtrl<shopCtrl>().getDressShopList() : VeskDGetCtrl<dressCtrl>().getDressWardrobeData();
}
const std::vector<DressRecord>& castleChangeView::shownKind() const { return valueIn(curTableData_, dressType_); }

/// One entry for each look, with its variants.
void castleChangeView::refreshWheelScroll() {
    dressListData_.clear();
    std::map<int64_t, size_t> places;
    for (const DressRecord& dress : shownKind()) {
        if (!skinFilters::passes(castleSkinRead::getSkinQualityBySubType(dress.subType), skinFilterType_)) continue;
        if (!dressltCtrl::isShowDress(dress.dressID)) continue;
        const auto [place, isFirst] = places.emplace(dress.subType, dressListData_.size());
        if (isFirst)
            dressListData_.push_back({.index = int(dressListData_.size()) + 1,
                                      .subType = dress.subType,
                                      .dressType = dressType_,
                                      .selType = selType_,
                                      .sortIndex = castleSkinRead::getSortIndexBySubType(dress.subType)});
        WheelEntry& entry = dressListData_[place->second];
        entry.data.push_back(dress);
        entry.isNew = entry.isNew || (selType_ == WheelEntry::bag && isNewItem(dress));
    }
    std::ranges::stable_sort(dressListData_, std::greater(), &WheelEntry::sortIndex);
    for (WheelEntry& entry : dressListData_) sortVariants(entry.data);
    wheel_.refreshList<castleWheelNode>(dressListData_);
    for (const char* frame : {"Top_castle_sel_effects_Bg", "Top_castle_sel_effects", "Node_dressName"})
        child(frame).setVisible(!dressListData_.empty());
}

WheelEntry* castleChangeView::selected() {
    return selIndex_ >= 0 && selIndex_ < int(dressListData_.size()) ? &dressListData_[size_t(selIndex_)] : nullptr;
}

/// In the shop the one looked at last, in the bag what is worn.
int castleChangeView::getDefaultSelIndex() const {
    if (selType_ == WheelEntry::bag) {
        const auto worn = std::ranges::find_if(dressListData_, &WheelEntry::isActive);
        return worn == dressListData_.end() ? 0 : int(worn - dressListData_.begin());
    }
    const auto last = lastShopIndex_.find(dressType_);
    return last != lastShopIndex_.end() && last->second < int(dressListData_.size()) ? last->second : 0;
}

// --- What is selected

/// Selects anew in a list that was just filled.
void castleChangeView::begin(int position) {
    selIndex_ = -1;
    wheel_.scrollToWheelIndex(position);
    if (position < int(dressListData_.size())) refreshWheelNode(position);  // unless the wheel has reported it
    else updateDressInfo();
}

void castleChangeView::refreshWheelNode(int position) {
    if (position == selIndex_) return;
    selIndex_ = position;
    if (selType_ == WheelEntry::shop) lastShopIndex_[dressType_] = position;
    updateDressInfo();
    announce();
    updateWheelRed();
}

void castleChangeView::updateDressInfo() {
    info_.show(selected());
    preview_.updateChatDress(info_.chosen());
    checkArrowVisible();
}

/// Lets everybody who shows the castle try it on.
void castleChangeView::announce() {
    const DressRecord* dress = info_.chosen();
    if (!dress) return;
    announcedLook_ = selected()->subType;
    VeskDSendMessage(MESSAGE_CASTLE_SKIN_CHANGE{.skinID = dress->dressID});
}

/// Something was bought, used, worn, or has ended. The selection stays where it is, even if another look stands there now.
void castleChangeView::updateView() {
    readSource();
    refreshWheelScroll();
    updateFilterBtn();
    updateRewardRed();
    if (dressListData_.empty()) return begin(0);
    selIndex_ = std::clamp(selIndex_, 0, int(dressListData_.size()) - 1);
    wheel_.scrollToWheelIndex(selIndex_);
    updateDressInfo();
    if (selected()->subType != announcedLook_) announce();
}

// --- Categories

std::vector<int> castleChangeView::getFilterArray() const {
    constexpr int order[] = {gSkinFilterType::ALL, gSkinFilterType::LIMIT, gSkinFilterType::HOLIDAY, gSkinFilterType::SUPREME,
                             gSkinFilterType::NORMAL};
    std::vector<int> filters;
    for (const int filter : order)
        if (filter == gSkinFilterType::ALL || std::ranges::any_of(shownKind(), [=](const DressRecord& dress) {
                return skinFilters::passes(castleSkinRead::getSkinQualityBySubType(dress.subType), filter);
            }))
            filters.push_back(filter);
    return filters;
}

void castleChangeView::updateFilterBtn() {
    const std::vector<int> plain{gSkinFilterType::ALL, gSkinFilterType::NORMAL}, filters = getFilterArray();
    filter_.setVisible((dressType_ == DressKind::Castle || dressType_ == DressKind::March) && filters != plain && filters.size() > 1);
    filter_.setFrames(skinFilterType_ == gSkinFilterType::ALL ? "buton_zb_off.png" : "buton_zb_on.png");
}

void castleChangeView::openFilter() {
    const auto view = engine::create<castleFilterView>();
    view->init({.filterArray = getFilterArray(),
                .curFilterType = skinFilterType_,
                .selHandler = [self = engine::WeakRef<castleChangeView>(this)](int filter) {
                    if (auto* wardrobe = self.get()) wardrobe->filterChangeCallBack(filter);
                }});
    view->show();
}

void castleChangeView::filterChangeCallBack(int skinFilterType) {
    skinFilterType_ = skinFilterType;
    refreshWheelScroll();
    updateFilterBtn();
    begin(getDefaultSelIndex());
}

// --- Red points

void castleChangeView::updateMenuRed() {
    for (const auto& [kind, parts] : kinds_) {
        const auto list = curTableData_.find(kind);
        const bool isNew = selType_ == WheelEntry::bag && list != curTableData_.end() && std::ranges::any_of(list->second, isNewItem);
        parts.red->setVisible(isNew);
    }
}

/// Whoever looks at it has seen it.
void castleChangeView::updateWheelRed() {
    WheelEntry* entry = selected();
    if (!entry || !entry->isNew) return;
    for (const DressRecord& dress : entry->data)
        if (isNewItem(dress)) VeskDGetCtrl<backpackCtrl>().clickNewItem(dress.itemID);
    entry->isNew = false;
    updateMenuRed();
    if (engine::Node* cell = wheel_.list().cell(selIndex_)) cell->attach<castleWheelNode>().updateRedPoint(false);
    VeskDSendMessage(MESSAGE_GREEN_POINT_UPDATE{.type = GREEN_POINT_NOTICE_TYPE::ITEMS});
}

void castleChangeView::updateRewardRed() {
    engine::part(child("Button_illustrated"), "red_Icon").setVisible(VeskDGetCtrl<dressCtrl>().getLastCanGet().count > 0);
}

// --- The wheel

/// On a shallow arc whose ends rise, and paler away from the middle.
void castleChangeView::updateWheelDressScaleAndPos(engine::Node& cell, float past) {
    constexpr float radius = 800, raise = 10, fadesOver = 276, palest = 178.5f, full = 255;
    const float brightest = engine::screenSize().h < 960 ? 0.9f : 1;
    const float away = std::min(std::abs(past), wheel_.node().size().w / 2);
    auto& tile = cell.attach<castleWheelNode>();
    tile.setContentOffset({}, radius - std::sqrt(radius * radius - away * away) + raise);
    tile.setContentOpacity(palest + (full - palest) * std::clamp(1 - away / fadesOver, 0.f, brightest));
}

void castleChangeView::checkArrowVisible() {
    constexpr size_t allInView = 3;
    for (engine::Button* arrow : {&arrowR_, &arrowL_}) arrow->setVisible(dressListData_.size() > allInView && selIndex_ >= 0);
}

/// Round and round.
void castleChangeView::step(int by, engine::Button& arrow) {
    constexpr float rest = 0.5f;
    const int count = int(dressListData_.size());
    if (!count) return;
    letRest(arrow, rest);
    wheel_.scrollToWheelIndex((selIndex_ + by + count) % count);
}

// --- The scene below

/// It would cover the look that is tried on.
static void showBubbleOfCastle(bool visible) {
    const auto* city = dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView("mainCityView"));
    engine::Node* bubble = city ? city->getBufferNodeByName("build_topTip_" + std::to_string(castleSite)) : nullptr;
    if (bubble) bubble->setVisible(visible);
}

void castleChangeView::onEnterPanel() {
    basePanel::onEnterPanel();
    VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = true}, &node());
    if (!isFromWorld_) castleChangePreview::lookAtCity();
    loadImages({"Lucency/warLvImage"}, [this] { preview_.initWorldCastle(info_.chosen()); });
    showBubbleOfCastle(false);
}

/// The floors above it have shown looks of their own.
void castleChangeView::onIntoPanel() {
    if (!announcedLook_) announce();
}

void castleChangeView::onExitPanel() {
    VeskDSendMessage(MESSAGE_CASTLE_SKIN_CHANGE{.isEnd = true});
    VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = false}, &node());
    const int64_t worn = VeskDGetCtrl<dressCtrl>().getDressOfCastle();
    MESSAGE_MAINCITYVIEW_OFFSET_BUILD look{
        .offsetType = MAINCITYVIEW_OFFSET_TYPE_BUILD, .buildIndex = castleSite, .scale = 0.9f, .skip = true};
    if (castleSkinRead::getCastleType(worn) == BUILD_CASTLE_MODEL::ICECASTLE)  // it is larger than all others
        look = {.offsetType = MAINCITYVIEW_OFFSET_TYPE_BUILD,
                .buildIndex = castleSite,
                .scale = 0.6f,
                .xOffset = 320,
                .yOffset = engine::screenSize().h - 460};
    if (isFromWorld_) showMap(true);
    else VeskDSendMessage(look);
    showBubbleOfCastle(true);
    basePanel::onExitPanel();
}

void castleChangeView::close(engine::Node* sender, engine::Phase phase) {
    basePanel::close(sender, phase);
    if (isBackToChat_ && sender && phase == engine::Phase::Ended) VeskDOpenPanel("chatView");
}

/// From the map the player goes home first, and goes on there.
void castleChangeView::leaveWorld() {
    const DressRecord* tried = info_.chosen();
    const auto goHome = [dress = tried ? tried->dressID : 0, toShop = selType_ == WheelEntry::shop] {
        const engine::Fn<> openAgain = [dress, toShop] { VeskDOpenPanel("castleChangeView", {{"dressID", dress}, {"toShop", toShop}}); };
        VeskDRemoveAllPanelFromManager();
        VeskDGoToMainCityAndSendMsg(openAgain);
    };
    VeskDShowMsgBox(i18n("Castle_skin_tips_0001"), i18n("common_text_054"), i18n("common_text_185"), [goHome](int answer, auto&) {
        if (answer == MSGBOX_CALLBACK_YES) goHome();
    });
}

void castleChangeView::fitToScreen() {
    const float raise = castleChangePreview::wheelRaise(), more = raise - std::exchange(raisedBy_, raise);
    if (!more) return;
    if (!isFromWorld_) castleChangePreview::lookAtCity();
    for (const char* name : {"Top_Img_Bg", "Top_Node_Time_Info", "Top_Node_dressName", "Top_castle_sel_effects_Bg", "Top_ScrollView_castle",
                             "Top_castle_sel_effects", "Top_btn_arrow_R", "Top_btn_arrow_L", "Top_btn_filter", "Top_text_attr_tip",
                             "Top_Size_Panel_right", "Top_Size_lattice"}) {
        engine::Node& each = child(name);
        each.setPosition(each.position() + engine::Vec2(0, more));
    }
    for (const char* name : {"Top_Size_Panel_right", "Top_Size_lattice", "Bottom_Size_ScrollView_Attr"}) {
        engine::Node& each = child(name);
        each.setSize({each.size().w, each.size().h + more});
    }
}
