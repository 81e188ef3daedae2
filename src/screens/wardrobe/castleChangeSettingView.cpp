#include "screens/wardrobe/castleChangeSettingView.h"

#include "base/records/worldmap.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(castleChangeSettingView)
REGISTER_VIEW(castleChangeSettingSingle)

using Switch = castleChangeSettingSingle::Switch;

namespace {
constexpr engine::Size switchSize{521, 140};

/// One that is kept on the device, and on unless the player has turned it off. The map hears of it by `Changed`.
template <class Changed>
Switch keptSwitch(const char* title, const char* describe, const Setting<bool>& setting, const char* shown = "", const char* hidden = "") {
    return {i18n(title), i18n(describe), [&setting] { return VeskDConfigGet(setting).value_or(true); },
            [&setting, shown, hidden](bool on) {
                VeskDConfigSet(setting, on);
                if (const char* tip = on ? shown : hidden; *tip) VeskDShowMsgTip(i18n(tip));
                VeskDSendMessage(Changed{});
            }};
}

std::vector<Switch> switches() {
    return {{i18n("set_text_01"), i18n("set_text_02"), [] { return !VeskDGetCtrl<lordInfoCtrl>().isHideWarLvEffect(); },
             [](bool on) { VeskDGetCtrl<lordInfoCtrl>().setIsHideWarLvEffect(!on); }},
            keptSwitch<MESSAGE_WORLD_MAP_CASTLE_OFFICEICON>("set_text_05", "set_text_06", Config::worldMapOfficeIcon_OfficeIcon,
                                                            "set_text_08", "set_text_07"),
            keptSwitch<MESSAGE_WORLD_MAP_CASTLE_PRISIONICON>("ice_carnival_text20", "ice_carnival_text21",
                                                             Config::castleChangeSetting_PrisonHeroIcon),
            keptSwitch<MESSAGE_WORLD_MAP_CASTLE_SHOW>("skin_text_09", "skin_text_10", Config::castleChangeSetting_ShowCastle)};
}
}  // namespace

castleChangeSettingView::castleChangeSettingView() : touchBaseView("castleChangeSettingView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("castle_skin_btn_02"));
    auto& list = child("ScrollView_list").attach<commonAutoScrollList>();
    const std::vector<Switch> all = switches();
    const int newest = int(all.size()) - 1;
    list.updateScrollView<castleChangeSettingSingle>(switchSize, all);
    const Setting<bool>& newSwitch = Config::castleChangeSetting_PrisonHeroIcon;  // a red point leads here until it is written
    if (!VeskDConfigGet(newSwitch)) VeskDConfigSet(newSwitch, true);
    if (!VeskDConfigGet(Config::castleChangeSetting_ShowLight).value_or(true)) return;
    list.jumpIndexToBottom(newest);
    if (engine::Node* row = list.getChildByIndex(newest)) row->attach<castleChangeSettingSingle>().shine();
    VeskDConfigSet(Config::castleChangeSetting_ShowLight, false);
}

castleChangeSettingSingle::castleChangeSettingSingle(engine::Body body) : baseView(std::move(body)) {
    engine::setTouch(box_, engine::Touch::Pass);
    box_.onChange([this](bool on) {
        VeskDPlaySound();
        change_.ask([this, on] { switch_.change(on); }, [this](bool) { showState(); });
        showState();
    });
}

void castleChangeSettingSingle::initData(const Switch& data) {
    switch_ = data;
    title_.setText(data.title);
    describe_.setText(data.describe);
    showState();
    light_.stopActions();
    light_.setVisible(false);
}

/// What the realm keeps changes with its answer.
void castleChangeSettingSingle::showState() { box_.setChecked(switch_.isOn()); }

void castleChangeSettingSingle::shine() {
    using namespace engine;
    light_.stopActions();
    light_.setVisible(true);
    light_.setOpacity(0);
    light_.setScale({1, 1});
    light_.run(
        forever(sequence({together({fadeTo(0.5f, 255), scaleTo(0.8f, {1.5f, 1.3f})}), fadeTo(0.3f, 0), scaleTo(0, {1, 1}), delay(0.5f)})));
}
