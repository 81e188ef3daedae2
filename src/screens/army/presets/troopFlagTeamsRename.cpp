/*
 * Asks for a preset's new name. While the player types, updateView has the text judged by check
 * and shows either how many characters are left or what is wrong. rename judges it once more, then
 * sends the name and closes the dialog.
 */
#include "screens/army/presets/troopFlagTeamsRename.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/object/value.h"
#include "state/army/armyCtrl.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(troopFlagTeamsRename)

troopFlagTeamsRename::troopFlagTeamsRename() : touchBaseView("troopFlagTeamsRename") {
    auto& box = widget<commonPopBox>("CCS_commonPopBox_bg");
    box.setTitleName(i18n("common_text_2148"));
    box.showCard();
    // There is nothing to judge before the first change; updateView brings the mark back.
    mark_.setVisible(false);
    warning_.setText(i18n("common_text_4575"));
    name_.setMaxLength(longestPresetName);
    name_.onEvent([this](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Changed) updateView();
    });
    rename_.onClick([this] { rename(); });
}

void troopFlagTeamsRename::open(const engine::Value& record) { initData(record.value("troopID", 1)); }

void troopFlagTeamsRename::initData(int troopID) {
    troopID_ = troopID;
    // The present name is just the placeholder, so the field itself starts empty.
    name_.setPlaceholder(VeskDGetCtrl<armyCtrl>().getArmyCompileName(troopID).value_or(""));
}

PresetNameFault troopFlagTeamsRename::check() const {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    std::vector<std::string> taken;
    // Goes through all presets from 1 on, including the one being renamed; those without a name
    // add an empty string.
    for (int preset = 1; preset <= army.getArmyCompileCount(); ++preset) taken.push_back(army.getArmyCompileName(preset).value_or(""));
    return judgePresetName(name_.text(), taken);
}

void troopFlagTeamsRename::updateView() {
    const PresetNameFault fault = check();
    const bool isValid = fault == PresetNameFault::None;
    const auto warning = [&] {
        switch (fault) {
            case PresetNameFault::None:
                // Counts the pieces that convertStringToArray makes, not the bytes of the string,
                // where one character can take several.
                return i18n("common_text_364",
                            {{"count", longestPresetName - int(serviceFunctions::convertStringToArray(name_.text()).size())}});
            case PresetNameFault::TooLong:
                return i18n("common_text_4575");
            case PresetNameFault::TooShort:
                return i18n("common_text_1442", {{"num", MIN_FLAGTEAM_NAME_LEN}});
            case PresetNameFault::Bracket:
                return i18n("common_text_367");
            // Leaves the switch for the general text below it, which also serves as the return for
            // a value without a case.
            case PresetNameFault::Illegal:
                break;
        }
        return i18n("common_text_366");
    };
    warning_.setText(warning());
    warning_.setColour(isValid ? colours::cardText : colours::cardMissing);
    mark_.setVisible(true);
    mark_.setFrame(isValid ? "icon_czhl_g.png" : "icon_czhl_x.png");
    rename_.setBright(isValid);
}

void troopFlagTeamsRename::rename() {
    // Tapping with an untouched field has triggered no change event yet, so this makes the reason
    // appear before the method gives up.
    updateView();
    if (check() != PresetNameFault::None) return;
    VeskDPlaySound();
    VeskDGetCtrl<armyCtrl>().setArmyCompileName(troopID_, name_.text());
    closePanel();
}
