#include "screens/army/hospital/hospitalView.h"

#include <cmath>

#include "base/calendar.h"
#include "base/constants/activityDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/radianceWarDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/lists.h"
#include "base/prices.h"
#include "base/records/army.h"
#include "base/records/city.h"
#include "base/records/league.h"
#include "base/records/seasonalWar.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/layout/styles.h"
#include "engine/list/virtualList.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/activities/activityAnswers.h"
#include "state/activities/activityShowCtrl.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/city/cityCtrl.h"
#include "state/commonCheck.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/publicRead.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/wars/radianceWarUtil.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/buildCreateResBuy.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/features.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/listRows.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(hospitalView)

namespace {
/// Three stand in a line.
constexpr ItemId shownResources[] = {gIDDef::WOOD, gIDDef::FOOD, gIDDef::IRON, gIDDef::MITHRIL, gIDDef::CRYSTAL, gIDDef::METEOR_CRYSTAL};

bool isShown(ItemId resource) { return VeskDResIsLock(resource) && (resource != gIDDef::METEOR_CRYSTAL || VeskDIsBrave8Level()); }

std::string briefly(int64_t amount) { return VeskDConvertNumberWithUnit(double(amount)); }

bool judgeIsLegendWar() {
    const auto isFought = [](int64_t id) {
        const auto& activities = VeskDGetCtrl<activityShowCtrl>();
        return activities.getStateByID(id) == gActivityState::OPEN && activities.getParamByID(id).curState == ACTIVITY_STATE::ACTIVE;
    };
    return isFought(gActivityTimeActivityID::LEGEND_LORD) || isFought(gActivityTimeActivityID::KING_STAR_BATTLE) ||
           (activityAnswers::number("hegemonCtrl.status") == gActivityState::OPEN &&
            activityAnswers::number("hegemonCtrl.curState") == ACTIVITY_STATE::ACTIVE);
}

bool judgeIsUnlockBrave() {
    return commonCheck::isOn("LEGENDARY_CRYSTAL") && commonCheck::isOn("WARFRAME_WEAR") && VeskDIsBrave8Level() &&
           armyLogic::isUnlockWarTechnology();
}
}  // namespace

hospitalView::hospitalView() : basePanel("hospitalView"), list_(child<engine::VirtualList>("Top_Size_scrollViewHospital")) {
    isHideCurrentSceneView = true;
    const auto tapped = [](engine::Button& button, auto act) {
        button.onClick([act = std::move(act)] {
            VeskDPlaySound();
            act();
        });
    };
    auto& all = child<engine::Button>("Button_Allselect");
    all.setTitle(i18n("common_text_404"));
    tapped(all, [this] { selectedAll(); });
    child<engine::Text>("Text_heal").setText(i18n("common_text_065"));
    child<engine::Text>("Text_healNow").setText(i18n("common_text_402"));
    tapped(heal_, [this] { heal(); });
    tapped(healNow_, [this] { healNow(); });
    tapped(help_, [] { VeskDShowHelpMsgTip(i18n("common_text_403")); });
    tapped(child<engine::Button>("Button_tip"), [] { VeskDOpenPanel("legendCrystalPopView"); });
    list_.setSource({.count = [this] { return int(wounded_.size()); },
                     .id = [this](int index) { return uint64_t(wounded_[size_t(index)].id); },
                     .measure = [](int) { return hospitalSingle::size; },
                     .make = makeCell<hospitalSingle>,
                     .fill = [this](engine::Node& row, int index) { fill(row.attach<hospitalSingle>(), index); }});
}

void hospitalView::open(const engine::Value& record) {
    const auto given = [&](std::string_view field) {
        return record[field].isNothing() ? std::nullopt : std::optional(record.value(field, 0));
    };
    setLV(given("lv"), given("warType"));
}

void hospitalView::setLV(std::optional<int> level, std::optional<int> warType) {
    warType_ = warType;
    const int shown = level ? *level : VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::HOSTPITAL).lv;
    title_.setTitle(buildDescribeRead::getNameAndLevel(BUILDID::HOSTPITAL, shown));
    judgeIsPyramidWar();
    updateData();
    initResData();
}

void hospitalView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { updateData(true); });
    VeskDAddMessage<MESSAGE_ARMY_DISMISSAL>(this, [this](auto&) { updateData(); });
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_TEAM_BUFF_LIST, MESSAGE_SERVER_REMAINS_WAR_PLAYER_BUFF_LIST,
                    MESSAGE_ATLANTISWAR_BUFF_NOTIFY>(this, [this](auto&) { boostsChanged(); });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { refreshRes(); });
    const auto warChanged = [this](auto&) {
        judgeIsPyramidWar();
        updateData(true);
    };
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_HOSPITALCDCHANGE, MESSAGE_SERVER_LEGENDLORD_WAR_END, MESSAGE_ATLANTISWAR_STAGE>(
        this, warChanged);
}

