#include "screens/worldMap/autoHunt/autokillSetView.h"

#include "base/constants/armyDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/rechargeDef.h"
#include "base/lists.h"
#include "base/records/city.h"
#include "base/records/items.h"
#include "base/records/marches.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/bounded.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/army/presets/presetButtons.h"
#include "screens/worldMap/autoHunt/autokillSetItemView.h"
#include "state/army/armyCtrl.h"
#include "state/city/buffCtrl.h"
#include "state/city/buildLogic.h"
#include "state/constantRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/items/backpackCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/wars/nebulaActivityCtrl.h"
#include "state/worldMap/autokillCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/navigation.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(autokillSetView)

using engine::part;
using engine::Text;

namespace {
int mostMarches() { return std::min(buildLogic::getExpQueueCount().total, int(constantRead::getConstValue("AUTO_KILL_MAX_QUEUE_NUM", 1))); }

/// The highest monster that he can beat; at the end of the scale a nebula tower says how far that goes.
int levelLimit() {
    const int own = mapCtrl().getMaxCanKillLevel(), tower = VeskDGetCtrl<nebulaActivityCtrl>().getTowerLv();
    return tower >= 1 && own >= gMaxNpcLevel ? nebulaTowerLvDesRead::getMonsterMaxLv(tower) : own;
}

int monsterMaximum() { return VeskDGetCtrl<autokillCtrl>().getMonsterMaxLv(); }

void explain(const std::string& rules) {
    VeskDPlaySound();
    VeskDShowFixWindow(i18n("common_text_1173"), {rules});
}

/// What gives him time to hunt, from his bag or the shop.
void offerHorn() {
    constexpr ItemId huntersHorn = 503601;
    VeskDPlaySound();
    VeskDOpenPanel("commonQuickUseView", {{"itemID", huntersHorn}, {"count", 1}});
}

bool hasTime() { return VeskDGetCtrl<buffCtrl>().getRemainTimeByBuffID(huntingTimeBuff).value_or(0) > 0; }

commonPromptBox& leadTo(void (*open)(), const std::string& why) {
    return VeskDShowMsgBox(why, i18n("common_text_477"), {}, [open](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) open();
    });
}
void leadToTroops() {
    leadTo([] { VeskDOpenPanel("troopFlagView"); }, i18n("automatic_text_11"));
}
}  // namespace

autokillSetView::autokillSetView() : touchBaseView("autokillSetView"), time_(VeskDCreateTimerLabel(child<Text>("Text_time"))) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("automatic_title_01"));
    presets_ = presetButtons(node(), [this](int preset) { presetTapped(preset); });
    if (presets_.size() > 4) child("Node_troop").setScale(0.85f);  // all stand beside their title
    part<Text>(node(), "Text_~").setText("~");
    typed(minimumField_, minimum_, &autokillSetView::judgeMinimum);
    typed(maximumField_, maximum_, &autokillSetView::judgeMaximum);
    typed(marchField_, marches_, &autokillSetView::judgeMarches);
    child<engine::Button>("Button_troops_help").onClick([] { explain(i18n("automatic_text_32", {{"num", mostMarches()}})); });
    child<engine::Button>("Button_help").onClick([] { explain(i18n("automatic_text_02")); });
    child<engine::Button>("Button_horn").onClick(offerHorn);
    child<engine::Button>("Button_add").onClick([] {
        constexpr int64_t huntingWeek = 14429;  // the offer that holds hunting time
        VeskDPlaySound();
        VeskDOpenPanel("rechargeView", {{"category", gRechargeCenterCategory::LIMITGIFT}, {"gift", huntingWeek}});
    });
    highest_.onChange([this](bool wanted) { wishHighest(wanted); });
    useItems_.onChange([this](bool wanted) {
        VeskDPlaySound();
        setup_.autoUseItem = wanted;
        send();
    });
    go_.onClick([this] { goTapped(); });
    time_.setTimeLast([](const std::string& time, double left) {
        return i18n(left > 0 ? "automatic_text_08" : "automatic_text_noTime", {{"time", time}});
    });
}

void autokillSetView::open(const engine::Value& record) { initdata(record.value("ice", false)); }

