#include "screens/city/walls/defendView.h"

#include "base/constants/cityBuildConstDef.h"
#include "base/constants/edition.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/heroDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/records/army.h"
#include "base/records/city.h"
#include "base/records/cityEdge.h"
#include "base/records/heroes.h"
#include "base/records/mainCity.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "state/army/armyCtrl.h"
#include "state/city/walls.h"
#include "state/city/wallsCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopltCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/heroes/heroSelectBanner.h"

REGISTER_VIEW(defendView)

namespace {
constexpr int teamCount = 4;
constexpr ItemId repairKit = 502101;

int64_t kitInShop() { return byEdition<int64_t>(1000106, 1000102); }

/// Where the city's camera looks while the screen is open, with the gate above the panel's edge, and after it.
void lookAtWall(bool opens, float edge = 0) {
    constexpr float belowTheTop = 230, aboveTheEdge = 60;
    MESSAGE_MAINCITYVIEW_OFFSET_BUILD look{.offsetType = MAINCITYVIEW_OFFSET_TYPE_BUILD,
                                           .buildIndex = cityBuildConstDef::buildIndexDef::index_wall,
                                           .scale = opens ? 1 : 0.9f};
    if (opens) {
        look.xOffset = engine::screenSize().w / 2;
        look.yOffset = std::max(engine::screenSize().h - belowTheTop, edge + aboveTheEdge);
    } else {
        look.skip = true;
    }
    VeskDSendMessage(look);
    if (opens) VeskDSendMessage(MESSAGE_MAINCITYVIEW_PASS_EDGE{});  // on high screens the wall stands too near it
}
}  // namespace

defendView::defendView() : basePanel("defendView") {
    VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = true}, &node());
    setTexts();
    blinkFires(false);
    showBottomBar(false);

    const auto changed = [this] { showBottomBar(true); };
    banner_.setMode(gHeroSelectBannerStyle::defend);
    banner_.setInnerSelectCallBack(changed);
    banner_.setRemoveCallBack(changed);
    banner_.setArtifactUpdateCallBack(changed);

    putOut_.getBtnInstance().onClick([this] { putOutFire(); });
    emergency_.getBtnInstance().onClick([this] { repairAtOnce(); });
    emergency_.setTitleSize({172, 30});
    repair_.onClick([] {
        VeskDPlaySound();
        VeskDGetCtrl<wallsCtrl>().addDefence();
    });
    child<engine::Button>("Button_help").onClick([] {
        VeskDPlaySound();
        VeskDShowHelpMsgTip(i18n("common_text_393", {{"time", WALL_FIRE_TIME}, {"count", WALL_DEFEND_MOVE_VALUE}}));
    });
    child<engine::Button>("Button_clear").onClick([this] {
        VeskDPlaySound();
        banner_.clearHerosAndArms();
        showBottomBar(true);
    });
    onPress(child<engine::Button>("Button_ok"), [this] { saveTeam([] {}); });

    addTeamButtons();
    updateWall();
    VeskdCreateTimer(id(), [this](float) { tick(); });
    showBottomBar(true);
}

void defendView::setTexts() {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_defend").setTitle(i18n("bulidDyf_title_1022"));
    child<engine::Text>("Center_Text_perfect").setText(i18n("common_text_392"));
    child<engine::Text>("Text_titleBurnTime").setText(i18n("common_text_398"));
    child<engine::Text>("Text_pyramid").setText(i18n("common_text_3201"));
    child<engine::Text>("Text_pyramid").setVisible(worldMapDefine::isInPyramid());
    child<engine::Button>("Button_clear").setTitle(i18n("hero_text_72"));
    child<engine::Button>("Button_ok").setTitle(i18n("cityDefense_formation_set_btn"));
    putOut_.initData({.title = i18n("common_text_391"), .gold = DEFENDVIEW_DOWNFIRE_GOLD});
    hint_.setVisible(false);
}

void defendView::onMessageListener() {
    VeskDAddMessage<MESSAGE_WALLS_NOTIFY_UPDATE, MESSAGE_WALLS_NOTIFY_SUCCESS>(this, [this](auto&) { updateWall(); });
    VeskDAddMessage<MESSAGE_WALLS_DEFEND_COMPILE_UPDATE>(this, [this](auto&) { loadTeam(); });
    const auto answered = [this](auto&) { VeskDCloseLoading(&node()); };
    VeskDAddMessage<MESSAGE_SERVER_HERO_SETSINGLEDENFEND, MESSAGE_SERVER_HERO_SETLISTDENFEND>(this, answered);
}

