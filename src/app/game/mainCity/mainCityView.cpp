#include "app/game/mainCity/mainCityView.h"

#include "app/constdef/buildDef.h"
#include "app/constdef/cityBuildConstDef.h"
#include "app/game/cityBuild/cityBuildCreator.h"
#include "app/game/cityBuild/cityBuildMgr.h"
#include "app/game/mainCity/cityGround.h"
#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/citySites.h"
#include "app/game/mainCity/mainCityDefine.h"
#include "app/game/viewClass.h"
#include "engine/input/touch.h"
#include "engine/store/table.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"
#include "state/city/cityCtrl.h"

REGISTER_VIEW(mainCityView)

using engine::Node;
using engine::Vec2;
using namespace mainCityDefine;

mainCityView::mainCityView() : baseView(engine::Ref<Node>(engine::create<Node>())) {
    const engine::Size screen = engine::screenSize();
    node().setSize(screen);
    viewScrollView = &node().add(engine::create<engine::ScrollView>());
    viewScrollView->setSize(screen);
    viewScrollView->setAxis(engine::ScrollView::Axis::Both);
    viewScrollView->setBounce(false);
    viewScrollView->setContentSize({groundWidth, groundHeight});
    viewScrollView->setZoomRange(minScale, maxScale);
    containerView = &viewScrollView->content();
    ground_ = &containerView->add(engine::create<cityGround>(), layer::ground);
    buildings = &containerView->add(engine::create<Node>(), layer::buildings);
    signs_ = &containerView->add(engine::create<Node>(), layer::signs);
    Node& air = containerView->add(engine::create<Node>(), layer::air);
    marks = &containerView->add(engine::create<Node>(), layer::marks);
    viewNodes = {{"default", &air}, {"mainCityOuter", &air}};
}

void mainCityView::finishCreation() {
    baseView::finishCreation();
    addScenery();
    for (const CitySite& site : citySites::all()) makeSite(site);
    cityParts::makeAll(*this);
}

void mainCityView::onEnterOther() {
    cityBuildMgr.initWithData(this);
    for (const CitySite& site : citySites::all()) bind(site.index);
    const CitySite* castle = citySites::find(cityBuildConstDef::buildIndexDef::index_Castle);
    const auto camera = cityBuildFunction::getCurrentMainCityPos(castle ? castle->at + Vec2(-119, 60) : Vec2(groundWidth, groundHeight) / 2.f);
    viewScrollView->lookAt(camera.pos, camera.scale);
    ground_->paintAround(camera.pos);
}

void mainCityView::onExitOther() {
    cityBuildFunction::setCurrentMainCityPos(viewScrollView->centre(), viewScrollView->zoom());
    if (cityBuildMgr.mainCity == this) cityBuildMgr.clean();
}

void mainCityView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_BTN_EVENT>(this, [this](auto& event) { touched(event); });
    VeskDAddMessage<MESSAGE_CITY_CELL_CHANGED>(this, [this](auto& change) { bind(change.index); });
}

// --- Sites and buildings

/// Walls, houses, plants: whatever nobody builds. res/tables/cityProps.csv.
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

void mainCityView::makeSite(const CitySite& site) {
    Standing& standing = sites_[site.index];
    const bool ordinary = std::ranges::count(BUILD_INDEX, site.index) && !site.bid;
    if (!ordinary) return;
    auto& tile = containerView->add(engine::create<engine::Panel>(), layer::sites);
    tile.setSize({site.outer() ? 200.f : 230.f, site.outer() ? 100.f : 115.f});
    tile.setAnchor({0.5f, 0.5f});
    tile.setPosition(site.at + site.middle());
    engine::onTouch(tile, [this, index = site.index, node = &tile](engine::Touch&, engine::Phase phase) {
        if (phase != engine::Phase::Moved) touched({index, node, phase});
        return true;
    });
    engine::setTouch(tile, engine::Touch::Pass);
    standing.tile = &tile;
}

void mainCityView::stand(int64_t index, int64_t bid) {
    const CitySite* site = citySites::find(index);
    if (!site) return;
    Standing& standing = sites_[index];
    if (standing.build) standing.build->removeFromCity();
    standing.build = cityBuildCreator::createBuild(bid);
    standing.build->setBuildIndex(index);
    standing.build->node().name = "build_" + std::to_string(index);
    standing.build->node().setPosition(site->at);
    buildings->add(standing.build, depthAt(site->at.y));
    standing.build->raiseSigns(*signs_, site->sign);
}

/// The building that the site's cell names, in the state that it tells.
void mainCityView::bind(int64_t index) {
    const CitySite* site = citySites::find(index);
    if (!site) return;
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCellByIndex(index);
    const int64_t bid = cell ? cell->bid : site->bid;
    Standing& standing = sites_[index];
    if (!bid) {
        if (const auto old = std::exchange(standing.build, nullptr)) old->removeFromCity();
        return;
    }
    if (!standing.build || standing.build->bid != bid) stand(index, bid);
    if (cell) standing.build->initWithBuildCell(*cell);
    else standing.build->initWithoutCell();
}

cityBuildBaseEntity* mainCityView::getBuildByIndex(int64_t index) const {
    const auto found = sites_.find(index);
    return found == sites_.end() ? nullptr : found->second.build.get();
}

std::optional<int64_t> mainCityView::getBuildIndexByBid(int64_t bid, std::optional<int64_t> iid) const {
    const cityBuildBaseEntity* best = nullptr;
    for (const auto& [index, standing] : sites_) {
        const auto* build = standing.build.get();
        if (!build || build->getBuildBid() != bid || (iid && build->getIid() != *iid)) continue;
        if (!best || build->getBuildLv() > best->getBuildLv()) best = build;
    }
    return best ? std::optional(best->getBuildIndex()) : std::nullopt;
}

Node* mainCityView::getBuildBtnByIndex(int64_t index) const {
    const auto found = sites_.find(index);
    if (found == sites_.end()) return nullptr;
    Node* own = found->second.build ? found->second.build->getNode("buildBtn") : nullptr;
    return own ? own : found->second.tile;
}

// --- Taps

/// Several areas may lie under the finger; the first whose diamond holds it answers.
void mainCityView::touched(const MESSAGE_MAINCITYVIEW_BUILD_BTN_EVENT& event) {
    if (event.eventType == engine::Phase::Began) {
        if (pressed_ || !event.ref || event.ref != getBuildBtnByIndex(event.index)) return;
        if (cityBuildFunction::isTouchPointInBuildTile(engine::lastTouch(*event.ref).point, *event.ref)) pressed_ = event.index;
    } else if (event.index == pressed_) {
        pressed_ = 0;
        if (event.eventType == engine::Phase::Ended && !engine::lastTouch(*event.ref).dragged()) tapped(event.index);
    }
}

void mainCityView::tapped(int64_t index) {
    currentSelectBuild = getBuildByIndex(index);
}
void mainCityView::hideTip() {}