// --- Which hospital it is

void hospitalView::judgeIsPyramidWar() {
    using namespace worldMapDefine;
    using namespace gKingdomClassType;
    struct War {
        int kind;
        bool isHere;
        const char* note;
        bool hasHelp;
    };
    const War wars[] = {{pyramid, isInPyramid(), "common_text_3354", true},
                        {remains, isInRemains(), "remains_text_88", true},
                        {radiance, isInRadiance() || warType_ == radiance, "brightWar_text_47", false},
                        {newTrial, isInNewTrial(), "devilvalley_text_46", true},
                        {atlantis, isInAtlantis() || warType_ == atlantis, "atlantiswar_text_0150", false},
                        {nebula, isInNebula(), "nebula_war_text_0116", false}};
    const auto* war = findIn(wars, true, &War::isHere);
    isInWar_ = war != nullptr;
    isInRadience_ = isInWar_ && war->kind == radiance;
    help_.setVisible(!isInWar_ || war->hasHelp);
    warNote_.setVisible(isInWar_);
    const auto battle = VeskDGetCtrl<atlantisWarCtrl>().getWarData();
    isFoughtOut_ = isInWar_ && worldMapDefine::isFoughtOut();
    if (isFoughtOut_ && battle) warNote_.setText(i18n("hospital_text_warOver", {{"time", dateText("%H:%M", battle->warEndTime)}}));
    else if (isInWar_) warNote_.setText(i18n(war->note));

    engine::part<engine::Image>(price_, "Image_gold")
        .setFrame(isInRadience_ ? publicRead::getIcon(radianceWarDef::RADIANCE_QUARRY) : "icon_small_gold.png");
    const int64_t cooling = isInPyramid() ? VeskDGetCtrl<armyCtrl>().getHostpitalPyramidWarCDQueueTime() : 0;
    isPyramidCDOut_ = cooling <= 0;
    cooling_.setVisible(!isPyramidCDOut_);
    price_.setVisible(isPyramidCDOut_);
    child("Text_healNow").setVisible(isPyramidCDOut_);
    auto& countdown = VeskDCreateTimerLabel(cooling_);
    if (!isPyramidCDOut_) {
        countdown.setTimeLast([](const std::string& time, double) { return i18n("common_text_3250", {{"time", time}}); });
        countdown.setTimeEndListener([this] {
            cooling_.setVisible(false);
            price_.setVisible(true);
        });
        countdown.beginTime(double(cooling));
    }
    resourcePlace_.setVisible(!isInWar_);
    crystalLine_.setVisible(false);
}

// --- The wounded

hospitalView::Unit hospitalView::unitOf(ItemId id) const {
    const bool isCrossWar = worldMapDefine::isInAtlantis() || worldMapDefine::isInNebula();
    return {armyLogic::getArmyCureCostRes(id),
            isCrossWar ? armyLogic::getAtlantisWarArmyCureTime(id) : armyLogic::getArmyCureTime(id, isInRadience_)};
}

/// Few of them are for healing, and a war's next stage brings skills: he chooses anew only when healing takes another time.
void hospitalView::boostsChanged() {
    updateData(std::ranges::all_of(units_, [this](const auto& kind) { return kind.second.time == unitOf(kind.first).time; }));
}

void hospitalView::updateData(bool keepsChoice) {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    auto before = std::exchange(wounded_, {});
    if (!keepsChoice) before.clear();
    units_.clear();
    int64_t all = 0;
    for (const auto& [id, count] : army.getWoundedArmy(warType_)) {
        const auto* known = findIn(before, id, &hospitalSingle::Wounded::id);
        wounded_.push_back({id, count, known ? std::min(known->cur, count) : 0});
        all += count;
        units_[id] = unitOf(id);
    }
    const bool hasLimit = !isInWar_ && warType_.value_or(gKingdomClassType::normal) == gKingdomClassType::normal;
    const int64_t coming = army.getComingWoundedCount(warType_);
    setUsable(child<engine::Button>("Button_Allselect"), !wounded_.empty() && !isFoughtOut_);
    engine::setEmptyNotice(list_, army.whyNoneToHeal(warType_));
    const bool hasNote = coming && !wounded_.empty();  // they have their beds, too
    constexpr float plain = 273, aboveNote = 284;
    auto& line = child("Node_wounded");
    line.setPosition({line.position().x, hasNote ? aboveNote : plain});
    child<engine::Text>("Text_coming").setText(hasNote ? i18n("hospital_text_coming", {{"num", coming}}) : "");
    child<engine::Text>("Text_count")
        .setText("\u200E" + formatnumberthousands(all) + "/" +
                 (hasLimit ? formatnumberthousands(armyLogic::getHostpitalMaxCapacity().total) : i18n("common_text_max")));
    list_.refresh();
    refreshRes();
}