/// All of it hangs from the lower edge, so that a high screen shows more of the city.
void defendView::fitToScreen() {
    engine::Node& whole = child("Center_Text_perfect");
    constexpr float underTheBar = 364;
    whole.setPosition({whole.position().x, content_.position().y + underTheBar});
}

void defendView::onEnterPanel() { lookAtWall(true, wall_.position().y + wall_.size().h); }

void defendView::onExitPanel() {
    VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = false}, &node());
    lookAtWall(false);
}

// --- The wall

void defendView::updateWall() {
    const auto& walls = VeskDGetCtrl<wallsCtrl>();
    defendVal_ = walls.getMaxDefence();
    defendCur_ = walls.getCurDefence();
    tick();
}

/// Once a second, as the fire takes its points.
void defendView::tick() {
    const auto& queues = VeskDGetCtrl<queueCtrl>();
    const auto& walls = VeskDGetCtrl<wallsCtrl>();
    defendCur_ = walls.getCurDefence();
    burnTime_ = walls.getBurningTime();
    child<engine::Text>("Text_progress").setText(i18n("common_text_550", {{"cur", defendCur_}, {"max", defendVal_}}));
    bar_.setPercent(defendVal_ ? 100 * float(defendCur_) / float(defendVal_) : 0);
    const auto repair = queues.queryQueue(gQueueTypeDef::walls_defence);
    showRepair(repair ? repair->remaining() : 0);
    showFire();
    showDefence(burnTime_ > 0);
    showEmergency();
}

void defendView::showDefence(bool isBurning) {
    const bool isWhole = defendCur_ >= defendVal_, isCalm = isWhole && !isBurning;
    constexpr float repairs = 168;
    content_.setVisible(!isCalm);
    wall_.setPosition({wall_.position().x, isCalm ? -repairs : 0});  // the view of the wall takes the room
    child("Center_Text_perfect").setVisible(isCalm);
    const bool falls = double(burnTime_) >= double(defendCur_) * cityWallConfig::getIntervalOfDefence();
    setHint(isBurning ? falls ? "common_text_394" : "common_text_wallHolds" : isWhole ? "" : "common_text_396");
    if (std::exchange(isWhole_, isWhole) == isWhole) return;
    constexpr float darken = 0.5f, rest = 0.3f, brighten = 0.6f;
    const engine::Colour white{255, 255, 255}, half{128, 128, 128};
    bar_.stopActions();
    if (isWhole) {
        bar_.setFrame("progressbar_01_green.png");
        bar_.run(engine::tintTo(brighten, white));
    } else {
        bar_.setFrame("progressbar_01_red.png");
        bar_.setColour(white);
        bar_.run(engine::forever(engine::sequence({engine::tintTo(darken, half), engine::delay(rest), engine::tintTo(darken, white)})));
    }
}

void defendView::setHint(std::string_view key) {
    hint_.setVisible(!key.empty());
    child<engine::Text>("Text_helpTip").setText(key.empty() ? "" : i18n(key));
}

void defendView::showRepair(int64_t left) {
    setUsable(repair_, left <= 0 && defendCur_ < defendVal_);
    child<engine::Text>("Text_addDefend")
        .setText(left > 0 ? VeskDConvertSecondToString(double(left))
                          : i18n("common_text_400") + "\n" + std::to_string(cityWallConfig::repairPoints));
    if (defendCur_ < defendVal_ && burnTime_ <= 0)
        child<engine::Text>("Text_defendContent").setText(i18n("common_text_401", {{"time", WALL_ADD_DEFEND_COST_TIME}}));
}

/// Paid with a kit from the bag, else with gold.
void defendView::showEmergency() {
    const int64_t kits = VeskDGetCtrl<backpackCtrl>().getItemCount(repairKit), price = shopltCtrl::getPrice(kitInShop());
    const bool isWhole = defendCur_ >= defendVal_;
    emergency_.setColor(isWhole ? gBtnColorDef::GRAY : gBtnColorDef::YELLOW);
    emergency_.setTouchEnabled(!isWhole);
    if (kits > 0) {
        emergency_.initData({.title = i18n("common_btn_10") + " " + std::to_string(kits) + "/1", .icon = "5021.png"});
        emergency_.setGoldText(std::string_view());
    } else {
        emergency_.initData({.title = i18n("common_btn_10"), .gold = price, .icon = "icon_small_gold.png"});
        emergency_.checkEnoughGold(price);
    }
}

