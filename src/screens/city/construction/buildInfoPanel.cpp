/*
 * Shows one building, named by bid_ and iid_, and lets the player stop its work or demolish it.
 * The refresh() method rebuilds everything visible from the controllers, so both ids must be set
 * first. It runs on opening, on messages about queues and effects, and when a timer sees that the
 * work differs from shownWork_. A tap on a stop button leads through ask(), one question at a
 * time, to cancelQueue(), which closes the panel. Demolition goes from askToDemolish() to
 * dismantleBuild(), which checks the conditions and sends the request.
 */
#include "screens/city/construction/buildInfoPanel.h"

#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/records/effects.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/construction/buildBuyBuilderPanel.h"
#include "screens/city/construction/buildInfoSingle.h"
#include "screens/city/construction/buildMoreInfoPanel.h"
#include "screens/city/construction/fitToRows.h"
#include "screens/city/construction/warLevelDial.h"
#include "state/city/buildLogic.h"
#include "state/city/buildMoreInfoRead.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/maincityDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildInfoPanel)

using namespace gQueueTypeDef;

namespace {
/// What can be stopped: the button, the question, and the one whether the player is sure, if that is asked.
struct Work {
    // A BUILD_STATE value, the key by which workOf() finds the row. The other fields are text
    // keys, and an empty `sure` means that one question is enough.
    int state;
    std::string_view cancel, ask, sure;
};
// A state without a row here, such as NORMAL, cannot be stopped. The cancel button then offers
// demolition or is hidden.
constexpr Work works[] = {
    {BUILD_STATE::BUILDING, "common_text_384", "common_text_730", "common_text_736"},
    {BUILD_STATE::UPGRADEING, "common_text_385", "common_text_731", "common_text_736"},
    {BUILD_STATE::DEMOLISHING, "common_text_727", "common_text_732", ""},
    {BUILD_STATE::TRAINING, "common_text_383", "common_text_735", "common_text_stopsTraining"},
    {BUILD_STATE::TRAP_BUILDING, "common_text_384", "common_text_730", "common_text_737"},
    {BUILD_STATE::TREATING, "common_text_386", "common_text_733", "common_text_737"},
    {BUILD_STATE::STUDYING, "common_text_387", "common_text_734", "common_text_737"},
    {BUILD_STATE::ARMORFORG, "Soldiers_armor_text_46", "Soldiers_armor_text_41", "Soldiers_armor_text_38"},
    {BUILD_STATE::CRAFT_STUDY, "Soldiers_armor_text_45", "Soldiers_armor_text_39", "Soldiers_armor_text_40"},
};
// Null means that there is nothing to stop, and callers branch on that.
const Work* workOf(int state) {
    const auto* found = std::ranges::find(works, state, &Work::state);
    return found == std::end(works) ? nullptr : found;
}

// Turns the type of a running queue into the state whose row in `works` fits it. Hospital queues
// are asked for first, and a type that matches none of the tests counts as STUDYING.
int stateInside(int64_t queueType) {
    if (VeskDGetCtrl<queueCtrl>().isHospitalQueue(queueType)) return BUILD_STATE::TREATING;
    if (queueType == frotress_queue) return BUILD_STATE::TRAP_BUILDING;
    if (queueType == chariot_plant_queue || queueType == stables_queue || queueType == range_queue || queueType == barracks_queue)
        return BUILD_STATE::TRAINING;
    // NORMAL has no row in `works`, so no stop button appears for this queue.
    if (queueType == forge_equipment) return BUILD_STATE::NORMAL;  // a piece once begun is finished
    if (queueType == armor_forging) return BUILD_STATE::ARMORFORG;
    return queueType == craft_study ? BUILD_STATE::CRAFT_STUDY : BUILD_STATE::STUDYING;
}

// The text of the second question, or "" if the first is enough. The order matters: a row without
// `sure` wins over the special texts of the palace and the hospital, and the row's own text is the
// last resort.
std::string surelyOf(const Work& work, int64_t bid, int64_t queueType) {
    if (work.sure.empty() || (work.state == BUILD_STATE::STUDYING && bid == BUILDID::MIRACLE)) return "";
    if (bid == BUILDID::NEBULA_PALACE) return i18n("nebula_war_text_0241");
    const bool heals = work.state == BUILD_STATE::TREATING && bid == BUILDID::HOSTPITAL;
    if (heals && queueType == radiance_war_hostpital_queue) return i18n("brightWar_text_171");
    if (heals && worldMapDefine::isInWar() && !worldMapDefine::isInLegendLord()) return i18n("atlantiswar_text_0001");
    return i18n(work.sure);
}
}  // namespace

