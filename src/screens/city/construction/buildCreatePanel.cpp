#include "screens/city/construction/buildCreatePanel.h"

#include "base/constants/buildDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/guideDef.h"
#include "base/lists.h"
#include "base/records/guide.h"
#include "base/records/items.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/construction/buildCreateInfoPanel.h"
#include "screens/city/construction/buildCreateScrollSingle.h"
#include "screens/city/mainCityView.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/guide/guideCtrl.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "ui/guide/hand.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/scrollers.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildCreatePanel)

/// It asks him to turn the wheel down to the military tent.
constexpr int wheelLesson = 12001;

buildCreatePanel::buildCreatePanel() : basePanel("buildCreatePanel") {
    fadeInDelay = 0.3f;
    bindBtnClose();
    build_.setTitle(i18n("common_text_042"));
    build_.onClick([this] { build(); });
    onlyWhile([this] { return !VeskDGetCtrl<cityCtrl>().getBuildCellByIndex(buildIndex); });  // an earlier order may come late
}

void buildCreatePanel::open(const engine::Value& record) {
    const int type = record.value("buildType", BUILD_TYPE::OUTER);
    setBuildTypeAndData(type, record.value("buildIndex", buildLogic::freeSite(type ? BUILDID::FARM : BUILDID::COLLEGE).value_or(0)));
}

void buildCreatePanel::onMessageListener() {
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { refresh(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>(this, [this](auto&) { setBuildTypeAndData(buildType, buildIndex); });
    VeskDAddMessage<MESSAGE_SERVER_GUIDE_END>(this, [this](auto&) { endWheelGuide(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_CREATE_POINT>(this, [this](auto& wish) {
        if (wish.bid) selectWheelByBid(*wish.bid);
        if (wish.key == "wheel") showWheelGuide();
    });
}

void buildCreatePanel::onEnterPanel() {
    VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = true}, &node());
    if (auto* city = cityBuildMgr.mainCity) city->showSigns(false);  // they would shine through the wheel
    constexpr float height = 0.6f;
    if (buildIndex)
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{
            .buildIndex = buildIndex, .xOffset = VeskDFPosX(190), .yOffset = engine::screenSize().h * height, .yShare = height});
}

void buildCreatePanel::onExitPanel() {
    if (auto* city = cityBuildMgr.mainCity) city->showSigns(true);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.offsetType = MAINCITYVIEW_OFFSET_TYPE_RECOVER});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_PREVIEW{buildIndex});
    if (VeskDIsGameGuide() == wheelLesson) VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
}

/// A chapter of tasks waits for the military tent.
static bool tentIsDue() {
    constexpr int64_t chapter = 4103200, task = 4103203;
    const auto& tasks = VeskDGetCtrl<newPlayerTaskCtrl>();
    return tasks.getCurChapterID() == chapter && !tasks.isTaskFinish(task);
}

/// The wheel is made anew when other buildings may stand there than before.
void buildCreatePanel::setBuildTypeAndData(int type, int64_t index) {
    buildType = type;
    buildIndex = index;
    auto list = buildLogic::getCanBuildList(type);
    const bool same = selectWheel && std::ranges::equal(list, tableBuildList, {}, &buildLogic::Buildable::bid, &buildLogic::Buildable::bid);
    tableBuildList = std::move(list);
    if (!same) return makeWheel();
    for (size_t i = 0; i < items_.size(); ++i) items_[i]->initData(tableBuildList[i]);
    refresh();
}

