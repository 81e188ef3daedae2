/*
 * Builds the settings screen: volumes, notices with their quiet hours, language, and the
 * invitation to bind an account. The constructor fills each part once from the kept settings, and
 * from then on the handlers write each change straight back with VeskDConfigSet, so there is no
 * saving step. Just the account part is redone later, when the binding award message arrives.
 * Choosing another language can lead out of the screen to the login view.
 */
#include "screens/player/gameSettingView.h"

#include "base/calendar.h"
#include "base/records/player.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "engine/text/language.h"
#include "screens/player/commonAccountBonusBox.h"
#include "ui/dialogs/gameMessageTimeInput.h"
#include "ui/login.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/phone/language.h"
#include "ui/phone/notices.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/controls/commonDropDownBox.h"
#include "ui/widgets/controls/commonGameOptionBox.h"
#include "ui/widgets/controls/commonIconSliderView.h"
#include "ui/widgets/controls/gameSettingCommonSwitch.h"

REGISTER_VIEW(gameSettingView)

namespace {
constexpr const char* asOnThePhone = "default";

/// An end of the quiet time. What is kept is a time whose hour and minute alone count.
struct Hour {
    const char* button;
    const Setting<int64_t>& setting;
    int usual;

    int value() const {
        // Until the player has chosen an hour the usual one counts: 22 for the start and 7 for the
        // end.
        const auto kept = VeskDConfigGet(setting);
        return kept ? VeskDTimeToDate(*kept).hour : usual;
    }
    void keep(int hour) const {
        // The setting holds a full time, so the hour is put on today's date. Keeping 22 stores
        // today at 22 o'clock, and value() reads 22 from it on any later day.
        const LocalDate today = VeskDNowDate();
        VeskDConfigSet(setting, VeskDDateToTime({today.year, today.month, today.day, hour}));
    }
};
// The handlers of the hour buttons refer to these entries long after showNotices has returned, so
// they must live as long as the program.
const Hour quietHours[] = {{"Button_start", Config::GameMessageView_NoDisturbStart, 22},
                           {"Button_end", Config::GameMessageView_NoDisturbEnd, 7}};
}  // namespace

gameSettingView::gameSettingView() : basePanel("gameSettingView") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("screen_gameSettingView"));
    for (const auto& [name, height] :
         std::initializer_list<std::pair<std::string, float>>{{"sound", 190}, {"notices", 256}, {"language", 122}, {"account", 136}})
        widget<commonGameOptionBox>("CCS_commonGameOptionBox_" + name).CustomSize(height, i18n("setting_text_" + name));
    showVolumes();
    showNotices();
    showLanguages();
    onPress(child<engine::Button>("Button_account"), [] { VeskDOpenPanel("commonAccountBonusBox"); });
    showAccount();
}

void gameSettingView::onMessageListener() {
    VeskDAddMessage<MESSAGE_LORDINFO_BIND_AWARD>(this, [this](auto&) { showAccount(); });
}

void gameSettingView::showVolumes() {
    music_.resetSpriteIcon(engine::SoundGroup::Music);
    sound_.resetSpriteIcon(engine::SoundGroup::Effects);
}

