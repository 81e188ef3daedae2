/*
 * Shows what a work in the city needs and brings, and starts it: a new building, a building's next
 * level, or the opening of locked ground. open() picks one of three Kind tables, and the answers
 * to the base panel (wording, needs, check, send) go through kind_. The needs turn into rows and
 * the rows into a status that says what hinders the work; beforeWork() may still stop it or ask
 * first. goTo() can hand the open panel over to another building, so what one subject shows or
 * hides must not linger for the next.
 */
#include "screens/city/construction/buildCreateInfoPanel.h"

#include <cmath>

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/SDKDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/arena.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/records/research.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/phone/phone.h"
#include "engine/scene/part.h"
#include "engine/texture/texture.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/construction/buildOfferBadge.h"
#include "screens/city/construction/buildUnlockedSingleInfoView.h"
#include "screens/city/construction/warLevelDial.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "state/city/buildFacts.h"
#include "state/city/buildLogic.h"
#include "state/city/buildMoreInfoRead.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/commonCheck.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/guide/guideCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/research/offerCtrls.h"
#include "ui/costs.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(buildCreateInfoPanel)

static Requirement needsOfArea(int64_t areaid) {
    Requirement needs;
    const cityltCtrl::Area* area = cityltCtrl::getOpenGoundInfo(areaid);
    // The conditional yields a copy that lives as long as the loop, so an area without information
    // is walked as an empty list and needs nothing.
    for (const auto& [id, count] : area ? area->costRes : std::vector<ItemStack>{}) {
        const int64_t held = VeskDGetCtrl<cityCtrl>().getResCount(id);
        // Costs of 0 get no row. A cost of 500 with 300 held gives a row that isn't met.
        if (count > 0) needs._retCostRes.push_back({id, count, held, held >= count});
    }
    return needs;
}

/// What its three kinds of work differ in.
struct buildCreateInfoPanel::Kind {
    Wording wording;
    std::optional<Requirement> (*needs)(const buildCreateInfoPanel& panel);
    // One signature for all three; ground uses none of the arguments.
    ErrCode (*check)(int64_t index, int mode, const Requirement& needs, int64_t bid);
    void (buildCreateInfoPanel::*send)(int mode);
    void (buildCreateInfoPanel::*show)();
    bool takesTime = true;  // else it has no gold price either
};
// The three tables are also told apart by address, as in kind_ == &nextLevel, so kind_ must point
// at one of them and never at a copy.
const buildCreateInfoPanel::Kind buildCreateInfoPanel::newBuilding{
    .wording = {"common_text_042", "common_text_379", "common_text_744", RESBUYVIEW_TYPE::BUILD},
    .needs = [](const buildCreateInfoPanel& panel) { return buildLogic::isCanBuild(panel.subject_.bid).requirement; },
    .check = buildLogic::build,
    .send = &buildCreateInfoPanel::sendBuilding,
    .show = &buildCreateInfoPanel::initBuildView};
const buildCreateInfoPanel::Kind buildCreateInfoPanel::nextLevel{
    .wording = {"common_text_055", "common_text_378", "common_text_745", RESBUYVIEW_TYPE::UPGRADE, true},
    .needs = [](const buildCreateInfoPanel& panel) { return buildLogic::isCanUpgrade(panel.subject_.bid, panel.subject_.iid).requirement; },
    .check = buildLogic::upgrade,
    .send = &buildCreateInfoPanel::sendUpgrade,
    .show = &buildCreateInfoPanel::initUpgradeView};
// Ground has nothing to check before it is sent, so its check returns an empty ErrCode.
const buildCreateInfoPanel::Kind buildCreateInfoPanel::ground{
    .wording = {.begin = "common_text_740"},
    .needs = [](const buildCreateInfoPanel& panel) { return std::optional(needsOfArea(panel.areaid_)); },
    .check = [](int64_t, int, const Requirement&, int64_t) { return ErrCode{}; },
    .send = &buildCreateInfoPanel::unlock,
    .show = &buildCreateInfoPanel::initUnlockView,
    .takesTime = false};

