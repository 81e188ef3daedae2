/*
 * Lists the masteries in a two-column grid and leads from a tapped one to its detail or to a
 * building site. readMasteries rebuilds the sorted masteryList and fill turns its entries into
 * cells, so the list has to be read before the grid is built or updated. A change message runs
 * both again, and an unlock also opens the pop-up that leads on to the detail. needBack goes along
 * with that pop-up.
 */
#include "screens/masteries/masteryMainView.h"

#include "base/constants/guideDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "screens/masteries/masteryJumps.h"
#include "screens/masteries/masteryLockPopView.h"
#include "screens/masteries/masteryViewSingleItem.h"
#include "state/city/cityCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/panelManager.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/GridScrollView.h"

REGISTER_VIEW(masteryMainView)

/// The last row is filled up with an empty cell.
static int masteryCells(size_t entries) { return int(entries + entries % 2); }

masteryMainView::masteryMainView() : basePanel("masteryMainView"), grid_(child("Top_Size_ScrollView_build").attach<GridScrollView>()) {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("CCS_commonFramTitle_build");
    title.setTitle(i18n("specialization_text_03"));
    title.setBtnHelpClickCallBack(showMasteryHelp);
    template_.setVisible(false);
    readMasteries();
    const auto makeCell = [this] { return shownCopy(template_); };
    // Five masteries ask for six cells and four for four, so fill must cope with an index one past
    // the end of the list.
    grid_.init({.col = 2, .top = 17, .w = template_.size().w, .h = template_.size().h}, masteryCells(masteryList.size()), makeCell,
               [this](engine::Node& cell, int index) { fill(cell, index); });
}

void masteryMainView::fitToScreen() {
    constexpr float underTitle = 72;
    for (const char* name : {"Image_left", "Image_right"}) {
        engine::Node& side = child<engine::Node>(name);
        side.setSize({side.size().w, engine::screenSize().h - underTitle});
    }
}

void masteryMainView::onMessageListener() {
    VeskDAddMessage<MESSAGE_MASTERY_VIEW_REFRESH>(this, [this](auto& change) { refresh(change); });
}

void masteryMainView::onExitPanel() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{}); }

/// The lesson begins with an unlock. Who has stars to assign already is past it.
void masteryMainView::endShow() {
    auto& guide = VeskDGetCtrl<guideCtrl>();
    // The empty test also guards the calls to front() below. The front entry can stand for the
    // whole list because readMasteries has sorted it.
    if (masteryList.empty() || guide.getCurForceGuideStep()) return;
    if (masteryList.front().state == MASTERY_STATE::canLock) guide.updateGuideModule(gGuideModule::BUILD_MASTERY);
    else if (masteryList.front().state != MASTERY_STATE::lock) guide.testCompleteGuide(gGuideStep::BUILD_MASTERY_STEP);
}

engine::Node* masteryMainView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName == "Button_close") return node().find(itemName);
    // An empty grid may have no first cell, hence the test before Node_build is looked up in it.
    const engine::Node* first = grid_.list().cell(0);
    return itemName == "Button_unlock" && first ? first->find("Node_build") : nullptr;
}

void masteryMainView::readMasteries() {
    const auto rising = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::build_mastery);
    masteryList.clear();
    for (const auto& entry : specializationRead::getMasteryList()) {
        masteryList.push_back({entry, specializationRead::getMasteryState(entry.building, entry.mastery)});
        // `rising` is empty when no such queue exists. The mastery being raised gets weight 0 in
        // place of the one that came with its state.
        if (rising && rising->data.bid == entry.building) masteryList.back().sortWeight = 0;
    }
    // Entries of equal weight are arranged by `order`.
    std::ranges::sort(masteryList, {}, [](const Listed& listed) { return std::pair(listed.sortWeight, listed.order); });
}

void masteryMainView::fill(engine::Node& cell, int index) {
    // The filler cell gets a default Listed; the item hides its content when the building id is 0.
    const Listed listed = size_t(index) < masteryList.size() ? masteryList[size_t(index)] : Listed{};
    auto& item = cell.attach<masteryViewSingleItem>();
    // Items count from 1: cell 4 gets index 5, and clickBuildCallback takes the 1 off again to
    // reach masteryList[4].
    item.initData({index + 1, listed.state, listed.building, listed.mastery});
    item.setClickBuildHandler([this](int tapped) { clickBuildCallback(tapped); });
}

void masteryMainView::doDelayAction(int64_t mid) {
    // needBack drops only when the request was sent. If a demolition prevents the unlock, the flag
    // stays as it was.
    if (tryMasteryUnlock(specializationRead::getBuildID(mid), mid)) needBack = false;
}

void masteryMainView::clickBuildCallback(int index) {
    const int64_t bid = masteryList[size_t(index - 1)].building;
    const auto& city = VeskDGetCtrl<cityCtrl>();
    const int64_t iid = city.getBuildMaxLv(bid).iid;
    // Looked up before the jump because the detail is for a standing building; without a cell the
    // tap leads to a site instead.
    const bool stands = city.getBuildCell(specializationRead::getRatedBuilding(bid), iid).has_value();
    VeskDRemoveAllPrePanelFromManager(this);
    if (stands) mainCityFunctions::masteryJumpToDetailView(bid, iid, true);
    else mainCityFunctions::masteryJumpToSite(bid);
}

void masteryMainView::refresh(const MESSAGE_MASTERY_VIEW_REFRESH& change) {
    readMasteries();
    grid_.updateNum(masteryCells(masteryList.size()));
    // Other changes need no more than the updated grid.
    if (change.name != MasteryChange::Unlock) return;
    VeskDRemoveAllPrePanelFromManager(this);
    const auto news = engine::create<masteryLockPopView>();
    news->initData({change.bid, needBack});
    news->show();
}