/// A desktop can't call him back to the game: the language stands in their place.
void gameSettingView::showNotices() {
    if (engine::platform() == engine::Platform::Desktop) {
        const float above = child("CCS_commonGameOptionBox_notices").position().y,
                    below = child("CCS_commonGameOptionBox_language").position().y;
        child("Node_notices").setVisible(false);
        // With the notices at 500 and the language at 240, the language moves up by 260. The
        // return then leaves the switches and hour buttons of the hidden part without handlers.
        child("Node_language").setPosition({0, above - below});
        return;
    }
    using namespace Config;
    // One switch can stand for several settings: it shows the value of the first and writes all of
    // them.
    const std::pair<const char*, std::vector<const Setting<bool>*>> switches[] = {
        {"work", {&GameMessageView_LevelTrain, &heroTrain_heroTrainFinish, &heroJail_heroCanExecute}},
        {"harvest", {&GameMessageView_Resource}},
        {"merchant", {&GameMessageView_Event}},
        {"reward", {&GameMessageView_Price}},
        {"quiet", {&GameMessageView_NoDisturb}}};
    for (const auto& [name, settings] : switches) {
        auto& box = widget<gameSettingCommonSwitch>("CCS_gameSettingCommonSwitch_" + std::string(name));
        box.setVal(VeskDConfigGet(*settings.front()).value_or(false));
        // The list of settings is copied into the handler, as the array ends with this method.
        box.setCallBack([settings](bool on) {
            for (const Setting<bool>* setting : settings) VeskDConfigSet(*setting, on);
            if (settings.front() != &GameMessageView_NoDisturb) return;
            // Touching the quiet switch also writes both hours, so that the usual ones are really
            // kept even if the player never picks any.
            for (const Hour& hour : quietHours) hour.keep(hour.value());
        });
    }
    for (const Hour& hour : quietHours) {
        auto& button = child<engine::Button>(hour.button);
        button.setTitle(gameMessageTimeInput::hourText(hour.value()));
        onPress(button, [&hour, &button] {
            const auto wheel = engine::create<gameMessageTimeInput>();
            wheel->initTimeData();
            wheel->setCurVal(hour.value());
            // The reference keeps the button alive until the wheel is answered.
            wheel->setCallBack([&hour, shown = engine::Ref(&button)](int chosen) {
                hour.keep(chosen);
                shown->setTitle(gameMessageTimeInput::hourText(chosen));
            });
            wheel->show();
        });
    }
}

/// Another language turns every screen round: the game begins anew in it.
void gameSettingView::showLanguages() {
    std::vector<std::string> codes{asOnThePhone};
    // A language of the channel without a text for its name is left out. The phone's own choice
    // stays first in the list.
    for (const std::string_view code : languagesOfChannel(userSDKManager::getChannel()))
        if (hasText("setting_text_language_" + std::string(code))) codes.emplace_back(code);
    std::vector<commonDropDownBox::Entry> entries;
    for (const std::string& code : codes) entries.push_back({i18n("setting_text_language_" + code)});
    const auto chosen = std::ranges::find(codes, VeskDConfigGet(Config::GameLanguageView_language).value_or(engine::language()));
    languages_.setSelectSingleTarget("Image_select");
    // Tags count from 1, in the order of codes. If the third code is the kept one its tag is 3,
    // and a language that isn't in the list falls back to 1.
    languages_.setChooseTag(chosen == codes.end() ? 1 : int(chosen - codes.begin()) + 1);
    constexpr float row = 44, box = 72;  // the closed one and the rim below the last row
    // Three entries give a height of 72 + 3 * 44 = 204. maxHeight has to stay ahead of childData,
    // as the fields are set in order and the move empties entries.
    languages_.initData({.maxHeight = box + row * float(entries.size()), .childSize = {0, row}, .childData = std::move(entries)});
    languages_.addEventListener([codes](int tag) {
        const std::string before = engine::language();
        VeskDConfigSet(Config::GameLanguageView_language, codes[size_t(tag) - 1]);
        // Asked after the choice is kept. If the choice comes to the language already in use, as
        // the phone's own may, the game goes on undisturbed.
        if (VeskDGetDefaultLanguage() == before) return;
        VeskDSetDefaultLanguage();
        VeskDShowLoginView();
    });
}

/// Only while something is left to bind or to claim; the desktop has no accounts.
void gameSettingView::showAccount() {
    const auto step = commonAccountBonusBox::nextStep();
    child("Node_account").setVisible(step && engine::platform() != engine::Platform::Desktop);
    child<engine::Text>("Text_account").setText(commonAccountBonusBox::invitation());
    // The red point is for a reward that can be claimed now. While something is still to be bound,
    // or nothing is left, it gets 0.
    reward_.updateRedPoint(step && *step != commonAccountBonusBox::NOBIND ? -1 : 0);
}