void buildCreatePanel::makeWheel() {
    const bool first = !selectWheel;
    if (selectWheel) std::exchange(selectWheel, {})->remove();
    items_.clear();
    Items nodes;
    for (const auto& entry : tableBuildList) {
        items_.push_back(engine::create<buildCreateScrollSingle>());
        items_.back()->initData(entry);
        items_.back()->node().setAnchor({0.5f, 0.5f});
        nodes.push_back(&items_.back()->node());
    }
    const int64_t led = first ? mildGuideManager::getVariate("buildCreatePanel").value("bid", int64_t{0}) : 0;
    if (led && buildIndex) mildGuideManager::updateIndex(buildIndex);
    const int64_t missing = first ? std::exchange(GLOBAL_BUILD_PRE_BID, {}).value_or(0) : 0;
    const int64_t wanted = missing ? missing : led ? led : first && tentIsDue() ? int64_t{BUILDID::MILITARY_TENT} : 0;
    if (const auto found = std::ranges::find(tableBuildList, wanted, &buildLogic::Buildable::bid); found != tableBuildList.end())
        tableCurIndex = int(found - tableBuildList.begin());
    tableCurIndex = std::min(tableCurIndex, std::max(0, int(items_.size()) - 1));
    if (!items_.empty()) {
        const engine::Size view{360, centre_.size().h};
        selectWheel = VeskDCreateWheelScrollView(nodes, view, 130, {.circleR = 450.f});
        selectWheel->setInertiaValue(0.1f);
        selectWheel->setItemSelectedListener([this](int place) { selected(place); });
        centre_.add(selectWheel).setPosition({VeskDFPosX(280, 640) - (VeskDFIsRA() ? 0 : view.w), 0});
        selectWheel->selectedCellIndex(tableCurIndex);
    }
    refresh();
    if (!first || !selectWheel) return;
    constexpr float untilWheel = 0.4f, untilGuide = untilWheel + 0.6f;
    selectWheel->setVisible(false);
    VeskDCreateDelayTimer(
        id(),
        [this] {
            if (!selectWheel) return;
            selectWheel->setVisible(true);
            selectWheel->unfoldAction(0.5f);
        },
        untilWheel);
    for (engine::Text* text : {&name_, &description_, &need_, &count_}) {
        text->setOpacity(0);
        text->run(engine::fadeTo(0.5f, 255));
    }
    build_.setScale(0.1f);
    build_.run(engine::sequence({engine::scaleTo(0.3f, 1.2f), engine::scaleTo(0.1f, 1)}));
    VeskDCreateDelayTimer(
        id(),
        [this] {
            leadToTent();
            learnToTurnWheel();
        },
        untilGuide);
}

void buildCreatePanel::leadToTent() {
    const bool isTent = selectWheel && tableBuildList[size_t(tableCurIndex)].bid == BUILDID::MILITARY_TENT;
    if (isTent && tentIsDue() && build_.enabled() && !VeskDIsGameGuide()) mildGuideManager::drawFingerToTarget(build_);
}

/// Nobody has led him here: he would take the first buildings for all that there are.
void buildCreatePanel::learnToTurnWheel() {
    const auto tent = std::ranges::find(tableBuildList, BUILDID::MILITARY_TENT, &buildLogic::Buildable::bid);
    const bool isLed = mildGuideManager::getVariate("buildCreatePanel").value("bid", int64_t{0}) != 0;
    if (isLed || tent == tableBuildList.end() || !tent->iscanbuild || tent - tableBuildList.begin() == tableCurIndex) return;
    VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::BUILD_BUILDING, true);
}

void buildCreatePanel::selectWheelByBid(int64_t bid) {
    const auto found = std::ranges::find(tableBuildList, bid, &buildLogic::Buildable::bid);
    if (found != tableBuildList.end()) selectWheel->selectedCellIndex(int(found - tableBuildList.begin()), 0.3f);
}

void buildCreatePanel::selected(int place) {
    if (place == tableCurIndex) return;
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    if (top && top != this) return selectWheel->selectedCellIndex(tableCurIndex);
    tableCurIndex = place;
    if (VeskDIsGameGuide() == wheelLesson && tableBuildList[size_t(place)].bid == BUILDID::MILITARY_TENT) {
        VeskDSendMessage(MESSAGE_SERVER_CLOSE_GUIDE{});
        VeskDGetCtrl<guideCtrl>().CompleteGuideStep(wheelLesson);
        endWheelGuide();
    }
    refresh();
    leadToTent();
}

