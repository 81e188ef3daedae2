#include "screens/arena/arenaTeamSetView.h"

#include "base/constants/arenaDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/heroDef.h"
#include "base/settings.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/arena/arenaResultView.h"
#include "screens/army/presets/presetButtons.h"
#include "screens/worldMap/dispatch/worldDispatchArmySingle.h"
#include "state/activities/partyCtrl.h"
#include "state/arena/arenaCtrl.h"
#include "state/army/armyCtrl.h"
#include "state/city/buildLogic.h"
#include "state/guide/guideCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonSlider.h"
#include "ui/widgets/heroes/heroSelectBanner.h"

REGISTER_VIEW(arenaTeamSetView)

using engine::Button;
using engine::part;
using engine::Text;
using engine::Value;

static constexpr Setting<engine::Value> ArenaReadyView_dispatchArms{"Game:ArenaReadyView:dispatchArms~table", engine::Scope::Player};
static constexpr Setting<engine::Value> ArenaReadyView_dispatchArmy{"Game:ArenaReadyView:dispatchArmy~table", engine::Scope::Player};
static constexpr Setting<engine::Value> ArenaReadyView_dispatchHero{"Game:ArenaReadyView:dispatchHero~table", engine::Scope::Player};

namespace {
// --- The team that was sent last, as the device keeps it

Value kept(const std::vector<TroopCount>& troops) {
    std::vector<Value> items;
    for (const auto& [id, num] : troops) items.push_back({{"id", id}, {"num", num}});
    return Value::list(std::move(items));
}
Value kept(const HeroList& heroes) {
    std::vector<Value> items;
    for (const TroopHero& hero : heroes) items.push_back({{"heroID", hero.heroID}, {"lieutenantID", hero.lieutenantID}});
    return Value::list(std::move(items));
}
Value kept(const ArmsInfo& arms) { return Value::list({arms.begin(), arms.end()}); }

std::vector<TroopCount> lastTroops() {
    std::vector<TroopCount> troops;
    for (const Value& item : VeskDConfigGet(ArenaReadyView_dispatchArmy).value_or(Value()).items())
        troops.push_back({item.value("id", ItemId{0}), item.value("num", int64_t{0})});
    return troops;
}
HeroList lastHeroes() {
    HeroList heroes;
    for (const Value& item : VeskDConfigGet(ArenaReadyView_dispatchHero).value_or(Value()).items())
        heroes.push_back({.heroID = item.value("heroID", int64_t{0}), .lieutenantID = item.value("lieutenantID", int64_t{0})});
    return heroes;
}
ArmsInfo lastArms() {
    ArmsInfo arms;
    for (const Value& item : VeskDConfigGet(ArenaReadyView_dispatchArms).value_or(Value()).items())
        if (item.whole()) arms.push_back(*item.whole());
    return arms;
}

TroopChoice::Counts countsOf(const std::vector<TroopCount>& troops) {
    TroopChoice::Counts counts;
    for (const auto& [id, num] : troops) counts[id] += num;
    return counts;
}
}  // namespace

arenaTeamSetView::arenaTeamSetView() : basePanel("arenaTeamSetView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_go")) {
    isHideCurrentSceneView = true;
    worldDispatchArmySingle::listChoice(list_, choice_, [this] { refresh(); });
    heroes_.setMode(gHeroSelectBannerStyle::arena);
    heroes_.setInnerSelectCallBack([this] { updateHero(); });
    heroes_.setRemoveCallBack([this] { updateHero(); });
    heroes_.setArtifactUpdateCallBack([this] { updateHero(); });
    share_.initData({.maxValue = 100, .minValue = 0, .curValue = 0, .openEditBox = true});
    share_.setSliderCallBack([this](int64_t percent) { chooseShare(percent); });
    child<Text>("Text_5").setText("%");
    child<Text>("Text_time").setText("00:00:00");
    child<Text>("Text_physical").setText("0");
    child<Text>("Text_notice").setText(i18n("common_text_858"));
    child<Text>("Text_btnGoTitle").setText(i18n("common_text_481"));
    const auto opens = [this](const char* name, const char* title, const char* panel) {
        auto& button = child<Button>(name);
        button.setTitle(i18n(title));
        button.onClick([panel] {
            VeskDPlaySound();
            VeskDOpenPanel(panel);
        });
    };
    opens("Button_select", "gem_btn_01", "worldDispatchArmySelectView");
    opens("Button_convene", "common_text_3616", "armyBuildingsView");
    child<Button>("Button_physicalPlus").onClick([] {
        VeskDPlaySound();
        VeskDShowHelpMsgTip(i18n("common_text_987"));
    });
    quick_.onClick([this] {
        VeskDPlaySound();
        chooseQuickly(!isSelectFull_);
    });
    go_.setTitle(i18n("common_text_195"));
    go_.onClick([this] { go(); });
    addPresetChoice(node(), [this](int preset) {
        VeskDShowLoading(&node());
        VeskDGetCtrl<armyCtrl>().getArmyCompile(preset);
    });
}