// The name of the description node is a parameter because layouts may differ in it. They may also
// lack the dial, hence the test of dial_, which stays hidden until showLevel() has a war level to
// show.
buildInfoPanel::buildInfoPanel(engine::Body body, std::string_view description)
    : basePanel(std::move(body)), description_(child<engine::Text>(description)) {
    fadeInDelay = 0.3f;
    bindBtnClose();
    more_.setTitle(i18n("common_text_376"));
    more_.onClick([this] { btnMoreCallBack(); });
    cancel_.onClick([this] { btnCancelCallBack(); });
    cancelStar_.onClick([this] { btnCancelStarCallBack(); });
    if (dial_) dial_->node().setVisible(false);
}

// A record without "iid" gets the building that getBuildMaxLv() gives for its bid, and one without
// "bid" means the farm.
void buildInfoPanel::open(const engine::Value& record) {
    const int64_t bid = record.value("bid", int64_t{BUILDID::FARM});
    initData(bid, record.value("iid", VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).iid));
}

// The ids come first, as refresh() looks everything up by them. The title comes before refresh()
// too, because it lowers room_, by which initScroll() limits the list.
void buildInfoPanel::initData(int64_t bid, int64_t iid) {
    bid_ = bid;
    iid_ = iid;
    if (bid == BUILDID::DEPOT) nameRows(i18n("lordskill_name_12021"));
    refresh();
}

/// The list gives up a strip for its title.
void buildInfoPanel::nameRows(const std::string& title) {
    constexpr float strip = 30;
    auto& text = child<engine::Text>("Text_title");
    // A title that is already there means the strip has been taken. Without this test, a second
    // initData() would shrink the list again.
    if (!text.text().empty()) return;
    text.setText(title);
    // With a room of 300, the list may now take 270 at most. The list moves down by 15, half the
    // strip, so with its anchor in the middle the lower edge stays and only the top gives way.
    room_ -= strip;
    scroll_.setSize({scroll_.size().w, scroll_.size().h - strip});
    scroll_.setPosition(scroll_.position() - engine::Vec2(0, strip / 2));
}

void buildInfoPanel::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END>(this, [this](auto& end) { buildQueueCallback(end); });
    VeskDAddMessage<MESSAGE_BUILD_INFO_UPGRADE>(this, [this](auto&) { closeByBuildLock(); });
    VeskDAddMessage<MESSAGE_EFFECTS_CHANGED>(this, [this](auto&) { refresh(); });
}

/// Its work has ended: the panel tells what can be done now, unless that was stopped here.
void buildInfoPanel::buildQueueCallback(const MESSAGE_SERVER_MAINCITYVIEW_BUILDINFO_QUEUE_END& end) {
    // A message without an iid concerns every building of that bid, one with an iid only that very
    // building.
    if (end.bid != bid_ || (end.iid && *end.iid != iid_)) return;
    // After a cancelled queue or a demolition the panel closes. After any other end it stays, the
    // panels besides it are removed, and it is filled anew.
    if (end.optype == QUEUE_OPERATE_TYPE::CANCLE || end.optype == BUILD_OPERATE_TYPE::DEMOLISH) return closePanel();
    VeskDRemoveAllExceptPanelFromManager(this);
    refresh();
}

// Closes all panels, not just this one, once the building in the city view is locked. A building
// that the view does not have changes nothing.
void buildInfoPanel::closeByBuildLock() {
    const auto* building = cityBuildMgr.getBuildByBid(bid_, iid_);
    if (building && building->getIsLocked()) VeskDRemoveAllPanelFromManager();
}

void buildInfoPanel::onEnterPanel() {
    VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = true}, &node());
    // The messages do not cover every change of the work, so the timer compares it with what is
    // shown.
    VeskdCreateTimer(id(), [this](float) { followWork(); });
}
void buildInfoPanel::onExitPanel() { VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.offsetType = MAINCITYVIEW_OFFSET_TYPE_RECOVER}); }

/// What is done inside ends without a word, and the alliance shortens it.
void buildInfoPanel::followWork() {
    // A full refresh() rebuilds the rows and buttons, so it runs only if the state or the star
    // queue has changed. Otherwise just the star button and its bar are brought up to date.
    if (std::pair(workState(), starQueue()) != shownWork_) refresh();
    else refreshCancelStarBtn();
}

