#include "screens/worldMap/warHall/allianceWarSettingView.h"

#include <charconv>

#include "base/constants/SDKDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "state/worldMap/warHall/warFilters.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceWarSettingView)

namespace {
constexpr int highestLevel = 40, plainLevels = 30, levelsOfWarLevel = 10;

/// Players know levels above 30 as war levels, of ten castle levels each.
int64_t castleLevelOf(int64_t shown) { return shown <= plainLevels ? shown : (shown - plainLevels) * levelsOfWarLevel + plainLevels; }
int64_t shownLevelOf(int64_t castle) { return castle <= plainLevels ? castle : (castle - plainLevels) / levelsOfWarLevel + plainLevels; }

int64_t numberIn(std::string_view digits) {
    int64_t number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return number;
}
bool isDigit(char letter) { return '0' <= letter && letter <= '9'; }

/// The first number in it.
int64_t levelIn(const std::string& typed) {
    return std::min<int64_t>(highestLevel, numberIn({std::ranges::find_if(typed, isDigit), typed.end()}));
}
/// All its digits.
int64_t powerIn(std::string typed) {
    std::erase_if(typed, [](char letter) { return !isDigit(letter); });
    return numberIn(typed);
}
}  // namespace

allianceWarSettingView::allianceWarSettingView()
    : touchBaseView("allianceWarSettingView"),
      level_{child<engine::CheckBox>("CheckBox_level"), child<engine::EditBox>("TextField_level"), child<engine::Panel>("Panel_level"),
             [](const std::string& typed) { return std::to_string(levelIn(typed)); }},
      power_{child<engine::CheckBox>("CheckBox_power"), child<engine::EditBox>("TextField_power"), child<engine::Panel>("Panel_power"),
             [](const std::string& typed) { return formatnumberthousands(powerIn(typed)); }} {
    scaleActTarget = &child("Center_Node");
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.setTitleName(i18n("set_title_01"));
    frame.showCard();
    const std::pair<const char*, const char*> texts[] = {
        {"Text_single", "commom_text_4296"},   {"Text_mass", "common_text_292"},
        {"Text_level", "commom_text_4297"},    {"Text_power", "alliance_war_text_powerBelow"},
        {"Text_moveline", "commom_text_4299"}, {"Text_info", "commom_text_4298"}};
    for (const auto& [name, key] : texts) child<engine::Text>(name).setText(i18n(key));
    for (engine::CheckBox* kind : {&single_, &mass_})
        kind->onChange([this](bool) {
            VeskDPlaySound();
            updateView();
        });
    moveLine_.onChange([](bool) { VeskDPlaySound(); });
    for (Condition* condition : {&level_, &power_}) connect(*condition);
    auto& save = child<engine::Button>("Button_setting");
    save.setTitle(i18n("common_text_204"));
    save.onClick([this] { setting(); });
    initView();
}

void allianceWarSettingView::open(const engine::Value& record) { setViewType(record.value("viewType", int(WarList))); }

void allianceWarSettingView::initView() {
    const auto& filters = VeskDGetCtrl<allianceWarSettingCtrl>();
    single_.setChecked(filters.isFilerSingle());
    mass_.setChecked(filters.isFilerMass());
    moveLine_.setChecked(filters.isFilerMoveLine());
    level_.field.setText(std::to_string(shownLevelOf(filters.getFilerLevel())));
    power_.field.setText(formatnumberthousands(filters.getFilerPower()));
    setConditionEnable(level_, filters.isFilerLevel());
    setConditionEnable(power_, filters.isFilerPower());
    updateView();
}

void allianceWarSettingView::connect(Condition& condition) {
    condition.box.onChange([&condition](bool on) {
        VeskDPlaySound();
        setConditionEnable(condition, on);
    });
    engine::TextStyle style = condition.field.style();
    style.align = VeskDFLabelR();
    condition.field.setStyle(style);
    condition.field.onEvent([this, &condition](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Began) {
            VeskDPlaySound();
            if (powerIn(condition.field.text()) == 0) condition.field.setText("");
        } else if (event == engine::EditBox::Event::Ended) {
            VeskDDelayCallOnce(id(), condition.field.name,
                               [&condition] { condition.field.setText(condition.corrected(condition.field.text())); });
        }
    });
}

/// Conditions are of use only for a kind that is filtered. Without them the dialog is shorter.
void allianceWarSettingView::updateView() {
    const bool isOn = single_.checked() || mass_.checked();
    for (engine::Node* part : std::initializer_list<engine::Node*>{&level_.panel, &power_.panel, &moveLinePanel_, &child("Image_line")})
        part->setVisible(isOn);
    constexpr float height = 600, heightOfConditions = 226, infoY = 190;
    const float foot = isOn ? 0 : heightOfConditions;
    auto& frame = widget<commonPopBox>("CCS_commonPopBox_bg");
    frame.node().setPosition({frame.node().position().x, foot});
    frame.setSize({frame.getSize().w, height - foot});
    for (const auto& [name, y] : {std::pair("Text_info", infoY), std::pair("Button_setting", commonPopBox::buttonsY)})
        child(name).setPosition({child(name).position().x, foot + y});
}

void allianceWarSettingView::setConditionEnable(Condition& condition, bool on) {
    condition.box.setChecked(on);
    engine::setTouch(condition.field, on ? engine::Touch::Swallow : engine::Touch::Off);
    condition.panel.setColour(on ? engine::Colour{} : engine::Colour{123, 123, 123});
    condition.box.setInherit(false);
}

void allianceWarSettingView::setting() {
    VeskDPlaySound();
    const int64_t shownLevel = levelIn(level_.field.text());
    const MarchFilters filters{.single = single_.checked(),
                               .mass = mass_.checked(),
                               .level = level_.box.checked(),
                               .power = power_.box.checked(),
                               .moveline = moveLine_.checked(),
                               .levelNum = castleLevelOf(shownLevel),
                               .powerNum = powerIn(power_.field.text())};
    if (!VeskDGetCtrl<allianceWarSettingCtrl>().updateSetting(filters)) return VeskDShowMsgTip(i18n("err_text_90001"));
    VeskDShowMsgTip(i18n("common_text_4131"));
    const int kinds = filters.single && filters.mass ? 3 : filters.single ? 1 : filters.mass ? 2 : 0;
    userSDKManager::logEvent(gSDKDef::TDonEvent::click_alliance_settingview, {{"position", viewType_},
                                                                              {"atype", kinds},
                                                                              {"road", kinds && filters.moveline ? 1 : 2},
                                                                              {"lvl", kinds && filters.level ? shownLevel : 0},
                                                                              {"totalbp", kinds && filters.power ? filters.powerNum : 0}});
    closePanel();
}
