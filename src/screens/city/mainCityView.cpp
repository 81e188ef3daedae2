#include "screens/city/mainCityView.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/soundDataList.h"
#include "base/lists.h"
#include "base/records/buildingRing.h"
#include "base/records/scenes.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/bounded.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/cityBuildLockArea.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/cityGround.h"
#include "screens/city/cityParts.h"
#include "screens/city/citySites.h"
#include "screens/city/ring/buildOperations.h"
#include "screens/city/ring/buildTipPanel.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "ui/basePanel.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/freeArea.h"
#include "ui/nodes/refit.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/phone/audioEngine.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(mainCityView)

using engine::Node;
using engine::Phase;
using engine::Vec2;
using namespace mainCityDefine;
using namespace cityBuildConstDef::buildIndexDef;

mainCityView::mainCityView() : baseView(engine::Ref<Node>(engine::create<Node>())) {
    fillScreen(node());
    viewScrollView = &node().add(engine::create<engine::ScrollView>());
    fillScreen(*viewScrollView);
    viewScrollView->setAxis(engine::ScrollView::Axis::Both);
    viewScrollView->setBounce(false);
    viewScrollView->setContentSize({groundWidth, groundHeight});
    viewScrollView->setZoomRange(minScale, maxScale);
    viewScrollView->onMoved([this] {
        if (viewScrollView->isDragged()) hideTip();
        VeskDIntervalCallOnce(
            id(), "prepare", [this] { prepareBuildings(); }, 0.2f);
    });
    // A finger that touched the ring too early has stopped it.
    viewScrollView->onEnded([this] {
        const auto missed = std::exchange(ringView_, std::nullopt);
        if (ringAt_ && missed && glm::distance(viewScrollView->centre(), *missed) > 1) showWholeRing();
    });
    containerView = &viewScrollView->content();
    ground_ = &containerView->add(engine::create<cityGround>(), layer::ground);
    engine::onTouch(*ground_, [this](engine::Touch& touch, Phase phase) {
        groundTouched(phase == Phase::Ended && touch.dragged() ? Phase::Cancelled : phase);
        return true;
    });
    engine::setTouch(*ground_, engine::Touch::Watch);
    ground_->onFirstDraw([this] {
        drawn_ = true;
        prepareBuildings();
        constexpr float quietSoon = 2;  // s
        VeskDCreateDelayTimer(
            id(), [] { std::ranges::for_each(gSoundPreload(), AudioEngine::preloadEffect); }, quietSoon);
    });
    buildings = &containerView->add(engine::create<Node>(), layer::buildings);
    signs_ = &containerView->add(engine::create<Node>(), layer::signs);
    Node& air = containerView->add(engine::create<Node>(), layer::air);
    names = &containerView->add(engine::create<Node>(), layer::names);
    marks = &containerView->add(engine::create<Node>(), layer::marks);
    viewNodes = {{"default", &air}, {"mainCityOuter", &air}};
}

void mainCityView::finishCreation() {
    baseView::finishCreation();
    addScenery();
    for (const CitySite& site : citySites::all()) makeSite(site);
    cityParts::makeAll(*this);
}

/// Once everything that answers the buildings' messages has entered.
void mainCityView::bindAll() {
    for (const CitySite& site : citySites::all()) bind(site.index);
    const auto camera = cityBuildFunction::getCurrentMainCityPos(headOf(index_Castle) - Vec2(0, 170));
    viewScrollView->lookAt(camera.pos, camera.scale);
}

void mainCityView::onEnterOther() {
    cityBuildMgr.initWithData(this);
    VeskDHoldPopupWindowsWhile([city = engine::WeakRef(this)] { return city.get() && city.get()->isPlayerAtWork(); });
}

/// He chooses from a ring, is being led to a building, has his finger on the city, or watches the fireworks over what was finished.
bool mainCityView::isPlayerAtWork() const {
    return ringAt_ || pressed_ || getBufferNodeByName(buildTopTipHandNodeName) || getBufferNodeByName(fireworksNodeName) ||
           viewScrollView->isDragged();
}