// The description is set before showLevel(), which may replace it with the war text. A building
// without a cell counts as level 0 with 0 stars. At the end updateState() records the work shown,
// which followWork() compares against.
void buildInfoPanel::refresh() {
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid_, iid_);
    description_.setText(buildDescribeRead::getDes(bid_));
    showLevel(cell ? cell->lv : 0, cell ? cell->starLv : 0);
    initScroll();
    updateState();
}

void buildInfoPanel::showLevel(int level, int starLv) {
    const auto war = buildLogic::isBuildIDWarLv(bid_, level);
    // Below the war levels the number is capped at CASTLE_MAXLV_NOWAR, while a war level goes to
    // getBuildLvStr() as it is.
    std::string line = buildLogic::getBuildLvStr(war.isWar ? level : std::min(level, CASTLE_MAXLV_NOWAR));
    if (starLv > 0) line += "  " + i18n("Glory_text_24", {{"lv", starLv}});
    const auto* building = cityBuildMgr.getBuildByBid(bid_, iid_);
    const auto* kind = cityltCtrl::building(bid_);
    const bool isLocked = building && building->getIsLocked();
    // For a building that is locked or not yet unlocked, the whole line, stars included, gives way
    // to when it opens.
    if (kind && (isLocked || !buildLogic::isBuildingUnlock(bid_, iid_))) line = maincityDesRead::getOpensAt(kind->opens);
    name_.setText(buildDescribeRead::getName(bid_) + (hasLevels() ? "\n" + line : ""));

    const bool works = workState() == BUILD_STATE::UPGRADEING || (building && building->getIsTraining());
    // The dial first appears when an upgrade or training runs at a war level that is not the last.
    // Later calls get past the next test because it is visible by then, so it still follows the
    // level after the work has ended.
    const bool shows = works && war.isWar && !buildLogic::buildLvIsFull(bid_, iid_);
    if (!dial_ || !(shows || dial_->node().visible())) return;  // once shown it stays
    dial_->node().setVisible(true);
    // The second argument is the war level that belongs to ten building levels further on, so the
    // dial gets both the present step and the next.
    dial_->initWarView(war.level, buildLogic::transformBuildLvToWarLv(level + 10), war.progress);
    description_.setText(i18n("buildDes_upgrade_brief_301"));
}

// Decides on the level line, the button for the level table and the room for the buttons. A bid
// without a record has no levels.
bool buildInfoPanel::hasLevels() const {
    const cityltCtrl::Building* building = cityltCtrl::building(bid_);
    return building && (building->isupgrade || building->openstar);
}

/// Where there is nothing to list, the panel gives up its room, and without levels that of the buttons too.
void buildInfoPanel::initScroll() {
    constexpr float buttons = 84;
    const auto rows = buildMoreInfoRead::getInfoData(bid_, iid_);
    info_.setVisible(rows.empty());
    info_.setText(buildDescribeRead::getUpgradeDes(bid_));
    const bool tellsMore = !rows.empty() || !info_.text().empty();
    if (!tellsMore) {
        child("Image_well").setVisible(false);
        scroll_.setVisible(false);
    }
    // With rows 46 high, three rows ask for 138. No rows but a text ask for two rows, 92. With
    // neither, the height is 0, or -84 if the building has no levels, which gives up the strip of
    // the buttons as well. More than room_ is never asked for, and a longer list scrolls.
    const float height = tellsMore ? buildInfoSingle::height * float(rows.empty() ? 2 : rows.size()) : hasLevels() ? 0 : -buttons;
    // The rows follow after fitToRows() because list() measures scroll_ to place them and to
    // decide whether it bounces.
    fitToRows(scroll_, std::min(room_, height));
    buildInfoSingle::list(scroll_, rows, bid_);
}

// --- The buttons

int buildInfoPanel::workState() const {
    // The building's own state, such as an upgrade, goes before what is done inside. Only if that
    // is NORMAL is the queue of its kind looked up, by bid alone. The elite palace is left out of
    // that lookup, and a missing cell gives NORMAL.
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid_, iid_);
    if (!cell || cell->state != BUILD_STATE::NORMAL) return cell ? cell->state : BUILD_STATE::NORMAL;
    const auto type = buildDescribeRead::getQueueType(bid_);
    return type && bid_ != BUILDID::ELITE_PALACE && VeskDGetCtrl<queueCtrl>().queryQueue(*type) ? stateInside(*type) : BUILD_STATE::NORMAL;
}