buildCreateInfoPanel::buildCreateInfoPanel(engine::Body body)
    : buildWorkPanel(std::move(body)),
      tutor_(*engine::create<buildOfferBadge>(
          child("Node_WiseTutor"), VeskDGetCtrl<wiseTutorCtrl>(),
          buildOfferBadge::Parts{"Button_WiseTutor", "Image_WiseIcon", "Text_WiseTime", "wiseTutorBuffPop", "activity_name_wiseTutor"})),
      artisans_(
          *engine::create<buildOfferBadge>(child("Node_artisanHouse"), VeskDGetCtrl<artisanHouseCtrl>(),
                                           buildOfferBadge::Parts{"Button_ArtisanHouse", "Image_ArtisanIcon", "Text_ArtisanTime",
                                                                  "ArisanHouseBuffPop", "activity_name_9001399", "ArtisanHouseMain"})) {
    unlocked_.onClick([this] { btnUnlockedCallBack(); });
    engine::onTap(child("Image_unlocks"), [this](engine::Touch&) { btnUnlockedCallBack(); });  // the whole card, not only its picture
    help_.onClick([this] { btnHelpCallBack(); });
}

// An areaid other than 0 wins over "build", and without either it is an upgrade. What the record
// leaves out is filled in: a farm as bid, a free site for a new building.
void buildCreateInfoPanel::open(const engine::Value& record) {
    const int64_t bid = record.value("bid", int64_t{BUILDID::FARM});
    if (const int64_t area = record.value("areaid", int64_t{0})) initUnlockData(area);
    else if (record.value("build", false)) initBuildData({bid, 0, record.value("index", buildLogic::freeSite(bid).value_or(0))});
    else {
        // Without an iid the highest building of that kind is meant. The index comes from its
        // cell, or is 0 if there is none.
        const int64_t iid = record.value("iid", VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid).iid);
        const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, iid);
        initUpgradeData({bid, iid, record.value("index", cell ? cell->index : 0)});
    }
}

void buildCreateInfoPanel::initBuildData(const Subject& subject) {
    // Before begin(), as the methods that answer for the work read through kind_.
    kind_ = &newBuilding;
    begin(subject);
    if (subject.bid == BUILDID::MIRACLE) VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_PREVIEW{subject.index, subject.bid});
}

void buildCreateInfoPanel::initUpgradeData(const Subject& subject) {
    // Nothing is left to raise, so the panel closes before kind_ and the subject change.
    if (buildLogic::buildLvIsFull(subject.bid, subject.iid)) return runActClose();
    kind_ = &nextLevel;
    // The dial may still stand at the level of the building shown before, when goTo() or a further
    // upgrade uses the panel again.
    dial_.startAgain();
    begin(subject);
}

void buildCreateInfoPanel::initUnlockData(int64_t areaid) {
    kind_ = &ground;
    // Ground is known by its area alone; the subject stays empty.
    areaid_ = areaid;
    begin({});
}

void buildCreateInfoPanel::onMessageListener() {
    buildWorkPanel::onMessageListener();
    refreshOn<MESSAGE_WISE_TUTOR_REFRESH, MESSAGE_ARTISAN_HOUSE_REFRESH>();
    VeskDAddMessage<MESSAGE_BUILD_INFO_UPGRADE>(this, [this](auto&) { closeByBuildLock(); });
}

void buildCreateInfoPanel::closeByBuildLock() {
    // A site without a building has nothing that could be locked, so the panel stays.
    const auto* building = cityBuildMgr.getBuildByIndex(subject_.index);
    if (building && building->getIsLocked()) VeskDRemoveAllPanelFromManager();
}

void buildCreateInfoPanel::onExitPanel() {
    // The monument's preview is taken down and the base's exit still runs. For other new buildings
    // with isFromCreate_ set, the base's exit is left out.
    const bool builds = kind_ == &newBuilding, miracle = subject_.index == cityBuildConstDef::buildIndexDef::index_Miracle;
    if (builds && miracle) VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_PREVIEW{subject_.index});
    else if (builds && isFromCreate_) return;
    buildWorkPanel::onExitPanel();
}

// --- The work

buildWorkPanel::Wording buildCreateInfoPanel::wording() const { return kind_->wording; }
std::optional<Requirement> buildCreateInfoPanel::readNeeds() const { return kind_->needs(*this); }
ErrCode buildCreateInfoPanel::check(int mode) const { return kind_->check(subject_.index, mode, needs_, subject_.bid); }
void buildCreateInfoPanel::send(int mode) { (this->*kind_->send)(mode); }