void hospitalView::fill(hospitalSingle& row, int index) {
    row.setSliderChangeBack([this](ItemId id, int64_t count) {
        if (const auto chosen = std::ranges::find(wounded_, id, &hospitalSingle::Wounded::id); chosen != wounded_.end())
            chosen->cur = count;
        refreshRes();
    });
    row.initData(wounded_[size_t(index)]);
}

/// It is a switch: whoever is chosen is let go first.
void hospitalView::selectedAll() {
    const bool isAnyChosen = std::ranges::any_of(wounded_, [](const auto& kind) { return kind.cur > 0; });
    for (auto& kind : wounded_) kind.cur = isAnyChosen ? 0 : kind.num;
    if (!isAnyChosen && !isInWar_) chooseWithCrystals();
    list_.refresh();
    refreshRes();
    if (outlastsWar_) VeskDShowMsgTip(i18n("hospital_text_warEnds"));
    else if (!isAnyChosen && armyInfo().empty()) VeskDShowMsgTip(i18n("hospital_text_noCrystals"));
}

/// Nobody whose crystals are missing: gold replaces all else.
void hospitalView::chooseWithCrystals() {
    int64_t crystals = ownCount(gIDDef::METEOR_CRYSTAL);
    for (auto& kind : wounded_) {
        const auto* cost = findIn(units_[kind.id].costRes, ItemId{gIDDef::METEOR_CRYSTAL}, &ItemStack::id);
        kind.cur = cost ? std::min(kind.num, crystals / cost->count) : kind.num;
        if (cost) crystals -= kind.cur * cost->count;
    }
}

// --- What the choice costs

void hospitalView::initResData() {
    constexpr int columns = 3;
    constexpr float pitch = 210, firstLine = 88;
    const bool hasCrystalLine = crystalLine_.visible();
    const float line = hasCrystalLine ? 40 : 50, lift = hasCrystalLine ? 102 : 87;
    for (hospitalResSingle* each : resources_) each->node().remove();
    resources_.clear();
    for (int slot = 0; slot < int(std::size(shownResources)); ++slot) {
        if (!isShown(shownResources[slot])) continue;
        auto row = engine::create<hospitalResSingle>();
        row->initData({shownResources[slot], 0, VeskDEnoughRes(shownResources[slot], 0).held}, {});
        const float x = 640 - float(slot % columns + 1) * pitch;
        row->node().setScale(hasCrystalLine ? 0.9f : 1);
        row->node().setPosition({VeskDFIsRA() ? x : 640 - x - row->node().size().w, firstLine - float(slot / columns) * line + lift});
        resources_.push_back(row.get());
        resourcePlace_.add(engine::Ref<engine::Node>(&row->node()));
    }
    refreshRes();
}

void hospitalView::refreshRes() {
    double seconds = 0;
    Counts needs;
    for (const auto& [id, num, cur] : wounded_) {
        const Unit& unit = units_[id];
        seconds += unit.time * double(cur);
        for (const ItemStack& cost : unit.costRes) needs[cost.id] += cost.count * cur;
    }
    goldForMissing_ = 0;
    lacksMeteor_ = false;
    for (const auto& [id, need] : needs) {
        const int64_t missing = need - VeskDEnoughRes(id, 0).held;
        if (id == gIDDef::METEOR_CRYSTAL) lacksMeteor_ = missing > 0 && !isInWar_;
        else if (missing > 0 && !isInWar_) goldForMissing_ += serviceFunctions::resConvertToGold(id, missing);
    }
    if (armyLogic::canPayInLegendCrystals()) needs = armyLogic::cureWoundedArmyResTransfer(std::move(needs));

    auto& time = child<engine::Text>("Text_healTime");
    time.setText(VeskDConvertSecondToString(std::ceil(seconds)));
    outlastsWar_ = isInWar_ && seconds > 0 && worldMapDefine::isFoughtOut(seconds);
    time.setColour(outlastsWar_ ? colours::missing : colours::value);
    child<engine::Text>("Text_woundedForce")
        .setText(i18n("common_text_2534", {{"num", int64_t(std::ceil(armyltCtrl::powerOf(armyInfo())))}}));
    showNeeds(needs);
    showLegendCrystal(needs);
    showPrice(seconds);
    showButtons(seconds);
}

void hospitalView::showNeeds(const Counts& needs) {
    std::vector<hospitalResSingle::Need> all;
    for (const hospitalResSingle* row : resources_)
        all.push_back({row->resource(), valueIn(needs, row->resource()), VeskDEnoughRes(row->resource(), 0).held});
    for (size_t place = 0; place < resources_.size(); ++place) resources_[place]->initData(all[place], all);
}

