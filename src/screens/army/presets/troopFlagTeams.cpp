/*
 * Edits one preset of heroes and soldiers. req4result asks for it and the answer comes back as a
 * message to load, which fills the hero banner and choice_. Changes from the list, the slider, the
 * heroes or the army all end in troopsChanged, which redraws the numbers from choice_ and decides
 * whether saving is possible. save sends the whole preset, and saved handles the reply.
 */
#include "screens/army/presets/troopFlagTeams.h"

#include "base/constants/heroDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/army/presets/troopFlagTeamsRename.h"
#include "screens/worldMap/dispatch/worldDispatchArmySingle.h"
#include "state/army/armyCtrl.h"
#include "state/city/buildLogic.h"
#include "state/heroes/heroCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonSlider.h"
#include "ui/widgets/heroes/heroSelectBanner.h"

REGISTER_VIEW(troopFlagTeams)

using engine::part;
using engine::Text;

namespace {
std::string nameOrNumber(int troopID) { return VeskDGetCtrl<armyCtrl>().getArmyCompileName(troopID).value_or(std::to_string(troopID)); }
}  // namespace

troopFlagTeams::troopFlagTeams()
    : basePanel("troopFlagTeams"),
      title_(widget<commonFramTitle>("Top_CCS_commonFramTitle_title")),
      heroes_(widget<heroSelectBanner>("CCS_heroSelectBanner_hero")),
      share_(widget<commonSlider>("CCS_commonSlider_slider")),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_go")) {
    // The list works directly on choice_, so the callback has just the display to bring up to
    // date.
    worldDispatchArmySingle::listChoice(list_, choice_, [this] { troopsChanged(); });
    heroes_.setMode(gHeroSelectBannerStyle::setteam);
    heroes_.setInnerSelectCallBack([this] { updateHero(); });
    heroes_.setRemoveCallBack([this] { updateHero(); });
    heroes_.setArtifactUpdateCallBack([this] { updateHero(); });
    share_.initData({.maxValue = 100, .minValue = 0, .curValue = 0, .openEditBox = true});
    share_.setSliderCallBack([this](int64_t percent) { showShare(percent); });
    part<Text>(node(), "Text_5").setText("%");
    save_.onClick([this] { save(); });
    child<engine::Button>("Button_select").onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("worldDispatchArmySelectView");
    });
    auto& convene = child<engine::Button>("Button_convene");
    // Stays hidden until countTroops finds that there are no soldiers of any kind.
    convene.setVisible(false);
    convene.onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("armyBuildingsView");
    });
    updateHero();
    setSavable(false);
}

void troopFlagTeams::open(const engine::Value& record) { req4result(record.value("troopID", 1)); }

void troopFlagTeams::req4result(int troopID) {
    // Set before asking, because the listeners drop answers whose number differs from it.
    troopID_ = troopID;
    showTitle(VeskDGetCtrl<armyCtrl>().getArmyCompileName(troopID).value_or(i18n("dispatch_text_preset", {{"num", troopID}})));
    VeskDAskForPage(node(), [troopID] { VeskDGetCtrl<armyCtrl>().getArmyCompile(troopID); });
}

void troopFlagTeams::onMessageListener() {
    VeskDAddMessage<MESSAGE_ARMY_TEAMORGANIZE_BACKDATA>(this, [this](auto& preset) {
        // An answer for another preset, such as one asked for earlier, must not overwrite the one
        // on screen.
        if (preset.tid == troopID_) load(preset);
    });
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) {
        countTroops();
        // New army data may come with a different capacity. The heroes' part is then recalculated;
        // otherwise countTroops is enough.
        if (heroes_.exportFigures({}).capacity != choice_.capacity()) updateHero();
    });
    VeskDAddMessage<MESSAGE_ARMY_TEAMSET_BACK>(this, [this](auto& answer) {
        if (answer.compiletype == troopID_) saved(answer);
    });
    VeskDAddMessage<MESSAGE_ARMY_SELECT_TYPE>(this, [this](auto& order) {
        choice_.fill(order.selectType);
        troopsChanged();
    });
    VeskDAddMessage<MESSAGE_WALLS_TROOPNAME_CHANGENAME>(this, [this](auto& change) {
        if (change.redata.tid != troopID_) return;
        showTitle(change.redata.tName);
        VeskDShowMsgTip(i18n("common_text_1427", {{"num", change.redata.tName}}));
    });
}