/// One busy builder hinders nothing while another could do it, if he stays long enough.
static std::vector<Queue> screenQueueList(const std::vector<Queue>& busy) {
    // With one builder busy and another idle the list becomes empty, so no row for time appears.
    // With two busy, both stay in it and statusOf() finds the time lacking.
    return busy.size() == 1 && buildLogic::getIdleBuildQueue() ? std::vector<Queue>{} : busy;
}

// The order here is that of the rows. statusOf() asks by type, so it doesn't depend on it.
BuildNeeds buildCreateInfoPanel::rowsOf(const Requirement& needs) const {
    BuildNeeds rows;
    addNeeds(rows, BUILD_CONDITION_TYPE_TIME, screenQueueList(needs._buildQueueList));
    addNeeds(rows, BUILD_CONDITION_TYPE_BUILD, needs._retPreCond);
    if (needs._retPreNebulaTower) rows.push_back({BUILD_CONDITION_TYPE_NEBULATOWER, *needs._retPreNebulaTower});
    addNeeds(rows, BUILD_CONDITION_TYPE_WE, needs._retCostWEs);
    addNeeds(rows, BUILD_CONDITION_TYPE_TOOL, needs._retCostTools);
    addNeeds(rows, BUILD_CONDITION_TYPE_RES, needs._retCostRes);
    return rows;
}

buildWorkPanel::Status buildCreateInfoPanel::statusOf(const BuildNeeds& rows) const {
    // The first hindrance found decides, so the order of these tests is their rank: missing
    // buildings, then what can't be bought, the builder, items and last resources. If both items
    // and resources are lacking while a builder is free, the result is CANT_BY_TOOL.
    if (lacks(rows, {BUILD_CONDITION_TYPE_BUILD, BUILD_CONDITION_TYPE_NEBULATOWER})) return CANT_BY_BUILD;
    const bool tools = lacks(rows, {BUILD_CONDITION_TYPE_TOOL, BUILD_CONDITION_TYPE_WE}),
               resources = lacks(rows, {BUILD_CONDITION_TYPE_RES});
    // Ground is not sold for gold, and the nebula palace not for items.
    if ((!kind_->takesTime && resources) || (subject_.bid == BUILDID::NEBULA_PALACE && tools)) return CANT_BY_BUILD;
    if (lacks(rows, {BUILD_CONDITION_TYPE_TIME})) {
        const auto& queues = VeskDGetCtrl<queueCtrl>();
        // If the second builder is already hired, he is busy as well and the player has to wait;
        // only otherwise is he offered for rent.
        const bool isHired = queues.getBuilderStay() > 0 || queues.queryQueue(gQueueTypeDef::charge_build_queue);
        return isHired ? CANT_BY_BUILDER : NEED_BUY_BUILDER;
    }
    return tools ? CANT_BY_TOOL : resources ? CANT_BY_RES : CAN_BUILD;
}

int64_t buildCreateInfoPanel::freeTime() const {
    // -1 stands for work without any time, so that it can't be taken for a time of 0.
    if (!kind_->takesTime) return -1;
    // A new building has no cell yet, and so passes on no level.
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCellByIndex(subject_.index);
    return buildLogic::getFreeSpeedUpTime(cell ? std::optional(cell->lv) : std::nullopt);
}

void buildCreateInfoPanel::sendBuilding(int mode) {
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_CREATE_BUILD{subject_.index, subject_.bid});
    VeskDGetCtrl<cityCtrl>().addBuildReq(subject_.index, mode, subject_.bid);
    if (subject_.bid == BUILDID::MILITARY_TENT && !VeskDIsGameGuide()) VeskDGetCtrl<guideCtrl>().CompleteGuideStep(12001);
}