// --- What it is for

void arenaTeamSetView::open(const Value& record) {
    if (const int64_t party = record.value("partyID", int64_t{0})) req4partyFight(party);
    else req4result(record.value("battleType", gArenaBattleType::ARENA_LOCAL));
}

void arenaTeamSetView::req4result(int battleType, engine::Fn<> guideHandle) {
    guideHandle_ = std::move(guideHandle);
    myInfo_ = VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType);
    initData(Use::Save, battleType, "arena_columntext_01", {myInfo_.armyInfo, myInfo_.heroInfo, myInfo_.armsInfo});
}

void arenaTeamSetView::req4fight(int battleType, const ArenaPlayer& fightData, int blockID, basePanel* fPanel) {
    battleFightData_ = fightData;
    blockID_ = blockID;
    fPanel_ = fPanel;
    myInfo_ = VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType);
    initData(Use::Fight, battleType, "common_text_287", {lastTroops(), lastHeroes(), lastArms()});
}

void arenaTeamSetView::req4partyFight(int64_t partyID) {
    partyID_ = partyID;
    myInfo_ = VeskDGetCtrl<arenaCtrl>().getBattleInfo(gArenaBattleType::ARENA_LOCAL);
    initData(Use::PartyFight, gArenaBattleType::ARENA_LOCAL, "common_text_481", {myInfo_.armyInfo, myInfo_.heroInfo, myInfo_.armsInfo});
}

void arenaTeamSetView::initData(Use use, int battleType, const char* title, const Team& ready) {
    btnType_ = use;
    battleType_ = battleType;
    widget<commonFramTitle>("CCS_commonFramTitle_title").setTitle(i18n(title));
    if (use == Use::Fight) go_.setTitle(i18n("common_text_008"));
    countTroops();
    readyChoose(ready);
}

void arenaTeamSetView::countTroops() {
    const bool hasLost = choice_.setWholeArmy();
    child("Center_Node_empty").setVisible(choice_.kinds().empty());
    list_.refresh();
    if (hasLost) refresh();
}

void arenaTeamSetView::readyChoose(const Team& ready) {
    const auto [leaders, lieutenants] = VeskDGetCtrl<heroCtrl>().getHeroAndLieutenant(ready.heroes);
    heroes_.filterHerosByMode(leaders, ready.arms, lieutenants);  // which tells of them: see updateHero()
    if (!ready.army.empty()) choice_.chooseOnly(countsOf(ready.army));
    refresh();
    if (btnType_ != Use::Save) return;
    setUsable(go_, false);  // nothing has changed yet
}

void arenaTeamSetView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_ARENA_SETARMYLIST>(this, [this](auto&) {
        if (btnType_ != Use::Save) return;
        go_.setEnabled(false);
        VeskDShowMsgTip(i18n("arena_text_34"));
        VeskDCloseLoading(&node());
        VeskDGetCtrl<guideCtrl>().testCompleteGuide(gGuideStep::ARENA_SET_DEFEND);
        closePanel();
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_CLOSELOADING>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) {
        countTroops();
        updateCapacity();
    });
    VeskDAddMessage<MESSAGE_ARMY_TEAMORGANIZE_BACKDATA>(this, [this](auto& preset) { adaptTeam(preset); });
    VeskDAddMessage<MESSAGE_ARMY_SELECT_TYPE>(this, [this](auto& order) {
        choice_.fill(order.selectType);
        refresh();
    });
}

void arenaTeamSetView::onExitPanel() {
    if (const auto handle = std::exchange(guideHandle_, {})) handle();
}

// --- Who leads, how many fit

void arenaTeamSetView::updateMaxCount(int64_t maxCount) {
    const bool isTooMany = choice_.total() > choice_.capacity();
    allowMaxCount_ = maxCount;
    if (isSelectFull_ && isTooMany) chooseQuickly(true);
}

void arenaTeamSetView::updateCapacity() {
    const auto base = btnType_ == Use::PartyFight ? buildLogic::getExpArmyCount() : buildLogic::getArenaExpArmyCount();
    const int64_t all = heroes_.exportFigures({}).capacity;
    choice_.allow(std::min(all, allowMaxCount_.value_or(all)));
    child<Text>("Text_countTotal").setColour(base.total > base.unchangesize ? colours::good : COLOR3::WHITE);
    worldDispatchArmySingle::showTotal(node(), choice_);
}