void hospitalView::showLegendCrystal(const Counts& needs) {
    const int64_t held = ownCount(gIDDef::LEGEND_CRYSTAL);
    const bool counts = isInWar_ ? worldMapDefine::isInLegendLord() : held > 0 && judgeIsLegendWar();
    crystalLine_.setVisible(counts && judgeIsUnlockBrave());
    if (!crystalLine_.visible()) return;
    engine::part<engine::Text>(crystalLine_, "Text_need").setText(briefly(valueIn(needs, gIDDef::LEGEND_CRYSTAL)));
    engine::part<engine::Text>(crystalLine_, "Text_have").setText("\u200E/" + briefly(held));
    VeskDToCenter(engine::part(crystalLine_, "Node_res"), 0);
}

void hospitalView::showPrice(double seconds) {
    auto& price = engine::part<engine::Text>(price_, "Text_gold");
    if (isInRadience_) {
        needGold_ = radianceWarUtil::quarryFor(seconds);
        price.setText("\u200E" + briefly(needGold_) + "/" + briefly(radianceWarUtil::getRadianceQuarryItemNum()));
        showPayable(price, radianceWarUtil::checkRadianceQuarryEnough(needGold_), colours::value);
    } else {
        needGold_ = serviceFunctions::timeConvertToGold(seconds, serviceFunctions::GoldWork::Army) + goldForMissing_;
        price.setText(formatnumberthousands(needGold_));
        showPayable(price, VeskDEnoughGold(needGold_, true), COLOR3::WHITE);
    }
    VeskDToCenter(price_, 6, VeskDFIsRA());
}

void hospitalView::showButtons(double seconds) {
    child<engine::Text>("Text_heal").setColour(lacksMeteor_ ? colours::missing : COLOR3::WHITE);
    const bool canHeal = seconds > 0 && !isFoughtOut_;
    setUsable(heal_, canHeal);
    setUsable(healNow_, canHeal && (isInWar_ ? isPyramidCDOut_ : !lacksMeteor_));
}

// --- Healing

hospitalView::Counts hospitalView::armyInfo() const {
    Counts chosen;
    for (const auto& [id, num, cur] : wounded_)
        if (cur > 0) chosen[id] = cur;
    return chosen;
}

/// The screen waits for no answer: whoever opens it again sees the new state.
void hospitalView::cure(int mode) {
    VeskDGetCtrl<armyCtrl>().cureWoundedArmyReq(armyInfo(), mode, warType_);
    closePanel();
}

void hospitalView::heal() {
    if (isInWar_) cure(OPERATE_MODE::NORMAL);
    else resNeedToHeal();
}

void hospitalView::resNeedToHeal() {
    WholeCosts costs;
    bool lacksMeteor = false;
    for (const hospitalResSingle* row : resources_) {
        if (row->resource() == gIDDef::METEOR_CRYSTAL) lacksMeteor = row->returnDeta() < 0;
        else costs.resources.push_back({row->resource(), row->needed()});
    }
    const std::vector<ItemStack> missing = costs.missing().retCostRes;
    if (!missing.empty() && uiManager::offerQuickAdd(missing)) return;
    if (lacksMeteor) return VeskDShowMsgTip(i18n("Soldiers_armor_text_90"));
    if (missing.empty()) return cure(OPERATE_MODE::NORMAL);
    offerTopUp(costs, RESBUYVIEW_TYPE::HEAL_ARMY, [self = engine::WeakRef(this)] {
        if (hospitalView* view = self.get(); view && !view->wounded_.empty()) view->cure(OPERATE_MODE::GOLD_REPLACE);
    });
}

void hospitalView::healNow() {
    if (isInRadience_) {
        if (!radianceWarUtil::checkRadianceQuarryEnough(needGold_)) return VeskDShowMsgTip(i18n("brightWar_text_48"));
        if (!worldMapDefine::isInRadiance() && worldMapDefine::inInCrossWar()) return VeskDShowMsgTip(i18n("brightWar_text_156"));
        return cure(OPERATE_MODE::IMMEDIATELY);
    }
    const auto answered = [self = engine::WeakRef(this)](int answer, bool) {
        hospitalView* view = self.get();
        if (answer == MSGBOX_CALLBACK_YES && view && VeskDEnoughGold(view->needGold_)) view->cure(OPERATE_MODE::IMMEDIATELY);
    };
    const std::string question = worldMapDefine::withFreeHealing(i18n("common_text_3398"));
    VeskDShowBuyBox({.msg = withPriceOfMissing(question, goldForMissing_), .gold = needGold_, .title = i18n("common_text_065")}, answered)
        .onlyAt([self = engine::WeakRef(this)] { return self.get() ? self.get()->needGold_ : 0; });
}
