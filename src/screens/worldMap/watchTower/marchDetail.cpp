#include "screens/worldMap/watchTower/marchDetail.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/worldMap/marchLists/placeLink.h"
#include "screens/worldMap/watchTower/marchKind.h"
#include "screens/worldMap/watchTower/towerPlaces.h"
#include "screens/worldMap/watchTower/watchTowerDetailArmyItem.h"
#include "screens/worldMap/watchTower/watchTowerDetailScience.h"
#include "screens/worldMap/watchTower/watchTowerProgressBar.h"
#include "state/heroes/heroes.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/watchTower.h"
#include "ui/navigation.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/heroes/heroShowBanner.h"

using engine::Node, engine::Ref, engine::Text;

marchDetail::marchDetail() : basePanel("watchTowerDetailView") {
    constexpr std::pair<const char*, const char*> parts[] = {{"Top_Button_army", "ScrollView_watchTowerDetail"},
                                                             {"Button_science", "ScrollView_science"},
                                                             {"Button_talent", "ScrollView_talent"}};
    for (const auto& [bar, view] : parts) {
        const size_t number = sections_.size();
        sections_.push_back({&child<engine::Button>(bar), &child<engine::ScrollView>(view)});
        sections_.back().bar->onClick([this, number] {
            VeskDPlaySound();
            openSection(number);
        });
    }
    child<Text>("Text_science").setText(i18n("common_text_774"));
    child<Text>("Text_talent").setText(i18n("common_text_775"));
    child<Text>("Text_totalArmyTitle").setText(i18n("common_text_584"));
    setIgnoreButton(false, i18n("common_text_1267"));
    back_.setTitle(i18n("common_text_302"));
    showBack(false);
    makeLink(child<Text>("Text_position"), [this] { clickPlace(march_.fromTile); });
    makeLink(child<Text>("Text_targetPos"), [this] {
        if (march_.to) clickPlace(Tile{march_.to->x, march_.to->y});
    });
}

void marchDetail::fitToScreen() {
    isFitted_ = true;
    const Node& army = *sections_.front().bar;
    topEdge_ = army.position().y + army.size().h / 2;
    openSection(open_);
}

void marchDetail::keep(const WatchView& march) {
    march_ = march;
    section(0).content().removeChildren();
    sections_[0].height = 0;
}

// --- The head

void marchDetail::showPlaces() {
    child<Text>("Text_position")
        .setText(march_.fromTile ? coordinatesText(*march_.fromTile) : i18n("common_text_2155", {{"x", "???"}, {"y", "???"}}));
    child("Node_target").setVisible(march_.to.has_value());
    if (!march_.to) return;
    child<Text>("Text_targetPos").setText(coordinatesText({march_.to->x, march_.to->y}));
    child<Text>("Text_target").setText(reOutDoor(*march_.to));
}

void marchDetail::clickPlace(std::optional<Tile> place) {
    if (!place) return VeskDShowMsgTip(watchTowerHint(WATCH_TOWER_VIEW_ARRIVEPOS_LV));
    if (VeskDGotoWorldMapPoint({.tilePoint = *place, .isSelected = true})) VeskDRemoveAllPrePanelFromManager(this);
}

void marchDetail::showTotalArmy(std::optional<int64_t> soldiers) {
    showTotalArmy(soldiers ? formatnumberthousands(*soldiers) : watchTowerHint(WATCH_TOWER_VIEW_ARMYTOTALCOUNT), i18n("common_text_584"));
}
void marchDetail::showTotalArmy(std::string_view text, std::string_view title) {
    child<Text>("Text_totalCount").setText(text);
    child<Text>("Text_totalArmyTitle").setText(title);
}

void marchDetail::showBack(bool shown) {
    back_.setVisible(shown);
    hide_.setPosition({shown ? besideBack_ : node().size().w / 2, hide_.position().y});
}

void marchDetail::setIgnoreButton(bool enabled, std::string_view title) {
    setUsable(hide_, enabled);
    hide_.setTitle(title);
    VeskDAutoSizeButtonText(hide_, engine::Size{200, 65});
}

// --- The sections

void marchDetail::setHeight(size_t number, float height) {
    sections_[number].height = height;
    section(number).setContentSize({section(number).size().w, height}, engine::ScrollView::Hold::Start);
    if (isFitted_) openSection(open_);
}

void marchDetail::rangeBars(size_t n) {
    if (n >= sectionCount_) return;
    sectionCount_ = n;
    if (isFitted_) openSection(0);
}