bool mainCityView::takesBack() {
    const bool isRingOpen = ringAt_ != 0;
    hideTip();
    return isRingOpen;
}

void mainCityView::onExitOther() {
    cityBuildFunction::setCurrentMainCityPos(viewScrollView->centre(), viewScrollView->zoom());
    if (cityBuildMgr.mainCity == this) cityBuildMgr.clean();
}

void mainCityView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CITY_STANDS>(this, [this](auto&) { bindAll(); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_BTN_EVENT>(this, [this](auto& event) { touched(event); });
    VeskDAddMessage<MESSAGE_CITY_CELL_CHANGED>(this, [this](auto& change) { bind(change.index); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CREATE_BUILD>(this, [this](auto& order) {
        if (!citySites::find(order.buildID) || getBuildByIndex(order.buildID)) return;
        stand(order.buildID, order.buildCfgID);
        sites_[order.buildID].isAsked = true;
        getBuildByIndex(order.buildID)->showAnimBuildWorker();
    });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD>(this, [this](auto& gone) { clear(gone.index); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_BRAVESTATUE_VIEW>(this, [this](auto&) { bind(index_StarBraveStatue); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_COMMUNITY_VIEW>(
        this, [](auto&) { VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_SERVICECENTER{}); });
    const auto wait = [this](int64_t index) {
        hideTip(index);
        sites_[index].isAsked = true;
    };
    VeskDAddMessage<MESSAGE_BUILD_UPGRADE, MESSAGE_MAINCITYVIEW_DEMOLISH_BUILD>(this, [wait](auto& order) { wait(order.index); });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refusal) { refused(refusal); });
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP>(this, [this](auto& wish) { hideTip(wish.buildIndex); });
    VeskDAddMessage<MESSAGE_MAINCITY_PLAY_SOUND>(this, [](auto& cue) {
        if (!VeskDCurrentTopPanelFromManager()) VeskDPlaySound(cue.classify, cue.index);
    });
}

/// Their pictures take long: those that will soon be seen are begun on other threads, the nearest first.
void mainCityView::prepareBuildings() {
    if (!drawn_) return;
    constexpr float beyond = 260;  // the screen's edges, in points of the ground
    const Vec2 middle = viewScrollView->centre(), reach = Vec2(node().size().w, node().size().h) / 2.f / viewScrollView->zoom() + beyond;
    std::vector<std::pair<float, const engine::Sprite*>> pictures;
    const auto collect = [&](auto& self, const Node& parent, Vec2 at) -> void {
        for (const auto& child : parent.children()) {
            const Vec2 away = glm::abs(at + child->position() - middle);
            const auto* sprite = away.x < reach.x && away.y < reach.y ? dynamic_cast<const engine::Sprite*>(child.get()) : nullptr;
            if (sprite) pictures.emplace_back(glm::length(away), sprite);
            self(self, *child, at + child->position());
        }
    };
    collect(collect, *buildings, {});
    std::ranges::sort(pictures, {}, &std::pair<float, const engine::Sprite*>::first);
    for (const auto& [away, sprite] : pictures) engine::prepareFrame(sprite->frame(), sprite->size());
}

// --- Sites and buildings

/// Houses, plants, boats: whatever nobody builds. res/tables/cityProps.csv.
void mainCityView::addScenery() {
    engine::readTable("cityProps", [this](const engine::Cells& cells, std::string_view frame) {
        Vec2 at{0};
        bool flipped = false;
        cells("x", at.x), cells("y", at.y), cells("flipped", flipped);
        auto& thing = buildings->add(engine::create<engine::Sprite>(std::string(frame) + ".png"), depthAt(at.y));
        thing.setAnchor(engine::frameFoot(frame));
        thing.setPosition(at);
        thing.setFlip(flipped, false);
    });
}

/// On ordinary sites the ground itself can be tapped.
void mainCityView::makeSite(const CitySite& site) {
    if (site.bid || !std::ranges::count(BUILD_INDEX, site.index)) return;
    auto& tile = containerView->add(engine::create<engine::Panel>(), layer::sites);
    tile.setSize({site.outer() ? 200.f : 230.f, site.outer() ? 100.f : 115.f});
    tile.setAnchor({0.5f, 0.5f});
    tile.setPosition(site.at + site.middle());
    tile.name = "site_" + std::to_string(site.index);
    engine::onTouch(tile, [this, index = site.index, node = &tile](engine::Touch& touch, Phase phase) {
        if (phase != Phase::Moved) touched({index, node, phase == Phase::Ended && touch.dragged() ? Phase::Cancelled : phase});
        return true;
    });
    engine::setTouch(tile, engine::Touch::Pass);
    sites_[site.index].tile = &tile;
}

void mainCityView::clear(int64_t index) {
    Standing& standing = sites_[index];
    const auto old = std::exchange(standing.build, nullptr);
    standing.isAsked = false;
    if (!old) return;
    if (currentSelectBuild == old.get()) currentSelectBuild = nullptr;
    hideTip(index);
    old->removeFromCity();
}

void mainCityView::stand(int64_t index, int64_t bid) {
    const CitySite* site = citySites::find(index);
    clear(index);
    Standing& standing = sites_[index];
    standing.build = cityBuildCreator::createBuild(bid);
    standing.build->setBuildIndex(index);
    standing.build->node().name = "build_" + std::to_string(index);
    standing.build->node().setPosition(site->at);
    constexpr float gate = 22;  // half of it stands before whoever passes through
    buildings->add(standing.build, depthAt(site->at.y - (index == index_wall ? gate : 0)));
    standing.build->raiseSigns(*signs_, site->sign);
}

/// The building that the site's cell names, in the state that it tells.
void mainCityView::bind(int64_t index) {
    const CitySite* site = citySites::find(index);
    if (!site) return;
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCellByIndex(index);
    const int64_t bid = cell ? cell->bid : site->bid;
    showPlot(*site, !bid && !citySites::lockedArea(index));
    sites_[index].isAsked = false;
    if (!bid) {
        if (getBuildByIndex(index)) VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD{index});
        return;
    }
    const auto* known = getBuildByIndex(index);
    if (known && known->bid != bid) VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD{index});  // with all that shows its work
    if (!getBuildByIndex(index)) stand(index, bid);
    if (cell) getBuildByIndex(index)->initWithBuildCell(*cell);
    else getBuildByIndex(index)->initWithoutCell();
}

void mainCityView::showPlot(const CitySite& site, bool shown) {
    Standing& standing = sites_[site.index];
    if (!standing.tile || shown == bool(standing.plot)) return;
    if (const auto old = std::exchange(standing.plot, nullptr)) return old->remove();
    const std::string frame = site.outer() ? "city_field_" + std::to_string(site.index % 3 + 1) + ".png"
                                           : "city_plot_" + std::to_string(site.index % 5 + 1) + ".png";
    standing.plot = engine::create<engine::Sprite>(frame);
    standing.plot->setAnchor(engine::frameFoot(frame));
    standing.plot->setPosition(site.at + site.middle());
    buildings->add(standing.plot, depthAt(site.at.y));
}

cityBuildBaseEntity* mainCityView::getBuildByIndex(int64_t index) const { return valueIn(sites_, index).build.get(); }

std::vector<cityBuildBaseEntity*> mainCityView::buildsOf(int64_t bid) const {
    std::vector<cityBuildBaseEntity*> found;
    for (const auto& [index, standing] : sites_)
        if (standing.build && (!bid || standing.build->getBuildBid() == bid)) found.push_back(standing.build.get());
    return found;
}

std::optional<int64_t> mainCityView::getBuildIndexByBid(int64_t bid, std::optional<int64_t> iid) const {
    const cityBuildBaseEntity* best = nullptr;
    for (const auto* build : buildsOf(bid))
        if ((!iid || build->getIid() == *iid) && (!best || build->getBuildLv() > best->getBuildLv())) best = build;
    return best ? std::optional(best->getBuildIndex()) : std::nullopt;
}

Node* mainCityView::getBuildBtnByIndex(int64_t index) const {
    const auto found = sites_.find(index);
    if (found == sites_.end()) return nullptr;
    Node* own = found->second.build ? found->second.build->getNode("buildBtn") : nullptr;
    return own ? own : found->second.tile;
}

Vec2 mainCityView::footOf(int64_t index) const {
    const CitySite* site = citySites::find(index);
    return site ? site->at + (index == index_Castle ? Vec2(-119, 9) : site->middle()) : Vec2(0);
}
Vec2 mainCityView::headOf(int64_t index) const {
    const auto* build = getBuildByIndex(index);
    const auto* picture = build ? build->getNode("buildImg") : nullptr;
    return picture ? build->node().position() + picture->position() + Vec2(0, picture->size().h * 0.2f) : footOf(index);
}

Vec2 mainCityView::getDefaultOuterCityPos() const { return footOf(index_wall) + Vec2(260, -180); }

void mainCityView::showSigns(bool shown) {
    signs_->setVisible(shown), marks->setVisible(shown);
    for (const auto& area : cityltCtrl::areas())
        if (const auto* ground = buildings->find("lockArea_" + std::to_string(area.areaid)))
            ground->attached<cityBuildLockArea>()->hideBoardAndLv(!shown);
}

void mainCityView::disableMoveForDuration(float seconds) {
    viewScrollView->setScrollable(false);
    VeskDDelayCallOnce(
        id(), "move", [this] { viewScrollView->setScrollable(true); }, seconds);
}

// --- Taps

/// Several areas may lie under the finger; the first whose diamond holds it answers.
void mainCityView::touched(const MESSAGE_MAINCITYVIEW_BUILD_BTN_EVENT& event) {
    if (event.eventType == Phase::Began) {
        if (pressed_ || !event.ref || event.ref != getBuildBtnByIndex(event.index)) return;
        if (cityBuildFunction::isTouchPointInBuildTile(engine::lastTouch(*event.ref).point, *event.ref)) pressed_ = event.index;
    } else if (event.index == pressed_) {
        pressed_ = 0;
        if (event.eventType == Phase::Ended) tapped(event.index);
    }
}

/// A finger on the ground itself: idle buildings say their names as long as it is there.
void mainCityView::groundTouched(Phase phase) {
    if (phase == Phase::Began) {
        if (!pressed_ && !ringAt_) VeskDSendMessage(MESSAGE_SHOW_NAME_ON_TOUCH{});
    } else if (phase != Phase::Moved) {
        VeskDSendMessage(MESSAGE_HIDE_NAME_ON_TOUCH{});
        if (phase == Phase::Ended && !pressed_ && ringAt_ && !std::exchange(opened_, false)) hideTip();
        opened_ = false;
    }
}

void mainCityView::tapped(int64_t index) {
    if (takesTap && takesTap(index)) return;
    const auto* site = citySites::find(index);
    auto* build = getBuildByIndex(index);
    if (!site) return;
    if (sites_[index].isAsked) return build ? build->showInvalidOpTip() : void();
    if (!build) {
        if (!citySites::lockedArea(index))
            VeskDOpenPanel("buildCreatePanel",
                           {{"buildType", site->outer() ? BUILD_TYPE::OUTER : BUILD_TYPE::INNER}, {"buildIndex", index}});
        return;
    }
    if (build->getState() == "harvesting") return collectFrom(*build);
    if (ringAt_ == index) return hideTip();
    if (build->getBuildBid() == BUILDID::MATERIAL_WORKSHOP && !build->getIsLocked()) {  // it has no ring
        hideTip();
        VeskDOpenPanel("materialFactoryView");
        return;
    }
    VeskDPlaySound("innerbuildsound", build->getBuildBid());
    openRing(index);
}

void mainCityView::collectFrom(cityBuildBaseEntity& build) {
    const int64_t index = build.getBuildIndex();
    if (build.canHarvestBatchRes()) build.harvestBatchRes();
    else build.doHarvesting();
    mildGuideManager::operationBegun("OpCollect");
    // He was led here for something else: the hand asks for one more tap.
    const int64_t bid = build.getBuildBid();
    const Node* hand = getBufferNodeByName(buildTopTipHandNodeName);
    if (hand && hand->tag == index && (!citySites::find(index)->outer() || mildGuideManager::leadsToWorkAt(bid)))
        VeskDGotoCityBuild({.bid = bid, .iid = build.getIid()});
}

void mainCityView::openRing(int64_t index) {
    auto* build = getBuildByIndex(index);
    if (!build) return;
    hideTip();
    currentSelectBuild = build;
    ringAt_ = index, opened_ = true;
    if (auto* picture = build->getNode("buildImg"); picture && !build->node().children().empty())
        picture->run(engine::sequence({engine::tintTo(0.08f, {255, 226, 170}), engine::tintTo(0.25f, {255, 255, 255})}));
    if (!ring_) marks->add(ring_ = engine::create<buildTipPanel>(), 2500);
    ring_->node().setScale(1 / viewScrollView->zoom());
    ring_->setRelyBuildBtnId(index);
    ring_->setRelyBuildCfgId(build->getBuildBid());
    ring_->setRelyBuildIid(build->getIid());
    ring_->setRelyBuildEntity(build);
    ring_->initView();
    showWholeRing();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN{true});
}

/// The ring is as wide as the screen, so the city moves until the building stands in the middle, and the bars leave the ring free. Where
/// its ground ends too soon for that, as at the cargo ship, the ring moves by the rest.
void mainCityView::showWholeRing() {
    auto* building = getBuildByIndex(ringAt_);
    if (!building) return;
    ring_->node().setPosition(footOf(ringAt_) + cityBuildViewDef::getBuildTipOffset(building->getBuildBid()));
    constexpr float aboveTitle = 59;
    const engine::Size screen = node().size();
    const engine::Rect free = freeArea();
    const float lowest = free.y + (ringStateOf(*building) || building->getIsTraining() ? 215 : 160);  // under a countdown it hangs lower
    const float highest = free.y + free.h - aboveTitle - ring_->titleHeight();
    const Vec2 at = node().toLocal(marks->toWorld(ring_->node().position()));
    const Vec2 place{screen.w / 2, engine::bounded(at.y, lowest, highest)};
    if (place == at) return;
    const float zoom = viewScrollView->zoom();
    const Vec2 centre = viewScrollView->centre() - (place - at) / zoom, edge = Vec2(screen.w, screen.h) / 2.f / zoom;
    ringView_ = glm::clamp(centre, edge, Vec2(groundWidth, groundHeight) - edge);
    viewScrollView->lookAt(centre, {}, 0.25f);
    ring_->node().setPosition(ring_->node().position() + *ringView_ - centre);
}

void mainCityView::hideTip(std::optional<int64_t> index) {
    if (!ringAt_ || (index && *index != ringAt_)) return;
    ringAt_ = 0;
    ring_->hideTip();
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN{false});
}

/// What was shown in advance goes back.
void mainCityView::refused(const MESSAGE_REQUEST_REFUSED& refusal) {
    const int64_t index = refusal.args.empty() ? 0 : refusal.args[0];
    if (refusal.request == "addBuildReq" || refusal.request == "upgradeBuildReq" || refusal.request == "demolishBuildReq") bind(index);
}