void buildCreateInfoPanel::sendUpgrade(int mode) {
    const auto [bid, iid, index] = subject_;
    using namespace CITYBUILD_HARVESTSTATE;
    auto* building = cityBuildMgr.getBuildByIndex(index);
    // Only resource buildings are asked, and NONE also covers a missing building. So the harvest
    // below never meets a null pointer.
    const int harvest = building && buildLogic::getOutBuildIsResBuild(bid) ? building->getHarvestState() : CITYBUILD_HARVESTSTATE_NONE;
    // What lies ready is brought in before the upgrade is requested.
    if (harvest == CITYBUILD_HARVESTSTATE_SOME || harvest == CITYBUILD_HARVESTSTATE_MUCH) building->harvestRes();
    VeskDSendMessage(MESSAGE_BUILD_UPGRADE{index, bid, iid});
    VeskDGetCtrl<cityCtrl>().upgradeBuildReq(index, mode, bid);
}

// After an upgrade the panel can go on with the same building until its level is full; a new
// building and ground are done with one work.
bool buildCreateInfoPanel::goesOn() const { return kind_ == &nextLevel && !buildLogic::buildLvIsFull(subject_.bid, subject_.iid); }
std::string buildCreateInfoPanel::busyTip() const { return i18n("common_text_743"); }

void buildCreateInfoPanel::btnUpCallBack() {
    // Ground goes directly to unlock(), which takes no notice of the mode.
    if (kind_ == &ground) send(OPERATE_MODE::NORMAL);
    else buildWorkPanel::btnUpCallBack();
}

void buildCreateInfoPanel::unlock(int /*mode*/) {
    VeskDPlaySound();
    VeskDGetCtrl<cityCtrl>().openGroundReq(areaid_);
    // The area shows that it waits for the answer, as the panel is closed right after this.
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_LOCKAREA_REQ_LOADING{areaid_});
    closeAll();
}

/// The new weekly card is for castles up to that level: its holder waits for its end, or pays for being done at once.
static bool weekCardHolds(int level) {
    // Holds at exactly this level: castles below or above it are raised as usual.
    return commonCheck::isOn("NEW_WEEK_CARD") && level == CASTLE_LV15_LIMITED &&
           VeskDGetCtrl<rechargeActivityCtrl>().checkHasbuyNewWeekcard();
}

/// He holds a rank among castles of his size, and the next one belongs to others.
static bool losesArenaRank(int level) {
    const auto leaves = [=](const ArenaInfo& arena) {
        // Without a rank there is no section, and so nothing to lose.
        const auto* section = arena.myRank ? arenaltCtrl::sectionGraded(arena.arenaGroup) : nullptr;
        // level[1] is the highest castle level of the section. If it is 10, a castle of level 10
        // would leave with 11, while one of level 9 stays.
        return section && level + 1 > section->level[1];
    };
    const auto [local, global] = VeskDGetCtrl<arenaCtrl>().getBattleInfo();
    return leaves(local) || leaves(global);
}

/// What the castle's next level ends, if anything.
static std::string warningForCastle(int level, bool atOnce) {
    // Only the first warning that fits is shown, so the order is their rank. This one is left out
    // when the work is done at once.
    if (!atOnce && commonCheck::isOn("CASTLE_LVUP_TIPS") && level == CASTLE_LV7_LIMITED) return i18n("common_text_928_wib");
    // The help works up to and including its highest level, so the warning comes at exactly that
    // level, when the next one would end it.
    const bool tutor = VeskDGetCtrl<wiseTutorCtrl>().isBuffEffect() && level == wiseTutorRead::getMaxEffectCastleLv();
    const bool artisans = VeskDGetCtrl<artisanHouseCtrl>().isBuffEffect() && level == artisanHouseltCtrl::getMaxEffectCastleLv();
    if (tutor || artisans) return i18n("Battle_Towers_37", {{"lv", level}});
    if (losesArenaRank(level)) return i18n("arena_text_outgrows");
    // An empty text means that there is nothing to ask.
    return level == CASTLE_LV5_LIMITED ? i18n("common_text_928") : "";
}

