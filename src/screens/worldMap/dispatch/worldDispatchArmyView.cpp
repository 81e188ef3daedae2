#include "screens/worldMap/dispatch/worldDispatchArmyView.h"

#include "base/constants/armyDef.h"
#include "base/constants/heroDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/army/presets/presetButtons.h"
#include "screens/worldMap/dispatch/marchQuestions.h"
#include "screens/worldMap/dispatch/worldDispatchArmySingle.h"
#include "screens/worldMap/marches/marchWords.h"
#include "state/army/armyCtrl.h"
#include "state/descriptions/goodsInWords.h"
#include "state/descriptions/msgNotice.h"
#include "state/heroes/heroCtrl.h"
#include "state/items/possessions.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marchRecord.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/heroes/heroSelectBanner.h"

REGISTER_VIEW(worldDispatchArmyView)

using engine::Button;
using engine::part;
using worldMapDefine::worldMapTipButtonType_caiji;

namespace {
void showFigure(engine::Node& screen, std::string_view name, const std::string& value, bool isMissing = false) {
    auto& text = part<engine::Text>(screen, name);
    text.setText(value);
    text.setColour(isMissing ? colours::missing : colours::value);
}

/// Which soldiers a rally doesn't take; empty: it takes all.
std::string refusedBy(const RallyTerms& terms) {
    std::string kinds;
    for (const int armyClass : terms.barredClasses) {
        const std::string kind = i18n("dispatch_first_" + std::to_string(armyClass));
        kinds = kinds.empty() ? kind : i18n("march_text_and", {{"first", kinds}, {"next", kind}});
    }
    const std::string barred = kinds.empty() ? "" : i18n("dispatch_text_barred", {{"kinds", kinds}});
    if (terms.lowestLevel <= 1) return barred;
    const std::string lowest = i18n("dispatch_text_onlyFrom", {{"level", int(terms.lowestLevel)}});
    return barred.empty() ? lowest : barred + " · " + lowest;
}

DispatchOrder nearestHunt() {
    const auto prey = mapCtrl().getClosestObject([](const MapObject& object) { return object.type == gMapObjTypeDef::mapObjTypeNpc; });
    return {.dispatchType = worldMapDefine::worldMapTipButtonType_gongji, .instanceID = prey ? prey->id : 0};
}
}  // namespace

void worldDispatchArmyView::ask(const DispatchOrder& order) {
    const auto view = engine::create<worldDispatchArmyView>();
    view->initData(order);
    view->show();
}

worldDispatchArmyView::worldDispatchArmyView()
    : basePanel("worldDispatchArmyView"), list_(child<engine::VirtualList>("Top_Size_List_troops")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("dispatch_text_title"));
    worldDispatchArmySingle::listChoice(list_, choice_, [this] { refresh(); });
    heroes_.setMode(gHeroSelectBannerStyle::dispatch);
    heroes_.setInnerSelectCallBack([this] { heroesChanged(); });
    heroes_.setRemoveCallBack([this] { heroesChanged(); });
    heroes_.setArtifactUpdateCallBack([this] { heroesChanged(); });
    addPresetChoice(node(), [this](int preset) {
        awaitedPreset_ = preset;
        VeskDGetCtrl<armyCtrl>().getArmyCompile(preset);
    });
    child<Button>("Button_select").onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("worldDispatchArmySelectView");
    });
    child<Button>("Button_quick").onClick([this] { fillOrClear(); });
    child<Button>("Button_go").onClick([this] { send(); });
}

void worldDispatchArmyView::open(const engine::Value& record) {
    if (record.fields().empty()) return initData(nearestHunt());
    const int64_t most = record.value("maxCount", int64_t{-1});
    initData({.toPoint = {record.value("x", 0), record.value("y", 0)},
              .dispatchType = record.value("dispatchType", 0),
              .instanceID = record.value("instanceID", int64_t{0}),
              .instanceType = record.value("instanceType", 0),
              .maxCount = most < 0 ? std::nullopt : std::optional(most),
              .otherData = {.massId = record.value("massId", int64_t{0})}});
}

void worldDispatchArmyView::initData(const DispatchOrder& order) {
    given_ = order;
    order_ = mapCtrl().getOrderFor(order);
    readRealm();
    heroes_.autoFillHeros();
    choice_.fill(gSoldierSelectType::SOLDIER_SELECT_TYPE_LEVEL);
    refresh();
}