void buildInfoPanel::updateState() {
    const Work* work = workOf(workState());
    const cityltCtrl::Building* building = cityltCtrl::building(bid_);
    const bool rises = starQueue().has_value();
    // What followWork() compares with on the next tick. Without it each tick would do a full
    // refresh.
    shownWork_ = {workState(), starQueue()};
    // Demolition is offered only if nothing runs here, no star is being raised, the record permits
    // it and the building is of the OUTER type. The same button serves for stopping work, so the
    // two exclude each other.
    const bool demolishes = !work && !rises && building && building->isdemolish && VeskDGetBuildTypeByBid(bid_) == BUILD_TYPE::OUTER;
    cancel_.setVisible(work || demolishes);
    cancel_.setTitle(i18n(work ? work->cancel : "common_text_728"));
    refreshCancelStarBtn();

    more_.setVisible(hasLevels());
    // Only visible buttons are lined up, so the visibility of all three must be settled before.
    // Two buttons get gaps of 14 and 0, three get 14 and 14, and a single one gets none.
    std::vector<engine::Node*> shown;
    for (engine::Node* button : {&more_, &cancel_, &cancelStar_})
        if (button->visible()) shown.push_back(button);
    VeskDAlignNodeArrayOnCenterX(more_.parent()->size().w / 2, shown, VeskDFIsRA(),
                                 {shown.size() > 1 ? 14.f : 0, shown.size() > 2 ? 14.f : 0});
}

/// Above it stands how far the star is that would be lost.
void buildInfoPanel::refreshCancelStarBtn() {
    const auto type = starQueue();
    cancelStar_.setVisible(type.has_value());
    if (!type) return;
    // This runs on every tick, so the bar is made once and then only given new data. It hangs on
    // the button and is hidden along with it.
    if (!starBar_) {
        starBar_ = engine::create<cityBuildStarLoadingBar>();
        starBar_->node().setAnchor({0.5f, 0.5f});
        starBar_->node().setPosition({cancelStar_.size().w / 2, cancelStar_.size().h + 19});
        cancelStar_.add(starBar_);
    }
    // The query has a result here, since starQueue() names a type only after finding its queue.
    starBar_->initData(*VeskDGetCtrl<queueCtrl>().queryQueue(*type));
    cancelStar_.setTitle(i18n(bid_ == BUILDID::STAR_BRAVE_STATUE ? "Soldiers_armor_btn_02" : "Glory_text_25"));
}

void buildInfoPanel::btnMoreCallBack() {
    VeskDPlaySound();
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid_, iid_);
    auto table = engine::create<buildMoreInfoPanel>();
    // Without a cell the table opens for level 0 and 0 stars, which marks no row.
    table->initData({bid_, cell ? cell->lv : 0, cell ? cell->starLv : 0, bid_ == BUILDID::STAR_BRAVE_STATUE});
    table->show();
}

// An absent type counts as not running, so callers may pass on an optional as it is.
static bool runs(std::optional<int64_t> queueType) { return queueType && VeskDGetCtrl<queueCtrl>().queryQueue(*queueType); }

/// One question after the other, as long as the player says yes and there is something to stop.
void buildInfoPanel::ask(const std::vector<std::string>& questions, std::optional<int64_t> queueType) {
    // Each yes calls this again with the questions that are left. With two questions, the first
    // yes asks the second, and the second yes arrives with an empty list and cancels the queue.
    // Any other answer ends the chain.
    if (questions.empty()) return cancelQueue(queueType);
    std::vector<std::string> others(questions.begin() + 1, questions.end());
    VeskDShowMsgBox(questions.front(), i18n("common_text_054"), {},
                    [self = engine::WeakRef(this), others, queueType](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES && self.get()) self.get()->ask(others, queueType);
                    })
        .onlyWhile([queueType] { return runs(queueType); }, "common_text_nothingToStop");
}

void buildInfoPanel::btnCancelCallBack() {
    VeskDPlaySound();
    const Work* work = workOf(workState());
    // Without work the button carries the demolition title, so the tap means that.
    if (!work) return askToDemolish();
    const bool builds =
        work->state == BUILD_STATE::BUILDING || work->state == BUILD_STATE::UPGRADEING || work->state == BUILD_STATE::DEMOLISHING;
    // Building, upgrading and demolishing run on a queue found by bid and iid. Work inside runs on
    // the queue that belongs to the kind of building.
    const auto type = builds ? buildLogic::getQueueType(bid_, iid_) : buildDescribeRead::getQueueType(bid_);
    std::vector<std::string> questions{i18n(work->ask), surelyOf(*work, bid_, type.value_or(0))};
    // surelyOf() gives "" where no second question is needed, and an empty box must not be shown
    // for it.
    std::erase(questions, "");
    ask(questions, type);
}