void buildCreateInfoPanel::beforeWork(bool atOnce, engine::Fn<> then) {
    // Only an upgrade has a building that may be busy. For the other kinds, and if the building
    // isn't found, this stays null and the check is skipped.
    auto* raised = kind_ == &nextLevel ? cityBuildMgr.getBuildByIndex(subject_.index) : nullptr;
    if (raised && !raised->checkCanTrainOrUpgrade()) return;
    // The warnings concern the castle alone; other buildings start at once.
    if (subject_.bid != BUILDID::CASTLE) return then();
    const int level = VeskDGetCtrl<cityCtrl>().getCastleLevel();
    // Ends here without calling then, so the work doesn't start. Done at once, it passes.
    if (!atOnce && weekCardHolds(level)) return void(VeskDShowMsgBox(i18n("new_weeklycard_tips_01"), i18n("common_text_204")));
    const std::string warning = warningForCastle(level, atOnce);
    // then runs at most once: directly, or when the player says yes to the warning. If he doesn't,
    // nothing has been sent yet.
    if (warning.empty()) then();
    else VeskDShowMsgBox(warning, i18n("common_text_204"), {}, onYes(std::move(then)));
}

void buildCreateInfoPanel::scrollSingleCallBack(const BuildNeed& need) {
    // Only rows of this type carry a Requirement::Building, so the type has to be tested before
    // as<>().
    if (need.singleType == BUILD_CONDITION_TYPE_BUILD) goTo(need.as<Requirement::Building>().bid);
    else buildWorkPanel::scrollSingleCallBack(need);
}

/// Goes on with the building that has to be higher, if it can be raised now; else points at it.
void buildCreateInfoPanel::goTo(int64_t bid) {
    const auto& city = VeskDGetCtrl<cityCtrl>();
    // Of several buildings of the kind the highest one is taken, since it is the nearest to what
    // is required.
    const auto cell = city.getBuildCell(bid, city.getBuildMaxLv(bid).iid);
    const auto* building = cell ? cityBuildMgr.getBuildByIndex(cell->index) : nullptr;
    // A building that has a cell but isn't found in the city counts as idle.
    const std::string_view state = building ? building->getState() : "idle";
    const bool produces = buildLogic::getOutBuildIsResBuild(bid);
    // A resource building is held up only by being built or demolished; its other states don't
    // stop an upgrade. Any other building has to be idle.
    const bool busy = produces ? state == "building" || state == "demolishing" : state != "idle";
    // A building at the castle's level still goes on here, one above it doesn't: with a castle of
    // level 10, level 10 passes and 11 leads to leaveTo().
    if (!cell || busy || city.getCastleLevel() < cell->lv) return leaveTo(bid);
    // Must come before initUpgradeData(), which puts another index in subject_; the old preview
    // couldn't be found after that.
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_PREVIEW{subject_.index});
    isSkip = true;
    initUpgradeData({bid, cell->iid, cell->index});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{
        .buildIndex = cell->index, .scale = VeskDGetBuildTypeByBid(bid) ? 1.3f : 1, .noScaleDuration = true, .noOffsetDuration = true});
    mildGuideManager::updatePanelShow(className());  // the hand goes on with it
}

// --- What it brings

void buildCreateInfoPanel::showSubject() {
    const bool upgrades = kind_ == &nextLevel;
    levels_.setVisible(upgrades);
    time_.setVisible(kind_->takesTime);
    btnUpNow_.node().setVisible(kind_->takesTime);
    name_.parent()->setVisible(kind_->takesTime);
    // First hides what only some subjects show; the kind's own show method then turns on what it
    // needs. Without this, the dial or the unlock card of the building before would remain after
    // goTo().
    for (engine::Node* later : std::initializer_list<engine::Node*>{&unlocks_, &help_, &curValue_, &dial_.node()}) later->setVisible(false);
    tutor_.setAvailable(upgrades);
    artisans_.setAvailable(upgrades);
    // After both setAvailable() calls, because the place depends on whether the tutor's badge is
    // visible.
    adjustWiseArtisanBuffPos();
    (this->*kind_->show)();
    // After the kind's show method, whose description it replaces.
    if (subject_.bid == BUILDID::NEBULA_PALACE) setSpecail();
}

/// The dial stands between the resources and the panel's name; on low screens it gets smaller.
void buildCreateInfoPanel::fitToScreen() {
    buildWorkPanel::fitToScreen();
    constexpr float usual = 196, upTo = 348, half = 126, most = 0.8f;
    const engine::Node& plate = child("Image_name");
    // The top edge of the name's plate, measured in the space where the dial is placed. If it is
    // at 222, there are 126 left up to 348, so the scale is 126 / 2 / 126 = 0.5 and the dial's
    // middle 222 + 63 = 285. At 96 the scale would be 1 and is held at 0.8.
    const float from = dial_.node().parent()->toLocal(plate.toWorld({0, plate.size().h})).y,
                scale = std::min(most, (upTo - from) / 2 / half);
    dial_.node().setScale(scale);
    // Never lower than its usual place, even if the plate leaves more room.
    dial_.node().setPosition({dial_.node().position().x, std::max(usual, from + half * scale)});
}