void buildCreatePanel::refresh() {
    const bool any = !tableBuildList.empty();
    const buildLogic::Buildable entry = any ? tableBuildList[tableCurIndex] : buildLogic::Buildable{};
    name_.setText(any ? buildDescribeRead::getName(entry.bid) : i18n("common_text_042"));
    description_.setText(any ? buildDescribeRead::getBrief(entry.bid) : i18n("common_text_nothingToBuild"));
    build_.setEnabled(entry.iscanbuild && !guide_);
    build_.setBright(entry.iscanbuild);

    const auto needs = any && !entry.iscanbuild ? buildLogic::isCanBuild(entry.bid).requirement : std::nullopt;
    const auto missing =
        needs ? std::ranges::find(needs->_retPreCond, false, &Requirement::Building::isreach) : decltype(needs->_retPreCond.begin()){};
    need_.setVisible(needs && missing != needs->_retPreCond.end());
    if (need_.visible())
        need_.setText(i18n("common_text_763", {{"name", buildDescribeRead::getName(missing->bid)}, {"level", missing->blv}}));
    count_.setVisible(any && buildType == BUILD_TYPE::OUTER);
    count_.setText(i18n("common_text_739", {{"cur", VeskDGetCtrl<cityCtrl>().getBuildCount(entry.bid)},
                                            {"max", cityltCtrl::buildAttr(entry.bid, BUILD_ATTR::BMAXCOUNT)}}));
    VeskDToCenter(child("Node_state"), 24, VeskDFIsRA());
    if (any && buildIndex) VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_PREVIEW{buildIndex, entry.bid});
}

void buildCreatePanel::build() {
    VeskDPlaySound();
    selectWheel->selectedCellIndex(tableCurIndex);
    auto panel = engine::create<buildCreateInfoPanel>();
    panel->setFromCreate(true);
    panel->initBuildData({tableBuildList[tableCurIndex].bid, 0, buildIndex});
    panel->show();
}

engine::Node* buildCreatePanel::gameGuide_getTarget(std::string_view itemName) {
    if (itemName == "drag:wheel") return &child("Size_Node_wheelArea");  // as much of it as the panel below leaves free
    if (itemName != "tent") return basePanel::gameGuide_getTarget(itemName);
    const auto* tent = findIn(items_, BUILDID::MILITARY_TENT, [](const auto& item) { return item->entry().bid; });
    return tent ? &(*tent)->node() : nullptr;
}

/// A finger that turns the wheel to where the other buildings are, until the guide goes on.
void buildCreatePanel::showWheelGuide() {
    if (guide_ || !selectWheel) return;
    using namespace engine;
    guide_ = create<Node>();
    guide_->name = "wheelGuideEffectNode";
    const Ref<Node> finger = VeskDFingerAction({.isHideEffect = true, .isStopAction = true, .isTutorial = true});
    const float top = centre_.size().h * 0.76f;
    std::array<Vec2, 4> way{Vec2(VeskDFPosX(565), top), Vec2(VeskDFPosX(485), top - 50), Vec2(VeskDFPosX(485), top - 190),
                            Vec2(VeskDFPosX(480), top - 260)};
    if (tableBuildList[tableCurIndex].bid <= BUILDID::SAWMILL) std::ranges::reverse(way);  // upwards brings the later ones
    auto& orbit = guide_->add(create<Sprite>("frame_build_orbit.png"));
    orbit.setAnchor({0.5f, 0.5f});
    orbit.setPosition((way.front() + way.back()) / 2.f);
    orbit.setFlip(!VeskDFIsRA(), false);
    finger->run(forever(sequence({place(way[0]), engine::show(), fadeTo(0.2f, 255), scaleTo(0.2f, 1.2f), scaleTo(0.2f, 1), delay(0.5f),
                                  bezierTo(1, way[1], way[2], way[3]), delay(0.5f), fadeTo(0.5f, 0), hide(), delay(0.5f)})));
    guide_->add(finger);
    centre_.add(guide_, 9);
    refresh();
}

void buildCreatePanel::endWheelGuide() {
    if (guide_) std::exchange(guide_, {})->remove();
    refresh();
}
