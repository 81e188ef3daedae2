#include "screens/alliance/messages/allianceGroupMailView.h"

#include "base/records/alliance.h"
#include "base/text/i18n.h"
#include "base/text/util_utf8.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/rules/groupMail.h"
#include "state/descriptions/shieldedWordsltCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceGroupMailView)

allianceGroupMailView::allianceGroupMailView()
    : touchBaseView("allianceGroupMailView"),
      title_(entryIn("Node_InputTitle", groupMail::longestTitle)),
      content_(entryIn("Node_InputContent", groupMail::longestText)) {
    child<engine::Text>("text_mail_title").setText(i18n("common_text_190"));
    bind(title_, "pyramid_text_22");
    bind(content_, "Union_text_2");
    onPress(send_, [this] { btnSendClick(); });
}

void allianceGroupMailView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_MAIL_ALL_SENT>(this, [this](auto&) {
        VeskDCloseLoading(&send_);
        VeskDShowMsgTip(i18n("Union_text_sent"));
        closePanel();
    });
}

// --- What he writes

allianceGroupMailView::Entry allianceGroupMailView::entryIn(std::string_view name, size_t longest) {
    engine::Node& place = child(name);
    return {engine::part<engine::EditBox>(place, "TextField"), engine::part<engine::Text>(place, "Text_leftNum"), longest, {}};
}

void allianceGroupMailView::bind(Entry& entry, std::string_view placeholder) {
    entry.field.setPlaceholder(i18n(placeholder));
    entry.field.onEvent([this, &entry](engine::EditBox::Event event) {
        if (event == engine::EditBox::Event::Began) VeskDPlaySound();
        if (event == engine::EditBox::Event::Changed) edited(entry);
    });
    edited(entry);
}

void allianceGroupMailView::edited(Entry& entry) {
    entry.text = withoutOddSigns(entry.field.text());
    if (groupMail::lengthOf(entry.text) > entry.longest) {
        entry.text = groupMail::shortened(entry.text, entry.longest);
        entry.field.setText(entry.text);
    }
    entry.count.setText(i18n("common_text_155", {{"member", groupMail::lengthOf(entry.text)}, {"total", entry.longest}}));
    updateBtnStatus();
}

void allianceGroupMailView::updateBtnStatus() {
    setUsable(send_, !withoutLeadingBlanks(title_.text).empty() && !withoutLeadingBlanks(content_.text).empty());
}

// --- Sending and leaving

static std::string checkShieldWord(std::string_view text) {
    return shieldedWordsltCtrl::replaceShieldedWords(std::string(withoutLeadingBlanks(text)));
}

void allianceGroupMailView::btnSendClick() {
    VeskDShowLoading(&send_);
    VeskDGetCtrl<allianceMgr>().reqSendAllianceAllMail(checkShieldWord(title_.text), checkShieldWord(content_.text));
}

/// Not with an unsent letter, unless he says so.
void allianceGroupMailView::close(engine::Node* sender, engine::Phase phase) {
    if (phase != engine::Phase::Ended || (title_.text.empty() && content_.text.empty())) return touchBaseView::close(sender, phase);
    VeskDPlaySound();
    VeskDShowMsgBox(i18n("Union_text_4"), i18n("common_text_054"), i18n("common_text_185"),
                    [letter = engine::WeakRef(this)](int answer, commonPromptBox&) {
                        if (answer == MSGBOX_CALLBACK_YES && letter.get()) letter.get()->closePanel();
                    });
}
