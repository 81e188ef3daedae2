#include "screens/alliance/territory/allianceBuildInfoView.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "screens/alliance/territory/allianceBuildInfoSingle.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/permissionCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(allianceBuildInfoView)

using namespace gAllianceBuildingStatus;

allianceBuildInfoView::allianceBuildInfoView()
    : basePanel("allianceBuildInfoView"),
      buildState_(BUILD),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_troops")),
      more_(list_, child<engine::Text>("Text_notice"), {.top = 0}, [this] {
          constexpr size_t pageSize = 8;
          std::vector<int64_t> page = waitingIds();
          page.resize(std::min(page.size(), pageSize));
          load(std::move(page));
      }) {
    isHideCurrentSceneView = true;
    auto& demolishButton = child<engine::Button>("Button_remove");
    demolishButton.setTitle(i18n("common_text_728"));
    demolishButton.onClick([this] { demolish(); });
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .id =
                         [this](int index) {
                             const Row& row = rows_[size_t(index)];
                             return uint64_t(row.march ? row.march : -1 - row.place);
                         },
                     .measure =
                         [this](int index) {
                             return engine::Size{640, allianceBuildInfoSingle::getSingleH(unfoldedIn(rows_[size_t(index)]))};
                         },
                     .make = makeCell<allianceBuildInfoSingle>,
                     .fill = [this](engine::Node& cell, int index) { fillRow(cell, index); }});
}

/// Without a record the first that stands, if there is one.
void allianceBuildInfoView::open(const engine::Value& record) {
    const auto& buildings = VeskDGetCtrl<allianceBuild>();
    const int64_t wanted = record.value("bid", int64_t{0});
    int64_t bid = wanted;
    for (const ResourceBuilding& building : buildings.getBuildingList())
        if (!bid && buildings.getBuilding(building.getBID(), building.getIID())) bid = building.getBID();
    if (wanted && !buildings.getBuilding(wanted, wanted)) return refuseRecord("the alliance has no such building on the map");
    initData(bid, record.value("iid", bid));
}

void allianceBuildInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE>(this, [this](auto& page) { updateList(page); });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILD_INFOLIST_ADD>(this, [this](auto& message) {
        if (buildSingle_ && message.data.to.id == buildSingle_->getMapObjectId()) add(message.data);
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILD_INFOLIST_DEL>(this, [this](auto& message) {
        if (buildSingle_) remove(message.data);
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILD_INFOLIST_REFRESH>(this, [this](auto&) {
        if (buildSingle_) initData(buildSingle_->getBID(), buildSingle_->getIID());
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_BUILD_INFOLIST_DEMOLISH>(this, [this](auto& gone) {
        if (buildSingle_ && gone.bid == buildSingle_->getBID() && gone.iid == buildSingle_->getIID()) closePanel();
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_MEMBER_UPDATE>(this, [this](auto&) { showRights(); });
    VeskDAddMessage<MESSAGE_MAINSCEN_GOTO_FOREG_BACK_GROUD>(this, [this](auto&) { closePanel(); });
}

void allianceBuildInfoView::initData(int64_t bid, int64_t iid) {
    const auto building = VeskDGetCtrl<allianceBuild>().getBuilding(bid, iid);
    if (!building) return;
    const bool isFirst = !buildSingle_;
    buildSingle_ = building;
    if (isFirst) VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
    openTimeUp();
    load(waitingIds());

    const std::string name = allianceDesRead::getBuildName(bid);
    const auto alliance = VeskDGetCtrl<allianceMgr>().getAlliance();
    widget<commonFramTitle>("CCS_commonFramTitle_title").setTitle(formatPlayerName(alliance ? alliance->abbr : "", name));
    child<engine::Image>("Sprite_build").setFrame(allianceDesRead::getBuildIcon(bid));
    showRights();
}

static bool mayDemolish() { return VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::SET_BUILDING); }
void allianceBuildInfoView::showRights() { child<engine::Button>("Button_remove").setBright(mayDemolish()); }

// --- The building

void allianceBuildInfoView::openTimeUp() {
    const int before = std::exchange(buildState_, buildSingle_->getBuildingStatus());
    if (buildState_ == BUILD) showConstruction();
    if (buildState_ == COMPLETE) showGathering();
    if (buildState_ != before && !queueIds_.empty()) showRows();
}

void allianceBuildInfoView::setRow(int row, std::string_view title, std::string_view value, bool isShown) {
    const std::string number = std::to_string(row);
    for (const auto& [name, text] : {std::pair("Text_title_" + number, title), {"Text_value_" + number, value}}) {
        child(name).setVisible(isShown);
        child<engine::Text>(name).setText(text);
    }
}

void allianceBuildInfoView::showConstruction() {
    const auto outOf = [](int64_t reached, int64_t total) { return i18n("common_text_155", {{"member", reached}, {"total", total}}); };
    const auto [reached, needed] = buildSingle_->getBuildValueInfo();
    const int64_t troops = buildSingle_->getCurNumOfSoldier(), room = buildSingle_->getMaxNumOfSoldier();
    const int64_t left = buildSingle_->getBuildRemainTime();
    setRow(1, i18n("common_text_2140", {{"point", ""}}), outOf(reached, needed));
    setRow(2, i18n("common_text_2135"), outOf(troops, room));
    setRow(3, i18n("common_text_2136"), VeskDConvertSecondToString(double(left)), left > 0);
    child<engine::Text>("Text_name").setText(i18n(room ? "common_text_043" : "common_text_2139"));
    child<engine::Text>("Text_log").setText(i18n("common_text_2137", {{"build", allianceDesRead::getBuildName(buildSingle_->getBID())}}));
    VeskDSendMessage(MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE{troops, room});
}

void allianceBuildInfoView::showGathering() {
    const Tile place = buildSingle_->getPos();
    const auto [speed, num] = mapCtrl().getSuperResCollInfo(buildSingle_->getIID(), place.x, place.y);
    setRow(1, i18n("common_text_766", {{"time", ""}}), VeskDConvertSecondToString(double(buildSingle_->getRemainLifeTime())));
    setRow(2, i18n("common_text_572"), perHourText(speed));
    setRow(3, i18n("common_text_573"), formatnumberthousands(num));
    child<engine::Text>("Text_name").setText(i18n(num ? "common_text_830" : "common_text_2224"));
    child<engine::Text>("Text_log").setText(i18n("common_text_2142"));
}

/// It asks twice.
void allianceBuildInfoView::demolish() {
    if (!buildSingle_) return;
    if (!mayDemolish()) return VeskDShowMsgTip(i18n("notice_0073"), "#icon_alliance_R4.png", &child("Button_remove"));
    const std::string name = allianceDesRead::getBuildName(buildSingle_->getBID());
    const std::string question = i18n("common_text_2144", {{"build", name}});
    const auto ask = [](const std::string& text, engine::Fn<> agreed) {
        VeskDShowMsgBox(text, i18n("common_text_490"), i18n("common_text_185"), [agreed](int answer, commonPromptBox&) {
            if (answer == MSGBOX_CALLBACK_YES) agreed();
        });
    };
    ask(question, [=, self = engine::WeakRef<allianceBuildInfoView>(this), building = *buildSingle_] {
        ask(question + "\n" + i18n("common_text_2145", {{"build", name}}), [=] {
            VeskDGetCtrl<allianceBuild>().demolishBuilding(building.getBID(), building.getIID());
            if (self.get()) self.get()->closePanel();
        });
    });
}

// --- The marches at it

/// Without ids it asks for the whole list.
void allianceBuildInfoView::load(std::vector<int64_t> ids) {
    const Tile place = buildSingle_->getPos();
    const auto request = [=, iid = buildSingle_->getIID()] { mapCtrl().reqSuperResQueuesByIds(place.x, place.y, iid, ids); };
    VeskDAskForPage(list_, request, ids.empty());
}

std::vector<int64_t> allianceBuildInfoView::waitingIds() const {
    std::vector<int64_t> waiting = queueIds_;
    std::erase_if(waiting, [this](int64_t id) { return marches_.contains(id); });
    return waiting;
}

/// Each record belongs to its own march, in whatever order pages and arrivals come.
void allianceBuildInfoView::updateList(const MESSAGE_ALLIANCE_BUILD_INFOLIST_UPDATE& page) {
    if (page.allQueueIds) {
        queueIds_ = *page.allQueueIds;
        std::erase_if(marches_, [this](const auto& known) { return !std::ranges::count(queueIds_, known.first); });
    }
    for (const March& march : page.queues)
        if (std::ranges::count(queueIds_, march.id)) marches_[march.id] = march;
    showRows();
}

/// A gatherer who arrives stands at the top, a builder behind the others.
void allianceBuildInfoView::add(const March& march) {
    if (!std::ranges::count(queueIds_, march.id)) {
        const auto firstWaiting = std::ranges::find_if(queueIds_, [this](int64_t id) { return !marches_.contains(id); });
        queueIds_.insert(buildState_ == BUILD ? firstWaiting : queueIds_.begin(), march.id);
    }
    marches_[march.id] = march;
    showRows();
}

void allianceBuildInfoView::remove(int64_t march) {
    std::erase(queueIds_, march);
    marches_.erase(march);
    showRows();
}

/// Places stand below the builders, where one more opens when all are taken, and above the gatherers the player's own. While marches are
/// still to come, there are none.
void allianceBuildInfoView::showRows() {
    using namespace gAWarRallyMemberType;
    rows_.clear();
    const bool isBuilding = buildState_ == BUILD, isWhole = waitingIds().empty();
    if (isWhole && !isBuilding && !mapCtrl().hasQueue2AllianceBuild(buildSingle_->getIID())) rows_.push_back({.type = OPEN});
    for (const int64_t id : queueIds_)
        if (marches_.contains(id)) rows_.push_back({.type = FULL, .march = id});
    if (isWhole && isBuilding) {
        const int builders = int(rows_.size()), places = std::max(buildSingle_->getMaxNumOfQueue(), builders + 1);
        for (int place = builders; place < places; ++place) rows_.push_back({.type = OPEN, .place = place});
        rows_.push_back({.type = gAWarRallyMemberType::LOCK, .place = -2});
    }
    more_.setMore(!isWhole);
    list_.refresh();
}

const March* allianceBuildInfoView::unfoldedIn(const Row& row) const {
    return launched_.contains(row.march) ? &marches_.at(row.march) : nullptr;
}

void allianceBuildInfoView::fillRow(engine::Node& cell, int index) {
    const Row& row = rows_[size_t(index)];
    auto& single = cell.attach<allianceBuildInfoSingle>();
    single.setClickCallBack([this, march = row.march] { toggle(march); });
    single.initData(row.march ? &marches_.at(row.march) : nullptr, row.type, *buildSingle_, unfoldedIn(row));
}

void allianceBuildInfoView::toggle(int64_t march) {
    if (!launched_.erase(march)) launched_.insert(march);
    const auto row = std::ranges::find(rows_, march, &Row::march);
    if (row != rows_.end()) list_.changed(int(row - rows_.begin()));
}