void worldDispatchArmyView::updateMaxCount(int64_t troops) {
    given_.maxCount = troops;
    readRealm();
}

void worldDispatchArmyView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { readRealm(); });
    VeskDAddMessage<MESSAGE_ARMY_TEAMORGANIZE_BACKDATA>(this, [this](auto& preset) { takePreset(preset); });
    VeskDAddMessage<MESSAGE_ARMY_SELECT_TYPE>(this, [this](auto& wish) {
        choice_.fill(wish.selectType);
        refresh();
    });
    VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_SENT>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        closePanel();
    });
}

void worldDispatchArmyView::onEnterOther() {
    basePanel::onEnterOther();
    const bool isExample = !given_.instanceID && !given_.otherData.massId && given_.toPoint == Tile{};
    if (isExample) return;
    VeskdCreateTimer(id(), [this](float) { follow(); });
    follow();
}

/// Stamina comes back, a rally's time runs out. It closes as soon as nobody could be sent there, whoever he chose.
void worldDispatchArmyView::follow() {
    const MarchPlan plan = mapCtrl().getMarchPlan(order_);
    if (plan.refusal && plan.refusal != marchErrors::alreadyThere) {  // else his own have just left
        VeskDShowMsgTip(i18n(msgNotice::getTipCode(plan.refusal)));
        return closePanel();
    }
    if (!plan.refusal) plan_ = plan;  // a city may have moved
    showFigures();
}

// --- What is chosen

void worldDispatchArmyView::readRealm() {
    const MarchPlan plan = mapCtrl().getMarchPlan(order_);
    if (plan.goal.id) plan_ = plan;
    const RallyTerms named{.barredClasses = given_.otherData.massSlaveForbidArmyClass, .lowestLevel = given_.otherData.massSlaveArmyMinLv};
    auto atHand = VeskDGetCtrl<armyCtrl>().getArmyList();
    std::erase_if(atHand, [&](const auto& kind) { return !mayJoinUnder(plan_.terms, kind.first) || !mayJoinUnder(named, kind.first); });
    choice_.setTroops(atHand);
    list_.refresh();
    const std::string refused = refusedBy(plan_.terms);
    const MarchRecord* joined = mapCtrl().getMarch(order_.rally);  // it leads further than to its leader's city
    const std::string goal = joined ? marchWords::goalOf(*joined) : plan_.goal.id ? marchWords::goalOf(plan_.goal) : "";
    part<engine::Text>(node(), "Text_goal").setText(refused.empty() ? goal : refused);
    heroesChanged();
}

void worldDispatchArmyView::heroesChanged() {
    order_.heroes = heroes_.exportNewHeros();
    order_.arms = heroes_.exportArms();
    const int64_t capacity = mapCtrl().getMarchFigures(order_, plan_.goal).capacity;
    choice_.setCapacity(std::min({capacity, given_.maxCount.value_or(capacity), plan_.room.value_or(capacity)}));
    refresh();
}

void worldDispatchArmyView::takePreset(const MESSAGE_ARMY_TEAMORGANIZE_BACKDATA& preset) {
    if (preset.tid != awaitedPreset_) return;
    awaitedPreset_ = 0;
    if (!preset.redata) return VeskDShowMsgTip(i18n("dispatch_text_noPreset"));
    const auto [heroes, lieutenants] = VeskDGetCtrl<heroCtrl>().getHeroAndLieutenant(preset.heroList);
    heroes_.filterHerosByMode(heroes, preset.armsList, lieutenants);
    if (heroes_.exportHeros() != heroes || heroes_.exportLieutenant() != lieutenants || heroes_.exportArms() != preset.armsList)
        VeskDShowMsgTip(i18n(msgNotice::getTipCode(marchErrors::heroAway)));
    choice_.chooseOnly(*preset.redata);
    refresh();
}

void worldDispatchArmyView::fillOrClear() {
    VeskDPlaySound();
    if (choice_.total() > 0) choice_.chooseOnly({});
    else choice_.fill(gSoldierSelectType::SOLDIER_SELECT_TYPE_LEVEL);
    refresh();
}