void autokillSetView::initdata(bool isIceHunting) {
    isIceHunting_ = isIceHunting;
    if (isIceHunting) {
        part<engine::Image>(node(), "Image_army").setFrame("wjsl_dj_ws.png");
        part<Text>(node(), "Text_title_name").setText(i18n("item_name_825501"));
    }
    for (const std::string_view hidden : {"Text_lvRange", "Node_autolv"}) child(hidden).setVisible(!isIceHunting);
    refresh();
}

void autokillSetView::fitToScreen() { child("Node_content").setScale(engine::isLowestScreen() ? 0.9f : 1); }

void autokillSetView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_AUTO_KILL_INIT_DATA>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        if (wasRunning_ || !VeskDGetCtrl<autokillCtrl>().getSetData().autoState) return refresh();
        VeskDGotoWorldMapPoint();  // the marches leave
        closePanel();
    });
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { showItems(); });    // the hunters use some
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_CITYBUFF_ADD>(this, [this](auto&) { showControls(); });  // more time
    VeskDAddMessage<MESSAGE_WORLD_MAP_MARCH_REPORT>(this, [this](auto&) {
        if (limit_ != levelLimit()) refresh();  // a victory has opened the next one
    });
    VeskDAddMessage<MESSAGE_ARMY_TEAMORGANIZE_BACKDATA>(this, [this](auto& preset) { presetArrived(preset); });
    VeskDAddMessage<MESSAGE_ARMY_TEAMSET_BACK>(this, [this](auto&) { greyEmptyPresets(presets_); });
    VeskDAddMessage<MESSAGE_WALLS_TROOPNAME_CHANGENAME>(this, [this](auto&) { namePresets(presets_); });
}

// --- What the realm says

void autokillSetView::refresh() {
    setup_ = VeskDGetCtrl<autokillCtrl>().getSetData();
    limit_ = levelLimit();
    wasRunning_ = setup_.autoState;
    fix();
    showItems();
    showFields();
    showControls();
}

void autokillSetView::showItems() {
    engine::Node& place = child("Node_item_content");
    for (size_t i = 0; i < std::size(staminaItems); ++i) {
        if (i == items_.size()) {
            items_.push_back(engine::create<commonItemAward>());
            items_[i]->setScale(0.8f);
            items_[i]->node().setAnchor({0.5f, 0.5f});
            items_[i]->setOwnView(node());
            items_[i]->setHandle([this](ItemId) {
                const auto picker = engine::create<autokillSetItemView>();
                picker->setHandle([self = engine::WeakRef<autokillSetView>(this)](autokillSetItemView::Counts counts) {
                    auto* view = self.get();
                    if (!view) return;
                    view->setup_.itemList = std::move(counts);
                    view->send();
                });
                picker->show();
            });
            place.add(items_[i]);
        }
        const ItemId item = staminaItems[i];
        const int64_t count = valueIn(setup_.itemList, item);
        items_[i]->initData(item, count);
        items_[i]->setTextString(formatnumberthousands(count) + "/" +
                                 formatnumberthousands(VeskDGetCtrl<backpackCtrl>().getItemCount(item)));
    }
    VeskDautoSortPos(place, 3, GridAlign::Centred, engine::Size{90, 90}, !VeskDFIsRA());
}

void autokillSetView::showFields() {
    if (!setup_.minLevel || !setup_.maxLevel) setup_.minLevel = 1, setup_.maxLevel = limit_;
    if (VeskDGetCtrl<nebulaActivityCtrl>().getTowerLv() >= 1 && setup_.maxLevel >= gMaxNpcLevel)
        setup_.maxLevel = std::min(setup_.maxLevel, limit_);
    if (isIceHunting_) setup_.minLevel = setup_.maxLevel = 1, setup_.attackMaxLev = false;
    minimum_ = setup_.minLevel, maximum_ = setup_.maxLevel, marches_ = setup_.userQueueNum;
    minimumField_.setText(std::to_string(minimum_));
    maximumField_.setText(std::to_string(maximum_));
    marchField_.setText(std::to_string(marches_));
}