/// Kinds that he no longer has are dropped; of the others as many are taken as he has and as fit.
void troopFlagTeams::load(const MESSAGE_ARMY_TEAMORGANIZE_BACKDATA& preset) {
    // The order matters: the heroes determine the capacity, countTroops tells choice_ what the
    // army has, and updateHero sets the limit. Only then can the stored numbers be chosen within
    // both bounds.
    const auto [leaders, lieutenants] = VeskDGetCtrl<heroCtrl>().getHeroAndLieutenant(preset.heroList);
    heroes_.initHeros(leaders, preset.armsList, lieutenants);
    countTroops();
    updateHero();
    const TroopChoice::Counts stored = preset.redata.value_or(TroopChoice::Counts{});
    choice_.chooseOnly(stored);
    list_.refresh(engine::VirtualList::Hold::Start);
    troopsChanged();
    // Has to follow troopsChanged, which allows saving for any choice that isn't empty. A freshly
    // loaded preset is savable only if it differs from what is stored: with 500 stored and 300
    // left, the choice is 300 and can be saved.
    setSavable(choice_.total() > 0 && choice_.chosen() != stored);  // some may have fallen since
}

void troopFlagTeams::countTroops() {
    const bool hasLost = choice_.setWholeArmy();
    list_.refresh();
    child("Button_convene").setVisible(choice_.kinds().empty());
    // The choice itself is redrawn just when setWholeArmy reports a loss; the list and the button
    // above are brought up to date in either case.
    if (hasLost) troopsChanged();
}

// --- Who leads, how many fit

void troopFlagTeams::updateHero() {
    const auto size = buildLogic::getExpArmyCount();
    // The capacity is asked for with no soldiers given, since it is needed before any are chosen.
    // troopsChanged passes the chosen ones, because the load depends on them.
    choice_.shrinkTo(heroes_.exportFigures({}).capacity);
    part<Text>(node(), "Text_countTotal").setColour(size.total > size.unchangesize ? colours::good : colours::value);
    troopsChanged();
}

// --- How many of each

void troopFlagTeams::showShare(int64_t percent) {
    // chooseShare may return another share than the one asked for, and the slider is set to that
    // last, over the value from troopsChanged. This runs inside the slider's own callback, hence
    // notBack.
    const int share = choice_.chooseShare(int(percent));
    troopsChanged();
    share_.updateSlier(share, {.notBack = true});
}

// To be called after a change of choice_: the list, slider, total, load and save button are all
// derived from it here.
void troopFlagTeams::troopsChanged() {
    worldDispatchArmySingle::showChoice(list_, choice_);
    share_.updateSlier(choice_.share(), {.notBack = true});
    worldDispatchArmySingle::showTotal(node(), choice_);
    part<Text>(node(), "Text_weight").setText(formatnumberthousands(heroes_.exportFigures(choice_.chosen()).load));
    setSavable(choice_.total() > 0);
}

// --- Saving

void troopFlagTeams::setSavable(bool savable) { setUsable(save_, savable); }

void troopFlagTeams::save() {
    VeskDPlaySound();
    // Locked before asking, so that a second tap can't send the preset twice. The second function
    // given to askOr unlocks it again.
    setSavable(false);
    // Reads the choice and the heroes when it runs, not when the button was tapped.
    const auto request = [this] {
        VeskDGetCtrl<armyCtrl>().setArmyCompile(choice_.chosen(), troopID_, heroes_.exportNewHeros(), heroes_.exportArms());
    };
    askOr(request, [this] { setSavable(choice_.total() > 0); });
}

// After a success the button stays locked until something changes. After an error the choice is
// emptied, and the updateHero call redraws it and locks the button, as the total is 0.
void troopFlagTeams::saved(const MESSAGE_ARMY_TEAMSET_BACK& answer) {
    if (!answer.err) return VeskDShowMsgTip(i18n("common_text_1427", {{"num", nameOrNumber(answer.compiletype)}}));
    VeskDShowMsgTip(i18n("hero_text_02"));
    choice_.chooseOnly({});
    updateHero();
}

// --- The name, with a pen behind it

void troopFlagTeams::showTitle(const std::string& name) {
    title_.setTitle(name);
    Text& text = title_.returnTitle();
    // The pen and the tap on the title are set up on the first call. Later calls just move the
    // pen, because a new name has another width.
    if (!pen_) {
        pen_ = engine::create<engine::Image>();
        pen_->name = "Button_changeName";
        pen_->setFrame("icon_lord_name.png");
        pen_->setSize({30, 30});
        pen_->setAnchor({0, 0.5f});
        text.add(pen_);
        title_.setTitleBgClickCallBack([this] {
            VeskDPlaySound();
            const auto dialog = engine::create<troopFlagTeamsRename>();
            dialog->initData(troopID_);
            dialog->show();
        });
    }
    constexpr float gap = 10;
    // The pen's anchor is the middle of its left edge, so behind a name 120 wide it begins at 130.
    pen_->setPosition({text.size().w + gap, text.size().h / 2});
}