/// Beside the tutor's badge, or nearly in its place.
void buildCreateInfoPanel::adjustWiseArtisanBuffPos() {
    const float aside = tutor_.node().visible() ? 100 : 30;
    artisans_.node().setPosition(tutor_.node().position() - engine::Vec2(VeskDFSign(aside), 0));
}

void buildCreateInfoPanel::initBuildView() {
    name_.setText(buildDescribeRead::getName(subject_.bid));
    description_.setText(subject_.bid == BUILDID::MIRACLE ? buildDescribeRead::getBrief(subject_.bid)
                                                          : buildDescribeRead::getDes(subject_.bid));
}

void buildCreateInfoPanel::initUnlockView() {
    // btnUpNow_ is hidden for ground, so the remaining button moves to the middle.
    btnUp_.setPosition({btnUp_.parent()->size().w / 2, btnUp_.position().y});
    description_.setText(i18n("common_text_741"));
    constexpr float overNeeds = 46, underRim = 6;  // ground has no name, level or time to show there
    engine::Node& panel = child("Image_bbg");
    // The panel ends shortly above the heading of the needs. With the heading at 500 and the panel
    // at 100, top is 546, the height 446, and the close button moves to 540.
    const float top = child("Text_need").position().y + overNeeds;
    panel.setSize({panel.size().w, top - panel.position().y});
    if (closeButton) closeButton->setPosition({closeButton->position().x, top - underRim});
    // The guide points at the ground only if it can be opened now, and not while the game's guide
    // is running.
    if (buildType == CAN_BUILD && !VeskDIsGameGuide()) VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::AREA_UNLOCK);
}

void buildCreateInfoPanel::initUpgradeView() {
    const auto [bid, iid, index] = subject_;
    const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(bid, iid);
    const int level = cell ? cell->lv : 1;
    const std::string name = buildDescribeRead::getName(bid);
    // Levels that count as war levels have a view of their own; nothing below applies to them.
    if (const auto war = buildLogic::isBuildWarLv(level); war.isWar) return initWarView(level, war.level, war.progress);
    name_.setText(name + "\n" + i18n("common_text_420", {{"level", level}}));
    nextValue_.setText(std::to_string(level + 1));
    // After the texts are set, since the two stand in a row and their widths depend on them.
    VeskDAlignNodeArray(std::array<engine::Node*, 2>{&engine::part(levels_, "Text_nextLv"), &nextValue_}, VeskDFIsRA(), 12);
    // A text written for the building goes first; without one, the values that the upgrade raises
    // are listed.
    const std::string brings = buildDescribeRead::getUpgradeDes(bid);
    if (brings.empty()) initUpgradeDes(description_, buildMoreInfoRead::getUpgradeInfoData(bid, iid));
    else description_.setText(brings);
    showUnlockedInfo(level);
}

/// Ten upgrades make a war level.
void buildCreateInfoPanel::initWarView(int level, int war, double progress) {
    // A building that isn't unlocked can't gain war levels, so the panel closes instead of showing
    // them.
    if (!buildLogic::isBuildingUnlock(subject_.bid, subject_.iid)) return runActClose();
    name_.setText(buildDescribeRead::getName(subject_.bid));
    description_.setText(i18n("buildDes_upgrade_brief_301"));
    curValue_.setVisible(true);
    // Rounded, not cut: 0.29 * 100 is slightly less than 29 as a double and would show as 28%.
    curValue_.setText(VeskDFValueSuit(std::lround(progress * 100), "%"));
    // Each of the ten upgrades brings a tenth of the war level, whatever the progress so far.
    nextValue_.setText(i18n("common_text_1952", {{"value", "10%"}}));
    VeskDAlignNodeArray(std::array<engine::Node*, 3>{&engine::part(levels_, "Text_nextLv"), &curValue_, &nextValue_}, VeskDFIsRA(),
                        {12, 4});
    help_.setVisible(true);
    dial_.node().setVisible(true);
    // Ten levels further is the next war level, the other end of what the dial shows.
    dial_.initWarView(war, buildLogic::transformBuildLvToWarLv(level + 10), progress);
}