void autokillSetView::showControls() {
    highest_.setChecked(setup_.attackMaxLev);
    useItems_.setChecked(setup_.autoUseItem);
    go_.setTitle(i18n(setup_.autoState ? "automatic_text_12" : "automatic_text_10"));
    time_.beginTime(double(std::max<int64_t>(0, VeskDGetCtrl<buffCtrl>().getRemainTimeByBuffID(huntingTimeBuff).value_or(0))));
    VeskDToCenter(child("Node_tip"), 10, VeskDFIsRA());
    markPreset();
}

void autokillSetView::markPreset() {
    constexpr int below = 1, between = 2, above = 3;
    constexpr float turn = 3;
    greyEmptyPresets(presets_);
    for (engine::Button* button : presets_) part(*button, "Sprite_teamYes").setVisible(button->tag == setup_.compileIndex);
    const auto chosen = std::ranges::find(presets_, int64_t(setup_.compileIndex), &engine::Button::tag);
    if (!presetEffect_) {
        presetEffect_ =
            VeskDCreateEffectNode({{.plist = "et_xwjyd_01.plist", .zorder = below}, {.plist = "et_xwjyd_02.plist", .zorder = above}});
        presetEffect_->name = "et_effect_lowguide";
        presetEffect_->setScale(0.6f);
        const auto ring = engine::create<engine::Sprite>("dh_pyramid_active_01.png");
        ring->run(engine::forever(engine::rotateBy(turn, 360)));
        presetEffect_->add(ring, between);
        child("Node_troop").add(presetEffect_, 99);
    }
    presetEffect_->setVisible(chosen != presets_.end());
    if (chosen != presets_.end()) presetEffect_->setPosition((*chosen)->position());
}

// --- Levels and marches, typed

/// What is accepted is shown, and sent.
void autokillSetView::typed(engine::EditBox& field, int& pending, int (autokillSetView::*judge)(int)) {
    field.setKind(engine::EditBox::Kind::Number);
    field.onEvent([this, &field, &pending, judge](engine::EditBox::Event event) {
        if (event != engine::EditBox::Event::Ended) return;
        pending = (this->*judge)(std::atoi(field.text().c_str()));
        if (isIceHunting_) minimum_ = maximum_ = 1;
        setup_.minLevel = minimum_, setup_.maxLevel = maximum_, setup_.userQueueNum = marches_;
        showFields();
        send();
    });
}

bool autokillSetView::isRestricted() const { return monsterMaximum() < limit_ || worldMapDefine::isInKingdomBattle(); }

int autokillSetView::judgeMinimum(int level) {
    const int most = monsterMaximum();
    int accepted = std::max(1, level);
    if (level > limit_) {
        VeskDShowMsgTip(i18n("automatic_text_17", {{"num", limit_}}));
        if (!isRestricted()) return minimum_;
        accepted = limit_;
    } else if (isRestricted() && level > most) {
        VeskDShowMsgTip(i18n("automatic_text_37", {{"num", most}}));
        accepted = most;
    }
    if (accepted <= maximum_) return accepted;
    if (accepted == level) VeskDShowMsgTip(i18n("automatic_text_18"));
    return minimum_;
}

int autokillSetView::judgeMaximum(int level) {
    const int most = monsterMaximum();
    if (level > limit_) {
        VeskDShowMsgTip(i18n("automatic_text_17", {{"num", limit_}}));
        return std::max(minimum_, limit_);
    }
    if (level < 1 || level < minimum_) {
        VeskDShowMsgTip(i18n("automatic_text_19"));
        return maximum_;
    }
    if (!isRestricted() || level <= most) return level;
    VeskDShowMsgTip(i18n("automatic_text_37", {{"num", most}}));
    return most;
}

int autokillSetView::judgeMarches(int count) { return engine::bounded(count, 1, mostMarches()); }

// --- Which preset

void autokillSetView::presetTapped(int preset) {
    pendingPreset_ = preset;
    askForPreset(preset);
}

/// If it doesn't come, another screen's answer must not start the hunt.
void autokillSetView::askForPreset(int preset) {
    awaitedPreset_ = preset;
    VeskDShowLoading(&node());
    askOr([=] { VeskDGetCtrl<armyCtrl>().getArmyCompile(preset); }, [this] { pendingPreset_ = awaitedPreset_ = 0; });
}