void marchDetail::openSection(size_t open) {
    open_ = open;
    const float bar = sections_.front().bar->size().h, bottom = child("Bottom_Image_backgroud").size().h;
    const float room = std::max(0.f, topEdge_ - float(sectionCount_) * bar - bottom), held = sections_[open].height;
    const float height = held > 0 ? std::min(held, room) : room;
    for (size_t i = 0; i < sections_.size(); ++i) {
        const auto& [button, view, _] = sections_[i];
        button->setVisible(i < sectionCount_);
        button->setPosition({button->position().x, topEdge_ - bar * (float(i) + 0.5f) - (i > open ? height : 0)});
        engine::part(*button, "frame_arrow").setRotation(i == open ? 0 : VeskDFPosX(90, 0));
        view->setVisible(i == open);
        view->setSize({section(0).size().w, height});
        view->setPosition({view->position().x, topEdge_ - bar * float(std::min(i + 1, sectionCount_)) - height});
    }
}

std::vector<marchDetail::Slot> marchDetail::slotsOf(const WatchView& march, bool withBanners) const {
    constexpr float banner = 125, bannerScale = 0.85f, inFront = 2;
    std::vector<Slot> slots;
    const auto addBanner = [&](Node& node, float height) {
        node.setScale(bannerScale);
        slots.push_back({Ref<Node>(&node), height, inFront});
    };
    if (withBanners && !march.heroInfo.empty()) {
        const auto heroes = engine::create<heroShowBanner>();
        heroes->initData(march.heroInfo);
        addBanner(heroes->node(), banner + heroes->getExtendHeight());
    }
    if (withBanners && !march.armsInfo.empty()) {
        const auto artifacts = engine::create<artifactShowBanner>();
        artifacts->initData(march.armsInfo);
        addBanner(artifacts->node(), banner);
    }
    const bool hasBothBanners = slots.size() == 2;
    const std::vector<TroopCount> army = march.army.value_or(std::vector<TroopCount>());
    for (const TroopCount& troop : army) {
        const auto row = engine::create<watchTowerDetailArmyItem>();
        row->initData(troop);
        if (&troop == &army.front() && !hasBothBanners) row->hideLine();
        slots.push_back({Ref<Node>(&row->node()), watchTowerDetailArmyItem::height, 1});
    }
    return slots;
}

void marchDetail::fillArmy(const std::vector<Slot>& slots, float foot, bool hasPlate) {
    constexpr float margin = 10;
    engine::ScrollView& view = section(0);
    float height = foot;
    for (const Slot& slot : slots) height += slot.height;
    setHeight(0, height);
    const auto [width, top] = view.contentSize();
    const auto place = [&](Node& node, float y, float z) {
        node.setAnchor({0.5f, 1});
        node.setPosition({width / 2, y});
        view.content().add(Ref<Node>(&node), z);
    };
    if (hasPlate) {
        const auto pattern = engine::create<watchTowerDetailArmySingle>();
        const Ref<Node> plate = engine::part(pattern->node(), "Image_abg").clone();
        plate->setSize({plate->size().w, height + foot});
        place(*plate, top, 0);
    }
    float y = top - (hasPlate ? margin : 0);
    for (const Slot& slot : slots) {
        place(*slot.node, y, slot.z);
        y -= slot.height;
    }
}

void marchDetail::showSingleArmy(bool withBanners) {
    constexpr float foot = 20;
    if (march_.army && !march_.army->empty()) return fillArmy(slotsOf(march_, withBanners), foot, true);
    const auto hint = engine::create<watchTowerDetailScience>();
    hint->showNotice(watchTowerHint(WATCH_TOWER_VIEW_ARMYCLASS));
    fillArmy({{Ref<Node>(&hint->node()), hint->returnHeigh()}}, 0, false);
}

March marchDetail::exampleAttack() {
    const auto& marches = mapCtrl().getWatchTowerQueue().getAllWatchTowerQueue();
    if (!marches.empty()) return marches.begin()->second;
    const std::vector<Uid> neighbours = lordsOfSize(Realm::seen(), castleLevelOf(Realm::seen(), Realm::seen().uid()), 1);
    if (neighbours.empty()) return {};
    constexpr int64_t way = 600, soldiers = 12000;
    const int64_t now = Realm::seen().now();
    return {.uid = neighbours.front(),
            .from = mapEndOf(Realm::seen(), cityObjectOf(Realm::seen(), neighbours.front())),
            .to = mapEndOf(Realm::seen(), mapCtrl().getOwnCity()),
            .army = {{401, soldiers / 2}, {501, soldiers / 2}},
            .heroInfo = bestHeroesOf(Realm::seen(), neighbours.front()),
            .status = gMapMoveLineStatusType::moveLineStatusTypeMoving,
            .statusStartTime = now - way / 2,
            .statusEndTime = now + way / 2,
            .totalNum = soldiers,
            .queueType = gMapMoveLineServerType::moveLineTypeAttackLord};
}