void defendView::showFire() {
    constexpr int64_t hour = 3600, minute = 60;
    const bool burns = burnTime_ > 0;
    putOut_.setTouchEnabled(burns);
    putOut_.setBright(burns);
    putOut_.checkEnoughGold(WALL_PUT_OUT_FIRE_GOLD);
    child<engine::Text>("Text_isBurn").setText(i18n(burns ? "common_text_399" : "common_text_400"));
    blinkFires(burns);
    auto& left = child<engine::Text>("Text_burnContent");
    if (!burns) return left.setText(i18n("common_text_395"));

    const std::string time = burnTime_ > hour ? i18n("common_text_552", {{"count", burnTime_ / hour}})
                                              : i18n("common_text_445", {{"count", (burnTime_ + minute - 1) / minute}});
    left.setText(i18n("common_text_389", {{"time", time}}));
    const double interval = cityWallConfig::getIntervalOfDefence();
    const bool isFast = worldMapDefine::isInNewTrial() || worldMapDefine::isInPyramid();
    child<engine::Text>("Text_defendContent")
        .setText(i18n("common_text_390", {{"count", isFast ? numberText(VeskDPreciseDecimal(1 / interval, 2)) : "1"},
                                          {"time", isFast ? "1" : numberText(interval)}}));
}

void defendView::blinkFires(bool burns) {
    struct Part {
        const char* name;
        BlinkOptions blink;
    };
    constexpr float slow = 5 / 6.f, quick = 2 / 3.f;
    static const Part parts[] = {
        {"dh_chengfangjm", {.fadeOut = 1, .fadeIn = 0.5f, .delay = 0, .beginOpacity = 0.72f, .endOpacity = 0.42f}},
        {"frame_wall_fire_L", {.fadeOut = slow, .fadeIn = quick, .delay = 0, .beginOpacity = 1, .endOpacity = 0.68f}},
        {"frame_wall_fire_R", {.fadeOut = slow, .fadeIn = quick, .delay = 0, .beginOpacity = 1, .endOpacity = 0.68f}}};
    for (const char* place : {"Node_fireTime", "Node_status"}) {
        engine::Node& fire = engine::part(child(place), "Node_fire");
        if (burns && !fire.visible())
            for (const auto& [name, blink] : parts) VeskDFadeINOUT(engine::part(fire, name), blink);
        fire.setVisible(burns);
    }
}

void defendView::putOutFire() {
    VeskDPlaySound();
    constexpr int64_t price = WALL_PUT_OUT_FIRE_GOLD;
    if (VeskDEnoughGold(price, true)) return VeskDGetCtrl<wallsCtrl>().wallsFire();
    VeskDShowBuyBox({.msg = i18n("common_text_397", {{"gold", price}}),
                     .gold = price,
                     .title = i18n("common_text_391") + "&" + i18n("common_text_282")},
                    [](int answer, bool) {
                        if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<wallsCtrl>().wallsFire();
                    },
                    {.canBuy = true})
        .onlyWhile([] { return VeskDGetCtrl<wallsCtrl>().getBurningTime() > 0; });
}

void defendView::repairAtOnce() {
    if (VeskDGetCtrl<backpackCtrl>().getItemCount(repairKit) > 0) {
        VeskDPlaySound();
        VeskDGetCtrl<backpackCtrl>().reqUseItem(repairKit, 1);
    } else if (VeskDEnoughGold(shopltCtrl::getPrice(kitInShop()))) {
        VeskDGetCtrl<shopCtrl>().reqBuyInItemShop(kitInShop(), 1, true);
    }
}

// --- The line-ups