/// The nebula palace is raised with what its region yields, never with gold.
void buildCreateInfoPanel::setSpecail() {
    description_.setText(i18n("nebula_war_text_0162"));
    // Resources and a busy builder don't count here. The colour is set in either case, because it
    // could still be red from an earlier look; text and visibility change only if something is
    // lacking.
    const bool lacking = lacks(rows_, {BUILD_CONDITION_TYPE_BUILD, BUILD_CONDITION_TYPE_NEBULATOWER, BUILD_CONDITION_TYPE_TOOL});
    freeTip_.setColour(lacking ? COLOR3::RED : colours::value);
    if (!lacking) return;
    freeTip_.setVisible(true);
    freeTip_.setText(i18n("nebula_war_text_0176"));
}

void buildCreateInfoPanel::btnHelpCallBack() {
    VeskDPlaySound();
    if (userSDKManager::isSDKLogin()) return userSDKManager::showSingleFAQ(gSDKDef::FAQSingleType::WAR_LV);
    // Two lists that belong together by position, so they must stay equally long: the heading gets
    // an empty number, and gains without a plus value are left out of both.
    std::vector<std::string> texts{i18n("common_text_upgradeBrings")}, numbers{""};
    for (const auto& gain : buildMoreInfoRead::getUpgradeInfoData(subject_.bid, subject_.iid)) {
        if (gain.plusValue.empty()) continue;
        texts.push_back(gain.title);
        numbers.push_back(gain.plusValue);
    }
    VeskDShowHelpMsgTipEX(texts, numbers);
}

/// The next thing that the building unlocks, as a picture that tells more, and how many others come with it.
void buildCreateInfoPanel::showUnlockedInfo(int level) {
    // If nothing more is unlocked, or there is no picture for it, the card stays hidden, as
    // showSubject() left it.
    const auto next = buildMoreInfoRead::getNextUnlockedInfo(subject_.bid, level);
    const std::string icon = next ? buildUnlockedSingleInfoView::iconOf(subject_.bid, next->id) : "";
    if (icon.empty()) return;
    // Kept for btnUnlockedCallBack(), which opens the details of what is shown here.
    unlockedID_ = next->id;
    const engine::Size natural = engine::frameSize(icon);
    unlocked_.setFrames(icon);
    // The height stays and the width follows the picture's shape: one of 200 x 100 at a height of
    // 80 becomes 160 wide.
    unlocked_.setSize({natural.w / natural.h * unlocked_.size().h, unlocked_.size().h});
    unlocks_.setVisible(true);
    const ShownLevel at = VeskDGetBuildWarLv(next->level);
    // The first case that fits gives the text. Something far off has no level to wait for, and the
    // very next level is named as such even if it is a war level: at level 9, an unlock at 10 gets
    // common_text_1150.
    const char* when = next->isFarOff             ? "common_text_unlocksAfterResearch"
                       : next->level == level + 1 ? "common_text_1150"
                       : at.isShowWarLv           ? "common_text_unlocksAtWar"
                                                  : "common_text_unlocksAt";
    child<engine::Text>("Text_unlocked").setText(i18n(when, {{"level", at.des}}));
    auto& name = child<engine::Text>("Text_unlockedName");
    name.setText(buildUnlockedSingleInfoView::nameOf(subject_.bid, next->id));
    // Centred on the picture, so its new width has to be set before.
    name.setPosition({unlocked_.size().w / 2, name.position().y});
    auto& others = child<engine::Text>("Text_othersUnlocked");
    // With no others the line is hidden, as it would speak of 0 more.
    others.setVisible(next->others > 0);
    others.setText(i18n("common_text_andOthers", {{"count", next->others}}));
}

void buildCreateInfoPanel::btnUnlockedCallBack() {
    VeskDPlaySound();
    auto tells = engine::create<buildUnlockedSingleInfoView>();
    tells->initData(subject_.bid, unlockedID_);
    tells->show();
}