void worldDispatchArmyView::refresh() {
    order_.troops = choice_.chosen();
    worldDispatchArmySingle::showChoice(list_, choice_);
    part<Button>(node(), "Button_quick").setTitle(i18n(order_.troops.empty() ? "dispatch_btn_best" : "dispatch_btn_clear"));
    part<Button>(node(), "Button_go").setBright(!order_.troops.empty());
    showFigures();
}

void worldDispatchArmyView::showFigures() {
    const auto figures = mapCtrl().getMarchFigures(order_, plan_.goal);
    const Prospect prospect = mapCtrl().getProspect(order_);
    const int64_t seconds = order_.troops.empty() ? 0 : figures.seconds, stamina = ownCount(gIDDef::STAMINA);
    const auto outOf = [](int64_t some, int64_t all) { return formatnumberthousands(some) + "/" + formatnumberthousands(all); };
    showFigure(node(), "Text_troops", outOf(choice_.total(), choice_.capacity()));
    const bool gathers = figures.yield.id != 0, showsWork = figures.work && !plan_.stamina;  // in the place of what costs nothing
    showFigure(node(), "Text_load", gathers ? goodInWords(figures.yield) : formatnumberthousands(figures.load));
    showFigure(node(), "Text_time", VeskDConvertSecondToString(double(seconds)),
               marchQuestions::lateness(order_, plan_, prospect, seconds) != nullptr);
    showFigure(node(), "Text_stamina",
               i18n(plan_.stamina ? "dispatch_text_costs" : "dispatch_text_free", {{"cost", plan_.stamina}, {"held", stamina}}),
               plan_.stamina > stamina);
    showBeds(prospect);
    child("Image_stamina").setVisible(!showsWork);
    child("Image_work").setVisible(showsWork);
    if (!showsWork) return;
    part<engine::Text>(node(), "Text_work").setText(marchWords::workOf(gathers ? worldMapTipButtonType_caiji : order_.purpose));
    showFigure(node(), "Text_workTime", VeskDConvertSecondToString(double(figures.work)));
}

/// Told when more may fall: in red if they will meet enemies, of whom he is then asked too.
void worldDispatchArmyView::showBeds(const Prospect& prospect) {
    const std::string warning = prospect.beds.areEnough() ? "" : i18n("dispatch_text_beds", {{"beds", prospect.beds.free}});
    showFigure(node(), "Text_beds", warning, prospect.meetsEnemies);
}

// --- Sending

void worldDispatchArmyView::send() {
    VeskDPlaySound();
    if (choice_.capacity() <= 0) return VeskDShowMsgTip(i18n("common_text_2141"));  // others filled the place
    if (order_.troops.empty() && mildGuideManager::starToTrain()) return;
    if (order_.troops.empty()) return VeskDShowMsgTip(i18n("dispatch_text_chooseTroops"));
    if (!VeskDEnoughTroops()) return;
    sendAfter(marchQuestions::before(given_, order_, plan_));
}

void worldDispatchArmyView::sendAfter(std::vector<std::string> questions) {
    if (questions.empty()) return sendNow();
    const std::string question = std::move(questions.front());
    questions.erase(questions.begin());
    VeskDShowMsgBox(question, i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef<worldDispatchArmyView>(this), rest = std::move(questions)](int answer, commonPromptBox&) {
                        if (auto* view = self.get(); view && answer == MSGBOX_CALLBACK_YES) view->sendAfter(rest);
                    });
}

/// Stamina comes last: he buys none for a march that he then thinks better of.
void worldDispatchArmyView::sendNow() {
    if (plan_.stamina > ownCount(gIDDef::STAMINA)) {
        const engine::Value need{{"resid", gIDDef::STAMINA}, {"rescount", plan_.stamina}};
        return void(VeskDOpenPanel("resourceBuyView", {{"resid", gIDDef::STAMINA}, {"missing", engine::Value::list({need})}}));
    }
    VeskDShowLoading(&node());
    const auto refused = [this] {
        readRealm();
        heroes_.filterHerosByMode(heroes_.exportHeros(), heroes_.exportArms(), heroes_.exportLieutenant());
    };
    askOr([this] { mapCtrl().reqDispatch(order_); }, refused);
}