void defendView::addTeamButtons() {
    constexpr float gap = 10;
    auto& first = engine::part<engine::Button>(teams_, "Button_team");
    std::vector<engine::Node*> buttons{&first};
    while (std::ssize(buttons) < teamCount) buttons.push_back(&teams_.add(first.clone()));
    for (int slot = 1; slot <= teamCount; ++slot) {
        auto& button = static_cast<engine::Button&>(*buttons[size_t(slot - 1)]);
        button.tag = slot;
        engine::part<engine::Text>(button, "Text_teamNum").setText(std::to_string(slot));
        button.onClick([this, slot] {
            VeskDPlaySound();
            tapTeam(slot);
        });
    }
    VeskDAlignNodeArrayOnCenterX(0, buttons, VeskDFIsRA(), gap);
    showActiveTeam();
}

void defendView::showActiveTeam() {
    selectIndex_ = std::max(1, VeskDGetCtrl<armyCtrl>().getActiveDefCompile());
    switchTo(selectIndex_);
    loadTeam();
}

void defendView::tapTeam(int slot) {
    if (!isTeamChanged()) return switchTo(slot);
    askToSave([slot](defendView& view, bool) { view.switchTo(slot); });
}

/// One that was never saved becomes the active one only when it is.
void defendView::switchTo(int slot) {
    engine::Node& mark = engine::part(teams_, "Image_select");
    for (const auto& button : teams_.children())
        if (button->tag == slot) mark.setPosition(button->position());
    if (std::exchange(selectIndex_, slot) == slot) return;
    const DefencePreset saved = VeskDGetCtrl<armyCtrl>().getDefCompile(slot);
    applyTeam(!saved.heroList.empty() || !saved.armsID.empty());
}

void defendView::applyTeam(bool isSaved) {
    if (isSaved) {
        askOr([this] { VeskDGetCtrl<armyCtrl>().activeDefendCompile(selectIndex_); }, [this] { showActiveTeam(); });
    } else {
        banner_.initHeros({});
        loaded_ = shownTeam();
    }
    showBottomBar(false);
}

/// Heroes who left him since it was saved are passed over.
void defendView::loadTeam() {
    VeskDCloseLoading(&node());
    DefencePreset team = VeskDGetCtrl<armyCtrl>().getDefCompile(selectIndex_);
    const auto& heroes = VeskDGetCtrl<heroCtrl>();
    std::erase_if(team.heroList, [&](const TroopHero& hero) { return !heroes.getHeroInfoByID(hero.heroID); });
    const auto [ids, lieutenants] = heroes.getHeroAndLieutenant(team.heroList);
    banner_.initHeros(ids, team.armsID, lieutenants);
    loaded_ = shownTeam();
}

defendView::Team defendView::shownTeam() const {
    Team team{.arms = banner_.exportArms()};
    for (const TroopHero& hero : banner_.exportNewHeros()) team.heroes[hero.heroID] = hero.lieutenantID;
    return team;
}

/// By what the banner showed when it was loaded: then no saved line-up, however old, looks changed by itself.
bool defendView::isTeamChanged() const { return shownTeam() != loaded_; }

void defendView::saveTeam(engine::Fn<> saved) {
    VeskDShowLoading(&node());
    const auto request = [slot = selectIndex_, arms = banner_.getArm(), heroes = banner_.exportNewHeros()] {
        VeskDGetCtrl<armyCtrl>().setDefendCompileInfo(slot, arms, heroes);
    };
    saving_.ask(request, [this, team = shownTeam(), saved](bool accepted) {
        if (!accepted) return;
        loaded_ = team;
        showBottomBar(false);
        saved();
    });
}

void defendView::askToSave(engine::Fn<defendView&, bool> answered) {
    VeskDShowMsgBox(i18n("cityDefense_formation_set_sure_desc"), i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef(this), answered](int answer, commonPromptBox&) {
                        defendView* view = self.get();
                        if (!view || (answer != MSGBOX_CALLBACK_YES && answer != MSGBOX_CALLBACK_NO)) return;
                        if (answer == MSGBOX_CALLBACK_YES) view->saveTeam([view, answered] { answered(*view, true); });
                        else answered(*view, false);
                    });
}

/// "No" drops the changes and leaves the screen open.
void defendView::closePanel() {
    if (!isTeamChanged()) return basePanel::closePanel();
    askToSave([](defendView& view, bool saved) {
        const DefencePreset kept = VeskDGetCtrl<armyCtrl>().getDefCompile(view.selectIndex_);
        view.applyTeam(!kept.heroList.empty() || !kept.armsID.empty());
        if (saved) view.basePanel::closePanel();
    });
}