/// It answers the preset's button, or the one that starts.
void autokillSetView::presetArrived(const MESSAGE_ARMY_TEAMORGANIZE_BACKDATA& preset) {
    if (preset.tid != awaitedPreset_) return;
    awaitedPreset_ = 0;
    VeskDCloseLoading(&node());
    const bool isChosen = std::exchange(pendingPreset_, 0) != 0;
    const auto troops = preset.redata.value_or(std::map<ItemId, int64_t>{});
    const auto goes = [](const auto& kind) { return kind.second > 0; };
    const auto isAtHand = [](const auto& kind) {
        return VeskDGetCtrl<armyCtrl>().getArmyCount(kind.first, ARMY_OPTYPE::NORMAL_ARMY) >= kind.second;
    };
    if (std::ranges::none_of(troops, goes) || (!isChosen && !std::ranges::all_of(troops, isAtHand))) return leadToTroops();
    // Asked for last, since a horn's day begins as soon as it is blown.
    if (!isChosen && !hasTime()) {
        leadTo(offerHorn, i18n(msgNotice::getTipCode(huntErrors::noTime))).onlyWhile([] { return !hasTime(); });
        return;
    }
    if (isChosen) setup_.compileIndex = preset.tid;
    else setup_.autoState = !setup_.autoState;
    send();
}

// --- Start and stop

void autokillSetView::goTapped() {
    VeskDPlaySound();
    const int most = monsterMaximum();
    if (worldMapDefine::isInKingdomBattle() && std::max(minimum_, maximum_) > most)
        return VeskDShowMsgTip(i18n("automatic_text_35", {{"num", most}}));
    if (setup_.autoState) {
        VeskDShowMsgBox(i18n("automatic_text_25"), i18n("common_text_054"), i18n("common_text_185"),
                        [self = engine::WeakRef<autokillSetView>(this)](int answer, commonPromptBox&) {
                            auto* view = self.get();
                            if (!view || answer != MSGBOX_CALLBACK_YES) return;
                            view->setup_.autoState = false;
                            view->send();
                        });
        return;
    }
    if (setup_.compileIndex <= 0) return VeskDShowMsgTip(i18n("automatic_text_11"));
    int64_t allowed = 0;
    for (const auto& [item, count] : setup_.itemList) allowed += count;
    const bool mayUseItems = setup_.autoUseItem && allowed > 0;
    if (VeskDGetCtrl<lordInfoCtrl>().getBaseInfo().physical < HP_MIN_MONSTER_CHEST && !mayUseItems)
        return VeskDShowMsgTip(i18n("common_text_988"));
    pendingPreset_ = 0;
    askForPreset(setup_.compileIndex);
}

void autokillSetView::wishHighest(bool wanted) {
    VeskDPlaySound();
    const auto wish = [self = engine::WeakRef<autokillSetView>(this)](bool highest) {
        if (auto* view = self.get()) {
            view->setup_.attackMaxLev = highest;
            view->send();
        }
    };
    if (!wanted) return wish(false);
    highest_.setChecked(false);
    VeskDShowMsgBox(i18n("automatic_text_21"), i18n("common_text_054"), i18n("common_text_185"), [wish](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) wish(true);
    });
}

// --- Sending

/// Never more than he has: items may have gone, marches too. His hunters may have made higher levels worth a try meanwhile.
void autokillSetView::fix() {
    if (!isIceHunting_ && setup_.maxLevel && setup_.maxLevel == limit_) setup_.maxLevel = limit_ = levelLimit();
    setup_.userQueueNum = judgeMarches(setup_.userQueueNum);
    for (auto& [item, count] : setup_.itemList) count = std::min(count, VeskDGetCtrl<backpackCtrl>().getItemCount(item));
    setup_.mapType = isIceHunting_ ? std::optional<int>(gMapObjTypeDef::mapTypeHuntFair) : std::nullopt;
}

void autokillSetView::send() {
    fix();
    VeskDShowLoading(&node());
    askOr([this] { VeskDGetCtrl<autokillCtrl>().reqAutokillStart(setup_); }, [this] { refresh(); });
}