void arenaTeamSetView::updateHero() {
    updateCapacity();
    refresh();
}

// --- How many of each

void arenaTeamSetView::refresh() {
    worldDispatchArmySingle::showChoice(list_, choice_);
    share_.updateSlier(choice_.share(), {.notBack = true});
    updateLabelAndWeight();
    setUsable(go_, choice_.total() > 0);
    quick_.setTitle(i18n(isSelectFull_ ? "common_btn_18" : "common_text_852"));
}

void arenaTeamSetView::updateLabelAndWeight() {
    worldDispatchArmySingle::showTotal(node(), choice_);
    child<Text>("Text_weight").setText(formatnumberthousands(heroes_.exportFigures(choice_.chosen()).load));
}

void arenaTeamSetView::chooseShare(int64_t percent) {
    const int share = choice_.chooseShare(int(percent));
    refresh();
    share_.updateSlier(share, {.notBack = true});
}

void arenaTeamSetView::chooseQuickly(bool fills) {
    if (fills) heroes_.autoFillHeros();
    else heroes_.clearHeros();
    updateCapacity();
    const Value wish = mildGuideManager::getVariate("arenaTeamSetView", "armyData");
    if (!wish.fields().empty()) {
        TroopChoice::Counts counts;
        for (const auto& [id, count] : wish.fields()) counts[std::atoll(id.c_str())] = count.whole().value_or(0);
        choice_.chooseOnly(counts);
    } else if (fills) {
        choice_.fillUp();
    } else {
        choice_.chooseOnly({});
    }
    isSelectFull_ = fills;
    refresh();
}

void arenaTeamSetView::adaptTeam(const MESSAGE_ARMY_TEAMORGANIZE_BACKDATA& preset) {
    VeskDCloseLoading(&node());
    const auto say = [](const char* what) { VeskDShowMsgBox(i18n(what), i18n("common_text_204")); };
    if (!preset.redata) return say("common_text_1449");  // nothing was ever stored there
    const auto [leaders, lieutenants] = VeskDGetCtrl<heroCtrl>().getHeroAndLieutenant(preset.heroList);
    heroes_.filterHerosByMode(leaders, preset.armsList, lieutenants);
    if (std::ranges::none_of(*preset.redata, [](const auto& kind) { return kind.second > 0; })) return say("common_text_1449");
    const auto fitted = choice_.choosePreset(*preset.redata);
    if (fitted.share == 0) say("common_text_2025");
    else if (fitted.lacksSome) say("common_text_1447");
    refresh();
}

// --- Off

void arenaTeamSetView::go() {
    VeskDPlaySound();
    if (choice_.total() > choice_.capacity()) {
        VeskDShowMsgTip(i18n("arena_text_outsized"));
        choice_.chooseOnly({});
        isSelectFull_ = false;
        return refresh();
    }
    Team team{.heroes = heroes_.exportNewHeros(), .arms = heroes_.exportArms()};
    for (const auto& [id, count] : choice_.chosen()) team.army.push_back({id, count});
    if (btnType_ == Use::Fight) return fight(team);
    if (btnType_ == Use::Save) {
        VeskDShowLoading(&node());
        return VeskDGetCtrl<arenaCtrl>().req2setMyArmy(battleType_, team.army, team.heroes, team.arms);
    }
    VeskDGetCtrl<partyCtrl>().sendAttackBandit(false, partyID_, team.army, team.heroes, team.arms);
    closePanel();
}

void arenaTeamSetView::fight(const Team& team) {
    if (basePanel* waiting = fPanel_.get()) VeskDShowLoading(&waiting->node());
    VeskDConfigSet(ArenaReadyView_dispatchArmy, kept(team.army));
    VeskDConfigSet(ArenaReadyView_dispatchHero, kept(team.heroes));
    VeskDConfigSet(ArenaReadyView_dispatchArms, kept(team.arms));
    const auto result = engine::create<arenaResultView>();
    result->initData(myInfo_, battleFightData_, battleType_);
    result->show();
    VeskDGetCtrl<arenaCtrl>().reqChallengePlayer({.uid = battleFightData_.uid,
                                                  .rank = battleFightData_.rank,
                                                  .nickName = battleFightData_.nickName,
                                                  .battleType = battleType_,
                                                  .blockID = blockID_,
                                                  .dispatchArmyList = team.army,
                                                  .heroMergeList = team.heroes,
                                                  .armsInfo = team.arms});
    VeskDGetCtrl<guideCtrl>().testCompleteGuide(gGuideStep::ARENA_CHALLENGE);
    closePanel();
}