void buildInfoPanel::btnCancelStarCallBack() {
    VeskDPlaySound();
    const bool statue = bid_ == BUILDID::STAR_BRAVE_STATUE;
    // The star queue is looked up at the tap and kept through both questions, so the yes applies
    // to the queue that was asked about.
    ask({i18n(statue ? "Soldiers_armor_text_37" : "Glory_text_39"), i18n(statue ? "Soldiers_armor_text_68" : "Glory_text_40")},
        starQueue());
}

/// The queue on which the stars of this very building are raised.
std::optional<int64_t> buildInfoPanel::starQueue() const {
    // Finding a queue of one of these types is not enough, as it may belong to another building.
    // Both bid and iid must match, and the first match wins.
    for (const int64_t type : {build_star_queue, build_star_queue_privilege, glorious_upgrade}) {
        const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(type);
        if (queue && queue->data.bid == bid_ && queue->data.iid == iid_) return type;
    }
    return {};
}

void buildInfoPanel::cancelQueue(std::optional<int64_t> queueType) {
    const int work = workState();
    // Research and a star can run in the same building. The state then says STUDYING even if the
    // star is to be stopped, so the queue type is compared too before the request goes to
    // technologyCtrl.
    const bool isResearch = (work == BUILD_STATE::STUDYING || work == BUILD_STATE::CRAFT_STUDY) && queueType != starQueue();
    // The queue may have ended between the question and the answer, so it is looked up once more.
    if (!runs(queueType)) VeskDShowMsgTip(i18n("common_text_nothingToStop"));
    else if (isResearch) VeskDGetCtrl<technologyCtrl>().cancleTechnology(*queueType);
    else VeskDGetCtrl<queueCtrl>().cancelQueueReq(*queueType);
    closePanel();
}

// --- Demolition

void buildInfoPanel::askToDemolish() {
    // With a limit of, say, 3 and 3 already counted, `left` is 0 and the player gets a tip in
    // place of the question.
    const int left = City::demolitionsADay - VeskDGetCtrl<cityCtrl>().getDemolishCount();
    if (left <= 0) return VeskDShowMsgTip(i18n("Glory_text_60"));
    VeskDShowMsgBox(i18n("common_text_729", {{"num", left}}), i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef(this)](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES && self.get()) self.get()->dismantleBuild();
                    });
}

void buildInfoPanel::dismantleBuild() {
    const auto [err, needs] = buildLogic::isCanDemolish(bid_, iid_);
    const auto mastery = VeskDGetCtrl<queueCtrl>().queryQueue(build_mastery);
    // Mastery is tested in two ways, by the error and by its queue, which counts if it names this
    // bid. Both this and a rising star are told before a builder is offered for rent.
    if (err == gErrDef::Err_BUILD_MASTERY_IS_UPGRADING || (mastery && mastery->data.bid == bid_))
        return VeskDShowMsgTip(i18n("specialization_tips_10"));
    if (starQueue()) return VeskDShowMsgTip(i18n("Glory_text_50"));
    if (err == gErrDef::Err_CHARGE_QUEUE_TIME_NOT_REACH) {
        auto rental = engine::create<buildBuyBuilderPanel>();
        rental->initData(needs._demolishTime);
        rental->setHandle([self = engine::WeakRef(this)](int answer) {
            // After a yes all checks run again from the start, so demolition goes on only if
            // nothing else stands in the way.
            if (answer == MSGBOX_CALLBACK_YES && self.get()) self.get()->dismantleBuild();
        });
        // The condition copies the ids instead of holding the panel, so it can be asked even after
        // the panel has gone.
        rental->onlyWhile(
            [bid = bid_, iid = iid_] { return buildLogic::isCanDemolish(bid, iid).err == gErrDef::Err_CHARGE_QUEUE_TIME_NOT_REACH; });
        rental->show();
        return;
    }
    // The errors with an answer of their own have returned by now. The rest end in a plain
    // message.
    if (err) {
        VeskDShowMsgBox(i18n(err == gErrDef::Err_QUEUE_BUSY ? "common_text_708" : msgNotice::getTipCode(err)), i18n("common_text_054"));
        return;
    }
    // The index is read before the request goes out, because the messages after it need it
    // whatever becomes of the cell.
    const int64_t index = VeskDGetCtrl<cityCtrl>().getBuildCell(bid_, iid_)->index;
    VeskDGetCtrl<cityCtrl>().demolishBuildReq(index);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_NPC_TOP_TIP{bid_, index});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP{.buildIndex = index});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_DEMOLISH_BUILD{index});
    closePanel();
}
